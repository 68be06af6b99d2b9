import { expect, test } from 'vitest'
import { hasBegun, nextDays, payLine, priceOf, yuanText } from './meals'

const meal = { id: '1', tcmc: '', tclx: '中', dj: 4.1 }

test('tomorrow comes first, also five minutes past midnight and at the end of a year', () => {
  const days = nextDays(new Date(2026, 11, 31, 0, 5))
  expect(days.map(({ name }) => name)).toEqual(['1/1', '1/2', '1/3', '1/4', '1/5', '1/6', '1/7'])
  expect(days[0]).toEqual({ date: '2027/1/1', name: '1/1', week: '周五' })
})

test.each([
  ['2027/3/8', true],
  ['2027/3/9', true],
  ['2027-03-09 12:00:00', true],
  ['2027/3/10', false],
  ['2027-03-10', false],
])('at five past midnight of 9 March %s has begun: %s', (xfrq, begun) => {
  expect(hasBegun({ xfrq }, new Date(2027, 2, 9, 0, 5))).toBe(begun)
})

test('amounts are only rounded where they are shown; a meal without pictures is paid with the usual one', () => {
  expect(String(priceOf('3', meal))).toBe('12.299999999999999')
  expect([priceOf('3', meal), 25, '12.50', '8.200000000000001'].map(yuanText)).toEqual(['12.3', '25', '12.50', '8.2'])
  expect(String(priceOf(2, { ...meal, dj: '12.5' }))).toBe('25')
  const line = { sl: 1, je: 4.1, xfrq: '2027/3/9' }
  expect(payLine({ ...line, tcDetail: { ...meal, tp: 'a.jpg,b.jpg' } }).tp).toBe('a.jpg')
  expect(payLine({ ...line, tcDetail: { ...meal, tp: '' } }).tp).toBe('/static/img/dianchan/none.jpg')
})
