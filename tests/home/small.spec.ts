import { expect, test, top } from '../house'

test.use({ viewport: { width: 360, height: 640 } })

test('on a small phone the name and the phone numbers stay whole', async ({ house, page }) => {
  await house.login(page, '100001')
  await house.tab(page, '我的').click()
  await top(page)
    .locator('.page__scroll')
    .evaluate(page => page.scrollTo(0, 1e4))
  const uncovered = await top(page)
    .getByRole('heading', { name: '管理员' })
    .evaluate(name => {
      const { left, top, bottom } = name.getBoundingClientRect()
      return [top + 1, bottom - 1].map(y => document.elementFromPoint(left + 1, y) === name)
    })
  expect(uncovered).toEqual([true, true])

  await top(page).getByRole('button', { name: '联系我们' }).click()
  const phones = top(page).getByRole('button', { name: /^\d+-\d+$/ })
  await expect(phones).toHaveCount(2)
  const [first, second] = await phones.evaluateAll(all => all.map(phone => phone.getBoundingClientRect().top))
  expect(first).toBe(second)
})

test('on a small phone the title says which of several like steps is approved', async ({ house, page }) => {
  await house.login(page, '100001')
  const title = '8产品质量验收整改完成确认(质量部)'
  await house.open(page, '/pages/business/approve/approve-list', { serviceId: 'ZLYSWC', title })
  const hidden = await top(page)
    .getByRole('heading', { name: title })
    .evaluate(heading =>
      Math.max(heading.scrollWidth - heading.clientWidth, heading.scrollHeight - heading.clientHeight),
    )
  // Letters may stand out of their line a little.
  expect(hidden).toBeLessThan(5)
})
