import { openButton } from '../equipment/steps'
import { choose } from '../fields'
import { expect, said, test, top } from '../house'
import { back } from '../steps'

const folder = '/pages/business/service'

test('repairs whose parts left the store stand beside samples, until another tab is opened', async ({
  house,
  page,
}) => {
  await house.login(page)
  await house.open(page, `${folder}/replacementOutInputStorage/replacementOutInputStorageList`)
  const cards = top(page).locator('article')
  await expect(cards).toHaveCount(11)
  await expect(cards.first()).toContainText(/A-001.*状态:已完成.*持续时间:\d+\.\d\d/)
  await cards.first().click()
  await expect(top(page).getByText('2号锂基')).toBeVisible()
  await expect(top(page).locator('.page__scroll').getByRole('button')).toHaveCount(0)
  await back(page)
  await top(page).getByRole('tab', { name: '入库单' }).click()
  await expect(cards).toHaveCount(1)
  await top(page).getByRole('tab', { name: '出库单' }).click()
  await expect(cards).toHaveCount(1)
  expect(house.calls('getApply').map(({ data }) => data.applyStatus)).toEqual(['start', 'end', 'start'])
  await back(page)

  await openButton(house, page, '故障单')
  await expect(cards).toHaveCount(10)
  await cards.first().click()
  await expect(top(page).getByText('暂无物料')).toBeVisible()
  await expect(top(page).locator('.page__scroll').getByRole('button')).toHaveCount(0)
})

test('no more parts can be asked for than the store has', async ({ house, page }) => {
  await house.login(page)
  await house.open(page, `${folder}/GUZHANG/select_replacement`)
  const add = top(page).getByRole('button', { name: '添加到申领列表' })
  const count = top(page).getByRole('textbox', { name: '申领数量' })
  await choose(page, '物料规格', '600*1100')
  await expect(top(page).getByText('防护网')).toBeHidden()
  await add.click()
  await expect(said(page)).toHaveText('选择备件后提交')
  await top(page).getByText('观察窗').click()
  await add.click()
  await expect(said(page)).toHaveText('申领数量不可为0')
  await count.fill('2')
  await add.click()
  await expect(said(page)).toHaveText('申领数量不可大于库存数量')
  await count.fill('两个')
  await add.click()
  await expect(said(page)).toHaveText('申领数量不可为0')
  await expect(count).toHaveValue('0')
  await count.fill('1')
  await add.click()
  await expect(house.tab(page, '首页')).toBeVisible()
})

test('what was asked for in a repair can be read', async ({ house, page }) => {
  await house.login(page)
  await house.open(page, `${folder}/LQ_BEIJIAN/bj_detail`, { id: '6997' })
  await expect(said(page)).toHaveText('暂无数据')
  for (const text of [/资产编号:B-003/, /备件类型:机械/, /物料名称:齿轮油泵/, /申领人:范维修/, /审批人:吕设备/])
    await expect(top(page).locator('.checkEntry', { hasText: text })).toBeVisible()
  await expect(top(page).getByText('挡料板')).toBeVisible()
})
