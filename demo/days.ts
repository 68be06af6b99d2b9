// Days and moments as the servers write them.
import { formatDate, inDays } from '../src/common/date'

/** A day in the past; a negative number lies ahead. */
export const daysAgo = (days: number) => formatDate(inDays(-days))
export const now = () => formatDate(new Date(), 'yyyy-MM-dd hh:mm:ss')

/** So many days after a given one. */
export const dayAfter = (start: string, days: number) => formatDate(inDays(days, new Date(`${start}T00:00`)))
