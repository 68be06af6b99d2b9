import type { Page } from '@playwright/test'
import { choose } from '../fields'
import { expect, findLine, leaveAnyway, said, test, top } from '../house'
import { button, lines, sent, tapMenu } from '../steps'

const dialog = (page: Page) => top(page).getByRole('alertdialog')
async function answer(page: Page, text: string, name = '确定') {
  const question = dialog(page).filter({ hasText: text })
  await question.getByRole('button', { name }).click()
  await expect(question).toBeHidden()
}

test('medals become prizes: not too many, after a question, and once when the answer is lost', async ({
  house,
  page,
}) => {
  await house.login(page, '100104')
  house.fault('JPDH_getSurPlusList', { status: 500, times: 1 })
  await tapMenu(house, page, '查询', '奖品兑换')
  await button(page, '重新加载').click()
  await expect.poll(() => lines(page)).toEqual(['总获得 | 已兑换 | 剩余 | 剩余金额', '16 | 0 | 16 | 320'])
  await button(page, '兑换').click()
  await answer(page, '兑换数量不能为0！')
  await choose(top(page), '保温杯兑换数量', '5')
  await choose(top(page), '折叠雨伞兑换数量', '3')
  await button(page, '兑换').click()
  await answer(page, '您的剩余金额不足以兑换这么多奖品!')

  await choose(top(page), '保温杯兑换数量', '1')
  await choose(top(page), '折叠雨伞兑换数量', '2')
  await button(page, '兑换').click()
  await answer(page, '你确定本月要兑换保温杯【1】个,折叠雨伞【2】个么？', '取消')
  await expect(said(page)).toHaveText('您已取消')
  expect(house.calls('JPDH_updateMedal')).toHaveLength(0)

  house.fault('JPDH_updateMedal', { reply: { returnMessage: '奖品已兑完' }, times: 1 })
  await button(page, '兑换').click()
  await answer(page, '你确定')
  await expect(said(page)).toHaveText('奖品已兑完')
  house.fault('JPDH_updateMedal', { lose: true, times: 1 })
  await button(page, '兑换').click()
  await answer(page, '你确定')
  await expect(said(page)).toHaveText('网络连接失败')
  await expect.poll(async () => (await lines(page))[1]).toBe('16 | 5.5 | 10.5 | 210')
  // What was chosen stays, and is exchanged once however often it is tried.
  await button(page, '兑换').click()
  await answer(page, '你确定')
  await answer(page, '奖章兑换成功')
  expect(house.calls('JPDH_updateMedal')).toHaveLength(2)
  expect(sent(house, 'JPDH_updateMedal')).toMatchObject({
    empNo: '100104',
    deptNo: '10005',
    medal: '5.5',
    remark: '保温杯1个,折叠雨伞2个,合计价值:110元',
    aName: '保温杯',
    bName: '折叠雨伞',
    aQty: '1',
    bQty: '2',
  })
  await expect(top(page).getByText('兑换数量:0')).toHaveCount(2)

  // Other prizes, chosen after a lost answer, are exchanged when the user knows that the first ones were.
  await choose(top(page), '保温杯兑换数量', '1')
  house.fault('JPDH_updateMedal', { lose: true, times: 1 })
  await button(page, '兑换').click()
  await answer(page, '你确定')
  await expect(said(page)).toHaveText('网络连接失败')
  await choose(top(page), '保温杯兑换数量', '2')
  await button(page, '兑换').click()
  await answer(page, '你确定')
  await answer(page, '奖章兑换成功')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  await choose(top(page), '保温杯兑换数量', '2')
  await button(page, '兑换').click()
  await answer(page, '兑换保温杯【2】个')
  await answer(page, '奖章兑换成功')
  expect(house.calls('JPDH_updateMedal').map(({ data }) => data.aQty)).toEqual(['1', '1', '1', '2'])

  await top(page).getByRole('tab', { name: '我已兑换' }).click()
  await expect.poll(() => lines(page)).toHaveLength(4)
  await expect(top(page).getByText('合计价值:110元')).toBeVisible()

  // It was the last one before the time was over.
  await top(page).getByRole('tab').first().click()
  await choose(top(page), '折叠雨伞兑换数量', '1')
  house.fault('JPDH_getGiftList', { reply: { returnCode: '0', beans: [] }, times: 1 })
  await button(page, '兑换').click()
  await answer(page, '你确定')
  await answer(page, '奖章兑换成功')

  // Whoever leaves meanwhile hears of it too.
  await choose(top(page), '折叠雨伞兑换数量', '1')
  let taken = () => {}
  house.fault('JPDH_updateMedal', { delay: new Promise<void>(done => (taken = done)), times: 1 })
  await button(page, '兑换').click()
  await answer(page, '你确定')
  await leaveAnyway(page)
  taken()
  await expect(said(page)).toContainText('奖章兑换成功')
})

test('the honour hall shows three winners and the own place; prizes that are over are not shown', async ({
  house,
  page,
}) => {
  await house.login(page, '100104')
  house.fault('rydt_getByEmpNo', { refuse: '奖章统计中', times: 1 })
  await tapMenu(house, page, '查询', '荣誉殿堂')
  await expect(said(page)).toHaveText('奖章统计中')
  // What is missing is asked for again when the phone has its line back.
  await findLine(page)
  const winners = top(page).getByRole('listitem')
  await expect(winners).toHaveText([/冠军柏宿管\(100121\)后勤服务部30/, /亚军/, /季军/])
  await expect(winners.nth(0).getByRole('img', { name: '柏宿管' })).toHaveAttribute('src', /^data:image\/jpeg;base64,./)
  await expect(winners.nth(2).getByRole('img', { name: '俞销售' })).toHaveAttribute('src', /svg/)
  await expect(top(page).getByText('您本月已获得奖章4全厂排名（奖章数）')).toBeVisible()
  await expect(top(page).getByText('第51位')).toBeVisible()

  await page.goBack()
  house.fault('JPDH_getGiftList', { reply: { returnCode: '0', beans: [] }, times: 1 })
  await tapMenu(house, page, '查询', '奖品信息')
  await answer(page, '本月兑换期限已过！')
  await page.goBack()
  await tapMenu(house, page, '查询', '奖品信息')
  await expect(top(page).getByRole('img', { name: '保温杯' }).first()).toBeVisible()
})
