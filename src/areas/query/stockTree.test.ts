import { expect, test } from 'vitest'
import { changeRate } from './stockTree'

test.each([
  [150, 100, '50.00%'],
  ['87.65', '100', '-12.35%'],
  [150, 0, ''],
  [150, -3, ''],
  [150, null, ''],
])('%s after %s a year before is a change of "%s"', (now, before, rate) => expect(changeRate(now, before)).toBe(rate))
