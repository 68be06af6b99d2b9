import type { Page } from '@playwright/test'
import { expect, passTwoMinutes, test, top, wake } from '../house'
import { tab } from '../steps'

const open = (page: Page, at = 0) => top(page).getByRole('button', { name: '详情' }).nth(at).click()
const states = (calls: { data: Record<string, unknown> }[]) => calls.map(({ data }) => data.state)

test('purchase plans and suppliers are found by their state', async ({ house, page }) => {
  await house.login(page, '125102', { company: '供销公司' })
  await house.open(page, '/pages/business/service/purchase/purchasePlan', { code: 'serchplan' })
  await expect(tab(page, '未确认')).toHaveAttribute('aria-selected', 'true')
  await open(page)
  await expect(top(page).getByText('北川密封技术有限公司-尤小兰')).toBeVisible()
  await expect(top(page).getByText('密封件')).toBeVisible()
  await page.goBack()
  house.fault('CGJH_getPlanList', { status: 500, times: 1 })
  await tab(page, '已确认').click()
  await expect(top(page).getByText('加载失败')).toBeVisible()
  await tab(page, '已确认').click()
  // It has no code for its kind of goods, only words.
  await open(page, 1)
  await expect(top(page).getByText('待分类物料')).toBeVisible()
  await expect(top(page).getByText('已确认')).toBeVisible()
  expect(states(house.calls('CGJH_getPlanList'))).toEqual(['0', '1', '1'])

  await house.open(page, '/pages/business/service/purchase/purchasePlan', { code: 'suppliercheck' })
  await expect(tab(page, '未审核')).toHaveAttribute('aria-selected', 'true')
  await tab(page, '驳回').click()
  await open(page)
  await expect(top(page).getByText('驳回')).toBeVisible()
  await expect(top(page).getByText('采购计划详情')).toBeVisible()
  expect(states(house.calls('CGJH_getSupplierList'))).toEqual(['0', '1'])

  // A kind that the server refuses later on stays.
  await house.open(page, '/pages/business/service/manyRowDetail', { code: 'suppliercheck', id: '1' })
  const kind = top(page).getByText('钢材', { exact: true })
  await expect(kind).toBeVisible()
  house.fault('CGJH_stgetById', { refuse: '数据库忙' })
  await passTwoMinutes(page)
  await wake(page)
  await expect(top(page)).toContainText('内容可能不是最新的：数据库忙')
  await expect(kind).toBeVisible()
})
