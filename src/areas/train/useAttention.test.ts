import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const phone = vi.hoisted(() => ({ answer: () => {}, leave: () => {} }))
const modal = vi.hoisted(() => vi.fn(() => new Promise<void>(done => (phone.answer = done))))
vi.mock('@/platform/messages', () => ({ modal }))
vi.mock('@/platform/pages', () => ({
  usePage: () => ({
    later(run: () => void, ms: number) {
      const timer = setTimeout(run, ms)
      return () => clearTimeout(timer)
    },
  }),
  onUnload: (run: () => void) => (phone.leave = run),
}))
const { pause, useAttention } = await import('./useAttention')

const said: string[] = []
const attention = () => useAttention({ passed: () => said.push('passed'), failed: () => said.push('failed') })
const LONGEST = 90_000

beforeEach(() => {
  vi.useFakeTimers()
  said.length = 0
  modal.mockClear()
})
afterEach(() => vi.useRealTimers())

test('asks after 31 to 90 whole seconds', () => {
  expect([0, 0.5, 0.99999].map(pause)).toEqual([31_000, 61_000, 90_000])
})

test.each([
  [5999, ['passed']],
  [6000, ['failed']],
  [20_000, ['failed']],
])('an answer after %i ms', async (ms, outcome) => {
  attention().watch()
  await vi.advanceTimersToNextTimerAsync()
  await vi.advanceTimersByTimeAsync(ms)
  phone.answer()
  await vi.advanceTimersByTimeAsync(LONGEST)
  expect(said).toEqual(outcome)
})

test('a rest ends a question that is still to come, and watching anew asks only once', async () => {
  const { watch, rest } = attention()
  watch()
  rest()
  await vi.advanceTimersByTimeAsync(LONGEST)
  expect(modal).not.toHaveBeenCalled()
  watch()
  watch()
  await vi.advanceTimersByTimeAsync(LONGEST)
  expect(modal).toHaveBeenCalledOnce()
})

test('a question that is open when the page is left decides nothing', async () => {
  attention().watch()
  await vi.advanceTimersToNextTimerAsync()
  phone.leave()
  phone.answer()
  await vi.advanceTimersByTimeAsync(LONGEST)
  expect(said).toEqual([])
})
