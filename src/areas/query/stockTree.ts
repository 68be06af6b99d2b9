import { toNumber } from '@/common/numbers'

const amounts = ['moneyStart', 'moneyGet', 'moneyPut', 'moneyEnd', 'moneyAdj', 'lastYearQty'] as const
type Amounts = Record<(typeof amounts)[number], number | string>

/** A part of a store. */
export interface SubStore {
  NOTE: string
  MONEYSTART: number | string
  MONEYGET: number | string
  MONEYPUT: number | string
  MONEYADJ: number | string
  MONEYEND: number | string
  LAST_YEAR_QTY: number | string
}
export interface Store extends Amounts {
  stockName: string
  stockInfo?: SubStore[] | null
}

export interface StockTreeRow extends Amounts {
  deptName: string
  /** The change against the year before. */
  percents: string
  store: Store
  isStore: boolean
}

export function changeRate(now: unknown, before: unknown) {
  const [amount, last] = [toNumber(now), toNumber(before)]
  return last > 0 ? `${(((amount - last) * 100) / last).toFixed(2)}%` : ''
}

const row = (deptName: string, store: Store, isStore: boolean, of: Amounts): StockTreeRow => ({
  deptName,
  store,
  isStore,
  ...(Object.fromEntries(amounts.map(name => [name, of[name]])) as Amounts),
  percents: changeRate(of.moneyEnd, of.lastYearQty),
})

/** Each store, and below an open one its parts. */
export const stockRows = (stores: readonly Store[], isOpen: (store: Store) => boolean): StockTreeRow[] =>
  stores.flatMap(store => {
    const name = store.stockName === '总和' ? '【总计】' : ` • ${store.stockName}`
    const parts = (isOpen(store) && store.stockInfo) || []
    return [
      row(name, store, true, store),
      ...parts.map((part, at) =>
        row(`　${at < parts.length - 1 ? '├' : '└'} ${part.NOTE}`, store, false, {
          moneyStart: part.MONEYSTART,
          moneyGet: part.MONEYGET,
          moneyPut: part.MONEYPUT,
          moneyEnd: part.MONEYEND,
          moneyAdj: part.MONEYADJ,
          lastYearQty: part.LAST_YEAR_QTY,
        }),
      ),
    ]
  })
