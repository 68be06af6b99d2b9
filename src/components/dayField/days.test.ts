import { expect, test } from 'vitest'
import { readMoment, writeMoment, type Precision } from './days'

test.each<[unknown, Precision, string | undefined]>([
  ['2024-03-07', 'day', '2024-03-07'],
  ['2024/3/7 9:05:03', 'minute', '2024-03-07 09:05'],
  ['2024-03-07T13:20:00', 'minute', '2024-03-07 13:20'],
  ['2024-03', 'day', '2024-03-01'],
  ['2024-03-07', 'month', '2024-03'],
  ['', 'day', undefined],
  [undefined, 'day', undefined],
  ['昨天', 'day', undefined],
])('%s to the %s is %s', (text, precision, written) => {
  const parts = readMoment(text)
  expect(parts && writeMoment(parts, precision)).toBe(written)
})
