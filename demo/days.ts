// Days and moments as the servers write them.
import { chinaTime, formatDate, inDays } from '../src/common/date'

/** A day in the past; a negative number lies ahead. */
export const daysAgo = (days: number) => formatDate(inDays(-days))
export const now = () => formatDate(chinaTime(), 'yyyy-MM-dd hh:mm:ss')
/** When something happened: so many days ago at a time, but never later than now. */
export const momentAgo = (days: number, time: string) => {
  const moment = `${daysAgo(days)} ${time}`
  return moment < now() ? moment : now().slice(0, moment.length)
}

/** So many days after a given one. */
export const dayAfter = (start: string, days: number) => formatDate(inDays(days, new Date(`${start}T00:00`)))
