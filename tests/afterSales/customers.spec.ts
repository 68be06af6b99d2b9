import { setDay } from '../fields'
import { expect, said, test, top } from '../house'
import { openButton } from '../steps'

test('a customer of the ERP is written down, and changed later', async ({ house, page }) => {
  await house.login(page, '100143')
  await openButton(house, page, '售后服务', '客户列表')
  const cards = top(page).getByRole('article')
  const button = (name: string) => top(page).getByRole('button', { name, exact: true })
  const dialog = page.getByRole('alertdialog')
  await expect(cards.first()).toBeVisible()

  await button('添加').click()
  await button('提交').click()
  await expect(dialog).toContainText('请选择客户')
  await dialog.getByRole('button', { name: '确定' }).click()
  await button('客户名称：请选择客户名称').click()
  const picker = page.getByRole('dialog', { name: '选择客户' })
  await picker.getByRole('article').nth(9).scrollIntoViewIfNeeded()
  await expect(picker.getByRole('article')).toHaveCount(13)
  await picker.getByLabel('客户姓名').fill('东源')
  await picker.getByRole('button', { name: '搜索' }).click()
  await expect(picker.getByRole('article')).toHaveText(['东源斜井区域晋中区域', '东源煤矿区域晋中区域'])
  await picker.getByText('东源斜井').click()
  await expect(top(page)).toContainText('晋中区域')
  await top(page).getByLabel('合同数量').fill('88')
  await top(page).getByLabel('乳化液型号').fill('ME20-5 & A+')
  await setDay(top(page), '下井时间', '2026-03-05')

  house.fault('SHGL_customer_add', { refuse: '数据库忙', times: 1 })
  await button('提交').click()
  await expect(said(page)).toHaveText('数据库忙')
  // Taken, but not answered: the next try files no second one.
  house.fault('SHGL_customer_add', { lose: true, times: 1 })
  await button('提交').click()
  await expect(said(page)).toHaveText('网络连接失败')
  await button('提交').click()
  await expect(dialog).toContainText('添加成功')
  await dialog.getByRole('button').click()
  const sent = house.calls('SHGL_customer_add').at(-1)!.data
  expect(Object.keys(sent)).toHaveLength(18)
  expect(sent).toMatchObject({
    customerName: '东源斜井',
    customerNo: 'K1005',
    cdeptCode: 'K100501',
    areaCode: 'Q2',
    areaName: '晋中区域',
    num: '88',
    workingFace: '',
    emulsionType: 'ME20-5 & A+',
    descentTime: '2026-03-05',
  })

  await expect(cards.first()).toContainText('东源斜井')
  await expect(cards.nth(1)).not.toContainText('东源斜井')
  house.fault('SHGL_customer_getDetail', { status: 500, times: 1 })
  await cards.first().getByRole('button', { name: '编辑' }).click()
  await expect(top(page)).toContainText('记录没有加载出来')
  await expect(button('提交')).toBeHidden()
  await button('重新加载').click()
  await top(page).getByLabel('合同数量').fill('96')
  await button('提交').click()
  await expect(dialog).toContainText('修改成功')
  await dialog.getByRole('button').click()
  await expect(cards.first()).toContainText('96')
  await cards.first().click()
  await expect(top(page)).toContainText('96 架')
  await expect(top(page)).toContainText('2026-03-05')
  await expect(button('提交')).toBeHidden()

  // The list on its own page loads anew whenever it is shown.
  await house.open(page, '/pages/business/service/shouHou/customer/customer-list')
  await expect(cards.first()).toContainText('96架')
  const asked = house.calls('SHGL_customer_getList').length
  await cards.first().click()
  await expect(top(page)).toContainText('96 架')
  await page.goBack()
  await expect.poll(() => house.calls('SHGL_customer_getList').length).toBe(asked + 1)

  // An answer without a word is no refusal.
  await cards.first().getByRole('button', { name: '编辑' }).click()
  house.fault('SHGL_customer_edit', { reply: {}, times: 1 })
  await button('提交').click()
  await expect(dialog).toContainText('提交成功')
  await dialog.getByRole('button').click()

  // A site corrected after a lost answer stays the one that the server has, and the user learns it.
  await button('添加').click()
  await button('客户名称：请选择客户名称').click()
  await picker.getByLabel('客户姓名').fill('东源斜井')
  await picker.getByRole('button', { name: '搜索' }).click()
  await picker.getByText('东源斜井').click()
  await top(page).getByLabel('合同数量').fill('7')
  house.fault('SHGL_customer_add', { lose: true, times: 1 })
  await button('提交').click()
  await expect(said(page)).toHaveText('网络连接失败')
  await top(page).getByLabel('合同数量').fill('8')
  await button('提交').click()
  await dialog.getByRole('button').click()
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  await expect(cards.filter({ hasText: '东源斜井' })).toHaveText([/7架/, /96架/])
})

test('somebody of a mine may act for it, another one may not', async ({ house, page }) => {
  await house.login(page, '100143')
  await openButton(house, page, '售后服务', '绑定审核')
  const cards = top(page).getByRole('article')
  const button = (name: string) => top(page).getByRole('button', { name, exact: true })
  await expect(cards).toHaveCount(4)
  house.fault('getShenheDetail', { status: 500, times: 1 })
  await cards.filter({ hasText: '田机电' }).click()
  await expect(top(page)).toContainText('记录没有加载出来')
  await expect(button('通过')).toBeHidden()
  await button('重新加载').click()
  house.fault('submitRepon', { delay: 300, times: 1 })
  await button('通过').dblclick()
  await expect(said(page)).toHaveText('审核成功')
  await expect(cards).toHaveCount(3)
  await cards.filter({ hasText: '石综采' }).click()
  house.fault('submitRepon', { lose: true, times: 1 })
  await button('拒绝').click()
  await expect(said(page)).toHaveText('请求失败')
  // It was taken, as the page shows by itself.
  await expect(button('通过')).toHaveCount(0)
  await page.goBack()
  await expect(cards).toHaveCount(2)
  expect(house.calls('submitRepon').map(({ data }) => data)).toEqual([
    { id: '900', state: '1', auditId: '100143', contractNo: '' },
    { id: '899', state: '2', auditId: '100143', contractNo: '' },
  ])

  await button('筛选').click()
  await top(page).getByPlaceholder('输入员工姓名/客户名称搜索').fill(' 调度 ')
  await button('搜索').click()
  await expect(cards).toHaveCount(1)
  await top(page).getByRole('tab', { name: '已审核' }).click()
  await expect(cards.first()).toContainText('田机电')
  expect(
    house
      .calls('getListByShenhe')
      .map(({ data }) => [data.state, data.fuzzyQuery])
      .slice(-2),
  ).toEqual([
    ['0', '调度'],
    ['-1', ''],
  ])
  await cards.nth(1).click()
  for (const text of ['已拒绝', '100143-葛审核']) await expect(top(page)).toContainText(text)
  await expect(button('通过')).toBeHidden()
})
