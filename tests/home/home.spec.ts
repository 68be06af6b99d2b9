import type { Page } from '@playwright/test'
import { FIRST, SECOND } from '../ehs/forms'
import { expect, said, test, top } from '../house'
import { openButton } from '../steps'

const news = (page: Page) => top(page).locator('.news')
const column = (page: Page, title: string) => news(page).getByRole('tab', { name: title })
const recent = (page: Page) => top(page).locator('.recent').getByRole('button')
// The app remembers who was signed in.
const startAgain = async (page: Page) => {
  await page.reload()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/index/index')
}
const wheel = async (page: Page) => {
  await page.mouse.move(200, 500)
  await page.mouse.wheel(0, 5000)
}

test('greeting, shortcuts and the buttons used last', async ({ house, page }) => {
  await house.login(page)
  await expect(top(page).getByRole('heading', { level: 1 })).toContainText('张伟，')
  await expect(recent(page)).toHaveText(['访客审批', '工资收入', '餐补查询', '消费明细', '个人信息'])

  // An approval without a way of its own opens the usual list, a query the usual report.
  await house.tab(page, '审批').click()
  await top(page).getByRole('button', { name: /借款$/ }).first().click()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/business/approve/approve-list')
  await page.goBack()
  await house.tab(page, '查询').click()
  await top(page).getByRole('button', { name: '餐补查询', exact: true }).click()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/business/query/report')

  await startAgain(page)
  await expect(recent(page)).toHaveText(['餐补查询', /借款$/, '访客审批', '工资收入', '消费明细'])
  await recent(page).nth(0).click()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/business/query/report')
  await page.goBack()

  // What is decided no longer waits under its button.
  const waiting = recent(page).nth(1)
  await expect(waiting).toHaveText('4借款')
  await waiting.click()
  await top(page).getByRole('article').first().click()
  await top(page).getByRole('button', { name: '同意', exact: true }).click()
  await expect(said(page)).toHaveText('审批成功')
  await page.goBack()
  await page.goBack()
  await expect(waiting).toHaveText('3借款')

  await top(page).getByRole('button', { name: 'OA', exact: true }).click()
  await expect(page.frameLocator('.page--top iframe').locator('body')).toContainText('/system/OAPT')
  await page.goBack()
  await top(page).getByRole('button', { name: '更多集成' }).click()
  await expect(house.tab(page, '审批')).toHaveAttribute('aria-current', 'page')
})

test('buttons used last that share a title tell whose they are', async ({ house, page }) => {
  await house.login(page)
  const used = [
    [FIRST, '违章录入'],
    [FIRST, '隐患录入'],
    [FIRST, '环保隐患录入'],
    [SECOND, '隐患录入'],
  ]
  for (const [group, name] of used) {
    await openButton(house, page, group, name)
    await page.goBack()
    await expect(top(page)).toHaveAttribute('data-route', /menu/)
  }
  await house.tab(page, '首页').click()
  await startAgain(page)
  await expect(recent(page)).toHaveText(['隐患录入(液压)', '环保隐患录入', '隐患录入', '违章录入', '访客审批'])
  await recent(page).first().click()
  await expect(top(page)).toHaveAttribute('data-route', /YHLR\/yhlr$/)
})

test('news grow page by page, each column with its own', async ({ house, page }) => {
  await house.login(page, '100001')
  const rows = news(page).getByRole('listitem')
  await expect(rows).toHaveCount(5)
  for (const count of [10, 12]) {
    await wheel(page)
    await expect(rows).toHaveCount(count)
  }
  await wheel(page)
  await expect(page.getByText('没有更多了')).toBeVisible()
  await expect(news(page).getByText('继续下拉加载更多')).toBeHidden()

  // The first answer comes after the second column was chosen.
  house.fault('getListByTopicId', { delay: 900, times: 1 })
  await column(page, '公告通知').click()
  await expect.poll(() => house.calls('getListByTopicId').at(-1)!.data.getOAType).toBe('1')
  await column(page, '最新发文').click()
  await expect(rows.first()).toContainText('合同管理办法')
  const ofSecond = () => house.calls('getListByTopicId').filter(({ data }) => data.getOAType === '1')
  await expect.poll(() => ofSecond()[0].status).toBe(200)
  await expect(rows).toHaveCount(5)
  await expect(rows.first()).toContainText('合同管理办法')
  await column(page, '公告通知').click()
  await expect(rows.first()).toContainText('厂区东门')
  await expect(rows).toHaveCount(5)
  expect(ofSecond()).toHaveLength(1)

  await expect(rows.first().getByLabel('未读')).toBeVisible()
  await rows.first().click()
  await expect(page.frameLocator('.page--top iframe').getByRole('heading')).toContainText('厂区东门')
  await page.goBack()
  await expect(rows.first().getByLabel('未读')).toBeHidden()
})

test('news that failed can be asked for again; a column without any says so', async ({ house, page }) => {
  house.fault('getColumnList', { status: 500 })
  await house.login(page, '100001')
  const again = news(page).getByRole('button', { name: '重新加载' })
  await expect(again).toBeVisible()
  await expect(news(page).getByRole('tab')).toHaveCount(17)
  house.fault('getColumnList', {})
  house.fault('getListByTopicId', { reply: { returnCode: '0', beans: [] }, times: 1 })
  await again.click()
  await expect(news(page).getByText('暂无数据')).toBeVisible()
  await expect(news(page).getByRole('tab')).toHaveCount(7)
  house.fault('getListByTopicId', { status: 500, times: 1 })
  await column(page, '会议纪要').click()
  await expect(page.getByText('请求失败')).toBeVisible()
  await again.click()
  await expect(news(page).getByRole('listitem')).toHaveCount(5)
})

test('a subscribed column is there after the next start', async ({ house, page }) => {
  await house.login(page, '100001')
  await expect(news(page).getByRole('tab')).toHaveCount(7)
  await house.tab(page, '我的').click()
  await top(page).getByRole('button', { name: '首页订阅' }).click()
  const box = (name: string) => top(page).getByRole('checkbox', { name })
  await expect(box('安全环保')).toBeChecked()
  await expect(box('集团通知')).toBeDisabled()
  await box('安全环保').uncheck()
  await box('质量管理').check()
  await box('人才招聘').check()
  await top(page).getByRole('button', { name: '保　存' }).click()
  await expect(page.getByText('订阅成功')).toBeVisible()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/user/user')
  expect(house.calls('insertAppHomeColumn').map(({ data }) => data.columnId)).toEqual(['rczp,bgt'])

  await startAgain(page)
  await expect(column(page, '质量管理')).toBeAttached()
  await expect(column(page, '安全环保')).toBeHidden()
  await expect(news(page).getByRole('tab')).toHaveCount(8)
})

test('subscriptions that could not be read are not overwritten', async ({ house, page }) => {
  await house.login(page, '100001')
  await expect(news(page).getByRole('tab')).toHaveCount(7)
  house.fault('getColumnList', { status: 500 })
  await house.open(page, '/pages/user/newsSubscribe')
  await expect(page.getByText('请求失败')).toBeVisible()
  house.fault('getColumnList', {})
  await expect(top(page).getByRole('checkbox', { name: '安全环保' })).toBeDisabled()
  await expect(top(page).getByRole('button', { name: '保　存' })).toBeHidden()
  await top(page).getByRole('button', { name: '重新加载' }).click()
  await expect(top(page).getByRole('checkbox', { name: '安全环保' })).toBeChecked()
  await top(page).getByRole('button', { name: '保　存' }).click()
  await expect.poll(() => house.calls('insertAppHomeColumn').map(({ data }) => data.columnId)).toEqual(['aqhb'])
})
