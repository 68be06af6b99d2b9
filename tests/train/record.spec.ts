import { expect, test, top } from '../house'
import { button, openButton } from '../steps'
import { FIRST, SECOND } from './open'

test('the safety record comes from the server of its button, and is kept out of the log', async ({ house, page }) => {
  await house.login(page)
  for (const [group, server, joined] of [
    [FIRST, 'ehs1', '2015-03-16'],
    [SECOND, 'ehs2', '2016-07-01'],
  ]) {
    await openButton(house, page, group, '个人安全信息')
    await expect(top(page).getByText(joined)).toBeVisible()
    expect(house.calls('userRecord_user').at(-1)!.server).toBe(server)
    expect(house.calls('getBase_info').at(-1)!.server).toBe(server)
    await top(page).getByRole('button', { name: '个人年度培训情况' }).click()
    await expect(top(page).getByRole('row', { name: '消防安全专题' })).toContainText('未学习')
    await button(page, /^个人年度积分/).click()
    await expect(top(page).getByText('总积分:4')).toBeVisible()
    await expect(top(page).getByRole('article').filter({ hasText: '上报安全隐患' })).toContainText('+2')
    await page.goBack()
    await page.goBack()
  }
  const { CARD_NUMBER } = house.calls('userRecord_user')[0].reply as Record<string, string>
  expect(CARD_NUMBER).toBeTruthy()
  expect(house.console.filter(line => line.includes(CARD_NUMBER))).toEqual([])
})
