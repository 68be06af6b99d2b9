// What is shown stays when it can't be loaded anew. Until it has come, nothing is decided by it.
import { openItem } from '../approvals/open'
import { expect, findLine, said, test, top, wake } from '../house'
import { button, openButton } from '../steps'

const OLD = '内容可能不是最新的'

test('a record in a form keeps what was entered, and can be decided again as soon as it has come anew', async ({
  house,
  page,
}) => {
  await house.login(page, '100143')
  await openButton(house, page, '售后服务', '报修审核')
  await top(page).getByRole('article').first().click()
  const opinion = top(page).getByPlaceholder('请输入审核意见')
  await opinion.fill('不在范围内')
  house.fault('submitWarrant', { refuse: '数据库忙', times: 1 })
  house.fault('SHGL_cylb_getById', { status: 502 })
  await button(page, '拒绝').click()
  await expect(said(page)).toHaveText('数据库忙')
  await expect(top(page)).toContainText(OLD)
  await expect(opinion).toHaveValue('不在范围内')
  await expect(button(page, '拒绝')).toBeDisabled()
  house.fault('SHGL_cylb_getById', {})
  // Nobody taps.
  await expect(button(page, '拒绝')).toBeEnabled()
  await expect(top(page)).not.toContainText(OLD)

  // A new try takes away what was said of the last one.
  house.fault('submitWarrant', { refuse: '数据库忙', times: 1 })
  await button(page, '拒绝').click()
  await expect(said(page)).toHaveText('数据库忙')
  let answer = () => {}
  house.fault('submitWarrant', { delay: new Promise<void>(done => (answer = done)) })
  await button(page, '拒绝').click()
  await expect(said(page)).toBeHidden({ timeout: 1000 })
  answer()
  await expect(said(page)).toBeVisible()
})

test('a phone that was away asks once for what is in view, and for what waits under a tab', async ({
  house,
  page,
  phoneOf,
}) => {
  await house.login(page, '100001')
  await house.tab(page, '审批').click()
  const group = top(page).getByRole('button', { name: '资金费用' })
  const count = async () => Number(/\d+/.exec(await group.innerText()))
  await expect.poll(count).toBeGreaterThan(0)
  const before = await count()
  const other = await phoneOf('100001')
  await openItem(other, 'BX')
  await button(other, '同意').click()
  await expect(said(other)).toBeVisible()
  await wake(page)
  expect(await count()).toBe(before)
  await page.clock.setFixedTime(Date.now() + 120_000)
  await wake(page)
  await expect.poll(count).toBe(before - 1)
})

test('what never came for want of a line is loaded as soon as the phone has one', async ({ house, page }) => {
  house.fault('getColumnList', { drop: true })
  house.fault('queryMenusTree', { drop: true })
  await house.login(page, '100143')
  await expect(top(page).getByText('新闻没有加载成功')).toBeVisible()
  house.fault('getColumnList', {})
  await findLine(page)
  await expect(top(page).getByText('新闻没有加载成功')).toBeHidden()
  await house.tab(page, '业务').click()
  await expect(top(page).getByText('菜单没有加载成功')).toBeVisible()
  house.fault('queryMenusTree', {})
  await findLine(page)
  await expect(button(page, '折叠')).toBeVisible()
  house.fault('getListByBaoxiu', { drop: true })
  house.fault('SHGL_cylb_getById', { drop: true })
  await openButton(house, page, '售后服务', '报修审核')
  await expect(button(page, '重新加载')).toBeVisible()
  house.fault('getListByBaoxiu', {})
  await findLine(page)
  await top(page).getByRole('article').first().click()
  await expect(button(page, '重新加载')).toBeVisible()
  house.fault('SHGL_cylb_getById', {})
  await findLine(page)
  await expect(button(page, '拒绝')).toBeEnabled()
  await expect(button(page, '重新加载')).toBeHidden()
})
