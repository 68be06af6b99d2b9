import { toNumber } from '@/common/numbers'
import { rowsOf } from '@/http/outcome'
import type { ErpReply } from '@/http/request'

/** The two prizes of the month. */
export interface PrizeOffer {
  /** The day of the month by which to exchange. */
  day: number | string
  gift_name: string
  gift_price: number | string
  gift_name1: string
  gift_price1: number | string
  img1: string
  img2: string
}

/** None once the time to exchange is over; a failed call has no answer at all. */
export function offerOf(reply: ErpReply<PrizeOffer>) {
  const offers = rowsOf(reply)
  return offers && { offer: offers[0] as PrizeOffer | undefined }
}
export const OVER = '本月兑换期限已过！'

/** In yuan; without an offer there is none, and prices that are no figures give none. */
export function valueOf(
  { gift_price, gift_price1 }: Pick<PrizeOffer, 'gift_price' | 'gift_price1'>,
  counts: readonly number[],
) {
  const value = toNumber(gift_price) * counts[0] + toNumber(gift_price1) * counts[1]
  return Math.round(value * 100) / 100
}
