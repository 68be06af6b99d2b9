import { expect, test } from 'vitest'
import { numberFormat } from './shares'

test.each([
  [100.4 + 200.4, '301'],
  ['1234567.5', '1,234,568'],
  [-2.5, '-2'],
  [-0.4, '0'],
  ['暂无', '0'],
  [null, '0'],
])('%s is written as %s', (value, text) => expect(numberFormat(value)).toBe(text))
