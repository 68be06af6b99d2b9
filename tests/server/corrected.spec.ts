import type { Page } from '@playwright/test'
import type { Demo } from '../../demo/kit'
import { business, cards, enterCrm, tap } from '../crm/open'
import { openButton } from '../ehs/forms'
import { expect, test, top, type House } from '../house'
import { FIRST, openEntry as openTraining } from '../train/open'
import { card, enter, openEntry, section, tab } from '../warranty/open'
import { recordsOf, watchRecords } from './records'

type Open = (house: House, page: Page) => Promise<void>
type Call = Parameters<House['calls']>[0]

async function tapAll(page: Page, names: string[]) {
  for (const name of names) await tap(page, name)
}

// From the login to the form

const ofSales =
  (entry: string, ...taps: string[]): Open =>
  async (house, page) => {
    await enterCrm(house, page)
    await openEntry(page, entry)
    await cards(page).first().click()
    await tapAll(page, taps)
  }
const ofBid =
  (list: string): Open =>
  async (house, page) => {
    await ofSales('投标')(house, page)
    await section(page, list).getByRole('listitem').first().click()
    await tap(page, '编 辑')
  }
const ofMine =
  (list: string, ...taps: string[]): Open =>
  async (house, page) => {
    await enter(house, page, '100141', '终端客户服务档案')
    await cards(page).first().click()
    await section(page, list).getByRole('listitem').first().click()
    await tapAll(page, taps)
  }
const serviceArchive: Open = async (house, page) => {
  await ofMine('服务档案列表')(house, page)
  const [servDocInfo] = (house.calls(`${business}findCrmAsServiceDocAppList`).at(-1)!.reply as any).data
  await house.open(page, '/pages/crm/business/servDoc/servDocAdd', { addType: 1, servDocInfo })
}
const repairRequest: Open = async (house, page) => {
  await enter(house, page, '100141', '响应列表')
  await tab(page, '已到场').click()
  await card(page, '云岭一矿').first().click()
  await tap(page, '编辑基本信息')
}
const ofSheet =
  (...taps: string[]): Open =>
  async (house, page) => {
    await enter(house, page, '100141', '异常反馈')
    await tab(page, '已反馈').click()
    await cards(page).first().click()
    await section(page, '情况反馈').getByRole('button', { name: /^FK26/ }).click()
    await tapAll(page, taps)
  }
const part: Open = async (house, page) => {
  await ofSheet()(house, page)
  await section(page, '清单明细').getByRole('listitem').first().getByRole('button').click()
}
const listed =
  (employeeNo: string, path: string, at = 0): Open =>
  async (house, page) => {
    await house.login(page, employeeNo)
    await house.open(page, `/pages/business/service/${path}`)
    await cards(page).nth(at).click()
  }
const afterSales =
  (employeeNo: string, list: string, edit: string): Open =>
  async (house, page) => {
    await house.login(page, employeeNo)
    await openButton(house, page, '售后服务', list)
    await cards(page).getByRole('button', { name: edit, exact: true }).first().click()
  }
const draft =
  (employeeNo: string): Open =>
  async (house, page) => {
    await house.login(page, employeeNo)
    await openButton(house, page, '精益改善', '我的草稿')
    await cards(page).first().click()
  }
const trainee: Open = async (house, page) => {
  await house.login(page, '100111')
  await openTraining(house, page, FIRST, '三级安全教育')
  await card(page, '新员工三级安全教育').getByRole('button', { name: '考试信息' }).click()
  await tab(page, '参与人明细').click()
  await top(page).getByRole('row').filter({ hasText: '陈车工' }).click()
}

const inCrm = (operation: string): Call => `${business}${operation}`
const lean = '/erp/qozweb/lean'

/** The field that is corrected, and what the record calls it; none where the form is saved as it opens. */
type Correction = [name: string, open: Open, field: [label: string, key: string] | undefined, save: string, call: Call]
const corrections: Correction[] = [
  ['a contact', ofSales('联系人', '编辑'), ['手机号', 'mobileNo'], '确定', inCrm('modifyCrmLinkmans')],
  ['a project', ofSales('市场信息', '编辑'), ['型号', 'bracketModel'], '确定', inCrm('modifyCrmProjects')],
  ['a visit', ofSales('拜访', '编辑拜访详情'), ['拜访结果', 'visitResult'], '确定', inCrm('modifyVisit')],
  ['a bid', ofSales('投标', '编辑基本信息'), ['主要配置', 'baseConfig'], '确定', inCrm('modifyCrmProjectBid')],
  ['an application', ofSales('投标', '编辑申请信息'), ['随机备件', 'sjBj'], '确定', inCrm('modifyCrmProjectBid')],
  ['a tender', ofSales('投标', '编辑过程信息'), ['备注', 'notes'], '确定', inCrm('modifyCrmProjectBid')],
  ['a product', ofBid('产品信息'), ['规格型号', 'grade'], '确定', inCrm('modifyBatchProjectBidItem')],
  ['a rival', ofBid('参标单位'), ['中标价', 'priceBid'], '确定', inCrm('modifyBatchProjectBidOffer')],
  ['a shipping plan', ofSales('产品发运计划', '编辑详情'), ['到站', 'arrsta'], '确定', inCrm('modifyShippings')],
  [
    'a face',
    ofMine('工作面列表', '编辑'),
    ['硬度', 'miningHardness'],
    '确定',
    inCrm('modifyBatchCrmAsCoalmineWorkfield'),
  ],
  ['a machine', ofMine('设备档案列表', '编辑基本信息'), undefined, '确定', inCrm('modifyCrmAsDevicedoc')],
  ['an archive', serviceArchive, ['售后负责人', 'asEmployeeName'], '确定', inCrm('modifyBatchCrmAsServiceDoc')],
  ['a repair request', repairRequest, ['备注', 'comm'], '确定', inCrm('updateCrmAsWarrantyBillAndTrans')],
  ['a sheet', ofSheet('编辑基本信息'), ['问题描述', 'description'], '仅保存', inCrm('modifyBatchCrmAsRepairTrans')],
  ['a list of parts', ofSheet('编辑清单列表'), undefined, '确定', inCrm('modifyCrmAsRepair')],
  ['a part', part, ['规格', 'specifications'], '确定', inCrm('modifyCrmAsRepair')],
  ['a proposal', draft('100102'), ['改善前问题点', 'beforeNote'], '保存草稿', `${lean}head/updateleanHead`],
  ['a topic', draft('105115'), ['II问题描述', 'problemNote'], '保存草稿', `${lean}keti/updateleanProject`],
  ['a trainee', trainee, undefined, '保存', 'teThreeLevelUseraddEdit'],
  ['a check of a car', listed('100124', 'dangqun/carCheck'), undefined, '确定', 'editCarCheck'],
  ['a trip', listed('100124', 'dangqun/carDispatch', 1), ['到达地点', 'endAddress'], '确定', 'editCarDispatchRecord'],
  ['a car', listed('100123', 'dangqun/carManage'), ['车辆类型', 'carType'], '确定', 'updateQozDqCarinfo'],
  ['an invoice', listed('100002', 'invoice/invoice'), ['总金额', 'invoiceMoney'], '保存', 'invoice_pxm_save'],
  ['a site', afterSales('100143', '客户列表', '编辑'), ['乳化液型号', 'emulsionType'], '提交', 'SHGL_customer_edit'],
  ['a feedback', afterSales('100141', '异常反馈', '修改'), ['备注', 'solutionRemark'], '保存', 'SHGL_ycfk_update'],
]

const timed = /(linkmen|projects|known|plans|faces|devices|services|records|sheets|lists|bills|sites|all)(\.rows)?$/
/** Real records know the time of day, and have lines where the phone has a field of one. */
function makeOdd(demo: Demo, key?: string) {
  for (const [record, { at, fields }] of recordsOf(demo)) {
    const days = Object.entries(fields).filter(([, value]) => /^\d{4}-\d\d-\d\d( 08:00:00)?$/.test(String(value)))
    if (timed.test(at))
      for (const [name, value] of days) Object.assign(record, { [name]: `${String(value).slice(0, 10)} 09:41:07` })
    if (key && fields[key]) Object.assign(record, { [key]: `${fields[key]}\n第二行` })
    // What can still be corrected.
    if (['TA270057', 'KT270009'].includes(String(fields.id)) && 'auditId' in fields)
      Object.assign(record, { auditId: '2' })
    if ('threeLevelUserId' in fields) Object.assign(record, { isEnd: 0 })
  }
}

/** Who has changed it, and when; photos are filed anew. */
const marks = /^(update|create|genDate|examinationPaper)/

for (const [name, open, [label, key] = [], save, call] of corrections)
  test(`${name} is corrected in nothing but what the user changed`, async ({ house, page }) => {
    makeOdd(house.demo, key)
    // Its customer isn't among those that are found, another one whose name begins alike is.
    const list = [{ customerId: 'C507', customerName: '云岭煤业集团有限责任公司长河分公司' }]
    house.fault(`${business}findCustomerList`, { reply: { code: '000000', data: { list } } })
    await open(house, page)
    await expect(top(page).getByRole('button', { name: save, exact: true })).toBeVisible()
    const changes = watchRecords(house.demo)
    let text = ''
    if (label) {
      const field = top(page).getByLabel(label, { exact: true })
      await field.press('Control+End')
      await field.pressSequentially('改7')
      text = await field.inputValue()
    }
    await tap(page, save)
    if (save === '保存草稿') await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
    await expect.poll(() => house.calls(call).at(-1)?.status).toBe(200)
    const { changed, ...others } = changes()
    const fields = changed.flatMap(Object.entries).filter(([field]) => !marks.test(field))
    expect(Object.fromEntries(fields)).toEqual(key ? { [key]: text } : {})
    expect(others).toEqual({ added: [], removed: [] })
  })
