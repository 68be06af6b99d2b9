import { expect, test } from '../house'

test('a web address arrives whole, and only web addresses are shown', async ({ house, page }) => {
  await page.goto(house.url)
  const address = `${house.outside}/x?a=1&b=50%25+中文#c`
  await house.open(page, '/pages/webView/webView', { url: address, isBackBtn: 'hide' })
  await expect(page.locator('iframe')).toHaveAttribute('src', address)
  // The page may forbid to be embedded.
  await expect(page.getByRole('button', { name: '打开浏览器' })).toBeVisible()
  await expect(page.getByRole('button', { name: '返回' })).toBeHidden()
  await expect(page.getByRole('button', { name: '旋转屏幕' })).toBeHidden()
  await page.goBack()

  await house.open(page, '/pages/webView/webView', { url: 'javascript:alert(1)' })
  await expect(page.getByText('该地址无法打开')).toBeVisible()
  await expect(page.locator('iframe')).toHaveCount(0)
})

test('in an app that came over https, a page that only speaks http opens outside', async ({ house, page }) => {
  const front = 'https://phone.example'
  await page.route(front + '/**', async route => {
    const response = await route.fetch({ url: route.request().url().replace(front, house.url) })
    await route.fulfill({ response })
  })
  await page.goto(front)
  const address = house.outside + '/kh/index.html'
  const opened = page.waitForEvent('popup')
  await house.open(page, '/pages/webView/webView', { url: address, isBackBtn: 'hide' })
  await expect(await opened).toHaveURL(address)
  await expect(page.locator('iframe')).toHaveCount(0)
  const again = page.waitForEvent('popup')
  await page.getByRole('button', { name: '打开浏览器' }).click()
  await expect(await again).toHaveURL(address)
  await page.getByRole('button', { name: '返回' }).click()

  await house.open(page, '/pages/webView/webView', { url: front + '/erp/qozweb/privacypolicy/app.html' })
  await expect(page.frameLocator('iframe').getByRole('heading', { name: '用户协议' })).toBeVisible()
})
