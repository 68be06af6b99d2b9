import { ability } from './ability'

export interface ScanOptions {
  /** QR codes only; otherwise bar codes too. */
  qrOnly?: boolean
  /** Also offers to read a picture of the album. */
  album?: boolean
}

const { scanCode } = ability('scanner', {
  /** The text of the code that the user holds before the camera; fails when they cancel or no camera answers. */
  async scanCode(options: ScanOptions = {}): Promise<string> {
    const { openScanner } = await import('./scannerView')
    return openScanner(options)
  },
})

export { scanCode }
