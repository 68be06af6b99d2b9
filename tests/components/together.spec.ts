import { openItem } from '../approvals/open'
import { business, openEntry, section, written } from '../crm/open'
import * as ehs from '../ehs/forms'
import { choose } from '../fields'
import { asked, expect, passTwoMinutes, said, test, top } from '../house'
import * as lean from '../lean/steps'
import { button, card, cards, openButton, submit, tap } from '../steps'

test('who saves one field leaves a colleague’s alone, and is asked about one that both have changed', async ({
  house,
  page,
  phoneOf,
}) => {
  await house.login(page, '100141')
  const colleague = await phoneOf('100141')
  for (const phone of [page, colleague]) {
    await house.enterCrm(phone)
    await openEntry(phone, '终端客户服务档案')
    await cards(phone).first().click()
    await section(phone, '工作面列表').getByRole('listitem').first().click()
    await tap(phone, '编辑')
  }
  const save = 'modifyBatchCrmAsCoalmineWorkfield'
  await top(colleague).getByLabel('硬度').fill('4')
  await top(colleague).getByLabel('倾角(度)').fill('11')
  await tap(colleague, '确定')
  await expect(said(colleague)).toHaveText('保存成功')

  await top(page).getByLabel('煤层厚度(米)').fill('5.5')
  await top(page).getByLabel('倾角(度)').fill('12')
  await tap(page, '确定')
  await expect(asked(page)).toContainText('倾角(度)：11')
  await asked(page).getByRole('button', { name: '返回核对' }).click()
  expect(house.calls(`${business}${save}`)).toHaveLength(1)
  await expect(top(page).getByLabel('倾角(度)')).toHaveValue('12')

  // The answer gets lost: what the form has saved itself is nobody else's.
  house.fault(`${business}${save}`, { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toContainText('请求失败')
  await top(page).getByLabel('倾角(度)').fill('13')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('保存成功')
  expect(written(house, save)).toMatchObject({ miningHardness: '4', miningThickness: '5.5', miningAngle: '13' })
})

test('an approver agrees to the leave as it is now', async ({ house, page, phoneOf }) => {
  await house.login(page)
  await house.open(page, '/pages/business/service/askLeave/leaveList')
  const ask = async (state: string, reason: string) => {
    await card(page, state).first().click()
    await top(page).getByLabel('请假事由').fill(reason)
    await top(page).getByLabel('本人已充分阅读并理解上述内容').check()
    await top(page).getByRole('button', { name: '提  交' }).click()
    await expect(card(page, '事假 1天')).toContainText('待审')
  }
  await ask('驳回', '看病')
  const approver = await phoneOf('100105')
  await openItem(approver, 'BAPU_LEAVE', '看病')
  await ask('事假 1天', '探亲')

  await passTwoMinutes(approver)
  await button(approver, '同意').click()
  await expect(said(approver)).toHaveText('内容刚有变动，请核对后再操作')
  await expect(top(approver)).toContainText('探亲')
  expect(house.calls('updateAuditType')).toEqual([])
  const other = await phoneOf('100105')
  await openItem(other, 'BAPU_LEAVE', '探亲')
  await button(approver, '同意').click()
  await expect(said(approver)).toHaveText('审批成功')

  // Nor does anybody decide what was decided on another phone.
  await passTwoMinutes(other)
  await button(other, '同意').click()
  await expect(said(other)).toHaveText('内容刚有变动，请核对后再操作')
  await expect(button(other, '同意')).toHaveCount(0)
  expect(house.calls('updateAuditType')).toHaveLength(1)
})

test('a former inspector doesn’t begin what somebody else has taken over', async ({ house, page, phoneOf }) => {
  await house.login(page)
  await openButton(house, page, ehs.ROUNDS, '我的巡检任务')
  const task = card(page, '高处检修作业')
  await task.getByRole('button', { name: '查看' }).click()
  await button(page, '巡检转移').click()
  const former = await phoneOf('100002')
  await openButton(house, former, ehs.ROUNDS, '我的巡检任务')
  const begin = card(former, '高处检修作业').getByRole('button', { name: '巡检' })
  await expect(begin).toBeVisible()
  await expect(top(page).getByRole('button', { name: /^责任人：(?!请选择|加载中)/ })).toBeVisible()
  await submit(page)
  await asked(page).getByRole('button', { name: '确定' }).click()
  await expect(task).toContainText('待审核')
  const head = await phoneOf('100104')
  await openButton(house, head, ehs.ROUNDS, '任务转移确认')
  await card(head, '高处检修作业').getByRole('button', { name: '同意' }).click()
  await expect(said(head)).toHaveText('已同意转移')

  await begin.click()
  await expect(said(former)).toContainText('该任务已转移给')
  await expect(begin).toHaveCount(0)
})

test('a proposal that was submitted on another phone doesn’t become a draft again', async ({
  house,
  page,
  phoneOf,
}) => {
  await house.login(page, '100109')
  await lean.menu(house, page, '提案上报')
  await lean.numberOf(page)
  await lean.fill(page, '提案名称', '车钥匙挂牌')
  await choose(top(page), '提案类别', '安全改善')
  await lean.fill(page, '改善前问题点', '找钥匙')
  await lean.fill(page, '改善过程及效果', '按车号挂牌')
  await lean.photograph(page, '改善前照片', 10)
  await lean.photograph(page, '改善后照片', 90)
  await lean.tab(page, '参与人明细')
  await lean.addMember(page, '陈车工', '1')
  await lean.tab(page, '基本信息')
  await button(page, '保存为草稿').click()
  await lean.told(page, '确定要保存为草稿吗，确认？')
  await lean.told(page, '保存成功')

  const other = await phoneOf('100109')
  for (const phone of [page, other]) {
    await lean.menu(house, phone, '我的草稿')
    await card(phone, '车钥匙挂牌').click()
    await expect(lean.row(phone, '提案名称').getByRole('textbox')).toHaveValue('车钥匙挂牌')
  }
  await button(other, '提交').click()
  await lean.told(other, '提交成功')
  await button(page, '保存草稿').click()
  await lean.told(page, '确定要保存为草稿吗，确认？')
  await expect(said(page)).toHaveText('该草稿已提交或删除，请返回查看')
  expect(house.calls('/erp/qozweb/leanhead/updateleanHead').map(({ data }) => data.auditId)).toEqual(['0'])
})
