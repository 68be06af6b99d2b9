import { ability } from './ability'
import { toast } from './messages'
import { isOutdated } from './renewal'

export interface ScanOptions {
  /** QR codes only; otherwise bar codes too. */
  qrOnly?: boolean
  /** Also offers to read a picture of the album. */
  album?: boolean
}

const { scanCode } = ability('scanner', {
  /** The text of the code that the user holds before the camera; fails when they cancel or no camera answers. */
  async scanCode(options: ScanOptions = {}): Promise<string> {
    const { openScanner } = await import('./scannerView').catch(async error => {
      if (!(await isOutdated(error))) toast('扫码没有加载成功，请检查网络后再试')
      throw error
    })
    return openScanner(options)
  },
})

export { scanCode }
