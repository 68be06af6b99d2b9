import type { Page } from '@playwright/test'
import { expect, test, top } from '../house'

/** By its name alone; what waits stands before it. */
const button = (page: Page, name: string) => top(page).getByRole('button', { name: new RegExp(`^(\\d+ )?${name}$`) })
const group = (page: Page, name: string) => top(page).getByRole('button', { name: new RegExp('^' + name) })

test('the business tab shows the company’s menu with its counts, and asks for the menu once', async ({
  page,
  house,
}) => {
  const counts = (repairs: number) => {
    house.fault('badge_service', { reply: { object: { COUNT: 2 }, bean: { dj: '4', xjgl: 3 } } })
    house.fault('badge_sh', { reply: { bean: { warrantyBillCount: repairs } } })
  }
  counts(5)
  await house.login(page, '100001', { company: '液压电控' })
  await house.tab(page, '业务').click()

  // Spot checks 4, two kinds of patrol 3 each, messages 2.
  await expect(group(page, '设备维保')).toHaveText('设备维保12')
  await expect(group(page, '售后服务')).toHaveText('售后服务5')
  await expect(top(page).getByRole('button', { name: /^4 点检$/ })).toBeVisible()
  const [menu] = house.calls('queryMenusTree')
  expect(menu.data).toMatchObject({ userId: '100001', menuCode: 'APPYWYYDK' })
  expect(menu.company.companyCode).toBe('105')

  counts(1)
  await house.tab(page, '我的').click()
  await house.tab(page, '业务').click()
  await expect(group(page, '售后服务')).toHaveText('售后服务1')
  // Also when the tab in view is tapped.
  counts(3)
  await house.tab(page, '业务').click()
  await expect(group(page, '售后服务')).toHaveText('售后服务3')
  // A server that refuses takes no count away; one where nothing waits may leave the record empty.
  house.fault('badge_sh', { refuse: '忙', times: 1 })
  await house.tab(page, '业务').click()
  await expect.poll(() => house.calls('badge_sh')[3]?.status).toBe(200)
  await expect(group(page, '售后服务')).toHaveText('售后服务3')
  house.fault('badge_sh', { reply: { returnCode: '0', bean: {} } })
  await house.tab(page, '业务').click()
  await expect(group(page, '售后服务')).toHaveText('售后服务')
  expect(house.calls('queryMenusTree')).toHaveLength(1)
  expect(house.calls('badge_service')).toHaveLength(5)
})

test('a safety button and its twin open the form of their company group on its server, and each use is reported', async ({
  page,
  house,
}) => {
  await house.login(page, '100001')
  await house.tab(page, '业务').click()
  await button(page, '隐患录入').first().click()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/business/service/YHLR/yhlr_qoz')
  const asked = () => house.calls('getYHDJ').map(({ server }) => server)
  await expect.poll(asked).toEqual(['ehs1'])
  await page.goBack()
  await button(page, '隐患录入').last().click()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/business/service/YHLR/yhlr')
  await expect.poll(asked).toEqual(['ehs1', 'ehs2'])
  expect(house.calls('insertBapuAppZjcy').map(({ data }) => data)).toEqual([
    { typecode: 'YW', menucode: 'YW_AQ', btncode: 'YHLR', empno: '100001' },
    { typecode: 'YW', menucode: 'YW_AQUX', btncode: 'YHLRUX', empno: '100001' },
  ])
})

test('an approval that is done no longer counts', async ({ page, house }) => {
  const row = (auditTypeCode: string, NUM: number) => ({ auditTypeCode, NUM })
  house.fault('getApproveBadge', { reply: { beans: [row('JK', 2), row('BX', 1)] } })
  await house.login(page, '100001')
  await house.tab(page, '审批').click()
  await expect(group(page, '资金费用')).toHaveText('资金费用3')
  house.fault('getApproveBadge', { reply: { beans: [row('BX', 1)] } })
  await house.tab(page, '首页').click()
  await house.tab(page, '审批').click()
  await expect(group(page, '资金费用')).toHaveText('资金费用1')

  // Without an answer nothing is known to be done.
  house.fault('getApproveBadge', { drop: true })
  await house.tab(page, '首页').click()
  const asked = house.calls('getApproveBadge').length
  await house.tab(page, '审批').click()
  await expect.poll(() => house.calls('getApproveBadge').length).toBeGreaterThan(asked)
  await page.waitForTimeout(300)
  await expect(group(page, '资金费用')).toHaveText('资金费用1')
})

test('groups stay folded as they were left, also after the next login', async ({ page, house }) => {
  house.fault('getApproveBadge', { reply: { returnCode: '0', beans: [] } })
  await house.login(page, '100001')
  await house.tab(page, '审批').click()
  await button(page, '折叠').click()
  await expect(button(page, '借款')).toBeHidden()
  await group(page, '资金费用').click()
  await expect(button(page, '借款')).toBeVisible()
  await expect(button(page, '展开')).toBeVisible()
  await page.waitForTimeout(700)

  await page.reload()
  await house.tab(page, '审批').click()
  await expect(button(page, '借款')).toBeVisible()
  // Also the last one, which is drawn late.
  await expect(group(page, '其它系统的审批')).toHaveAttribute('aria-expanded', 'false')
  expect(house.calls('queryMenusTree')).toHaveLength(2)
})

test('a menu that does not come says why and comes at the next try', async ({ page, house }) => {
  await house.login(page, '100001')
  house.fault('queryMenusTree', { refuse: '菜单<b>维护</b>中', times: 1 })
  await house.tab(page, '查询').click()
  await expect(page.getByText('菜单<b>维护</b>中')).toBeVisible()
  await button(page, '重新加载').click()
  await expect(button(page, '工资收入')).toBeVisible()

  // An empty one is not kept until the next login.
  house.fault('queryMenusTree', { reply: { returnCode: '0', beans: [{}] }, times: 1 })
  await house.tab(page, '审批').click()
  await expect(top(page).getByText('暂无菜单')).toBeVisible()
  await house.tab(page, '查询').click()
  await house.tab(page, '审批').click()
  await expect(button(page, '借款')).toBeVisible()
})

test('the code of all tabs is there before the connection is lost', async ({ page, house }) => {
  await house.login(page, '100001')
  const loaded = () =>
    page.evaluate(() =>
      performance
        .getEntriesByType('resource')
        .map(({ name }) => name)
        .join(),
    )
  await expect.poll(loaded).toContain('/service-menu-')
  await page.waitForLoadState('networkidle')
  await house.stop()
  for (const tab of ['查询', '审批', '业务']) {
    await house.tab(page, tab).click()
    await expect(top(page).getByText('菜单没有加载成功')).toBeVisible()
  }
})

test('a button that the app does not know goes the way of its tab', async ({ page, house }) => {
  const tree = [{ menuName: '新', menuCode: 'N', buttoninfo: [{ id: 1, butCode: 'constructor', butName: '新&按钮' }] }]
  await house.login(page, '100001')
  house.fault('queryMenusTree', { reply: { returnCode: '0', beans: [{ children: tree }] } })

  const ways = [
    ['审批', 'pages/business/approve/approve-list', 'getUnApprovedList'],
    ['查询', 'pages/business/query/report', 'report'],
  ] as const
  for (const [tab, route, call] of ways) {
    await house.tab(page, tab).click()
    await button(page, '新&按钮').click()
    await expect(top(page)).toHaveAttribute('data-route', route)
    await expect(top(page).getByRole('heading', { name: '新&按钮' })).toBeVisible()
    await expect.poll(() => house.calls(call)[0]?.raw).toContain('constructor')
    await page.goBack()
  }
  await house.tab(page, '业务').click()
  await button(page, '新&按钮').click()
  await expect(page.getByText('页面暂时无法跳转！')).toBeVisible()
})
