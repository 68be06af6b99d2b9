import type { Page } from '@playwright/test'
import { expect, said, test, top } from '../house'

type Look = [button: string, told: string]

// Buttons, and what their pages tell once the servers have answered.
const queries: Look[] = [
  ['个人信息', '高级工程师'],
  ['移动打卡', '内勤签到'],
  ['我发起', '单据编号'],
  ['合同查询', '北川能源有限公司'],
  ['客户回款', '销售一处'],
  ['部门排名', '机加工厂'],
  ['荣誉殿堂', '全厂排名'],
]
const approvals: Look[] = [
  ['公告审批', '数控卧式车床'],
  ['备案审批', '电镀线节水改造备案'],
  ['我的待办', '切削液集中回收'],
  ['OA审批', '关于元旦值班安排的通知'],
]
const customers: Look[] = [
  ['市场信息', '禾丰煤矿'],
  ['客户', '西岭矿业'],
  ['报修单汇总', '立柱下腔渗液'],
]
const work: Look[] = [
  ['隐患录入', '整改期限'],
  ['隐患台帐', '机加工厂'],
  ['风险台账', '安全环保部'],
  ['个人安全信息', '个人年度积分'],
  ['异常列表', '钢丝绳有两处断丝'],
  ['看板', '停电检修通知'],
  ['备件审批', '暂无数据'],
  ['客户列表', '禾丰煤矿'],
  ['反馈列表(全部)', '田机电'],
  ['问题类型统计', '立柱类'],
  ['保证金回款', '长河煤电'],
  ['销售合同签订', '采购合同'],
  ['请假', '暂无数据'],
  ['开始点餐', '小碗牛肉面'],
  ['宿舍业务', '房租续交'],
  ['考核评分(中干)', '孙厂长'],
  ['出车记录', '暂无数据'],
]

/** A button of a menu, with what waits under it before its name. */
const button = (page: Page, name: string, count = '(\\d+ )?') =>
  top(page)
    .getByRole('button', { name: new RegExp(`^${count}${name.replace(/[()]/g, '\\$&')}$`) })
    .first()

/** Opens one page after the other, and leaves each with the phone's own way back. */
async function lookAt(page: Page, looks: Look[]) {
  const menu = (await top(page).getAttribute('data-route'))!
  for (const [name, told] of looks) {
    await button(page, name).click()
    await expect(top(page)).not.toHaveAttribute('data-route', menu)
    await expect(top(page)).toContainText(told)
    await page.goBack()
    await expect(top(page)).toHaveAttribute('data-route', menu)
  }
}

test('a day in one go on a slow line: what was opened is gone again, and what waits is counted anew', async ({
  house,
  page,
}) => {
  test.setTimeout(120_000)
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ longitude: 112.542935, latitude: 37.856473 })
  await house.login(page, '100001')
  house.fault('/', { delay: 60 })

  await house.tab(page, '查询').click()
  await lookAt(page, queries)

  await house.tab(page, '审批').click()
  await button(page, '借款', '4 ').click()
  await top(page).getByRole('article').first().click()
  await top(page).getByRole('button', { name: '同意', exact: true }).click()
  await expect(said(page)).toHaveText('审批成功')
  await page.goBack()
  await page.goBack()
  await expect(button(page, '借款', '3 ')).toBeVisible()
  await lookAt(page, approvals)
  await button(page, 'CRM').click()
  await expect(top(page)).toContainText('订货额')
  await top(page).getByRole('navigation').getByRole('button', { name: '业务' }).click()
  await lookAt(page, customers)
  await button(page, '客户绑定审核', '5 ').click()
  await top(page).getByRole('article').first().click()
  await top(page).getByRole('button', { name: '通过', exact: true }).click()
  await expect(top(page)).toHaveAttribute('data-route', /bindAudit$/)
  for (let step = 0; step < 3; step++) await page.goBack()
  await expect(button(page, '客户绑定审核', '4 ')).toBeVisible()
  await page.goBack()

  await house.tab(page, '业务').click()
  await expect(button(page, '绑定审核', '4 ')).toBeVisible()
  const elements = () => page.locator('#app *').count()
  // The menu's last groups are drawn a little later.
  let before = 0
  await expect.poll(async () => before === (before = await elements()), { intervals: [500] }).toBe(true)
  await lookAt(page, work)
  await button(page, '绑定审核').click()
  await top(page).getByRole('article').first().click()
  await top(page).getByRole('button', { name: '通过', exact: true }).click()
  await expect(top(page).getByRole('article')).toHaveCount(3)
  await page.goBack()
  await expect(button(page, '绑定审核', '3 ')).toBeVisible()

  await expect(said(page)).toBeHidden()
  await expect(page.locator('#app').getByRole('dialog')).toHaveCount(0)
  await expect(page.locator('.loading, .waiting')).toHaveCount(0)
  expect(await elements()).toBeLessThan(before + 20)
})
