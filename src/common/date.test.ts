import { afterEach, expect, test, vi } from 'vitest'
import { chinaTime, formatDate, inDays, momentOf } from './date'

afterEach(() => {
  vi.unstubAllEnvs()
  vi.useRealTimers()
})

test.each(['Asia/Shanghai', 'America/New_York', 'Pacific/Auckland'])('in %s the servers’ time counts', TZ => {
  vi.stubEnv('TZ', TZ)
  const text = (moment: Date) => formatDate(moment, 'yyyy-MM-dd hh:mm:ss')
  const forms = [
    '2027-01-02 17:56:57',
    '2027/1/2 17:56:57',
    '2027-01-02T17:56:57.000',
    '2027-01-02T17:56:57.000+08:00',
    '2027-01-02T09:56:57.000+0000',
    '2027-01-02T09:56:57Z',
    Date.UTC(2027, 0, 2, 9, 56, 57),
    `${Date.UTC(2027, 0, 2, 9, 56, 57)}`,
  ]
  expect(forms.map(momentOf).map(text)).toEqual(forms.map(() => '2027-01-02 17:56:57'))
  expect(text(momentOf('2027-01-02'))).toBe('2027-01-02 00:00:00')
  expect(momentOf('待定').getTime()).toBeNaN()

  vi.useFakeTimers({ now: Date.UTC(2027, 0, 2, 16, 30) })
  expect(text(chinaTime())).toBe('2027-01-03 00:30:00')
  expect(formatDate(inDays(1))).toBe('2027-01-04')
  expect(+chinaTime() - +momentOf('2027-01-02 23:30:00')).toBe(3_600_000)
})
