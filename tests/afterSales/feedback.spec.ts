import type { Page } from '@playwright/test'
import { choose } from '../fields'
import { expect, type House, said, test, top } from '../house'
import { addPhotos, button, card, openButton, picture, thumbnails } from '../steps'

const menu = (house: House, page: Page, name: string) => openButton(house, page, '售后服务', name)
const field = (page: Page, name: string) => top(page).getByLabel(name, { exact: true })

interface Order {
  warrantyBillId: string
  customerId: string
  bracketType: string
}
interface Customer {
  CDEPT_NAME: string
  num: string
}

async function chooseLevel(page: Page, level: string) {
  await top(page)
    .getByRole('button', { name: /^问题等级：/ })
    .click()
  await button(page, '已查阅').click()
  await choose(top(page), '问题等级', level)
}

test('a feedback keeps its draft, is filed once though its upload fails, and becomes valid after a refusal', async ({
  house,
  page,
  phoneOf,
}) => {
  test.slow()
  await house.login(page, '100141')
  await menu(house, page, '响应列表')
  await card(page, '已到场').last().click()
  await top(page).getByRole('radio', { name: '否' }).check()
  await button(page, '反馈').click()
  const id = house.calls('SHGL_cylb_getById').at(-1)!.data.warrantyBillId
  await expect(top(page)).toContainText('提交反馈单')
  await expect(field(page, '合同数量')).not.toHaveValue('')

  await chooseLevel(page, 'B')
  await expect(top(page)).toContainText('(2)一般缺陷')
  await field(page, '施工号').focus()
  await expect(field(page, '施工号')).toHaveValue(/^Z\d\d-$/)
  await field(page, '施工号').fill('Z25-001A')
  await field(page, '工作面').fill('12号 & 东翼')
  await field(page, '问题描述').fill('镀层起泡')
  await button(page, '添加问题').click()
  await field(page, '问题描述').last().fill('多余')
  await button(page, '添加问题').click()
  await field(page, '问题描述').last().fill('胶管爆裂')
  await choose(top(page).getByRole('region', { name: '问题3' }), '质量问题类型', '其他')
  await button(page, '删除问题2').click()
  await page.goBack()
  await top(page).getByRole('radio', { name: '否' }).check()
  await button(page, '反馈').click()
  await expect(field(page, '施工号')).toHaveValue('Z25-001A')
  await expect(field(page, '工作面')).toHaveValue('12号 & 东翼')
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('请输入解决措施描述')
  await field(page, '备注').fill('更换立柱')
  await addPhotos(page, [picture(10), picture(90)])
  await expect(thumbnails(page)).toHaveCount(2)

  house.fault('/erp/qozweb/app/ExceptionInfo/doUpload', { status: 500, times: 1 })
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('上传失败~')
  await field(page, '备注').fill('更换立柱，试压')
  house.fault('SHGL_ycfk_update', { delay: 400, times: 1 })
  await button(page, '保存').dblclick()
  await expect(top(page)).toHaveAttribute('data-route', /response-detail$/)
  await expect(button(page, '反馈')).toBeHidden()
  await expect(top(page).getByRole('radio', { name: '否' })).toBeChecked()

  const [added, ...more] = house.calls('SHGL_ycfk_add')
  expect(more).toEqual([])
  expect(added.data).toMatchObject({
    warrantyBillId: id,
    audStatus: 'U',
    workingFace: '12号 & 东翼',
    defectGrade: '(2)一般缺陷',
    itemS: [{ description: '镀层起泡' }, { description: '胶管爆裂' }],
  })
  expect(house.calls('SHGL_ycfk_update').map(({ data }) => data.solutionRemark)).toEqual(['更换立柱，试压'])
  const uploads = house.calls('/erp/qozweb/app/ExceptionInfo/doUpload')
  const { eid, transNo } = (added.reply as { bean: { eid: string; transNo: string } }).bean
  expect(uploads.at(-1)!.data.eid).toBe(transNo)
  expect(uploads.at(-1)!.files.map(({ field }) => field)).toEqual(['0', '1'])

  // The next one begins without a draft, and not with this order.
  await page.goBack()
  await page.goBack()
  await menu(house, page, '异常反馈')
  await button(page, '添加').click()
  await expect(field(page, '合同数量')).not.toHaveValue('')
  await expect(field(page, '施工号')).toHaveValue('')
  await expect(field(page, '备注')).toHaveValue('')
  const open = house.calls('SHGL_ycfk_getUnFeedBackOfAll').at(-1)!.reply as { beans: { warrantyBillId: string }[] }
  expect(open.beans.map(({ warrantyBillId }) => warrantyBillId)).not.toContain(id)
  await page.goBack()
  const mine = card(page, transNo)
  await mine.getByRole('button', { name: '提交审核' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(said(page)).toHaveText('提交成功')
  await expect(mine.getByRole('button')).toHaveCount(0)

  const manager = await phoneOf('100144')
  const decide = async (who: Page, decision: string) => {
    await card(who, '苏工程').first().click()
    await button(who, decision).click()
    await button(who, '确定').click()
    await expect(top(who)).not.toHaveAttribute('data-route', /abnormal-detail/)
  }
  await menu(house, manager, '异常反馈审核（经理）')
  await decide(manager, '拒绝')
  expect(house.calls('yhfksh_updateAudit').at(-1)!.data).toMatchObject({ eid, transNo, audStatus: 'U' })

  // What was corrected goes along with the submission, also when it wasn't saved before.
  await page.goBack()
  await menu(house, page, '异常反馈')
  await mine.getByRole('button', { name: '修改' }).click()
  await expect(thumbnails(page)).toHaveCount(2)
  await field(page, '施工号').focus()
  await expect(field(page, '施工号')).toHaveValue('Z25-001A')
  await field(page, '商务影响').fill('无')
  house.fault('SHGL_ycfk_deleteImg', { refuse: '附件已锁定', times: 1 })
  for (const [text, left] of [
    ['附件已锁定', 2],
    ['删除成功', 1],
  ] as const) {
    await button(page, '删除照片1').click()
    await button(page, '确定').click()
    await expect(said(page)).toHaveText(text)
    await expect(thumbnails(page)).toHaveCount(left)
  }
  // Nor is it submitted without a photo that didn't go through.
  await addPhotos(page, [picture(30)])
  house.fault('/erp/qozweb/app/ExceptionInfo/doUpload', { status: 500, times: 1 })
  for (const text of ['上传失败~', '已提交审核']) {
    await button(page, '提交').click()
    await button(page, '确定').click()
    await expect(page.getByText(text)).toBeVisible()
  }
  const kept = house.calls('/erp/qozweb/app/ExceptionInfo/doUpload').slice(uploads.length)
  expect(kept.map(({ files }) => files.length)).toEqual([1, 1])
  expect(house.calls('SHGL_ycfk_update')).toHaveLength(3)
  await button(page, '确定').click()

  await manager.goBack()
  await menu(house, manager, '异常反馈审核（经理）')
  await decide(manager, '通过')
  const reviewer = await phoneOf('100143')
  await menu(house, reviewer, '异常反馈审核')
  await decide(reviewer, '通过')
  expect(house.calls('yhfksh_updateAudit').at(-1)!.data).toMatchObject({ eid, audStatus: 'Y', isOldOrder: '' })
  await reviewer.goBack()
  await menu(house, reviewer, '有效反馈(B级)')
  await expect(top(reviewer).getByRole('article').first()).toContainText('苏工程')
  const valid = house.calls('SHGL_getExceptionInfoList').at(-1)!
  expect(valid.data).toMatchObject({ problemLevel: 'A,B', audStatus: 'Y', isOldOrder: '0' })
  expect((valid.reply as { beans: { EID: string }[] }).beans.map(({ EID }) => EID)).toContain(eid)

  // Its case names the departments that have to act on it now.
  await top(reviewer).getByRole('article').first().click()
  for (const text of ['胶管爆裂', '质量管理部', '装配工区', '未确认']) await expect(top(reviewer)).toContainText(text)
})

test('another order brings its own customer; what was typed stays', async ({ house, page }) => {
  await house.login(page, '100141')
  await menu(house, page, '异常反馈')
  await button(page, '添加').click()
  await expect(field(page, '合同数量')).not.toHaveValue('')
  await field(page, '工作面').fill('12号')
  const [first, ...others] = (house.calls('SHGL_ycfk_getUnFeedBackOfAll')[0].reply as { beans: Order[] }).beans
  const other = others.find(({ customerId }) => customerId !== first.customerId)!
  await choose(page, '报修单', other.bracketType)
  await expect.poll(() => house.calls('SHGL_ycfk_getCustomer').length).toBe(2)
  const [was, now] = house.calls('SHGL_ycfk_getCustomer').map(({ reply }) => (reply as { beans: Customer[] }).beans[0])
  await expect(top(page)).toContainText(now.CDEPT_NAME)
  await expect(top(page)).not.toContainText(was.CDEPT_NAME)
  await expect(field(page, '合同数量')).toHaveValue(String(now.num))
  await expect(field(page, '工作面')).toHaveValue('12号')

  await chooseLevel(page, 'C')
  await field(page, '施工号').focus()
  await expect(field(page, '施工号')).toHaveValue(/^Z\d\d-$/)
  await field(page, '施工号').fill('Z25-001A')
  await field(page, '备注').fill('更换立柱')
  await addPhotos(page, [picture(10)])
  // The server takes it, but its answer is lost. What is written for another order then is another one; what is corrected
  // is the same one, and gets its photo.
  house.fault('SHGL_ycfk_add', { lose: true, times: 2 })
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('网络连接失败')
  await choose(page, '报修单', first.bracketType)
  await expect(top(page)).toContainText(was.CDEPT_NAME)
  await button(page, '保存').click()
  await expect.poll(() => house.calls('SHGL_ycfk_add').length).toBe(2)
  await expect(said(page)).toHaveText('网络连接失败')
  await field(page, '备注').fill('更换千斤顶')
  await button(page, '提交').click()
  await button(page, '确定').click()
  await expect(page.getByText('已提交审核')).toBeVisible()
  expect(house.calls('SHGL_ycfk_update').map(({ data }) => data.solutionRemark)).toEqual(['更换千斤顶'])
  const added = house.calls('SHGL_ycfk_add').map(({ data }) => data.warrantyBillId)
  expect(added).toEqual([other.warrantyBillId, first.warrantyBillId])
  const { transNo } = (house.calls('SHGL_ycfk_add')[1].reply as { bean: { transNo: string } }).bean
  expect(house.calls('/erp/qozweb/app/ExceptionInfo/doUpload').map(({ data }) => data.eid)).toEqual([transNo])
})

test('nobody is sent away for a customer who didn’t come', async ({ house, page }) => {
  await house.login(page, '100141')
  await menu(house, page, '异常反馈')
  house.fault('SHGL_ycfk_getCustomer', { status: 500, times: 1 })
  await button(page, '添加').click()
  await expect(top(page)).toContainText('部分选项没有加载出来')
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('客户信息没有加载出来，请重新加载')
  await button(page, '重新加载').click()
  await expect(field(page, '合同数量')).not.toHaveValue('')
})

test('nothing is decided before the customer has come, and then once', async ({ house, page }) => {
  await house.login(page, '100144')
  await menu(house, page, '异常反馈审核（经理）')
  house.fault('getUserInfo', { status: 500, times: 1 })
  await top(page).getByRole('article').first().click()
  await expect(field(page, '备注')).not.toHaveValue('')
  await expect(button(page, '拒绝')).toHaveCount(0)
  await button(page, '重新加载').click()
  house.fault('yhfksh_updateAudit', { delay: 400, times: 1 })
  await button(page, '拒绝').dblclick()
  await button(page, '确定').click()
  await expect(top(page)).not.toHaveAttribute('data-route', /abnormal-detail/)
  const [{ data }, ...more] = house.calls('yhfksh_updateAudit')
  expect([data.audStatus, data.customerNameStr, more]).toEqual(['U', expect.stringMatching(/./), []])

  // It was taken, as the page shows by itself.
  await top(page).getByRole('article').first().click()
  house.fault('yhfksh_updateAudit', { lose: true, times: 1 })
  await button(page, '拒绝').click()
  await expect(said(page)).toHaveText('网络连接失败')
  await expect(button(page, '通过')).toHaveCount(0)
})
