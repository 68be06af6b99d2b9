import { beforeEach, expect, test, vi } from 'vitest'

const phone = vi.hoisted(() => ({ toast: vi.fn(), later: vi.fn(), hide: () => {} }))
vi.mock('@/platform/messages', () => ({ toast: phone.toast }))
vi.mock('@/platform/pages', () => ({
  usePage: () => ({ entry: {}, later: phone.later, say: phone.toast }),
  onHide: (run: () => void) => (phone.hide = run),
}))
const { useAction } = await import('./useAction')
const { failAloud } = await import('@/platform/told')

beforeEach(() => vi.clearAllMocks())

test('drops a second tap, shows a failure, and can then be tried again', async () => {
  let answer: (text?: string) => void = () => {}
  const work = vi.fn(() => new Promise<string | void>(resolve => (answer = resolve)))
  const action = useAction(work)
  const first = action.run()
  action.run()
  expect([work.mock.calls.length, action.busy]).toEqual([1, true])
  answer('服务器忙')
  await first
  expect(phone.toast).toHaveBeenCalledExactlyOnceWith('服务器忙')
  expect(action.busy).toBe(false)
  action.run()
  expect(work).toHaveBeenCalledTimes(2)
})

test('is free again after an error, and says no more than its caller did', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const action = useAction(() => Promise.reject(new Error('broken')))
  await action.run()
  expect([action.busy, phone.toast.mock.calls]).toEqual([false, [['请求失败']]])
  await useAction(async () => failAloud('无权限', 'refused')).run()
  await vi.waitFor(() => expect(phone.toast.mock.calls.slice(1)).toEqual([['无权限', 3000]]))
})

test('drops taps until the page has left', async () => {
  const work = vi.fn(async ({ leave }) => leave(() => {}, 500))
  const action = useAction(work)
  await action.run()
  await action.run()
  expect([work.mock.calls.length, action.busy, phone.later.mock.calls[0][1]]).toEqual([1, false, 500])
  phone.hide()
  await action.run()
  expect(work).toHaveBeenCalledTimes(2)
})
