import type { Page } from '@playwright/test'
import { choose } from '../fields'
import { expect, said, test, top } from '../house'
import { lines, sent, tapMenu, tapRow } from '../steps'

const dialog = (page: Page) => top(page).getByRole('dialog', { name: '筛选' })
const confirm = (page: Page) => dialog(page).getByRole('button', { name: '确认', exact: true }).click()
const openFilter = (page: Page) => top(page).getByRole('button', { name: '筛选' }).click()

/** Marks rows in the list behind a field of the panel and confirms. */
async function pick(page: Page, label: string, ...names: string[]) {
  await dialog(page)
    .getByRole('button', { name: `${label}：` })
    .click()
  for (const name of names) await top(page).getByText(name, { exact: true }).locator('visible=true').last().click()
  await top(page).getByRole('button', { name: '确认' }).locator('visible=true').last().click()
}

test('应收账款: departments decide which salespeople are on offer, and a failed reload keeps the table', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await tapMenu(house, page, '查询', '应收账款')
  await expect.poll(async () => (await lines(page))[1]).toBe('合计 | | | 9387.1')
  expect(sent(house, 'YSZK_getList')).toMatchObject({ saleor: '', areaCode: '' })
  const before = await lines(page)

  await openFilter(page)
  await pick(page, '区域', '华北')
  house.fault('getSaleorList', { delay: 1000 })
  await pick(page, '处别', '销售二处', "国际处(Int'l)")
  // The server reads the list as values: the quote inside one is doubled.
  await expect.poll(() => sent(house, 'getSaleorList')).toMatchObject({ chu: "'销售二处','国际处(Int''l)'" })
  const asked = house.calls('getSaleorList').length
  await dialog(page).getByRole('button', { name: '销售员：' }).click()
  await expect(top(page).getByText('杨海外').locator('visible=true').last()).toBeVisible()
  // Whoever opens the list before it has come doesn't get everybody.
  expect(house.calls('getSaleorList')).toHaveLength(asked)
  await expect(top(page).locator('.overlay').getByText('魏销售')).toHaveCount(0)
  await top(page).getByRole('button', { name: '取消' }).locator('visible=true').last().click()
  house.fault('YSZK_getList', { refuse: '结账中', times: 1 })
  await confirm(page)
  await expect(page.getByText('结账中')).toBeVisible()
  expect(await lines(page)).toEqual(before)
  await openFilter(page)
  await confirm(page)
  await expect
    .poll(() => sent(house, 'YSZK_getList'))
    .toMatchObject({ areaCode: '华北', saleor: '%', chu: "'C2','C3'" })
  await expect.poll(async () => (await lines(page)).length).toBeLessThan(before.length)

  // A list of salespeople that failed is asked for again, for the same departments.
  house.fault('getSaleorList', { status: 500, times: 1 })
  await openFilter(page)
  await pick(page, '处别', '销售二处')
  await expect(said(page)).toHaveText('请求失败')
  await dialog(page).getByRole('button', { name: '销售员：' }).click()
  await expect(top(page).getByText('杨海外').locator('visible=true').last()).toBeVisible()
  expect(sent(house, 'getSaleorList')).toMatchObject({ chu: "'国际处(Int''l)'" })
  await top(page).getByRole('button', { name: '取消' }).locator('visible=true').last().click()
  await pick(page, '处别', '销售二处')
  await dialog(page).getByRole('button', { name: '取消' }).click()

  // All areas again, and no department marked any more.
  await openFilter(page)
  await pick(page, '区域', '全部')
  await pick(page, '处别', '销售二处', "国际处(Int'l)")
  await confirm(page)
  await expect.poll(() => sent(house, 'YSZK_getList')).toMatchObject({ areaCode: '%', saleor: '%' })
  expect(Object.keys(sent(house, 'YSZK_getList')!)).not.toContain('chu')
  await expect.poll(() => lines(page)).toEqual(before)
})

test('客户回款: equal neighbours share a cell, an empty cell ends it, and the total leaves subtotals out', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  const row = (shortName: string, billDate: string, bbMoneys: number | string, saleor = '魏') => ({
    shortName,
    billDate,
    chu: saleor && '一处',
    saleor,
    directionName: '货款',
    bbMoneys,
  })
  house.fault('KHHK_getList', {
    reply: {
      returnCode: '0',
      beans: [row('甲', '1日', '1.23456'), row('甲', '', 2), row('甲', '1日', 0), row('小计', '', 3.23456, '')],
    },
  })
  await tapMenu(house, page, '查询', '客户回款')
  await expect
    .poll(() => lines(page))
    .toEqual([
      '客户名称 | 单据日期 | 处别 销售员 | 回款类型 | 回款金额 (万元)',
      '合计 | - | | - | 3.2346',
      '甲×3 | 1日 | 一处 魏×3 | 货款×4 | 1.23456',
      ' | 2',
      '1日 | 0',
      '小计 | | - | 3.23456',
    ])
  expect(sent(house, 'KHHK_getList')).toMatchObject({ directionType: '', bankId: '' })
  await openFilter(page)
  await choose(page, '筛选条件', '财务已确认')
  await confirm(page)
  await expect.poll(() => sent(house, 'KHHK_getList')).toMatchObject({ directionType: 'H1', bankId: '1' })
  expect(Object.keys(sent(house, 'KHHK_getList')!)).not.toContain('saleor')
})

test('待投标安排表: sums on top, line breaks in the grades, and the coming two months', async ({ house, page }) => {
  await page.clock.setFixedTime('2027-03-31T10:00:00+08:00')
  await house.login(page, '100001')
  const bid = { EMP_NO: '魏', BIDER_NAME: '甲', USER_NAME: '乙', BID_DATE: '1日', JH_DATE: '90天', PAY_TYPE: '3-7' }
  const unit = { TENDER_IN: '丙', DESIGN_NAME: '丁' }
  house.fault('eqmcheckGetZb', {
    reply: {
      returnCode: '0',
      beans: [
        { ...bid, ...unit, GRADE: 'ZF1nextlineZF2', QTY: '45', WEIGHT_SUM: 0.1 },
        { ...bid, ...unit, GRADE: null, QTY: 5, WEIGHT_SUM: '0.2' },
      ],
    },
  })
  await tapMenu(house, page, '查询', '待投标安排表')
  await expect
    .poll(async () => (await lines(page)).slice(1))
    .toEqual([
      '合计 | -- | -- | -- | -- | 50 | 0.3 | -- | -- | -- | --',
      '魏×2 | 甲×2 | 乙×2 | 1日×2 | ZF1 ZF2 | 45 | 0.1 | 90天×2 | 3-7×2 | 丙×2 | 丁',
      ' | 5 | 0.2 | 丁',
    ])
  expect(sent(house, 'eqmcheckGetZb')).toEqual({ sDate: '2027-04-01', eDate: '2027-05-31' })
})

test('a price calculation shows its costs and their pie, each without waiting for the other', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await tapMenu(house, page, '查询', '智能报价查询')
  await tapRow(page, '云岭一矿')
  const slices = top(page).locator('.chart svg')
  await expect(slices.getByText('掩护梁').first()).toBeVisible()
  await slices.tap({ position: { x: 225, y: 90 } })
  await expect(top(page).getByText(/^顶梁:\d+$/)).toBeVisible()
  const table = await lines(page)
  expect(table[0]).toBe('序号 | 项目明细 | 重量(T) | 不含税吨成本 | 材料含税价 | 材料不含税价 | 含税吨成本')
  expect(table.at(-1)).toBe('合计 | 项目明细 | | 84171.5 | | | 95113.79')
  await expect(top(page).getByRole('heading', { name: '云岭一矿' })).toHaveCount(2)

  const many = Array.from({ length: 14 }, (_, at) => ({ GRADE: `零件${at}`, CB: at ? '100' : '1,300' }))
  house.fault('getzjcsTj', { reply: { returnCode: '0', beans: many }, times: 1 })
  const other = { key: 'R2', code: 'ZNBJCX', codeName: '多项' }
  await house.open(page, '/pages/business/query/custom/report-zjcs', other)
  const items = top(page).getByRole('listitem')
  await expect(items).toHaveText([/零件0\s*1300\s*50.0%/, ...Array(13).fill(/零件\d+\s*100\s*3.8%/)])
  await expect(slices.getByText('50%')).toBeVisible()
  house.fault('getzjcsTj', { reply: { returnCode: '0', beans: [{ GRADE: '顶梁', CB: 0 }] }, times: 1 })
  await house.open(page, '/pages/business/query/custom/report-zjcs', other)
  await expect(items).toHaveText([/顶梁\s*0\s*0.0%/])
  await expect(top(page).locator('.chart')).toHaveCount(0)

  house.fault('getzjcsTj', { status: 500 })
  const again = { key: 'R1', code: 'ZNBJCX', codeName: '测算' }
  await house.open(page, '/pages/business/query/custom/report-zjcs', again)
  await expect.poll(async () => (await lines(page)).length).toBe(table.length)
  await expect(top(page).locator('.chart')).toHaveCount(0)
  house.fault('getzjcsTj', {})
  house.fault('getzjcs', { drop: true })
  await house.open(page, '/pages/business/query/custom/report-zjcs', again)
  await expect(page.getByText('暂无数据!')).toBeVisible()
  await expect(top(page).locator('.chart svg')).toBeVisible()
  expect(await lines(page)).toHaveLength(1)
  // Costs that are refused aren't none.
  house.fault('getzjcs', { reply: { returnCode: '1', beans: [] } })
  await house.open(page, '/pages/business/query/custom/report-zjcs', again)
  await expect(top(page).getByRole('button', { name: '重新加载' })).toBeVisible()
  expect(await lines(page)).toHaveLength(1)
})
