import type { Page } from '@playwright/test'
import { choose, setDay } from '../fields'
import { asked, expect, findLine, type House, said, test, top } from '../house'
import { cards, isAt, line, tap } from '../steps'
import { business, enterCrm, pick, written } from './open'

const listed = `${business}findCrmProjectBid` as const
const field = (page: Page, label: string) => top(page).getByRole('button', { name: new RegExp(`^${label}：`) })
const card = (page: Page, title: string) =>
  top(page)
    .locator('section')
    .filter({ has: page.getByRole('heading', { name: title, exact: true }) })

async function openBids(house: House, page: Page) {
  await enterCrm(house, page)
  await tap(page, '投标')
  await expect(cards(page)).toHaveCount(20)
}

/** The form is sent, and a fresh list has taken its place. */
async function save(page: Page) {
  await tap(page, '确定')
  await expect(said(page)).toHaveText('保存成功')
  await isAt(page, 'pages/crm/business/bid/bid$')
  await expect(cards(page)).toHaveCount(20)
}

/** The bid as the server has it. */
const onServer = (house: House, at = 0) => (house.calls(listed).at(-1)!.reply as any).data.list[at]

test('a bid is filed for a customer, then for one of their projects', async ({ house, page }) => {
  await openBids(house, page)
  expect(house.calls(listed).at(-1)!.data).toEqual({
    compId: '901',
    deleteFlag: '0',
    employeeId: '125104',
    pageFlag: '1',
    pageNum: 1,
    pageSize: 20,
    queryCriteria: '',
    queryCode: '90',
    startDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
    endDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
    remindFlag: '',
  })
  // Without its customer's name a bid is found by who invites the tenders.
  await expect(cards(page).nth(2)).toContainText('客户：东源使用单位：')
  await tap(page, '新增')
  await expect(top(page).getByLabel('单据编号')).toHaveValue(/^CRM-TB\d{12}$/)
  await pick(page, '招标单位', '北川', '北川能源有限公司')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('请选择一个客户')
  await pick(page, '客户名称', '东源', '东源煤矿 A&B井 100% 控股#2')
  await expect(field(page, '招标单位')).toHaveText('东源煤矿 A&B井 100% 控股#2')

  // Neither another range nor half a name parts the customer from its id.
  await top(page).getByRole('switch').click()
  await expect(said(page)).toHaveText('我的客户')
  await field(page, '客户名称').click()
  await top(page).getByRole('searchbox').fill('')
  await expect(top(page).getByRole('option')).toHaveCount(5)
  expect(house.calls(`${business}findMyCustomerList`).at(-1)!.data).toEqual({
    compid: '100',
    employeeId: '125104',
    queryCriteria: '',
  })
  await top(page).getByRole('searchbox').fill('禾')
  await expect(top(page).getByRole('option')).toHaveText(/^禾丰矿业/)
  await tap(page, '关闭')
  await expect(field(page, '客户名称')).toHaveText('东源煤矿 A&B井 100% 控股#2')

  await setDay(page, '招标时间', '2027-03-05')
  house.fault(`${business}addCrmProjectBid`, { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toContainText('请求失败')
  // The server has the bid; what is corrected now doesn't make another one.
  await top(page).getByLabel('交货期').fill('60天')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  expect(written(house, 'addCrmProjectBid')).toEqual({
    compId: '100',
    confirm: '0',
    createEmpId: '125104',
    createEmpName: '魏销售',
    crmDeptId: '12502',
    salesEmpId: '125104',
    deleteFlag: '0',
    status: '0',
    approvalFlag: '0',
    priceWeight: 0,
    suggestPrice: 0,
    tbBzj: 0,
    unitPrice: 0,
    weightSum: 0,
    ycFxScore: 0,
    inputDate: '2027-03-05',
    bidDate: '2027-03-05',
    customerId: 'C506',
    customerName: '东源煤矿 A&B井 100% 控股#2',
    areaCode: '3',
    customerZdId: 'C506',
    crmProjectId: '',
    customerZdName: '',
    bidNo: '',
    jhDate: '',
    billNo: expect.stringMatching(/^CRM-TB\d{12}$/),
    payType: '',
    csFlag: null,
    baseConfig: '',
    tenderId: '',
    dwType: '',
    prjMember: '',
  })
  expect(house.calls(`${business}addCrmProjectBid`)).toHaveLength(1)

  // Projects are those of the customer; with another customer the project goes.
  await tap(page, '新增')
  await pick(page, '客户名称', '禾丰', '禾丰矿业')
  await field(page, '项目名称').click()
  await expect(top(page).getByRole('option').first()).toContainText('禾丰煤矿')
  await expect(top(page).getByRole('option').filter({ hasNotText: '禾丰煤矿' })).toHaveCount(0)
  await top(page).getByRole('option').first().click()
  await expect(field(page, '项目名称')).toContainText('禾丰煤矿')
  await pick(page, '客户名称', '北川', '北川能源有限公司')
  await expect(field(page, '项目名称')).toHaveText('请选择项目名称')
  await pick(page, '招标单位', '长河', '长河煤电股份有限公司')
  await pick(page, '项目名称', '乳化', '北川煤矿乳化液泵站项目')
  await pick(page, '设计单位', '西部', '西部矿山工程设计院')
  await save(page)
  expect(written(house, 'addCrmProjectBid')).toMatchObject({
    customerId: 'C502',
    customerZdId: 'C504',
    crmProjectId: expect.stringMatching(/^30\d\d$/),
    designName: 'T6',
  })
})

test('each section is changed by itself; long texts come back whole', async ({ house, page }) => {
  await openBids(house, page)
  const before = onServer(house)
  const text = `质保金10%，图号#7 & "A\\B"\n第二行 +1\n${'长'.repeat(3000)}`

  await cards(page).first().click()
  await expect(line(page, '结构、特殊工艺要求')).toHaveText('立柱镀层为双层；\n结构件焊后整体退火', {
    useInnerText: true,
  })
  await tap(page, '编辑申请信息')
  await expect(top(page).getByLabel('客户名称')).toHaveCount(0)
  await expect(top(page).getByRole('radio', { name: '未确认' })).toBeChecked()
  await top(page).getByLabel('罚款条款').fill(text)
  await top(page).getByLabel('随机备件').fill('100% #2')
  // The CRM's login has ended meanwhile; the next try brings another one.
  house.demo.crmLogins.clear()
  await tap(page, '确定')
  await expect(said(page)).toContainText('登录已过期')
  house.fault(`${business}modifyCrmProjectBid`, { reply: { code: '000001', message: '投标已归档' }, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toHaveText('投标已归档')
  await save(page)
  const application = written(house, 'modifyCrmProjectBid')
  expect(application).toMatchObject({ prjBidId: before.prjBidId, bidDate: before.bidDate, fkInfo: text, maz: '1' })
  expect(Object.keys(application).sort()).toEqual(
    [
      'prjBidId bidDate market dkZd ffZd jgZd mfZd sjBj tsGy confirm maz lastInfo briefInfo followInfo keyInfo',
      'competeInfo biderGuess hkInfo fkInfo fyInfo proJecInfo',
    ]
      .join(' ')
      .split(' ')
      .sort(),
  )
  // The bid's page stays below the fresh list, and knows what was saved.
  expect(onServer(house)).toEqual({ ...before, ...application, compId: '901' })
  await page.goBack()
  await expect(line(page, '罚款条款')).toHaveText(text, { useInnerText: true })
  await tap(page, '编辑过程信息')
  await top(page).getByLabel('交货期').fill('120天')
  await expect(field(page, '中标厂家')).toHaveText('QOZ液压支架制造公司')
  await choose(page, '招标状态', '已开标')
  await top(page).getByRole('radio', { name: '失标' }).check()
  await top(page).getByLabel('备注').fill('价高 2%')
  await save(page)
  const process = written(house, 'modifyCrmProjectBid')
  expect(process).toMatchObject({ bidStatus: '03', bidFlag: '2', notes: '价高 2%', tenderType: '01', suggestPrice: 0 })
  expect(Object.keys(process).sort()).toEqual(
    [
      'prjBidId bidDate statusId endId suggestPrice biderCandidateId biderCandidatePrice jhDate payType csFlag',
      'tenderType bidStatus dkFlag bidReturn ycFxFlag ycFxScore bidFlag unbidNotes notes unitPrice priceBid',
      'priceWeight cgFl openDate zbFlag zbType zgdFl zjJg techEmpId',
    ]
      .join(' ')
      .split(' ')
      .sort(),
  )
  await expect
    .poll(() => onServer(house))
    .toMatchObject({ designName: 'T5', biDerId: 'T3', fkInfo: text, bidFlag: '2' })

  // Changed from the same page, the basic section doesn't take back what both show.
  await page.goBack()
  await tap(page, '编辑基本信息')
  await expect(top(page).getByLabel('交货期')).toHaveValue('120天')
  await pick(page, '招标单位', '长河', '长河煤电股份有限公司')
  await save(page)
  expect(written(house, 'modifyCrmProjectBid')).toMatchObject({ jhDate: '120天', customerZdId: 'C504' })
  await page.goBack()
  await expect(line(page, '招标单位')).toHaveText('长河')
  await page.goBack()
  await cards(page).first().click()
  await expect(line(page, '招标单位')).toHaveText('长河')

  // The basic section keeps what nobody touched, also lines in a field that is meant for one.
  const bidInfo = { ...onServer(house), prjMember: '魏销售\n潘工程' }
  house.fault(`${business}findCustomerList`, { status: 500 })
  await house.open(page, '/pages/crm/business/bid/bidAdd', { addType: 1, bidInfo })
  await expect(field(page, '设计单位')).toHaveText('衡岭煤炭设计研究院')
  await top(page).getByLabel('项目参与人员').press('End')
  await top(page).getByLabel('项目参与人员').pressSequentially('、曹')
  await tap(page, '确定')
  await expect.poll(() => house.calls(`${business}modifyCrmProjectBid`)).toHaveLength(6)
  const basic = written(house, 'modifyCrmProjectBid')
  expect(basic).toMatchObject({
    customerId: before.customerId,
    customerName: before.customerName,
    customerZdId: 'C504',
    crmProjectId: before.crmProjectId,
    prjMember: expect.stringMatching(/^魏销售.*\n潘工程/),
  })
  expect(basic).not.toHaveProperty('areaCode')
  expect(basic).not.toHaveProperty('designName')
})

test('a changed bid is shown as it is now, and as it was while that does not come', async ({ house, page }) => {
  await openBids(house, page)
  await cards(page).nth(1).click()
  const unit = line(page, '使用单位')
  const before = await unit.innerText()
  const edit = top(page).getByRole('button', { name: '编辑基本信息' })
  async function change(name: string) {
    await edit.click()
    await top(page).getByLabel('使用单位').fill(name)
    await save(page)
  }
  await change('北川新井')

  // A card that hasn't heard of it yet leads there too.
  let answer = () => {}
  house.fault(listed, { delay: new Promise<void>(done => (answer = done)) })
  await page.goBack()
  await page.goBack()
  await cards(page).nth(1).click()
  await expect(unit).toHaveText(before)
  // From here the old one would be put back.
  await expect(edit).toBeDisabled()
  answer()
  await expect(unit).toHaveText('北川新井')

  await change('北川二号井')
  house.fault(listed, { status: 502 })
  await page.goBack()
  await expect(top(page).getByText('内容可能不是最新的')).toBeVisible()
  await expect(unit).toHaveText('北川新井')
  await expect(edit).toBeDisabled()
  house.fault(listed, {})
  await tap(page, '重新加载')
  await expect(unit).toHaveText('北川二号井')
  await expect(edit).toBeEnabled()
})

test('products and rivals of a bid are added, changed and deleted', async ({ house, page }) => {
  await openBids(house, page)
  const { prjBidId, billNo } = onServer(house)
  await cards(page).first().click()
  await expect(card(page, '产品信息').getByRole('button', { name: ' × ' })).toHaveText([
    '中部支架ZY8000/25/50D × 120',
    'ZYT12000 × 6',
  ])
  await tap(page, '新增产品信息')
  await expect(field(page, '产品分类')).toHaveText('液压支架')
  await expect(field(page, '计量单位')).toHaveText('架')
  for (const [label, message] of [
    ['产品名称', '请填写产品名称'],
    ['规格型号', '请填写产品规格'],
    ['数量', '请填写产品数量'],
    ['单重', '请填写产品单重'],
  ]) {
    await tap(page, '确定')
    await expect(said(page)).toHaveText(message)
    await top(page).getByLabel(label, { exact: true }).fill('7')
  }
  await choose(page, '产品分类', '乳化液')
  await expect(top(page).getByLabel('产品名称')).toHaveValue('乳化液')
  await expect(field(page, '计量单位')).toHaveText('请选择')
  await choose(page, '产品分类', '刮板输送机')
  await expect(field(page, '计量单位')).toHaveText('台')
  house.fault(`${business}addBatchProjectBidItem`, { delay: 400 })
  await top(page).getByRole('button', { name: '确定' }).dblclick()
  await expect(said(page)).toHaveText('保存成功')
  expect(house.calls(`${business}addBatchProjectBidItem`)).toHaveLength(1)
  const product = {
    productClassId: 'P2',
    productName: '刮板输送机',
    grade: '7',
    qty: '7',
    weight: '7',
    actQuoAmount: '',
    calTonUnitPrice: '',
    actTonUnitPrice: '',
    obtainDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
    productDesc: '',
    productUnit: '02',
    prjBidId,
    billNo,
  }
  expect(written(house, 'addBatchProjectBidItem')).toEqual({
    ...product,
    compId: '100',
    createEmpId: '125104',
    createEmpName: '魏销售',
  })
  await isAt(page, 'pages/crm/business/bid/bid$')

  // The classes don't come: class and unit stay as they were.
  await cards(page).first().click()
  await card(page, '产品信息').getByRole('button', { name: '刮板输送机7 × 7' }).click()
  await expect(line(page, '计量单位')).toHaveText('台')
  house.fault(`${business}findCrmProductClassList`, { status: 500, times: 1 })
  await tap(page, '编 辑')
  const missing = top(page).getByText('部分选项没有加载出来')
  await expect(missing).toBeVisible()
  await expect(field(page, '计量单位')).toHaveText('台')
  await top(page).getByLabel('数量').fill('8')
  // As soon as the phone has its line again they are there, and what was entered stays.
  await findLine(page)
  await expect(missing).toBeHidden()
  await expect(field(page, '产品分类')).toHaveText('刮板输送机')
  await save(page)
  expect(written(house, 'modifyBatchProjectBidItem')).toEqual({
    ...product,
    qty: '8',
    compId: '901',
    id: expect.any(String),
    updateEmpId: '125104',
  })

  // Those below know it too.
  await page.goBack()
  await expect(line(page, '数量')).toHaveText('8')
  await page.goBack()
  await card(page, '产品信息').getByRole('button', { name: '刮板输送机7 × 8' }).click()
  await tap(page, '删 除')
  await asked(page).getByRole('button', { name: '取消' }).click()
  expect(house.calls(`${business}delBatchProjectBidItem`)).toHaveLength(0)
  for (const [fault, answer] of [
    [{ reply: { code: '000001', message: '产品已报价' }, times: 1 }, '产品已报价'],
    [{}, '删除成功'],
  ] as const) {
    house.fault(`${business}delBatchProjectBidItem`, fault)
    await tap(page, '删 除')
    await asked(page).getByRole('button', { name: '确定' }).click()
    await expect(said(page)).toHaveText(answer)
  }
  expect(written(house, 'delBatchProjectBidItem')).toEqual({ compId: '100', id: expect.any(String) })
  await isAt(page, 'pages/crm/business/bid/bid$')

  await cards(page).first().click()
  await expect(card(page, '产品信息').getByRole('button', { name: ' × ' })).toHaveCount(2)
  await tap(page, '新增参标单位')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('请选择一个参标单位')
  await pick(page, '参标单位', '北原', '北原支架集团')
  house.fault(`${business}addBatchProjectBidOffer`, { lose: true, times: 1 })
  await tap(page, '确定')
  await expect(said(page)).toContainText('请求失败')
  await top(page).getByLabel('一次报价').fill('4700万')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  const offer = written(house, 'addBatchProjectBidOffer')
  expect(offer).toMatchObject({ tenderIn: 'T4', priceFirst: '', bidFlag: '', prjBidId, billNo, compId: '100' })
  await cards(page).first().click()
  await card(page, '参标单位').getByRole('button', { name: '北原支架集团' }).click()
  await expect(line(page, '是否中标')).toHaveText('未知')
  await tap(page, '编辑参标单位')
  await top(page).getByRole('radio', { name: '是', exact: true }).check()
  await save(page)
  expect(written(house, 'modifyBatchProjectBidOffer')).toEqual({
    ...offer,
    createEmpId: undefined,
    createEmpName: undefined,
    bidFlag: 'Y',
    compId: '901',
    id: expect.any(String),
    updateEmpId: '125104',
  })

  // What belongs to a bid without a number isn't lost either.
  await house.open(page, '/pages/crm/business/bid/bidOfferAdd', { addType: 0, prjBidId, billNo: '' })
  await pick(page, '参标单位', '北原', '北原支架集团')
  await save(page)
  expect(written(house, 'addBatchProjectBidOffer')).toMatchObject({ prjBidId, billNo: '' })
})

test('the measurement of a price is seen and urged', async ({ house, page }) => {
  const urged = '/measure/jeecg-boot/jtcrm/vBapuCrmSalMcontTz/pushJgcs'
  await openBids(house, page)
  const { prjBidId } = onServer(house)
  await cards(page).first().click()
  await expect(line(page, '测算进度')).toHaveText('进行中')
  await expect(line(page, '液压审核时间')).toHaveText(/^\d{4}-\d\d-\d\d 14:20:00$/)
  await expect(line(page, '仓储审核时间')).toHaveText('')
  await expect(card(page, '参标单位').getByRole('button')).toHaveText([
    '',
    '衡岭矿山装备有限公司',
    '泰川重型机械有限公司',
  ])
  await expect(card(page, '审批信息').getByRole('listitem')).toHaveText([
    /^俞销售：同意投标 *销售员 *通过$/,
    /^任经理.*待审$/,
    /待审$/,
  ])
  const last = card(page, '审批信息').getByRole('listitem').last()
  await last.scrollIntoViewIfNeeded()
  const urge = async (answer: string) => {
    await tap(page, '加催')
    await expect(said(page)).toHaveText(answer)
  }
  house.fault(urged, { lose: true, times: 1 })
  await tap(page, '加催')
  await expect(said(page)).toContainText('请求失败')
  await urge('加催成功')
  expect(house.calls(urged)).toHaveLength(1)
  const [call] = house.calls(urged)
  expect(call.data).toEqual({ csbh: `CS${prjBidId}`, empNo: '125104' })
  expect(call.headers).not.toHaveProperty('authorization')
  // Taken is taken, though nothing more comes after that.
  await page.route(/\/crm\//, route => route.abort())
  await urge('加催成功')
  const again = top(page).getByRole('button', { name: '重新加载' })
  await expect(again).toHaveCount(1)
  await expect(said(page)).toHaveText('加催成功')
  await expect(line(page, '测算进度')).toBeVisible()
  await page.unroute(/\/crm\//)
  await again.click()
  await expect(again).toHaveCount(0)
  await urge('加催失败：测算已完成')

  // Nobody deletes a bid from here.
  const addresses = () => [...new Set(house.demo.journal.map(({ url }) => url))]
  const called = addresses()
  await tap(page, '删除')
  await asked(page).getByRole('button', { name: '确定' }).click()
  await expect(said(page)).toHaveText('暂不支持在手机上删除投标')
  expect(addresses()).toEqual(called)
  // What was read anew meanwhile has left the page at its place.
  await expect(last).toBeInViewport()
  await page.goBack()

  let measured = () => {}
  house.fault(`${business}findPriceMeasureProgress`, { delay: new Promise<void>(done => (measured = done)), times: 1 })
  await cards(page).first().click()
  await urge('测算信息加载中，请稍候')
  measured()
  await page.goBack()

  // Without the number of a measurement there is nothing to urge.
  house.fault(`${business}findPriceMeasureProgress`, { status: 500, times: 1 })
  house.fault(`${business}findProjectBidItemList`, { status: 500, times: 1 })
  await cards(page).first().click()
  await expect(top(page).getByText('部分信息没有加载出来')).toBeVisible()
  await expect(card(page, '参标单位')).toBeVisible()
  await expect(card(page, '产品信息')).toHaveCount(0)
  await urge('没有取得测算单号，无法加催')
  await tap(page, '重新加载')
  await expect(card(page, '产品信息')).toBeVisible()
  await expect(line(page, '质量部审核时间')).not.toHaveText('')
  await page.goBack()

  await cards(page).nth(1).click()
  await expect(line(page, '测算进度')).toHaveText('未开始')
  await expect(line(page, '是否测算').first()).toHaveText('未测算')
  await expect(card(page, '测算信息')).toHaveCount(0)
  await urge('测算尚未开始，无法加催')
  expect(house.calls(urged)).toHaveLength(3)
  await house.open(page, '/pages/crm/business/bid/bidDetail', { bidInfo: { prjBidId, billNo: 'x', statusId: '' } })
  await expect(line(page, '是否测算')).toHaveText(['未知', '未知'])
  await expect(line(page, '确认标志')).toHaveText('未知')
  await expect(line(page, '投标确认')).toHaveText('未知')
})

test('money that came back belongs to the loan in view', async ({ house, page }) => {
  const repayments = `${business}findCrmInterfaceBapuBidConDetailList` as const
  await openBids(house, page)
  const { prjBidId } = onServer(house)
  await cards(page).first().click()
  let answer = () => {}
  house.fault(repayments, { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await tap(page, '回款')
  const tab = (nth: number) => top(page).getByRole('tab', { name: `JK${prjBidId}${nth}` })
  const titles = top(page).getByRole('heading', { level: 2 })
  await expect(tab(1)).toHaveAttribute('aria-selected', 'true')
  await tab(2).click()
  await expect(titles).toHaveText(['回款详情-抵扣中标服务费'])
  await expect(line(page, '确认')).toHaveText('新建')
  await expect(line(page, '审批标记')).toHaveText('')
  const late = page.waitForResponse(/BapuBidConDetailList/)
  answer()
  await (await late).finished()
  await expect(titles).toHaveText(['回款详情-抵扣中标服务费'])

  house.fault(repayments, { status: 500, times: 1 })
  await tab(1).click()
  await expect(top(page).getByText('回款没有加载出来')).toBeVisible()
  await expect(titles).toHaveCount(0)
  await tap(page, '重新加载')
  await expect(titles).toHaveText(['回款详情-投标保证金退回', '回款详情-转履约保证金'])
  await expect(line(page, '确认')).toHaveText(['已确认', ''])
  await expect(line(page, '确认人')).toHaveText(['任经理', ''])
  await expect(line(page, '维护人')).toHaveText(['魏销售', '魏销售'])
  await expect(line(page, '审批标记')).toHaveText(['已审核', '退回修改'])

  await tap(page, '新增')
  await expect(field(page, '类型')).toHaveText('投标保证金退回')
  const calls = house.demo.journal.length
  await tap(page, '保存')
  await expect(said(page)).toHaveText('暂不支持在手机上保存回款')
  expect(house.demo.journal).toHaveLength(calls)
  await tap(page, '取消')
  await page.goBack()

  await tap(page, '借款')
  await expect(line(page, '开户行')).toHaveText('工商银行矿区支行')
  await top(page).getByRole('tab').last().click()
  await expect(line(page, '收款单位')).toHaveText('华诚招标代理有限公司')
  await page.goBack()
  await page.goBack()
  await cards(page).nth(1).click()
  await tap(page, '回款')
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '新增' })).toHaveCount(0)
})

test('loans and what came back of them are there as soon as the phone has its line again', async ({ house, page }) => {
  const calls = [
    `${business}findCrmInterfaceBapuBidConList`,
    `${business}findCrmInterfaceBapuBidConDetailList`,
  ] as const
  await openBids(house, page)
  await cards(page).first().click()
  for (const call of calls) house.fault(call, { drop: true })
  await tap(page, '回款')
  await expect(top(page).getByText('加载失败')).toBeVisible()
  house.fault(calls[0], {})
  await findLine(page)
  await expect(top(page).getByText('回款没有加载出来')).toBeVisible()
  house.fault(calls[1], {})
  await findLine(page)
  await expect(top(page).getByRole('heading', { name: '回款详情-投标保证金退回' })).toBeVisible()
})
