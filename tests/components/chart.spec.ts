import { expect, test, top } from '../house'

test('a chart whose drawing code did not arrive is drawn at the next try', async ({ house, page }) => {
  await house.login(page, '100001')
  await page.route(/\/pie-/, call => call.abort())
  await house.open(page, '/pages/business/query/custom/report-zjcs', { key: 'R1', code: 'ZNBJCX', codeName: '测算' })
  const again = top(page).getByRole('button', { name: '图表没有加载出来，点击重试' })
  await expect(again).toBeVisible()
  await page.unroute(/\/pie-/)
  await again.click()
  await expect(top(page).locator('.chart').getByText('掩护梁').first()).toBeVisible()
  await expect(again).toBeHidden()
})
