import type { Page } from '@playwright/test'
import { choose, setDay } from '../fields'
import { asked, expect, passTwoMinutes, said, test, top, wake, type House } from '../house'
import { button, card, openButton, submit } from '../steps'
import { ROUNDS, SECOND_ROUNDS } from './forms'

const tab = (page: Page, name: string) => top(page).getByRole('tab', { name }).click()
const cells = (page: Page) => top(page).getByRole('row').nth(1).getByRole('cell')

/** A day as the phone counts it. */
const dayIn = (page: Page, days: number) =>
  page.evaluate(days => {
    const day = new Date()
    day.setDate(day.getDate() + days)
    return day.toLocaleDateString('sv')
  }, days)

test('own inspections get two more days when the reviewer agrees', async ({ house, page, phoneOf }) => {
  await house.login(page)
  await openButton(house, page, ROUNDS, '任务延期设置')
  await expect(said(page)).toHaveText('暂无数据')
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('请选择开始时间!')
  const [first, second, last] = [await dayIn(page, 1), await dayIn(page, 2), await dayIn(page, 3)]
  await setDay(page, '开始时间', second)
  await setDay(page, '结束时间', first)
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('时间不得少于一天！')
  await setDay(page, '开始时间', first)
  await setDay(page, '结束时间', last)
  house.fault('ehsInspectionLogUpdateLogTaskDate', { refuse: '系统维护中', times: 1 })
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('系统维护中')
  house.fault('ehsInspectionLogUpdateLogTaskDate', { lose: true, times: 1 })
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('请求失败')
  await setDay(page, '结束时间', await dayIn(page, 4))
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  await expect(cells(page)).toHaveText(['张伟', await dayIn(page, 0), first, '2天', '待审批'])
  await expect(top(page).getByRole('row')).toHaveCount(2)
  await expect(button(page, '开始时间：请选择')).toBeVisible()
  await expect(button(page, '结束时间：请选择')).toBeVisible()
  expect(house.calls('ehsInspectionLogUpdateLogTaskDate').at(-1)!.params).toEqual({
    userId: '100002',
    day: '2',
    a1: first,
  })

  const head = await phoneOf('100104')
  await openButton(house, head, ROUNDS, '节假日延期申请')
  await expect(card(head, '任务延期')).toContainText('张伟')
  await button(head, '同意').click()
  await expect(said(head)).toHaveText('已同意')
  await expect(card(head, '任务延期')).toBeHidden()
  await tab(head, '已通过')
  await expect(card(head, '任务延期')).toContainText(first)
  await expect(button(head, '同意')).toBeHidden()

  await page.goBack()
  await openButton(house, page, ROUNDS, '我的巡检任务')
  await expect(card(page, '1号车床')).toContainText(await dayIn(page, 4))
})

/** Two inspections, to a colleague who has to agree. */
async function handOverTwo(house: House, page: Page) {
  await openButton(house, page, ROUNDS, '我的巡检任务')
  for (const name of ['1号车床', '高处检修作业']) {
    await card(page, name).getByRole('button', { name: '查看' }).click()
    await button(page, '巡检转移').click()
    await choose(page, '责任人', '陈车工')
    await submit(page)
    await asked(page).getByRole('button', { name: '确定' }).click()
    await expect(card(page, name)).toContainText('待审核')
  }
}

test('a hand-over is refused with its reason to the letter, another one agreed', async ({ house, page, phoneOf }) => {
  await house.login(page)
  await handOverTwo(house, page)

  const head = await phoneOf('100104')
  const asleep = await phoneOf('100104')
  for (const one of [head, asleep]) await openButton(house, one, ROUNDS, '任务转移确认')
  const lathe = card(head, '1号车床')
  await expect(lathe).toContainText('转移给：陈车工')
  await expect(card(asleep, '1号车床')).toBeVisible()
  await lathe.getByRole('button', { name: '拒绝' }).click()
  const question = head.getByRole('dialog', { name: '巡检转移驳回原因' })
  await question.getByRole('button', { name: '提交' }).click()
  await expect(said(head)).toHaveText('请输入驳回原因')
  const reason = '50%/人手不足? #1 & 2'
  await question.getByRole('textbox').fill(reason)
  house.fault('ehsInspectionLogRefuse', { refuse: '系统维护中', times: 1 })
  await question.getByRole('button', { name: '提交' }).click()
  await expect(said(head)).toHaveText('系统维护中')
  await lathe.getByRole('button', { name: '拒绝' }).click()
  await expect(question.getByRole('textbox')).toHaveValue(reason)
  await question.getByRole('button', { name: '提交' }).click()
  await expect(said(head)).toHaveText('已拒绝转移')
  expect(house.calls('ehsInspectionLogRefuse').at(-1)!.params.rejectCause).toBe(reason)
  await expect(lathe).toBeHidden()
  await passTwoMinutes(asleep)
  await wake(asleep)
  await expect(card(asleep, '1号车床')).toBeHidden()
  // The reason belongs to the one it was written for.
  await card(head, '高处检修作业').getByRole('button', { name: '拒绝' }).click()
  await expect(question.getByRole('textbox')).toHaveValue('')
  await head.goBack()
  await expect(question).toHaveCount(0)
  const agree = card(head, '高处检修作业').getByRole('button', { name: '同意' })
  const failures = [
    [{ refuse: '系统维护中' }, '系统维护中'],
    [{ drop: true }, '网络连接失败'],
  ] as const
  for (const [fault, answer] of failures) {
    house.fault('ehsInspectionLogAuditConsent', fault)
    await agree.click()
    await expect(said(head)).toHaveText(answer)
  }
  const before = house.calls('ehsInspectionLogAuditConsent').length
  house.fault('ehsInspectionLogAuditConsent', { delay: 800, times: 1 })
  await agree.dblclick()
  await expect(card(head, '高处检修作业').getByRole('button', { name: '处理中…' })).toBeVisible()
  await expect(said(head)).toHaveText('已同意转移')
  expect(house.calls('ehsInspectionLogAuditConsent')).toHaveLength(before + 1)
  await expect(top(head).getByText('暂无数据')).toBeVisible()
  await tab(head, '未通过')
  await expect(lathe).toBeVisible()
  await expect(top(head).getByRole('article')).toHaveCount(1)
  // A list goes on after its first ten.
  const ten = Array.from({ length: 10 }, (_, at) => ({ auditId: `${at}`, riskName: `${at}号钻床` }))
  house.fault('ehsInspectionLogGetAuditList', { reply: { code: 0, list: ten }, times: 1 })
  await tab(head, '已通过')
  await card(head, '9号钻床').scrollIntoViewIfNeeded()
  await expect
    .poll(() => house.calls('ehsInspectionLogGetAuditList').at(-1)!.params)
    .toEqual({ userId: '100104', type: '2', rowStart: '10', rowEnd: '20' })

  const turner = await phoneOf('100109')
  await openButton(house, turner, ROUNDS, '我的巡检任务')
  await expect(top(turner).getByRole('article')).toHaveCount(1)
  await expect(card(turner, '高处检修作业')).toContainText('陈车工')
})

test('a double tap agrees once, though the next one comes under the finger', async ({
  house,
  page,
  phone,
  phoneOf,
}) => {
  const other = await phoneOf('100002')
  await handOverTwo(house, other)
  // So long that even a busy machine is fast enough.
  await phone(() => ({ taps: { together: 60_000 } }))
  await house.login(page, '100104')
  await openButton(house, page, ROUNDS, '任务转移确认')
  const agree = button(page, '同意')
  await expect(agree).toHaveCount(2)
  const { x, y } = (await agree.first().boundingBox())!
  await agree.first().click({ position: { x: 10, y: 10 } })
  await expect(top(page).getByRole('article')).toHaveCount(1)
  await page.mouse.click(x + 10, y + 10)
  await page.waitForTimeout(500)
  expect(house.calls('ehsInspectionLogAuditConsent')).toHaveLength(1)
})

test('only the approver whom the settings name decides about a holiday', async ({ house, page, phoneOf }) => {
  await house.login(page, '105104', { company: '液压电控' })
  await openButton(house, page, SECOND_ROUNDS, '节假日延期设置')
  const ask = async (answer: string) => {
    await submit(page)
    await expect(top(page).getByRole('alertdialog')).toContainText('你确定提交吗')
    await top(page).getByRole('button', { name: '确定' }).click()
    await expect(said(page)).toHaveText(answer)
  }
  await ask('请选择结束时间!')
  const [first, last] = [await dayIn(page, 1), await dayIn(page, 3)]
  await setDay(page, '结束时间', await dayIn(page, 0))
  await ask('请选择至少大于一天！')
  await setDay(page, '结束时间', last)
  house.fault('ehsInspectionLogUpdateTaskDate', { reply: { code: 500, msg: '日期有误' }, times: 1 })
  await ask('日期有误')
  house.fault('ehsInspectionLogUpdateTaskDate', { reply: { code: 3 }, times: 1 })
  await ask('恭喜您,日期更改成功')
  house.fault('ehsInspectionLogUpdateTaskDate', { lose: true, times: 1 })
  await ask('网络连接失败')
  await ask('恭喜您,日期更改成功')
  await ask('已经申请延期，请勿重复申请！')
  const { server, params, query } = house.calls('ehsInspectionLogUpdateTaskDate').at(-1)!
  expect({ server, params }).toEqual({ server: 'ehs2', params: { userId: '105104', day: '2' } })
  expect(query).toMatchObject({ eTime: first, bTime: last })

  await page.goBack()
  await openButton(house, page, SECOND_ROUNDS, '节假日延期申请')
  await expect(card(page, '节假日延期')).toContainText('秦厂长')
  for (const name of ['同意', '拒绝']) {
    await button(page, name).click()
    await expect(said(page)).toHaveText('暂无权限，请联系管理员')
    await expect(said(page)).toBeHidden()
  }
  expect([...house.calls('ehsInspectionLogApply'), ...house.calls('ehsInspectionLogReject')]).toEqual([])

  const approver = await phoneOf('100001')
  await openButton(house, approver, SECOND_ROUNDS, '节假日延期申请')
  house.fault('ehsInspectionLogApply', { reply: 0, times: 1 })
  await button(approver, '同意').click()
  await expect(said(approver)).toHaveText('操作失败')
  await button(approver, '同意').click()
  await expect(said(approver)).toHaveText('已同意')
  await expect(card(approver, '节假日延期')).toBeHidden()

  // Taken without an answer, a decision isn't offered again.
  await page.goBack()
  await openButton(house, page, SECOND_ROUNDS, '节假日延期设置')
  await setDay(page, '结束时间', last)
  await ask('恭喜您,日期更改成功')
  await tab(approver, '未审核')
  house.fault('ehsInspectionLogReject', { lose: true, times: 1 })
  await button(approver, '拒绝').click()
  await expect(said(approver)).toHaveText('网络连接失败')
  await expect(card(approver, '节假日延期')).toBeHidden()
  await tab(approver, '未通过')
  await expect(card(approver, '节假日延期')).toHaveCount(1)
})
