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

test('waits until the photos of all fields are ready', () => {
  const form = useForm(() => ({}))
  form.wait(true)
  form.wait(true)
  form.wait(false)
  expect(form.valid()).toBe(false)
  form.wait(false)
  expect(form.valid()).toBe(true)
})
