// Months as "yyyy-MM", days as "yyyy-MM-dd".
import { chinaTime, formatDate } from './date'

export const monthOf = (day: string) => day.slice(0, 7)
export const thisMonth = () => formatDate(chinaTime(), 'yyyy-MM')

const partsOf = (month: string) => month.split('-').map(Number)

export function monthAfter(month: string, count = 1): string {
  const [year, number] = partsOf(month)
  return formatDate(new Date(year, number - 1 + count, 1), 'yyyy-MM')
}

export function daysOf(month: string): string[] {
  const [year, number] = partsOf(month)
  const count = new Date(year, number, 0).getDate()
  return Array.from({ length: count }, (_, at) => `${month}-${String(at + 1).padStart(2, '0')}`)
}

/** 0 is a Sunday. */
export function firstWeekday(month: string): number {
  const [year, number] = partsOf(month)
  return new Date(year, number - 1, 1).getDay()
}
