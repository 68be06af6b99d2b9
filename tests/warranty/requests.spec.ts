import { encode } from 'uqr'
import { daysAgo } from '../../demo/days'
import { business, enter, openEntry, section } from '../crm/open'
import { choose, setDay } from '../fields'
import { expect, said, test, top } from '../house'
import { button, card, cards, isAt, line, sheet, tab, tap } from '../steps'

const listCalls = `${business}findCrmAsWarrantyBillResponseList` as const
const headings = ['报修基本信息', '提交详情', '响应详情', '基本信息', '客户信息', '附件', '情况反馈']

test('until the engineer has come, a request shows the code by which the mine says so', async ({ house, page }) => {
  await enter(house, page, '100141', '响应列表')
  await expect(cards(page)).toHaveCount(3)
  expect(house.calls(listCalls).at(-1)!.data).toEqual({
    companyCode: '100',
    asEmpId: '100141',
    stateJoin: '02',
    pageFlag: '1',
    pageNum: 1,
    pageSize: 20,
  })
  await cards(page).first().click()
  await expect(top(page).locator('h2')).toHaveText(['报修基本信息', '提交详情', '附件'])
  const { warrantyBillId: id } = house.calls(`${business}findCrmAsWarrantyBillAndTrans`).at(-1)!.data
  const { data } = encode(id, { border: 4 })
  const drawn = data.flatMap((row, y) => row.flatMap((dark, x) => (dark ? `M${x} ${y}h1v1h-1z` : []))).join('')
  await expect(top(page).getByRole('img', { name: '二维码' }).locator('path')).toHaveAttribute('d', drawn)

  const mine = await page.context().newPage()
  await mine.goto(`${house.outside}/mine/?id=${id}`)
  await mine.getByRole('button', { name: '确认工程师已到场' }).click()
  await expect(mine.getByText('已到场')).toBeVisible()

  await page.goBack()
  await tab(page, '已到场').click()
  house.fault(`${business}findCrmAsWarrantyBillAndTrans`, { reply: { code: '000001', message: '系统繁忙' }, times: 1 })
  await cards(page).first().click()
  await tap(page, '重新加载')
  await expect(top(page).locator('h2')).toHaveText(headings)
  await expect(line(page, '状态')).toHaveText('已到场')
  await expect(top(page).getByRole('img', { name: '二维码' })).toHaveCount(0)
  // The list that the request was opened from.
  await tap(page, '列表')
  await expect(tab(page, '未到场')).toHaveAttribute('aria-selected', 'true')
  await expect(cards(page)).toHaveCount(2)
})

test('requests come in pages, once each; a slow page of another tab is dropped', async ({ house, page }) => {
  await enter(house, page, '100141', '报修及反馈（总）')
  for (const count of [20, 40, 45]) {
    await expect(cards(page)).toHaveCount(count)
    await cards(page).last().scrollIntoViewIfNeeded()
  }
  await expect(said(page)).toHaveText('没有更多了')
  const numbers = await cards(page).locator('strong').allTextContents()
  expect(new Set(numbers).size).toBe(45)
  expect(house.calls(listCalls).map(({ data }) => [data.pageNum, data.stateJoin])).toEqual([
    [1, ''],
    [2, ''],
    [3, ''],
  ])
  await top(page).getByLabel('解决中').check()
  await top(page).getByLabel('已响应').check()
  await expect.poll(() => house.calls(listCalls).at(-1)!.data.stateJoin).toBe('02,06,07,08')
  await expect(cards(page)).toHaveCount(7)

  await page.goBack()
  await openEntry(page, '响应列表')
  await expect(cards(page)).toHaveCount(3)
  await tab(page, '已到场').click()
  await expect(cards(page)).toHaveCount(20)
  let answer = () => {}
  house.fault(listCalls, { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await cards(page).last().scrollIntoViewIfNeeded()
  await expect.poll(() => house.calls(listCalls).at(-1)!.data.pageNum).toBe(2)
  await tab(page, '未到场').click()
  await expect(cards(page)).toHaveCount(3)
  const late = page.waitForResponse(/findCrmAsWarrantyBillResponseList/)
  answer()
  await (await late).finished()
  await expect(cards(page)).toHaveCount(3)
})

test('a request is completed at the mine; its face brings figures and days', async ({ house, page }) => {
  await enter(house, page, '100141', '响应列表')
  await tab(page, '已到场').click()
  const found = card(page, '云岭一矿').first()
  const number = await found.locator('strong').textContent()
  await found.click()

  // Saved before the mine's faces have come, the request keeps its own.
  let answer = () => {}
  const faces = `${business}findCrmAsCoalmineWorkfieldList` as const
  house.fault(faces, { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await tap(page, '编辑基本信息')
  await choose(page, '运行阶段', '质保期满')
  await expect(top(page).getByRole('radio', { name: '否' })).toBeChecked()
  await tap(page, '确定')
  await expect(said(page)).toHaveText('保存成功')
  answer()
  const save = `${business}updateCrmAsWarrantyBillAndTrans` as const
  expect(house.calls(save).at(-1)!.data).toMatchObject({
    workfieldCode: 'F101',
    runPhase: '4',
    isGuaranteePeriod: '2',
    deviceLength: 120,
  })

  await isAt(page, 'pages/crm/business/warranty/warrantyDetail')
  await expect(line(page, '运行阶段')).toHaveText('质保期满')
  await tap(page, '编辑客户信息')
  await top(page).getByLabel('工作面使用数量(架)').fill('1')
  await choose(page, '工作面', '3102工作面')
  await expect(top(page).getByLabel('工作面使用数量(架)')).toHaveValue('116')
  await expect(top(page).getByRole('button', { name: /^发运日期：/ })).toHaveAccessibleName(`发运日期：${daysAgo(400)}`)
  await top(page).locator('.labelledRow', { hasText: '首批下井时间' }).getByRole('button', { name: '清除' }).click()
  await setDay(page, '质保到期时间', '2027-03-05')
  await top(page).getByLabel('备注').fill('A&B 100%:null')

  house.fault(save, { reply: { code: '000001', message: '报修单已锁定' }, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toHaveText('报修单已锁定')
  house.fault(save, { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toContainText('请求失败')
  house.fault(save, { delay: 300 })
  await top(page).getByRole('button', { name: '确定' }).dblclick()
  await expect(said(page)).toHaveText('保存成功')
  expect(house.calls(save)).toHaveLength(4)
  expect(house.calls(save).at(-1)!.data).toMatchObject({
    workfieldCode: 'F102',
    descentTime: '',
    levelFaDate: daysAgo(400),
    expireDate: '2027-03-05',
    comm: 'A&B 100%:null',
    repairTransAppModifyList: [],
    updateEmpid: '100141',
  })
  await expect(line(page, '工作面名称')).toHaveText('3102工作面')
  await expect(line(page, '备注')).toHaveText('A&B 100%:null')

  // The pages below belong to the list, and nothing old can be saved from them.
  await page.goBack()
  await page.goBack()
  await expect(line(page, '报修单号')).toHaveText(number!)
  await expect(line(page, '工作面名称')).toHaveText('3102工作面')
  await tap(page, '列表')
  await expect(top(page).getByRole('heading', { name: '响应列表' })).toBeVisible()
})

test('people of other departments read everything and change nothing', async ({ house, page }) => {
  await enter(house, page, '100131', '报修单汇总')
  await top(page).getByLabel('已到场').check()
  await card(page, '长河三矿').first().click()
  const refused = async (...names: string[]) => {
    for (const name of names) {
      await tap(page, name)
      const message = page.locator('.message:not([data-read])')
      await expect(message).toHaveText('仅澜栖人员可维护')
      await message.evaluate(element => (element.dataset.read = ''))
    }
  }
  await refused('编辑基本信息', '编辑客户信息', '新增情况反馈')
  await section(page, '情况反馈').getByRole('button', { name: /^FK26/ }).click()
  await expect(section(page, '清单明细')).toContainText('立柱')
  await refused('编辑基本信息', '编辑清单列表', '新增清单明细', '提交审批', '删除反馈单')
  await tap(page, '维修日志')
  await expect(cards(page)).toHaveText(/新建反馈单/)
  const writes = house.demo.journal.filter(({ url }) => /\/(add|modify|update|start|del|generate)/.test(url))
  expect(writes).toEqual([])
})

test('a manager begins with the own area, and comes back to it', async ({ house, page }) => {
  await enter(house, page, '100144', '报修单汇总')
  const calls = () =>
    house.calls(`${business}findCrmAsWarrantyBillByArea`).map(({ data }) => [data.areaId, data.asEmpId])
  await expect(cards(page)).toHaveCount(20)
  expect(calls()).toEqual([['A1', '']])
  await tap(page, '筛选')
  await choose(sheet(page), '区域', /晋中区域/)
  await choose(sheet(page), '人员', '潘工程')
  await tap(page, '确定')
  await expect(cards(page)).toHaveCount(11)
  await expect(cards(page).filter({ hasNotText: '潘工程' })).toHaveCount(0)
  await tap(page, '筛选')
  // Another area has other people.
  await choose(sheet(page), '区域', /晋北区域/)
  await expect(sheet(page).getByRole('button', { name: '人员：请选择' })).toBeVisible()
  await tap(page, '清空')
  await expect.poll(calls).toEqual([
    ['A1', ''],
    ['A12', '100142'],
    ['A1', ''],
  ])

  await page.goBack()
  await openEntry(page, '反馈单汇总')
  await expect(cards(page)).toHaveCount(20)
  await tap(page, '筛选')
  await sheet(page).getByRole('radio', { name: '已解决' }).check()
  await sheet(page).getByRole('radio', { name: 'A', exact: true }).check()
  await sheet(page).getByLabel('关键字').fill('千斤顶')
  await tap(page, '确定')
  await expect(cards(page).filter({ hasNotText: /^FK26.*A云岭|^FK26.*A长河/ })).toHaveCount(0)
  expect(house.calls(`${business}findCrmAsWarrantyBillWithTransList`).at(-1)!.data).toEqual({
    compId: '901',
    areaId: 'A1',
    stateJoin: '05',
    problemLevel: 'A',
    startDate: '',
    endDate: '',
    auditCondition: '千斤顶',
    deleteFlag: '0',
    pageFlag: '1',
    pageNum: 1,
    pageSize: 20,
  })
})

test('areas and people that were refused at first can be chosen all the same', async ({ house, page }) => {
  const refusal = { reply: { code: '000001', message: '系统繁忙' } }
  house.fault(`${business}findCrmAsAreaListByEmp`, { ...refusal, times: 1 })
  house.fault(`${business}findCrmAsEmployee`, { ...refusal, times: 1 })
  await enter(house, page, '100144', '报修单汇总')
  await expect(said(page)).toHaveText('系统繁忙')
  await expect(cards(page)).toHaveCount(20)
  await tap(page, '重新加载')
  await expect(button(page, '重新加载')).toHaveCount(0)
  // A list that began with all areas goes on with them.
  await cards(page).last().scrollIntoViewIfNeeded()
  await expect(cards(page)).toHaveCount(40)
  const asked = house.calls(`${business}findCrmAsWarrantyBillByArea`).map(({ data }) => data.areaId)
  expect(asked).toEqual(['', ''])
  await tap(page, '筛选')
  await choose(sheet(page), '区域', /晋中区域/)
  await choose(sheet(page), '人员', '潘工程')
  await tap(page, '确定')
  await expect(cards(page)).toHaveCount(11)
})
