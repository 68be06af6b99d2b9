import { expect, test } from 'vitest'
import { valueOf } from './prizes'

test.each([
  [12.5, 30, [2, 1], 55],
  ['9.99', '0.1', [3, 3], 30.27],
  ['面议', 30, [1, 1], NaN],
])('prizes for %s and %s, %j of them, are worth %s', (gift_price, gift_price1, counts, value) =>
  expect(valueOf({ gift_price, gift_price1 }, counts)).toBe(value),
)
