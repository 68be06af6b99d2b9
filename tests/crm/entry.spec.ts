import { expect, test, top } from '../house'
import { cards, isAt, line, tap } from '../steps'
import { enterCrm, stored } from './open'

const lists = ['appMenuPermisions', 'crmLinkmanList', 'crmProjectList', 'fieldBaseConfigallempid', 'fieldConfig']

test('a salesperson enters by the business menu, which leads wherever the server says', async ({ house, page }) => {
  house.demo.count('customer', employeeNo => (employeeNo === '125104' ? 4 : 0))
  await enterCrm(house, page)
  await isAt(page, 'pages/crm/business/index')
  await expect(top(page).getByRole('heading', { name: '业务' })).toBeVisible()
  await expect(top(page).locator('.afterSafeBox')).toHaveText([/^售前业务/, /^售中业务/])
  await expect(top(page).getByRole('button', { name: /客户/ })).toContainText('4')
  await expect(top(page).getByRole('button', { name: /联系人/ })).toHaveText('联系人')

  const bar = top(page).getByRole('navigation').getByRole('button')
  await expect(bar).toHaveText(['业务', '考核'])
  await bar.nth(1).click()
  await isAt(page, 'pages/webView/webView')
  await expect.poll(() => house.calls('/outside/kh')[0]?.url).toBe('/outside/kh/index.html?userId=125104')
  // Where nothing waits any more the server may say nothing.
  house.fault('/crm/api/base-service/findAppMenuResult', { reply: { code: '000000', data: [] } })
  await page.goBack()
  await expect(top(page).getByRole('button', { name: /客户/ })).toHaveText('客户')
  await expect(bar.nth(0)).toHaveAttribute('aria-current', 'page')
  await expect(bar.nth(1)).not.toHaveAttribute('aria-current')

  await tap(page, '联系人')
  await isAt(page, 'pages/crm/business/linkman/linkman')
  await expect(cards(page)).not.toHaveCount(0)
})

test('names of the menu are text with line breaks, and their pictures only addresses', async ({ house, page }) => {
  const entry = {
    menuId: '1',
    menuAppLink: 'warranty-xylb-more',
    menuMemo: '<b>响应</b><br/>列表<img src=x onerror=alert(1)>',
    menuIocn: `x" onerror="document.title='ran'`,
  }
  const box = { menuAppLink: 'afterSale', responseDtos: [entry] }
  house.fault('/crm/api/permission-service/findAppMenuPermissions', {
    reply: {
      code: '000000',
      data: [
        { menuLink: 'tabElse' },
        { menuLink: 'tabBusiness', menuAppLink: 'tabBusiness', responseDtos: [box] },
        { menuLink: 'tabReport' },
      ],
    },
  })
  // The menu doesn't wait for its numbers.
  house.fault('/crm/api/base-service/findAppMenuResult', { refuse: '统计服务维护中' })
  await enterCrm(house, page)
  await expect(top(page).getByRole('navigation').getByRole('button')).toHaveText(['业务', '报表'])
  const button = top(page).locator('.menuButton')
  await expect(button).toHaveText('<b>响应</b>\n列表<img src=x onerror=alert(1)>', { useInnerText: true })
  await expect(button.locator('b')).toHaveCount(0)
  expect(await page.title()).not.toBe('ran')
  await button.click()
  await isAt(page, 'pages/crm/business/warranty/warranty')
  expect(house.console).toContainEqual(expect.stringMatching(/warranty\/warranty\?pageType=xylb$/))
})

test('lists and permissions go with the user who leaves', async ({ house, page }) => {
  await enterCrm(house, page)
  await expect.poll(() => stored(page)).toEqual(expect.arrayContaining(lists))
  await page.goBack()
  await house.tab(page, '我的').click()
  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByPlaceholder('请输入您的员工号')).toBeVisible()
  await expect.poll(async () => (await stored(page)).filter(key => lists.includes(key))).toEqual([])
})

test('names that did not come are there once the menu was seen again', async ({ house, page }) => {
  const names = ['findFiledConfig', 'findFiledConfigAndBase'].map(name => `/crm/api/base-service/${name}` as const)
  for (const call of names) house.fault(call, { drop: true })
  await enterCrm(house, page)
  await tap(page, '市场信息')
  await cards(page).first().click()
  await expect(line(page, '负责销售部门')).toHaveText('销售部')
  await expect(line(page, '项目状态')).toHaveText('')
  for (const call of names) house.fault(call, {})
  await page.goBack()
  await page.goBack()
  await tap(page, '市场信息')
  await cards(page).first().click()
  await expect(line(page, '项目状态')).toHaveText('跟踪中')
  await expect(line(page, '负责销售员')).toHaveText('魏销售')
})
