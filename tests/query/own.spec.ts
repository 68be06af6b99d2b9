import type { Page } from '@playwright/test'
import { setDay } from '../fields'
import { expect, said, test, top, type House } from '../house'
import { button, lines, sent, tapMenu } from '../steps'

const tab = (page: Page, at: number) => top(page).getByRole('tab').nth(at)
const months = (house: House) => house.calls('getMyMonthSalary').map(({ data }) => `${data.year}-${data.month}`)

/** "yyyy-MM", so many months ago. */
function monthAgo(count: number) {
  const today = new Date()
  const month = new Date(today.getFullYear(), today.getMonth() - count, 1)
  return `${month.getFullYear()}-${String(month.getMonth() + 1).padStart(2, '0')}`
}

async function enterSalary(house: House, page: Page, password = 'demo1234') {
  await tapMenu(house, page, '查询', '工资收入')
  await top(page).getByPlaceholder('请输入密码').fill(password)
  await button(page, '查询').click()
}

test('the salary opens with its own password, at the latest month that has a statement', async ({ house, page }) => {
  await house.login(page, '100114')
  await enterSalary(house, page, 'demo')
  await expect(said(page)).toHaveText('密码错误!')
  house.fault('paybillbefore', { reply: { returnCode: '0' }, times: 1 })
  await button(page, '查询').click()
  await expect.poll(() => house.calls('paybillbefore')).toHaveLength(2)
  await expect(top(page).getByPlaceholder('请输入密码')).toHaveValue('demo')

  await top(page).getByPlaceholder('请输入密码').fill('demo1234')
  await button(page, '查询').click()
  await expect(top(page).getByText('喻学徒（机加工厂，100114）')).toBeVisible()
  expect(months(house)).toEqual([monthAgo(0), monthAgo(1)])
  await expect(top(page).getByRole('tab')).toHaveText([3, 2, 1].map(count => `${monthAgo(count).slice(5)}月`))
  await expect(top(page).getByText('保密费：')).toBeHidden()
  await expect(button(page, '年月')).toBeHidden()
  await tab(page, 1).click()
  await expect(said(page)).toHaveText(`${monthAgo(2).replace('-', '年')}月没有工资单`)
  await page.goBack()
  await expect(top(page).getByPlaceholder('请输入密码')).toHaveValue('')

  // Whoever has gone back before the answer isn't led there.
  let answer = () => {}
  house.fault('paybillbefore', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await top(page).getByPlaceholder('请输入密码').fill('demo1234')
  await button(page, '查询').click()
  await page.goBack()
  await expect(top(page).getByPlaceholder('请输入密码')).toBeHidden()
  answer()
  await page.waitForTimeout(500)
  await expect(top(page)).not.toHaveAttribute('data-route', /paybill/)
  expect(house.console.filter(text => text.includes('paybillbefore') && text.includes('demo1234'))).toEqual([])
})

test('nobody gets the salary of a colleague, whatever their phone asks for', async ({ house, page }) => {
  await house.login(page, '100114')
  await page.route(/getMyMonthSalary/, route =>
    route.continue({ postData: route.request().postData()!.replace('100114', '100104') }),
  )
  await enterSalary(house, page)
  await expect(top(page).getByText('加载失败')).toBeVisible()
  expect(months(house)).toEqual([])
})

test('a month that did not answer is not taken for one without a statement', async ({ house, page }) => {
  await house.login(page, '100104')
  house.fault('getMyMonthSalary', { status: 500, times: 1 })
  await enterSalary(house, page)
  await expect(said(page)).toHaveText('请求失败')
  expect(months(house)).toEqual([monthAgo(0)])
  await button(page, '重新加载').click()
  await expect(top(page).getByText('孙厂长（机加工厂，100104）')).toBeVisible()
  expect(months(house)).toEqual([0, 0, 1].map(monthAgo))
  // Managers choose any month; nothing is found up to four months before it.
  await button(page, '年月').click()
  await setDay(top(page), '年月', monthAgo(24))
  house.fault('getMyMonthSalary', { refuse: '没有工资单' })
  await button(page, '确定').click()
  await expect(said(page)).toHaveText('请不要查询过于久远日期')
  expect(months(house).slice(-4)).toEqual([24, 25, 26, 27].map(monthAgo))
  await button(page, '查看考核得分').click()
  await expect(top(page).locator('iframe')).toHaveAttribute(
    'src',
    new RegExp(
      `viewlet=APP%252FJXKH%252FJXKHCX_P_GR-phone\\.frm&op=h5&userid=100104&year=${monthAgo(27).replace('-', '')}$`,
    ),
  )
})

test('the own password is in the page only while it is uncovered', async ({ house, page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await house.login(page)
  await tapMenu(house, page, '查询', '密码查询')
  const isThere = () => page.evaluate(() => document.documentElement.outerHTML.includes('demo1234'))
  expect(await isThere()).toBe(false)
  await top(page).getByRole('button', { name: '您的密码是：' }).click()
  await expect(top(page).getByText('demo1234')).toBeVisible()
  await button(page, '复制密码').click()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('demo1234')
  await button(page, '遮住密码').click()
  await expect(button(page, '复制密码')).toBeHidden()
  expect(await isThere()).toBe(false)
  await button(page, '显示密码').click()
  await top(page).getByRole('button', { name: '您的密码是：' }).click()
  expect(await isThere()).toBe(false)
})

test('shares: total, chart and lists follow the tab', async ({ house, page }) => {
  await house.login(page, '100104')
  house.fault('getStatisticInformation', { refuse: '股票接口维护中', times: 1 })
  await tapMenu(house, page, '查询', '员工持股')
  await expect(said(page)).toHaveText('股票接口维护中')
  await button(page, '重新加载').click()
  expect(sent(house, 'getStatisticInformation')).toEqual({ ygh: '100104' })
  await expect(top(page).getByText('模拟总市值(元)')).toContainText('140,410')
  await expect(top(page).locator('.chart').getByText('限售股')).toBeVisible()
  // Two holdings unfold one by one, a single one stands there at once.
  await top(page).getByRole('button', { name: '限售股' }).click()
  await top(page).getByRole('button', { name: '2024年限制性股票' }).click()
  await expect(top(page).getByText('第一期待解锁')).toBeVisible()
  await top(page).getByRole('button', { name: '流通股' }).click()
  await expect(top(page).getByText('激励类型/项目').locator('visible=true')).toHaveCount(1)

  await tab(page, 1).click()
  await expect(top(page).getByText('模拟总负债(元)')).toContainText('52,800')
  await expect(top(page).locator('.chart').getByText('鹭汀')).toBeVisible()
  await top(page).getByRole('button', { name: '鹭汀' }).click()
  await expect(top(page).getByText('合伙企业统一融资')).toBeVisible()
  await expect(top(page).getByText('个人自行贷款未统计在内')).toBeVisible()
  expect(house.calls('getStatisticInformation')).toHaveLength(2)

  // Somebody who owes nothing.
  house.fault('getStatisticInformation', { reply: { returnCode: '0', object: { zsz: { ht: [], mx: [] }, zfz: null } } })
  await page.goBack()
  await tapMenu(house, page, '查询', '员工持股')
  await tab(page, 1).click()
  await expect(top(page).getByText('模拟总负债(元)')).toContainText('0')

  // And somebody who has no shares at all.
  house.fault('getStatisticInformation', { reply: { returnCode: '0', object: {} } })
  await page.goBack()
  await tapMenu(house, page, '查询', '员工持股')
  await expect.poll(() => house.calls('getStatisticInformation')[3]?.status).toBe(200)
  await expect(top(page).getByText('加载中')).toBeHidden()
  await expect(top(page).getByText('加载失败')).toHaveCount(0)
})

test('head counts: every group with its sum, one without departments with 0, and the total', async ({
  house,
  page,
}) => {
  await house.login(page, '100107')
  house.fault('getZcCountList', { refuse: '没有查询权限', times: 1 })
  await tapMenu(house, page, '查询', '职称技能统计')
  await expect(said(page)).toHaveText('没有查询权限')
  await button(page, '重新加载').click()
  await expect
    .poll(async () => (await lines(page)).map(line => line.split(' | ').slice(0, 3).join(' ')))
    .toEqual([
      '部门 总人数 ◆初级职称',
      '机加工厂 412 36',
      '质量部 58 14',
      '信息部 27 9',
      '安全环保部 31 8',
      '本部小计 528 67',
      '液压电控 365 41',
      '供销公司 146 22',
      '全资子公司小计 511 63',
      '控股子公司小计 0 0',
      '煤机版块总计 1039 130',
    ])

  await house.open(page, '/pages/business/query/hr/allEmployee')
  await expect(top(page).getByText('绿色背景用工形式分类，蓝色背景工作性质类型分类。')).toBeVisible()
  await expect(top(page).getByRole('cell', { name: '内退职业病小计' })).toBeVisible()
})
