import { expect, test } from 'vitest'
import { creditBand } from './credits'

test.each([
  [-3, 'red'],
  [0, 'red'],
  ['4', 'yellow'],
  [5.5, 'yellow'],
  [6, 'blue'],
  ['11', 'blue'],
  [12, 'green'],
  [undefined, ''],
  [null, ''],
])('%j points are %j', (total, band) => expect(creditBand(total)).toBe(band))
