import type { Page } from '@playwright/test'
import { expect, passTwoMinutes, said, test, top, wake } from '../house'
import { cards, isAt, line, tab, tap } from '../steps'
import { business, enterAsManager, enterCrm, manager, openEntry, written } from './open'

/** The button at the page's end, not the arrow in its title. */
const goBack = (page: Page) => top(page).getByRole('button', { name: '返回' }).last().click()

test('a task is decided once; one that the server refuses still waits', async ({ house, page }) => {
  const approve = `${business}approvalCrmUserCorrespondence` as const
  await enterAsManager(house, page)
  await openEntry(page, '产品计划补充(含变更)审批')
  await expect(cards(page)).toHaveCount(4)
  const texts = await cards(page).allInnerTexts()
  await cards(page).first().click()
  await expect(line(page, '状态')).toHaveText('审批中')
  house.fault(approve, { reply: { code: '000001', message: '节点已变更' }, times: 1 })
  await tap(page, '审批通过')
  await expect(said(page)).toHaveText('审批失败：节点已变更')
  await page.goBack()
  await expect(cards(page)).toHaveText(texts, { useInnerText: true })

  await cards(page).first().click()
  house.fault(approve, { lose: true, times: 1 })
  await tap(page, '审批通过')
  await expect(said(page)).toContainText('请求失败')
  // It was taken, as the page shows by itself.
  await expect(top(page).getByRole('button', { name: '审批不通过' })).toHaveCount(0)
  await page.goBack()
  expect(house.calls(approve)).toHaveLength(2)
  expect(written(house, 'approvalCrmUserCorrespondence')).toEqual({
    approveFlag: '02',
    compId: '100',
    empId: manager,
    nodeId: 'N101',
    orderId: '6000',
    remark: '通过',
  })
  await isAt(page, 'pages/crm/business/userCorrespondenceApproval/userCorrespondenceApproval$')
  await expect(cards(page)).toHaveText(texts.slice(1), { useInnerText: true })

  // A rejection is called one.
  await cards(page).first().click()
  house.fault(approve, { delay: 300, times: 1 })
  await top(page).getByRole('button', { name: '审批不通过' }).dblclick()
  await expect(said(page)).toHaveText('审批不通过')
  expect(house.calls(approve)).toHaveLength(3)
  await expect(cards(page)).toHaveCount(2)
  await tab(page, '已审批').click()
  await expect(cards(page)).toHaveCount(8)
  expect(house.calls(`${business}findCrmUserCorrespondenceApproval`).at(-1)!.data).toMatchObject({
    approvalEmpId: manager,
    taskStatus: '1',
    pageNum: 1,
  })
  await cards(page).first().click()
  await expect(line(page, '状态')).toHaveText('审批通过')
  await goBack(page)

  // The page that has decided lies below and can't do it again.
  await page.goBack()
  await isAt(page, 'pages/crm/business/userCorrespondenceApproval/userCorrespondenceApprovalDetail')
  await expect(top(page).getByRole('button', { name: /^审批/ })).toHaveCount(0)
})

test('plans of spare parts go back to their list only when they are decided', async ({ house, page }) => {
  const approve = `${business}approvalCrmRandomSparePart` as const
  await enterAsManager(house, page)
  await openEntry(page, '随机备件计划下发审批')
  await expect(cards(page)).toHaveCount(4)
  expect(house.calls(`${business}findCrmRandomSparePartApproval`).at(-1)!.data.taskStatus).toBe(0)
  await cards(page).first().click()
  house.fault(approve, { reply: { code: '000001', message: '库存不足' }, times: 1 })
  await tap(page, '审批不通过')
  await expect(said(page)).toHaveText('审批失败：库存不足')
  await isAt(page, 'pages/crm/business/randomSparePartApproval/randomSparePartApprovalDetail')
  await tap(page, '审批不通过')
  await isAt(page, 'pages/crm/business/randomSparePartApproval/randomSparePartApproval$')
  await expect(cards(page)).toHaveCount(3)
  expect(written(house, 'approvalCrmRandomSparePart')).toMatchObject({
    approveFlag: '01',
    remark: '不通过',
    orderId: '6100',
  })

  await tab(page, '已审批').click()
  await cards(page).first().click()
  await expect(line(page, '审核状态')).toHaveText('审批不通过')
  await expect(top(page).getByRole('button', { name: /审批|返回$/ })).toHaveCount(1)
})

test('an application for parts is named by its construction number and department', async ({ house, page }) => {
  await enterAsManager(house, page)
  await openEntry(page, '补制件申请单审批')
  await expect(cards(page)).toHaveCount(4)
  const search = top(page).getByPlaceholder('客户名称')
  await search.fill('禾丰')
  await search.press('Enter')
  await expect(cards(page)).toHaveCount(1)
  expect(house.calls(`${business}findCrmAsSupplementApprovalList`).at(-1)!.data).toMatchObject({
    queryCode: '90',
    queryCriteria: '禾丰',
    taskStatus: '0',
  })
  await cards(page).click()
  await tap(page, '审批通过')
  await expect(said(page)).toHaveText('审批通过')
  expect(written(house, 'approvalCrmAsSupplement')).toMatchObject({ orderId: 'SG26007', parm1: 'SC', nodeId: 'N303' })
  await expect(cards(page)).toHaveCount(3)

  // Whether it was decided already is for the server to say.
  await tab(page, '已审批').click()
  await cards(page).first().click()
  await expect(line(page, '状态')).toHaveText('审批通过')
  await tap(page, '审批不通过')
  await expect(said(page)).toHaveText('审批失败：该任务已审批')
})

test('an application that the server sends without a number stays the one that was opened', async ({ house, page }) => {
  const waiting = `${business}findCrmAsSupplementApprovalList` as const
  const list = ['云岭', '禾丰'].map(customerName => ({ customerName, taskName: '补制件申请单', nodeId: 'N301' }))
  house.fault(waiting, { reply: { code: '000000', data: { list, hasNextPage: false } } })
  await enterAsManager(house, page)
  await openEntry(page, '补制件申请单审批')
  await cards(page).last().click()
  await passTwoMinutes(page)
  await wake(page)
  // What else the page asks for at that moment would be here by now.
  await page.waitForTimeout(300)
  await expect(line(page, '用户')).toHaveText('禾丰')
})

test('a binding that is refused leaves the tab from which it came', async ({ house, page }) => {
  const audit = `${business}modifyCrmAsEvpl` as const
  const list = () => house.calls(`${business}findCrmAsEvpl`).at(-1)!.data
  await enterAsManager(house, page)
  await openEntry(page, '客户绑定审核')
  await tap(page, '新增')
  await expect(said(page)).toHaveText('手机端添加功能待定')
  await tab(page, '通过').click()
  const search = top(page).getByPlaceholder('客户/煤矿/名字')
  await search.fill('北川煤矿')
  await search.press('Enter')
  await expect(cards(page)).toHaveCount(3)
  const phone = (await cards(page).first().innerText()).match(/\d{11}/)![0]
  await tap(page, '清除')
  await expect.poll(list).toMatchObject({ queryParameters: '', state: '1', pageNum: 1 })
  await cards(page).filter({ hasText: phone }).click()
  await expect(line(page, '状态')).toHaveText('通过')
  await expect(top(page).getByRole('button', { name: '通过', exact: true })).toHaveCount(0)
  house.fault(audit, { reply: { code: '000001', message: '客户已停用', data: null }, times: 1 })
  house.fault(`${business}findCrmAsEvpl`, { reply: { code: '000001', message: '数据库忙', data: null } })
  await tap(page, '不通过')
  // A list that the CRM refuses doesn't mean that it is gone, nor does it cover what the tap led to.
  await expect(top(page)).toContainText('内容可能不是最新的')
  await expect(said(page)).toHaveText('客户已停用')
  await expect(line(page, '状态')).toHaveText('通过')
  house.fault(`${business}findCrmAsEvpl`, {})
  await tap(page, '重新加载')
  await tap(page, '不通过')
  await isAt(page, 'pages/crm/business/bindAudit/bindAudit$')
  await expect(tab(page, '通过')).toHaveAttribute('aria-selected', 'true')
  await expect(cards(page).first()).toBeVisible()
  await expect(cards(page).filter({ hasText: phone })).toHaveCount(0)
  expect(house.calls(audit).at(-1)!.data).toEqual({
    auditId: manager,
    auditTime: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/),
    compId: '901',
    id: expect.any(String),
    state: '2',
  })
  await tab(page, '未通过').click()
  await expect(cards(page).filter({ hasText: phone })).toHaveCount(1)

  // The page that decided lies below.
  await page.goBack()
  await expect(top(page)).toContainText('该记录已不在列表中')
})

test('a risk assessment is read with its approver and its indicators in three groups', async ({ house, page }) => {
  await enterCrm(house, page)
  await openEntry(page, '二次风险评估')
  await expect(cards(page).first()).toBeVisible()
  await cards(page).first().click()
  await expect(line(page, '合同编号')).toHaveText('')
  await expect(line(page, '客户名称')).toHaveText('云岭煤业集团有限责任公司')
  await expect(line(page, '审批人')).toHaveText('')
  await goBack(page)
  await tab(page, '已审批').click()
  await expect(cards(page).first()).toContainText('北川')
  expect(house.calls(`${business}findAppEcfxList`).at(-1)!.data).toEqual({
    compId: '901',
    workId: '12502',
    assessStatusJoin: '4',
    queryCode: '90',
    queryCriteria: '',
    pageFlag: '1',
    pageNum: 1,
    pageSize: 20,
  })
  house.fault(`${business}findAppEcfxDetailList`, { refuse: '服务维护中', times: 1 })
  await cards(page).first().click()
  await expect(line(page, '审批人')).toHaveText('任经理')
  await tap(page, '重新加载')
  for (const [name, count] of [
    ['客户资信', 9],
    ['合同条款', 3],
    ['履约能力', 4],
  ] as const) {
    await tap(page, name)
    await expect(top(page).getByRole('heading', { name: '明细信息', level: 2 })).toHaveCount(count)
    await expect(line(page, '一级指标').first()).toHaveText(name)
    await goBack(page)
  }
})
