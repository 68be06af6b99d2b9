/*
 * Opens one report with a pie chart and checks that the chart recovers when its code fails to
 * load, shows a value only after a tap, and fits a low screen.
 */
import { expect, test, top } from '../house'

test('a chart whose drawing code did not arrive is drawn at the next try', async ({ house, page }) => {
  await house.login(page, '100001')
  // Only requests with /pie- in the address fail, so the page itself opens and just the drawing is
  // missing.
  await page.route(/\/pie-/, call => call.abort())
  await house.open(page, '/pages/business/query/custom/report-zjcs', { key: 'R1', code: 'ZNBJCX', codeName: '测算' })
  const again = top(page).getByRole('button', { name: '图表没有加载出来，点击重试' })
  await expect(again).toBeVisible()
  await page.unroute(/\/pie-/)
  await again.click()
  await expect(top(page).locator('.chart').getByText('掩护梁').first()).toBeVisible()
  await expect(again).toBeHidden()
})

test('a chart tells a value at a tap, until something else is touched', async ({ house, page }) => {
  await house.login(page, '100001')
  await house.open(page, '/pages/business/query/custom/report-zjcs', { key: 'R1', code: 'ZNBJCX', codeName: '测算' })
  const chart = top(page).locator('.chart')
  await expect(chart.locator('svg')).toBeVisible()
  const { width, height } = (await chart.boundingBox())!
  // Twelve pixels right of the centre and 24 above it, about 27 away, so the tap meets a slice and
  // not the very middle.
  const slice = { position: { x: width / 2 + 12, y: height / 2 - 24 } }
  const value = chart.getByText(/^[^:]+:\d/)
  await chart.hover(slice)
  // A check for hidden passes at once, so a value that shows up late on hovering needs this time
  // to appear.
  await page.waitForTimeout(300)
  await expect(value).toBeHidden()
  await chart.click(slice)
  await expect(value).toBeVisible()
  await top(page).getByRole('heading').last().click()
  await expect(value).toBeHidden()

  // On a phone turned sideways it is seen whole.
  await page.setViewportSize({ width: 844, height: 390 })
  await chart.scrollIntoViewIfNeeded()
  await expect(chart.locator('svg')).toBeInViewport({ ratio: 1 })
})
