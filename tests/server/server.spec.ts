import { file } from '../../demo/kit'
import { expect, test } from '../house'

test('what comes from another server cannot read what the app stores', async ({ page, house }) => {
  house.demo.route('GET /erp/qozweb/privacypolicy/uploaded.js', () => file('', 'text/javascript'))
  const runs = () =>
    page.evaluate(
      () =>
        new Promise(done => {
          const script = document.createElement('script')
          script.onload = () => done(true)
          script.onerror = () => done(false)
          script.src = '/erp/qozweb/privacypolicy/uploaded.js'
          document.head.append(script)
        }),
    )
  await house.login(page, '100001')
  expect(await runs()).toBe(false)
  const open = () => {
    try {
      return indexedDB.open('probe').readyState
    } catch (error) {
      return (error as Error).name
    }
  }
  expect(await page.evaluate(open)).toBe('pending')

  // Through our own address, so with our origin, were it not for the sandbox.
  await page.goto(house.url + '/erp/qozweb/privacypolicy/app.html')
  await expect(page.getByRole('heading', { name: '用户协议及隐私政策' })).toBeVisible()
  expect(await page.evaluate(() => origin)).toBe('null')
  expect(await page.evaluate(open)).toBe('SecurityError')
  expect(await runs()).toBe(true)
})

test('the app asks no foreign address for anything', async ({ page, house }) => {
  const foreign: string[] = []
  page.on('request', request => {
    if (/^https?:/.test(request.url()) && !request.url().startsWith(house.url)) foreign.push(request.url())
  })
  await house.login(page, '100001')
  for (const tab of ['查询', '审批', '业务', '我的']) await house.tab(page, tab).click()
  await page.waitForLoadState('networkidle')
  expect(foreign).toEqual([])
})
