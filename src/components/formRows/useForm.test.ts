import { expect, test, vi } from 'vitest'

const toast = vi.hoisted(() => vi.fn())
vi.mock('@/platform/messages', () => ({ toast }))
const { useForm } = await import('./useForm')

test('says what is missing in the given order, then nothing', () => {
  const form = useForm(
    () => ({ name: '', days: 0 }),
    [
      [data => data.name, '请输入名称'],
      [data => data.days > 0, '请输入正确的天数'],
    ],
  )
  expect(form.valid()).toBe(false)
  form.set('name', '漏油')
  expect(form.valid()).toBe(false)
  expect(form.wrong).toEqual({ key: 'days' })
  form.data.days = 3
  expect(form.valid()).toBe(true)
  expect(toast.mock.calls).toEqual([['请输入名称'], ['请输入正确的天数']])
  form.reset()
  expect(form.data).toEqual({ name: '', days: 0 })
})

test('waits until the photos of all fields are ready, and shows those that are not', () => {
  const form = useForm(() => ({}))
  const [first, second] = [vi.fn(), vi.fn()]
  form.wait(first, '上传中')
  form.wait(second, '上传中')
  form.wait(second, '上传失败')
  form.wait(first)
  expect(form.valid()).toBe(false)
  expect([toast.mock.lastCall, first.mock.calls.length, second.mock.calls.length]).toEqual([['上传失败'], 0, 1])
  form.wait(second)
  expect(form.valid()).toBe(true)
})
