// Our server knows who has logged in; the app sees to it that it goes on knowing.
import { openItem } from '../approvals/open'
import { asked, expect, said, test, top } from '../house'
import { button } from '../steps'

test('our server is started anew while somebody works: they go on, and nobody logs in by hand', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await openItem(page, 'BX')
  await house.stop()
  await house.restart()
  await button(page, '同意').click()
  await expect(said(page)).toHaveText('审批成功')
  expect(house.calls('login')).toHaveLength(2)
  expect(house.calls('updateAuditType')).toHaveLength(1)

  // The CRM, the tabs and all that they load wait for one login.
  await house.stop()
  await house.restart()
  await page.goBack()
  await page.goBack()
  await house.enterCrm(page)
  expect(house.calls('login')).toHaveLength(3)
})

test('with another password since, the login is tried once, and its words ask for a new one', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await openItem(page, 'BX')
  await house.stop()
  house.demo.person('100001')!.password = 'another1'
  await house.restart()
  const words = '员工号或密码错误，请退出后重新登录'
  await button(page, '同意').click()
  await expect(said(page)).toHaveText(words)
  // What may be old isn't decided; the page goes on saying why it can't come anew.
  await expect(said(page)).toBeHidden()
  await expect(top(page)).toContainText(words)
  await expect(button(page, '同意')).toBeDisabled()
  await button(page, '重新加载').click()
  await expect(said(page)).toHaveText(words)
  expect(house.calls('login')).toHaveLength(2)
  expect(house.calls('updateAuditType')).toEqual([])
})

test('of two people in one browser the first learns that somebody else has logged in', async ({ house, page }) => {
  await house.login(page, '100001')
  // Whatever the home tab still asks for would tell before the tap.
  await page.waitForLoadState('networkidle')
  const other = await page.context().newPage()
  await house.login(other, '100002')
  const before = house.demo.journal.length
  await house.tab(page, '审批').click()
  await expect(asked(page)).toContainText('其他人已在此浏览器登录')
  await asked(page).getByRole('button').click()
  await expect(top(page).getByRole('button', { name: '登 录' })).toBeVisible()
  expect(house.demo.journal.slice(before).filter(({ url }) => url.includes('100001'))).toEqual([])

  await top(page).getByRole('button', { name: '登 录' }).click()
  await expect(house.tab(page, '首页')).toHaveAttribute('aria-current', 'page')
})

test('whoever logs out leaves nothing that could call a server, also the second time', async ({ house, page }) => {
  for (let times = 0; times < 2; times++) {
    await house.login(page, '100001')
    const cookies = await page.context().cookies()
    expect(cookies.map(({ name }) => name).sort()).toEqual(['erp.session', 'login'])
    await house.tab(page, '我的').click()
    await page.getByRole('button', { name: '退出登录' }).click()
    await page.getByRole('button', { name: '确定' }).click()
    await expect(top(page).getByLabel('员工号')).toHaveValue('')
    await expect.poll(() => page.context().cookies()).toEqual([])
    const left = cookies.map(({ name, value }) => `${name}=${value}`).join('; ')
    const headers = { cookie: left, 'idempotency-key': `late ${times}`, 'logged-in-as': '100%2F100001' }
    expect((await fetch(house.url + '/erp/x', { headers })).headers.get('login')).toBe('out')
  }
})

test('who logs out in one tab has logged out in the others', async ({ house, page }) => {
  await house.login(page, '100001')
  const other = await page.context().newPage()
  await house.login(other, '100001')
  await house.tab(page, '我的').click()
  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => page.context().cookies()).toEqual([])
  const logins = house.calls('login').length

  // A call that was under way there may have told it already.
  await house
    .tab(other, '审批')
    .click({ timeout: 2000 })
    .catch(() => {})
  await expect(asked(other)).toContainText('您已退出登录')
  await asked(other).getByRole('button').click()
  await expect(top(other).getByLabel('密码')).toHaveValue('')
  expect(house.calls('login')).toHaveLength(logins)
})

test('a second tab for another company throws nobody out of the first one', async ({ house, page }) => {
  await house.login(page, '100001', { company: '液压电控' })
  await house.open(page, '/pages/business/service/diancan/feedback')
  await page.getByLabel('意见标题').fill('面条')
  await page.getByLabel('详细描述').fill('再多一点')
  const other = await page.context().newPage()
  await house.login(other, '100001')

  await page.getByRole('button', { name: '提交' }).click()
  await expect(said(page)).toContainText('感谢您的建议')
  await house.tab(other, '审批').click()
  await expect(top(other).getByRole('button', { name: 'CRM', exact: true })).toBeVisible()
  const [sent] = house.calls('insertBapuUfFkb')
  expect([sent.data.mc, sent.company.companyCode]).toEqual(['面条', '105'])
})
