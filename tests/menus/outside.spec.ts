import type { Page } from '@playwright/test'
import { expect, test, top } from '../house'

/** By its name alone; what waits stands before it. */
const button = (page: Page, name: string) => top(page).getByRole('button', { name: new RegExp(`^(\\d+ )?${name}$`) })
const route = (page: Page, name: string) => expect(top(page)).toHaveAttribute('data-route', name)

test('a report page is asked for by its exact address, and back leads to the same place of the menu', async ({
  page,
  house,
}) => {
  await house.login(page, '100001')
  await house.tab(page, '查询').click()
  const scroller = page.locator('[data-route="pages/business/query/query-menu"] .page__scroll')
  await button(page, '支架结余查询').scrollIntoViewIfNeeded()
  const before = await scroller.evaluate(box => box.scrollTop)
  expect(before).toBeGreaterThan(300)

  await button(page, '支架结余查询').click()
  await expect.poll(() => house.calls('/outside/webroot').length).toBe(1)
  expect(house.calls('/outside/webroot')[0].url).toBe(
    '/outside/webroot/decision/view/form?viewlet=zn%252F%25E8%25B4%25A2%25E5%258A%25A1%252F%25E6%2594%25AF%25E6%259E%25B6' +
      '%25E7%25BB%2593%25E4%25BD%2599%25E6%259F%25A5%25E8%25AF%25A2%25EF%25BC%2588%25E6%2596%25B0%25EF%25BC%2589.frm' +
      '&ref_t=design&ref_c=6048bb6c-3278-4237-bac9-bc4126ec7934',
  )
  await page.goBack()
  await route(page, 'pages/business/query/query-menu')
  expect(await scroller.evaluate(box => box.scrollTop)).toBe(before)
})

test('an outside system opens where the server says, or the server’s reason is shown', async ({ page, house }) => {
  await house.login(page, '100001')
  await house.tab(page, '审批').click()
  house.fault('getIntegrationUrl', { refuse: '该用户未开通OA', times: 1 })
  await button(page, 'OA平台').click()
  await expect(page.getByText('该用户未开通OA')).toBeVisible()
  await route(page, 'pages/business/approve/approve-menu')

  await button(page, 'OA平台').click()
  await route(page, 'pages/webView/webView')
  await expect.poll(() => house.calls('/outside/system').at(-1)?.url).toContain('/system/OAPT?user=100001&')
  await expect(button(page, '返回')).toBeVisible()
  await page.goBack()

  // This system brings a back button of its own.
  await house.tab(page, '查询').click()
  await button(page, '出差申请').click()
  await route(page, 'pages/webView/webView')
  await expect(button(page, '返回')).toBeHidden()
})

test('the CRM lets in whom its login knows, once for both taps', async ({ page, house }) => {
  await house.login(page, '100001')
  await house.tab(page, '审批').click()
  for (let visit = 0; visit < 2; visit++) {
    await button(page, 'CRM').click()
    await route(page, 'pages/crm/controlCabin/controlCabin')
    await page.goBack()
    await route(page, 'pages/business/approve/approve-menu')
  }
  expect(house.calls('/crmlogin')).toHaveLength(1)
  const permissions = house.calls('/crm/api/permission-service/findAppMenuPermissions')
  expect(permissions).toHaveLength(2)
  // The company that the CRM login names, not the app's own.
  expect(permissions[0].data).toMatchObject({ compId: '901', userId: 'crm100001', menuTable: 'APP' })

  const token = [...house.demo.crmLogins.keys()][0].replace('Bearer ', '')
  const proof = house.calls('/crmlogin')[0].data.token
  expect(house.console.join('\n')).toContain('CRM')
  expect(house.console.join('\n')).not.toContain(token)
  expect(house.console.join('\n')).not.toContain(proof)

  // The login page ends the CRM login of whoever used the phone before.
  await page.reload()
  await house.tab(page, '审批').click()
  await button(page, 'CRM').click()
  await route(page, 'pages/crm/controlCabin/controlCabin')
  expect(house.calls('/crmlogin')).toHaveLength(2)

  // A phone can't say that it is somebody else's.
  const send = (path: string, data: object) =>
    page.request.post(house.url + path, {
      data,
      headers: { 'Idempotency-Key': path, 'Logged-In-As': '100%2F100001' },
    })
  expect((await send('/crm/api/permission-service/findAppMenuPermissions', {})).status()).toBe(401)
  const forged = await send('/crmlogin/api/base-service/AppLogin', { qozgh: '100101', token: '' })
  expect((await forged.json()).data.userInfo.userId).toBe('crm100001')
})

test('the CRM turns away who has no permission, and a failed login ends the tap', async ({ page, house }) => {
  await house.login(page, '100101')
  await house.tab(page, '审批').click()
  house.fault('/crmlogin', { refuse: '登录服务维护中', times: 1 })
  await button(page, 'CRM').click()
  await expect(page.getByText('登录服务维护中')).toBeVisible()
  await button(page, 'CRM').click()
  await expect(page.getByText('您没有权限')).toBeVisible()
  await route(page, 'pages/business/approve/approve-menu')

  // Whose first permission is the assessment gets only its page.
  const permissions = { code: '000000', data: [{ menuId: '400', menuLink: 'tabAssess' }] }
  house.fault('/crm/api/permission-service/findAppMenuPermissions', { reply: permissions })
  await button(page, 'CRM').click()
  await route(page, 'pages/webView/webView')
  await expect.poll(() => house.calls('/outside/kh')[0]?.url).toBe('/outside/kh/index.html?userId=100101')
})
