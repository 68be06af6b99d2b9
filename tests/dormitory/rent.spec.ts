import { choose } from '../fields'
import { asked, expect, said, test, top } from '../house'
import { pressTwice, tap } from '../steps'
import { line, paymentApp } from './steps'

const folder = '/pages/business/service/xianjin/sushe_yw/'

test('the own rent is paid for a month, also after the payment app refused', async ({ house, page, phone }) => {
  const orders = await paymentApp(page, house, phone, [6001])
  await house.login(page)
  await house.open(page, `${folder}sushe_yw`)
  await tap(page, '房租续交')
  await expect(line(page, '人员入住')).toHaveText('张伟 (档案号:D2601)')
  const end = await line(page, '续租到期').textContent()
  const asks = house.calls('getEmpInfo').length
  await tap(page, '去支付')
  await expect(top(page).getByText('付款人: 张伟')).toBeVisible()
  house.fault('insertBapuAppPaymentHistory', { refuse: '收费系统结账中', times: 1 })
  await tap(page, '确认支付￥150')
  await expect(said(page)).toHaveText('收费系统结账中')
  await top(page).getByRole('radio').check()
  await tap(page, '确认支付￥150')
  await expect(said(page)).toHaveText('支付失败：6001')
  house.fault('alipay', { delay: 500, times: 1 })
  await pressTwice(page, '确认支付￥150')
  await expect(asked(page)).toContainText('支付成功')

  const [, created, ...more] = house.calls('insertBapuAppPaymentHistory')
  expect(more).toEqual([])
  expect(created.data).toMatchObject({
    payType: '1',
    paymentType: '2',
    paymentMoney: '150',
    userCode: '100002',
    draweeNo: '100002',
    qty: '1',
    notes: '张伟',
    leasetermEnd: end,
  })
  const asked2 = house.calls('alipay')
  expect(asked2).toHaveLength(2)
  expect(orders).toEqual(asked2.map(({ reply }) => ['alipay', reply]))

  await asked(page).getByRole('button').last().click()
  await expect(line(page, '原租期到期')).toHaveText(end!)
  expect(house.calls('getEmpInfo')).toHaveLength(asks + 1)

  await house.open(page, '/pages/business/service/xianjin/zfcx/jfcx')
  await tap(page, '筛选')
  await choose(top(page), '业务类型', '房租续交')
  await tap(page, '搜索')
  const titles = '序号 员工 支付金额 支付类型 支付时间 付款人 房间号 床位号 租期开始时间 租期结束时间'
  await expect(top(page).getByRole('columnheader')).toHaveText(titles.split(' '))
  const { leasetermStart } = created.data
  const cells = ['1', '张伟 (100002)', '150', '支付宝', /^20/, '张伟(100002)', '3-302', '2', leasetermStart, end!]
  await expect(top(page).locator('tbody tr').locator('td, th')).toHaveText(cells)
})

test('without a tenancy on the screen nothing is paid', async ({ house, page }) => {
  await house.login(page)
  await house.open(page, `${folder}fzxj`, { payType: 1 })
  await expect(line(page, '房间号')).toHaveText('3-302')
  await tap(page, '去支付')
  await expect(top(page).getByText('请选择支付方式')).toBeVisible()
  house.fault('getEmpInfo', { reply: { returnCode: '0', bean: null } })
  await page.goBack()
  await expect(said(page)).toHaveText('请联系宿管人员录入信息')
  await expect(line(page, '房间号')).toHaveText('')
  await tap(page, '去支付')
  await expect(top(page)).toHaveAttribute('data-route', /fzxj$/)
})

test('what a broken line kept back can be loaded again', async ({ house, page }) => {
  await house.login(page)
  house.fault('getEmpInfo', { drop: true })
  await house.open(page, `${folder}fzxj`, { payType: 1 })
  await tap(page, '去支付')
  await expect(said(page)).toHaveText('入住信息没有加载出来')
  house.fault('getEmpInfo', {})
  await tap(page, '重新加载')
  await expect(line(page, '房间号')).toHaveText('3-302')

  // Nobody is named in place of a payer who isn't known.
  house.fault('getuserName', { status: 500, times: 1 })
  await house.open(page, `${folder}fzdj`, { payType: 1 })
  await top(page).getByPlaceholder('输入员工号查找').fill('100110')
  await expect(line(page, '房间号')).not.toHaveText('')
  await tap(page, '去支付')
  await expect(top(page).getByText('付款人:')).toHaveText('付款人:')
  await page.goBack()
  await expect(line(page, '付款人')).toHaveText('张伟 (100002)')
})

test('a creation whose answer was lost is not repeated', async ({ house, page, phone }) => {
  const orders = await paymentApp(page, house, phone)
  await house.login(page)
  await house.open(page, `${folder}fzxj`, { payType: 1 })
  await tap(page, '去支付')
  house.fault('insertBapuAppPaymentHistory', { lose: true, times: 1 })
  await tap(page, '确认支付￥150')
  await expect(said(page)).toHaveText('网络连接失败')
  await top(page).getByRole('radio').check()
  await tap(page, '确认支付￥150')
  await expect(asked(page)).toContainText('支付成功')
  expect(house.calls('insertBapuAppPaymentHistory')).toHaveLength(1)
  expect(orders).toMatchObject([['alipay', expect.stringContaining('out_trade_no=2700101')]])
  // It was paid another way, which leaves nothing unsaved.
  await asked(page).getByRole('button').last().click()
  await expect(top(page)).toHaveAttribute('data-route', /fzxj$/)
  await expect(page.getByText('没有保存')).toHaveCount(0)
})

test('who steps back while the bill is on its way pays that one later', async ({ house, page, phone }) => {
  const orders = await paymentApp(page, house, phone)
  await house.login(page)
  await house.open(page, `${folder}fzxj`, { payType: 1 })
  await tap(page, '去支付')
  let answer = () => {}
  house.fault('insertBapuAppPaymentHistory', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await tap(page, '确认支付￥150')
  await page.goBack()
  await expect(said(page)).toHaveText('正在提交，请稍候')
  answer()
  await expect(top(page)).toHaveAttribute('data-route', /fzxj$/)
  await tap(page, '去支付')
  await tap(page, '确认支付￥150')
  await expect(asked(page)).toContainText('支付成功')
  expect(house.calls('insertBapuAppPaymentHistory')).toHaveLength(1)
  expect(orders).toHaveLength(1)
})

test('a month is paid with one bill, also while the ERP hasn’t heard of the payment yet', async ({
  house,
  page,
  phone,
}) => {
  await phone(() => ({ payment: { channels: async () => [], pay: async () => {} } }))
  await house.login(page)
  await house.open(page, `${folder}fzxj`, { payType: 1 })
  for (const time of [1, 2]) {
    await tap(page, '去支付')
    await tap(page, '确认支付￥150')
    await expect(asked(page)).toContainText('支付成功')
    await asked(page).getByRole('button').last().click()
    await expect(line(page, '房间号')).toHaveText('3-302')
    expect(house.calls('wxpay')).toHaveLength(time)
  }
  expect(house.calls('insertBapuAppPaymentHistory')).toHaveLength(1)

  // A broken line makes out no other one.
  house.fault('wxpay', { drop: true })
  await tap(page, '去支付')
  await tap(page, '确认支付￥150')
  await expect(said(page)).toHaveText('获取订单信息失败！')
  house.fault('wxpay', {})
  await page.goBack()

  // One that the ERP refuses is of no more use after this visit.
  house.fault('wxpay', { status: 500, times: 1 })
  for (const made of [1, 2]) {
    await tap(page, '去支付')
    await tap(page, '确认支付￥150')
    if (made === 2) await expect(asked(page)).toContainText('支付成功')
    else await expect(said(page)).toHaveText('获取订单信息失败！')
    expect(house.calls('insertBapuAppPaymentHistory')).toHaveLength(made)
    if (made === 1) await page.goBack()
  }
})

test('a refused creation tells why; the bill that came with it is paid next', async ({ house, page, phone }) => {
  const orders = await paymentApp(page, house, phone)
  await house.login(page)
  await house.open(page, `${folder}fzxj`, { payType: 1 })
  await tap(page, '去支付')
  house.fault('insertBapuAppPaymentHistory', {
    reply: { returnCode: '1', returnMessage: '存在未支付单据', bean: { billNo: '88' } },
  })
  house.fault('alipay', { reply: 'order=88' })
  await top(page).getByRole('radio').check()
  await tap(page, '确认支付￥150')
  await expect(said(page)).toHaveText('存在未支付单据')
  expect(orders).toEqual([])
  await tap(page, '确认支付￥150')
  await expect(asked(page)).toContainText('支付成功')
  expect(house.calls('insertBapuAppPaymentHistory')).toHaveLength(1)
  expect(house.calls('alipay').map(({ data }) => data.billNo)).toEqual(['88'])
  expect(orders).toEqual([['alipay', 'order=88']])
})

test('rent is paid for the one whose number stands there', async ({ house, page, phone }) => {
  const orders = await paymentApp(page, house, phone)
  await house.login(page)
  await house.open(page, `${folder}fzdj`, { payType: 1 })
  const number = top(page).getByPlaceholder('输入员工号查找')
  await expect(line(page, '付款人')).toHaveText('张伟 (100002)')

  let late = () => {}
  house.fault('getEmpInfo', { delay: new Promise<void>(done => (late = done)), times: 1 })
  await number.pressSequentially('100109', { delay: 30 })
  await expect.poll(() => house.calls('getEmpInfo').map(({ data }) => data.userCode)).toEqual(['100109'])
  await tap(page, '去支付')
  await expect(said(page)).toHaveText('填写入住人')
  await number.fill('100110')
  await expect(line(page, '入住人')).toHaveText('韩* (档案号:D2603)')
  late()
  await page.waitForTimeout(200)
  await expect(line(page, '入住人')).toHaveText('韩* (档案号:D2603)')

  await number.fill('10011')
  await tap(page, '去支付')
  await expect(top(page)).toHaveAttribute('data-route', /fzdj$/)
  await number.fill('100110')
  await expect(line(page, '床位号')).toHaveText('2')
  await tap(page, '去支付')
  await expect(top(page).getByText('付款人: 张伟')).toBeVisible()
  await tap(page, '确认支付￥120')
  await asked(page).getByRole('button').last().click()
  expect(house.calls('insertBapuAppPaymentHistory').at(-1)!.data).toMatchObject({
    userCode: '100110',
    userName: '韩铣工',
    draweeNo: '100002',
    draweeName: '张伟',
    paymentType: '1',
    notes: '房租代缴',
  })
  expect(orders).toEqual([['wxpay', house.calls('wxpay').at(-1)!.reply]])
  await expect(number).toHaveValue('')
})
