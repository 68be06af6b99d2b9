import { writeFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { business, enter, openEntry, section, written } from '../crm/open'
import { choose, setDay } from '../fields'
import { asked, expect, said, test, top, wake } from '../house'
import { card, cards, isAt, line, sheet, tab, tap } from '../steps'

const upload = '/crm/api/base-service/addAnnex'
const start = `${business}startCrmAsRepairTransApproval` as const
const read = `${business}findCrmAsWarrantyBillAndTrans` as const

async function attach(page: Page, name: string, content = Buffer.from('%PDF-1.4')) {
  const path = test.info().outputPath(name)
  writeFileSync(path, content)
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '上传附件')
  await (await chooser).setFiles(path)
}
const files = (page: Page) => section(page, '附件').locator('.words')

test('a new sheet takes files, then a list of parts, and is sent in', async ({ house, page }) => {
  await enter(house, page, '100141', '响应列表')
  await tab(page, '已到场').click()
  await cards(page).first().click()
  await tap(page, '新增情况反馈')
  await expect(top(page).getByText('FK26-0523')).toBeVisible()
  await tap(page, '仅保存')
  await expect(said(page)).toHaveText('请选择是否现场解决')
  await top(page).getByRole('radio', { name: '否' }).check()
  await top(page).getByRole('radio', { name: 'B' }).check()
  await expect(top(page).getByRole('button', { name: '缺陷等级：一般缺陷' })).toBeVisible()
  await choose(page, '问题类型', '油漆')
  await expect(said(page)).toHaveText('支架所有部件的油漆')
  // Only a repair on site goes out without a list.
  await choose(page, '措施', '现场维修')
  await expect(top(page).getByRole('button', { name: '提交审批' })).toBeVisible()
  await choose(page, '措施', '召回维修')
  await expect(top(page).getByRole('button', { name: '提交审批' })).toHaveCount(0)
  await top(page).getByLabel('问题描述').fill('底座 A&B 脱漆\n约 3 m²')

  await attach(page, '太大.pdf', Buffer.alloc(10 * 1024 * 1024 + 1))
  await expect(said(page)).toHaveText('附件不能超过10MB')
  expect(house.calls(upload)).toHaveLength(0)
  house.fault(upload, { reply: { code: '000001', message: '存储空间不足' }, times: 1 })
  await attach(page, '报告.pdf')
  await expect(said(page)).toHaveText('存储空间不足')
  await attach(page, '旧报告.pdf')
  await expect(top(page).getByRole('button', { name: '删除旧报告.pdf' })).toBeVisible()
  await tap(page, '仅保存')
  await expect(said(page)).toHaveText('附件“报告.pdf”上传失败，请点击重试')
  await tap(page, '删除旧报告.pdf')
  await asked(page).getByRole('button', { name: '确定' }).click()
  let answer = () => {}
  house.fault(upload, { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await top(page).getByRole('button', { name: '点击重试' }).click()
  await expect(top(page).getByRole('button', { name: '保存中100%' })).toBeDisabled()
  await expect(top(page).getByRole('progressbar')).toHaveAttribute('value', '100')
  await tap(page, '仅保存')
  await expect(said(page)).toHaveText('附件上传中，请稍候')
  answer()
  await expect(files(page)).toHaveText(['报告.pdf'])
  await attach(page, '草稿.pdf')
  await expect(files(page)).toHaveText(['报告.pdf', '草稿.pdf'])
  await tap(page, '重命名报告.pdf')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('请输入新的文件名')
  await sheet(page).getByPlaceholder('请输入新的文件名').fill('漆膜检测.pdf')
  await tap(page, '确定')
  await expect(files(page)).toHaveText(['漆膜检测.pdf', '草稿.pdf'])
  await tap(page, '删除草稿.pdf')
  await asked(page).getByRole('button', { name: '确定' }).click()
  await expect(files(page)).toHaveText(['漆膜检测.pdf'])

  const add = `${business}addBatchCrmAsRepairTrans` as const
  house.fault(add, { lose: true, times: 1 })
  await tap(page, '仅保存')
  await expect(said(page)).toContainText('请求失败')
  // The CRM has it; what is corrected now doesn't make another one.
  await top(page).getByLabel('调研情况').fill('已拍照')
  await tap(page, '仅保存')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  expect(house.calls(add)).toHaveLength(1)
  expect(written(house, 'addBatchCrmAsRepairTrans')).toEqual({
    transNo: 'FK26-0523',
    isSceneOfSolve: '2',
    problemLevel: 'B',
    problemType: '08',
    defectGrade: '02',
    bracketQty: '',
    partQty: '',
    description: '底座 A&B 脱漆\n约 3 m²',
    researchSituation: '',
    analysisOfCauses: '',
    proposal: '',
    solution: '01',
    solutionRemark: '',
    businessImpact: '',
    repairTransStatus: '0',
    asRepairOrderId: '7790',
    compId: '901',
    reserveId: expect.stringMatching(/.{30}/),
    createEmpid: '100141',
    createEmpname: '苏工程',
    updateEmpid: '100141',
  })

  // Its own page
  await expect(section(page, '情况反馈').getByRole('button', { name: /^FK26/ })).toHaveText(
    /^FK26-0523\s+油漆\s*未提交$/,
  )
  await section(page, '情况反馈').getByRole('button', { name: /^FK26/ }).click()
  await expect(files(page)).toHaveText(['漆膜检测.pdf'])
  await expect(line(page, '调研情况')).toHaveText('')
  const submit = () => tap(page, '提交审批')
  await submit()
  await expect(said(page)).toHaveText('请先维护清单')
  await tap(page, '新增清单列表')
  await tap(page, '确定')
  await expect(sheet(page)).toHaveCount(0)
  expect(written(house, 'modifyCrmAsRepair')).toMatchObject({ returnDate: '' })
  await tap(page, '编辑清单列表')
  await setDay(sheet(page), '要求发运时间', '2027-03-05')
  await tap(page, '确定')
  await expect(line(page, '要求发运时间')).toHaveText('2027-03-05')
  const addPart = async () => {
    await tap(page, '新增清单明细')
    await sheet(page).getByRole('button', { name: /^图号/ }).click()
    await top(page).getByRole('searchbox').fill('33')
    await top(page).getByRole('option', { name: '操纵阀:ZY80.33.02' }).click()
    await expect(sheet(page).getByLabel('名称')).toHaveValue('操纵阀')
    await tap(page, '确定')
    await expect(said(page)).toHaveText('配件数量不能为空')
    await sheet(page).getByLabel('数量').fill('3')
    await tap(page, '确定')
    await expect(section(page, '清单明细')).toContainText('图号：ZY80.33.02')
  }
  // A part whose answer gets lost doesn't stand in the way of the next one.
  await tap(page, '新增清单明细')
  await sheet(page).getByLabel('名称').fill('密封圈')
  await sheet(page).getByLabel('数量').fill('1')
  house.fault(`${business}modifyCrmAsRepair`, { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toContainText('请求失败')
  await sheet(page).getByRole('button', { name: '取消' }).click()
  await addPart()
  // Without its last part the list counts as empty.
  for (const part of [/密封圈/, /操纵阀/]) {
    await section(page, '清单明细').getByRole('button', { name: part }).click()
    await tap(page, '删除配件')
    await asked(page).getByRole('button', { name: '确定' }).click()
    await expect(section(page, '清单明细').getByRole('button', { name: part })).toHaveCount(0)
  }
  await submit()
  await expect(said(page)).toHaveText('请先维护清单')
  await addPart()
  house.fault(start, { delay: 300 })
  await top(page).getByRole('button', { name: '提交审批' }).dblclick()
  await expect(said(page)).toHaveText('提交成功')
  expect(house.calls(start)).toHaveLength(1)
  await isAt(page, 'pages/crm/business/warranty/warrantyDetail')
  await section(page, '情况反馈')
    .getByRole('button', { name: /审批中/ })
    .click()
  await expect(section(page, '审批信息')).toContainText('葛审核（售后审核）')
  await expect(top(page).locator('.btns.bottom button')).toHaveText(['维修日志'])
})

test('a sheet that was saved without an answer isn’t made again when it is sent in', async ({ house, page }) => {
  await enter(house, page, '100141', '异常反馈')
  await tab(page, '已反馈').click()
  await cards(page).first().click()
  const sheets = section(page, '情况反馈').getByRole('button', { name: /^FK26/ })
  await expect(sheets).toHaveCount(1)
  await tap(page, '新增情况反馈')
  await top(page).getByRole('radio', { name: '否' }).check()
  await top(page).getByRole('radio', { name: 'B' }).check()
  await choose(page, '措施', '现场维修')
  house.fault(`${business}addBatchCrmAsRepairTrans`, { lose: true, times: 1 })
  await tap(page, '仅保存')
  await expect(said(page)).toContainText('请求失败')
  await tap(page, '提交审批')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  await expect(sheets).toHaveText([/未提交$/, /未提交$/])
})

test('what was corrected meanwhile isn’t put back from the pages below', async ({ house, page }) => {
  await enter(house, page, '100141', '异常反馈')
  await tab(page, '已反馈').click()
  await cards(page).first().click()
  await section(page, '情况反馈').getByRole('button', { name: /^FK26/ }).click()
  await expect(section(page, '清单明细')).toContainText('立柱')
  await tap(page, '编辑基本信息')
  await top(page).getByLabel('问题描述').fill('五架支架支撑力下降')
  await tap(page, '仅保存')
  await expect(said(page)).toHaveText('保存成功')
  await isAt(page, 'pages/crm/business/warranty/warrantyDetail')

  // Unread it can't be sent in at all.
  house.fault(read, { drop: true })
  await page.goBack()
  await expect(top(page).getByText('内容可能不是最新的')).toBeVisible()
  const again = page.waitForResponse(`**${read}`)
  house.fault(read, { reply: { code: 'ERROR', message: '数据库忙' } })
  await tap(page, '重新加载')
  await again
  await expect(top(page).getByText('内容可能不是最新的：数据库忙')).toBeVisible()
  await expect(said(page)).toHaveText('数据库忙')
  await expect(top(page).getByRole('button', { name: '提交审批' })).toBeDisabled()
  house.fault(read, {})
  await tap(page, '重新加载')
  await expect(line(page, '问题描述')).toHaveText('五架支架支撑力下降')
  await expect(section(page, '清单明细')).toContainText('立柱')
  await tap(page, '提交审批')
  await expect(said(page)).toHaveText('提交成功')
  expect(written(house, 'startCrmAsRepairTransApproval')).toMatchObject({ description: '五架支架支撑力下降' })

  // A state that the dictionary doesn't know stays.
  const { id, asRepairOrderId } = written(house, 'startCrmAsRepairTransApproval')
  const repairInfo = { id, asRepairOrderId, transNo: 'FK26-1', isSceneOfSolve: '1', problemLevel: 'A', solution: '02' }
  await house.open(page, '/pages/crm/business/warranty/repairEdit', {
    addType: 1,
    accessoryListLength: 0,
    repairInfo: { ...repairInfo, repairTransStatus: '77', problemType: 'gone' },
  })
  await tap(page, '仅保存')
  await expect.poll(() => house.calls(`${business}modifyBatchCrmAsRepairTrans`)).toHaveLength(2)
  expect(written(house, 'modifyBatchCrmAsRepairTrans')).toMatchObject({ repairTransStatus: '77', problemType: '' })
})

test('a part that was changed on a newer page of its sheet isn’t put back from the older one', async ({
  house,
  page,
}) => {
  await enter(house, page, '100141', '异常反馈')
  await tab(page, '已反馈').click()
  await cards(page).first().click()
  const openSheet = () => section(page, '情况反馈').getByRole('button', { name: /^FK26/ }).click()
  const part = section(page, '清单明细').getByRole('button', { name: /立柱/ })
  await openSheet()
  await tap(page, '编辑基本信息')
  await tap(page, '仅保存')
  await openSheet()
  await part.click()
  await sheet(page).getByLabel('数量').fill('77')
  await tap(page, '确定')
  await expect(part).toContainText('77')
  await page.goBack()
  await expect(section(page, '情况反馈')).toBeVisible()
  await page.goBack()
  await tap(page, '编辑清单列表')
  await tap(page, '确定')
  await expect.poll(() => house.calls(`${business}modifyCrmAsRepair`)).toHaveLength(2)
  expect(written(house, 'modifyCrmAsRepair').crmAsRepairItemAdds).toMatchObject([{ materielQty: '77' }])
})

test('a sheet that was deleted is gone from the pages below', async ({ house, page }) => {
  await enter(house, page, '100141', '异常反馈')
  await tab(page, '已反馈').click()
  const request = await cards(page).first().innerText()
  await cards(page).first().click()
  await section(page, '情况反馈').getByRole('button', { name: /^FK26/ }).click()
  const remove = `${business}delLogicBatchCrmAsRepairTrans` as const
  for (const [fault, answer] of [
    [{ reply: { code: '000001', message: '反馈单已锁定' }, times: 1 }, '反馈单已锁定'],
    [{}, '删除成功'],
  ] as const) {
    house.fault(remove, fault)
    await tap(page, '删除反馈单')
    await asked(page).getByRole('button', { name: '确定' }).click()
    await expect(said(page)).toHaveText(answer)
  }
  await expect(section(page, '情况反馈')).toContainText('暂无数据')
  await page.goBack()
  await expect(section(page, '情况反馈')).toContainText('暂无数据')

  // Deleted from its form, its page lies below.
  await page.goBack()
  await expect(cards(page).first()).not.toHaveText(request)
  await cards(page).first().click()
  await section(page, '情况反馈').getByRole('button', { name: /^FK26/ }).click()
  await tap(page, '编辑基本信息')
  await tap(page, '删除')
  await asked(page).getByRole('button', { name: '确定' }).click()
  await expect(section(page, '情况反馈')).toContainText('暂无数据')
  await page.goBack()
  await expect(top(page)).toContainText('该记录已不在列表中')
})

test('a list of parts stays in view though a colleague’s comes to stand before it', async ({ house, page }) => {
  await enter(house, page, '100141', '召回清单维护')
  await card(page, 'FK26-0522').click()
  await expect(tab(page, 'FK26-0522')).toBeVisible()
  const lists = `${business}findCrmAsRepairAndItem` as const
  const reply = house.calls(lists).at(-1)!.reply as any
  const other = { ...reply.data[0], id: 'new', batchId: 'BX26-0789-1' }
  house.fault(lists, { reply: { ...reply, data: [other, ...reply.data] } })
  await page.clock.setFixedTime(Date.now() + 120_000)
  await wake(page)
  await expect(section(page, '清单列表').getByRole('tab')).toHaveText(['BX26-0789-1', 'FK26-0522'])
  await expect(tab(page, 'FK26-0522')).toHaveAttribute('aria-selected', 'true')
})

test('parts that are added one after the other all stay, though an older list was on its way', async ({
  house,
  page,
}) => {
  await enter(house, page, '100141', '召回清单维护')
  await card(page, 'FK26-0522').click()
  await expect(tab(page, 'FK26-0522')).toBeVisible()
  let answer = () => {}
  const late = new Promise<void>(done => (answer = done))
  house.fault(`${business}findCrmAsRepairAndItem`, { delay: late, times: 1 })
  await page.clock.setFixedTime(Date.now() + 120_000)
  await wake(page)
  for (const name of ['千斤顶', '密封圈']) {
    await tap(page, '新增清单明细')
    await sheet(page).getByLabel('名称', { exact: true }).fill(name)
    await sheet(page).getByLabel('数量', { exact: true }).fill('1')
    if (name === '密封圈') {
      await expect(sheet(page).getByRole('button', { name: '确定' })).toBeDisabled()
      answer()
    }
    await tap(page, '确定')
    await expect(sheet(page)).toHaveCount(0)
  }
  await expect(section(page, '清单明细').getByRole('listitem')).toHaveText([/立柱/, /千斤顶/, /密封圈/])
})

test('after a lost answer a part of another batch is another one, and so is a further batch', async ({
  house,
  page,
}) => {
  await enter(house, page, '100141', '召回清单维护')
  await card(page, 'FK26-0522').click()
  const addPart = async (name: string) => {
    await tap(page, '新增清单明细')
    await sheet(page).getByLabel('名称', { exact: true }).fill(name)
    await sheet(page).getByLabel('数量', { exact: true }).fill('3')
    await tap(page, '确定')
  }
  await tap(page, '新增批次')
  await sheet(page).getByRole('button', { name: '取消' }).click()
  // A refused one leaves the batch in view to which parts are being added.
  house.fault(`${business}addCrmAsRepair`, { reply: { code: '000001', message: '批次已满' }, times: 1 })
  await tap(page, '新增批次')
  await expect(said(page)).toHaveText('错误：批次已满')
  await expect(tab(page, 'BX26-0789-1')).toHaveAttribute('aria-selected', 'true')
  house.fault(`${business}modifyCrmAsRepair`, { lose: true, times: 1 })
  await addPart('密封圈')
  await expect(said(page)).toContainText('请求失败')
  await page.goBack()
  await tab(page, 'FK26-0522').click()
  await addPart('密封圈')
  await expect(section(page, '清单明细')).toContainText('密封圈')

  house.fault(`${business}addCrmAsRepair`, { lose: true, times: 1 })
  await tap(page, '新增批次')
  await addPart('导向环')
  await expect(tab(page, 'BX26-0789-2')).toBeVisible()
  await tap(page, '新增批次')
  await expect(tab(page, 'BX26-0789-3')).toHaveAttribute('aria-selected', 'true')

  // Whoever steps back meanwhile leaves once it was made.
  await sheet(page).getByRole('button', { name: '取消' }).click()
  let answer = () => {}
  house.fault(`${business}addCrmAsRepair`, { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await tap(page, '新增批次')
  await page.goBack()
  await expect(said(page)).toHaveText('正在提交，请稍候')
  answer()
  await isAt(page, 'pages/crm/business/recallList/recallList')
})

test('a batch of parts goes back to the factory', async ({ house, page, phoneOf }) => {
  const other = await phoneOf('100131')
  await house.enterCrm(other)
  await openEntry(other, '召回清单维护')
  await cards(other).first().click()
  for (const name of ['新增批次', '提交 FK26-0522']) {
    await tap(other, name)
    const message = other.locator('.message:not([data-read])')
    await expect(message).toHaveText('仅澜栖人员可维护')
    await message.evaluate(element => (element.dataset.read = ''))
  }
  expect(house.calls(`${business}addCrmAsRepair`)).toHaveLength(0)
  expect(house.calls(`${business}modifyCrmAsRepair`)).toHaveLength(0)

  await enter(house, page, '100141', '召回清单维护')
  await card(page, 'FK26-0522').click()
  // Without its answer the batch comes into view all the same.
  house.fault(`${business}addCrmAsRepair`, { lose: true, times: 1 })
  await tap(page, '新增批次')
  await expect(said(page)).toContainText('请求失败')
  await expect(tab(page, 'BX26-0789-1')).toHaveAttribute('aria-selected', 'true')
  await tap(page, '编辑清单列表')
  await expect(sheet(page)).toContainText('召回返厂')
  await setDay(sheet(page), '要求发运时间', '2027-03-05')
  await tap(page, '确定')
  await expect(tab(page, 'BX26-0789-1')).toHaveAttribute('aria-selected', 'true')
  await expect(line(page, '要求发运时间')).toHaveText('2027-03-05')
  await tap(page, '新增清单明细')
  for (const [label, text] of [
    ['名称', '立柱'],
    ['规格', 'φ230×2100'],
    ['数量', '3'],
    ['同意返厂数量', '2'],
    ['本批返厂数量', '1'],
  ])
    await sheet(page).getByLabel(label, { exact: true }).fill(text)
  house.fault(`${business}modifyCrmAsRepair`, { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toContainText('请求失败')
  // The CRM has the part; what is corrected now doesn't make another one.
  await sheet(page).getByLabel('名称', { exact: true }).fill('立柱总成')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  await expect(section(page, '清单明细')).toContainText('规格：φ230×2100\n同意返厂数量：2，本批返回数量：1')
  await expect(section(page, '清单明细').getByRole('listitem')).toHaveCount(1)
  // Nothing is begun meanwhile that the answer would close.
  house.fault(`${business}modifyCrmAsRepair`, { delay: 1000, times: 1 })
  await tap(page, '提交 BX26-0789-1')
  await tap(page, '新增清单明细')
  await expect(top(page).getByRole('button', { name: 'BX26-0789-1 已提交' })).toBeDisabled()
  await sheet(page).getByRole('button', { name: '取消' }).click()
  expect(written(house, 'modifyCrmAsRepair')).toMatchObject({
    batchId: 'BX26-0789-1',
    state: '1',
    returnDate: expect.stringMatching(/^2027-03-05 \d\d:\d\d:\d\d$/),
    crmAsRepairItemAdds: [
      {
        materielName: '立柱',
        specifications: 'φ230×2100',
        materielQty: '3',
        confirmQty: '2',
        batchQty: '1',
        confirmFlag: '0',
      },
    ],
  })
  await tap(page, '编辑清单列表')
  await expect(said(page)).toHaveText('已提交，不可维护')
  await expect(sheet(page)).toHaveCount(0)

  // The batch that was opened says above, and in the list below, that it went out.
  await tab(page, 'FK26-0522').click()
  await tap(page, '提交 FK26-0522')
  await expect(line(page, '状态')).toHaveText('已提交')
  await page.goBack()
  await expect(card(page, 'FK26-0522')).toContainText('已提交')
  await top(page).getByRole('searchbox').fill('长河')
  await page.keyboard.press('Enter')
  await expect(card(page, '云岭')).toHaveCount(0)
  await tap(page, '清除')
  await expect(card(page, '云岭').first()).toBeVisible()
})
