import { choose } from '../fields'
import { expect, passTwoMinutes, said, test, top, wake } from '../house'
import { button, pressTwice, tap } from '../steps'
import { line } from './steps'

const xianjin = '/pages/business/service/xianjin/'

test('a new resident is confirmed, gets a bed and is registered', async ({ house, page }) => {
  await house.login(page, '100121')
  await house.open(page, `${xianjin}xygRz_qr/xygRz_qr`)
  for (const name of ['喻学徒', '袁学徒']) {
    await expect(top(page).getByText(name)).toBeVisible()
    await tap(page, '去确认')
    await expect(said(page)).toHaveText('请选择一行信息')
    await top(page).getByText(name).click()
    await tap(page, '去确认')
    await expect(line(page, '租金金额')).toHaveText('450')
    if (name === '喻学徒') {
      house.fault('qr_rz', { lose: true, times: 1 })
      await tap(page, '确认')
      await expect(said(page)).toHaveText('网络连接失败')
    }
    await pressTwice(page, '确认')
    await expect(top(page).getByText(name)).toBeHidden()
  }
  expect(house.calls('qr_rz')).toHaveLength(2)
  expect(house.calls('qr_rz')[0].data).toMatchObject({
    payType: '2',
    billNo: 'RZ26101',
    userCode: '100114',
    draweeName: '喻学徒',
    paymentMoney: '950',
    rentDays: '90',
  })

  await house.open(page, `${xianjin}xrz_dj/xrz_dj`)
  await top(page).getByText('喻学徒').click()
  house.fault('getCheckInById', { refuse: '查询超时', times: 1 })
  await tap(page, '去确认')
  await expect(top(page)).toContainText('查询超时')
  await tap(page, '确认')
  await expect(said(page)).toHaveText('记录没有加载出来')
  await expect(line(page, '性别')).toHaveText('')
  expect(house.calls('insertDormRegister')).toEqual([])
  await top(page)
    .getByRole('button', { name: /重新加载|重试/ })
    .click()
  await expect(line(page, '入住人员')).toHaveText('喻学徒')
  await tap(page, '确认')
  await expect(said(page)).toHaveText('请选择房间号和床位号')
  await choose(top(page), '房间号-床位号', '房间号:3-306/床位号:2')
  // What was said of it stays, though the beds don't come anew.
  house.fault('insertDormRegister', { refuse: '该床位正在维修', times: 1 })
  house.fault('rzdj_selectInfo', { refuse: '查询超时', times: 1 })
  await tap(page, '确认')
  await expect(top(page)).toContainText('内容可能不是最新的')
  await expect(said(page)).toHaveText('该床位正在维修')
  await tap(page, '重新加载')
  const before = house.calls('insertDormRegister').length
  house.fault('insertDormRegister', { lose: true, times: 1 })
  await tap(page, '确认')
  await expect(said(page)).toHaveText('网络连接失败')
  await pressTwice(page, '确认')
  await expect(top(page).getByText('袁学徒')).toBeVisible()
  expect(house.calls('insertDormRegister')).toHaveLength(before + 1)
  await expect(top(page).getByText('喻学徒')).toBeHidden()
  expect(house.calls('insertDormRegister').at(-1)!.data).toMatchObject({
    billNo: 'RZ26101',
    roomno: '3-306',
    bednumber: '2',
    sex: 'M',
    deposit: '500',
    beddingfee: '300',
    userid: '100114',
  })
  // The next one isn't registered under the last one's number.
  await tap(page, '去确认')
  await expect(said(page)).toHaveText('请选择一行信息')
})

test('nobody is confirmed twice, and no bed is given to two', async ({ house, page, phoneOf }) => {
  await house.login(page, '100121')
  const other = await phoneOf('100121')
  const open = async (phone: typeof page, name: string) => {
    await top(phone).getByText(name).click()
    await tap(phone, '去确认')
    await expect(top(phone)).toHaveAttribute('data-route', /_qr$/)
  }
  for (const phone of [page, other]) {
    await house.open(phone, `${xianjin}xygRz_qr/xygRz_qr`)
    await open(phone, '喻学徒')
  }
  await tap(page, '确认')
  await expect(top(page).getByText('喻学徒')).toBeHidden()
  await tap(other, '确认')
  await expect(said(other)).toHaveText('该申请已确认')
  await other.goBack()
  await expect(top(other).getByText('喻学徒')).toBeHidden()
  await open(other, '袁学徒')
  await tap(other, '确认')
  await expect(top(other).getByText('袁学徒')).toBeHidden()

  for (const [phone, name] of [
    [page, '喻学徒'],
    [other, '袁学徒'],
  ] as const) {
    await house.open(phone, `${xianjin}xrz_dj/xrz_dj`)
    await open(phone, name)
    await choose(top(phone), '房间号-床位号', '房间号:3-306/床位号:2')
  }
  await tap(page, '确认')
  await expect(top(page)).toHaveAttribute('data-route', /xrz_dj$/)
  await tap(other, '确认')
  await expect(said(other)).toHaveText('该床位已入住')
  await top(other).getByRole('button', { name: '房间号-床位号：请选择' }).click()
  await expect(other.getByRole('option')).toHaveCount(3)
})

test('the refund of a reissued card is chosen from a table', async ({ house, page }) => {
  await house.login(page, '100108')
  await house.open(page, `${xianjin}bktk_caiwu/bktk_caiwu`)
  await tap(page, '确认')
  await expect(said(page)).toHaveText('请选择一行信息')
  await top(page).getByText('王整改').click()
  // Whoever looked elsewhere for a while goes on with the same one.
  await passTwoMinutes(page)
  await wake(page)
  await expect.poll(() => house.calls('getUnCheckoutConfirm').length).toBe(2)
  await expect(button(page, '确认')).toBeEnabled()
  await tap(page, '确认')
  await expect(top(page)).toHaveAttribute('data-route', /bktk_caiwuDetail$/)
})
