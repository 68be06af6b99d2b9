import type { Page } from '@playwright/test'
import { formatDate, inDays } from '../../src/common/date'
import { choose, setDay } from '../fields'
import { expect, said, test, top, type House } from '../house'
import { card, tap } from '../steps'
import { FIRST, openEntry } from '../train/open'

const servers = /\/(erp|ehs1|ehs2-ux|train|aux|crm|crmlogin|measure)\//
/** What stands before a company's servers while they are mended. */
const notice = '<!doctype html><title>系统维护中</title><p>请稍后再试</p>'

const fill = (page: Page, label: string, text: string) => top(page).getByLabel(label).fill(text)

/** Each way to send something, up to its last tap. */
const ways: Record<string, (house: House, page: Page) => Promise<void>> = {
  async 交卷(house, page) {
    await openEntry(house, page, FIRST, '我的考试')
    await card(page, '消防知识测验').getByRole('button', { name: '开始考试' }).click()
    await top(page).getByRole('radio').filter({ hasText: '二氧化碳' }).click()
    await tap(page, '下一题')
    await top(page).getByRole('radio').filter({ hasText: '正确' }).click()
  },
  async '提  交'(house, page) {
    await house.open(page, '/pages/business/service/askLeave/askLeave')
    await choose(page, '请假类别', '年休假(剩余5天)')
    await setDay(page, '开始时间', `${formatDate(inDays(10))} 08:00`)
    await setDay(page, '结束时间', `${formatDate(inDays(11))} 20:00`)
    await fill(page, '请假事由', '回家')
    await top(page).getByLabel('本人已充分阅读并理解上述内容').check()
    await expect(top(page).getByText('1.5', { exact: true })).toBeVisible()
  },
  async 提交(house, page) {
    await house.open(page, '/pages/business/service/JJBXD/JJBXD')
    await fill(page, '交易报销单号', 'BX1')
  },
}

for (const [name, fillIn] of Object.entries(ways))
  test(`a web page in place of an answer is no success: ${name}`, async ({ house, page }) => {
    await house.login(page)
    await fillIn(house, page)
    const route = (await top(page).getAttribute('data-route'))!
    await page.route(servers, route => route.fulfill({ contentType: 'text/html', body: notice }))
    await tap(page, name)
    if (name === '交卷') await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
    await expect(said(page)).toHaveText(/^(服务器没有返回数据，请稍后再试|请求失败|答案没有全部保存，请重新交卷)$/)
    await expect(top(page)).toHaveAttribute('data-route', route)
  })
