import type { Page } from '@playwright/test'
import { setDay } from '../fields'
import { expect, findLine, type House, said, test, top } from '../house'
import { button, openButton } from '../steps'

const menu = (house: House, page: Page, name: string) => openButton(house, page, '售后服务', name)

test('a case shows all that came of it, and the list is fresh when one comes back', async ({ house, page }) => {
  await house.login(page, '100143')
  await menu(house, page, '有效反馈(C级)')
  const cards = top(page).getByRole('article')
  await expect(cards.first()).toContainText('已反馈')
  const asked = house.calls('SHGL_getExceptionInfoList')
  expect(asked.map(({ data }) => data)).toMatchObject([{ problemLevel: 'A,B,C', audStatus: 'Y', isOldOrder: '0' }])
  house.fault('getBackFactoryTimeByEId', { status: 500, times: 1 })
  await cards.first().click()
  await button(page, '重新加载').click()
  for (const text of ['立柱2根', '同批次立柱全部复检', '现场检查同批次支架', '报修后1小时内', '100143-葛审核'])
    await expect(top(page)).toContainText(text)
  await expect(top(page).getByRole('button', { name: /^查看照片/ })).toHaveCount(1)
  const { transNo } = house.calls('SHGL_cylb_getDetailByTransNo')[0].data
  expect(transNo).toMatch(/^CD\d+$/)
  await page.goBack()
  await expect.poll(() => house.calls('SHGL_getExceptionInfoList').length).toBe(2)
  await top(page).getByRole('tab', { name: '旧单' }).click()
  await expect.poll(() => house.calls('SHGL_getExceptionInfoList').at(-1)!.data.isOldOrder).toBe('1')

  // An order that nobody has answered yet has no more to tell.
  await page.goBack()
  await menu(house, page, '反馈列表(全部)')
  await cards.first().click()
  await expect(top(page)).toContainText('提交详情')
  await expect(top(page)).not.toContainText('响应详情')
  await expect(top(page)).not.toContainText('返厂发运详情')

  // Some transfers have a "-" in their own number.
  await house.open(page, '/pages/business/service/shouHou/feedback/feedback-detail', { transNo: 'CD-7' })
  await expect.poll(() => house.calls('SHGL_cylb_getDetailByTransNo').at(-1)!.data.transNo).toBe('CD-7')
})

test('what of a case never came for want of a line isn’t shown as none, and comes with it', async ({ house, page }) => {
  await house.login(page, '100143')
  await menu(house, page, '有效反馈(C级)')
  const parts = ['SHGL_queryAttachment', 'SHGL_cylb_queryInfoByTransNo'] as const
  for (const part of parts) house.fault(part, { drop: true })
  // Some cases have no times.
  house.fault('SHGL_cylb_getTimeNode', { reply: { returnCode: '0' } })
  await top(page).getByRole('article').first().click()
  await expect(top(page).getByText('加载失败')).toHaveCount(2)
  await expect(top(page)).not.toContainText('暂无')
  for (const part of parts) house.fault(part, {})
  await findLine(page)
  await expect(top(page).getByRole('button', { name: /^查看照片/ })).toHaveCount(1)
  await expect(top(page)).toContainText('现场检查同批次支架')
  await expect(button(page, '重新加载')).toBeHidden()
})

test('the figures of a period stand in a table and a pie; an empty period has none', async ({ house, page }) => {
  await house.login(page, '100143')
  await menu(house, page, '问题类型统计')
  await expect(top(page)).toContainText('立柱类')
  await expect(top(page).locator('svg text').filter({ hasText: '千斤顶类' })).toBeVisible()
  expect(house.calls('SHGL_wtlxtj_getData')[0].data).toMatchObject({ startTime: '', endTime: '' })
  house.fault('SHGL_wtlxtj_getData', { reply: { returnCode: '0', beans: [] }, times: 1 })
  await button(page, '起止时间').click()
  await button(page, '确认').click()
  await expect(top(page)).toContainText('暂无数据')
  await expect(top(page)).not.toContainText('异常反馈问题类型分析')
  expect(house.calls('SHGL_wtlxtj_getData')[1].data.startTime).toMatch(/^\d{4}-\d\d-01$/)
})

test('goods go back to the factory in two lots; the shipping side fills in its days and adds one', async ({
  house,
  page,
  phoneOf,
}) => {
  await house.login(page, '100141')
  await menu(house, page, '异常反馈')
  const record = top(page).getByRole('article').filter({ hasText: 'CD260310' })
  await record.getByRole('button', { name: '返厂' }).click()
  const lot = (who: Page, number: number) => top(who).getByRole('region', { name: `返厂发运${number}` })
  await setDay(lot(page, 1), '返厂时间', '2027-01-04')
  await lot(page, 1).getByRole('textbox', { name: '返厂信息' }).fill('立柱2根')
  await button(page, '添加返厂信息').click()
  await button(page, '提交').click()
  await expect(said(page)).toHaveText('请选择返厂时间')
  expect(house.calls('SHGL_fcxx_submit')).toEqual([])
  await setDay(lot(page, 2), '返厂时间', '2027-01-05')
  house.fault('SHGL_fcxx_submit', { refuse: '数据库忙', times: 1 })
  await button(page, '提交').click()
  await expect(said(page)).toHaveText('数据库忙')
  // The server has both lots, though its answer is lost; what is corrected then doesn't make two more.
  house.fault('SHGL_fcxx_submit', { lose: true, times: 1 })
  await button(page, '提交').click()
  await expect(said(page)).toHaveText('网络连接失败')
  await lot(page, 1).getByRole('textbox', { name: '返厂信息' }).fill('立柱3根')
  await button(page, '提交').dblclick()
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  expect(house.calls('SHGL_fcxx_submit')).toHaveLength(2)
  const { eId, warrantyBillId, itemS } = house.calls('SHGL_fcxx_submit').at(-1)!.data
  expect(itemS).toMatchObject([
    { id: '', backTime: '2027-01-04', backDescription: '立柱2根', stateInsert: 'FC' },
    { id: '' },
  ])

  const shipper = await phoneOf('100144')
  await house.open(shipper, '/pages/business/service/shouHou/fcfy/addFyInfo', { wid: warrantyBillId, eid: eId })
  await lot(shipper, 1).getByLabel('发运信息').fill('立柱已修复')
  await button(shipper, '添加发运信息').click()
  const panel = top(shipper).getByRole('dialog', { name: '添加发运信息' })
  await panel.getByRole('button', { name: '提交' }).click()
  await expect(said(shipper)).toHaveText('请选择到厂时间')
  await setDay(panel, '到厂时间', '2027-01-08')
  house.fault('SHGL_fcxx_submit', { delay: 400, times: 1 })
  await panel.getByRole('button', { name: '提交' }).dblclick()
  await expect(lot(shipper, 3)).toContainText('2027-01-08')
  await expect(lot(shipper, 1).getByLabel('发运信息')).toHaveValue('立柱已修复')
  await expect(panel).toBeHidden()

  // Its answer was lost, and another one is deleted before the next try: it is added once all the same.
  await button(shipper, '添加发运信息').click()
  await setDay(panel, '到厂时间', '2027-01-09')
  house.fault('SHGL_fcxx_submit', { lose: true, times: 1 })
  await panel.getByRole('button', { name: '提交' }).click()
  await expect(said(shipper)).toHaveText('网络连接失败')
  await panel.getByRole('button', { name: '关闭' }).click()
  await button(shipper, '删除返厂发运3').click()
  await button(shipper, '确定').click()
  await expect(said(shipper)).toHaveText('删除成功')
  await button(shipper, '添加发运信息').click()
  await panel.getByRole('button', { name: '提交' }).click()
  await expect(lot(shipper, 3)).toContainText('2027-01-09')
  await expect(panel).toBeHidden()
  await button(shipper, '提交').click()
  await button(shipper, '确定').click()

  await house.open(shipper, '/pages/business/service/shouHou/fcfy/fcfyDetail', { id: eId })
  await expect(lot(shipper, 1).getByLabel('发运信息')).toHaveValue('立柱已修复')
  await expect(lot(shipper, 3)).toContainText('2027-01-09')
  await expect(lot(shipper, 4)).toHaveCount(0)
})
