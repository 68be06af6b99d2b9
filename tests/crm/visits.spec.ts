import type { Page } from '@playwright/test'
import { choose, setDay } from '../fields'
import { expect, type House, leaveAnyway, passTwoMinutes, said, test, top } from '../house'
import { addPhotos, cards, isAt, line, picture, tap, thumbnails } from '../steps'
import { business, enterCrm, pick, written } from './open'

const mine = { longitude: 109.728, latitude: 38.284 }
/** A branch whose name begins alike is found first. */
const customer = '云岭煤业集团有限责任公司'
const upload = '/crm/api/base-service/addAnnex'
const sentVisit = (house: House, operation = 'addVisit') => house.calls(`${business}${operation}`).at(-1)!.data
const field = (page: Page, label: string) =>
  top(page)
    .locator('.labelledRow')
    .filter({ hasText: `${label}：` })

const addVisitor = (page: Page) =>
  top(page)
    .getByRole('button', { name: /^新增出访人员/ })
    .click()

test('a check-in at a customer’s leads to one visit, and then to that', async ({ house, page }) => {
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation(mine)
  house.fault('getAddress', { status: 500, times: 1 })
  await house.login(page, '125104', { company: '供销公司' })
  await house.tab(page, '查询').click()
  await tap(page, 'CRM打卡')
  await expect(top(page).getByText('当日暂无打卡记录')).toBeVisible()
  const checkIn = () =>
    top(page)
      .getByRole('button', { name: /^打卡 \d\d/ })
      .click()
  const checkIns = '/crm/api/crm-service/addBatchCrmCheckIn'
  await checkIn()
  await expect(said(page)).toHaveText('定位失败')
  expect(house.calls(checkIns)).toEqual([])

  await expect(top(page).getByText('陕西省榆林市北川煤矿')).toBeVisible()
  house.fault(checkIns, { lose: true, times: 1 })
  await checkIn()
  await expect(said(page)).toContainText('请求失败')
  // The first one counts too: each tap has its own time.
  await page.waitForTimeout(1000)
  await checkIn()
  const bubbles = top(page).getByRole('button', { name: /拜访$/ })
  await expect(bubbles).toHaveCount(2)
  expect(house.calls(checkIns)).toHaveLength(2)
  const sent = written(house, 'addBatchCrmCheckIn') as { signDate: string; signTime: string; signX: number }
  expect(sent).toMatchObject({
    billId: '',
    empNo: '125104',
    empName: '魏销售',
    deptNo: '12502',
    deptAllname: '销售部',
    position: '销售员',
    signDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
    signX: expect.closeTo(109.733, 2),
    signY: expect.closeTo(38.285, 2),
    signLocationDetail: '陕西省榆林市北川煤矿',
    ip: '127.0.0.1',
    companyCode: '125',
  })
  await tap(page, '打卡记录')
  await top(page)
    .getByRole('button', { name: `${Number(sent.signDate.slice(8))}日 🚩×2`, exact: true })
    .click()
  await expect(top(page).getByRole('listitem').filter({ hasText: sent.signTime })).toContainText('陕西省榆林市北川煤矿')
  await tap(page, '上个月')
  await expect(top(page).getByRole('listitem')).toHaveText('当日暂无打卡记录')
  await tap(page, '关闭')

  const bubble = bubbles.filter({ hasText: sent.signTime })
  await bubble.click()
  await isAt(page, 'pages/crm/business/payVisit/payVisitAdd')
  await expect(field(page, '签到日期')).toContainText(`${sent.signDate} ${sent.signTime}`)
  await expect(field(page, '签到地点')).toContainText('陕西省榆林市北川煤矿')
  await expect(field(page, '经度')).toContainText(String(sent.signX))
  await pick(page, '终端客户', customer)
  await choose(page, '主要拜访人', /科长/)
  let answer = () => {}
  house.fault(`${business}addVisit`, { delay: new Promise<void>(done => (answer = done)) })
  await top(page).getByRole('button', { name: '确定' }).dblclick()
  await expect.poll(() => house.calls(`${business}addVisit`)).toHaveLength(1)
  // Back before the answer: the check-in comes anew with its visit.
  await leaveAnyway(page)
  answer()
  await expect(top(page).getByRole('button', { name: /已拜访$/ })).toHaveCount(1)
  await bubble.click()
  await isAt(page, 'pages/crm/business/payVisit/payVisitDetail')
  await expect(line(page, '客户名称')).toHaveText(customer)
  await expect(line(page, '签到地点')).toHaveText('陕西省榆林市北川煤矿')
  await expect(line(page, '负责销售部门')).toHaveText('销售部')
  expect(sentVisit(house).checkInId).toBeTruthy()
  expect(house.calls(`${business}addVisit`)).toHaveLength(1)
  await page.goBack()
  await expect(top(page).getByRole('button', { name: /已拜访$/ })).toHaveCount(1)

  // Two minutes later somebody may be at the next customer's.
  await page.context().setGeolocation({ longitude: 110.5, latitude: 38.9 })
  await passTwoMinutes(page)
  await checkIn()
  await expect(bubbles).toHaveCount(3)
  expect(written(house, 'addBatchCrmCheckIn')).toMatchObject({ signX: expect.closeTo(110.505, 2) })

  // A visit may lie open over midnight.
  await top(page)
    .getByRole('button', { name: /已拜访$/ })
    .click()
  await expect(line(page, '客户名称')).toHaveText(customer)
  const asked = page.waitForRequest(/findCrmCheckInAndVisitList/)
  await page.evaluate(() => {
    const { now } = Date
    Date.now = () => now() + 86_400_000
    document.dispatchEvent(new Event('visibilitychange'))
  })
  expect((await asked).postDataJSON()).toMatchObject({ signDate: sent.signDate })
  await expect(line(page, '客户名称')).toHaveText(customer)
})

test('a visit keeps its photos and who travelled for it, also when it is changed', async ({ house, page }) => {
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation(mine)
  await enterCrm(house, page)
  await tap(page, '拜访')
  await expect(cards(page)).not.toHaveCount(0)
  expect(house.calls(`${business}findVisitList`)[0].data).toMatchObject({
    deleteFlag: '0',
    employeeId: '125104',
    queryCode: '90',
    queryCriteria: '',
  })
  // A photo that is chosen at once waits for the id under which it is filed.
  let reserved = () => {}
  house.fault('/crm/api/base-service/getId', { delay: new Promise<void>(done => (reserved = done)), times: 1 })
  await tap(page, '新增')
  await expect(field(page, '签到地点')).toContainText('陕西省榆林市北川煤矿')
  await expect(field(page, '经度')).toContainText('109.728')
  await addPhotos(page, [picture(10)])
  await expect(top(page).getByRole('status', { name: '上传中' })).toBeVisible()
  expect(house.calls(upload)).toEqual([])
  reserved()
  await expect(top(page).getByRole('status', { name: '上传中' })).toHaveCount(0)
  house.fault(upload, { reply: { code: '000001', message: '空间不足' }, times: 1 })
  await addPhotos(page, [picture(80), picture(160)])
  await expect(said(page)).toHaveText('上传失败')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('第3张照片上传失败，请点击重试')
  await top(page).getByText('点击重试').click()
  await expect(top(page).getByText('点击重试')).toHaveCount(0)
  await expect(thumbnails(page)).toHaveCount(3)
  await expect(top(page).getByText('添加照片')).toHaveCount(0)
  // What is taken out again doesn't stay with the visit.
  await tap(page, '删除照片2')
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await expect(thumbnails(page)).toHaveCount(2)
  await addPhotos(page, [picture(120)])
  await expect(top(page).getByRole('status', { name: '上传中' })).toHaveCount(0)

  const visitors = field(page, '出访明细')
  await expect(visitors).toContainText('请填写出访人员信息')
  const travel = async (name: string, end?: string) => {
    await addVisitor(page)
    await pick(page, '出访人员', name)
    if (end) {
      await setDay(page, '出差开始日期', '2027-02-27')
      await setDay(page, '出差结束日期', end)
    }
    await top(page).getByLabel('出差地区').fill(`${name}&榆林`)
    // Pressed twice, Enter adds one.
    await Promise.all([page.keyboard.press('Enter'), page.keyboard.press('Enter')])
    await expect(top(page).locator('.sheet')).toHaveCount(0)
  }
  await travel('魏销售', '2027-03-02')
  await travel('俞销售')
  // A step back closes the sheet, and what was entered stays for the next look.
  await addVisitor(page)
  await top(page).getByLabel('出差地区').fill('神木')
  await page.goBack()
  await addVisitor(page)
  await expect(top(page).getByLabel('出差地区')).toHaveValue('神木')
  await top(page).locator('.sheet').getByRole('button', { name: '取消' }).click()
  await travel('任经理')
  await expect(visitors).toContainText('魏销售,俞销售,任经理')
  const sheet = top(page).locator('.sheet')
  await visitors.getByRole('button', { name: /^俞销售/ }).click()
  await sheet.getByRole('button', { name: '删除' }).click()
  await visitors.getByRole('button', { name: /^任经理/ }).click()
  await sheet.getByText('员工', { exact: true }).click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(sheet).toHaveCount(0)

  await tap(page, '确定')
  await expect(said(page)).toHaveText('请选择一个客户')
  await pick(page, '终端客户', customer)
  await tap(page, '确定')
  await expect(said(page)).toHaveText('请选择一个主要拜访人，若无请先维护')
  await choose(page, '主要拜访人', /科长/)
  await top(page).getByLabel('拜访结果').fill('100% & 下次#')
  // The visit is taken, its visitors are not: they can be sent again, and the visit stays one.
  house.fault(`${business}addBatchVisitPerson`, { reply: { code: '000001', message: '人员服务维护中' }, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toContainText('人员服务维护中')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('出访人员保存成功')
  await isAt(page, 'pages/crm/business/payVisit/payVisit')
  expect(house.calls(`${business}addVisit`)).toHaveLength(1)
  const visit = sentVisit(house)
  expect(visit).toMatchObject({
    customerId: 'C501',
    visitNo: expect.stringMatching(/^CRM-BF\d{12}$/),
    visitResult: '100% & 下次#',
    signX: 109.728,
    signY: 38.284,
    signLocation: '陕西省榆林市北川煤矿',
    crmDeptId: '12502',
    salesEmpId: '125104',
    createEmpName: '魏销售',
  })
  const uploads = house.calls(upload)
  expect(uploads.map(({ data }) => data.id)).toEqual(Array(5).fill(visit.reserveId))
  expect(new Set(uploads.map(({ files }) => files[0].name)).size).toBe(5)
  const [first, second, ...others] = house.calls(`${business}addBatchVisitPerson`).at(-1)!.data as any[]
  expect(others).toEqual([])
  expect(first).toMatchObject({ employeeName: '魏销售', leaderFlag: '1', visitDays: 3, visitArea: '魏销售&榆林' })
  expect(second).toMatchObject({ employeeName: '任经理', leaderFlag: '0', endDate: '', createEmpid: '125104' })

  house.fault(`${business}findVisitPersonList`, { reply: { code: '000001', message: '人员服务维护中' }, times: 1 })
  await cards(page).first().click()
  await tap(page, '重新加载')
  const photos = top(page)
    .getByRole('button', { name: /^查看照片/ })
    .locator('img')
  const loaded = () => photos.evaluateAll(all => all.map(photo => (photo as HTMLImageElement).naturalWidth))
  await expect.poll(loaded).toEqual([60, 60, 60])
  await expect(top(page).getByRole('listitem')).toHaveText([/^魏销售/, /^任经理/])

  const found = page.waitForResponse(/findCustomerList/)
  await tap(page, '编辑拜访详情')
  await (await found).finished()
  await expect(top(page).getByLabel('拜访结果')).toHaveValue('100% & 下次#')
  await expect(visitors).toHaveCount(0)
  // The CRM's login has ended meanwhile; the next try brings another one.
  house.demo.crmLogins.clear()
  await addPhotos(page, [picture(240)])
  await top(page).getByText('点击重试').click()
  await expect(thumbnails(page)).toHaveCount(1)
  await expect(top(page).getByRole('status', { name: '上传中' })).toHaveCount(0)
  await top(page).getByLabel('拜访结果').fill('已签合同')
  await tap(page, '确定')
  await isAt(page, 'pages/crm/business/payVisit/payVisit')
  const changed = sentVisit(house, 'modifyVisit')
  expect(changed).toMatchObject({ customerId: 'C501', crmLinkmanId: visit.crmLinkmanId, updateEmpId: '125104' })
  expect(changed).not.toHaveProperty('reserveId')
  expect(changed).not.toHaveProperty('signX')
  await cards(page).first().click()
  await expect.poll(loaded).toEqual([60, 60, 60, 60])
  await expect(top(page).getByRole('listitem')).toHaveCount(2)
  // The pages below have what was saved, so that another change doesn't put the old text back.
  await page.goBack()
  await page.goBack()
  await expect(line(page, '拜访结果')).toHaveText('已签合同')
  await page.goBack()
  await cards(page).first().click()
  await expect(line(page, '拜访结果')).toHaveText('已签合同')
})

test('without a position and a contact one gets on all the same', async ({ house, page }) => {
  await enterCrm(house, page)
  await tap(page, '拜访')
  await tap(page, '新增')
  await top(page).getByLabel('煤矿名称').fill('东源斜井')
  await pick(page, '终端客户', '西岭', '西岭矿业（筹建）')
  await expect(said(page)).toHaveText('该客户联系人为空，请先维护联系人，再添加拜访信息')
  await tap(page, '主要拜访人：新建联系人')
  await isAt(page, 'pages/crm/business/linkman/linkmanEdit')
  await pick(page, '所属客户', '西岭', '西岭矿业（筹建）')
  await top(page).getByLabel('联系人', { exact: true }).fill('贺筹建')
  await top(page).getByLabel('手机号').fill('13900000009')
  await tap(page, '确定')
  await isAt(page, 'pages/crm/business/payVisit/payVisitAdd')
  await expect(top(page).getByLabel('煤矿名称')).toHaveValue('')
  await pick(page, '终端客户', '西岭', '西岭矿业（筹建）')
  await expect(top(page).getByRole('button', { name: '主要拜访人：贺筹建' })).toBeVisible()
  await page.goBack()
  await expect(top(page).getByLabel('煤矿名称')).toHaveValue('东源斜井')
  await expect(top(page).getByRole('button', { name: '终端客户：西岭矿业（筹建）' })).toBeVisible()
  await choose(page, '主要拜访人', '贺筹建')
  house.fault(`${business}addVisit`, { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toContainText('请求失败')
  // Nobody travelled, so nobody has to hear that this didn't arrive.
  const dropped = page.waitForEvent('requestfailed', request => request.url().includes('addBatchVisitPerson'))
  await page.route(/addBatchVisitPerson/, route => route.abort())
  await tap(page, '确定')
  await dropped
  await isAt(page, 'pages/crm/business/payVisit/payVisit')
  await expect(said(page)).toHaveText('保存成功')
  expect(house.calls(`${business}addVisit`)).toHaveLength(1)
  expect(sentVisit(house)).toMatchObject({ signX: '', signY: '', signLocation: '', signDate: expect.any(String) })
  await expect(cards(page).first()).toContainText('西岭')
})

test('a visit that is corrected after a lost answer stays one, and has who travelled for it', async ({
  house,
  page,
}) => {
  await enterCrm(house, page)
  await tap(page, '拜访')
  await tap(page, '新增')
  await pick(page, '终端客户', '云岭', customer)
  await choose(page, '主要拜访人', /科长/)
  await addVisitor(page)
  await pick(page, '出访人员', '魏销售')
  await top(page).locator('.sheet').getByRole('button', { name: '确定' }).click()
  await expect(top(page).locator('.sheet')).toHaveCount(0)
  house.fault(`${business}addVisit`, { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toContainText('请求失败')
  await top(page).getByLabel('拜访结果').fill('已签意向')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  await isAt(page, 'pages/crm/business/payVisit/payVisit$')
  const [{ reply }, ...more] = house.calls(`${business}addVisit`)
  expect(more).toEqual([])
  const [[sent]] = house.calls(`${business}addBatchVisitPerson`).map(({ data }) => data as any[])
  expect(sent).toMatchObject({ employeeName: '魏销售', visitId: (reply as any).data })
})
