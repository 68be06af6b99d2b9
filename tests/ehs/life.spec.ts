import type { Page } from '@playwright/test'
import { formatDate } from '../../src/common/date'
import { choose, setDay } from '../fields'
import { expect, findLine, type House, leaveAnyway, said, test, top } from '../house'
import { addPhotos, card, openButton, picture, sentPhotos, submit, thumbnails } from '../steps'
import { FIRST, SECOND } from './forms'

// What happened before a journey begins is told to the server directly.

async function tell(house: House, path: string, data: object): Promise<any> {
  const answer = await house.demo.answer({
    method: 'POST',
    url: `/ehs1/app/ehsHiddenTroubleAccount/${path}`,
    // The administrator may do it in everybody's place.
    headers: { 'content-type': 'application/json; charset=utf-8', 'logged-in-as': '100/100001' },
    body: new TextEncoder().encode(JSON.stringify(data)),
  })
  const reply = JSON.parse(String(answer.body))
  expect(reply).toMatchObject({ code: 0 })
  return reply
}

const inDays = (days: number) => formatDate(new Date(Date.now() + days * 86_400_000))
const deadline = `${inDays(30)} 08:30`

const photo = picture(77).toString('base64')

/** Files a danger found in the machine shop; the newest one heads the lists. */
const report = (house: House, hiddenDangerName: string) =>
  tell(house, 'addSaveNew', {
    companyId: '1',
    factoryId: '10005',
    workAreaId: '',
    groupId: '',
    deptId: '10005',
    acceptorId: '100101',
    hiddenDangerName,
    hiddenDangerLevelId: '111',
    hiddenDangerClass: '1101',
    hiddenDangerContent: '<b>托架</b>松动',
    punishStandardId: '',
    rectifyTime: `${deadline}:00`,
    changeDay: 3,
    beforeImgStr: photo,
    findUser: '100002',
    hiddenDangerType: '1',
  })

const newest = async (house: House, status: number, principalId: string) => {
  const url = '/ehs1/app/ehsHiddenTroubleAccount/troubleList'
  await house.demo.answer({
    method: 'POST',
    url,
    headers: { 'content-type': 'application/x-www-form-urlencoded; charset=utf-8' },
    body: new TextEncoder().encode(`principalId=${principalId}&status=${status}&pageNum=1&pageSize=10`),
  })
  return (house.calls(url).at(-1)!.reply as any).rows[0]
}

/** Files a danger and confirms it, so that it waits for its rectifier. */
async function confirmed(house: House, name: string, principalId = '100102') {
  await report(house, name)
  const { id } = await newest(house, 6, '100101')
  await tell(house, 'editNew', {
    id,
    status: 1,
    reject: '',
    principalId,
    hiddenDangerPrincipalId: '100104',
    changeDay: 3,
    rectifyTime: `${deadline}:00`,
    hiddenDangerLevelId: '111',
    loginUserId: '100101',
  })
  return String(id)
}

const inCharge = (house: House, page: Page, group = FIRST) => openButton(house, page, group, '我负责的隐患')
const tab = (page: Page, name: string | RegExp) => top(page).getByRole('tab', { name })
const press = (page: Page, name: string | RegExp) =>
  top(page)
    .getByRole('button', { name, exact: typeof name === 'string' })
    .click()
const on = (page: Page, route: string) =>
  expect(top(page)).toHaveAttribute('data-route', new RegExp(`hiddenDanger/${route}$`))

async function pickPerson(page: Page, field: string, name: string) {
  await top(page)
    .getByRole('button', { name: new RegExp(`^${field}：`) })
    .click()
  await top(page).getByRole('cell', { name, exact: true }).click()
}

async function mend(page: Page, measures: string, photos: Buffer[]) {
  await top(page).getByPlaceholder('请填写整改措施描述').fill(measures)
  await addPhotos(page, photos)
  await expect(top(page).getByRole('button', { name: /^删除照片/ })).toHaveCount(photos.length)
  await press(page, '确认整改')
}

test('a danger goes from the finder through the hands of officer and rectifier', async ({ house, page, phoneOf }) => {
  await house.login(page)
  await openButton(house, page, FIRST, '隐患录入')
  await choose(page, '部门', '机加工厂')
  await choose(page, '安全员', /李安全/)
  await press(page, /^请选择隐患名称：/)
  await press(page, '机械设备')
  await press(page, '急停按钮失灵')
  await choose(page, '整改天数', '2')
  await top(page).getByPlaceholder('请填写隐患描述').fill('<b>托架</b>松动')
  await addPhotos(page, [picture(77)])
  await submit(page)
  await expect(said(page)).toHaveText('添加成功')

  const officer = await phoneOf('100101')
  await inCharge(house, officer)
  await tab(officer, '待确认(3)').click()
  await card(officer, '急停按钮').getByRole('button', { name: '确认' }).click()
  await expect(top(officer)).toContainText('<b>托架</b>松动')

  await press(officer, '确认隐患')
  await expect(said(officer)).toHaveText('请选择整改人！')
  await pickPerson(officer, '整改负责人', '王整改')
  await press(officer, '确认隐患')
  await expect(said(officer)).toHaveText('请选择隐患责任人！')
  await pickPerson(officer, '隐患责任人', '孙厂长')
  await choose(officer, '整改天数', '6')
  await expect(top(officer)).toContainText('重大隐患')
  await press(officer, '确认隐患')
  await expect(said(officer)).toHaveText('提交成功')
  await expect(tab(officer, '待确认(2)')).toHaveAttribute('aria-selected', 'true')
  await expect(card(officer, '急停按钮')).toBeHidden()

  const { findTime } = await newest(house, 1, '100102')
  // Counted from the finding.
  const inSixDays = new Date(Date.parse(findTime.replace(' ', 'T') + 'Z') + 6 * 86_400_000)
  const rectifyTime = inSixDays.toISOString().slice(0, 19).replace('T', ' ')
  expect(house.calls('ehsHiddenTroubleAccountEditNew').at(-1)!.data).toEqual({
    reject: '',
    id: expect.any(String),
    status: 1,
    principalId: '100102',
    hiddenDangerPrincipalId: '100104',
    changeDay: 6,
    rectifyTime,
    hiddenDangerLevelId: '112',
    loginUserId: '100101',
  })

  const rectifier = await phoneOf('100102')
  await inCharge(house, rectifier)
  await expect(tab(rectifier, '待整改(3)')).toBeVisible()
  await card(rectifier, '急停按钮').getByRole('button', { name: '整改' }).click()
  await press(rectifier, '确认整改')
  await expect(said(rectifier)).toHaveText('请上传整改后图片')
  const photos = [picture(10), picture(200)]
  await mend(rectifier, '重新调整间隙并紧固', photos)
  await expect(said(rectifier)).toHaveText('提交成功')
  await expect(tab(rectifier, '待整改(2)')).toBeVisible()
  await expect(card(rectifier, '急停按钮')).toBeHidden()
  expect(house.calls('ehsHiddenTroubleAccountEditNew').at(-1)!.data).toEqual({
    status: 2,
    id: expect.any(String),
    aImg: sentPhotos(photos),
    rectificationMeasures: '重新调整间隙并紧固',
  })
  // An old card leads back, but not to another report.
  const { id: mended } = house.calls('ehsHiddenTroubleAccountEditNew').at(-1)!.data
  await house.open(rectifier, '/pages/business/service/hiddenDanger/shouldChangeDangrectinfor_qoz', { Id: mended })
  await expect(top(rectifier)).toContainText('待验收')
  await expect(top(rectifier).getByRole('button', { name: '确认整改' })).toHaveCount(0)

  await tab(officer, /^待验收/).click()
  await card(officer, '急停按钮').getByRole('button', { name: '确认' }).click()
  house.fault('ehsHiddenTroubleAccountEditNew', { lose: true, times: 1 })
  await press(officer, '整改合格')
  await expect(said(officer)).toHaveText('网络连接失败')
  // It was taken, and isn't noted a second time.
  await press(officer, '整改合格')
  await expect(said(officer)).toHaveText('提交成功')
  await on(officer, 'trouble-list_qoz')
  await expect(tab(officer, '待验收(2)')).toHaveAttribute('aria-selected', 'true')
  await expect(card(officer, '急停按钮')).toBeHidden()

  const { id } = house.calls('ehsHiddenTroubleAccountEditNew').at(-1)!.data
  await house.open(page, '/pages/business/service/hiddenDanger/dangrectDetail', { Id: id, type: 2 })
  await expect(top(page).getByRole('listitem')).toContainText([
    /张伟操作： 隐患录入/,
    /李安全操作： 确认/,
    /王整改操作： 整改/,
    /李安全操作： 整改合格/,
  ])
  await expect(thumbnails(page)).toHaveCount(3)
})

test('a violation is confirmed without days and without somebody answerable', async ({ house, page }) => {
  await tell(house, 'addSaveNew', {
    companyId: '1',
    factoryId: '10005',
    workAreaId: '',
    groupId: '',
    deptId: '10005',
    acceptorId: '100101',
    hiddenDangerName: '戴手套操作旋转设备',
    hiddenDangerLevelId: '121',
    breakRulesClass: '1201',
    hiddenDangerContent: '钻床',
    punishStandardId: '141',
    rectifyTime: `${deadline}:00`,
    beforeImgStr: photo,
    findUser: '100002',
    hiddenDangerType: '2',
    deptType: '1',
    breakUserId: '100109',
    breakDeptId: '10005',
  })
  await house.login(page, '100101')
  await inCharge(house, page)
  await tab(page, /^待确认/).click()
  await expect(card(page, '戴手套')).toContainText('违章名称：')
  await card(page, '戴手套').getByRole('button', { name: '确认' }).click()
  await expect(top(page)).toContainText('违章整改确认')
  await expect(top(page)).toContainText('陈车工')
  await expect(top(page).getByText(/整改天数|隐患责任人/)).toHaveCount(0)
  await pickPerson(page, '整改负责人', '王整改')
  await press(page, '确认违章')
  await expect(said(page)).toHaveText('提交成功')
  expect(house.calls('ehsHiddenTroubleAccountEditNew').at(-1)!.data).toEqual({
    reject: '',
    id: expect.any(String),
    status: 1,
    principalId: '100102',
    hiddenDangerPrincipalId: '',
    changeDay: 0,
    loginUserId: '100101',
  })
})

test('a rejected danger is appealed and ends as a false report', async ({ house, page, phoneOf }) => {
  await report(house, '照明不足')
  const officer = await phoneOf('100101')
  await inCharge(house, officer)
  await tab(officer, /^待确认/).click()
  await card(officer, '照明不足').first().getByRole('button', { name: '确认' }).click()
  await press(officer, '驳回')
  await expect(said(officer)).toHaveText('请输入驳回原因！')
  await expect(top(officer).getByPlaceholder('请输入驳回原因!')).toBeInViewport({ ratio: 1 })
  expect(house.calls('ehsHiddenTroubleAccountEditNew')).toHaveLength(0)
  await top(officer).getByPlaceholder('请输入驳回原因!').fill('现场照明正常')
  house.fault('ehsHiddenTroubleAccountEditNew', { lose: true, times: 1 })
  await press(officer, '驳回')
  await expect(said(officer)).toHaveText('网络连接失败')
  // It was taken. An appeal is something else, and not the officer's.
  await press(officer, '上诉')
  await expect(said(officer)).toHaveText('该事项不由您处理')

  await house.login(page)
  await openButton(house, page, FIRST, '我发现的隐患')
  await top(page).getByText('机加工厂').click()
  await on(page, 'my-trouble-list_qoz')
  // Somebody may accept, but nothing waits.
  house.fault('ehsHiddenTroubleAccountTroubleList', { reply: { code: 1, rows: [] }, times: 1 })
  await tab(page, '已验收').click()
  await expect(top(page)).toContainText('暂无数据')
  await tab(page, '已驳回').click()
  await expect(card(page, '照明不足').first()).toBeVisible()
  const rejected = await card(page, '照明不足').count()
  await card(page, '照明不足').first().getByRole('button', { name: '上诉' }).click()
  await expect(top(page)).toContainText('现场照明正常')
  await press(page, '上诉')
  await expect(page.getByText('请选择申诉人！')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await pickPerson(page, '上诉人', '孙厂长')
  await top(page).getByPlaceholder('请填写隐患描述').fill('夜班时两盏灯不亮')
  house.fault('ehsHiddenTroubleAccountApply', { refuse: '申诉期已过', times: 1 })
  await press(page, '上诉')
  await expect(said(page)).toHaveText('申诉期已过')
  await press(page, '上诉')
  await expect(said(page)).toHaveText('修改成功')
  await on(page, 'my-trouble-list')
  // No step back leads to the appeal.
  await page.goBack()
  await on(page, 'my-trouble-list_qoz')
  await expect(tab(page, '已驳回')).toHaveAttribute('aria-selected', 'true')
  await expect(card(page, '照明不足')).toHaveCount(rejected - 1)

  const head = await phoneOf('100104')
  await inCharge(house, head)
  await tab(head, '待确认(1)').click()
  await expect(card(head, '照明不足')).toContainText('上诉待确认')
  await press(head, '确认')
  await expect(top(head)).toContainText('孙厂长')
  await press(head, '误报取消')
  await expect(tab(head, '待确认(0)')).toBeVisible()
  const { id } = house.calls('ehsHiddenTroubleAccountEditNew').at(-1)!.data
  await house.open(page, '/pages/business/service/hiddenDanger/dangrectDetail', { Id: id })
  await expect(top(page)).toContainText('误报')
})

test('sent back and mended again, each photo is sent once', async ({ house, page, phoneOf }) => {
  const id = await confirmed(house, '急停按钮失灵')
  await tell(house, 'editNew', { id, status: 2, aImg: photo, rectificationMeasures: '更换按钮' })
  const officer = await phoneOf('100101')
  await inCharge(house, officer)
  await tab(officer, /^待验收/).click()
  // The grades don't come; the record keeps its own.
  house.fault('getYHDJ', { status: 500 })
  await card(officer, '急停按钮失灵').getByRole('button', { name: '确认' }).click()
  await expect(top(officer)).toContainText('部分选项没有加载出来')
  await press(officer, '整改不合格')
  await expect(said(officer)).toHaveText('提交成功')
  expect(house.calls('ehsHiddenTroubleAccountEditNew').at(-1)!.data).toMatchObject({ hiddenDangerLevelId: '111' })

  await house.login(page, '100102')
  await inCharge(house, page)
  await card(page, '急停按钮失灵').getByRole('button', { name: '整改' }).click()
  await expect(top(page).getByPlaceholder('请填写整改措施描述')).toHaveValue('')
  house.fault('ehsHiddenTroubleAccountEditNew', { refuse: '服务器忙', times: 1 })
  const photos = [picture(1), picture(2), picture(3), picture(4), picture(5)]
  await mend(page, '线路重新接好', photos)
  await expect(said(page)).toHaveText('服务器忙')
  await expect(top(page).getByText('添加照片')).toBeHidden()
  await press(page, '确认整改')
  await expect(said(page)).toHaveText('提交成功')
  expect(house.calls('ehsHiddenTroubleAccountEditNew').at(-1)!.data.aImg).toBe(sentPhotos(photos))
})

test('whoever leaves a decision on its way hears what became of it, and the list follows it', async ({
  house,
  page,
}) => {
  await house.login(page, '100101')
  await inCharge(house, page)
  await tab(page, '待验收(2)').click()
  const wet = card(page, '地面坑洼')
  const decide = wet.getByRole('button', { name: '确认', exact: true })
  await decide.click()
  house.fault('ehsHiddenTroubleAccountEditNew', { refuse: '系统维护中', delay: 2500, times: 1 })
  await press(page, '整改合格')
  await leaveAnyway(page)
  await expect(said(page)).toHaveText('隐患整改确认：系统维护中')

  await decide.click()
  house.fault('ehsHiddenTroubleAccountEditNew', { delay: 800 })
  await press(page, '整改合格')
  // One step back leaves as soon as it is taken.
  await page.goBack()
  await expect(tab(page, '待验收(1)')).toHaveAttribute('aria-selected', 'true')
  await expect(wet).toBeHidden()
  expect(house.calls('ehsHiddenTroubleAccountEditNew')).toHaveLength(2)
})

test('a danger is handed to somebody in another work area, never to nobody or oneself', async ({
  house,
  page,
  phoneOf,
}) => {
  const id = await confirmed(house, '通道堆放工件')
  await confirmed(house, '安全出口上锁')
  await house.login(page, '100102')
  await inCharge(house, page)
  await card(page, '安全出口上锁').getByRole('button', { name: '整改' }).click()
  await press(page, '隐患转移')
  await press(page, '提交')
  await expect(said(page)).toHaveText('请选择整改人！')
  await pickPerson(page, '整改人', '王整改')
  await press(page, '提交')
  await expect(said(page)).toHaveText('提示：禁止转移给自己')
  expect(house.calls('ehsHiddenTroubleAccountupdateHiddenDangerById')).toHaveLength(0)

  await top(page)
    .getByRole('button', { name: /^整改人：/ })
    .click()
  await choose(page, '工区', '铣工工区')
  // Whoever is shown belongs to where they were found, not to what is chosen since.
  await top(page).getByRole('cell', { name: '王整改' }).click()
  await expect(top(page).locator('.labelledRow')).toHaveText(['公司集团公司', '工厂机加工厂', '整改人王整改'])
  await top(page)
    .getByRole('button', { name: /^整改人：/ })
    .click()
  // Of two searches the later one counts, whichever is answered first.
  await choose(page, '工区', '车工工区')
  house.fault('ehsInspectionLogQueryManagerUser', { delay: 2500, times: 1 })
  await press(page, '查询')
  await choose(page, '工区', '铣工工区')
  await press(page, '查询')
  await expect(top(page).getByRole('cell', { name: '韩铣工' })).toBeVisible()
  await expect.poll(() => house.calls('ehsInspectionLogQueryManagerUser').at(-2)!.status).toBe(200)
  await page.waitForTimeout(300)
  await expect(top(page).getByRole('cell', { name: '陈车工' })).toBeHidden()
  await top(page).getByRole('cell', { name: '韩铣工' }).click()
  await expect(top(page)).toContainText('铣工工区')
  house.fault('ehsHiddenTroubleAccountupdateHiddenDangerById', { status: 500, times: 1 })
  await press(page, '提交')
  await expect(said(page)).toHaveText('转移失败！')
  await press(page, '提交')
  await expect(said(page)).toHaveText('转移成功！')
  await on(page, 'trouble-list_qoz')
  await expect(card(page, '旋转部位')).toBeVisible()
  await expect(card(page, '安全出口上锁')).toBeHidden()
  expect(house.calls('ehsHiddenTroubleAccountupdateHiddenDangerById').at(-1)!.data).toEqual({
    deptId: '1000502',
    factoryId: '10005',
    principalId: '100110',
    id: expect.any(String),
    companyId: '1',
  })
  // It is the list from which the danger was opened.
  await page.goBack()
  await expect(top(page)).toHaveAttribute('data-route', /menu/)
  // Opened from elsewhere, the danger gives way to that list.
  await house.open(page, '/pages/business/service/hiddenDanger/shouldChangeDangrectinfor_qoz', { Id: id })
  await press(page, '隐患转移')
  await pickPerson(page, '整改人', '陈车工')
  await press(page, '提交')
  await on(page, 'trouble-list_qoz')
  await page.goBack()
  await expect(top(page)).toHaveAttribute('data-route', /menu/)

  const colleague = await phoneOf('100110')
  await inCharge(house, colleague)
  await expect(tab(colleague, '待整改(1)')).toBeVisible()
  await expect(card(colleague, '安全出口上锁')).toBeVisible()
})

test('more time is asked for and granted', async ({ house, page, phoneOf }) => {
  const id = await confirmed(house, '限位开关失灵')
  await house.login(page, '100102')
  await inCharge(house, page)
  await card(page, '限位开关失灵').getByRole('button', { name: '整改' }).click()
  await press(page, '申请延期')
  await press(page, '提交')
  await expect(said(page)).toHaveText('请输入申请原因')
  await top(page).getByPlaceholder('请输入延期原因').fill('备件 100% 缺货 & 在途')
  await press(page, '提交')
  await expect(said(page)).toHaveText('请输入延期时间')
  // Nothing before the present deadline is on offer.
  await top(page)
    .getByRole('button', { name: /^延期时间：/ })
    .click()
  await press(page, '下一步')
  await press(page, '确认')
  await expect(top(page).getByRole('button', { name: `延期时间：${deadline}` })).toBeVisible()
  const later = `${inDays(35)} 17:30`
  await setDay(top(page), '延期时间', later)
  house.fault('ehsApplicationExtensionAdd', { refuse: '审核人已离职', times: 1 })
  await press(page, '提交')
  await expect(said(page)).toHaveText('申请失败！')
  await press(page, '提交')
  await expect(said(page)).toHaveText('申请成功！')
  expect(house.calls('ehsApplicationExtensionAdd').at(-1)!.data).toEqual({
    findUserName: '王整改',
    hiddenDangerId: id,
    rectifyTime: `${deadline}:00`,
    applyTime: later,
    pursueReason: '备件 100% 缺货 & 在途',
    userId: '100101',
    userName: '李安全',
  })
  // This list has the second company group's route, but its records are still the first one's.
  await on(page, 'trouble-list')
  await card(page, '限位开关失灵').getByRole('button', { name: '整改' }).click()
  await on(page, 'shouldChangeDangrectinfor_qoz')

  const officer = await phoneOf('100101')
  await openButton(house, officer, FIRST, '隐患延期审核')
  await expect(card(officer, '备件 100% 缺货 & 在途')).toContainText(`整改时间延期至：${later}`)
  house.fault('ehsApplicationExtensionRemove', { refuse: '该申请已撤回', times: 1 })
  await press(officer, '驳回')
  await expect(said(officer)).toHaveText('该申请已撤回')
  await expect.poll(() => house.calls('ehsApplicationExtensionList')).toHaveLength(2)
  // An answer without a code is no refusal. Until the list has come anew, nobody decides by the old one.
  house.fault('ehsApplicationExtensionRemove', { reply: 1, times: 1 })
  let answer = () => {}
  house.fault('ehsApplicationExtensionList', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await press(officer, '驳回')
  await expect(said(officer)).toHaveText('已拒绝申请')
  await expect(top(officer).getByRole('button', { name: '同意' })).toBeDisabled()
  answer()
  house.fault('ehsApplicationExtensionEdit', { status: 500, times: 1 })
  await press(officer, '同意')
  await expect(said(officer)).toHaveText('请求失败')
  // Once it was taken, the opposite isn't offered, also where the list hasn't heard of it.
  house.fault('ehsApplicationExtensionEdit', { lose: true, times: 1 })
  house.fault('ehsApplicationExtensionList', { status: 500, times: 1 })
  await press(officer, '同意')
  await expect(said(officer)).toHaveText('网络连接失败')
  await expect(top(officer).getByRole('button', { name: '驳回' })).toBeDisabled()
  await press(officer, '重新加载')
  const { ids } = house.calls('ehsApplicationExtensionRemove')[0].data
  expect(house.calls('ehsApplicationExtensionEdit').at(-1)!.data).toMatchObject({
    id: ids,
    status: '1',
    applyTime: expect.any(String),
    hiddenDangerId: id,
  })
  await expect(top(officer)).toContainText('暂无数据')
  await house.open(officer, '/pages/business/service/hiddenDanger/dangrectDetail', { Id: id })
  await expect(top(officer).locator('.labelledRow', { hasText: '整改期限' })).toContainText(`${later}:00`)
})

test('the second company group has the same life on its own server and pages', async ({ house, page, phoneOf }) => {
  const officer = await phoneOf('105101', '液压电控')
  await inCharge(house, officer, SECOND)
  await on(officer, 'trouble-list')
  await tab(officer, '待确认').click()
  await press(officer, '确认')
  await on(officer, 'dangrectinfor')
  await press(officer, '确认隐患')
  await expect(said(officer)).toHaveText('请选择整改人！')
  // All work areas are on offer, and who was found in one is still there the next time.
  await press(officer, /^整改责任人：/)
  await choose(officer, '工区', '电镀工区')
  await press(officer, '查询')
  await expect(top(officer).getByRole('cell', { name: '杨整改' })).toBeHidden()
  await press(officer, '取消')
  await press(officer, /^整改责任人：/)
  await expect(top(officer).getByRole('cell', { name: '杨整改' })).toBeHidden()
  await choose(officer, '工区', '请选择')
  await press(officer, '查询')
  await top(officer).getByRole('cell', { name: '杨整改' }).click()
  await press(officer, '确认隐患')
  await expect(said(officer)).toHaveText('修改成功')
  await on(officer, 'trouble-list')
  await expect(top(officer)).toContainText('暂无数据')

  await house.login(page, '105102', { company: '液压电控' })
  await inCharge(house, page, SECOND)
  await card(page, '控制柜门未关').getByRole('button', { name: '整改' }).click()
  await on(page, 'shouldChangeDangrectinfor')
  await mend(page, '已关门上锁', [picture(9)])
  await expect(said(page)).toHaveText('修改成功')
  await on(page, 'trouble-list')
  await expect(card(page, '控制柜门未关')).toBeHidden()

  // What hasn't been read isn't handed on.
  house.fault('ehsHiddenTroubleAccountGetDangerById', { status: 502, times: 1 })
  await press(page, '整改')
  await expect(top(page)).toContainText('记录没有加载出来')
  await expect(top(page).getByRole('button', { name: /^(隐患转移|申请延期)$/ })).toHaveCount(0)
  await press(page, '重新加载')
  // Here the server names who takes over, as soon as there is a line.
  house.fault('ehsHiddenTroubleAccountGetPrincipal', { drop: true })
  await press(page, '隐患转移')
  await expect(top(page)).toContainText('部分选项没有加载出来')
  house.fault('ehsHiddenTroubleAccountGetPrincipal', {})
  await findLine(page)
  await expect(top(page)).toContainText('秦厂长')
  await expect(top(page).getByText('工区')).toBeHidden()
  await press(page, '提交')
  await expect(said(page)).toHaveText('转移成功！')
  await on(page, 'trouble-list')
  await expect(top(page)).toContainText('暂无数据')
  expect(house.calls('ehsHiddenTroubleAccountupdateHiddenDangerById').map(({ data }) => data)).toEqual([
    { deptId: '10503', factoryId: '10503', principalId: '105104', id: expect.any(String), companyId: '1' },
  ])

  await tab(officer, '待验收').click()
  await card(officer, '控制柜门未关').getByRole('button', { name: '确认' }).click()
  await press(officer, '整改合格')
  await expect(said(officer)).toHaveText('修改成功')

  const edits = house.calls('ehsHiddenTroubleAccountEdit')
  expect(edits.map(({ server, data }) => [server, data.status])).toEqual([
    ['ehs2', 1],
    ['ehs2', 2],
    ['ehs2', 3],
  ])
  expect(edits[0].data).toEqual({ reject: '', id: expect.any(String), status: 1, principalId: '105102' })
  expect(house.calls('ehsHiddenTroubleAccountEditNew')).toHaveLength(0)
})

test('eleven records come in two pages, and both are loaded once after a decision', async ({
  house,
  page,
  phoneOf,
}) => {
  for (let number = 1; number <= 11; number++) await confirmed(house, `待办${number}号`, '100109')
  await house.login(page, '100109')
  await inCharge(house, page)
  await expect(tab(page, '待整改(11)')).toBeVisible()
  await expect(card(page, '待办')).toHaveCount(10)
  const asked = () =>
    house
      .calls('ehsHiddenTroubleAccountTroubleNewList')
      .map(({ data }) => data.pageNum)
      .sort()
  expect(asked()).toEqual(['1'])
  await card(page, '待办2号').scrollIntoViewIfNeeded()
  await expect(card(page, '待办')).toHaveCount(11)
  await card(page, '待办1号').last().getByRole('button', { name: '整改' }).click()
  await mend(page, '完成', [picture(3)])
  await expect(tab(page, '待整改(10)')).toBeVisible()
  await expect(card(page, '待办')).toHaveCount(10)
  expect(asked()).toEqual(['1', '1', '2', '2'])

  // What one found comes in a single reply.
  for (let number = 12; number <= 20; number++) await report(house, `待办${number}号`)
  const finder = await phoneOf('100002')
  const found = { code: 'WFXYH', key: '10005', startTime: '', endTime: '' }
  await house.open(finder, '/pages/business/service/hiddenDanger/my-trouble-list_qoz', found)
  await expect(top(finder).getByRole('article')).toHaveCount(20)
  await top(finder).getByRole('article').last().scrollIntoViewIfNeeded()
  await expect(top(finder).getByRole('article')).toHaveCount(22)
  const sent = () =>
    house
      .calls('ehsHiddenTroubleAccountTroubleList')
      .map(({ data }) => data)
      .filter(({ findUser }) => findUser)
  const query = { findUser: '100002', pageNum: '1', pageSize: '10', deptId: '10005', startTime: '', endTime: '' }
  expect(sent()).toEqual([{ ...query, status: '0' }])

  const narrow = async (kind: string) => {
    await press(finder, '筛选')
    await choose(finder, '筛选条件', kind)
    await press(finder, '确认')
  }
  await narrow('人的不安全行为')
  await expect(top(finder)).toContainText('暂无数据')
  await narrow('总计')
  await expect(top(finder).getByRole('article')).toHaveCount(20)
  expect(sent().slice(1)).toEqual([
    { ...query, status: '0', hiddenDangerType: '2' },
    { ...query, status: '0' },
  ])
})
