import { expect, test } from '../house'

test('a web address arrives whole, and only web addresses are shown', async ({ house, page }) => {
  await page.goto(house.url)
  const address = `${house.outside}/x?a=1&b=50%25+中文#c`
  await house.open(page, '/pages/webView/webView', { url: address, isBackBtn: 'hide' })
  await expect(page.locator('iframe')).toHaveAttribute('src', address)
  await expect(page.getByRole('button', { name: '返回' })).toBeHidden()
  await expect(page.getByRole('button', { name: '旋转屏幕' })).toBeHidden()
  await page.goBack()

  await house.open(page, '/pages/webView/webView', { url: 'javascript:alert(1)' })
  await expect(page.getByText('该地址无法打开')).toBeVisible()
  await expect(page.locator('iframe')).toHaveCount(0)
})

test('an assessment page can be turned', async ({ house, page }) => {
  await page.goto(house.url)
  await house.open(page, '/pages/webView/webView', { url: house.outside + '/kh/index.html' })
  const turn = page.getByRole('button', { name: '旋转屏幕' })
  const shape = () => page.locator('iframe').evaluate(({ clientWidth, clientHeight }) => clientWidth > clientHeight)
  expect(await shape()).toBe(false)
  await turn.click()
  await expect.poll(shape).toBe(true)
  await turn.click()
  await expect.poll(shape).toBe(false)
})
