import { expect, said, test, top } from '../house'
import { tapMenu } from '../steps'

test('the quality dangers of a department are searched; one shows what its list knows', async ({ house, page }) => {
  await house.login(page, '100131')
  await house.open(page, '/pages/business/query/report', { code: 'ZLBYHTZ', name: '质量隐患台账' })
  await top(page).getByRole('cell', { name: '液压分厂' }).first().click()
  const cards = top(page).getByRole('article')
  await expect(cards).toHaveCount(10)
  await expect(cards.filter({ hasText: '责任单位：液压分厂' })).toHaveCount(10)
  expect(house.calls('zlyh_list')[0].data).toEqual({
    limit: '10',
    pageNumber: '1',
    describe: '',
    departmentName: '液压分厂',
  })
  const search = async (text: string) => {
    await top(page).getByRole('button', { name: '筛选' }).click()
    await top(page).getByPlaceholder('输入隐患内容进行搜索').fill(text)
    await top(page).getByRole('button', { name: '确认' }).click()
  }
  await search('成品')
  await expect(cards).toHaveCount(6)
  await cards.first().click()
  for (const text of ['成品库', '液压分厂', '云质量']) await expect(top(page)).toContainText(text)
  await page.goBack()
  await search('没有')
  await expect(top(page)).toContainText('暂无数据')

  await house.open(page, '/pages/business/service/danger/finddanger-list')
  await top(page).getByRole('tab', { name: '旧单' }).click()
  const rejected = cards.filter({ hasText: '驳回原因' }).first()
  await expect(rejected).not.toContainText('当前状态')
  await rejected.getByRole('button', { name: '删除' }).click()
  await expect(said(page)).toHaveText('该功能尚未开放,请联系管理员')
  await rejected.getByRole('button', { name: '查看' }).click()
  await expect(top(page)).toContainText('描述不清，请补充照片。')
  await page.goBack()
  await top(page).getByRole('button', { name: '添加' }).click()
  await expect(top(page)).toContainText('提交反馈单')
})

test('the query menu leads to the ledger', async ({ house, page }) => {
  await house.login(page, '100001', { company: '液压电控' })
  await tapMenu(house, page, '查询', '质量隐患台账')
  await top(page).getByRole('cell', { name: '液压分厂' }).first().click()
  await expect(top(page).getByRole('article')).toHaveCount(10)
})
