import { choose } from '../fields'
import { asked, expect, findLine, said, test, top } from '../house'
import { isAt, pressTwice, tap } from '../steps'
import { line, paymentApp } from './steps'

const xianjin = '/pages/business/service/xianjin/'

test('a pass is applied for, paid and given back; the payments are listed by kind', async ({ house, page, phone }) => {
  await paymentApp(page, house, phone)
  const close = () => asked(page).getByRole('button').last().click()
  await house.login(page)
  await house.open(page, `${xianjin}car_yw/carBusiness`)
  await tap(page, '车辆出入卡申请')
  await expect(top(page).getByPlaceholder('请输入车主姓名')).toHaveValue('张伟')
  await top(page).getByPlaceholder('请输入手机号').fill('13800000002')
  const plate = top(page).getByPlaceholder('请输入车牌号')
  await plate.pressSequentially('晋a 12b45cd')
  await expect(plate).toHaveValue('晋A12B45C')
  await tap(page, '提交')
  await expect(said(page)).toHaveText('请输入品牌或车型')
  await top(page).getByPlaceholder('请输入品牌/车型').fill('轿车')
  await choose(top(page), '颜色', '黑色')
  house.fault('subMit_crk', { lose: true, times: 1 })
  await tap(page, '提交')
  await expect(said(page)).toHaveText('网络连接失败')
  await pressTwice(page, '提交')
  await expect(asked(page)).toContainText('出入卡申请提交成功')
  await close()

  await tap(page, '车辆出入卡支付')
  await expect(top(page).getByText('地下停车场')).toBeVisible()
  await tap(page, '去支付')
  house.fault('getcrkfk', { status: 502, times: 1 })
  await page.goBack()
  await expect(top(page)).toContainText('内容可能不是最新的')
  await expect(top(page).getByText('地下停车场')).toBeVisible()
  await tap(page, '重新加载')
  await tap(page, '去支付')
  await expect(top(page).getByText('付款人: 张伟')).toBeVisible()
  await tap(page, '确认支付￥300')
  await expect(asked(page)).toContainText('支付成功')
  await close()
  // What was just paid is not offered again.
  await expect(top(page).getByRole('button', { name: '去支付' })).toBeHidden()
  house.fault('getcrkfk', { status: 502, times: 1 })
  await tap(page, '车辆出入卡支付')
  await expect(top(page)).toContainText('加载失败')
  await findLine(page)
  await expect(asked(page)).toContainText('没有可以支付的车辆出入卡信息')
  await close()
  await isAt(page, 'pages/business/service/xianjin/car_yw/carBusiness')
  const created = house.calls('subMit_crk')
  expect(created).toHaveLength(1)
  expect(created[0].data).toMatchObject({ payType: '6', carno: '晋A12B45C', color: '黑色', draweeNo: '100002' })
  expect(created[0].data.paymentMoney).toBeUndefined()

  await house.open(page, `${xianjin}zfcx/jfcx`)
  await expect(top(page).getByText('车辆出入卡', { exact: true })).toBeVisible()
  await tap(page, '筛选')
  await choose(top(page), '业务类型', '车辆出入卡')
  await expect(top(page).getByRole('columnheader', { name: '业务类型' })).toBeVisible()
  await tap(page, '搜索')
  await expect(top(page).getByRole('columnheader', { name: '车位类型' })).toBeVisible()
  await expect(top(page).locator('tbody tr')).toContainText(['地下停车场'])
  await tap(page, '筛选')
  await choose(top(page), '业务类型', '房租续交')
  await tap(page, '搜索')
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  await page.goBack()

  await tap(page, '车辆出入卡退卡')
  await expect(line(page, '退款金额')).toHaveText('300')
  await tap(page, '确认')
  await expect(said(page)).toHaveText('请完善银行信息')
  await top(page).getByPlaceholder('请输入开户市').fill('太原')
  house.fault('insertCrkRefundHistory', { lose: true, times: 1 })
  for (const [card, answer] of [
    ['6222020502100002336', '网络连接失败'],
    ['6222020502100002337', ''],
  ]) {
    await top(page).getByPlaceholder('请输入银行卡号').fill(card)
    await tap(page, '确认')
    await expect(asked(page)).toContainText(`请确认银行卡号:${card}`)
    await close()
    if (answer) await expect(said(page)).toHaveText(answer)
  }
  await expect(asked(page)).toContainText('申请成功')
  await close()
  // The money goes to the first card.
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  expect(house.calls('insertCrkRefundHistory')).toHaveLength(1)
  expect(house.calls('insertCrkRefundHistory').at(-1)!.data).toMatchObject({
    refundType: '3',
    refundAmount: '300',
    carNo: '晋A12B45C',
    depositBankType: '3',
    depositProvince: '山西省',
    depositCity: '太原',
    operation: '100002',
  })
})
