import type { Page } from '@playwright/test'
import { expect, said, test, top } from '../house'
import { tap } from '../steps'
import { openButton, picture, tapTwice } from './steps'

const item = (page: Page, text: string) => top(page).getByRole('button').filter({ hasText: text })
const search = async (page: Page, no: string) => {
  await top(page).getByRole('textbox', { name: '资产编号' }).fill(no)
  await tap(page, '查询')
}

/** Adds the one photo that a place of the form takes. */
async function addPhoto(page: Page, place: string) {
  const row = top(page).locator('.labelledRow').filter({ hasText: place })
  const chooser = page.waitForEvent('filechooser')
  await row.getByRole('button', { name: '添加照片' }).click()
  await (await chooser).setFiles([{ name: 'photo.png', mimeType: 'image/png', buffer: picture }])
  await expect(row.getByRole('button', { name: '查看照片1' })).toBeVisible()
  await expect(row.getByRole('button', { name: '添加照片' })).toHaveCount(0)
}

async function fillIn(page: Page, way: string, place = '保养图片') {
  await top(page).getByPlaceholder('请输入保养方式').fill(way)
  await top(page).getByPlaceholder('请输入保养参与人').fill('张伟')
  await addPhoto(page, place)
}

test('a periodic plan is started, worked through and finished', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, '保养', '定期保养')
  await expect(top(page).getByText('计划日期')).toBeVisible()
  // The offer was for this machine; another one's items aren't shown before it is started.
  await search(page, 'B-003')
  await expect(top(page).getByText('计划日期')).toBeVisible()
  await search(page, 'B-001')
  await expect(top(page).getByText('清洗吸油滤芯')).toHaveCount(0)
  await tapTwice(house, page, '申请保养', 'planGetmaintenance2')
  await expect(said(page)).toHaveText('请开始保养！')
  expect(house.calls('planGetmaintenance2').flatMap(({ data }) => data.id ?? [])).toEqual(['3000'])

  for (const text of ['清洗吸油滤芯', '化验液压油', '校验压力表']) {
    await expect(top(page).getByRole('button', { name: '完成保养' })).toHaveCount(0)
    await item(page, text).click()
    await expect(top(page).getByText('保养内容')).toBeVisible()
    await tap(page, '提交')
    await expect(said(page)).toHaveText('请输入保养方式')
    await fillIn(page, ` ${text} & 100% `)
    house.fault('maintResultInsertProductMaintResult', { lose: true, times: 1 })
    await tap(page, '提交')
    await expect(said(page)).toHaveText(/网络连接失败/)
    // The server has it; what is corrected now doesn't make another one.
    if (text === '化验液压油') await top(page).getByLabel('保养参与人').fill('张伟、李强')
    await tap(page, '提交')
    await expect(top(page)).toHaveAttribute('data-route', /period-list/)
    await expect(item(page, text)).toContainText('待确认')
  }
  house.fault('maintResultUpdatePlanEnd', { refuse: '服务器忙', times: 1 })
  await tap(page, '完成保养')
  await expect(said(page)).toHaveText('服务器忙')
  await tapTwice(house, page, '完成保养', 'maintResultUpdatePlanEnd')
  await expect(said(page)).toHaveText('请等待管理员正在确认！')
  await expect(top(page).getByRole('textbox', { name: '资产编号' })).toHaveValue('')
  // That nothing is left to do doesn't take the place of what was said.
  await expect(top(page)).toContainText('暂无数据')
  await expect(page.getByText('该设备没有保养计划')).toHaveCount(0)
  expect(house.calls('maintResultUpdatePlanEnd')).toHaveLength(2)
  expect(house.calls('maintResultInsertProductMaintResult')).toHaveLength(3)
  expect(house.calls('maintResultUpdateProductMaintResult')).toEqual([])
  expect(house.calls('maintResultInsertProductMaintResult')[0].data).toMatchObject({
    planId: '3000',
    maintenanceAlway: '清洗吸油滤芯 & 100%',
    participant: '张伟',
    employeeNo: '100002',
    status: '2',
  })
})

test('a failed item needs a new photo, and changes the same result', async ({ house, page }) => {
  await house.login(page, '100102')
  await openButton(house, page, '保养', '定期保养')
  // It is the last of twelve.
  const begun = { status: 1, maintenanceAlway: null, participant: null }
  house.fault('maintResultGetById', { reply: { returnCode: '0', object: begun }, times: 1 })
  await item(page, '第12号油嘴').click()
  await tap(page, '提交')
  await expect(said(page)).toHaveText('请输入保养方式')
  await page.goBack()
  await item(page, '第12号油嘴').click()
  await expect(top(page).getByText('油嘴没有擦净，照片看不清')).toBeVisible()
  await tap(page, '提交')
  await expect(said(page)).toHaveText('请拍摄图片')
  await tap(page, '删除照片1')
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await addPhoto(page, '保养图片')
  await tap(page, '提交')
  await expect(top(page).getByRole('button', { name: '完成保养' })).toBeVisible()
  const [changed] = house.calls('maintResultUpdateProductMaintResult')
  expect(changed.data).toMatchObject({ id: '4011', planId: '2998', status: '2' })
  expect(house.calls('maintResultInsertProductMaintResult')).toEqual([])
})

test('two machines are not finished at once', async ({ house, page }) => {
  await house.login(page, '100110')
  await openButton(house, page, '保养', '定期保养')
  await tap(page, '完成保养')
  await expect(said(page)).toHaveText('请搜索单个设备进行完成保养操作！')
  await search(page, 'A-102')
  await expect(top(page).getByText('A-101')).toHaveCount(0)
  await tap(page, '完成保养')
  await expect(said(page)).toHaveText('请等待管理员正在确认！')
  expect(house.calls('maintResultUpdatePlanEnd').map(({ data }) => data)).toEqual([
    { id: '2996', machineId: 'A-102', employeeNo: '100110' },
  ])
})

test('a planned plan moves on with its items', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, '保养', '计划保养')
  const card = (text: string) => top(page).locator('article').filter({ hasText: text })
  await expect(top(page).locator('article')).toHaveCount(2)
  expect(house.calls('planGetmaintenance2')).toHaveLength(1)
  await card('泵站').click()
  await fillIn(page, '换油')
  await tapTwice(house, page, '发起确认', 'maintResultInsertProductMaintResult')
  await expect(top(page)).toHaveAttribute('data-route', /precise-list/)
  await expect(said(page)).toHaveText('请等待管理员正在确认！')
  await top(page).getByRole('tab', { name: '保养中' }).click()
  await expect(card('泵站')).toContainText('待确认')
  await card('操作台').click()
  await fillIn(page, '校验')
  await tap(page, '发起确认')
  await top(page).getByRole('tab', { name: '待确认' }).click()
  await expect(top(page).locator('article')).toHaveCount(2)
  expect(house.calls('maintResultInsertProductMaintResult')).toHaveLength(2)
})

test('a plan that waits is offered beside another machine’s that is under way', async ({ house, page }) => {
  await house.login(page)
  const row = (planId: string, machineId: string, maintenanceStandard: string, completeProgress: number) => ({
    ...{ planId, machineId, maintenanceStandard, completeProgress },
    ...{ scheduleId: planId, position: '油箱', planDate: '2027-03-05 08:00:00', status: 1 },
  })
  const beans = [row('1', 'B-001', '清洗滤芯', 2), row('2', 'B-003', '换油', 1)]
  house.fault('planGetmaintenance2', { reply: { returnCode: '0', beans } })
  await house.open(page, '/pages/business/service/maintain/period-list')
  await expect(top(page)).toContainText('清洗滤芯')
  await expect(top(page)).not.toContainText('换油')
  await tap(page, '申请保养')
  await expect(top(page)).toContainText('换油')
  expect(house.calls('planGetmaintenance2').flatMap(({ data }) => data.id ?? [])).toEqual(['2'])

  // A colleague has started it meanwhile.
  house.fault('planGetmaintenance2', { reply: { returnCode: '0', beans: [row('2997', 'A-101', '换油', 1)] }, times: 1 })
  await search(page, 'A-101')
  await expect(top(page)).not.toContainText('换油')
  await tap(page, '申请保养')
  await expect(said(page)).toHaveText('保养计划已开始')
  await expect(top(page)).toContainText('测量主轴跳动')
})
