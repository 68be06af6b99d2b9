import { beforeEach, expect, test, vi } from 'vitest'

const phone = vi.hoisted(() => ({
  toast: vi.fn(),
  returnPage: vi.fn(),
  entry: { layers: [] as object[] },
  later: vi.fn((run: () => void) => void run()),
  hide: () => {},
  show: () => {},
  stepBack: (): boolean | void => false,
}))
vi.mock('@/platform/messages', () => ({ toast: phone.toast, remark: phone.toast, clearMessage() {} }))
vi.mock('@/common/nav', () => ({ returnPage: phone.returnPage }))
vi.mock('@/platform/pages', () => ({
  usePage: () => ({ entry: phone.entry, later: phone.later, say: phone.toast }),
  topPage: () => top,
  onHide: (run: () => void) => (phone.hide = run),
  onShow: (run: () => void) => (phone.show = run),
  onUnload: () => {},
  onBack: (run: () => boolean) => (phone.stepBack = run),
}))
const { useAction, useLoading } = await import('./useAction')
const { call } = await import('@/platform/call')
const { failAloud } = await import('@/platform/told')

let top: object
beforeEach(() => {
  vi.clearAllMocks()
  top = phone.entry
})

/** An action that waits for its answer. */
function waiting(then: Parameters<typeof useAction>[0] = async () => {}) {
  let answer: (text?: string) => void = () => {}
  const work = vi.fn(async tools => (await new Promise<string | void>(done => (answer = done))) ?? (await then(tools)))
  return { work, action: useAction(work), answer: (text?: string) => answer(text) }
}

test('drops a second tap, shows a failure, and can then be tried again', async () => {
  const { work, action, answer } = waiting()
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

test('drops taps until the page has left, which it does only in view', async () => {
  const go = vi.fn()
  const { work, action, answer } = waiting(async ({ leave }) => leave(go, 500))
  const run = action.run()
  top = {}
  answer()
  await run
  action.run()
  expect([work.mock.calls.length, go.mock.calls.length]).toEqual([1, 0])
  top = phone.entry
  phone.show()
  expect(go).toHaveBeenCalledOnce()
  phone.hide()
  action.run()
  expect(work).toHaveBeenCalledTimes(2)
})

test.each([
  ['a step back leaves as soon as the call is taken, and nothing follows', undefined, 1],
  ['a step back leads nowhere where the call is refused', '服务器忙', 0],
])('%s', async (_, failure, left) => {
  const pay = vi.fn()
  const { action, answer } = waiting(async ({ goOn }) => goOn(pay))
  const run = action.run()
  expect(phone.stepBack()).toBe(true)
  answer(failure)
  await run
  expect([phone.returnPage.mock.calls.length, pay.mock.calls.length]).toEqual([left, 0])
})

test('a second step back leaves at once', () => {
  waiting().action.run()
  expect([phone.stepBack(), phone.stepBack()]).toEqual([true, false])
  expect(phone.toast.mock.calls).toEqual([['正在提交，请稍候'], ['提交仍在进行，请稍后查看列表']])
})

test('an action makes a record old, also while an earlier look at it is under way', async () => {
  vi.stubGlobal('fetch', async () => new Response())
  let answer = () => {}
  const loading = useLoading(() => new Promise<void>(done => (answer = done)))
  const first = loading.run()
  answer()
  await first
  loading.refresh(true)
  expect(loading.old).toBe(false)
  await useAction(async () => void (await call('/take'))).run()
  loading.refresh()
  expect(loading.old).toBe(true)
})
