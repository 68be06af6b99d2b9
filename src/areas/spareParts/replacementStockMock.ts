// Sample parts of a store. They come as late as a server's.
import { delay } from './delay'

export interface StockPart {
  code: string
  name: string
  model: string
  num: string
  /** How many the store has. */
  inventory: string
}

const stock: StockPart[] = [
  { code: '10010001', name: '防护网', model: '600*900', num: '1', inventory: '666' },
  { code: '10010002', name: '挡料板', model: '600*1000', num: '1', inventory: '666' },
  { code: '10010003', name: '观察窗', model: '600*1100', num: '1', inventory: '1' },
  { code: '10010004', name: '检修盖板', model: '600*900', num: '1', inventory: '0' },
]

export async function getReplacementList() {
  await delay(500)
  return stock
}
