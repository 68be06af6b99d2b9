import { expect, test } from 'vitest'
import { rentWithin } from './checkIns'
import { daysBetween } from './days'
import { maskedName, renewedEnd } from './rent'

test.each([
  ['2026-12-31', '2027-01-31'],
  ['2026-12-05', '2027-01-5'],
  ['2027-01-31', '2027-02-31'],
  ['2027-02-31', '2027-03-31'],
  ['2027-03-09 00:00:00', '2027-04-9'],
  ['2027-09-10', '2027-10-10'],
  ['', ''],
  ['待定', ''],
])('a lease until %s is renewed until %s', (end, renewed) => expect(renewedEnd(end)).toBe(renewed))

test.each([
  ['2027-03-01', '2027-03-31', 30],
  ['2027-12-31 00:00:00', '2028-01-01', 1],
  ['', '2027-03-31', undefined],
])('from %s to %s it is %s days', (start, end, days) => expect(daysBetween(start, end)).toBe(days))

test.each([
  ['1133.33', 633.33],
  ['1,100', 600],
  ['450', -50],
  ['', ''],
])('of %s paid, %s is rent', (total, rent) => expect(rentWithin(total)).toBe(rent))

test('a resident is named by the first letter only', () =>
  expect(['张三丰', '王'].map(maskedName)).toEqual(['张*', '王*']))
