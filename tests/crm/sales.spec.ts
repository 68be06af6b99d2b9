import { recordsOf } from '../../demo/crm/records'
import { choose, setDay } from '../fields'
import { expect, leaveAnyway, passTwoMinutes, said, test, top, wake } from '../house'
import { cards, isAt, line, tap } from '../steps'
import { business, enterCrm, pick, written } from './open'

const projectCalls = `${business}findCrmProjectList` as const

test('market information comes in pages, and what is typed counts at once', async ({ house, page }) => {
  await enterCrm(house, page)
  // Without the user's departments the list goes on, and looks for them again with the next page.
  const employee = '/crm/api/base-service/findEmployeeByCode'
  house.fault(employee, { reply: { code: '000001', message: '未找到员工档案' }, times: 1 })
  // One department alone may come as a number.
  house.fault(`${business}findDeptList`, { reply: { code: '000000', data: 12502 } })
  await tap(page, '市场信息')
  await expect(said(page)).toHaveText('未找到员工档案')
  await expect(cards(page)).toHaveCount(20)
  const pages = () => house.calls(projectCalls).filter(({ data }) => data.pageFlag === '1')
  expect(pages()[0].data).toEqual({
    compId: '901',
    createEmpId: '125104',
    pageFlag: '1',
    pageNum: 1,
    pageSize: 20,
    projectName: '',
    queryCode: '90',
  })
  const end = () => cards(page).last().scrollIntoViewIfNeeded()
  await end()
  await expect(cards(page)).toHaveCount(40)
  const search = top(page).getByPlaceholder('请输入项目名称/使用单位')
  await search.fill('煤矿')
  await end()
  await expect
    .poll(() => pages().map(({ data }) => [data.pageNum, data.projectName, data.depts]))
    .toEqual([
      [1, '', undefined],
      [2, '', ['12502']],
      [3, '煤矿', ['12502']],
    ])
  await search.press('Enter')
  await expect.poll(() => pages().at(-1)!.data).toMatchObject({ pageNum: 1, projectName: '煤矿' })
  await expect(cards(page).filter({ hasNotText: '煤矿' })).toHaveCount(0)
  expect(house.calls(employee)).toHaveLength(2)

  // The phone was away. The way to newer rows isn't under the button for a new one.
  house.fault(projectCalls, { reply: { code: 'ERROR', message: '数据库忙' } })
  await passTwoMinutes(page)
  await wake(page)
  await expect(top(page)).toContainText('内容可能不是最新的：数据库忙')
  house.fault(projectCalls, {})
  await tap(page, '重新加载')
  await expect(top(page)).not.toContainText('内容可能不是最新的')
})

test('a project is followed from the first hint, changed and deleted', async ({ house, page }) => {
  await enterCrm(house, page)
  await tap(page, '市场信息')
  await expect(cards(page)).toHaveCount(20)
  expect(house.calls(projectCalls).at(-1)!.data.depts).toEqual(['12502'])
  const before = await cards(page).first().innerText()
  // The number comes when everything else has been entered.
  let numbered = () => {}
  const number = new Promise<void>(done => (numbered = done))
  house.fault('/crm/api/base-service/findSysBillCode', { delay: number, times: 1 })
  await tap(page, '新增')
  const save = () => tap(page, '确定')
  await save()
  await expect(said(page)).toHaveText('请选择正确的客户名称')
  await pick(page, '终端客户', '长河分', '云岭煤业集团有限责任公司长河分公司')
  // Typing alone changes nothing.
  await top(page).getByRole('button', { name: '终端客户：云岭煤业集团有限责任公司长河分公司' }).click()
  await top(page).getByRole('searchbox').fill('禾丰')
  await expect(top(page).getByRole('option')).toHaveText(/^禾丰矿业/)
  await tap(page, '关闭')
  await expect(top(page).getByRole('button', { name: '终端客户：云岭煤业集团有限责任公司长河分公司' })).toBeVisible()
  await save()
  await expect(said(page)).toHaveText('请输入项目名称')
  await top(page).getByLabel('项目名称').fill('北川 & 100% 新井#1')
  await choose(page, '项目运作模式', '招标')
  await choose(page, '项目所处主阶段', '方案交流')
  // The stage at the same place of the other pattern.
  await choose(page, '项目运作模式', '议标')
  await expect(top(page).getByRole('button', { name: '项目所处主阶段：商务谈判' })).toBeVisible()
  await top(page).getByLabel('单重（吨）').fill('20.15')
  await top(page).getByLabel('需求数量').fill('50')
  await expect(top(page).locator('.labelledRow', { hasText: '总重' })).toContainText('1008')
  await choose(page, '产品分类', '液压支架')
  await choose(page, '矿井类型', '井工矿')
  await choose(page, '项目类型', '大修')
  await save()
  await expect(said(page)).toHaveText('请选择项目状态')
  await choose(page, '项目状态', '跟踪中')
  await setDay(page, '预计招标日期', '2027-03-05')
  await top(page).getByPlaceholder('请输入').last().fill('配件:null')

  // The answer gets lost; the second try doesn't make a second project.
  house.fault(`${business}addCrmProjects`, { lose: true, times: 1 })
  await save()
  expect(house.calls(`${business}addCrmProjects`)).toEqual([])
  numbered()
  await expect(said(page)).toContainText('请求失败')
  // Nor when something is corrected first.
  await top(page).getByLabel('结果').fill('待定')
  await save()
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  await isAt(page, 'pages/crm/business/marketInfo/marketInfo')
  await expect(cards(page).first()).toContainText('北川 & 100% 新井#1')
  await expect(cards(page).filter({ hasText: '新井#1' })).toHaveCount(1)
  const project = written(house, 'addCrmProjects')
  expect(project).toEqual({
    projectNo: expect.stringMatching(/^CRM-XM\d{12}$/),
    projectName: '北川 & 100% 新井#1',
    prjStageId: '22',
    bracketModel: '',
    customerId: 'C507',
    customerName: '云岭煤业集团有限责任公司长河分公司',
    customerCode: 'K1007',
    superCustomerId: 'C501',
    detailedAddress: '山西省太原市云岭煤业镇',
    mineType: '01',
    qtyDemand: '50',
    amountDemand: 0,
    productType: '01',
    biddingDate: '2027-03-05 08:00:00',
    deliveryDate: '',
    operationPattern: '02',
    projectForm: '02',
    followUp: '',
    notes: '配件:null',
    projectStatus: '01',
    deleteFlag: '0',
    crmDeptId: '12502',
    salesEmpId: '125104',
    weight: '20.15',
    totalWeight: 1008,
    result: '',
    confirmFlag: '0',
    reserveId: expect.stringMatching(/.{30}/),
    createEmpId: '125104',
    createEmpName: '魏销售',
    compId: '100',
  })
  // The list behind the pickers has it at once.
  const known = house.calls(projectCalls).findLast(({ data }) => !data.pageFlag)!
  expect(known.time).toBeGreaterThan(house.calls(`${business}addCrmProjects`).at(-1)!.time - 1)
  expect((known.reply as any).data[0].projectName).toBe('北川 & 100% 新井#1')

  await cards(page).first().click()
  await expect(line(page, '备注')).toHaveText('配件:null')
  await expect(line(page, '项目形式')).toHaveText('大修')
  await expect(line(page, '负责销售员')).toHaveText('魏销售')
  await tap(page, '编辑')
  await expect(top(page).getByRole('button', { name: '项目类型：大修' })).toBeVisible()
  await expect(top(page).getByRole('button', { name: '项目所处主阶段：商务谈判' })).toBeVisible()
  await expect(top(page).getByRole('button', { name: '预计招标日期：2027-03-05' })).toBeVisible()
  await top(page).getByLabel('型号').fill('ZY9000')
  house.fault(`${business}modifyCrmProjects`, { delay: 400 })
  await top(page).getByRole('button', { name: '确定' }).dblclick()
  await expect(said(page)).toHaveText('保存成功')
  expect(house.calls(`${business}modifyCrmProjects`)).toHaveLength(1)
  expect(written(house, 'modifyCrmProjects')).toEqual({
    ...project,
    bracketModel: 'ZY9000',
    reserveId: '',
    crmProjectId: expect.any(String),
  })

  // Those below know it too, so that another change from there doesn't put the old text back.
  const isKnown = async () => {
    await tap(page, '编辑')
    await expect(top(page).getByLabel('型号')).toHaveValue('ZY9000')
    await page.goBack()
  }
  await expect(cards(page)).toHaveCount(20)
  await page.goBack()
  await isKnown()
  await page.goBack()
  await cards(page).first().click()
  await isKnown()
  await expect(line(page, '项目名称')).toHaveText('北川 & 100% 新井#1')
  await tap(page, '删除')
  await page.getByRole('button', { name: '取消' }).click()
  expect(house.calls(`${business}delCrmProjects`)).toHaveLength(0)
  for (const [fault, answer] of [
    [{ reply: { code: '000001', message: '项目已投标' }, times: 1 }, '删除失败：项目已投标'],
    [{}, '删除成功'],
  ] as const) {
    house.fault(`${business}delCrmProjects`, fault)
    await tap(page, '删除')
    await expect(page.getByText('确定删除吗？')).toBeVisible()
    await page.getByRole('button', { name: '确定' }).click()
    await expect(said(page)).toHaveText(answer)
  }
  await isAt(page, 'pages/crm/business/marketInfo/marketInfo')
  await expect(cards(page).first()).toHaveText(before, { useInnerText: true })

  // Somebody else's can be changed, not deleted.
  await cards(page).nth(1).click()
  await expect(top(page).getByRole('button', { name: '编辑' })).toBeVisible()
  await expect(top(page).getByRole('button', { name: '删除' })).toHaveCount(0)

  // Nothing can be done with what is gone, on the pages below either.
  await page.goBack()
  await page.goBack()
  await expect(top(page).getByText('该记录已不在列表中')).toBeVisible()
  await expect(top(page).getByRole('button', { name: /编辑|删除/ })).toHaveCount(0)
  await page.goBack()
  await expect(cards(page).first()).not.toContainText('新井#1')

  // Whoever has left meanwhile isn't called away by a late answer.
  const projectInfo = { crmProjectId: '3050', salesEmpId: '125104' }
  await house.open(page, '/pages/crm/business/marketInfo/marketDetail', { projectInfo })
  let answer = () => {}
  house.fault(`${business}delCrmProjects`, { delay: new Promise<void>(done => (answer = done)) })
  await tap(page, '删除')
  await page.getByRole('button', { name: '确定' }).click()
  await leaveAnyway(page)
  await expect(cards(page).first()).toBeVisible()
  answer()
  await expect(said(page)).toHaveText('市场信息：删除成功')
  await isAt(page, 'pages/crm/business/marketInfo/marketInfo$')
})

test('a record whose name was corrected is still shown, though nobody finds it by the old one', async ({
  house,
  page,
}) => {
  await enterCrm(house, page)
  await tap(page, '市场信息')
  const search = top(page).getByRole('searchbox')
  await search.fill('云岭二矿乳化液')
  await search.press('Enter')
  await expect(cards(page)).toHaveCount(1)
  // What was typed since counts for the next search only.
  await search.fill('没有这个项目')
  await cards(page).click()
  await expect(line(page, '项目名称')).toHaveText('云岭二矿乳化液泵站项目')
  await passTwoMinutes(page)
  const found = page.waitForResponse(/findCrmProjectList/)
  await wake(page)
  expect((await found).request().postDataJSON()).toMatchObject({ projectName: '云岭二矿乳化液' })
  await tap(page, '编辑')
  await top(page).getByLabel('项目名称').fill('云岭二矿清水泵站项目')
  await tap(page, '确定')
  await isAt(page, 'pages/crm/business/marketInfo/marketInfo$')
  await page.goBack()
  await expect(line(page, '项目名称')).toHaveText('云岭二矿清水泵站项目')
})

test('a record is still shown though a newer one has moved it to the next page of its list', async ({
  house,
  page,
}) => {
  await enterCrm(house, page)
  await tap(page, '市场信息')
  await expect(cards(page)).toHaveCount(20)
  // Without scrolling, which would load the next page.
  await cards(page).last().dispatchEvent('click')
  const name = await line(page, '项目名称').textContent()
  const { rows } = recordsOf(house.demo).projects
  rows.unshift({ ...rows[0], crmProjectId: '9999' })
  await passTwoMinutes(page)
  const next = page.waitForResponse(
    response => /findCrmProjectList/.test(response.url()) && response.request().postDataJSON().pageNum === 2,
  )
  await wake(page)
  await (await next).finished()
  await expect(line(page, '项目名称')).toHaveText(name!)
})

test('a record that is opened while its list grows can be changed at once', async ({ house, page }) => {
  await enterCrm(house, page)
  await tap(page, '市场信息')
  await expect(cards(page)).toHaveCount(20)
  let answer = () => {}
  house.fault(projectCalls, { delay: new Promise<void>(done => (answer = done)) })
  await cards(page).last().scrollIntoViewIfNeeded()
  await expect(top(page).getByText('加载中')).toBeVisible()
  await cards(page).last().click()
  await tap(page, '编辑')
  await isAt(page, 'pages/crm/business/marketInfo/marketAdd')
  answer()
})

test('a contact keeps its customer when only the phone number is corrected', async ({ house, page }) => {
  await enterCrm(house, page)
  await tap(page, '联系人')
  await tap(page, '新增')
  const save = () => tap(page, '确定')
  await save()
  await expect(said(page)).toHaveText('请选择一个客户')
  await pick(page, '所属客户', '云岭', '云岭煤业集团有限责任公司')
  await save()
  await expect(said(page)).toHaveText('请填写联系人姓名')
  await top(page).getByLabel('联系人', { exact: true }).fill('钟机电')
  await save()
  await expect(said(page)).toHaveText('请填写联系人手机')
  await top(page).getByLabel('手机号').fill('13900000001')
  await choose(page, '民族', '汉族')
  house.fault(`${business}addCrmLinkmans`, { reply: { code: '000001', message: '该联系人已存在' }, times: 1 })
  await save()
  await expect(said(page)).toHaveText('该联系人已存在')
  house.fault(`${business}addCrmLinkmans`, { lose: true, times: 1 })
  await save()
  await expect(said(page)).toContainText('请求失败')
  await top(page).getByLabel('职务').fill('科长')
  await save()
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  const contact = written(house, 'addCrmLinkmans')
  expect(contact).toMatchObject({
    linkmanName: '钟机电',
    customerId: 'C501',
    nation: '01',
    sex: '',
    createEmpId: '125104',
    crmDeptId: '12502',
    salesEmpId: '125104',
    compId: '100',
  })
  // The list behind names and pickers has the new one.
  const known = () => house.calls(`${business}findCrmLinkmanList`).findLast(({ data }) => data.pageFlag === '0')!
  await expect.poll(() => JSON.stringify(known().reply)).toContain('钟机电')

  // It is there once, as it was saved first.
  await cards(page).filter({ hasText: '钟机电' }).click()
  await expect(line(page, '职务')).toHaveText('')
  await expect(line(page, '性别')).toHaveText('未知')
  await expect(line(page, '民族')).toHaveText('汉族')
  // A branch whose name begins alike is found first.
  const found = page.waitForResponse(/findCustomerList/)
  await tap(page, '编辑')
  await (await found).finished()
  await top(page).getByLabel('手机号').fill('13900000002')
  await save()
  await expect(said(page)).toHaveText('保存成功')
  expect(written(house, 'modifyCrmLinkmans')).toMatchObject({
    linkmanName: '钟机电',
    customerId: 'C501',
    customerName: '云岭煤业集团有限责任公司',
    mobileNo: '13900000002',
    updateEmpId: '125104',
  })
  await isAt(page, 'pages/crm/business/linkman/linkman$')
  await page.goBack()
  await expect(line(page, '手机号')).toHaveText('13900000002')
  await page.goBack()
  await expect(cards(page).filter({ hasText: '钟机电' })).toContainText('13900000002')

  // Without an answer to the look-up everything is there all the same.
  await cards(page).filter({ hasText: '钟机电' }).click()
  house.fault(`${business}findCustomerList`, { refuse: '客户服务维护中', times: 1 })
  await tap(page, '编辑')
  await expect(said(page)).toHaveText('客户服务维护中')
  await expect(top(page).getByLabel('手机号')).toHaveValue('13900000002')
  await save()
  await expect.poll(() => house.calls(`${business}modifyCrmLinkmans`)).toHaveLength(2)
  expect(written(house, 'modifyCrmLinkmans')).toMatchObject({ customerId: 'C501', nation: '01' })

  // A customer that isn't among those found stays all the same.
  const gone = { crmLinkmanId: '801', customerId: 'C9', customerName: '云岭煤业' }
  const query = { addType: 1, linkmanInfo: { ...contact, ...gone }, oldPage: 'payVisitAdd' }
  await house.open(page, '/pages/crm/business/linkman/linkmanEdit', query)
  await expect(top(page).getByRole('button', { name: '所属客户：云岭煤业', exact: true })).toBeVisible()
  await save()
  await isAt(page, 'pages/crm/business/payVisit/payVisitAdd')
  expect(written(house, 'modifyCrmLinkmans')).toMatchObject({ customerId: 'C9' })
})

test('a customer is found by name and read in words; its form says that it can’t be saved', async ({ house, page }) => {
  await enterCrm(house, page)
  await tap(page, '客户')
  await top(page).getByPlaceholder('客户名称').fill('A&B井 100% 控股#2')
  await top(page).getByPlaceholder('客户名称').press('Enter')
  await expect(cards(page)).toHaveText(['东源煤矿 A&B井 100% 控股#2东源-K1006'])
  await cards(page).click()
  await expect(top(page).locator('h2')).toHaveText(['基本信息', '其它信息', '详细信息', '开票信息'])
  for (const [label, text] of [
    ['客户名称', '东源煤矿 A&B井 100% 控股#2'],
    ['所属销售区域', '东北'],
    ['企业性质', '合资企业'],
    ['国别区域', '国内'],
    ['客户等级', '一般客户'],
    ['信息来源', '网上招标公告'],
    ['锁定状态', '未锁定'],
    ['企业背景', ''],
  ])
    await expect(line(page, label)).toHaveText(text)
  await tap(page, '编辑基本信息')
  await expect(top(page).getByRole('radio', { name: '合资企业' })).toBeChecked()
  await expect(top(page).getByText('暂不支持在手机上保存客户信息')).toBeInViewport()
  const calls = house.demo.journal.length
  await tap(page, '确定')
  await expect(said(page)).toHaveText('暂不支持在手机上保存客户信息')
  expect(house.demo.journal).toHaveLength(calls)
})
