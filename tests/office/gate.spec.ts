import { expect, findLine, said, test, top } from '../house'

const folder = '/pages/business/service/accessDoor/'

test('two kinds of goods are received, one of them in part, and can be looked up', async ({ house, page }) => {
  await house.login(page, '125105', { company: '供销公司' })
  await house.open(page, `${folder}XCJS`)
  const view = top(page)
  house.fault('XCJS_query', { drop: true })
  await view.getByLabel('单据号:').fill('RC260002')
  await view.getByRole('button', { name: '查询' }).click()
  await expect(view).toContainText('加载失败')
  house.fault('XCJS_query', {})
  await findLine(page)
  await expect(view.getByRole('checkbox')).toHaveCount(10)

  await view.getByRole('button', { name: '接收', exact: true }).click()
  await expect(said(page)).toHaveText('请至少选择一条数据进行操作')
  await view.getByRole('checkbox').nth(0).check()
  await view.getByRole('checkbox').nth(1).check()
  await view.getByRole('button', { name: /WL4301/ }).click()
  const quantity = view.getByLabel('接收数量')
  await expect(quantity).toHaveValue('500')
  for (const [typed, text] of [
    ['501', '接收数量应小于等于实际数量'],
    ['0', '接收数量必须大于0'],
  ]) {
    await quantity.fill(typed)
    await view.getByRole('button', { name: '接收', exact: true }).click()
    await expect(said(page)).toHaveText(text)
  }
  await quantity.fill('2.5')
  await view.getByLabel('接收说明').fill('破损,203.9.好')
  expect(house.calls('XCJS_submit')).toEqual([])

  house.fault('XCJS_submit', { lose: true, times: 1 })
  await view.getByRole('button', { name: '接收', exact: true }).click()
  await expect(said(page)).toHaveText('网络连接失败')
  await view.getByRole('button', { name: '接收', exact: true }).click()
  await expect(said(page)).toHaveText('接收成功')
  // Both have left the list.
  await expect(view.getByRole('button', { name: /WL4303/ })).toBeVisible()
  await expect(view.getByRole('button', { name: /WL430[12]/ })).toHaveCount(0)
  await view.getByRole('button', { name: '全选' }).click()
  await expect(view.getByRole('checkbox', { checked: false })).toHaveCount(0)
  await view.getByRole('button', { name: '查询' }).click()
  await expect(view.getByRole('checkbox', { checked: true })).toHaveCount(0)
  await expect(view.getByRole('button', { name: '全选' })).toBeVisible()
  expect(house.calls('XCJS_submit').map(({ data }) => data)).toMatchObject([
    { getEmp: '125105', idqtys: '201.2.5.破损，203。9。好,202.120.' },
  ])

  // What became of these papers says nothing about others.
  const receive = async (answer: string) => {
    await view.getByRole('checkbox').first().check()
    await view.getByRole('button', { name: '接收', exact: true }).click()
    await expect(said(page)).toHaveText(answer)
  }
  house.fault('XCJS_submit', { lose: true, times: 1 })
  await receive('网络连接失败')
  await view.getByLabel('单据号:').fill('RC260001')
  await view.getByRole('button', { name: '查询' }).click()
  await expect(view.getByRole('checkbox')).toHaveCount(3)
  await receive('接收成功')
  expect(house.calls('XCJS_submit').at(-1)!.data.idqtys).toBe('101.40.')

  await house.open(page, `${folder}RCSQ`)
  await view.getByLabel('单据号:').fill('RC260002')
  await view.getByLabel('单据号:').press('Enter')
  await view.getByRole('button', { name: /WL4301/ }).click()
  for (const text of ['已接收', '2.5', '破损，203。9。好'])
    await expect(view.getByText(text, { exact: true })).toBeVisible()
  await view.getByLabel('单据号:').fill('RC0')
  await view.getByRole('button', { name: '查询' }).click()
  await expect(view.getByText('没有数据')).toBeVisible()
  await expect(view.getByText('车号:')).toBeHidden()
})
