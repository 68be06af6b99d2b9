import { formatDate, inDays } from '../../src/common/date'
import { choose, setDay } from '../fields'
import { expect, said, test, top } from '../house'
import { addPhotos, card, picture, pressTwice, tap, thumbnails } from '../steps'

const list = '/pages/business/service/askLeave/leaveList'
const moment = (days: number, time: string) => `${formatDate(inDays(days))} ${time}`

test('leave is asked for with its papers, and only when its days are known', async ({ house, page }) => {
  await house.login(page)
  await house.open(page, list)
  await tap(page, '新增')
  await tap(page, '提  交')
  await expect(top(page).getByRole('alert')).toHaveText('请选择起止日期以计算请假天数')
  await choose(page, '请假类别', '年休假(剩余5天)')
  await expect(top(page).getByText('1', { exact: true })).toBeVisible()

  // Dates that meet an earlier leave; the answer to the ones before comes last and says nothing any more.
  const submit = top(page).getByRole('button', { name: '提 交' })
  let answer = () => {}
  house.fault('getIsSubmit', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await setDay(page, '开始时间', moment(10, '08:00'))
  await expect(submit).toBeDisabled()
  await setDay(page, '结束时间', moment(21, '08:00'))
  await expect(top(page).getByText('起止日期与之前请假单有交叉-1')).toBeVisible()
  const late = page.waitForResponse(/qj.getIsSubmit/)
  answer()
  await late
  await expect(submit).toBeDisabled()
  house.fault('getTotalDays', { refuse: '服务器忙', times: 1 })
  await setDay(page, '结束时间', moment(11, '20:00'))
  await expect(said(page)).toHaveText('服务器忙')
  await tap(page, '计算失败，请重试')
  await expect(top(page).getByText('1.5', { exact: true })).toBeVisible()

  await tap(page, '提  交')
  await expect(top(page).getByRole('alert')).toHaveText('请填写请假事由')
  await top(page).getByLabel('请假事由').fill('回家 & 探亲 100%')
  await tap(page, '提  交')
  await expect(top(page).getByRole('alert')).toHaveText('请勾选“本人已充分阅读并理解上述内容”')
  await top(page).getByLabel('本人已充分阅读并理解上述内容').check()
  house.fault('/erp/qozweb/qj/sendErpAnnex', { refuse: '附件服务器忙', times: 1 })
  await addPhotos(page, [picture(1), picture(2), picture(3)])
  await expect(top(page).getByRole('status', { name: '上传中' })).toHaveCount(0)
  await top(page).getByRole('button', { name: '提  交' }).scrollIntoViewIfNeeded()
  await tap(page, '提  交')
  await expect(said(page)).toHaveText('第3张照片上传失败，请点击重试')
  await expect(top(page).getByText('点击重试')).toBeInViewport()
  await top(page).getByText('点击重试').click()
  await expect(top(page).getByRole('status', { name: '上传中' })).toHaveCount(0)

  // A paper that the server keeps stays in view.
  const remove = async (photo = 3) => {
    await tap(page, `删除照片${photo}`)
    await tap(page, '确定')
  }
  house.fault('sendErpDelAnnex', { refuse: '附件已归档', times: 1 })
  await remove()
  await expect(said(page)).toHaveText('附件已归档')
  await expect(thumbnails(page)).toHaveCount(3)
  await remove()
  await expect(thumbnails(page)).toHaveCount(2)

  // One that is removed on its way there doesn't stay on the server.
  let taken = () => {}
  house.fault('/erp/qozweb/qj/sendErpAnnex', { delay: new Promise<void>(done => (taken = done)), times: 1 })
  await addPhotos(page, [picture(4)])
  await remove()
  await expect(thumbnails(page)).toHaveCount(2)
  taken()
  await expect.poll(() => house.calls('sendErpDelAnnex').at(-1)!.data.id).toBe('1004')

  house.fault('insertbapuLeave', { refuse: '本月请假已截止', times: 1 })
  await tap(page, '提  交')
  await expect(said(page)).toHaveText('本月请假已截止')
  // What the ERP fails on isn't sent once more when it is corrected.
  house.fault('insertbapuLeave', { status: 500, times: 1 })
  await top(page).getByLabel('请假事由').fill('🚗')
  await tap(page, '提  交')
  await expect(said(page)).toHaveText('请求失败')
  await top(page).getByLabel('请假事由').fill('回家 & 探亲 100%')
  house.fault('insertbapuLeave', { lose: true, times: 1 })
  await tap(page, '提  交')
  await expect(said(page)).toHaveText('网络连接失败')
  // The ERP has it; it doesn't become a second request.
  await pressTwice(page, '提  交')
  await expect(card(page, '年休假 1.5天')).toContainText('待审')
  const sent = house.calls('insertbapuLeave')
  expect(sent).toHaveLength(3)
  expect(sent[2].data).toEqual({
    billNo: 'QJ2701',
    applicant: '100002',
    qjName: '张伟',
    deptNo: '10503',
    workId: '1050301',
    orgName: '液压分厂装配工区',
    type1: '7',
    startTime: moment(10, '08:00:00'),
    endTime: moment(11, '20:00:00'),
    total: '1.5',
    remark: '回家 & 探亲 100%',
    qjIunderstand: '0',
  })
  expect(house.calls('/erp/qozweb/qj/sendErpAnnex')[0].data).toEqual({ billNo: 'QJ2701', applicant: '100002' })

  // Nor does what is changed in the form below, even if the answer has no code.
  await page.goBack()
  await remove(2)
  await expect(thumbnails(page)).toHaveCount(1)
  await top(page).getByLabel('请假事由').fill('回家')
  house.fault('updatebapuLeave', { reply: {}, times: 1 })
  await tap(page, '提  交')
  await expect(card(page, '年休假 1.5天')).toHaveCount(1)
  const changed = house.calls('updatebapuLeave')
  expect(changed.map(({ data }) => [data.billNo, data.remark])).toEqual([['QJ2701', '回家']])
  expect(house.calls('insertbapuLeave')).toHaveLength(3)
})

test('a paper without an answer is kept once, also when another one is sent before its next try', async ({
  house,
  page,
}) => {
  await house.login(page)
  await house.open(page, '/pages/business/service/askLeave/askLeave')
  const upload = '/erp/qozweb/qj/sendErpAnnex'
  house.fault(upload, { lose: true, times: 1 })
  await addPhotos(page, [picture(1)])
  const again = top(page).getByText('点击重试')
  await expect(again).toBeVisible()
  const isSending = top(page).getByRole('status', { name: '上传中' })
  await addPhotos(page, [picture(2)])
  await expect(isSending).toHaveCount(0)
  await again.click()
  await expect(again).toHaveCount(0)
  await expect(isSending).toHaveCount(0)
  await expect(thumbnails(page)).toHaveCount(2)
  expect(house.calls(upload)).toHaveLength(2)
})

test('a rejected leave opens whole, is sent again and approved by two; a decided one stays closed', async ({
  house,
  page,
  phoneOf,
}) => {
  await house.login(page)
  await house.open(page, list)
  await card(page, '病假 1.5天').click()
  await card(page, '年休假 2天').click()
  await expect(card(page, '病假 1.5天')).toContainText('审批中')
  await card(page, '驳回').click()
  await expect(top(page).getByLabel('请假事由')).toHaveValue('A&B 100%#1')
  await expect(thumbnails(page)).toHaveCount(1)
  await top(page).getByLabel('本人已充分阅读并理解上述内容').check()
  await tap(page, '提  交')
  await expect(card(page, '事假 1天')).toContainText('待审')
  expect(house.calls('updatebapuLeave').at(-1)!.data).toMatchObject({
    billNo: 'QJ2699',
    type1: '0',
    remark: 'A&B 100%#1',
  })

  for (const [approver, count, state] of [
    ['100105', '2', '审批中'],
    ['100106', '1', '通过'],
  ]) {
    const other = await phoneOf(approver)
    await house.tab(other, '审批').click()
    const leaves = top(other).getByRole('button', { name: '员工请假单审批' })
    await expect(leaves).toContainText(count)
    await leaves.click()
    await card(other, '张伟，事假1天，A&B 100%#1').click()
    await tap(other, '同意')
    await expect(said(other)).toHaveText('审批成功')
    await page.goBack()
    await house.open(page, list)
    await expect(card(page, '事假 1天')).toContainText(state)
  }
})
