import { expect, test, vi } from 'vitest'
import { createSSRApp } from 'vue'
import { renderToString } from 'vue/server-renderer'
import type { FormRow } from './formRows.vue'

// Closed sheets show nothing, and need a page around them.
vi.mock('@/components/overlay/overlay.vue', () => ({ default: { render: () => null } }))
const { default: formRows } = await import('./formRows.vue')
const { useForm } = await import('./useForm')

const gates = () => [
  { title: '东门', value: { id: 1, name: '东门' } },
  { title: '西门', value: { id: 2, name: '西门' } },
]
const start = () => ({ price: 0, count: 3, gate: { id: 2, name: '西门' } })
type Data = ReturnType<typeof start>

test.each<[string, FormRow<Data>, string]>([
  ['a value made from the data, though it is 0', { label: '合计:', value: now => now.price * now.count }, '>0<'],
  ['a text that never changes', { label: '公司:', value: () => '集团公司' }, '>集团公司<'],
  ['a hint where there is no value', { label: '合计:', value: () => undefined, hint: '自动计算' }, '>自动计算<'],
  ['the choice whose value is a record', { label: '门岗:', key: 'gate', as: 'choice', options: gates() }, '>西门<'],
])('shows %s', async (_, row, shown) => {
  const html = await renderToString(createSSRApp(formRows as any, { form: useForm(start), rows: [row] }))
  expect(html.replace(/<!--.*?-->/g, '')).toContain(shown)
  expect(html).not.toContain('<input')
})

test('a stored text of several lines keeps them in its field', async () => {
  const form = useForm(() => ({ note: '试压\n合格', name: '东门' }))
  const rows: FormRow<typeof form.data>[] = [
    { label: '备注:', key: 'note' },
    { label: '名称:', key: 'name' },
  ]
  const html = await renderToString(createSSRApp(formRows as any, { form, rows }))
  expect(html.match(/<(textarea|input)/g)).toEqual(['<textarea', '<input'])
})
