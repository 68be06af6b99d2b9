import type { Page } from '@playwright/test'
import { business, enter, openEntry, section, written } from '../crm/open'
import { choose } from '../fields'
import { asked, expect, passTwoMinutes, said, test, top, wake } from '../house'
import { card, cards, isAt, line, sheet, tab, tap } from '../steps'

test('a request is given to an engineer, taken back and audited again', async ({ house, page, phoneOf }) => {
  const audit = `${business}updateCrmAsWarrantyBill` as const
  await enter(house, page, '100143', '报修审核')
  await expect(cards(page)).toHaveCount(5)
  // Where the CRM doesn't tell the user's department, what is shown stays.
  const who = `${business}findCrmAsEmployeeByCompanyCode` as const
  house.fault(who, { reply: { code: '000001', message: '人员服务维护中', data: null }, times: 1 })
  await passTwoMinutes(page)
  await wake(page)
  await expect(top(page)).toContainText('内容可能不是最新的：人员服务维护中')
  await expect(cards(page)).toHaveCount(5)
  await tap(page, '重新加载')
  const number = await cards(page).last().locator('strong').textContent()
  await cards(page).last().click()
  const save = () => tap(page, '确定')
  await save()
  await expect(said(page)).toHaveText('请选择是否有效')
  await top(page).getByRole('radio', { name: '无效' }).check()
  await choose(page, '响应部门', '售后二部')
  await save()
  await expect(said(page)).toHaveText('请填写审批意见')
  await top(page).getByRole('radio', { name: '有效' }).first().check()
  await save()
  await expect(said(page)).toHaveText('请选择售后工程师')
  await top(page)
    .getByRole('button', { name: /^售后工程师/ })
    .click()
  await top(page).getByRole('searchbox').fill('潘')
  await top(page)
    .getByRole('option', { name: /^潘工程/ })
    .click()
  await expect(top(page).getByLabel('工程师电话')).toHaveValue('13800100142')
  // Without its answer the page learns from the list that it was taken.
  house.fault(audit, { lose: true, times: 1 })
  await save()
  await expect(said(page)).toContainText('请求失败')
  await expect(top(page)).toContainText('该记录已不在列表中')
  const { auditDate } = house.calls(audit).at(-1)!.data
  expect(house.calls(audit).at(-1)!.data).toEqual({
    state: '02',
    responseCompany: '1000802',
    asEmpId: '100142',
    asEmpTel: '13800100142',
    auditOpinion: '',
    warrantyBillId: '7796',
    crmAsDeptId: '10008',
    auditEmpId: '100143',
    updateEmpId: '100143',
    compId: '901',
    responseDate: auditDate,
    auditDate: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/),
  })
  await page.goBack()
  await expect(cards(page)).toHaveCount(4)

  const engineer = await phoneOf('100142')
  await house.enterCrm(engineer)
  await openEntry(engineer, '响应列表')
  await expect(card(engineer, number!)).toBeVisible()

  await tab(page, '已审核').click()
  await card(page, number!).click()
  await expect(line(page, '售后工程师')).toHaveText('潘工程')
  await tap(page, '退审')
  await expect(asked(page)).toContainText('确定退回审批吗？')
  await asked(page).getByRole('button', { name: '确定' }).click()
  await expect(said(page)).toHaveText('保存成功')
  await expect(card(page, number!)).toBeVisible()
  await expect(cards(page)).toHaveCount(5)
})

test('a sheet is approved by two, handled by a department, and its files are with it', async ({
  house,
  page,
  phoneOf,
}) => {
  const approve = `${business}approvalCrmAsRepairTrans` as const
  const decide = async (on: Page, mark: string) => {
    await top(on).getByRole('radio', { name: mark }).check()
    await tap(on, '确定')
  }
  await enter(house, page, '100143', '异常反馈审核')
  await card(page, 'FK26-0520').click()
  await expect(top(page).getByRole('button', { name: '处理方式：现场维修' })).toBeDisabled()
  await expect(top(page).getByRole('button', { name: /^处理部门/ })).toHaveCount(0)
  // A sheet without a list has none to open.
  await expect(section(page, '清单列表')).toContainText('暂无数据')
  await decide(page, '退回')
  await expect(said(page)).toHaveText('请填写审批意见')
  house.fault(approve, { delay: 300, times: 1 })
  await top(page).getByRole('radio', { name: '通过' }).check()
  await top(page).getByRole('button', { name: '确定' }).dblclick()
  await expect(said(page)).toHaveText('保存成功')
  expect(house.calls(approve)).toHaveLength(1)
  // Whether it can be approved once more is for the server to say, each time.
  await tab(page, '已审核').click()
  await card(page, 'FK26-0520').click()
  for (const verdict of ['通过', '退回']) {
    await top(page).getByLabel('审批意见').fill('重审')
    await decide(page, verdict)
    await expect(said(page)).toHaveText('该反馈单已审批')
  }

  const chief = await phoneOf('100144')
  await house.enterCrm(chief)
  await openEntry(chief, '异常反馈审核')
  await card(chief, 'FK26-0520').click()
  await expect(top(chief).getByRole('button', { name: '处理方式：现场维修' })).toBeEnabled()
  await decide(chief, '通过')
  await expect(said(chief)).toHaveText('请选择处理部门')
  await top(chief)
    .getByRole('button', { name: /^处理部门/ })
    .click()
  for (const name of ['质量部', '＞车工工区']) await top(chief).getByRole('checkbox', { name }).click()
  await tap(chief, '确认')
  await tap(chief, '确定')
  await expect(said(chief)).toHaveText('保存成功')
  expect(written(house, 'approvalCrmAsRepairTrans')).toMatchObject({
    approveFlag: '02',
    nodeId: '2',
    parm1: '02',
    parm2: '1000501,10007',
  })

  // The stage waits on both sides; only one of them can end it.
  const quality = await phoneOf('100131')
  await house.enterCrm(quality)
  const handle = `${business}modifyCrmAsRepairProcess` as const
  const stage = () => top(quality).getByRole('button', { name: /^FK26-0520/ })
  for (const [side, results] of [
    ['业务', 2],
    ['质量', 3],
  ] as const) {
    await openEntry(quality, `异常反馈办理（${side}）`)
    await expect(tab(quality, '待处理')).toHaveCount(0)
    await stage().click()
    await expect(top(quality).getByRole('heading', { name: `反馈单处理（${side}）` })).toBeVisible()
    await expect(top(quality).getByRole('radio')).toHaveCount(results)
    if (side === '质量') continue
    await tap(quality, '取消')
    await tap(quality, '返回')
  }
  await tap(quality, '确定')
  await expect(said(quality)).toHaveText('请选择处理结果')
  // What was emptied stays so while a file is sent.
  await top(quality).getByLabel('施工号', { exact: true }).fill('')
  // What is asked for anew after it doesn't cover the page.
  let answer = () => {}
  const delay = new Promise<void>(done => (answer = done))
  for (const call of ['findWarrantyBillApprovalByTransNo', 'findCrmAsRepairAndItem'])
    house.fault(`${business}${call}`, { delay, times: 1 })
  const chooser = quality.waitForEvent('filechooser')
  await tap(quality, '上传附件')
  await (await chooser).setFiles({ name: '处理单.txt', mimeType: 'text/plain', buffer: Buffer.from('已换阀芯') })
  await expect(section(quality, '反馈单附件')).toContainText('处理单.txt')
  await expect(top(quality).getByRole('status')).toHaveCount(0)
  answer()
  const words = () => top(quality).getByRole('button', { name: /^办理说明/ })
  await words().click()
  await sheet(quality).getByPlaceholder('请输入').fill('不要')
  await sheet(quality).getByRole('button', { name: '取消' }).click()
  await expect(words()).toHaveText('请输入')
  await words().click()
  await sheet(quality).getByPlaceholder('请输入').fill('已换阀芯\n试压合格')
  await sheet(quality).getByRole('button', { name: '确定' }).click()
  await top(quality).getByRole('radio', { name: '通过' }).check()
  house.fault(handle, { lose: true, times: 1 })
  await tap(quality, '确定')
  await expect(said(quality)).toContainText('请求失败')
  await tap(quality, '确定')
  await isAt(quality, 'pages/crm/business/repairDeal/repairDeal')
  expect(house.calls(handle).at(-1)!.data).toEqual({
    asRepairProcessId: expect.any(String),
    asRepairTransId: 'FK26-0520',
    businessCode: '5010',
    compId: '901',
    empNo: '100131',
    checkEmpId: '100131',
    transNo: expect.any(String),
    parm1: '02',
    verifyId: '1',
    repairOrderno: '',
    resultProcess: '已换阀芯\n试压合格',
    startFlag: '2',
    updateEmpId: '100131',
  })
  await expect(top(quality).getByRole('heading', { name: '反馈单处理（质量）' })).toBeVisible()
  await expect(stage()).toHaveCount(0)
  await tab(quality, '已办理').click()
  await stage().click()
  await expect(top(quality).getByRole('button', { name: '处理人：云质量(100131)' })).toBeDisabled()
  await expect(section(quality, '处理过程')).toContainText('云质量（质量部）')
  await expect(top(quality).getByText('手机端暂不提供回退功能')).toBeVisible()
  await expect(top(quality).getByRole('button', { name: '确定' })).toHaveCount(0)

  const engineer = await phoneOf('100141')
  await house.enterCrm(engineer)
  await openEntry(engineer, '异常反馈')
  await tab(engineer, '已反馈').click()
  await card(engineer, 'BX26-0782').click()
  await section(engineer, '情况反馈')
    .getByRole('button', { name: /办理中/ })
    .click()
  await expect(section(engineer, '附件')).toContainText('处理单.txt')
})

test('a result that this side has no button for goes back as it came', async ({ house, page }) => {
  await house.login(page, '100131')
  await house.enterCrm(page)
  const stage = { asRepairProcessId: '7', repairTransId: '1', batchid: 'FK26-1', businessCode: '5010', compId: '901' }
  const answer = (data?: object) => ({ reply: { code: '000000', message: '', data } })
  house.fault(`${business}findWarrantyBillApprovalByTransNo`, answer([{ ...stage, verifyId: '3' }]))
  house.fault(`${business}modifyCrmAsRepairProcess`, answer())
  const query = { warrantyBillId: '1', compId: '901', asRepairProcessId: '7', key: '2', pageType: 'yw' }
  await house.open(page, '/pages/crm/business/repairDeal/repairDealDetail', query)
  await expect(section(page, '问题反馈详情')).toBeVisible()
  await tap(page, '确定')
  await isAt(page, 'pages/crm/business/repairDeal/repairDeal')
  expect(house.calls(`${business}modifyCrmAsRepairProcess`)[0].data).toMatchObject({ verifyId: '3' })
})
