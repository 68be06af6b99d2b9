/*
 * Writes PNG files from a function that gives the colour of each point, and uses that to draw
 * portraits. A portrait is computed from the employee number alone, so nothing needs to be stored
 * and the same number gives the same picture.
 */
import { crc32, deflateSync } from 'node:zlib'

type Colour = [red: number, green: number, blue: number]

/** A PNG of the colours that `colourAt` gives. */
export function png(width: number, height: number, colourAt: (x: number, y: number) => Colour): Buffer {
  // Each row has one byte in front of its points for the filter; alloc leaves it 0, which means
  // none. A width of 120 makes 361 bytes.
  const lines = Buffer.alloc(height * (width * 3 + 1))
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) lines.set(colourAt(x, y), y * (width * 3 + 1) + 1 + x * 3)
  // The size counts the data only, but the checksum covers the name as well.
  const chunk = (name: string, data: Uint8Array) => {
    const body = Buffer.concat([Buffer.from(name, 'latin1'), data])
    const size = Buffer.alloc(4)
    size.writeUInt32BE(data.length)
    const sum = Buffer.alloc(4)
    sum.writeUInt32BE(crc32(body))
    return Buffer.concat([size, body, sum])
  }
  const head = Buffer.alloc(13)
  head.writeUInt32BE(width, 0)
  head.writeUInt32BE(height, 4)
  // Eight bits a channel and colour type 2, plain RGB, which is why a point takes three bytes.
  head.set([8, 2, 0, 0, 0], 8)
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', head),
    chunk('IDAT', deflateSync(lines)),
    chunk('IEND', new Uint8Array()),
  ])
}

const backgrounds: Colour[] = [
  [206, 224, 243],
  [213, 234, 222],
  [243, 226, 206],
  [226, 218, 240],
]
const clothes: Colour[] = [
  [13, 116, 210],
  [52, 92, 125],
  [74, 117, 96],
  [112, 84, 130],
]
const hairs: Colour[] = [
  [38, 34, 34],
  [64, 48, 40],
  [88, 84, 84],
]
const skin: Colour = [240, 204, 176]

/** A drawn portrait: the number decides colours and hair, so everybody keeps their face. */
export function portrait(employeeNo: string): Buffer {
  const seed = Number(employeeNo) || 0
  // For 100101 the background is 100101 % 4 = 1, and the hair 33367 % 3 = 1.
  const pick = <T>(list: T[], by: number) => list[Math.floor(seed / by) % list.length]
  const size = 160
  const inside = (x: number, y: number, cx: number, cy: number, rx: number, ry: number) =>
    ((x - cx) / rx) ** 2 + ((y - cy) / ry) ** 2 <= 1
  const long = seed % 2 === 1
  const shape = (x: number, y: number): Colour => {
    // The tests run from front to back and the first hit wins, so the face has to come before the
    // hair and the background last.
    if (inside(x, y, 80, 68, 27, 33) && y > 50 + Math.abs(x - 80) * 0.12) return skin
    if (inside(x, y, 80, 58, 33, 34) && (y < 64 || long)) return pick(hairs, 3)
    if (long && y > 58 && y < 104 && inside(x, y, 80, 74, 36, 42)) return pick(hairs, 3)
    if (Math.abs(x - 80) < 10 && y > 95 && y < 116) return [226, 186, 158]
    // The white collar narrows downwards: 7.2 to each side at y 116, nothing from 124 on.
    if (inside(x, y, 80, 168, 62, 58)) return Math.abs(x - 80) < (124 - y) * 0.9 ? [250, 250, 250] : pick(clothes, 1)
    return pick(backgrounds, 1)
  }
  // Two by two samples a point keep the edges soft.
  return png(size, size, (x, y) => {
    const samples = [shape(x, y), shape(x + 0.5, y), shape(x, y + 0.5), shape(x + 0.5, y + 0.5)]
    return [0, 1, 2].map(part => Math.round(samples.reduce((sum, colour) => sum + colour[part], 0) / 4)) as Colour
  })
}
