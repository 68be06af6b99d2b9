import type { Page } from '@playwright/test'
import { expect, said, test, top } from '../house'
import { tap } from '../steps'
import { openButton, tapTwice } from './steps'

async function find(page: Page, box: number, machineId: string) {
  await top(page).getByRole('textbox', { name: '资产编号' }).nth(box).fill(machineId)
  await top(page).getByRole('button', { name: '查询', exact: true }).nth(box).click()
}
const plan = (page: Page, machineId: string) => top(page).getByRole('button', { name: new RegExp(`^${machineId} 【`) })

test('two plans of a work area change places when the supervisor agrees', async ({ house, page }) => {
  await house.login(page, '105107')
  await openButton(house, page, '保养(主任)', '调整申请')
  await find(page, 0, 'B-002')
  await expect(said(page)).toHaveText('该设备没有可调整的计划')
  await find(page, 0, 'B-001')
  await expect(plan(page, 'B-001')).toContainText('未保养')
  await find(page, 1, 'B-102')
  await expect(plan(page, 'B-102')).toBeVisible()
  await tap(page, '确认申请')
  await expect(said(page)).toHaveText('请填写申请理由！')
  await top(page).getByPlaceholder('请输入申请理由').fill('月底 & 停机+检修')
  await tap(page, '确认申请')
  await expect(said(page)).toHaveText('请选择同一个工区的设备')
  expect(house.calls('applyInsertPlanExchange')).toHaveLength(0)

  await find(page, 1, 'B-003')
  await expect(plan(page, 'B-003')).toBeVisible()
  const [, date] = (await plan(page, 'B-003').innerText()).split('计划日期:')
  // The server takes it, but its answer is lost.
  house.fault('applyInsertPlanExchange', { lose: true, times: 1 })
  await tap(page, '确认申请')
  await expect(top(page).getByPlaceholder('请输入申请理由')).toHaveValue('月底 & 停机+检修')
  await tapTwice(house, page, '确认申请', 'applyInsertPlanExchange')
  await expect(top(page)).toHaveAttribute('data-route', /plan-m-a/)
  expect(house.calls('applyInsertPlanExchange').at(-1)!.data).toMatchObject({
    applyReason: '月底 & 停机+检修',
    machineId: 'B-001',
    beMachineId: 'B-003',
    employeeNo: '105107',
    btnCode: 'wxzr-by',
  })
  // Below lies a new form, which can't send it again.
  await page.goBack()
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '确认申请' })).toHaveCount(0)
  for (let steps = 0; steps < 2; steps++) await page.goBack()

  await top(page).getByRole('button', { name: '保养(设备主管)' }).click()
  await tap(page, '申请批准')
  house.fault('WB_check_getEmployee', { refuse: '没有员工信息' })
  await top(page).locator('article').click()
  await expect(said(page)).toHaveText('没有员工信息')
  await expect(top(page).getByRole('button', { name: '通过' })).toHaveCount(0)
  house.fault('WB_check_getEmployee', {})
  await tap(page, '重新加载')
  await expect(top(page).getByText('月底 & 停机+检修')).toBeVisible()
  await plan(page, 'B-003').click()
  await top(page).getByRole('button', { name: '保养项目：1 保养进度：未保养' }).click()
  await expect(top(page).getByText('清洗吸油滤芯')).toBeVisible()
  await page.goBack()
  await top(page).getByPlaceholder('请输入审批说明').fill('同意')
  house.fault('applyApprovalPass', { lose: true, times: 1 })
  await tap(page, '通过')
  await expect(said(page)).toHaveText('网络连接失败，请重新尝试一下')
  await tap(page, '通过')
  await expect(top(page).getByText('申请已同意！')).toBeVisible()
  await tap(page, '确定')
  await expect(top(page)).toHaveAttribute('data-route', /apply-list/)
  await expect(top(page).locator('article')).toHaveCount(0)
  const decisions = house.calls('applyApprovalPass')
  expect(decisions).toHaveLength(1)
  expect(decisions[0].data).toMatchObject({ flag: '1', employeeNo: '105107', btnCode: 'sbzg', fczgReason: '同意' })

  await page.goBack()
  await tap(page, '定期保养')
  await expect(top(page).locator('article').filter({ hasText: 'B-001' })).toContainText(date)
})

test('a refusal is sent once, however late its answer, and ends the matter', async ({ house, page }) => {
  await house.login(page, '105107')
  await openButton(house, page, '保养(主任)', '调整申请')
  await find(page, 0, 'B-001')
  await find(page, 1, 'B-003')
  await top(page).getByPlaceholder('请输入申请理由').fill('检修')
  await tap(page, '确认申请')
  await expect(top(page)).toHaveAttribute('data-route', /plan-m-a/)
  for (let steps = 0; steps < 3; steps++) await page.goBack()

  await top(page).getByRole('button', { name: '保养(设备主管)' }).click()
  await tap(page, '申请批准')
  // A plan that the server doesn't give keeps nobody from deciding.
  house.fault('planGetList', { refuse: '计划不存在', times: 1 })
  await top(page).locator('article').click()
  await expect(said(page)).toHaveText('计划不存在')
  await expect(top(page).getByRole('button', { name: '通过' })).toBeEnabled()
  await page.goBack()
  await top(page).locator('article').click()
  await expect(plan(page, 'B-003')).toBeVisible()
  house.fault('applyApprovalReject', { refuse: '服务器忙', times: 1 })
  house.fault('planGetList', { status: 502 })
  await tap(page, '拒绝')
  await expect(said(page)).toHaveText('服务器忙')
  await expect(top(page)).toContainText('内容可能不是最新的')
  for (const machineId of ['B-001', 'B-003']) await expect(plan(page, machineId)).toBeVisible()
  house.fault('planGetList', {})
  await tap(page, '重新加载')
  house.fault('applyApprovalReject', { delay: 500, times: 1 })
  await top(page).getByRole('button', { name: '拒绝' }).dblclick()
  await expect(top(page).getByText('申请已拒绝！')).toBeVisible()
  await tap(page, '确定')
  await expect(top(page).locator('article')).toHaveCount(0)
  expect(house.calls('applyApprovalReject').map(({ data }) => data.flag)).toEqual(['2', '2'])
})
