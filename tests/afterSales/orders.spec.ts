import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from '@playwright/test'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { choose } from '../fields'
import { expect, type House, leaveAnyway, said, test, top } from '../house'
import { button, card, openButton } from '../steps'

const menu = (house: House, page: Page, name: string) => openButton(house, page, '售后服务', name)
const tab = (page: Page, name: string) => top(page).getByRole('tab', { name })
const phoneField = (page: Page) => top(page).getByPlaceholder('请输入工程师电话')
const opinion = (page: Page) => top(page).getByPlaceholder('请输入审核意见')
const decisions = (house: House) => house.calls('submitWarrant').map(({ data }) => data)

async function pickEngineer(page: Page, name: string) {
  await button(page, '售后工程师：请点击选择').click()
  await card(page, name).click()
}

test('an order is given to an engineer whose number was corrected, and moves to the other tab', async ({
  house,
  page,
}) => {
  await house.login(page, '100143')
  await house.tab(page, '业务').click()
  const waiting = (count: number) => top(page).getByRole('button', { name: `${count} 报修审核`, exact: true })
  await expect(waiting(4)).toBeVisible()
  await menu(house, page, '报修审核')
  await card(page, '云岭二矿').click()

  await button(page, '通过').click()
  await expect(said(page)).toHaveText('请选择售后工程师')
  await opinion(page).fill('情况属实，请带密封件 & 工具')
  await pickEngineer(page, '潘工程')
  expect(house.calls('get_GCS_info').at(-1)!.data).toMatchObject({ company: 'VQ', limit: '10', pageNumber: '1' })
  await expect(button(page, '售后工程师：100142-潘工程')).toBeVisible()
  await phoneField(page).fill('13912345678')

  // Looking again changes nothing.
  await button(page, '售后工程师：100142-潘工程').click()
  await expect(card(page, '潘工程')).toBeVisible()
  await page.goBack()
  await expect(phoneField(page)).toHaveValue('13912345678')
  await expect(opinion(page)).toHaveValue('情况属实，请带密封件 & 工具')

  // It was taken though the answer got lost, as the page shows by itself.
  house.fault('submitWarrant', { lose: true, times: 1 })
  await button(page, '通过').click()
  await expect(said(page)).toHaveText('请求失败')
  await expect(button(page, '通过')).toHaveCount(0)
  await page.goBack()
  await expect(top(page)).toHaveAttribute('data-route', /baoxiu_list/)
  expect(decisions(house)).toEqual([
    {
      warrantyBillId: 'BX2600799',
      responseCompany: 'VQ',
      auditorId: '100143',
      state: '2',
      afterSalePersonId: '100142',
      afterSalePersonTel: '13912345678',
      afterSalePersonName: '潘工程',
      auditOpinion: '情况属实，请带密封件 & 工具',
    },
  ])

  await expect(card(page, '云岭一矿')).toBeVisible()
  await expect(card(page, '云岭二矿')).toBeHidden()
  await tab(page, '已审核').click()
  await card(page, '云岭二矿').first().click()
  await expect(top(page)).toContainText('100142 - 潘工程')
  await expect(top(page)).toContainText('13912345678')
  await page.goBack()
  await page.goBack()
  await expect(waiting(3)).toBeVisible()
})

test('the choices of a review lead to its buttons; a hand-over is passed by the other company without an opinion', async ({
  house,
  page,
  phoneOf,
}) => {
  await house.login(page, '100143')
  await menu(house, page, '报修审核')
  house.fault('getwarrantyBillById', { status: 500, times: 1 })
  await card(page, '长河三矿').click()
  await expect(top(page)).toContainText('记录没有加载出来')
  await expect(button(page, '通过')).toBeHidden()
  await button(page, '重新加载').click()

  const offered = async (...names: string[]) =>
    expect(top(page).locator('.btns.bottom').getByRole('button')).toHaveText(names)
  await offered('拒绝', '通过')
  // An engineer of the after-sales company has no business with the order of the other one.
  await pickEngineer(page, '苏工程')
  await offered('拒绝', '修改', '通过')
  await top(page).getByRole('radio', { name: '液压公司' }).check()
  await offered('修改', '传递')
  await top(page).getByRole('radio', { name: '否' }).check()
  await offered('拒绝', '修改')
  await button(page, '拒绝').click()
  await expect(said(page)).toHaveText('请输入审核意见')
  // A refusal names the company that was chosen last.
  await opinion(page).fill('资料不全')
  house.fault('submitWarrant', { refuse: '数据库忙', times: 1 })
  await button(page, '拒绝').click()
  await expect(said(page)).toHaveText('数据库忙')
  expect(decisions(house)).toMatchObject([{ state: '3', responseCompany: 'YY', auditOpinion: '资料不全' }])
  await top(page).getByRole('radio', { name: '是' }).check()
  await button(page, '传递').dblclick()
  const question = page.getByRole('dialog').filter({ hasText: '是否将该报修单传递给液压公司' })
  await question.getByRole('button', { name: '取消' }).click()
  await button(page, '传递').click()
  await question.getByRole('button', { name: '确定' }).click()
  await expect(said(page)).toHaveText('传递成功')
  expect(decisions(house).slice(1)).toMatchObject([{ state: '0', responseCompany: 'YY', afterSalePersonId: '' }])

  const other = await phoneOf('105109', '液压电控')
  await menu(house, other, '报修审核(液压)')
  await card(other, '长河三矿').click()
  await button(other, '售后工程师：请点击选择').click()
  await expect(top(other).getByRole('article')).toHaveText(['105108 - 施工程', '105117 - 马工程'])
  await card(other, '马工程').click()
  house.fault('submitWarrant', { refuse: '该报修单已审核', times: 1 })
  await button(other, '通过').click()
  await expect(said(other)).toHaveText('该报修单已审核')
  await button(other, '通过').click()
  await expect(said(other)).toHaveText('审核成功')
  const passed = decisions(house).at(-1)!
  expect(passed).toMatchObject({ auditorId: '105109', state: '2', afterSalePersonId: '105117' })
  expect(passed).not.toHaveProperty('responseCompany')
  expect(passed).not.toHaveProperty('auditOpinion')

  await expect(card(other, '长河三矿')).toBeHidden()
  await top(other).getByRole('article').first().click()
  await button(other, '拒绝').click()
  await expect(said(other)).toHaveText('审核成功')
  expect(decisions(house).at(-1)).toMatchObject({ state: '3', afterSalePersonId: '' })
  await tab(other, '已审核').click()
  await expect(card(other, '已拒绝')).toHaveCount(1)
})

test('whoever only looks around finds nothing that waits, and decides nothing', async ({ house, page }) => {
  await house.login(page, '100114')
  await menu(house, page, '报修审核')
  await expect(top(page).getByText('到底了').or(top(page).locator('.emptyTips'))).toBeVisible()
  await expect(top(page).getByRole('article')).toHaveCount(0)
  await tab(page, '已审核').click()
  await expect(top(page).getByRole('article').first()).toBeVisible()

  await house.open(page, '/pages/business/service/shouHou/shenHeBaoxiuDetail', { warrantyBillId: 'BX2600800' })
  await opinion(page).fill('资料不全')
  await button(page, '拒绝').click()
  await expect(said(page)).toHaveText('该事项不由您处理')
  await expect(opinion(page)).toHaveValue('资料不全')
})

test('an order that is opened while its decision is under way follows it, and leaves the list', async ({
  house,
  page,
}) => {
  await house.login(page, '105109', { company: '液压电控' })
  await menu(house, page, '报修审核(液压)')
  const cards = top(page).getByRole('article')
  await expect(cards).toHaveCount(3)
  let arrive = () => {}
  const onItsWay = new Promise<void>(done => (arrive = done))
  await page.route(/responseWarrantyBill/, route => onItsWay.then(() => route.continue()))
  await cards.first().click()
  await button(page, '拒绝').click()
  await leaveAnyway(page)
  await cards.first().click()
  await expect(button(page, '拒绝')).toBeVisible()
  arrive()
  await expect(top(page)).toContainText('已拒绝')
  await expect(button(page, '拒绝')).toBeHidden()
  await page.goBack()
  await expect(cards).toHaveCount(2)
})

/** What a phone would read from the picture. */
async function decoded(picture: Buffer) {
  const wasm = createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm')
  prepareZXingModule({ overrides: { wasmBinary: readFileSync(wasm).buffer as ArrayBuffer } })
  return (await readBarcodes(picture)).map(({ text }) => text)
}

test('the engineer’s code confirms the arrival at the mine; the order is solved there and rated', async ({
  house,
  page,
}) => {
  await house.login(page, '100141')
  await menu(house, page, '响应列表')
  const order = card(page, '云岭二矿').first()
  await order.click()
  const code = top(page).getByRole('img', { name: '二维码' })
  await expect(code).toBeVisible()
  await expect(button(page, '提交')).toBeHidden()
  const [id] = await decoded(await code.screenshot())
  expect(house.calls('SHGL_cylb_getById').at(-1)!.data).toEqual({ warrantyBillId: id })

  const mine = await page.context().newPage()
  await mine.goto(`${house.outside}/mine/`)
  await mine.getByLabel('报修单编号').fill(id)
  await mine.getByRole('button', { name: '查询' }).click()
  await mine.getByRole('button', { name: '确认工程师已到场' }).click()
  await expect(mine.getByText('已到场')).toBeVisible()

  await page.goBack()
  // The list puts it elsewhere.
  await expect(order).toContainText('已到场')
  await order.click()
  await expect(code).toBeHidden()
  await top(page).getByRole('radio', { name: '否' }).check()
  await expect(button(page, '提交')).toBeHidden()
  await button(page, '反馈').click()
  await expect(top(page)).toHaveAttribute('data-route', /abnormal-detail$/)
  await page.goBack()
  await top(page).getByRole('radio', { name: '是' }).check()
  await button(page, '提交').click()
  await expect(said(page)).toHaveText('请填写解决方案')
  await top(page).getByLabel('解决方案').fill('更换密封圈。\n保压正常。')
  house.fault('SHGL_xylb_submit', { lose: true, times: 1 })
  await button(page, '提交').click()
  await expect(said(page)).toHaveText('网络连接失败')
  await expect(button(page, '提交')).toHaveCount(0)
  await page.goBack()
  expect(house.calls('SHGL_xylb_submit').at(-1)!.data).toEqual({
    warrantyBillId: id,
    solveContent: '更换密封圈。\n保压正常。',
    isSceneOfSolve: '1',
    state: '5',
    responseCompany: 'VQ',
  })
  await expect(top(page).getByRole('article').first()).toContainText('已解决')

  await mine.getByRole('button', { name: '查询' }).click()
  await mine.getByLabel('评分').selectOption('3')
  await mine.getByLabel('评价内容').fill('来得及时')
  await mine.getByRole('button', { name: '提交评价' }).click()
  await expect(mine.getByText('已评价：3分')).toBeVisible()

  await page.goBack()
  await menu(house, page, '现场解决')
  const solved = { limit: '10', pageNumber: '1', fuzzyQuery: '', state: '5', isSceneOfSolve: '1' }
  await expect.poll(() => house.calls('SHGLXCJJ_getData')[0]?.data).toMatchObject(solved)
  await top(page).getByRole('article').first().click()
  await expect(top(page).getByLabel('解决方案')).toHaveValue('更换密封圈。\n保压正常。')
  for (const text of ['来得及时', '一般', '100143-葛审核']) await expect(top(page)).toContainText(text)
  await expect(top(page).getByRole('img', { name: '3星' })).toBeVisible()
})

test('27 orders come in three pages, the filter is the server’s, and one given away is gone', async ({
  house,
  page,
  phoneOf,
}) => {
  await house.login(page, '100141')
  await menu(house, page, '响应列表')
  const cards = top(page).getByRole('article')
  const pages = () => house.calls('SHGL_cylb_getList').map(({ data }) => data.pageNumber)
  await expect(cards).toHaveCount(10)
  expect(house.calls('SHGL_cylb_getList')[0].data).toEqual({
    limit: '10',
    pageNumber: '1',
    afterSalePersonId: '100141',
    fuzzyQuery: '',
    state: '',
  })
  const toEnd = () => cards.last().scrollIntoViewIfNeeded()
  await toEnd()
  await expect(cards).toHaveCount(20)
  await toEnd()
  await expect(cards).toHaveCount(27)
  await page.mouse.move(200, 400)
  await page.mouse.wheel(0, 5000)
  await expect(said(page)).toHaveText('没有更多了!')
  expect(pages()).toEqual(['1', '2', '3'])

  await button(page, '筛选').click()
  await top(page).getByPlaceholder('客户姓名/支架型号').fill('禾丰')
  await choose(page, '筛选条件', '已到场')
  await button(page, '确认').click()
  await expect(cards).toHaveCount(1)
  expect(house.calls('SHGL_cylb_getList').at(-1)!.data).toMatchObject({ fuzzyQuery: '禾丰', state: '4' })

  const reviewer = await phoneOf('100143')
  await menu(house, reviewer, '报修审核')
  await tab(reviewer, '已审核').click()
  await card(reviewer, '贾队长').first().click()
  await expect(top(reviewer)).toContainText('100141 - 苏工程')
  await button(reviewer, '修改').click()
  await card(reviewer, '潘工程').click()
  await expect(top(reviewer)).toContainText('13800100142')
  // Refused, the choice stays.
  house.fault('submitWarrant', { refuse: '数据库忙', times: 1 })
  const send = top(reviewer).locator('.btns.bottom').getByRole('button', { name: '修改' })
  await send.click()
  await expect(said(reviewer)).toHaveText('数据库忙')
  await expect.poll(() => house.calls('SHGL_cylb_getById').length).toBeGreaterThan(1)
  await send.click()
  await expect(said(reviewer)).toHaveText('修改成功')
  const [change] = decisions(house)
  expect(change).toEqual({
    warrantyBillId: 'BX2600793',
    afterSalePersonId: '100142',
    afterSalePersonTel: '13800100142',
    afterSalePersonName: '潘工程',
  })

  // To everybody else a waiting order is one that was handed in.
  await expect(top(reviewer)).toHaveAttribute('data-route', /baoxiu_list/)
  await reviewer.goBack()
  await menu(house, reviewer, '反馈列表(全部)')
  await expect(top(reviewer)).toContainText('反馈单(全部)')
  await card(reviewer, '已提交').first().click()
  await expect(top(reviewer)).toHaveAttribute('data-route', /feedback-detail$/)

  await page.goBack()
  await menu(house, page, '响应列表')
  const mine = () => house.calls('SHGL_cylb_getList').at(-1)!.reply as { beans: { warrantyBillId: string }[] }
  await expect.poll(() => mine().beans.map(({ warrantyBillId }) => warrantyBillId)).not.toContain('BX2600793')
  await expect(cards.first()).toContainText('已响应')
})
