import { sumOf } from '@/common/numbers'
import { monthName, spread } from './charts'

export interface MonthRow {
  year: string | number
  month: string | number
  monthBbMoneys: string | number
}

/** The months of each year side by side. */
export const byMonth = (rows: readonly MonthRow[]) =>
  spread(
    rows,
    ({ month }) => monthName(month),
    ({ year }) => String(year),
    'monthBbMoneys',
  )

/** What the year of a day brought up to its month, beside the same months of the year before. */
export function compareYears(rows: readonly MonthRow[], day: Date) {
  const months = rows.filter(({ month }) => Number(month) <= day.getMonth() + 1)
  const isBefore = ({ year }: MonthRow) => Number(year) === day.getFullYear() - 1
  const before = sumOf(months.filter(isBefore), 'monthBbMoneys')
  const now = sumOf(
    months.filter(row => !isBefore(row)),
    'monthBbMoneys',
  )
  // Nothing grows by no percentage.
  const percent = before ? Number((((now - before) / before) * 100).toFixed(2)) : now ? undefined : 0
  return {
    now: now.toFixed(2),
    before: before.toFixed(2),
    change: (percent ?? now) > 0 ? '增加' : '降低',
    percent: percent === undefined ? undefined : Math.abs(percent),
  }
}
