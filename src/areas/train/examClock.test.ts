import { afterEach, expect, test, vi } from 'vitest'
import type { RequestResult } from '@/http/reply'
import { clockFrom } from './examClock'

afterEach(() => vi.restoreAllMocks())

const answer = (date?: string, _state = 1) =>
  ({ _state, _header: date ? { date: `Fri, 01 Jan 2027 ${date} GMT` } : {} }) as RequestResult

test('an exam goes on while the phone sleeps, whatever its clock says', () => {
  const running = vi.spyOn(performance, 'now').mockReturnValue(5000)
  const clock = clockFrom(answer('10:00:00'))
  running.mockReturnValue(65_000)
  vi.spyOn(Date, 'now').mockReturnValue(0)
  expect(clock.seconds()).toBe(60)
  // It slept for five minutes.
  clock.hear(answer('10:06:00'))
  expect(clock.seconds()).toBe(360)
  // The last one comes from a server in between.
  for (const late of [answer('10:02:00'), answer(), {} as RequestResult, answer('10:12:00', 0)]) clock.hear(late)
  expect(clock.seconds()).toBe(360)
})

test('without dates it counts all the same, after what was used before', () => {
  const running = vi.spyOn(performance, 'now').mockReturnValue(0)
  const clock = clockFrom(answer(), 90)
  clock.hear(answer('10:00:00'))
  running.mockReturnValue(2500)
  expect(clock.seconds()).toBe(92)
})
