import type { Page } from '@playwright/test'
import { expect, said, test, top } from '../house'
import { card } from '../steps'
import { openButton, tapTwice } from './steps'

const press = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true }).first().click()

test('the director of the factory gives a periodic plan points, once', async ({ house, page }) => {
  await house.login(page, '105104')
  await openButton(house, page, '保养(厂长)', '定期保养')
  await top(page).getByRole('tab', { name: '待确认' }).click()
  expect(house.calls('planGetList').at(-1)!.data.btnCode).toBe('fccz-by')
  await card(page, 'B-002').click()
  await press(page, '确认')
  await expect(said(page)).toHaveText('请输入评价！')
  await top(page).getByPlaceholder('请输入评价').fill('干净 & 整齐')
  for (const score of ['', '8.5', '-3']) {
    await top(page).getByPlaceholder('请输入评分').fill(score)
    await press(page, '确认')
    await expect(said(page)).toHaveText('请输入正确的评分！')
  }
  await top(page).getByPlaceholder('请输入评分').fill('85')
  await tapTwice(house, page, '确认', 'planUpdateProductMaintenancePlanEvaluate')
  await expect(top(page)).toHaveAttribute('data-route', /period-query-plan/)
  await expect(card(page, 'B-002')).toHaveCount(0)
  await top(page).getByRole('tab', { name: '已完成' }).click()
  await card(page, 'B-002').click()
  await expect(top(page).getByPlaceholder('请输入评价')).toHaveValue('干净 & 整齐')
  await expect(top(page).getByRole('button', { name: '确认' })).toHaveCount(0)
  expect(house.calls('planUpdateProductMaintenancePlanEvaluate').map(({ data }) => data)).toEqual([
    { id: '2992', planFraction: '85', planEvealute: '干净 & 整齐', status: '5' },
  ])
})

test('the supervisor fails a planned one with a reason, which the other roles can only read', async ({
  house,
  page,
  phoneOf,
}) => {
  await house.login(page, '105107')
  await openButton(house, page, '保养(主任)', '计划保养')
  await top(page).getByRole('tab', { name: '待确认' }).click()
  await card(page, 'B-101').click()
  await expect(top(page).getByText('清洗吸油滤芯')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '合格' })).toHaveCount(0)
  for (let steps = 0; steps < 3; steps++) await page.goBack()

  // Both managers' buttons have the same name; the supervisor's comes second.
  await top(page).getByRole('button', { name: '保养(设备主管)' }).click()
  await press(page, '计划保养')
  await top(page).getByRole('tab', { name: '待确认' }).click()
  await card(page, 'B-101').click()
  await press(page, '不合格')
  await expect(said(page)).toHaveText('请输入不合格意见！')
  const reasons = top(page).getByPlaceholder('请输入不合格原因')
  await reasons.first().fill('滤芯没有更换')
  await expect(reasons.last()).toHaveValue('滤芯没有更换')
  house.fault('planUpdatePrecisePlanEnd', { refuse: '服务器忙', times: 1 })
  await press(page, '不合格')
  await expect(said(page)).toHaveText('服务器忙')
  await tapTwice(house, page, '不合格', 'planUpdatePrecisePlanEnd')
  await expect(top(page)).toHaveAttribute('data-route', /precise-query-plan/)
  await top(page).getByRole('tab', { name: '待确认' }).click()
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  expect(house.calls('planUpdatePrecisePlanEnd')).toHaveLength(2)
  expect(house.calls('planUpdatePrecisePlanEnd').at(-1)!.data).toEqual({
    id: '2991',
    status: '3',
    failRemark: '滤芯没有更换',
  })
  // Below lies the plan, which can't be decided again.
  await page.goBack()
  await expect(top(page).getByText('清洗吸油滤芯')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '合格' })).toHaveCount(0)

  // Whoever keeps the machine finds what is to be done again.
  const keeper = await phoneOf('105115')
  await openButton(house, keeper, '保养', '计划保养')
  await top(keeper).getByRole('tab', { name: '保养中' }).click()
  await expect(top(keeper).getByRole('article')).toHaveCount(3)
  await expect(top(keeper).getByRole('article').first()).toContainText('不及格')
})
