import type { Page } from '@playwright/test'
import { formatDate, inDays } from '../../src/common/date'
import { setDay } from '../fields'
import { asked, expect, said, test, top } from '../house'
import { button, card, pressTwice, tap } from '../steps'

const vehicles = '/pages/business/service/dangqun/'
const today = formatDate(new Date())

/** Looks for a car in the search field. */
async function find(page: Page, text: string) {
  await top(page)
    .getByRole('button', { name: /^车牌号码：/ })
    .click()
  await top(page).getByRole('searchbox').fill(text)
}
const offer = (page: Page, name: string | RegExp) => top(page).getByRole('option', { name })

test('a new car is checked, seen by the office, and left out when it is exempt', async ({ house, page }) => {
  await house.login(page, '100123')
  await house.open(page, `${vehicles}carManage`)
  await tap(page, '新增')
  for (const [message, label, text] of [
    ['请填写车牌号', '车牌号', '晋A&1#%2'],
    ['请填写车辆类型', '车辆类型', '皮卡'],
  ]) {
    await tap(page, '确定')
    await expect(said(page)).toHaveText(message)
    await top(page).getByLabel(label, { exact: true }).fill(text)
  }
  await tap(page, '确定')
  await expect(said(page)).toHaveText('请选择是否检查')
  await top(page).getByRole('radio', { name: '是' }).check()
  house.fault('insertQozDqCarinfo', { refuse: '车牌号格式有误', times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toHaveText('车牌号格式有误')
  await expect(top(page).getByLabel('车辆类型')).toHaveValue('皮卡')
  house.fault('insertQozDqCarinfo', { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toHaveText('网络连接失败')
  // The server has it, and so the list has it.
  await expect(card(page, '晋A&1#%2')).toBeVisible()
  await pressTwice(page, '确定')
  await expect(top(page).getByRole('dialog')).toHaveCount(0)
  expect(
    house
      .calls('insertQozDqCarinfo')
      .slice(1)
      .map(({ data }) => data),
  ).toEqual([{ carNo: '晋A&1#%2', carType: '皮卡', isCheck: '是', createUser: '100123' }])
  // The ring is for those who move by keyboard, not for those who type.
  await tap(page, '新增')
  await top(page).getByLabel('车牌号').press('1')
  await page.goBack()
  await expect(button(page, '新增')).toBeFocused()
  await expect(button(page, '新增')).toHaveCSS('outline-style', 'none')

  await house.open(page, `${vehicles}carCheck`)
  house.fault('getCheckList', { status: 502, times: 1 })
  await tap(page, '新增')
  await find(page, '晋A&1')
  await offer(page, /晋A&1/).click()
  await setDay(page, '检查日期', today)
  await tap(page, '确定')
  await expect(said(page)).toHaveText('检查项没有加载出来，请重新加载')
  await page.goBack()
  await tap(page, '新增')
  await expect(top(page).getByText('灯光')).toBeVisible()
  await tap(page, '确定')
  await expect(said(page)).toHaveText('请从下拉列表中选择车辆')
  await find(page, '随车吊')
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  await top(page).getByRole('searchbox').fill('皮卡')
  await offer(page, '晋A&1#%2（皮卡）').click()
  await tap(page, '确定')
  await expect(said(page)).toHaveText('请填写检查日期')
  await setDay(page, '检查日期', today)
  const result = (item: string, name: string) =>
    top(page).getByRole('radiogroup', { name: item }).getByRole('radio', { name, exact: true })
  await result('灯光', '通过').check()
  house.fault('addCarCheck', { refuse: '系统维护', times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toHaveText('系统维护')
  await result('轮胎', '通过').check()
  house.fault('addCarCheck', { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toHaveText('网络连接失败')
  // The server has it: what is corrected now doesn't become a second check.
  await result('轮胎', '不通过').check()
  await pressTwice(page, '确定')
  const checked = card(page, '晋A&1#%2')
  await expect(checked).toContainText('窦车管🔵×2⚪×3')
  expect(house.calls('addCarCheck')).toHaveLength(2)
  expect(house.calls('addCarCheck')[1].data).toEqual({
    carNum: '晋A&1#%2',
    carType: '皮卡',
    checkDate: today,
    empNo: '100123',
    empName: '窦车管',
    details: 'L01*Y#T01*Y',
  })
  // It is changed as it was stored.
  await checked.click()
  await expect(result('轮胎', '通过')).toBeChecked()
  await result('轮胎', '不通过').check()
  await result('制动', '通过').check()
  await tap(page, '确定')
  await expect(checked).toContainText('🔵×2🟧×1⚪×2')
  expect(house.calls('editCarCheck').map(({ data }) => [data.id, data.details])).toEqual([
    ['1001', 'L01*Y#T01*N#B01*Y'],
  ])

  await house.open(page, `${vehicles}carCheckAll`)
  await expect(card(page, '晋A10086')).toContainText(`未检查 ${today.slice(5)}`)
  await card(page, '晋A10086').click()
  await checked.click()
  await expect(result('轮胎', '不通过')).toBeDisabled()
  await expect(top(page).getByRole('button', { name: '确定' })).toHaveCount(0)
  await page.goBack()
  await tap(page, '筛选')
  const yesterday = formatDate(inDays(-1))
  await setDay(page, '检查日期', yesterday)
  await top(page).locator('.btn', { hasText: '取消' }).click()
  await expect(card(page, '晋A26T18')).toContainText(`未检查 ${today.slice(5)}`)
  await tap(page, '筛选')
  await setDay(page, '检查日期', yesterday)
  await tap(page, '确定')
  await expect(card(page, '晋A10086')).toContainText('章司机')

  await house.open(page, `${vehicles}carManage`)
  await card(page, '晋A&1#%2').click()
  await expect(top(page).getByRole('textbox', { name: '车牌号' })).toHaveCount(0)
  await top(page).getByRole('radio', { name: '否' }).check()
  await tap(page, '确定')
  await expect(card(page, '晋A&1#%2')).toContainText('免')
  await card(page, '晋A&1#%2').click()
  await expect(top(page).getByRole('radio', { name: '否' })).toBeChecked()
  house.fault('deleteQozDqCarinfo', { refuse: '该车辆有出车记录', times: 1 })
  for (const kept of [true, false]) {
    await tap(page, '删除')
    await asked(page).getByRole('button').last().click()
    if (kept) await expect(said(page)).toHaveText('该车辆有出车记录')
  }
  await expect(card(page, '晋A&1#%2')).toHaveCount(0)
})

test('a trip with a car of nobody’s opens again whole; the older ones follow', async ({ house, page }) => {
  await house.login(page, '100124')
  await house.open(page, `${vehicles}carDispatch`)
  await expect(top(page).getByRole('article')).toHaveCount(10)
  await top(page).getByRole('article').last().scrollIntoViewIfNeeded()
  await page.mouse.wheel(0, 3000)
  await expect.poll(() => top(page).getByRole('article').count()).toBeGreaterThan(10)
  await tap(page, '新增')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('请选择记录日期')
  await setDay(page, '记录日期', today)
  await find(page, '随车吊')
  await expect(offer(page, '晋A7788挂（随车吊）')).toBeVisible()
  await top(page).getByRole('searchbox').fill('蒙B#7&7')
  await offer(page, /^蒙B#7&7/).click()
  const reason = '接人&送件 100%#2\n下午返回'
  for (const [label, text] of [
    ['出车事由', reason],
    ['出发地点', '东门'],
    ['到达地点', '澜栖矿'],
    ['行驶里程', '约12公里'],
  ])
    await top(page).getByLabel(label, { exact: true }).fill(text)
  await tap(page, '确定')
  await expect(said(page)).toHaveText('请选择出发时间')
  await setDay(page, '出发时间', `${today} 08:30`)
  await setDay(page, '到达时间', `${today} 10:05`)
  house.fault('addCarDispatchRecord', { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toHaveText('网络连接失败')
  // The trip is logged all the same; corrected it stays one.
  await top(page).getByLabel('行驶里程', { exact: true }).fill('0')
  await pressTwice(page, '确定')
  const trip = card(page, '蒙B#7&7')
  await expect(trip).toContainText('东门 ⇨ 澜栖矿')
  await expect(trip).toContainText('+12km')
  await expect(trip).toContainText(`${today.slice(5)} 08:30 ~ ${today.slice(5)} 10:05`)
  const sent = {
    driveDate: today,
    carNum: '蒙B#7&7',
    driveReason: reason,
    startTime: `${today} 08:30:00`,
    startAddress: '东门',
    endTime: `${today} 10:05:00`,
    endAddress: '澜栖矿',
    mileage: '12',
    empNo: '100124',
    empName: '章司机',
  }
  expect(house.calls('addCarDispatchRecord').map(({ data }) => data)).toEqual([sent])

  await trip.click()
  await expect(top(page).getByLabel('出车事由')).toHaveValue(reason)
  await top(page).getByLabel('行驶里程', { exact: true }).fill('0')
  await tap(page, '确定')
  await expect(trip).toContainText('+0km')
  // The list below still has the trip as it was: none is corrected from there.
  let answer = () => {}
  house.fault('getCarDispatchList', { delay: new Promise<void>(done => (answer = done)), status: 500, times: 1 })
  await page.goBack()
  await expect(trip).toContainText('+12km')
  await trip.click()
  await expect(said(page)).toHaveText('加载中，请稍候')
  answer()
  await expect(top(page).getByRole('button', { name: '重新加载' })).toBeVisible()
  await trip.click()
  await expect(trip).toContainText('+0km')
  const changed = { ...sent, id: '1001', mileage: '0' }
  expect(house.calls('editCarDispatchRecord').map(({ data }) => data)).toEqual([changed])
  await house.open(page, `${vehicles}carDispatchAll`)
  await expect(trip).toBeVisible()
  await expect(top(page).getByRole('article')).toHaveCount(2)
})
