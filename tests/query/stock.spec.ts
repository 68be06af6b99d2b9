import type { Page } from '@playwright/test'
import { setDay } from '../fields'
import { expect, said, test, top } from '../house'
import { button, lines, sent, tapMenu, tapRow } from '../steps'

const chart = (page: Page) => top(page).locator('.chart')
const names = async (page: Page) => (await lines(page)).map(line => line.split(' | ')[0])

test('chosen stores unfold into their parts, which the chart compares', async ({ house, page }) => {
  await house.login(page, '125105', { company: '供销公司' })
  await tapMenu(house, page, '查询', '库房查询')
  await setDay(top(page), '月份', '2026-03')
  await expect(said(page)).toHaveText('参数不全')
  expect(house.calls('getAllNum')).toHaveLength(0)

  await button(page, '库房：请选择').click()
  for (const name of ['原料库', '配件库', '工具库']) await top(page).getByRole('checkbox', { name }).click()
  house.fault('getAllNum', { status: 500, times: 1 })
  await button(page, '确认').click()
  await expect(said(page)).toHaveText('请求失败')
  await button(page, '重新加载').click()
  await expect.poll(() => names(page)).toEqual(['库房', '【总计】', '• 原料库', '• 配件库', '• 工具库'])
  expect(sent(house, 'getAllNum')).toEqual({ year: '2026', month: '03', parentId: '1,3,4' })
  await expect(chart(page).getByText('钢板区')).toBeVisible()

  await tapRow(page, '• 配件库')
  await expect
    .poll(() => names(page))
    .toEqual(['库房', '【总计】', '• 原料库', '• 配件库', '├ 密封件', '├ 胶管', '├ 接头', '└ 轴承', '• 工具库'])
  await expect(chart(page).getByText('密封件')).toBeVisible()
  await tapRow(page, '• 工具库')
  await expect(chart(page)).toBeHidden()
  await tapRow(page, '• 配件库')
  await expect.poll(() => names(page)).toHaveLength(5)
})

test('main materials: the stock of today, and its lines over the last months', async ({ house, page }) => {
  await house.login(page, '125105', { company: '供销公司' })
  house.fault('ZCKC_getChartData', { status: 500, times: 1 })
  await tapMenu(house, page, '查询', '主材库存')
  await expect(top(page).getByText('21450')).toBeVisible()
  await button(page, '重新加载').click()
  await expect(chart(page).getByText('圆钢')).toBeVisible()
  await expect(chart(page).getByText(/^\d\d月$/)).toHaveCount(7)
  await expect(chart(page).getByText('3万')).toBeVisible()
})

test('a material is found by typing or scanning, and its parts come page by page', async ({ house, page, phone }) => {
  await phone(() => ({ scanner: { scanCode: async () => 'W1' } }))
  await house.login(page, '125105', { company: '供销公司' })
  await tapMenu(house, page, '查询', '多级BOM展开查询')
  await button(page, '筛选').click()
  await top(page).getByRole('textbox', { name: '层号' }).fill('2')
  await button(page, '物料号：请选择').click()

  await top(page).getByRole('button', { name: '扫码' }).click()
  await expect(top(page).getByRole('textbox', { name: '物料号' })).toHaveValue('W1')
  expect(house.calls('getItemInfo')).toHaveLength(0)
  await top(page).getByRole('textbox', { name: '规格' }).fill('ZY12000')
  await button(page, '查询').click()
  await tapRow(page, 'W10000')
  expect(sent(house, 'getItemInfo')).toMatchObject({ itemNo: 'W1', note: '', grade: 'ZY12000', graphNo: '' })
  await button(page, '确定').click()

  await expect(button(page, '物料号：W10000')).toBeVisible()
  await expect(top(page).getByText('液压支架')).toBeVisible()
  await button(page, '查询').click()
  await expect.poll(() => house.calls('getBomInfo').map(({ data }) => data.pageNumber)).toContain('1')
  expect(sent(house, 'getBomInfo')).toMatchObject({ limit: '10', itemNo: 'W10000', levelNo: '2' })
  const scroller = top(page).locator('.cellTable .scroll')
  await expect(async () => {
    await scroller.evaluate(element => element.scrollTo(0, element.scrollHeight))
    expect(house.calls('getBomInfo').map(({ data }) => data.pageNumber)).toEqual(['1', '2', '3'])
  }).toPass()
  await scroller.evaluate(element => element.scrollTo(0, element.scrollHeight))
  await expect(said(page)).toHaveText('到底了')
  await expect(top(page).getByRole('cell', { name: 'W10504' })).toBeVisible()
})
