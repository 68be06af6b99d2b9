import type { Page } from '@playwright/test'
import { choose } from '../fields'
import { expect, type House, leaveAnyway, said, test, top } from '../house'
import { back, tap } from '../steps'
import { openButton, takePhoto } from './steps'

const director = '105112'
const maintainer = '105106'

const ok = (page: Page) => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
const offered = (page: Page) => top(page).locator('.btns.bottom button')
const tab = (page: Page, name: string) => top(page).getByRole('tab', { name }).click()

/** Whoever carries out repairs opens the order of a machine. */
async function openOrder(house: House, page: Page, employeeNo: string, machine: string, state = '待处理') {
  await house.login(page, employeeNo)
  await openButton(house, page, '维修')
  await tab(page, state)
  await top(page).getByText(machine).click()
  await expect(top(page).getByText('资产编号')).toBeVisible()
}

test('a fault is reported for the machine whose number stands in the box', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, '报修', '报修')
  const number = top(page).getByRole('textbox', { name: '资产编号' })
  await number.fill('X-9')
  await tap(page, '查询')
  await expect(said(page)).toHaveText('资产编号不存在，请重新输入!')
  await number.fill('B-001')
  await tap(page, '查询')
  await top(page).getByPlaceholder('请填写故障描述').fill('电机 & 泵\n都响')
  const photo = await takePhoto(page)
  await top(page).getByRole('radio', { name: '机械' }).check()
  await choose(page, '类型选择', '液压系统')
  await choose(page, '子类型选择', '油泵异响')
  // Another choice above empties what stood below.
  await choose(page, '类型选择', '传动系统')
  await tap(page, '提交')
  await expect(said(page)).toHaveText('请填写子类型')
  await choose(page, '子类型选择', '轴承磨损')
  await top(page).getByRole('radio', { name: '电器' }).check()
  await expect(top(page).getByRole('button', { name: '类型选择：请选择', exact: true })).toBeVisible()
  await choose(page, '类型选择', '动力系统')
  await choose(page, '子类型选择', '电机过热')

  await number.fill('B-0')
  await tap(page, '提交')
  await expect(said(page)).toHaveText('资产编号不存在，请重新输入!')
  expect(house.calls('WB_repair_submit')).toEqual([])
  await number.fill('B-003')
  await tap(page, '查询')
  await number.fill('B-002')
  // The answer gets lost: the order was taken all the same, and isn't filed again.
  house.fault('WB_repair_submit', { lose: true, times: 1 })
  await tap(page, '提交')
  await expect(said(page)).toHaveText('网络连接失败')
  await tap(page, '提交')
  await expect(page.getByRole('alertdialog')).toHaveText('添加成功确定')
  await ok(page)
  expect(house.calls('WB_repair_submit').map(({ data }) => data)).toEqual([
    {
      machineId: 'B-002',
      repairEmployeeNo: '100002',
      repairEmployeeName: '张伟',
      repairDesc: '电机 & 泵\n都响',
      faultType: '2',
      repairImgStr: photo,
      faultSubType: '501',
    },
  ])

  await tap(page, '列表')
  await top(page).getByText('【B-002】').click()
  await expect(offered(page)).toHaveText(['撤销'])
  await tap(page, '撤销')
  await ok(page)
  await expect(page.getByRole('alertdialog')).toContainText('撤销成功')
  await ok(page)
  await expect(top(page).getByText('【B-001】')).toBeVisible()
  await expect(top(page).getByText('【B-002】')).toBeHidden()
  // From the report to the end, not to now.
  await tab(page, '已完成')
  await expect(top(page).getByText('31.42小时')).toBeVisible()

  // Without an answer the page finds out by itself that the order is gone.
  await tab(page, '待处理')
  await top(page).getByText('【B-001】').click()
  house.fault('WB_repair_delete', { lose: true, times: 1 })
  await tap(page, '撤销')
  await ok(page)
  await expect(top(page)).toContainText('该记录已不在列表中')
})

test('a repair is taken, stopped, continued, delayed and completed', async ({ house, page }) => {
  await openOrder(house, page, maintainer, '【B-001】')
  await expect(offered(page)).toHaveText(['接单'])
  house.fault('WB_repair_update', { delay: 600, times: 1 })
  await top(page).getByRole('button', { name: '接单' }).dblclick()
  await expect(page.getByRole('alertdialog')).toContainText('接单成功')
  await ok(page)
  await expect(offered(page)).toHaveText(['延期', '暂停', '备件申购', '完成'])
  expect(house.calls('WB_repair_update').map(({ data }) => data)).toEqual([
    { id: '7000', repairStatus: '2', acceptEmployeeNo: maintainer, acceptEmployeeName: '何维修' },
  ])

  await tap(page, '暂停')
  await ok(page)
  await expect(offered(page)).toHaveText(['延期', '备件申购', '继续', '完成'])
  await tap(page, '继续')
  house.fault('WB_repair_last_stop', { reply: {}, times: 1 })
  await ok(page)
  await expect(offered(page)).toHaveText(['延期', '暂停', '备件申购', '完成'])
  await tap(page, '暂停记录')
  await expect(top(page).getByText(/:\d\d--.+\(0分钟\)/)).toBeVisible()
  await tap(page, '延期')
  await top(page).getByPlaceholder('请输入维修延期的原因').fill('等密封圈')
  await tap(page, '提交')
  await ok(page)
  await expect(offered(page)).toHaveText(['暂停', '备件申购', '完成'])

  // What was requested for the repair and collected is entered already.
  const parts = [
    { bjname: '密封圈', bjtype: 'O20', bjnumber: 4 },
    { bjname: '接头', bjtype: 'M16', bjnumber: 1 },
  ]
  house.fault('WxParamList', { reply: { bean: { states: 5 }, beans: parts } })
  await tap(page, '完成')
  await choose(page, '故障归类', '清扫润滑')
  await top(page).getByPlaceholder('请输入处理措施').fill('更换密封圈')
  await tap(page, '完成')
  await expect(said(page)).toHaveText('请输入原因分析！')
  await top(page).getByPlaceholder('请输入分析原因').fill('老化')
  await top(page).getByPlaceholder('请输入维修人员').fill('何维修、范维修')
  const names = top(page).getByPlaceholder('名称', { exact: true })
  await expect(names).toHaveValue('密封圈,接头')
  await names.fill('密封圈，垫片')
  house.fault('WB_repair_update', { refuse: '服务器忙', times: 1 })
  await tap(page, '完成')
  await expect(said(page)).toHaveText('服务器忙')
  await tap(page, '完成')
  await ok(page)
  expect(house.calls('WB_repair_update').at(-1)!.data).toEqual({
    id: '7000',
    repairStatus: '3',
    analysisType: '2',
    handleDesc: '更换密封圈',
    analysisReason: '老化',
    repairEmplys: '何维修、范维修',
    faultSubType: '',
    sparePartsLoss: '密封圈,垫片，O20,M16，4,1',
  })
  // Back on the list where he started, past the order itself.
  await expect(top(page)).toHaveAttribute('data-route', /weixiu_list/)
  await expect(top(page).getByText('【A-002】')).toBeVisible()
  await expect(top(page).getByText('【B-001】')).toBeHidden()
  await tab(page, '已完成')
  await top(page).getByText('二号回路保压时压力下降').click()
  await expect(top(page).getByText('清扫润滑')).toBeVisible()
  await expect(offered(page)).toHaveCount(0)
})

test('whoever has left while an order is taken hears of it, and finds it as it is then', async ({ house, page }) => {
  await openOrder(house, page, maintainer, '【B-001】')
  let answer = () => {}
  house.fault('WB_repair_update', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await tap(page, '接单')
  await leaveAnyway(page)
  await top(page).getByText('【B-001】').click()
  await expect(top(page)).toHaveAttribute('data-route', /repair\/detail/)
  answer()
  await expect(said(page)).toHaveText('详情：接单成功')
  await expect(offered(page)).toHaveText(['延期', '暂停', '备件申购', '完成'])
})

test('who comes second is refused, and sees what became of the order', async ({ house, page, phoneOf }) => {
  await openOrder(house, page, maintainer, '【B-001】')
  const other = await phoneOf(director)
  await openButton(house, other, '维修')
  await tab(other, '待处理')
  await top(other).getByText('【B-001】').click()
  await tap(other, '接单')
  await ok(other)
  await expect(offered(other).filter({ hasText: '接单' })).toHaveCount(0)

  await tap(page, '接单')
  await expect(said(page)).toHaveText('报修单已被接单')
  await expect(offered(page).filter({ hasText: '接单' })).toHaveCount(0)
  await back(page)
  await expect(top(page).getByText('【B-001】')).toBeHidden()
})

test('an order that somebody has taken meanwhile is not deleted', async ({ house, page, phoneOf }) => {
  await openOrder(house, page, director, '【B-001】')
  await back(page)
  const order = top(page).getByRole('article').filter({ hasText: '【A-002】' })
  await expect(order).toBeVisible()
  const other = await phoneOf(maintainer)
  await openOrder(house, other, maintainer, '【A-002】')
  await tap(other, '接单')
  await ok(other)
  await order.getByRole('button', { name: '删除' }).click()
  await ok(page)
  await expect(said(page)).toHaveText('报修单状态已变化')
  await expect(order).toHaveCount(0)

  await top(page).getByText('【B-001】').click()
  await expect(offered(page)).toHaveText(['撤销', '转单', '接单'])
  await back(other)
  await top(other).getByText('【B-001】').click()
  await tap(other, '接单')
  await ok(other)
  await tap(page, '撤销')
  await ok(page)
  await expect(said(page)).toHaveText('报修单状态已变化')
  await expect(offered(page)).toHaveText(['撤销', '暂停', '备件申购'])
  expect(house.calls('WB_repair_delete')).toHaveLength(0)
})

test('the director hands an order over, and lands on his list', async ({ house, page, phoneOf }) => {
  await openOrder(house, page, director, '【A-002】')
  await expect(offered(page)).toHaveText(['撤销', '转单', '接单'])
  await tap(page, '转单')
  await tap(page, '完成')
  await expect(said(page)).toHaveText('请选择移交的员工编号')
  await top(page).getByText('点击选择员工').click()
  await top(page).getByText('范维修').click()
  await tap(page, '确认')
  await tap(page, '完成')
  await ok(page)
  await expect(top(page)).toHaveAttribute('data-route', /weixiu_list/)
  await top(page).getByText('【A-002】').click()
  await expect(top(page).getByText('范维修')).toBeVisible()
  await expect(offered(page)).toHaveText(['撤销', '转单', '接单'])
  await back(page)
  // The answer to a reminder may be empty.
  house.fault('superviseRepairRecord', { reply: {}, times: 1 })
  await top(page).locator('article', { hasText: 'A-002' }).getByRole('button', { name: '督办' }).click()
  await ok(page)
  await expect(said(page)).toHaveText('督办消息已发送')

  // To somebody who has nothing to do with it, it is only readable.
  const other = await phoneOf('100002')
  await house.open(other, '/pages/business/service/equipment/repair/detail', { id: '6999' })
  await expect(top(other).getByText('范维修')).toBeVisible()
  await expect(offered(other)).toHaveCount(0)
})
