import { encode } from 'uqr'
import { png } from './png'

/** A picture of the QR code, `dot` pixels to a square. */
export function qrCode(text: string, dot = 6): Buffer {
  const { data, size } = encode(text, { border: 2 })
  return png(size * dot, size * dot, (x, y) =>
    data[Math.floor(y / dot)][Math.floor(x / dot)] ? [0, 0, 0] : [255, 255, 255],
  )
}

/** Codes under their names, as pages show them. */
export const qrCodes = (codes: Record<string, string>) =>
  Object.entries(codes)
    .map(
      ([name, text]) => `<h2>${name}</h2><img alt="" src="data:image/png;base64,${qrCode(text).toString('base64')}">`,
    )
    .join('')
