import { expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'

const modal = vi.hoisted(() => vi.fn())
vi.mock('@/platform/messages', () => ({ modal, toast: vi.fn() }))
const { mindOthers } = await import('./mindOthers')
const { useForm } = await import('./useForm')

const loan = { GATE: 1, UNTIL: '2027-03-05 08:00:00', NOTE: null as string | null }
const gates = [
  { title: '东门', value: '1' },
  { title: '西门', value: '2' },
]

/** A form that is open while `now` becomes the record. */
function opened(now: Partial<typeof loan>) {
  const record = shallowRef(loan)
  const form = useForm(() => ({ gate: '', until: '', note: '' }))
  const rows = [
    { label: '门岗:', key: 'gate', options: gates },
    { label: '归还:', key: 'until' },
    { label: '备注:', key: 'note' },
  ] as const
  const look = mindOthers(
    form,
    rows,
    { refresh: () => (record.value = { ...loan, ...now }) },
    () => record.value,
    ({ GATE, UNTIL, NOTE }) => ({ gate: String(GATE), until: UNTIL.slice(0, 10), note: NOTE ?? '' }),
  )
  return { form, look }
}

test.each([
  ['what nobody touched stays', {}, {}, {}, undefined],
  ['what only the colleague changed follows', { GATE: 2 }, { note: '漏' }, { gate: '2', note: '漏' }, undefined],
  ['a time that the form doesn’t show is no change', { UNTIL: '2027-03-05 09:00:00' }, {}, {}, undefined],
  ['both have written the same', { NOTE: '漏' }, { note: '漏' }, { note: '漏' }, undefined],
  ['both have changed it', { GATE: 2, NOTE: '漏' }, { gate: '' }, { gate: '', note: '漏' }, '门岗：西门'],
])('%s', async (_, now, typed, sent, content) => {
  modal.mockReset().mockResolvedValue(false)
  const { form, look } = opened(now)
  Object.assign(form.data, typed)
  expect(await look()).toBe(content && '')
  expect(form.data).toEqual({ gate: '1', until: '2027-03-05', note: '', ...sent })
  expect(modal.mock.lastCall?.[0].content).toBe(content)
  // Whoever has seen it may send.
  expect(await look()).toBeUndefined()
})

test('a list that comes back with numbers in place of texts is the one that was sent', async () => {
  modal.mockReset()
  const record = shallowRef({ keys: [{ door: 1, note: null as string | null }] })
  const form = useForm(() => ({ keys: [] as object[] }))
  const look = mindOthers(
    form,
    [{ label: '钥匙:', key: 'keys' }],
    { refresh() {} },
    () => record.value,
    found => found,
  )
  form.data.keys = [{ door: '9', note: '' }]
  await look()
  record.value = { keys: [{ door: 9, note: null }] }
  expect(await look()).toBeUndefined()
  expect(modal).not.toHaveBeenCalled()
})

test('after a lost answer the form doesn’t take its own record for a colleague’s', async () => {
  modal.mockReset()
  const now: Partial<typeof loan> = {}
  const { form, look } = opened(now)
  form.data.note = '漏'
  await look()
  now.NOTE = '漏'
  form.data.note = '破'
  expect(await look()).toBeUndefined()
  expect([form.data.note, modal.mock.calls]).toEqual(['破', []])
})
