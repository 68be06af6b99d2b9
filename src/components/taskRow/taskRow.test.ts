import { expect, it } from 'vitest'
import { createSSRApp } from 'vue'
import { renderToString } from 'vue/server-renderer'
import { pageKey } from '@/platform/pages/hooks'
import taskRow from './taskRow.vue'

const opt = [
  { s: '一级', v: 1 },
  { s: '二级', v: { id: 2 } },
  { s: '三级', v: '3' },
]

it.each([
  ['3', '三级'],
  ['二级', '二级'],
  ['', '请选择'],
])('a select row shows the label of %j, which is a value or a label', async (data, label) => {
  const app = createSSRApp(taskRow, { title: '等级', type: 'select', edit: true, opt, data })
  app.provide(pageKey, {} as any)
  expect(await renderToString(app)).toContain(`等级：${label}`)
})
