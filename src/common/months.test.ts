import { expect, test } from 'vitest'
import { daysOf, firstWeekday, monthAfter } from './months'

test.each([
  ['2027-01', 31, 5, '2026-12', '2027-02'],
  ['2028-02', 29, 2, '2028-01', '2028-03'],
  ['2026-12', 31, 2, '2026-11', '2027-01'],
])('%s has %d days', (month, count, weekday, before, after) => {
  const days = daysOf(month)
  expect([days.length, days[0], days.at(-1)]).toEqual([count, `${month}-01`, `${month}-${count}`])
  expect([firstWeekday(month), monthAfter(month, -1), monthAfter(month)]).toEqual([weekday, before, after])
})
