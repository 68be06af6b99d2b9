// The canteen's set meals, and what employees order of them.
import { appConfig } from '@/common/config'
import { chinaTime, formatDate, inDays, momentOf } from '@/common/date'
import { navTo, route } from '@/common/nav'
import { words } from '@/common/words'
import { reachable } from '@/http/forwarded'
import { isAnswered } from '@/http/outcome'
import { request } from '@/http/request'

export interface SetMeal {
  id: string
  tcmc: string
  /** When it is eaten: "早", "中" or "晚". */
  tclx: string
  /** "是" when it is halal. */
  sfqz?: string
  tcms?: string
  /** Yuan. */
  dj: number | string
  /** Names of its pictures, "," between them. */
  tp?: string
}

/** So much of a meal on a day ("2027/3/9"). */
export interface MealOrderLine {
  id: string
  tcid: string
  xfrq: string
  sl: number | string
  je: number | string
}

export interface CartLine extends MealOrderLine {
  gwcdh: string
}

export interface MealOrder {
  ddh: string
  ddsj: string
  /** "待支付", "失败" or "成功". */
  zfzt: string
  je: number | string
  orderdetail: MealOrderLine[]
}

/** A line as the pay screen shows it. */
export interface MealPayLine {
  sl: number | string
  je: number | string
  tcmc: string
  xfrq: string
  tp: string
}

export const canteen = '/pages/business/service/diancan/'

/** Stands for a meal without a picture. */
const NO_PICTURE = '/static/img/dianchan/none.jpg'
const picturesOf = (meal?: SetMeal) => meal?.tp?.split(',').filter(Boolean) ?? []
export const pictureAddress = (name: string) =>
  name === NO_PICTURE
    ? name
    : reachable(
        `${appConfig.mealImgHost}/jeecg-boot/sys/common/static/${name.split('/').map(encodeURIComponent).join('/')}`,
      )
const firstPicture = (meal?: SetMeal) => picturesOf(meal)[0] ?? NO_PICTURE
export const thumbnail = (meal?: SetMeal) => pictureAddress(firstPicture(meal))
export const allPictures = (meal: SetMeal) =>
  (picturesOf(meal).length ? picturesOf(meal) : [NO_PICTURE]).map(pictureAddress)

/** The next seven days, tomorrow first. */
export const nextDays = (from = chinaTime()) =>
  [1, 2, 3, 4, 5, 6, 7].map(days => {
    const date = inDays(days, from)
    return {
      date: formatDate(date, 'yyyy/M/d'),
      name: formatDate(date, 'M/d'),
      week: `周${'日一二三四五六'[date.getDay()]}`,
    }
  })

/** Has the day of a meal begun? Then it can't be ordered any more. */
export const hasBegun = ({ xfrq }: { xfrq: string }, now = chinaTime()) => momentOf(xfrq.split(' ')[0]) <= now

export const priceOf = (quantity: number | string, { dj }: SetMeal) => Number(quantity) * Number(dj)

/** What is shown ends at the fen; the server gets the amount as it was multiplied. */
export const yuanText = (amount: number | string) =>
  /\.\d{3}/.test(`${amount}`) ? `${Number(Number(amount).toFixed(2))}` : `${amount}`

/** Lines with the set meals that they stand for. Each is asked for once; one that can't be found is missing. */
export async function withMeals<Line extends { tcid: string }>(
  lines: readonly Line[],
): Promise<(Line & { tcDetail?: SetMeal; /** The line broke, so another try may bring it. */ broken: boolean })[]> {
  const ids = [...new Set(lines.map(({ tcid }) => tcid))]
  const replies = await Promise.all(ids.map(id => request<SetMeal>('getTcDetail', { id }, { msg: true })))
  return lines.map(line => {
    const reply = replies[ids.indexOf(line.tcid)]
    return { ...line, tcDetail: reply.object ?? undefined, broken: !isAnswered(reply) }
  })
}

type Line = Pick<MealOrderLine, 'xfrq'> & { tcDetail?: SetMeal }
export const lineTitle = ({ xfrq, tcDetail }: Line) =>
  xfrq + (tcDetail ? words`(${tcDetail.tclx})${tcDetail.tcmc}` : '')

export const payLine = ({ sl, je, xfrq, tcDetail }: Line & Pick<MealOrderLine, 'sl' | 'je'>): MealPayLine => ({
  sl,
  je,
  tcmc: tcDetail?.tcmc ?? '',
  xfrq,
  tp: firstPicture(tcDetail),
})

export const openPay = (ddh: string, je: number | string, params: MealPayLine[]) =>
  navTo(route(`${canteen}dcPay`, { ddh, je, params }))
