import type { Page } from '@playwright/test'
import { business, enter, enterCrm, pick } from '../crm/open'
import { fillDanger, FIRST } from '../ehs/forms'
import { choose } from '../fields'
import { expect, said, saidNext, test, top, type House } from '../house'
import { addPhotos, cards, openButton, picture, tab, tap } from '../steps'
import { watchRecords } from './records'

type Call = Parameters<House['calls']>[0]

interface Form {
  name: string
  call: Call
  login(house: House, page: Page): Promise<void>
  /** Opens the form and fills in all but one field. */
  fill(house: House, page: Page): Promise<void>
  /** That field, and what the record calls it. */
  label: string
  key: string
  button: string
}

const field = (page: Page, label: string) => top(page).getByLabel(label, { exact: true })
const asEmployee = (house: House, page: Page) => house.login(page)

const opinion: Form = {
  name: 'an opinion about the canteen',
  call: 'insertBapuUfFkb',
  login: asEmployee,
  fill: (house, page) => house.open(page, '/pages/business/service/diancan/feedback'),
  label: '意见标题',
  key: 'mc',
  button: '提交',
}
const danger: Form = {
  name: 'a hidden danger',
  call: 'subMitaddSaveNew',
  login: asEmployee,
  async fill(house, page) {
    await openButton(house, page, FIRST, '隐患录入')
    await choose(page, '部门', '机加工厂')
    await fillDanger(page)
  },
  label: '隐患描述',
  key: 'hiddenDangerContent',
  button: '提交',
}
const contact: Form = {
  name: 'a contact of the CRM',
  call: `${business}addCrmLinkmans`,
  login: enterCrm,
  async fill(house, page) {
    await house.open(page, '/pages/crm/business/linkman/linkmanEdit')
    await pick(page, '所属客户', '云岭', '云岭煤业集团有限责任公司')
    await field(page, '手机号').fill('13900000001')
  },
  label: '联系人',
  key: 'linkmanName',
  button: '确定',
}
const forms: Form[] = [
  opinion,
  danger,
  {
    name: 'a message to colleagues',
    call: 'LYB_addMessage',
    login: asEmployee,
    async fill(house, page) {
      await house.open(page, '/pages/train/message-board/add-message')
      await field(page, '留言标题').fill('停电')
      await addPhotos(page, [picture(10)])
    },
    label: '留言内容',
    key: 'content',
    button: '添加',
  },
  contact,
  {
    name: 'a product of a bid',
    call: `${business}addBatchProjectBidItem`,
    login: enterCrm,
    async fill(house, page) {
      await house.open(page, '/pages/crm/business/bid/productAdd', { addType: 0, prjBidId: '1', billNo: 'TB1' })
      for (const label of ['产品名称', '数量', '单重']) await field(page, label).fill('7')
    },
    label: '规格型号',
    key: 'grade',
    button: '确定',
  },
  {
    name: 'a service archive',
    call: `${business}addBatchCrmAsServiceDoc`,
    login: (house, page) => enter(house, page, '100141', '终端客户服务档案'),
    async fill(house, page) {
      const mine = { coalmineId: 'K100101', coalmineName: '云岭一矿' }
      await house.open(page, '/pages/crm/business/servDoc/servDocAdd', { addType: 0, ...mine })
      await pick(page, '客户名称', '禾丰', '禾丰矿业')
    },
    label: '服务档案编号',
    key: 'serviceNo',
    button: '确定',
  },
  {
    name: 'a feedback sheet',
    call: `${business}addBatchCrmAsRepairTrans`,
    login: (house, page) => enter(house, page, '100141', '响应列表'),
    async fill(house, page) {
      await house.open(page, '/pages/crm/business/warranty/warranty', { pageType: 'xylb' })
      await tab(page, '已到场').click()
      await cards(page).first().click()
      await tap(page, '新增情况反馈')
      await top(page).getByRole('radio', { name: '是' }).check()
      await top(page).getByRole('radio', { name: 'B' }).check()
      await choose(page, '措施', '现场维修')
    },
    label: '调研情况',
    key: 'researchSituation',
    button: '仅保存',
  },
]

const BREAK = 1000
const behind = /上一次的内容已保存，之后的改动没有保存$/

/** Sends the form and reads what the page says then. */
async function save(page: Page, { label, button }: Form, text?: string) {
  if (text) await field(page, label).fill(text)
  const message = await saidNext(page)
  await tap(page, button)
  return expect(message)
}

/** The demo has got one record since, with this text. */
const expectOne = (changes: ReturnType<typeof watchRecords>, key: string, text: string) =>
  expect(async () => {
    const { added, ...others } = changes()
    expect(added.flatMap(record => (key in record ? [record[key]] : []))).toEqual([text])
    expect(others).toEqual({ changed: [], removed: [] })
  }).toPass({ timeout: 10_000 })

for (const form of forms)
  test(`${form.name} is filed once, whatever becomes of its calls`, async ({ house, page }) => {
    const { call, login, fill, key } = form
    await login(house, page)
    await fill(house, page)
    let changes = watchRecords(house.demo)

    // Refused, never sent, then taken without an answer.
    house.fault(call, { refuse: '系统维护中', times: 1 })
    await (await save(page, form, '第一')).toContainText('系统维护中')
    house.fault(call, { drop: true })
    await (await save(page, form)).toContainText('失败')
    house.fault(call, { lose: true, times: 1 })
    await (await save(page, form, '第二')).toContainText('失败')
    await save(page, form)
    await expectOne(changes, key, '第二')

    // Corrected after that.
    await fill(house, page)
    changes = watchRecords(house.demo)
    house.fault(call, { lose: true, times: 1 })
    await (await save(page, form, '第三')).toContainText('失败')
    await (await save(page, form, '第四')).toHaveText(behind)
    await expectOne(changes, key, '第三')
  })

for (const form of [danger, contact])
  test(`when the line breaks for a moment, one tap files ${form.name}`, async ({ house, page, phone }) => {
    await phone(() => ({ line: {} }))
    const { call, login, fill, key } = form
    await login(house, page)
    for (const way of ['there', 'back']) {
      await fill(house, page)
      const changes = watchRecords(house.demo)
      const cut = () => page.route('**', route => route.abort())
      if (way === 'there') await cut()
      else house.fault(call, { lose: true, times: 1 })
      const told = await save(page, form, way)
      if (way === 'back') {
        await expect.poll(() => house.calls(call).length).toBe(2)
        await cut()
      }
      await page.waitForTimeout(BREAK)
      await page.unroute('**')
      await told.toHaveText(/成功$/)
      await expectOne(changes, key, way)
    }
  })

test('whoever leaves a form without an answer hears later that it was taken', async ({ house, page }) => {
  const { call, login, fill } = danger
  await login(house, page)
  await fill(house, page)
  const answers = '**/answers/*'
  await page.route(answers, route => route.abort())
  house.fault(call, { lose: true, times: 1 })
  await (await save(page, danger, '第一')).toHaveText('网络连接失败')
  await page.goBack()
  await page.unroute(answers)
  await expect(said(page)).toHaveText('隐患录入：上一次的提交已被接收，请先查看列表')
})

for (const [code, told] of [
  ['000000', '联系人信息：上一次的提交已被接收，请先查看列表'],
  ['1', undefined],
])
  test(`whoever leaves a form of the CRM hears what the code ${code} means`, async ({ house, page }) => {
    const { call, login, fill } = contact
    await login(house, page)
    await fill(house, page)
    const answers = '**/answers/*'
    await page.route(answers, route => route.abort())
    house.fault(call, { reply: { code }, lose: true, times: 1 })
    await (await save(page, contact, '第一')).toContainText('失败')
    const message = await saidNext(page)
    await page.goBack()
    const answered = page.waitForResponse(answers)
    await page.unroute(answers)
    await answered
    if (told) return expect(message).toHaveText(told)
    await page.waitForTimeout(BREAK)
    expect(await message.isVisible()).toBe(false)
  })

test('where nobody knows what became of a call, the user is sent to the list', async ({ house, page }) => {
  const { call, login, fill } = opinion
  await login(house, page)
  await fill(house, page)
  house.fault(call, { drop: true })
  await (await save(page, opinion, '第一')).toContainText('失败')
  house.fault(call, {})
  // Our server forgets.
  await house.stop()
  await house.restart()
  await (await save(page, opinion, '第二')).toHaveText('结果不明，请先查看列表')
  expect(house.calls(call).filter(({ status }) => status === 200)).toEqual([])
  await save(page, opinion)
  await expect.poll(() => house.calls(call).filter(({ status }) => status === 200)).toHaveLength(1)
})
