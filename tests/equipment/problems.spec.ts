import type { Page } from '@playwright/test'
import { setDay } from '../fields'
import { expect, said, test, top } from '../house'
import { card, tap } from '../steps'
import { choosePhoto, openButton, takePhoto, tapTwice } from './steps'

/** Stored ones are shown as JPEG. */
const newPhoto = (page: Page) => top(page).locator('img[src^="data:image/png"]')
const offered = (page: Page) => top(page).locator('.btns.bottom button')

test('a problem goes from its reporter to its handler and back until it is solved', async ({
  house,
  page,
  phone,
  phoneOf,
}) => {
  await phone(() => ({ scanner: { scanCode: async () => 'A-001' } }))
  await house.login(page)
  await openButton(house, page, '巡检(管理)', '巡检')
  await tap(page, '点击查询')
  await expect(page.getByRole('alertdialog')).toContainText('请输入设备资产号')
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  const number = top(page).getByRole('textbox', { name: '资产编号' })
  await tap(page, '扫码')
  await expect(number).toHaveValue('A-001')
  expect(house.calls('getInfoByMachine')).toEqual([])
  await tap(page, '点击查询')
  const text = top(page).getByPlaceholder('请输入反馈内容')
  await tap(page, '提交')
  await expect(said(page)).toHaveText('请选择类型')
  await top(page).getByRole('radio', { name: '异常' }).check()
  await tap(page, '提交')
  await expect(said(page)).toHaveText('请拍照')
  const photo = await takePhoto(page)
  await tap(page, '提交')
  await expect(said(page)).toHaveText('请输入整改日期')
  const year = new Date().getFullYear() + 1
  await setDay(page, '整改日期', `${year}-03-05`)
  await tap(page, '提交')
  await expect(said(page)).toHaveText('请输入问题描述')
  await text.fill('漏油 & 温度 +20%')
  await number.fill('X-9')
  await tap(page, '提交')
  await expect(said(page)).toHaveText('设备工区不存在，请重新输入设备Id查询!')
  await number.fill('A-002')
  // The answer gets lost: the problem is filed once all the same.
  house.fault('insertProductInspection', { lose: true, times: 1 })
  await tap(page, '继续查询')
  await expect(said(page)).toHaveText('网络连接失败')
  await tap(page, '继续查询')
  await expect(said(page)).toHaveText('问题提交成功')
  await expect(text).toBeHidden()

  // The next machine: what was entered is still there.
  await number.fill('A-001')
  await tap(page, '点击查询')
  await expect(text).toHaveValue('漏油 & 温度 +20%')
  await tapTwice(house, page, '提交', 'insertProductInspection')
  await expect(top(page)).toHaveAttribute('data-route', /xj_gl$/)
  const filed = house.calls('insertProductInspection').map(({ data }) => data)
  expect(filed.map(({ machineId }) => machineId)).toEqual(['A-002', 'A-001'])
  expect(filed[1]).toEqual({
    createEmployeeName: '张伟',
    createEmployeeNo: '100002',
    workDesc: '车工工区',
    machineId: 'A-001',
    checkConfigId: '',
    feedbackContent: '漏油 & 温度 +20%',
    feedbackType: '3',
    rectifiedLimit: `${year}-03-05`,
    feedbackPicStr: photo,
    employeeNo: '100002',
  })

  const handler = await phoneOf('100102')
  await openButton(house, handler, '巡检')
  await card(handler, '漏油 & 温度 +20%').click()
  await tap(handler, '提交')
  await expect(said(handler)).toHaveText('请上传图片！')
  await choosePhoto(handler)
  await expect(newPhoto(handler)).toBeVisible()
  await tap(handler, '提交')
  await expect(said(handler)).toHaveText('请填写处理内容！')
  await top(handler).getByRole('textbox', { name: '处理内容' }).fill('换了密封圈')
  house.fault('updateProductInspection', { refuse: '服务器忙', times: 1 })
  await tap(handler, '提交')
  await expect(said(handler)).toHaveText('服务器忙')
  await tapTwice(house, handler, '提交', 'updateProductInspection')
  await expect(top(handler)).toHaveAttribute('data-route', /xj_proList$/)
  await expect(top(handler).locator('article')).toHaveCount(0)

  await tap(page, '列表')
  await top(page).getByRole('tab', { name: '待确认' }).click()
  await card(page, '漏油 & 温度 +20%').click()
  await expect(top(page).getByText('换了密封圈')).toBeVisible()
  house.fault('updateProductInspection', { lose: true, times: 1 })
  await tap(page, '不合格')
  await expect(said(page)).toHaveText('网络连接失败')
  // It was taken, as the page shows by itself.
  await expect(top(page).getByRole('button', { name: '已完成' })).toHaveCount(0)
  await page.goBack()
  await expect(top(page)).toHaveAttribute('data-route', /xj_list$/)
  await expect(card(page, '漏油 & 温度 +20%')).toHaveCount(0)

  // A rejected answer needs another photo.
  await top(handler).getByRole('textbox', { name: '资产编号' }).fill('A-001')
  await tap(handler, '点击查询')
  await card(handler, '漏油 & 温度 +20%').click()
  await expect(top(handler).getByRole('textbox', { name: '处理内容' })).toHaveValue('换了密封圈')
  await expect(top(handler).getByRole('button', { name: '查看照片1' })).toHaveCount(2)
  await tap(handler, '提交')
  await expect(said(handler)).toHaveText('请上传图片！')
  await choosePhoto(handler)
  await expect(newPhoto(handler)).toBeVisible()
  await tap(handler, '提交')
  await expect(top(handler)).toHaveAttribute('data-route', /xj_proList$/)

  await top(page).getByRole('tab', { name: '待确认' }).click()
  await card(page, '漏油 & 温度 +20%').click()
  await tapTwice(house, page, '已完成', 'updateProductInspection')
  await expect(top(page)).toHaveAttribute('data-route', /xj_list$/)
  await top(page).getByRole('tab', { name: '已完成' }).click()
  await card(page, '漏油 & 温度 +20%').click()
  await expect(top(page).getByText('换了密封圈')).toBeVisible()
  await expect(offered(page)).toHaveCount(0)
  expect(house.calls('updateProductInspection').map(({ data }) => data.status)).toEqual(['4', '4', '3', '4', '5'])
})

test('an untouched problem is reminded, handed over or deleted by its reporter', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, '巡检(管理)', '列表')
  await expect(card(page, 'B-002')).toBeVisible()
  await expect(card(page, 'B-002').getByRole('button')).toHaveCount(0)
  await card(page, 'B-102').getByRole('button', { name: '督办' }).click()
  await expect(said(page)).toHaveText('此设备还没有人负责！')
  await card(page, 'B-102').getByRole('button', { name: '转单' }).click()
  await tap(page, '完成')
  await expect(said(page)).toHaveText('请选择移交的员工编号')
  await top(page).getByText('点击选择员工').click()
  await top(page).getByText('范维修').click()
  await tap(page, '确认')
  await tapTwice(house, page, '完成', 'productInspectionUpdateChange')
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await card(page, 'B-102').getByRole('button', { name: '督办' }).click()
  await expect(said(page)).toHaveText('督办消息已发送')
  expect(house.calls('productInspectionUpdateChange').map(({ data }) => data)).toEqual([
    { id: '5998', changeEmployeeNo: '105111', changeEmployeeName: '范维修', changeUserId: '100002' },
  ])
  await card(page, 'A-001').getByRole('button', { name: '删除' }).click()
  await tapTwice(house, page, '确定', 'deleteProductInspection')
  await expect(card(page, 'A-001')).toHaveCount(0)
  expect(house.calls('deleteProductInspection')).toHaveLength(1)
})
