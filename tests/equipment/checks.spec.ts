import type { Locator, Page } from '@playwright/test'
import { choose } from '../fields'
import { expect, said, test, top } from '../house'
import { back } from '../steps'
import { choosePhoto, openButton, takePhoto } from './steps'

const item = (page: Page, standard: string) => top(page).locator('article').filter({ hasText: standard })
const judge = (of: Locator, verdict: '正常' | '异常') => of.getByRole('radio', { name: verdict }).click()

async function describe(of: Locator, mode: string, type: string, text: string) {
  await of.getByRole('radio', { name: mode }).click()
  await of.getByRole('radio', { name: type }).click()
  await of.getByPlaceholder('请填写异常情况').fill(text)
}

test('a machine is checked position by position, and goes on where it was left', async ({ house, page, phone }) => {
  await phone(() => ({ scanner: { scanCode: async () => 'B-001' } }))
  await house.login(page)
  await openButton(house, page, '点检', '点检')
  await top(page).getByRole('button', { name: '扫码' }).click()
  await expect(top(page).getByText('当前点检1/4')).toBeVisible()
  await expect(top(page).getByText('点检部位：泵站')).toBeVisible()

  await judge(item(page, '油位'), '正常')
  await expect(top(page).getByText('当前点检2/4')).toBeVisible()
  const leak = item(page, '不漏油')
  await judge(leak, '异常')
  const submit = leak.getByRole('button', { name: '提交' })
  for (const [message, next] of [
    ['请选择处理方式', '维修处理'],
    ['请选择异常类型，机械或者电气', '机械'],
  ]) {
    await submit.click()
    await expect(said(page)).toHaveText(message)
    await leak.getByRole('radio', { name: next }).click()
  }
  await submit.click()
  await expect(said(page)).toHaveText('请填写异常内容')
  await leak.getByPlaceholder('请填写异常情况').fill('接头漏油 & 油温 +20%')
  await submit.click()
  await expect(said(page)).toHaveText('请拍照')
  const photo = await takePhoto(page)

  // The order is filed once, however often its item has to be sent.
  house.fault('WB_check_addResult', { refuse: '服务器忙', times: 1 })
  await submit.click()
  await expect(said(page)).toHaveText('服务器忙')
  await expect(leak.getByRole('radio', { name: '正常' })).toBeDisabled()
  await submit.click()
  await expect(said(page)).toHaveText('点检成功,开始下一个部位！')
  expect(house.calls('WB_check_saveRepair').map(({ data }) => data)).toEqual([
    {
      repairImgStr: photo,
      faultType: '1',
      repairEmployeeNo: '100002',
      repairEmployeeName: '张伟',
      repairDesc: '接头漏油 & 油温 +20%',
      machineId: 'B-001',
    },
  ])
  await expect(top(page).getByText('点检部位：操作台')).toBeVisible()
  await back(page)

  // The photo was the last visit's.
  await top(page).getByText('点检', { exact: true }).last().click()
  await top(page).getByText('B-001').click()
  await expect(top(page).getByText('当前点检3/4')).toBeVisible()
  const gauge = item(page, '压力表')
  await judge(gauge, '正常')
  await expect(said(page)).toHaveText('请拍照')
  expect(house.calls('WB_check_addResult')).toHaveLength(3)
  await takePhoto(page)
  await judge(gauge, '正常')

  const guard = item(page, '防护罩')
  await judge(guard, '异常')
  await describe(guard, '自行处理', '电器', '联锁开关松动')
  await guard.getByRole('button', { name: '提交' }).click()
  await expect(top(page).getByText('点检结束，请开始工作')).toBeVisible()

  const recordId = expect.stringMatching(/^\d+$/)
  const checkPicStr = photo
  const [exception] = house.calls('WB_check_addException')
  const exceptionId = (exception.reply as { object: string }).object
  expect(exception.data).toMatchObject({ machineId: 'B-001', processMode: '1', exceptionType: '1', remark: '' })
  expect(house.calls('WB_check_addResult').map(({ data }) => data)).toEqual([
    { recordId, equipmentStatus: '1', checkConfigId: '601', first: '1' },
    { recordId, equipmentStatus: '3', checkConfigId: '602', checkPicStr },
    { recordId, equipmentStatus: '3', checkConfigId: '602', checkPicStr },
    { recordId, equipmentStatus: '1', checkConfigId: '603', checkPicStr },
    { recordId, equipmentStatus: '2', checkConfigId: '604', checkPicStr, exceptionId },
  ])
  expect(house.calls('WB_check_checkComplete').map(({ data }) => data)).toEqual([{ checkStatus: '3', id: recordId }])

  // What was found waits where it belongs.
  await back(page)
  await top(page).getByText('异常', { exact: true }).click()
  await top(page).getByText('联锁开关松动').click()
  house.fault('WB_excep_update', { lose: true, times: 1 })
  await top(page).getByRole('button', { name: '处理完成' }).click()
  await expect(said(page)).toHaveText('网络连接失败')
  await top(page).getByRole('button', { name: '处理完成' }).click()
  await expect(page.getByRole('alertdialog')).toHaveText('异常处理完成！确定')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(top(page).getByText('泵站接头渗油')).toBeVisible()
  await expect(top(page).getByText('联锁开关松动')).toBeHidden()
  await back(page)
  await back(page)
  await openButton(house, page, '报修', '列表')
  await expect(top(page).getByText('接头漏油 & 油温 +20%')).toBeVisible()
})

test('nothing is sent while its photo is being read', async ({ house, page, phone }) => {
  await phone(() => ({ images: { toDataUrl: () => new Promise(() => {}) } }))
  await house.login(page)
  await house.open(page, '/pages/business/service/equipment/check/check')
  await top(page).getByText('B-002').click()
  await judge(item(page, '防脱扣'), '正常')
  await choosePhoto(page)
  await judge(item(page, '无断丝'), '正常')
  await expect(said(page)).toHaveText('照片处理中，请稍候')
  expect(house.calls('WB_check_addResult')).toHaveLength(1)
})

test('a result whose answer got lost stays as the server has it, also when another item came between', async ({
  house,
  page,
}) => {
  await house.login(page, '100102')
  await house.open(page, '/pages/business/service/equipment/check/check')
  await top(page).getByText('A-001').click()
  house.fault('WB_check_addResult', { lose: true, times: 1 })
  await judge(item(page, '油位'), '正常')
  await expect(said(page)).toHaveText('网络连接失败')
  await judge(item(page, '空转'), '正常')
  await expect(top(page).getByText('当前点检2/6')).toBeVisible()
  await judge(item(page, '油位'), '正常')
  await expect(top(page).getByText('点检部位：导轨')).toBeVisible()
  expect(house.calls('WB_check_addResult')).toHaveLength(2)

  // What was judged otherwise in the meantime comes too late.
  const rail = item(page, '导轨面清洁')
  house.fault('WB_check_addResult', { lose: true, times: 1 })
  await judge(rail, '正常')
  await expect(said(page)).toHaveText('网络连接失败')
  await judge(rail, '异常')
  await describe(rail, '自行处理', '机械', '导轨有划伤')
  await takePhoto(page)
  await rail.getByRole('button', { name: '提交' }).click()
  await expect(said(page)).toHaveText('该项已点检')
  await expect(rail.getByRole('radio', { name: '正常' })).toBeChecked()
})

test('two people check one machine, each with what the other has left', async ({ house, page, phoneOf }) => {
  await house.login(page)
  await house.open(page, '/pages/business/service/equipment/check/check')
  await top(page).getByText('B-001').click()
  const leak = item(page, '不漏油')
  await judge(leak, '异常')
  await describe(leak, '自行处理', '机械', '接头渗油')
  const other = await phoneOf('100102')
  await house.open(other, '/pages/business/service/equipment/check/check')
  await top(other).getByRole('textbox', { name: '资产编号' }).fill('B-001')
  await top(other).getByRole('textbox', { name: '资产编号' }).press('Enter')
  await judge(item(other, '油位'), '正常')
  await expect(top(other).getByText('当前点检2/4')).toBeVisible()

  await judge(item(page, '油位'), '正常')
  await expect(said(page)).toHaveText('该项已点检')
  await expect(top(page).getByText('当前点检2/4')).toBeVisible()
  await expect(item(page, '油位').getByRole('radio', { name: '正常', exact: true })).toBeDisabled()
  await expect(leak.getByPlaceholder('请填写异常情况')).toHaveValue('接头渗油')
  // A result that waits for its photo says so.
  await judge(leak, '正常')
  await judge(item(page, '压力表'), '正常')
  await expect(item(page, '压力表').getByRole('radio', { name: '未提交' })).toBeChecked()
})

test('a check counts as ended when the server has closed it', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, '点检', '点检')
  await top(page).getByText('B-002').click()
  await judge(item(page, '防脱扣'), '正常')
  await takePhoto(page)
  const rope = item(page, '无断丝')
  await judge(rope, '异常')
  await describe(rope, '主任协助', '机械', '一处断丝')
  // It was taken, though the answer got lost: corrected, it isn't filed again, and its item is done.
  house.fault('WB_check_addException', { lose: true, times: 1 })
  await rope.getByRole('button', { name: '提交' }).click()
  await expect(said(page)).toHaveText('网络连接失败')
  await rope.getByPlaceholder('请填写异常情况').fill('两处断丝')
  await rope.getByRole('button', { name: '提交' }).click()
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  expect(house.calls('WB_check_addException')).toHaveLength(1)
  house.fault('WB_check_checkComplete', { refuse: '服务器忙', times: 1 })
  await judge(item(page, '上升限位'), '正常')
  await expect(top(page).getByText('点检记录还没有结束')).toBeVisible()
  house.fault('WB_check_checkComplete', { lose: true, times: 1 })
  await top(page).getByRole('button', { name: '重试' }).click()
  await expect(said(page)).toHaveText('网络连接失败')
  await top(page).getByRole('button', { name: '重试' }).click()
  await expect(top(page).getByText('点检结束，请开始工作')).toBeVisible()
  await back(page)
  await top(page).getByText('点检', { exact: true }).last().click()
  for (const [machine, answer] of [
    ['B-002', '设备已点检!'],
    ['A-003', '设备不需要点检!'],
  ]) {
    await top(page).getByRole('textbox', { name: '资产编号' }).fill(machine)
    await top(page).getByRole('textbox', { name: '资产编号' }).press('Enter')
    await expect(top(page).getByText(answer)).toBeVisible()
    await back(page)
    await top(page).getByText('点检', { exact: true }).last().click()
  }
  // Whoever found something sees it, also at a machine that somebody else keeps.
  await back(page)
  await top(page).getByText('异常', { exact: true }).click()
  await expect(top(page).getByText('一处断丝')).toBeVisible()
})

test('records are found by unit or by machine, and an unfinished one gets its reason', async ({
  house,
  page,
  phone,
}) => {
  await phone(() => ({ scanner: { scanCode: async () => 'B-003' } }))
  await house.login(page)
  await openButton(house, page, '点检', '列表')
  await top(page)
    .getByRole('button', { name: /^分厂：/ })
    .click()
  const factory = page.getByRole('option', { name: '机加工厂' })
  await factory.waitFor()
  house.fault('WB_check_selectfc', { status: 502, times: 1 })
  await factory.click()
  await expect(top(page).getByRole('button', { name: '工区：加载失败' })).toBeVisible()
  await choose(page, '工区', '铣工工区')
  await choose(page, '分厂', '液压分厂')
  await choose(page, '工区', '装配工区')
  await top(page).getByRole('button', { name: '查询' }).click()
  await expect(top(page).getByText('A-001 【车工工区】 普通车床').first()).toBeHidden()
  const asked = { employeeNo: '100002', pageNumber: '1', limit: '10' }
  const lastAsked = () => {
    const { dataSource, companyCode, ...sent } = house.calls('WB_check_getList').at(-1)!.data
    return { ...sent, company: [dataSource, companyCode].length }
  }
  await expect.poll(lastAsked).toEqual({ ...asked, factoryId: '10503', workId: '1050301', company: 2 })
  await top(page).getByRole('button', { name: '扫码' }).click()
  await expect(top(page).getByText('B-002 【装配工区】 桥式起重机').first()).toBeHidden()
  await expect.poll(lastAsked).toEqual({ ...asked, machineId: 'B-003', company: 2 })

  await top(page).getByText('未完成').first().click()
  await top(page).getByText('未点检原因').click()
  const reason = top(page).getByPlaceholder('请输入未点检原因')
  await reason.fill('停电 & 检修')
  house.fault('WB_check_checkComplete', { refuse: '服务器忙', times: 1 })
  await top(page).getByRole('button', { name: '提交' }).click()
  await expect(said(page)).toHaveText('服务器忙')
  await expect(reason).toHaveValue('停电 & 检修')
  await top(page).getByRole('button', { name: '提交' }).click()
  await expect(said(page)).toHaveText('已提交')
  await expect(top(page).getByText('停电 & 检修')).toBeVisible()
  expect(Object.keys(house.calls('WB_check_checkComplete').at(-1)!.data)).toEqual(['id', 'uncheckedReason'])
  // A tap too many takes no reason away.
  await back(page)
  await top(page).getByText('未完成').first().click()
  await top(page).getByText('未点检原因').click()
  await expect(reason).toHaveValue('停电 & 检修')
})

test('those in charge are reminded of exceptions and of missed checks', async ({ house, page }) => {
  await house.login(page, '105112')
  await house.tab(page, '业务').click()
  await house.open(page, '/pages/business/service/equipment/exception/excep-list')
  await top(page).getByText('【B-002】 桥式起重机').click()
  await top(page).getByText('钢丝绳有两处断丝').click()
  await top(page).getByRole('button', { name: '督办' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(top(page).getByText('B-002 【装配工区】 桥式起重机')).toBeVisible()
  expect(house.calls('WB_excep_getList1')[0].data).toMatchObject({ machineId: 'B-002', itemStatus: '0' })

  await house.open(page, '/pages/business/service/equipment/check/excep-check')
  await top(page).getByRole('tab', { name: '未点检' }).click()
  await top(page).getByText('B-101【电镀工区】镀铬生产线').click()
  await expect(said(page)).toHaveText('督办消息已发送')
  await top(page).getByText('B-102【电镀工区】备用整流电源').click()
  await expect(said(page)).toHaveText('此设备还没有人负责！')
  const [first, second] = house.calls('WB_excepCheck_getExcepList').map(({ data }) => data)
  expect([first, second]).toMatchObject([
    { machineId: '', checkStatus: '3' },
    { machineId: '', checkStatus: '1' },
  ])
})
