import type { Page } from '@playwright/test'
import type { Demo } from '../../demo/kit'
import { business, enterCrm, section } from '../crm/open'
import { expect, test, top, type House } from '../house'
import { card, cards, openButton, tab, tap } from '../steps'
import { FIRST, openEntry } from '../train/open'
import { recordsOf, watchRecords } from './records'

type Open = (house: House, page: Page) => Promise<void>
type Call = Parameters<House['calls']>[0]

async function tapAll(page: Page, names: string[]) {
  for (const name of names) await tap(page, name)
}

// The ways to the forms

/** The first record of a list, and what is tapped on its page. */
const listed =
  (path: string, ...taps: string[]): Open =>
  async (house, page) => {
    await house.open(page, `/pages/${path}`)
    await cards(page).first().click()
    await tapAll(page, taps)
  }
const ofSales = (list: string, ...taps: string[]) => listed(`crm/business/${list}/${list}`, ...taps)
/** What belongs to such a record. */
const within =
  (open: Open, list: string, ...taps: string[]): Open =>
  async (house, page) => {
    await open(house, page)
    await section(page, list).getByRole('listitem').first().click()
    await tapAll(page, taps)
  }
const ofMine = (list: string, ...taps: string[]) => within(ofSales('servDoc'), list, ...taps)
const archive: Open = async (house, page) => {
  await ofMine('服务档案列表')(house, page)
  const [servDocInfo] = (house.calls(`${business}findCrmAsServiceDocAppList`).at(-1)!.reply as any).data
  await house.open(page, '/pages/crm/business/servDoc/servDocAdd', { addType: 1, servDocInfo })
}
const ofRequest =
  (pageType: string, list: string, mine: string, ...taps: string[]): Open =>
  async (house, page) => {
    await house.open(page, '/pages/crm/business/warranty/warranty', { pageType })
    await tab(page, list).click()
    await cards(page).filter({ hasText: mine }).first().click()
    await tapAll(page, taps)
  }
const ofSheet =
  (...taps: string[]): Open =>
  async (house, page) => {
    await ofRequest('ycfk', '已反馈', '')(house, page)
    await section(page, '情况反馈').getByRole('button', { name: /^FK26/ }).click()
    await tapAll(page, taps)
  }
const part: Open = async (house, page) => {
  await ofSheet()(house, page)
  await section(page, '清单明细').getByRole('listitem').first().getByRole('button').click()
}
const trip: Open = async (house, page) => {
  await house.open(page, '/pages/business/service/dangqun/carDispatch')
  // Today's goes on.
  await cards(page).nth(1).click()
}
const afterSales =
  (list: string, edit: string): Open =>
  async (house, page) => {
    await openButton(house, page, '售后服务', list)
    await cards(page).getByRole('button', { name: edit, exact: true }).first().click()
  }
const draft: Open = async (house, page) => {
  await openButton(house, page, '精益改善', '我的草稿')
  await cards(page).first().click()
}
const trainee: Open = async (house, page) => {
  await openEntry(house, page, FIRST, '三级安全教育')
  await card(page, '新员工三级安全教育').getByRole('button', { name: '考试信息' }).click()
  await tab(page, '参与人明细').click()
  await top(page).getByRole('row').filter({ hasText: '陈车工' }).click()
}

const inCrm = (operation: string): Call => `${business}${operation}`
const lean = '/erp/qozweb/lean'

/** The field that is corrected, and what the record calls it; none where the form is saved as it opens. */
type Correction = [open: Open, field: [label: string, key: string] | undefined, save: string, call: Call]
type Records = Record<string, Correction>

const ofSalesperson: Records = {
  contact: [ofSales('linkman', '编辑'), ['手机号', 'mobileNo'], '确定', inCrm('modifyCrmLinkmans')],
  project: [ofSales('marketInfo', '编辑'), ['型号', 'bracketModel'], '确定', inCrm('modifyCrmProjects')],
  visit: [ofSales('payVisit', '编辑拜访详情'), ['拜访结果', 'visitResult'], '确定', inCrm('modifyVisit')],
  bid: [ofSales('bid', '编辑基本信息'), ['主要配置', 'baseConfig'], '确定', inCrm('modifyCrmProjectBid')],
  application: [ofSales('bid', '编辑申请信息'), ['随机备件', 'sjBj'], '确定', inCrm('modifyCrmProjectBid')],
  tender: [ofSales('bid', '编辑过程信息'), ['备注', 'notes'], '确定', inCrm('modifyCrmProjectBid')],
  product: [
    within(ofSales('bid'), '产品信息', '编 辑'),
    ['规格型号', 'grade'],
    '确定',
    inCrm('modifyBatchProjectBidItem'),
  ],
  rival: [
    within(ofSales('bid'), '参标单位', '编 辑'),
    ['中标价', 'priceBid'],
    '确定',
    inCrm('modifyBatchProjectBidOffer'),
  ],
  plan: [ofSales('prodShipping', '编辑详情'), ['到站', 'arrsta'], '确定', inCrm('modifyShippings')],
}
const ofEngineer: Records = {
  face: [ofMine('工作面列表', '编辑'), ['硬度', 'miningHardness'], '确定', inCrm('modifyBatchCrmAsCoalmineWorkfield')],
  machine: [ofMine('设备档案列表', '编辑基本信息'), undefined, '确定', inCrm('modifyCrmAsDevicedoc')],
  archive: [archive, ['售后负责人', 'asEmployeeName'], '确定', inCrm('modifyBatchCrmAsServiceDoc')],
  request: [
    ofRequest('xylb', '已到场', '云岭一矿', '编辑基本信息'),
    ['备注', 'comm'],
    '确定',
    inCrm('updateCrmAsWarrantyBillAndTrans'),
  ],
  sheet: [ofSheet('编辑基本信息'), ['问题描述', 'description'], '仅保存', inCrm('modifyBatchCrmAsRepairTrans')],
  'list of parts': [ofSheet('编辑清单列表'), undefined, '确定', inCrm('modifyCrmAsRepair')],
  part: [part, ['规格', 'specifications'], '确定', inCrm('modifyCrmAsRepair')],
}
const ofDriver: Records = {
  check: [listed('business/service/dangqun/carCheck'), undefined, '确定', 'editCarCheck'],
  trip: [trip, ['到达地点', 'endAddress'], '确定', 'editCarDispatchRecord'],
}
const car = listed('business/service/dangqun/carManage')
const invoice = listed('business/service/invoice/invoice')

const people: [who: string, login: Open, Records][] = [
  ['a salesperson', enterCrm, ofSalesperson],
  [
    'an engineer in the CRM',
    async (house, page) => {
      await house.login(page, '100141')
      await house.enterCrm(page)
    },
    ofEngineer,
  ],
  [
    'a fitter',
    (house, page) => house.login(page, '100131'),
    { result: [afterSales('旧单维护', '修改'), ['处理结果', 'resultProcess'], '提交', 'SHGL_JDWH_submit'] },
  ],
  [
    'an engineer',
    (house, page) => house.login(page, '100141'),
    { feedback: [afterSales('异常反馈', '修改'), ['备注', 'solutionRemark'], '保存', 'SHGL_ycfk_update'] },
  ],
  [
    'a reviewer',
    (house, page) => house.login(page, '100143'),
    { site: [afterSales('客户列表', '编辑'), ['乳化液型号', 'emulsionType'], '提交', 'SHGL_customer_edit'] },
  ],
  ['a driver', (house, page) => house.login(page, '100124'), ofDriver],
  [
    'who looks after the cars',
    (house, page) => house.login(page, '100123'),
    { car: [car, ['车辆类型', 'carType'], '确定', 'updateQozDqCarinfo'] },
  ],
  [
    'an employee',
    (house, page) => house.login(page),
    { invoice: [invoice, ['总金额', 'invoiceMoney'], '保存', 'invoice_pxm_save'] },
  ],
  [
    'who has an idea',
    (house, page) => house.login(page, '100102'),
    { proposal: [draft, ['改善前问题点', 'beforeNote'], '保存草稿', `${lean}head/updateleanHead`] },
  ],
  [
    'who leads a topic',
    (house, page) => house.login(page, '105115'),
    { topic: [draft, ['II问题描述', 'problemNote'], '保存草稿', `${lean}keti/updateleanProject`] },
  ],
  [
    'a trainer',
    (house, page) => house.login(page, '100111'),
    { trainee: [trainee, undefined, '保存', 'teThreeLevelUseraddEdit'] },
  ],
]

const timed = /(projects|sites|all)(\.rows)?$/
const days = /(faces|devices|bills)(\.rows)?$/
/** Some are constants of the demo, which the next journey has too. */
const changed: [record: object, before: object][] = []
function change(record: object, fields: object) {
  changed.push([record, { ...record }])
  Object.assign(record, fields)
}
test.afterEach(() => {
  for (const [record, before] of changed.splice(0).reverse()) Object.assign(record, before)
})

/** Real records know the time of day, but for days of the CRM, and have lines where the phone has a field of one. */
function makeOdd(demo: Demo, keys: (string | undefined)[]) {
  for (const [record, { at, fields }] of recordsOf(demo)) {
    for (const [name, value] of Object.entries(fields)) {
      const text = String(value ?? '')
      if (timed.test(at) && /^\d{4}-\d\d-\d\d( 08:00:00)?$/.test(text))
        change(record, { [name]: `${text.slice(0, 10)} 09:41:07` })
      if (days.test(at) && / 10:00:00$/.test(text)) change(record, { [name]: text.slice(0, 10) })
      if (text && keys.includes(name)) change(record, { [name]: `${text}\n第二行` })
    }
    // What can still be corrected.
    if (['TA270057', 'KT270009'].includes(String(fields.id)) && 'auditId' in fields) change(record, { auditId: '2' })
    if ('threeLevelUserId' in fields) change(record, { isEnd: 0 })
  }
}

/** Who has changed it, and when; photos are filed anew. */
const marks = /^(update|create|genDate|resultDate|examinationPaper)/

for (const [who, login, records] of people)
  test(`${who} corrects a record in nothing but what was changed: ${Object.keys(records).join()}`, async ({
    house,
    page,
  }) => {
    test.slow()
    makeOdd(
      house.demo,
      Object.values(records).map(([, field]) => field?.[1]),
    )
    // Its customer isn't among those that are found, another one whose name begins alike is.
    const list = [{ customerId: 'C507', customerName: '云岭煤业集团有限责任公司长河分公司' }]
    house.fault(`${business}findCustomerList`, { reply: { code: '000000', data: { list } } })
    await login(house, page)
    for (const [name, [open, [label, key] = [], save, call]] of Object.entries(records))
      await test.step(name, async () => {
        await open(house, page)
        await expect(top(page).getByRole('button', { name: save, exact: true })).toBeVisible()
        const changes = watchRecords(house.demo)
        const calls = house.calls(call).length
        let text = ''
        if (label) {
          const field = top(page).getByLabel(label, { exact: true })
          await field.press('Control+End')
          await field.pressSequentially('改7')
          text = await field.inputValue()
        }
        await tap(page, save)
        if (save === '保存草稿') await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
        await expect.poll(() => house.calls(call)[calls]?.status).toBe(200)
        const { changed, ...others } = changes()
        const fields = changed.flatMap(Object.entries).filter(([field]) => !marks.test(field))
        expect(Object.fromEntries(fields), name).toEqual(key ? { [key]: text } : {})
        expect(others, name).toEqual({ added: [], removed: [] })
      })
  })
