import { expect, test } from 'vitest'
import { shallowRef } from 'vue'
import { fillForm } from './fillForm'
import { useForm } from './useForm'

test('a form follows its record until the user has changed something, and then nothing of it does', () => {
  const record = shallowRef<{ GATE: number; KEYS: string[] }>()
  const form = useForm(() => ({ gate: '', keys: [] as string[], note: '' }))
  fillForm(
    form,
    () => record.value,
    ({ GATE, KEYS }) => ({ gate: String(GATE), keys: KEYS }),
  )
  form.data.note = '漏'
  record.value = { GATE: 1, KEYS: ['东'] }
  record.value = { GATE: 2, KEYS: ['西'] }
  expect(form.data).toEqual({ gate: '2', keys: ['西'], note: '漏' })
  form.data.keys.push('南')
  record.value = { GATE: 3, KEYS: [] }
  expect(form.data).toEqual({ gate: '2', keys: ['西', '南'], note: '漏' })
})
