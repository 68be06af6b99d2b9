import { choose, setDay } from '../fields'
import { expect, said, test, top } from '../house'
import { card, tap } from '../steps'
import { openButton, tapTwice } from './steps'

test('repairs are found by factory and work area, taken, delayed and withdrawn', async ({ house, page, phoneOf }) => {
  await house.login(page, '105106')
  await openButton(house, page, '数据查询', '报修查询')
  await expect(card(page, 'A-002')).toBeVisible()
  await tap(page, '筛选')
  await choose(page, '部门', '液压分厂')
  await choose(page, '工区', '装配工区')
  await tap(page, '查询')
  await expect(card(page, 'A-002')).toHaveCount(0)
  const { factoryId, workId } = house.calls('getBX_SER').at(-1)!.data
  expect([factoryId, workId]).toEqual(['10503', '1050301'])
  // Another try also finds out what the user may do.
  for (const part of ['getEmployee', 'get_repairById'] as const) house.fault(part, { status: 502, times: 1 })
  await card(page, '二号回路保压时压力下降').click()
  await tap(page, '重新加载')
  await tapTwice(house, page, '接单', 'updateRepair')
  await expect(said(page)).toHaveText('接单成功')
  await tap(page, '延期')
  await top(page).getByPlaceholder('请输入延期原因').fill('等密封圈')
  await tapTwice(house, page, '确定', 'updateRepair')
  await expect(said(page)).toHaveText('延期成功')
  expect(house.calls('updateRepair').map(({ data }) => data.delayReason)).toEqual([undefined, '等密封圈'])

  const reporter = await phoneOf('100109')
  await openButton(house, reporter, '数据查询', '报修查询')
  await card(reporter, '主轴启动后报警').click()
  await tapTwice(house, reporter, '撤销', 'delRepairRecord')
  await expect(top(reporter)).toHaveAttribute('data-route', /bx_cx$/)
  await expect(card(reporter, '主轴启动后报警')).toHaveCount(0)
  expect(house.calls('delRepairRecord')).toHaveLength(1)

  // Who still had it in their list learns that it is gone.
  const { id } = house.calls('delRepairRecord')[0].data
  await house.open(page, '/pages/business/service/WEIBAO/SHUJU_CX/bx_cxDetail', { id })
  await expect(top(page)).toContainText('该记录已不在列表中')
})

test('open problems and abnormal spot checks are reminded without being opened', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, '数据查询', '巡检查询')
  await card(page, 'A-001').getByRole('button', { name: '督办' }).click()
  await expect(said(page)).toHaveText('督办消息已发送')
  await expect(top(page)).toHaveAttribute('data-route', /xj_cx$/)
  await card(page, 'A-001').click()
  await expect(top(page).getByText('导轨护罩下积有铁屑')).toBeVisible()
  await expect(top(page).locator('.btns button')).toHaveCount(0)
  await page.goBack()
  await page.goBack()

  await tap(page, '点检查询')
  await card(page, 'B-002').first().getByRole('button', { name: '督办' }).click()
  await expect(said(page)).toHaveText('督办消息已发送')
  const { id } = house.calls('checkrecordmsgPush')[0].data
  await card(page, 'B-002').first().click()
  await expect(top(page)).toHaveAttribute('data-route', /check\/detail/)
  await expect(top(page).getByText('B-002').first()).toBeVisible()
  expect(house.calls('WB_check_getById').at(-1)!.data.id).toBe(id)
})

test('the ranking is that of a month', async ({ house, page }) => {
  await house.login(page)
  house.fault('inspectionTop', { status: 502, times: 1 })
  await openButton(house, page, '数据查询', '巡检排行')
  await tap(page, '重新加载')
  await expect(top(page).getByText('张伟')).toBeVisible()
  await tap(page, '筛选')
  const month = `${new Date().getFullYear() + 1}-01`
  await setDay(page, '巡检月', month)
  await tap(page, '查询')
  await expect(top(page).getByText('张伟')).toHaveCount(0)
  expect(house.calls('inspectionTop').map(({ data }) => data.createDate)).toEqual(['', '', `${month}-01`])
})

test('a machine is looked up in the archive with its faults', async ({ house, page, phone }) => {
  await phone(() => ({ scanner: { scanCode: async () => 'B-001' } }))
  await house.login(page)
  await openButton(house, page, '设备档案')
  await tap(page, '扫码')
  await expect(top(page).getByRole('textbox', { name: '资产编号' })).toHaveValue('B-001')
  expect(house.calls('getByMachineId')).toEqual([])
  await tap(page, '查询')
  await tap(page, '基本信息')
  await expect(top(page).getByText('YST-500')).toBeVisible()
  await expect(top(page).getByText('运行')).toBeVisible()
  await page.goBack()
  await tap(page, '故障信息')
  await top(page).getByText('何维修').click()
  await expect(top(page).getByRole('dialog')).toContainText('密封圈老化')
})
