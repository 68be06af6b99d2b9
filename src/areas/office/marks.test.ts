import { expect, test } from 'vitest'
import { totalOf } from './marks'

const items = (...given: [score: number | string, rate: number | string][]) =>
  given.map(([score, rate]) => ({ score, rate, scorename: '', EXPLAIN: '' }))

test.each([
  [items([70, 30], [85, 70]), '80.50'],
  [items([85, 100]), '85.00'],
  [items([0, '40'], ['90', '60']), '82.00'],
  // A half goes up, also where its fraction lies a little below.
  [items([70, 1.5], [79, 98.5]), '78.87'],
])('%j makes %s', (given, total) => {
  expect(totalOf(given)).toBe(total)
})
