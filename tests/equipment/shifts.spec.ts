import type { Page } from '@playwright/test'
import { expect, said, test, top } from '../house'
import { pressTwice, tap } from '../steps'
import { openButton } from './steps'

const judge = (page: Page, state: string, verdict: string) =>
  top(page).getByRole('radiogroup', { name: state }).getByRole('radio', { name: verdict, exact: true }).check()
const verdict = (page: Page, state: string, name: string) =>
  top(page).getByRole('radiogroup', { name: state }).getByRole('radio', { name, exact: true })
const remark = (page: Page) => top(page).getByLabel('交班留言')
async function pick(page: Page, machine: string) {
  await top(page).getByLabel('资产编号').fill(machine)
  await tap(page, '查询')
}
async function allGood(page: Page) {
  for (const [state, name] of [
    ['设备状态', '完好'],
    ['清扫状态', '良好'],
    ['润滑状态', '良好'],
    ['故障状态', '无故障'],
  ])
    await judge(page, state, name)
}

test('a machine goes from one shift to the next with its states, reasons and message', async ({
  house,
  page,
  phone,
  phoneOf,
}) => {
  await phone(() => ({ scanner: { scanCode: async () => 'B-001' } }))
  await house.login(page)
  await openButton(house, page, '交接班', '交班')
  for (const [message, state, name] of [
    ['请选择设备状态', '设备状态', '完好'],
    ['请选择是否清扫', '清扫状态', '未清扫'],
    ['请选择是否润滑', '润滑状态', '良好'],
    ['请选择故障状态', '故障状态', '未修复'],
  ]) {
    await tap(page, '提交')
    await expect(said(page)).toHaveText(message)
    await judge(page, state, name)
  }
  await top(page).getByLabel('未清扫原因').fill('抢修')
  await judge(page, '清扫状态', '良好')
  await expect(top(page).getByLabel('未清扫原因')).toHaveCount(0)
  await top(page).getByLabel('故障未修复原因').fill('缺密封圈 & 垫片')
  await tap(page, '提交')
  await expect(said(page)).toHaveText('请输入交班内容')
  await remark(page).fill('夜班先换密封圈')
  await top(page).getByLabel('资产编号').fill('B-002')
  await tap(page, '提交')
  await expect(said(page)).toHaveText('资产号不能为空')
  await tap(page, '扫码')
  house.fault('JJB_JB', { reply: { code: 500, msg: '：系统维护' }, times: 1 })
  await tap(page, '提交')
  await expect(said(page)).toHaveText('交班失败：系统维护')
  house.fault('JJB_JB', { lose: true, times: 1 })
  await tap(page, '提交')
  await expect(said(page)).toHaveText('网络连接失败')
  await pressTwice(page, '提交')
  await expect(said(page)).toHaveText('交班成功')
  await expect(top(page)).toHaveAttribute('data-route', /equipment\/menu$/)
  const record = {
    machineId: 'B-001',
    equipmentStatus: '1',
    clearStatus: '1',
    lubricationStatus: '1',
    exceptionStatus: '1',
    eqmBadReason: '',
    clearBadReason: '抢修',
    lubBadReason: '',
    exceptionReason: '缺密封圈 & 垫片',
    remark: '夜班先换密封圈',
  }
  expect(house.calls('JJB_JB')).toHaveLength(2)
  expect(house.calls('JJB_JB')[1].data).toMatchObject({
    ...record,
    shiftStatus: '1',
    employeeNo: '100002',
    employeeName: '张伟',
  })

  const next = await phoneOf('105110')
  await openButton(house, next, '交接班', '接班')
  // What is typed while a hand-over is on its way doesn't give it to another machine.
  let answer = () => {}
  house.fault('JJB_CHAXUN', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await top(next).getByLabel('资产编号').fill('B-001')
  await next.keyboard.press('Enter')
  await expect(top(next).getByRole('status')).toBeVisible()
  await next.keyboard.type('2')
  await next.keyboard.press('Enter')
  answer()
  await expect(remark(next)).toHaveValue('夜班先换密封圈')
  await expect(top(next).getByLabel('资产编号')).toHaveValue('B-001')
  await expect(verdict(next, '故障状态', '未修复')).toBeChecked()
  await expect(top(next).getByLabel('故障未修复原因')).toHaveValue('缺密封圈 & 垫片')
  // Another machine's hand-over is forgotten, what was filled in by hand is not.
  await pick(next, 'B-002')
  await expect(said(next)).toHaveText('未找到交接班信息')
  await expect(remark(next)).toHaveValue('')
  await expect(verdict(next, '故障状态', '未修复')).not.toBeChecked()
  await remark(next).fill('无人交班')
  await pick(next, 'B-003')
  await expect(said(next)).toHaveText('未找到交接班信息')
  await expect(remark(next)).toHaveValue('无人交班')
  await pick(next, 'B-001')
  await expect(remark(next)).toHaveValue('夜班先换密封圈')
  await tap(next, '接班')
  await expect(said(next)).toHaveText('交班成功')
  expect(house.calls('JJB_JB').at(-1)!.data).toMatchObject({
    ...record,
    shiftStatus: '2',
    employeeNo: '105110',
    employeeName: '曹装配',
    onDutyId: '1001',
  })
})

test('a late take-over finds late hand-overs only', async ({ house, page }) => {
  await house.login(page)
  for (const [entry, text] of [
    ['交班', '准时交班'],
    ['交班补录', '补录交班'],
  ]) {
    await house.open(page, `/pages/business/service/jjb/${entry === '交班' ? 'offduty' : 'hand_offduty'}`)
    await pick(page, 'A-001')
    await allGood(page)
    await remark(page).fill(text)
    await tap(page, '提交')
    await expect(said(page)).toHaveText('交班成功')
    await expect(top(page)).not.toHaveAttribute('data-route', /jjb/)
  }
  await house.open(page, '/pages/business/service/jjb/hand_onduty')
  await pick(page, 'A-001')
  await expect(remark(page)).toHaveValue('补录交班')
  await tap(page, '接班')
  await expect(said(page)).toHaveText('交班成功')
  expect(house.calls('JJB_CHAXUN')[0].data).toMatchObject({ machineId: 'A-001', shiftStatus: '3' })
  expect(house.calls('JJB_JB').map(({ data }) => data.shiftStatus)).toEqual(['1', '3', '4'])
})

test('what became of one machine says nothing about the next one', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, '交接班', '交班')
  await pick(page, 'B-001')
  await allGood(page)
  await remark(page).fill('一切正常')
  house.fault('JJB_JB', { lose: true, times: 1 })
  await tap(page, '提交')
  await expect(said(page)).toHaveText('网络连接失败')
  await pick(page, 'B-002')
  await tap(page, '提交')
  await expect(said(page)).toHaveText('交班成功')
  expect(house.calls('JJB_JB').map(({ data }) => data.machineId)).toEqual(['B-001', 'B-002'])
})
