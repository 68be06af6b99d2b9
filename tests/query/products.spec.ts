import type { Page } from '@playwright/test'
import { expect, said, test, top } from '../house'
import { button, sent, tapMenu } from '../steps'

const field = (page: Page, name: string) => top(page).getByRole('textbox', { name, exact: true })
const open = (page: Page, name: RegExp) => top(page).getByRole('button', { name }).click()

test("a product's weight is corrected, not emptied; the field shows what is kept", async ({ house, page }) => {
  await house.login(page, '105104', { company: '液压电控' })
  await tapMenu(house, page, '查询', '产品质量维护（质量部）')
  await expect(top(page).getByText('施工号：SG26001')).toBeVisible()
  expect(sent(house, 'prodWeight_query')).toEqual({ orderId: '1111', drawing: '' })
  // One product doesn't wait for another one's answer.
  let answer = () => {}
  house.fault('prodWeight_update', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  for (const [at, typed] of ['28500.7', '28600'].entries()) {
    await top(page)
      .getByRole('button', { name: /^施工号/ })
      .nth(at)
      .click()
    await field(page, '实际重量(公斤)').nth(at).fill(typed)
    await field(page, '实际重量(公斤)').nth(at).press('Enter')
  }
  await expect(said(page)).toHaveText('保存成功')
  await expect(field(page, '实际重量(公斤)').nth(0)).toHaveValue('28500.7')
  answer()
  await expect(field(page, '实际重量(公斤)').nth(0)).toHaveValue('28500')

  await button(page, '筛选').click()
  await field(page, '施工号').fill('SG2')
  await button(page, '确定').click()
  await expect(said(page)).toHaveText('请输入至少 4 位施工号')
  await field(page, '施工号').fill('SG26004')
  await button(page, '确定').click()
  await expect(top(page).getByRole('article')).toHaveCount(1)

  await open(page, /SG26004/)
  const weight = field(page, '实际重量(公斤)')
  await weight.fill('')
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('请输入实际重量')
  expect(house.calls('prodWeight_update')).toHaveLength(2)
  house.fault('prodWeight_update', { lose: true, times: 1 })
  await weight.fill('28712.7')
  await weight.press('Enter')
  await expect(said(page)).toHaveText('更新失败')
  await button(page, '保存').dblclick()
  await expect(said(page)).toHaveText('保存成功')
  await expect(weight).toHaveValue('28712')
  expect(sent(house, 'prodWeight_update')).toEqual({ id: '11', realWeight: 28712 })
})

test('purchases are found by construction number', async ({ house, page }) => {
  await house.login(page, '125102', { company: '供销公司' })
  await tapMenu(house, page, '查询', '液压产品采购计划进度查询')
  const search = top(page).getByPlaceholder('请输入施工号')
  await search.press('Enter')
  await expect(said(page)).toHaveText('请输入施工号查询')
  await search.fill('SG26999')
  await search.press('Enter')
  await expect(said(page)).toHaveText('没有数据')
  await search.fill('SG26010')
  await search.press('Enter')
  await open(page, /^立柱 数量：80件 物料号：W901，规格：Φ400\/Φ290/)
  await expect(top(page).getByText('GD2601001')).toBeVisible()
  expect(house.calls('YYCP_query').map(({ data }) => data.construction)).toEqual(['SG26999', 'SG26010'])
})

test('certificates are found by height and resistance; a cleared bound is the first one again', async ({
  house,
  page,
}) => {
  await house.login(page, '105104', { company: '液压电控' })
  await tapMenu(house, page, '查询', '煤安证查询')
  await expect(top(page).getByRole('article')).toHaveCount(4)
  await button(page, '筛选').click()
  await field(page, '最高高度起').fill('40.9')
  await field(page, '最高高度止').fill('')
  await field(page, '阻力止').fill('20000')
  house.fault('MAZ_query', { refuse: '接口维护中', times: 1 })
  await button(page, '确定').click()
  await expect(said(page)).toHaveText('接口维护中')
  await button(page, '确定').click()
  await expect(button(page, '确定')).toBeHidden()
  expect(sent(house, 'MAZ_query')).toEqual({ zggdStart: 40, zggdEnd: 100, zlStart: 1, zlEnd: 20000 })
  await open(page, /ZF15000/)
  await expect(top(page).getByText('放顶煤')).toBeVisible()
  await button(page, '筛选').click()
  await field(page, '最高高度起').fill('90')
  await button(page, '确定').click()
  await expect(said(page)).toHaveText('没有数据')
})
