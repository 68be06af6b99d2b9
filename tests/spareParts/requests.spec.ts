import type { Page } from '@playwright/test'
import { openButton, takePhoto } from '../equipment/steps'
import { expect, type House, leaveAnyway, said, test, top } from '../house'
import { back, tap } from '../steps'

const repairer = '105106'
const workArea = '105114'
const supervisor = '105107'
const buyer = '105116'

const confirm = (page: Page) => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
const tab = (page: Page, name: string) => top(page).getByRole('tab', { name }).click()
const line = (page: Page, part: string) => top(page).locator('tbody tr', { hasText: part })
const request = (page: Page) => top(page).locator('article', { hasText: 'B-101' })

/** The repairer's order in repair, and its parts. */
async function openParts(house: House, page: Page) {
  await openButton(house, page, '维修')
  await tab(page, '维修中')
  await top(page).getByText('【B-101】').click()
  await tap(page, '备件申购')
}

async function type(page: Page, name: string, model: string, quantity: string) {
  await top(page).getByPlaceholder('请输入物料名称').fill(name)
  await top(page).getByPlaceholder('请输入物料规格').fill(model)
  await top(page).getByPlaceholder('请输入申请数量').fill(quantity)
}
async function add(page: Page, name: string, model: string, quantity: string) {
  await type(page, name, model, quantity)
  await tap(page, '添加')
  await expect(line(page, name)).toBeVisible()
}

/** Under which tabs of the list in view the request stands. */
async function tabsWith(page: Page) {
  const found: string[] = []
  const tabs = top(page).getByRole('tab')
  await tabs.first().waitFor()
  for (const one of await tabs.all()) {
    await one.click()
    await expect(top(page).locator('article, .emptyTips').first()).toBeVisible()
    if (await request(page).count()) found.push(await one.innerText())
  }
  return found
}

test('parts are asked for, approved twice, bought, and collected as they came', async ({ house, page, phoneOf }) => {
  const [chief, head, purchase] = await Promise.all([workArea, supervisor, buyer].map(one => phoneOf(one)))
  await house.login(page, repairer)
  await openParts(house, page)
  await tap(page, '添加')
  await expect(top(page).locator('.marked')).toBeVisible()
  expect(house.calls('WxParamAdd')).toEqual([])
  // The answer gets lost, and the user tries again: the part is there once.
  let answer = () => {}
  house.fault('WxParamAdd', { lose: true, times: 1 })
  house.fault('WxParamList', { delay: new Promise<void>(done => (answer = done)) })
  await type(page, '限位开关', 'LX19-001 & 20%', '2')
  await tap(page, '添加')
  await expect(said(page)).toHaveText('网络连接失败')
  await tap(page, '添加')
  await expect(said(page)).toHaveText('添加成功')
  // The next one belongs to the same request, so that has to be known.
  await type(page, '密封圈', '20×2.4', '4')
  await tap(page, '添加')
  await expect(said(page)).toHaveText('申购单加载中，请稍候')
  answer()
  await expect(line(page, '限位开关')).toBeVisible()
  await add(page, '密封圈', '20×2.4', '4')
  expect(house.calls('WxParamAdd').map(({ data }) => data.opId)).toEqual(['', expect.stringMatching(/^\d+$/)])
  await expect(top(page).locator('tbody tr')).toHaveText([/密封圈/, /限位开关LX19-001 & 20%2/])
  await tap(page, '提交申购')
  await expect(top(page).getByRole('button', { name: '已提交' })).toBeVisible()
  expect(house.calls('WxSubmitSubscribe').at(-1)!.data).toMatchObject({
    states: '0',
    applicat: '何维修',
    applicatid: repairer,
  })
  await tap(page, '添加')
  await expect(said(page)).toHaveText('该状态不可操作')

  // The work area corrects a line before it agrees.
  await house.tab(chief, '业务').click()
  await expect(top(chief).getByRole('button', { name: /^1\s*备件审批$/ })).toBeVisible()
  await openButton(house, chief, '备件审批')
  await request(chief).click()
  await line(chief, '密封圈').getByRole('button', { name: '修改' }).click()
  await top(chief).getByPlaceholder('请输入申请数量').fill('6')
  await tap(chief, '修改')
  await expect(line(chief, '密封圈')).toContainText('6')
  await tap(chief, '同意')
  await expect(chief.getByRole('alertdialog')).toContainText('你确定同意吗?')
  house.fault('BjAudit', { lose: true, times: 1 })
  await confirm(chief)
  await expect(said(chief)).toHaveText('网络连接失败')
  // It was taken, as the page shows by itself.
  await expect(top(chief).getByRole('button', { name: '驳回' })).toBeHidden()
  await back(chief)
  await expect.poll(() => tabsWith(chief)).toEqual(['已审核'])

  await openButton(house, head, '备件审批')
  await request(head).click()
  await tap(head, '申购')
  await confirm(head)
  await expect(said(head)).toHaveText('操作成功')
  expect(house.calls('BjAudit').at(-1)!.data).toMatchObject({ states: '3', verifier: '吕设备', verifierid: supervisor })

  await openButton(house, purchase, '备件申购')
  await request(purchase).click()
  await tap(purchase, '通知领取')
  await expect(said(purchase)).toHaveText('操作成功')
  await expect(top(purchase).getByRole('button', { name: '通知领取' })).toBeHidden()
  await back(purchase)
  await expect.poll(() => tabsWith(purchase)).toEqual(['已处理'])

  // The requester was told, and collects.
  for (let step = 0; step < 3; step++) await back(page)
  await openButton(house, page, '备件领取')
  await expect.poll(() => tabsWith(page)).toEqual(['待领取'])
  await tab(page, '待领取')
  await request(page).click()
  await line(page, '限位开关').getByRole('button', { name: '确认' }).click()
  await tap(page, '确认')
  await expect(page.getByRole('alertdialog')).toContainText('您是否确认领取？')
  await confirm(page)
  await expect(line(page, '限位开关').getByRole('checkbox')).toBeChecked()
  await tap(page, '确认领取')
  await expect(said(page)).toHaveText('第2行物料未确认！')
  await line(page, '密封圈').getByRole('button', { name: '确认' }).click()
  await top(page).getByPlaceholder('请输入物料规格').fill('20×2.65')
  await tap(page, '确认')
  await expect(page.getByRole('alertdialog')).toContainText('您修改了备件信息，是否确认？')
  await confirm(page)
  await expect(line(page, '20×2.65').getByRole('checkbox')).toBeChecked()
  await tap(page, '确认领取')
  await expect(said(page)).toHaveText('操作成功')
  await expect(top(page).getByRole('button', { name: '确认领取' })).toBeHidden()
  await back(page)
  await expect.poll(() => tabsWith(page)).toEqual(['已完成'])
  expect(house.calls('WxSubmitchangeBJ').map(({ data }) => data.isChange)).toEqual(['0', '1'])

  // What was received is what the repair used.
  await back(page)
  await openButton(house, page, '维修')
  await tab(page, '维修中')
  await top(page).getByText('【B-101】').click()
  house.fault('WxParamList', { status: 500, times: 1 })
  await tap(page, '完成')
  await tap(page, '重新加载')
  await expect(top(page).getByPlaceholder('名称', { exact: true })).toHaveValue('限位开关,密封圈')
  await expect(top(page).getByPlaceholder('型号')).toHaveValue('LX19-001 & 20%,20×2.65')
  await expect(top(page).getByPlaceholder('数量')).toHaveValue('2,6')
})

test('what a spot check finds is repaired with parts that the head of the work area approves', async ({
  house,
  page,
  phone,
  phoneOf,
}) => {
  await phone(() => ({ scanner: { scanCode: async () => 'B-001' } }))
  await house.login(page)
  await openButton(house, page, '点检', '点检')
  await tap(page, '扫码')
  const item = top(page).locator('article').filter({ hasText: '油位' })
  for (const answer of ['异常', '维修处理', '机械']) await item.getByRole('radio', { name: answer }).click()
  await item.getByPlaceholder('请填写异常情况').fill('油位低，接头渗油')
  await takePhoto(page)
  await item.getByRole('button', { name: '提交' }).click()
  await expect(said(page)).toHaveText('报修已提交')

  const repairs = await phoneOf(repairer)
  await openButton(house, repairs, '维修')
  await top(repairs).getByRole('article').filter({ hasText: '油位低' }).click()
  await tap(repairs, '接单')
  await confirm(repairs)
  await tap(repairs, '备件申购')
  await add(repairs, '管接头', 'DN25', '1')
  await tap(repairs, '提交申购')
  await expect(top(repairs).getByRole('button', { name: '已提交' })).toBeVisible()

  const chief = await phoneOf('105113')
  await openButton(house, chief, '备件审批')
  await top(chief).getByRole('article').filter({ hasText: '油位低' }).click()
  await expect(line(chief, '管接头')).toBeVisible()
  for (let step = 0; step < 2; step++) await back(page)
  await openButton(house, page, '报修', '列表')
  await tab(page, '维修中')
  await expect(top(page).getByRole('article').filter({ hasText: '油位低' })).toContainText('维修中')
})

test('a rejected request comes back with its reason, and begins anew', async ({ house, page, phoneOf }) => {
  await house.login(page, repairer)
  await openParts(house, page)
  await add(page, '限位开关', 'LX19-001', '2')
  await tap(page, '提交申购')
  await expect(top(page).getByRole('button', { name: '已提交' })).toBeVisible()

  // He may decide at both levels, and see to the purchase.
  const approver = await phoneOf('100001')
  await openButton(house, approver, '备件审批')

  async function decide(decision: '同意' | '驳回', reason = '') {
    await tab(approver, '待审核')
    await request(approver).click()
    await tap(approver, decision)
    if (reason) {
      // The server refuses the decision first: everything is still there for the second try.
      house.fault('BjAudit', { refuse: '服务器忙', times: 1 })
      await top(approver).getByPlaceholder('请输入原因').fill(reason)
      await tap(approver, '确定')
      await expect(said(approver)).toHaveText('服务器忙')
      await tap(approver, '取消')
      await tap(approver, '驳回')
      await expect(top(approver).getByPlaceholder('请输入原因')).toHaveValue(reason)
      await tap(approver, '确定')
    } else await confirm(approver)
    await expect(said(approver)).toHaveText('操作成功')
    await back(approver)
  }
  /** The requester corrects the quantity and submits again. */
  async function correct(reason: string, quantity: string) {
    await expect.poll(() => tabsWith(page)).toEqual(['被驳回'])
    await tab(page, '被驳回')
    await request(page).click()
    await expect(top(page).getByText(`驳回意见：${reason}`)).toBeVisible()
    await tap(page, '修改')
    await top(page).getByPlaceholder('请输入申请数量').fill(quantity)
    await tap(page, '修改')
    await expect(line(page, '限位开关')).toContainText(quantity)
    await tap(page, '被驳回,点击重新提交')
    await expect(top(page).getByRole('button', { name: '已提交' })).toBeVisible()
    await back(page)
  }

  await decide('驳回', '数量 & 型号不符')
  // On the page that lay open meanwhile a tap tells.
  await tap(page, '已提交')
  await expect(top(page).getByRole('button', { name: '被驳回,点击重新提交' })).toBeVisible()
  for (let step = 0; step < 3; step++) await back(page)
  await openButton(house, page, '备件领取')
  await correct('数量 & 型号不符', '1')
  await decide('同意')
  await decide('驳回', '库里有旧的')
  // Wherever it is opened, nothing turns a rejected request into an agreed one.
  const { id } = house.calls('BjAudit').at(-1)!.data
  const productId = house.calls('WxParamAdd')[0].data.productId
  await house.open(approver, '/pages/business/service/GUZHANG/fault_detail', {
    ID: id,
    PRODUCT_ID: productId,
    STATES: 2,
  })
  await expect(top(approver).getByText('驳回意见：库里有旧的')).toBeVisible()
  await expect(top(approver).locator('.page__scroll').getByRole('button')).toHaveCount(0)
  await back(approver)
  await correct('库里有旧的', '3')
  await decide('同意')
  await decide('同意')

  // From the store, without a purchase.
  await back(approver)
  await openButton(house, approver, '备件申购')
  await request(approver).click()
  house.fault('BjAudit', { delay: 600, times: 1 })
  await top(approver).getByRole('button', { name: '已同意，点击通知领取' }).dblclick()
  await expect(said(approver)).toHaveText('操作成功')
  expect(house.calls('BjAudit').filter(({ data }) => data.states === '4')).toHaveLength(1)

  await expect.poll(() => tabsWith(page)).toEqual(['待领取'])
  await back(page)
  await openButton(house, page, '我的消息', '报修信息')
  await expect(top(page).getByText('B-101的备件已备好，请领取')).toBeVisible()
})

test('a part without an answer stays the same one when it is corrected, and keeps no other change from view', async ({
  house,
  page,
}) => {
  await house.login(page, repairer)
  await openParts(house, page)
  await add(page, '限位开关', 'LX19-001', '2')
  house.fault('WxParamAdd', { lose: true, times: 1 })
  await type(page, '密封圈', '20×2.4', '4')
  await tap(page, '添加')
  await expect(said(page)).toHaveText('网络连接失败')
  await line(page, '限位开关').getByRole('button', { name: '修改' }).click()
  await top(page).getByPlaceholder('请输入申请数量').fill('6')
  await tap(page, '修改')
  await expect(line(page, '限位开关')).toContainText('6')
  await line(page, '限位开关').getByRole('button', { name: '删除' }).click()
  await confirm(page)
  await expect(top(page).locator('tbody tr')).toHaveText([/密封圈/])
  await type(page, '密封圈', '20×2.4', '5')
  await tap(page, '添加')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  expect(house.calls('WxParamAdd')).toHaveLength(2)
})

test('what the server refuses changes no line, and nothing that was typed', async ({ house, page }) => {
  await house.login(page, repairer)
  await openParts(house, page)
  await add(page, '限位开关', 'LX19-001', '2')
  house.fault('WxParamAdd', { delay: 600, times: 1 })
  await type(page, '密封圈', '20×2.4', '4')
  await top(page).getByRole('button', { name: '添加' }).dblclick()
  await expect(line(page, '密封圈')).toHaveCount(1)
  expect(house.calls('WxParamAdd')).toHaveLength(2)

  // A part that is half typed waits while another is corrected.
  await top(page).getByPlaceholder('请输入物料名称').fill('润滑脂')
  house.fault('WxSubmitUpdate', { refuse: '服务器忙', times: 1 })
  await line(page, '密封圈').getByRole('button', { name: '修改' }).click()
  await top(page).getByPlaceholder('请输入申请数量').fill('6')
  await tap(page, '修改')
  await expect(said(page)).toHaveText('服务器忙')
  await expect(top(page).getByPlaceholder('请输入申请数量')).toHaveValue('6')
  await tap(page, '修改')
  await expect(line(page, '密封圈')).toContainText('6')
  await expect(top(page).getByPlaceholder('请输入物料名称')).toHaveValue('润滑脂')

  const remove = () => line(page, '限位开关').getByRole('button', { name: '删除' }).click()
  await remove()
  await expect(page.getByRole('alertdialog')).toContainText('你确定删除吗')
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  house.fault('WxParamDle', { refuse: '该物料不可删除', times: 1 })
  await remove()
  await confirm(page)
  await expect(said(page)).toHaveText('该物料不可删除')
  await expect(line(page, '限位开关')).toBeVisible()
  await remove()
  await confirm(page)
  await expect(said(page)).toHaveText('删除成功')
  await expect(top(page).locator('tbody tr')).toHaveText([/密封圈/])
  expect(house.calls('WxParamDle')).toHaveLength(2)

  house.fault('WxSubmitSubscribe', { refuse: '服务器忙', times: 1 })
  await tap(page, '提交申购')
  await expect(said(page)).toHaveText('服务器忙')
  // Left and opened again while it is taken, and then the answer gets lost: the page finds out by itself.
  let end = () => {}
  house.fault('WxSubmitSubscribe', { lose: true, delay: new Promise<void>(done => (end = done)), times: 1 })
  await tap(page, '提交申购')
  await expect(top(page).getByRole('status')).toBeVisible()
  await leaveAnyway(page)
  await tap(page, '备件申购')
  end()
  await expect(said(page)).toHaveText('备件申购：上一次的提交已被接收，请先查看列表')
  await expect(top(page).getByRole('button', { name: '已提交' })).toBeVisible()
})
