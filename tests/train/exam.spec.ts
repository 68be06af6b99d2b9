import type { Page } from '@playwright/test'
import { setDay } from '../fields'
import { expect, type House, passTwoMinutes, said, test, top, wake } from '../house'
import { button, card, tab } from '../steps'
import { FIRST, openEntry, SECOND } from './open'

const option = (page: Page, text: string) =>
  top(page).getByRole('radio').or(top(page).getByRole('checkbox')).filter({ hasText: text })
const dialog = (page: Page) => top(page).getByRole('alertdialog')
const next = (page: Page) => button(page, '下一题').click()
const saved = (house: House) =>
  house.calls('exam_saveAnswer').map(({ data: { questionType, answer, isTrue } }) => [questionType, answer, isTrue])

test('an exam on a paper of the second company group, with all kinds of question', async ({ house, page }) => {
  await house.login(page)
  await openEntry(house, page, SECOND, '我的考试')
  const exam = card(page, '安全生产月考试')
  // Without a paper there is no exam.
  house.fault('ehsExaminationPaperAdd', { refuse: '题库维护中', times: 1 })
  await exam.getByRole('button', { name: '开始考试' }).click()
  await expect(said(page)).toHaveText('题库维护中')
  await expect(exam).toBeVisible()
  await exam.getByRole('button', { name: '开始考试' }).click()
  await expect(top(page).getByText('考试名称:安全生产月考试（液压）')).toBeVisible()
  expect(house.calls('ehsExaminationPaperAdd').map(({ server }) => server)).toEqual(['ehs2', 'ehs2'])

  await option(page, '继续加压观察').click()
  await option(page, '立即停机泄压').click()
  // This answer doesn't arrive at first.
  house.fault('exam_saveAnswer', { status: 503, times: 1 })
  await next(page)
  for (const text of ['切断电源', '加满液压油', '泄压', '支撑负载', '加满液压油']) await option(page, text).click()
  await button(page, '上一题').click()
  await expect(option(page, '立即停机泄压')).toHaveAttribute('aria-checked', 'true')
  house.fault('exam_saveAnswer', { status: 503, times: 1 })
  await next(page)
  await expect(top(page).locator('[aria-checked=true]')).toHaveText(['A泄压', 'B支撑负载', 'D切断电源'])
  await next(page)
  await option(page, '正确').click()
  await next(page)
  await top(page).getByRole('textbox').fill('泄 压')
  // Nobody gets the same paper again.
  await page.goBack()
  await expect(dialog(page)).toContainText('确定离开吗')
  await dialog(page).getByRole('button', { name: '取消' }).click()

  await button(page, '交卷').click()
  await dialog(page).getByRole('button', { name: '取消' }).click()
  await button(page, '交卷').click()
  house.fault('exam_saveAnswer', { delay: 500, times: 2 })
  house.fault('exam_handIn', { refuse: '系统维护中', times: 1 })
  await dialog(page).getByRole('button', { name: '确定' }).click()
  await expect(said(page)).toHaveText('系统维护中')
  await button(page, '交卷').click()
  await dialog(page).getByRole('button', { name: '确定' }).click()

  await tab(page, '已参加').click()
  await expect(exam).toContainText('合格')
  const answers = new Map(saved(house).map(([type, ...answer]) => [type, answer]))
  expect(Object.fromEntries(answers)).toEqual({
    radioselect: ['B', 'Y'],
    multiselect: ['A,B,D', 'Y'],
    judgment: ['A', 'N'],
    shortanswer: ['泄压', 'Y'],
  })
  // The paper went in after the last answer had arrived.
  const [last, first] = [house.calls('exam_saveAnswer').at(-1)!, house.calls('exam_handIn')[0]]
  expect(first.time - last.time).toBeGreaterThanOrEqual(500)
  const handedIn = house.calls('exam_handIn').at(-1)!
  expect(handedIn.data).toMatchObject({ userCode: '100002', examinationId: '501' })
  for (const moment of [handedIn.data.strateTimeStr, handedIn.data.endTimeStr])
    expect(moment).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/)

  await exam.getByRole('button', { name: '得分明细' }).click()
  await expect(top(page).getByText('得分:80/100')).toBeVisible()
  await expect(option(page, '立即停机泄压')).toHaveAttribute('aria-checked', 'true')
  await top(page).getByRole('switch').click()
  await expect(top(page).getByText('题目:1/1')).toBeVisible()
  await expect(top(page).getByText('可以用手检查高压油管是否渗漏')).toBeVisible()
  await expect(option(page, '正确')).toHaveAttribute('aria-checked', 'true')
  await expect(top(page).getByText('高压油流能刺穿皮肤')).toBeVisible()
})

test('when the time is up, only handing in is left', async ({ house, page }) => {
  await page.clock.install()
  await house.login(page)
  await openEntry(house, page, FIRST, '我的考试')
  await card(page, '消防知识测验').getByRole('button', { name: '开始考试' }).click()
  const picture = top(page).locator('.question img')
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(320)
  await option(page, '二氧化碳').click()
  // Somebody sets the phone's clock.
  await page.clock.setSystemTime(Date.now() + 3_600_000)
  await page.clock.runFor(2000)
  await expect(top(page).getByText(/^时间:0:\d\d/)).toBeVisible()
  await expect(dialog(page)).toBeHidden()
  await page.clock.fastForward('15:00')
  await expect(dialog(page)).toContainText('考试结束')
  await expect(dialog(page).getByRole('button')).toHaveText(['交卷'])
  // An answer that the server keeps refusing doesn't keep the paper back.
  house.fault('exam_saveAnswer', { refuse: '考试已结束' })
  await dialog(page).getByRole('button').click()
  await expect(said(page)).toHaveText('答案没有全部保存，请重新交卷')
  await expect(dialog(page)).toBeHidden()
  await expect(top(page).getByText('时间:10:00 / 10:00')).toBeVisible()
  await expect(option(page, '清水')).toBeDisabled()
  await expect(button(page, '下一题')).toBeHidden()
  house.fault('exam_handIn', { drop: true })
  const submit = async () => {
    await button(page, '交卷').click()
    await dialog(page).getByRole('button', { name: '确定' }).click()
  }
  await submit()
  await expect(said(page)).toHaveText('网络连接失败')
  house.fault('exam_handIn', {})
  await submit()
  await expect(said(page)).toHaveText('已交卷，第1题的答案没有保存')
  await tab(page, '已参加').click()
  await expect(card(page, '消防知识测验')).toContainText('不合格')
  expect(saved(house)).toEqual(Array(3).fill(['radioselect', 'B', 'Y']))
})

test('an exam left by a step back goes on with its answers and its clock', async ({ house, page }) => {
  await page.clock.install()
  await house.login(page)
  await openEntry(house, page, FIRST, '我的考试')
  const exam = card(page, '消防知识测验')
  const time = top(page).getByRole('timer')
  await exam.getByRole('button', { name: '开始考试' }).click()
  // Nobody waits for what only announces a question.
  house.fault('exam_editAnswer', { delay: new Promise(() => {}) })
  await option(page, '二氧化碳').click()
  await next(page)
  await option(page, '正确').click()
  await page.clock.fastForward('02:00')
  await expect(time).toHaveText(/^时间:2:\d\d/)
  await page.goBack()
  await page.clock.fastForward('05:00')

  await exam.getByRole('button', { name: '开始考试' }).click()
  await expect(option(page, '二氧化碳')).toHaveAttribute('aria-checked', 'true')
  await expect(time).toHaveText(/^时间:2:\d\d/)
  await next(page)
  await expect(option(page, '正确')).toHaveAttribute('aria-checked', 'true')
  // It is handed in, though the phone doesn't hear of it.
  house.fault('exam_handIn', { lose: true, times: 1 })
  await button(page, '交卷').click()
  await dialog(page).getByRole('button', { name: '确定' }).click()
  await expect(said(page)).toHaveText('网络连接失败')
  const { strateTimeStr, endTimeStr } = house.calls('exam_handIn')[0].data
  expect(Date.parse(endTimeStr) - Date.parse(strateTimeStr)).toBeGreaterThanOrEqual(7 * 60_000)
  await page.goBack()
  await tab(page, '已参加').click()
  await expect(exam).toContainText('合格')

  // The second time begins with an empty paper.
  await exam.getByRole('button', { name: '再来一次' }).click()
  await expect(option(page, '二氧化碳')).toHaveAttribute('aria-checked', 'false')
  await expect(time).toHaveText(/^时间:0:\d\d/)
  await page.clock.fastForward('10:00')
  await expect(dialog(page)).toContainText('考试结束')
  house.fault('exam_handIn', { refuse: '系统维护中', times: 1 })
  await dialog(page).getByRole('button').click()
  await expect(said(page)).toHaveText('系统维护中')
  await page.goBack()
  // The end is the end.
  await exam.getByRole('button', { name: '再来一次' }).click()
  await expect(dialog(page)).toContainText('考试结束')
  await dialog(page).getByRole('button').click()
  await tab(page, '已参加').click()
  await expect(exam.getByRole('button', { name: '得分明细' })).toBeVisible()
  await expect(exam.getByRole('button', { name: '再来一次' })).toBeHidden()
})

test('exams of another month are found by the filter', async ({ house, page }) => {
  await house.login(page)
  await openEntry(house, page, FIRST, '我的考试')
  await expect(card(page, '消防知识测验')).toBeVisible()
  const search = async (month: string) => {
    await button(page, '筛选').click()
    await setDay(page, '日期', month)
    await button(page, '查询').click()
  }
  // What was asked for before may come later.
  let answer = () => {}
  house.fault('kaoshi_list', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await passTwoMinutes(page)
  const late = page.waitForResponse(/teAchievement/)
  await wake(page)
  const last = new Date()
  last.setMonth(last.getMonth() - 1, 1)
  await search(last.toLocaleDateString('sv').slice(0, 7))
  await expect(card(page, '危险化学品知识测验')).toBeVisible()
  answer()
  await (await late).finished()
  await expect(card(page, '危险化学品知识测验').getByRole('button')).toHaveCount(0)
  await tab(page, '已参加').click()
  await expect(card(page, '上月安全考试').getByRole('button')).toHaveText(['得分明细'])
  await search('2020-02')
  await expect(said(page)).toHaveText('没有考试安排')
  await expect(top(page).getByRole('article')).toHaveCount(0)
})
