import type { Page } from '@playwright/test'
import { formatDate, inDays } from '../../src/common/date'
import { choose, setDay } from '../fields'
import { expect, findLine, type House, said, test, top, wake } from '../house'
import { card, openButton, picture, tap } from '../steps'

const FIRST = '高危作业'
const SECOND = '高危作业（液压）'

const tick = (page: Page, name: string) => top(page).getByText(name, { exact: true }).filter({ visible: true }).click()
/** The duties that are read first. */
const read = (page: Page) => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()

/** Somebody's own part of the work, from their own list. */
async function turn(house: House, page: Page, work: string) {
  await openButton(house, page, FIRST, '许可证审批')
  await card(page, work).getByRole('button', { name: '审批' }).click()
  await expect(top(page).getByText('基本信息')).toBeVisible()
}
const left = (page: Page) => expect(top(page)).toHaveAttribute('data-route', /GWZY_SPLIST/)

test('a permit is applied for in four steps and goes through all hands until it is closed', async ({
  house,
  page,
  phoneOf,
}) => {
  test.slow()
  const work = '储罐内壁补焊'
  await house.login(page)
  await openButton(house, page, FIRST, '申请高危作业许可证')
  await read(page)
  await tap(page, '下一步')
  await expect(said(page)).toHaveText('请选择监护人')
  await top(page).getByRole('radiogroup', { name: '监护人' }).getByText('本部门').click()
  await tap(page, '监护人：请选择')
  await choose(page, '部门', '机加工厂')
  await choose(page, '工区', '车工工区')
  await tap(page, '查询')
  await top(page).getByRole('button', { name: '王整改' }).click()
  // Looking for somebody else without choosing anybody changes nothing.
  await tap(page, '监护人：王整改')
  await choose(page, '工区', '铣工工区')
  await tap(page, '查询')
  await expect(top(page).getByRole('button', { name: '韩铣工' })).toBeVisible()
  await page.goBack()
  await top(page).getByText('高空作业许可证').click()
  await top(page).getByRole('radiogroup', { name: '作业等级' }).getByText('公司').click()
  await choose(page, '作业高度', '5米')
  await tap(page, '施工地点：请选择')
  await tap(page, '确定')
  await top(page).getByPlaceholder('请输入工作描述').fill(work)
  await tap(page, '下一步')
  await tick(page, '焊接')
  await tap(page, '下一步')
  await expect(said(page)).toHaveText('请上传焊接、火割图片!')
  const photo = picture(90)
  house.fault('addhighRiskImg', { reply: {}, times: 1 })
  const chooser = page.waitForEvent('filechooser')
  await top(page).getByText('添加照片').filter({ visible: true }).click()
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: photo })
  await expect(top(page).getByText('点击重试')).toBeVisible()
  await tap(page, '下一步')
  await expect(said(page)).toHaveText('照片上传失败，请点击重试')
  // It holds up its own step alone.
  await page.goBack()
  await expect(top(page).getByPlaceholder('请输入工作描述')).toHaveValue(work)
  await tap(page, '下一步')
  await top(page).getByText('点击重试').click()
  await tick(page, '其他')
  await top(page).getByPlaceholder('请输入其他类型').fill('气割')
  await expect(top(page).getByRole('status', { name: '上传中' })).toHaveCount(0)
  await tap(page, '下一步')
  await tick(page, '高处坠落')
  await tap(page, '下一步')
  house.fault('gwzy_submitApply', { delay: 1000, times: 1 })
  await tap(page, '提交')
  await page.goBack()
  await expect(said(page)).toHaveText('正在提交，请稍候')
  await expect(said(page)).toHaveText('申请成功')
  await expect(top(page)).toHaveAttribute('data-route', /service-menu/)

  expect(house.calls('addhighRiskImg').map(call => call.data)).toEqual(Array(2).fill({ img: photo.toString('base64') }))
  const [{ data, reply }, ...others] = house.calls('gwzy_submitApply')
  expect([reply, others]).toEqual([1, []])
  expect(data).toMatchObject({
    applicantId: '100002',
    guardianId: '100102',
    guardianDeptId: '1000501',
    partyTheThird: '2',
    licenceLevel: '1',
    type: '1',
    jobCategory: '1',
    workingHeight: '5',
    // The next choice begins where the last search was.
    deptId: '1000502',
    jobDescription: work,
    welding: '1',
    weldingImg: expect.stringMatching(/^permit-/),
    hazardousWorkOther: '气割',
    fallingHigh: '1',
    trip: '2',
    powerFailure: '2',
  })
  expect(data).not.toHaveProperty('hazardIdentificationOther')

  const guardian = await phoneOf('100102')
  await turn(house, guardian, work)
  await read(guardian)
  await expect(top(guardian).getByRole('button', { name: '退回' })).toHaveCount(0)
  await tap(guardian, '同意')
  await left(guardian)

  const head = await phoneOf('100104')
  await turn(house, head, work)
  await read(head)
  await tap(head, '同意')
  await expect(said(head)).toHaveText('请指定安全员')
  await choose(head, '安全员', '李安全')
  await top(head).getByPlaceholder('请输入申请部门意见').fill('同意施工')
  await tap(head, '同意')
  await left(head)

  const officer = await phoneOf('100101')
  await turn(house, officer, work)
  await read(officer)
  await tap(officer, '危险工作类型')
  await expect(top(officer).getByRole('button', { name: '查看照片1' }).filter({ visible: true })).toHaveCount(1)
  await top(officer).getByPlaceholder('请输入退回原因(退回时填写)').fill('缺少灭火器')
  await tap(officer, '退回')
  await left(officer)

  // The guardian reads why, and nobody is named twice.
  await tap(guardian, '返回')
  await turn(house, guardian, work)
  await read(guardian)
  await expect(top(guardian).getByRole('textbox', { name: '退回原因' })).toHaveValue('缺少灭火器')
  await tap(guardian, '同意')
  await left(guardian)
  await tap(head, '返回')
  await turn(house, head, work)
  await read(head)
  await expect(top(head).getByRole('button', { name: /^安全员：/ })).toHaveCount(0)
  await tap(head, '同意')
  await left(head)

  await tap(officer, '返回')
  await turn(house, officer, work)
  await read(officer)
  await tap(officer, '同意')
  await expect(said(officer)).toHaveText('请选择是否有其他受影响方')
  await top(officer).getByText('无', { exact: true }).last().click()
  await tap(officer, '同意')
  await left(officer)

  await tap(head, '返回')
  await turn(house, head, work)
  await read(head)
  await choose(head, '指定负责人', '李安全')
  await tap(head, '同意')
  await left(head)

  for (const code of [6, 10]) {
    await tap(officer, '返回')
    await turn(house, officer, work)
    await read(officer)
    await top(officer).getByPlaceholder('请输入安环部意见').fill(`意见${code}`)
    await tap(officer, '同意')
    await left(officer)
  }
  await turn(house, page, work)
  // A day that was chosen can be taken out again.
  await setDay(page, '申请延期', `${new Date().getFullYear() + 1}-03-05`)
  await tap(page, '清除')
  await tap(page, '申请结束')
  await left(page)
  await tap(guardian, '返回')
  await turn(house, guardian, work)
  await tap(guardian, '同意')
  await left(guardian)
  await tap(officer, '返回')
  await turn(house, officer, work)
  await tap(officer, '关闭许可证')
  await left(officer)

  const sent = house.calls('updateHighRisk').map(call => [call.data.status, call.reply])
  expect(sent).toEqual(['1', '2', '19', '1', '2', '3', '5', '10', '10', '7', '8', '11'].map(status => [status, 1]))
  expect(house.calls('updateHighRisk')[9].data.constructionEndTime).toBe('不选择时间则申请结束高危作业')
})

test('whoever has the right makes a permit void with a reason and a photo', async ({ house, page, phoneOf }) => {
  await house.login(page, '100101')
  await openButton(house, page, FIRST, '高危作业列表')
  const cards = top(page).getByRole('article')
  await expect(cards).toHaveCount(3)
  await cards.nth(1).click()
  await expect(top(page).getByText('进度详情')).toBeVisible()

  async function makeVoid() {
    await tap(page, '作废许可证')
    await page.getByRole('alertdialog').getByRole('textbox').fill('天气变化')
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('alertdialog').getByRole('button', { name: '作废' }).click()
    await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: picture(30) })
  }
  house.fault('updateHighRiskToVoid', { reply: 0, times: 1 })
  await makeVoid()
  await expect(said(page)).toHaveText('请求失败')
  // What was entered is still there, to be corrected or sent again.
  await tap(page, '作废许可证')
  await expect(page.getByRole('alertdialog').getByRole('textbox')).toHaveValue('天气变化')
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  await tap(page, '重新提交')
  await expect(top(page)).toHaveAttribute('data-route', /task-list$/)
  expect(house.calls('updateHighRiskToVoid').at(-1)).toMatchObject({
    reply: 1,
    data: { cancellationReason: '天气变化', cancellationReasonImgUrl: picture(30).toString('base64') },
  })
  // It is also taken when the server answers in other words.
  house.fault('updateHighRiskToVoid', { reply: { code: 0 }, times: 1 })
  await cards.first().click()
  await makeVoid()
  await expect(top(page)).toHaveAttribute('data-route', /task-list$/)

  const applicant = await phoneOf('100109')
  await openButton(house, applicant, FIRST, '高危作业列表')
  await top(applicant).getByRole('article').first().click()
  await expect(top(applicant).getByText('进度详情')).toBeVisible()
  await expect(top(applicant).getByRole('button', { name: '作废许可证' })).toHaveCount(0)
})

test('the short application of the second company group stays on its own server', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, SECOND, '高危作业申请')
  await choose(page, '作业类型', '吊装作业')
  await top(page).getByPlaceholder('请填写作业位置').fill('装配车间 2 号行车')
  house.fault('submit_apply', { delay: 400, times: 1 })
  await top(page).getByRole('button', { name: '提交' }).dblclick()
  await expect(said(page)).toHaveText('添加成功')
  await expect(top(page)).toHaveAttribute('data-route', /service-menu/)
  expect(house.calls('submit_apply').map(({ server, data }) => [server, data])).toEqual([
    ['ehs2', { typeid: '564', address: '装配车间 2 号行车', employeeno: '100002' }],
  ])
})

test('a permit that came back before an officer was named still asks for one', async ({ house, page, phoneOf }) => {
  const work = '采光板'
  await house.login(page, '100104')
  await openButton(house, page, FIRST, '许可证审批')
  // One that was left before it came is no failure.
  const open = () => card(page, work).getByRole('button', { name: '审批' }).click()
  let answer = () => {}
  house.fault('gwzy_getHighriskById', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await open()
  await expect.poll(() => house.calls('gwzy_getHighriskById')).toHaveLength(2)
  await page.goBack()
  await left(page)
  answer()
  house.fault('gwzy_getHighriskById', { reply: {}, times: 1 })
  await open()
  await tap(page, '重新加载')
  await read(page)
  expect(house.console.join('\n')).not.toContain('TypeError')
  await tap(page, '退回')
  await expect(said(page)).toHaveText('请输入退回原因')
  await top(page).getByPlaceholder('请输入退回原因(退回时填写)').fill('人员不足')
  house.fault('updateHighRisk', { lose: true, times: 1 })
  await tap(page, '退回')
  await expect(said(page)).toHaveText('网络连接失败，请重新尝试一下')
  // It was taken, as the page shows by itself.
  await expect(top(page).getByRole('button', { name: '退回' })).toHaveCount(0)
  await tap(page, '返回')
  const guardian = await phoneOf('100102')
  await turn(house, guardian, work)
  await read(guardian)
  await tap(guardian, '同意')
  await left(guardian)
  await tap(page, '返回')
  await turn(house, page, work)
  await read(page)
  await choose(page, '安全员', '李安全')
  await tap(page, '同意')
  await left(page)
  expect(house.calls('updateHighRisk').at(-1)).toMatchObject({ reply: 1, data: { acceptorId: '100101' } })
})

test('work that takes longer passes its approvers once more, and is void when one refuses', async ({
  house,
  page,
  phoneOf,
}) => {
  const work = '行车轨道梁补漆'
  await house.login(page, '100109')
  await turn(house, page, work)
  await setDay(page, '申请延期', '2027-03-05')
  await tap(page, '申请结束')
  await left(page)
  const guardian = await phoneOf('100102')
  await turn(house, guardian, work)
  await read(guardian)
  await tap(guardian, '同意')
  await left(guardian)
  const head = await phoneOf('100104')
  await turn(house, head, work)
  await read(head)
  await expect(top(head).getByRole('button', { name: /^安全员：/ })).toHaveCount(0)
  await tap(head, '作废')
  await expect(said(head)).toHaveText('请输入作废原因')
  await top(head).getByPlaceholder('请输入作废原因').fill('不再需要')
  await tap(head, '作废')
  await left(head)
  await expect(card(head, work)).toHaveCount(0)
  expect(house.calls('updateHighRisk').map(({ data }) => data.constructionEndTime)).toEqual(['2027-03-05'])
  expect(house.calls('updateHighRiskToVoid').map(({ data, reply }) => [data.status, reply])).toEqual([
    ['1', 1],
    [undefined, 1],
  ])
})

test('an old card never leads to the step of the next person', async ({ house, page, phoneOf }) => {
  const work = '行车轨道梁补漆'
  const step = (page: Page) => card(page, work).getByRole('button', { name: '审批' })
  const other = await phoneOf('100109')
  await openButton(house, other, FIRST, '许可证审批')
  await expect(step(other)).toBeEnabled()
  await house.login(page, '100109')
  await turn(house, page, work)
  house.fault('get_height_list', { status: 502 })
  await tap(page, '申请结束')
  await expect(top(page).getByText('内容可能不是最新的')).toBeVisible()
  // As soon as the phone has its line again the list comes up to date by itself.
  house.fault('get_height_list', {})
  await findLine(page)
  await expect(card(page, work)).toHaveCount(0)
  await expect(top(page).getByText('内容可能不是最新的')).toHaveCount(0)

  // A list that hasn't heard of it leads to what has become of the permit.
  await step(other).click()
  await expect(top(other).getByText('基本信息')).toBeVisible()
  await expect(top(other).getByRole('button', { name: /^(同意|退回|作废|申请结束)$/ })).toHaveCount(0)
})

test('running work is made void from its own list with a reason alone', async ({ house, page }) => {
  await house.login(page, '100101')
  await openButton(house, page, FIRST, '许可证审批')
  await top(page).getByRole('tab', { name: '可作废' }).click()
  await card(page, '行车轨道梁补漆').getByRole('button', { name: '作废' }).click()
  await top(page).getByPlaceholder('请输入作废原因').fill('天气变化')
  await expect(top(page).getByRole('button', { name: '申请结束' })).toHaveCount(0)
  await tap(page, '作废')
  await left(page)
  await expect(top(page).getByRole('tab', { name: '可作废' })).toHaveAttribute('aria-selected', 'true')
  await expect(top(page).getByRole('article')).toHaveCount(0)
})

test('an identity card counts when the server has it; the second group keeps its own permits', async ({
  house,
  page,
}) => {
  await house.login(page)
  await openButton(house, page, SECOND, '申请高危作业许可证')
  await read(page)
  await top(page).getByRole('radiogroup', { name: '监护人' }).getByText('第三方').click()
  await top(page).getByPlaceholder('请输入第三方监护人姓名').fill('老周')
  house.fault('addhighRiskImg', { reply: {}, times: 1 })
  const chooser = page.waitForEvent('filechooser')
  await top(page).getByText('添加照片').filter({ visible: true }).click()
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: picture(9) })
  const again = top(page).getByRole('button', { name: '上传失败' })
  await expect(again).toBeVisible()
  await tap(page, '下一步')
  await expect(said(page)).toHaveText('照片上传失败，请点击重试')
  await expect(again).toBeInViewport()
  await again.click()
  await expect(again).toHaveCount(0)
  await choose(page, '作业高度', '3米')
  await top(page).getByPlaceholder('请输入工作描述').fill('外墙清洗')
  for (const name of ['下一步', '下一步', '下一步', '提交']) await tap(page, name)
  await expect(said(page)).toHaveText('申请成功')
  expect(house.calls('gwzy_submitApply')).toMatchObject([
    { server: 'ehs2', reply: 1, data: { partyTheThirdUserId: '老周', partyTheThirdImg: 'permit-2.jpg', deptId: '' } },
  ])
})

test('work that only its department answers for needs no reviewer; late answers and double taps move it on once', async ({
  house,
  page,
  phoneOf,
}) => {
  test.slow()
  const work = '更换车间照明'
  /** The answer comes after the second tap. */
  async function tapTwice(page: Page, call: 'gwzy_submitApply' | 'updateHighRisk', name: string) {
    house.fault(call, { delay: 400, times: 1 })
    await top(page).getByRole('button', { name, exact: true }).dblclick()
  }
  await house.login(page, '100109')
  await openButton(house, page, FIRST, '申请高危作业许可证')
  await read(page)
  await top(page).getByRole('radiogroup', { name: '监护人' }).getByText('本部门').click()
  await top(page).getByRole('radiogroup', { name: '作业等级' }).getByText('部门').click()
  await choose(page, '作业高度', '3米')
  await top(page).getByPlaceholder('请输入工作描述').fill(work)
  for (let step = 0; step < 3; step++) await tap(page, '下一步')
  house.fault('gwzy_submitApply', { lose: true, times: 1 })
  await tap(page, '提交')
  await expect(said(page)).toHaveText('网络连接失败')
  await tapTwice(page, 'gwzy_submitApply', '提交')
  await expect(said(page)).toHaveText('申请成功')
  await expect(top(page)).toHaveAttribute('data-route', /service-menu/)

  const head = await phoneOf('100104')
  const officer = await phoneOf('100101')
  async function agrees(page: Page, fill = async () => {}) {
    await turn(house, page, work)
    await read(page)
    await fill()
    await tapTwice(page, 'updateHighRisk', '同意')
    await left(page)
    await expect(card(page, work)).toHaveCount(0)
    await tap(page, '返回')
  }
  await agrees(page)
  await agrees(head, () => choose(head, '安全员', '李安全'))
  await agrees(officer, () => top(officer).getByText('无', { exact: true }).last().click())
  await openButton(house, head, FIRST, '许可证审批')
  await expect(card(head, work)).toContainText('待部门负责人审核')
  await tap(head, '返回')
  await agrees(head, () => expect(top(head).getByRole('button', { name: /^指定负责人/ })).toHaveCount(0))
  await turn(house, page, work)
  await expect(top(page).getByRole('button', { name: '申请结束', exact: true })).toBeVisible()
  expect(house.calls('gwzy_submitApply').map(({ data }) => data.licenceLevel)).toEqual(['2'])
  expect(house.calls('updateHighRisk').map(({ data, reply }) => [data.status, reply])).toEqual(
    ['1', '2', '3', '5'].map(status => [status, 1]),
  )
})

test('an affected department answers too; a reviewer whom nobody has named is still asked for', async ({
  house,
  page: head,
  phoneOf,
}) => {
  test.slow()
  const work = '采光板'
  await house.login(head, '100104')
  const officer = await phoneOf('100101')
  const guardian = await phoneOf('100102')
  /** Reads the permit, answers, and is back in the list. */
  async function answers(page: Page, button: string, fill = async () => {}, duties = true) {
    await turn(house, page, work)
    if (duties) await read(page)
    await fill()
    await tap(page, button)
    await left(page)
    await tap(page, '返回')
  }
  await answers(head, '同意', () => choose(head, '安全员', '李安全'))
  await answers(officer, '同意', async () => {
    await top(officer).getByText('有', { exact: true }).last().click()
    await tap(officer, '同意')
    await expect(said(officer)).toHaveText('请选择受影响方')
    await tap(officer, '影响部门：请选择')
    await choose(officer, '部门', '安全环保部')
    await tap(officer, '确定')
    await expect(top(officer).getByRole('button', { name: '影响部门：安全环保部-李安全' })).toBeVisible()
  })
  await openButton(house, officer, FIRST, '许可证审批')
  await expect(card(officer, work)).toContainText('待影响方负责人审批')
  await tap(officer, '返回')
  await answers(officer, '同意', () => top(officer).getByPlaceholder('请输入受影响方意见').fill('已告知班组'), false)
  await answers(head, '退回', () => top(head).getByPlaceholder('请输入退回原因(退回时填写)').fill('人员有变'))

  await answers(guardian, '同意')
  await answers(head, '同意')
  await answers(officer, '同意', () => top(officer).getByText('无', { exact: true }).last().click())
  await answers(head, '同意', async () => {
    await tap(head, '同意')
    await expect(said(head)).toHaveText('请选择该安环部审核人')
    await choose(head, '指定负责人', '李安全')
  })
  const sent = house.calls('updateHighRisk').map(({ data, reply }) => [data.status, reply])
  expect(sent).toEqual(['2', '3', '4', '19', '1', '2', '3', '5'].map(status => [status, 1]))
  expect(house.calls('updateHighRisk')[1].data).toMatchObject({ isInfluence: '1', influenceDeptId: '10002' })
  expect(house.calls('updateHighRisk')[2].data).toMatchObject({ influenceTextarea: '已告知班组' })
})

test('a phone that wakes up asks for a permit without its photos, and meanwhile it can be decided', async ({
  house,
  page,
}) => {
  await house.login(page, '100104')
  await turn(house, page, '采光板')
  await read(page)
  const asked = () => house.calls('gwzy_getHighriskById').map(({ data }) => Number(data.num))
  let answer = () => {}
  house.fault('gwzy_getHighriskById', { delay: new Promise<void>(done => (answer = done)) })
  await page.clock.setFixedTime(Date.now() + 120_000)
  await wake(page)
  await expect.poll(asked).toEqual([1, 2, 1])
  await tap(page, '退回')
  await expect(said(page)).toHaveText('请输入退回原因')
  answer()
  await top(page).getByPlaceholder('请输入退回原因(退回时填写)').fill('人员不足')
  await tap(page, '退回')
  await left(page)
  expect(asked()).toEqual([1, 2, 1])
})

test('the days of an application that nobody has chosen follow the day', async ({ house, page }) => {
  await page.clock.install()
  await house.login(page)
  await openButton(house, page, FIRST, '申请高危作业许可证')
  await read(page)
  const later = formatDate(inDays(3))
  await setDay(page, '结束时间', later)
  await page.clock.setSystemTime(inDays(1))
  await wake(page)
  await expect(top(page).getByRole('button', { name: `开始时间：${formatDate(inDays(1))}` })).toBeVisible()
  await expect(top(page).getByRole('button', { name: `结束时间：${later}` })).toBeVisible()
})
