import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from '@playwright/test'
import type { AxeResults } from 'axe-core'
import { expect, test, top, type House } from '../house'

const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')

/** What keeps somebody from reading or using the page in view. */
const faults = (page: Page) =>
  page.evaluate(async () => {
    const { violations }: AxeResults = await (globalThis as any).axe.run('.page--top, .tab-bar')
    return violations.flatMap(({ id, impact, nodes }) =>
      impact === 'serious' || impact === 'critical' ? nodes.map(({ html }) => `${id}: ${html.slice(0, 200)}`) : [],
    )
  })

const screens: Record<string, (house: House, page: Page) => Promise<unknown>> = {
  'the home tab': async (house, page) => house.tab(page, '首页').click(),
  'a menu': async (house, page) => house.tab(page, '业务').click(),
  'a list': (house, page) => house.open(page, '/pages/business/approve/approve-list', { serviceId: 'PLAN_LIST' }),
  'a record': async (_, page) => top(page).getByRole('article').first().click(),
  'a form': (house, page) => house.open(page, '/pages/business/service/YHLR/yhlr'),
  'a table': (house, page) => house.open(page, '/pages/business/service/hiddenDanger/statisticalTable'),
  'a report': (house, page) => house.open(page, '/pages/business/query/report', { code: 'GDCX', name: '工单查询' }),
}

test('every eye can read the screens, and a keyboard or a voice finds all on them', async ({ house, page }) => {
  await house.login(page, '100001')
  await page.evaluate(axe)
  const found: Record<string, string[]> = {}
  for (const [name, show] of Object.entries(screens)) {
    await show(house, page)
    await page.waitForLoadState('networkidle')
    await expect(top(page).locator('.loading, .spin')).toHaveCount(0)
    const wrong = await faults(page)
    if (wrong.length) found[name] = wrong
  }
  expect(found).toEqual({})
})
