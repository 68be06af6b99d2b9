import { asked, expect, findLine, said, test, top } from '../house'
import { tap } from '../steps'
import { line } from './steps'

const xianjin = '/pages/business/service/xianjin/'

test('a deposit paid in cash is given back as its own kind', async ({ house, page, phoneOf }) => {
  await house.login(page)
  await house.open(page, `${xianjin}sushe_yw/sushe_yw`)
  const cash = /原现金缴纳/
  await top(page).getByRole('button', { name: cash }).click()
  await expect(asked(page)).toContainText('未查询到现金押金信息')

  const resident = await phoneOf('100110')
  await house.open(resident, `${xianjin}sushe_yw/sushe_yw`)
  await top(resident).getByRole('button', { name: cash }).click()
  await expect(line(resident, '身份证号')).toHaveText(/^\d{6}\*{6}\d{6}$/)
  house.fault('insertSxyjAudit', { refuse: '请先办理退宿', times: 1 })
  for (const answer of ['请先办理退宿', '网络连接失败', '']) {
    if (answer === '网络连接失败') house.fault('insertSxyjAudit', { lose: true, times: 1 })
    await tap(resident, '确认')
    await expect(asked(resident)).toContainText('请确认银行卡号6222020502100110336')
    await asked(resident).getByRole('button').last().click()
    if (answer) await expect(said(resident)).toHaveText(answer)
  }
  await expect(asked(resident)).toContainText('退款申请已提交')
  expect(house.calls('insertSxyjAudit')).toHaveLength(2)
  const { data } = house.calls('insertSxyjAudit').at(-1)!
  expect(data).toMatchObject({ refundType: '4', refundAmount: '500', paymentId: '71', userCode: '100110' })
  expect(data.operation).toBeUndefined()
  await asked(resident).getByRole('button').last().click()
  await expect(top(resident).getByText('房租续交')).toBeVisible()
})

test('a deposit is given back to the colleague whose number stands there', async ({ house, page }) => {
  await house.login(page)
  await house.open(page, `${xianjin}susheYw_dt/susheYw_db`)
  await top(page)
    .getByRole('button', { name: /移动ERP缴纳/ })
    .click()
  const number = top(page).getByPlaceholder('输入员工号查找')
  const confirm = () => asked(page).getByRole('button').last().click()
  await tap(page, '确认')
  await expect(said(page)).toHaveText('请先输入员工号！')
  await number.fill('100109')
  await expect(line(page, '姓名')).toHaveText('陈车工 (档案号:100109)')
  await top(page).getByPlaceholder('请输入联系电话').fill('16800000109')
  await top(page).getByPlaceholder('请输入退宿原因').fill('搬家')
  await tap(page, '确认')
  await expect(said(page)).toHaveText('手机号码有误，请重填')
  await top(page).getByPlaceholder('请输入联系电话').fill('13800000109')

  // Refused for another number: the deposit shown before is no longer there to be paid out.
  await number.fill('100110')
  await expect(said(page)).toHaveText('没有可退款信息或已在审批中')
  await tap(page, '确认')
  await confirm()
  await expect(said(page)).toHaveText('参数缺失，请填写完整')
  expect(house.calls('insertBapuAppRefundHistory')).toEqual([])

  await number.fill('100109')
  await expect(line(page, '退款金额')).toHaveText('500')
  house.fault('insertBapuAppRefundHistory', { lose: true, times: 1 })
  await tap(page, '确认')
  await confirm()
  await expect(said(page)).toHaveText('网络连接失败')
  await tap(page, '确认')
  await confirm()
  await expect(asked(page)).toContainText('退款申请已提交')
  expect(house.calls('insertBapuAppRefundHistory').map(({ data }) => data)).toMatchObject([
    { refundType: '1', userCode: '100109', operation: '100109', orderNubmer: '6222020502100109336' },
  ])
})

test('the own deposit is given back; cash on behalf goes by its payment', async ({ house, page }) => {
  await house.login(page)
  await house.open(page, `${xianjin}sushe_yw/erp_yjtk`, { payType: 1 })
  await expect(line(page, '姓名')).toHaveText('张伟 (100002)')
  await top(page).getByPlaceholder('请填写联系电话').fill('16800000002')
  await top(page).getByPlaceholder('请填写退宿原因').fill('买房')
  await tap(page, '确认')
  await asked(page).getByRole('button').last().click()
  await expect(asked(page)).toContainText('退款申请已提交')
  await asked(page).getByRole('button').last().click()

  await house.open(page, `${xianjin}susheYw_dt/yxjtk_db`, { payType: 4 })
  house.fault('getByUserCode', { drop: true })
  await top(page).getByPlaceholder('输入员工号查找').fill('100110')
  await expect(said(page)).toHaveText('网络连接失败')
  house.fault('getByUserCode', {})
  await findLine(page)
  await expect(line(page, '来源')).toHaveText('历史押金')
  await tap(page, '确认')
  await asked(page).getByRole('button').last().click()
  await expect(asked(page)).toContainText('退款申请已提交')
  expect(house.calls('insertSxyjAudit')[0].data).toMatchObject({
    paymentId: 'X2100',
    operation: '100110',
    userCode: '100110',
    refundAmount: '500',
  })
})
