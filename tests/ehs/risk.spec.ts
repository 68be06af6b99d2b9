import type { Page } from '@playwright/test'
import { choose } from '../fields'
import { expect, findLine, leaveAnyway, said, test, top } from '../house'
import { button, card, openButton } from '../steps'
import { ROUNDS, SECOND_ROUNDS } from './forms'

const cell = (page: Page, name: string) => top(page).getByRole('cell', { name, exact: true })
/** The rows of the table in view, cells joined by "|". */
const rows = (page: Page) =>
  top(page)
    .getByRole('row')
    .evaluateAll(all => all.map(row => [...row.children].map(cell => cell.textContent.trim()).join('|')))
const cards = (page: Page) => top(page).getByRole('article')
const TRAINING = '安全培训'

test('the risk ledger leads to a department’s risk points, three pages of them, and to their measures', async ({
  house,
  page,
}) => {
  await house.login(page)
  house.fault('riskTableList', { drop: true })
  await openButton(house, page, ROUNDS, '风险台账')
  await expect(top(page)).toContainText('加载失败')
  // It comes with the line.
  house.fault('riskTableList', {})
  await findLine(page)
  await expect
    .poll(() => rows(page))
    .toEqual(['部门|风险总数|重大风险|较大风险|一般风险|低风险', '安全环保部|1|0|0|0|1', '机加工厂|26|2|2|22|0'])
  await cell(page, '机加工厂').click()
  await expect(cards(page)).toHaveCount(10)
  await cards(page).last().scrollIntoViewIfNeeded()
  await expect(async () => {
    await page.mouse.wheel(0, 9000)
    await expect(cards(page)).toHaveCount(26, { timeout: 300 })
  }).toPass()
  const lists = () => house.calls('get_list').map(({ data }) => data)
  const asked = { pageSize: 10, approvalStatus: 1, factoryId: '10005' }
  expect(lists()).toEqual([1, 2, 3].map(pageNum => ({ ...asked, pageNum })))

  // A choice ends those below it.
  await button(page, '筛选').click()
  await expect(button(page, '部门：信息部')).toBeVisible()
  await choose(page, '部门', '机加工厂')
  await choose(page, '工区', '车工工区')
  await choose(page, '班组', '车工一班')
  await choose(page, '工区', '铣工工区')
  await choose(page, '风险等级', '较大风险')
  await top(page).getByPlaceholder('请输入风险名称').fill('行车')
  await button(page, '搜索').click()
  await expect(cards(page)).toHaveCount(1)
  expect(lists().at(-1)).toEqual({
    ...asked,
    companyId: '1',
    riskWorkAreaId: '1000502',
    riskTeamId: '',
    riskClassify: '',
    riskGrade: 2,
    riskName: '行车',
    pageNum: 1,
  })

  await button(page, '查看').click()
  await expect(top(page)).toContainText('较大风险')
  await button(page, '钢丝绳').click()
  await expect(top(page).getByText('绳端固定可靠')).toBeVisible()
  await button(page, '吊钩').click()
  await expect(top(page).getByText('防脱装置完好')).toBeVisible()
  await expect(top(page).getByText('绳端固定可靠')).toBeHidden()
})

test('an audited risk point leaves the list, whose filter stays, and the menu counts one less', async ({
  house,
  page,
}) => {
  await house.login(page, '100104')
  await house.tab(page, '业务').click()
  const entry = top(page)
    .locator('section')
    .filter({ has: page.getByText(ROUNDS, { exact: true }) })
    .getByRole('button', { name: /风险审核/ })
  await expect(entry).toContainText('3')
  await entry.click()
  await expect(cards(page)).toHaveCount(3)
  await button(page, '筛选').click()
  await button(page, '搜索').click()
  await expect(said(page)).toHaveText('请至少选择一个部门或填写风险名称')
  await choose(page, '部门', '机加工厂')
  await choose(page, '风险等级', '一般风险')
  await button(page, '搜索').click()
  await expect(cards(page)).toHaveCount(2)

  await card(page, '23号车床').getByRole('button', { name: '查看' }).click()
  await expect(top(page).getByRole('img', { name: '提交' })).toBeVisible()
  await button(page, '操作').click()
  const sheet = page.getByRole('dialog', { name: '提交' })
  await sheet.getByText('拒绝').click()
  await sheet.getByRole('button', { name: '提交' }).click()
  await expect(said(page)).toHaveText('请输入驳回原因')
  expect(house.calls('approvalRisk')).toEqual([])
  await sheet.getByRole('textbox').fill('已现场核对')
  house.fault('approvalRisk', { refuse: '系统维护中', times: 1 })
  await sheet.getByRole('button', { name: '提交' }).click()
  await expect(said(page)).toHaveText('系统维护中')
  await button(page, '操作').click()
  await sheet.getByText('通过').click()
  house.fault('approvalRisk', { lose: true, times: 1 })
  await sheet.getByRole('button', { name: '提交' }).click()
  await expect(said(page)).toHaveText('网络连接失败')
  // It was taken, as the page shows by itself.
  await expect(top(page).getByRole('img', { name: '通过' })).toBeVisible()
  // Whoever tries again decides about their own step still, and not about the next one.
  await button(page, '操作').click()
  await sheet.getByRole('button', { name: '提交' }).click()
  await expect(top(page).getByRole('alertdialog')).toContainText('操作成功')
  await page.goBack()
  expect(house.calls('approvalRisk').at(-1)!.data).toEqual({
    approvalResult: '通过',
    realityApproval: '100104',
    remark: '已现场核对',
    riskId: 'FX1901',
    id: expect.any(String),
  })

  await expect(cards(page)).toHaveCount(1)
  await expect(card(page, '24号车床')).toBeVisible()
  expect(house.calls('get_list').at(-1)!.data).toMatchObject({ factoryId: '10005', riskGrade: 3, pageNum: 1 })
  await page.goBack()
  await expect(entry).toContainText('2')
})

test('covered risk points over three levels of units, with the row marked that one came from', async ({
  house,
  page,
}) => {
  await house.login(page)
  await openButton(house, page, ROUNDS, '风险覆盖率')
  const head = '部门|风险点总数|覆盖率'
  const company = [head, '安全环保部|1|0.00%', '机加工厂|26|65.38%', '合计|27|62.96%']
  await expect.poll(() => rows(page)).toEqual(company)
  await cell(page, '合计').click()
  await cell(page, '机加工厂').click()
  await expect
    .poll(() => rows(page))
    .toEqual([head, '机加工厂|2|100%', '车工工区|23|65.22%', '铣工工区|1|0.00%', '合计|26|65.38%'])
  await cell(page, '车工工区').click()
  await expect.poll(() => rows(page)).toEqual([head, '车工工区|1|100%', '车工一班|22|63.64%', '合计|23|65.22%'])
  expect(house.calls('TaskDownTable').map(({ params }) => params.deptId)).toEqual(['10005', '1000501'])
  const marked = top(page).getByRole('row').and(page.locator('.chosen'))
  for (const name of ['车工工区', '机加工厂']) {
    await page.goBack()
    await expect(marked).toHaveCount(1)
    await expect(marked).toContainText(name)
  }
  expect(house.calls('TaskTable')).toHaveLength(1)
})

test('certificates are found by employee number, and health records can be read', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, TRAINING, '特种设备/作业操作证')
  await expect(cards(page)).toHaveCount(5)
  await button(page, '筛选').click()
  await choose(page, '部门', '机加工厂')
  await choose(page, '类型', '起重机作业')
  await top(page).getByPlaceholder('请输入员工号').fill('100110')
  await button(page, '确认').click()
  await expect(cards(page)).toHaveCount(1)
  expect(house.calls('ehsEquipmentInspectionList').at(-1)!.data).toEqual({
    loginUserId: '100002',
    companyId: '1',
    factoryId: '10005',
    userId: '100110',
    specialEquipmentType: '3',
    specialEquipmentSonType: '',
    status: '',
  })
  await expect(cards(page)).not.toContainText('00:00')
  await button(page, '查看').click()
  await expect(top(page)).toContainText('桥式起重机司机')
  await expect(top(page)).toContainText('00:00:00')

  await page.goBack()
  await page.goBack()
  await openButton(house, page, TRAINING, '人员台账')
  await button(page, '职业健康').click()
  await card(page, '100110 - 韩铣工').getByRole('button', { name: '查看' }).click()
  await expect(top(page)).toContainText('噪声性听力损失')
})

test('a decision reaches the second company group’s own server, also when its page was left', async ({
  house,
  page,
}) => {
  await house.login(page, '105104', { company: '液压电控' })
  await openButton(house, page, SECOND_ROUNDS, '风险审核')
  await expect(card(page, '5号液压试验台')).toBeVisible()
  let answer = () => {}
  house.fault('approvalRisk', { delay: new Promise<void>(done => (answer = done)) })
  await card(page, '5号液压试验台').getByRole('button', { name: '查看' }).click()
  await button(page, '操作').click()
  const sheet = page.getByRole('dialog', { name: '提交' })
  await sheet.getByText('拒绝').click()
  await sheet.getByRole('textbox').fill('防护罩尺寸不符')
  await sheet.getByRole('button', { name: '提交' }).click()
  await leaveAnyway(page)
  // Opened meanwhile, it follows the decision.
  await card(page, '5号液压试验台').getByRole('button', { name: '查看' }).click()
  await expect(top(page)).toHaveAttribute('data-route', /fxsh_detail/)
  answer()
  await expect(said(page)).toHaveText('风险详情：操作成功')
  await expect(top(page).getByRole('img', { name: '提交' })).toBeVisible()
  await expect(button(page, '操作')).toBeHidden()
  await page.goBack()
  await expect(card(page, '5号液压试验台')).toBeHidden()
  await expect(cards(page)).toHaveCount(1)
  const [{ server, data }, ...more] = house.calls('approvalRisk')
  expect({ server, more }).toEqual({ server: 'ehs2', more: [] })
  expect(data).toMatchObject({ approvalResult: '驳回', remark: '防护罩尺寸不符' })
})
