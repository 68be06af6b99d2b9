import { choose, setDay } from '../fields'
import { expect, leaveAnyway, said, test, top } from '../house'
import { button, open } from '../steps'
import { openItem, openList } from './open'

const today = () => new Date().toLocaleDateString('sv-SE', { timeZone: 'Asia/Shanghai' }).split('-')

test('an approval leaves the list, gets its stamp and waits for the next person', async ({ house, page, browser }) => {
  await house.login(page, '100001')
  const loans = top(page).getByRole('button', { name: '借款' })
  await house.tab(page, '审批').click()
  await expect(loans).toContainText('4')
  await loans.click()
  const rows = top(page).getByRole('article')
  await expect(rows).toHaveCount(4)
  await rows.filter({ hasText: '备用金，12600.00 元' }).click()
  await expect(top(page).getByText('申请金额')).toBeVisible()
  // The page is read anew after the decision. An answer without the item doesn't blank it.
  house.fault('getUnApprovedDetail', { reply: { returnCode: '0' }, times: 1 })
  await button(page, '同意').click()
  await expect(page.getByText('审批成功')).toBeVisible()
  await expect(button(page, '同意')).toHaveCount(0)
  await expect.poll(() => house.calls('getUnApprovedDetail')).toHaveLength(2)
  await expect(top(page).getByText('申请金额')).toBeVisible()

  const [{ data }] = house.calls('updateAuditType')
  const [year, month] = today()
  expect(data).toEqual({
    auditId: 'Y',
    auditNote: '同意',
    deptYczlName: '',
    auditNum: '12600.00',
    billNo: 'JK27001',
    levelNo: '10',
    lineNo: '1',
    processCode: 'JK',
    year,
    month,
    deptNoy: '10002',
    sumApply: '12600.00',
    aid: '1',
    oriid: 'O1',
    orgNo: '100',
    orgDept: '10002',
    equiPmentNo: '',
    empNo: '100001',
    deptNo: '10001',
    isApprove: '0',
    deptNoWi: '',
    empNoWi: '',
    isShowRcl: 'false',
  })

  // What is decided is gone even where the list can't be loaded anew.
  house.fault('getUnApprovedList', { status: 500, times: 1 })
  await page.goBack()
  await expect(rows).toHaveCount(3)
  await top(page).getByRole('tab', { name: '我已审批的' }).click()
  await expect(rows.getByAltText('已审批')).toHaveCount(1)
  await rows.click()
  await expect(top(page).getByText('申请金额')).toBeVisible()
  await expect(top(page).locator('.itemSummary').getByAltText('已审批')).toBeVisible()
  await expect(top(page).getByText('审批意见', { exact: true })).toHaveCount(0)
  await expect(button(page, '同意')).toHaveCount(0)
  expect(house.calls('getApprovedDetail')).toHaveLength(1)
  await page.goBack()
  await page.goBack()
  await expect(loans).toContainText('3')

  // For the next person the item is the only one; the dot of their tab goes with it.
  const other = await (await browser.newContext({ viewport: page.viewportSize() })).newPage()
  await house.login(other, '100106')
  await house.tab(other, '审批').click()
  const dot = house.tab(other, '审批').getByLabel('有新消息')
  await expect(dot).toBeVisible()
  await openItem(other, 'JK')
  await button(other, '进度详情').click()
  await expect(top(other).getByText('审批意见:同意')).toBeVisible()
  await button(other, '同意').click()
  await expect(other.getByText('审批成功')).toBeVisible()
  await other.goBack()
  await expect(top(other).getByText('暂无信息')).toBeVisible()
  await other.goBack()
  await expect(dot).toBeHidden()
  await other.context().close()
})

test('returning and rejecting ask first, and a rejection needs its reason', async ({ house, page }) => {
  await house.login(page, '100001')
  await openItem(page, 'HT')
  const decisions = top(page).locator('.btns.bottom').getByRole('button')
  await expect(decisions).toHaveText(['不同意', '退回', '同意'])
  const note = top(page).getByLabel('审批意见')
  const dialog = page.getByRole('dialog').filter({ hasText: '您确定' })

  await button(page, '不同意').click()
  await expect(dialog).toContainText('您确定「不同意」吗？')
  await dialog.getByText('确定', { exact: true }).click()
  await expect(page.getByText('请输入不同意的审核意见！')).toBeVisible()
  await expect(note).toHaveValue('')
  expect(house.calls('updateAuditTypeDis')).toHaveLength(0)

  await note.fill('租期 & 违约金 + 税率 100% 未约定')
  await button(page, '不同意').click()
  await dialog.getByText('确定', { exact: true }).click()
  await expect(page.getByText('已驳回')).toBeVisible()
  expect(house.calls('updateAuditTypeDis')[0].data).toEqual({
    auditId: 'F',
    auditNote: '租期 & 违约金 + 税率 100% 未约定',
    processCode: 'HT',
    billNo: 'HT27031',
    aid: '31',
    empNo: '100001',
  })

  await openItem(page, 'PACK_BILL')
  await button(page, '退回').click()
  await expect(dialog).toContainText('您确定「退回」吗？')
  await dialog.getByText('确定', { exact: true }).click()
  await expect(page.getByText('已退回')).toBeVisible()
  expect(house.calls('updateAuditTypeDis')[1].data).toMatchObject({ auditId: 'R', auditNote: '退回' })

  // What was decided already isn't turned into its opposite because the answer got lost.
  await openItem(page, 'DESIGN_AUDIT')
  house.fault('updateAuditType', { lose: true, times: 1 })
  await button(page, '同意').click()
  await expect(page.getByText('网络连接失败')).toBeVisible()
  await button(page, '退回').click()
  await dialog.getByText('确定', { exact: true }).click()
  await expect(said(page)).toHaveText('该事项已审批，请刷新列表')
})

test('several at once: the successes are told, whatever fails in between', async ({ house, page }) => {
  await house.login(page, '100001')
  await openList(page, 'JK')
  const rows = top(page).getByRole('article')
  await expect(rows).toHaveCount(4)
  await top(page).getByPlaceholder('输入关键词').fill('备用金')
  await expect(rows).toHaveCount(3)
  await button(page, '批量选择').click()
  await expect(rows.getByRole('checkbox', { checked: true })).toHaveCount(3)
  await rows.filter({ hasText: '展会' }).getByRole('checkbox').uncheck()
  // They stay ticked while the list doesn't come anew.
  await open(page, 'approve/custom/backlog-list')
  house.fault('getUnApprovedList', { status: 502, times: 1 })
  await page.goBack()
  await button(page, '重新加载').click()
  house.fault('updateAuditType', { refuse: '单据已锁定', times: 1 })
  await button(page, '同 意').click()
  const dialog = top(page).getByRole('alertdialog')
  await expect(dialog).toContainText('您勾选了【2】个事项，确定审批通过吗？')
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(dialog).toContainText('审批完成:成功(1/2)')
  const [year, month] = today()
  expect(house.calls('updateAuditType').find(({ data }) => data.aid === '1')!.data).toEqual({
    billNo: 'JK27001',
    lineNo: '1',
    levelNo: '10',
    deptNoy: '10002',
    auditNum: '12600.00',
    orgNo: '100',
    orgDept: '10002',
    aid: '1',
    oriid: 'O1',
    auditId: 'Y',
    auditNote: '同意',
    processCode: 'JK',
    empNo: '100001',
    deptNo: '10001',
    year,
    month,
  })
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(button(page, '批量选择')).toBeVisible()
  await expect(rows).toHaveCount(2)
  await top(page).getByPlaceholder('输入关键词').fill('')
  await expect(rows).toHaveCount(3)
})

test('a decision that fails gives the item back as it was, and a slow one is sent once', async ({ house, page }) => {
  await house.login(page, '100001')
  await openItem(page, 'BX')
  const stamp = top(page).locator('.itemSummary').getByAltText('已审批')
  const note = top(page).getByLabel('审批意见')
  await note.fill('票据齐全')

  house.fault('updateAuditType', { refuse: '单据已锁定', delay: 800, times: 1 })
  await button(page, '同意').evaluate((element: HTMLElement) => {
    element.click()
    element.click()
  })
  await expect(stamp).toBeVisible()
  await expect(page.getByText('单据已锁定')).toBeVisible()
  await expect(stamp).toHaveCount(0)
  await expect(note).toHaveValue('票据齐全')
  expect(house.calls('updateAuditType')).toHaveLength(1)

  house.fault('updateAuditType', { drop: true })
  await button(page, '同意').click()
  await expect(page.getByText('网络连接失败')).toBeVisible()
  await expect(stamp).toHaveCount(0)
  await expect(note).toHaveValue('票据齐全')

  // Left before the answer: the list shows what came of it.
  house.fault('updateAuditType', { delay: 2500 })
  await button(page, '同意').click()
  await expect(button(page, '正在提交')).toBeVisible()
  // One step back leaves as soon as it is taken, a second one at once.
  await page.goBack()
  await expect(said(page)).toHaveText('正在提交，请稍候')
  await expect(top(page).getByText('暂无信息')).toBeVisible()
})

test('a late refusal names its item', async ({ house, page }) => {
  await house.login(page, '100001')
  await openItem(page, 'JK', '备用金，12600.00 元')
  house.fault('updateAuditType', { refuse: '单据已锁定', delay: 4000, times: 1 })
  await button(page, '同意').click()
  await leaveAnyway(page)
  await expect(said(page)).toHaveText(/备用金，12600.00 元：单据已锁定$/)
  await expect(top(page).getByRole('article')).toHaveCount(4)
})

test('whoever decides once more before the answer has come is refused', async ({ house, page }) => {
  await house.login(page, '100001')
  await openItem(page, 'JK')
  let answer = () => {}
  house.fault('updateAuditType', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await button(page, '同意').click()
  await leaveAnyway(page)
  const keys = { processCode: 'JK', billNo: 'JK27001', aid: '1', empNo: '100001', isApprove: '0' }
  await open(page, 'approve/approve-detail', keys)
  await button(page, '同意').click()
  await expect(said(page)).toHaveText('该事项已审批，请刷新列表')
  answer()
  await expect(said(page)).toContainText('审批成功')
  await page.goBack()
  await expect(top(page).getByRole('article')).toHaveCount(3)
})

test('a refused decision can be made again, also when the one before was answered meanwhile', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  const answers: (() => void)[] = []
  const later = () => ({ delay: new Promise<void>(done => answers.push(done)), times: 1 })
  await openItem(page, 'JK')
  house.fault('updateAuditType', later())
  await button(page, '同意').click()
  await leaveAnyway(page)
  await top(page).getByRole('article').nth(1).click()
  house.fault('updateAuditType', { refuse: '单据已锁定', ...later() })
  await button(page, '同意').click()
  await expect.poll(() => answers.length && house.calls('updateAuditType').length).toBe(2)
  answers[0]()
  await expect(said(page)).toContainText('审批成功')
  answers[1]()
  await expect(said(page)).toHaveText('单据已锁定')
  await expect(button(page, '同意')).toBeVisible()
})

test('whoever leaves while several are decided is told how it went, and finds a fresh list', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await openList(page, 'JK')
  const rows = top(page).getByRole('article')
  await button(page, '批量选择').click()
  // What the search hides by then is not decided.
  await top(page).getByPlaceholder('输入关键词').fill('备用金')
  await expect(rows).toHaveCount(3)
  house.fault('updateAuditType', { delay: 3000 })
  await button(page, '同 意').click()
  const dialog = top(page).getByRole('alertdialog')
  await expect(dialog).toContainText('您勾选了【3】个事项')
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(top(page).getByText('加载中(0/3)')).toBeVisible()
  await leaveAnyway(page)
  await openList(page, 'JK')
  await expect(rows).toHaveCount(1)
  await expect(said(page)).toContainText('审批完成:成功(3/3)')
  await expect(rows).toHaveCount(1)
  await expect.poll(() => house.calls('getUnApprovedList').length).toBe(3)
  expect(house.calls('updateAuditType')).toHaveLength(3)

  await open(page, 'approve/approve-list-integration', { serviceId: 'FKSPLB', title: '费控审批', isSelectMany: 'true' })
  await expect(rows).toHaveCount(3)
  await button(page, '批量选择').click()
  await rows.first().click()
  house.fault('/erp/qozweb/bapuAppTravel/batchFkApprove', { delay: 2000, times: 1 })
  await button(page, '同意').click()
  await dialog.getByRole('button', { name: '确定' }).click()
  await page.goBack()
  await open(page, 'approve/approve-list-integration', { serviceId: 'FKSPLB', title: '费控审批', isSelectMany: 'true' })
  await expect(rows).toHaveCount(1)
  await expect(said(page)).toHaveText('费控审批：审批完成')
  await expect(rows).toHaveCount(1)
})

test('an answer that comes late stays in its own tab', async ({ house, page }) => {
  await house.login(page, '100001')
  house.fault('getUnApprovedList', { delay: 700 })
  await openList(page, 'JK')
  await top(page).getByRole('tab', { name: '我已审批的' }).click()
  await expect(top(page).getByText('暂无信息')).toBeVisible()
  await expect.poll(() => house.calls('getUnApprovedList')[0].status).toBe(200)
  await page.waitForTimeout(300)
  await expect(top(page).getByRole('article')).toHaveCount(0)
  await top(page).getByPlaceholder('输入关键词').fill('备用金')
  await expect(top(page).getByRole('article')).toHaveCount(0)
})

test('what was approved while the other tab was open never waits again, also where the list does not come', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await openItem(page, 'JK')
  const rows = top(page).getByRole('article')
  let answer = () => {}
  house.fault('updateAuditType', { delay: new Promise<void>(done => (answer = done)) })
  await button(page, '同意').click()
  await leaveAnyway(page)
  await top(page).getByRole('tab', { name: '我已审批的' }).click()
  answer()
  await expect(rows).toHaveCount(1)
  house.fault('getUnApprovedList', { status: 502 })
  await top(page).getByRole('tab', { name: '待我审批的' }).click()
  await expect(top(page).getByText('内容可能不是最新的')).toBeVisible()
  await expect(rows).toHaveCount(3)
})

test('what a process asks beside goes along with the approval', async ({ house, page }) => {
  await house.login(page, '100001')
  const sent = () => house.calls('updateAuditType').at(-1)!.data
  const pass = async () => {
    const before = house.calls('updateAuditType').length
    await button(page, '同意').click()
    await expect.poll(() => house.calls('updateAuditType').length).toBe(before + 1)
  }

  await openItem(page, 'CEM_QUA')
  await button(page, '选择执行部门').click()
  const picker = top(page).getByRole('dialog')
  await picker.getByText('安全环保部').click()
  await picker.getByText('财务部').click()
  await picker.getByRole('button', { name: '确认' }).click()
  await expect(top(page).getByText('您已选择以下部门')).toBeVisible()
  await pass()
  expect(sent()).toMatchObject({ processCode: 'CEM_QUA', deptYczlName: '安全环保部,财务部' })

  house.fault('getprocessDetailChild', { status: 500, times: 1 })
  await openItem(page, 'SBDB', '车床')
  await button(page, '同意').click()
  await expect(page.getByText('请选择调入阿米巴')).toBeVisible()
  await button(page, '选择调入阿米巴').click()
  await picker.getByText('车工工区').click()
  await picker.getByText('铣工工区').click()
  await picker.getByRole('button', { name: '确认' }).click()
  await pass()
  expect(sent()).toMatchObject({ processCode: 'SBDB', levelNo: '30', bodyNo: '1000502' })

  await openItem(page, 'SBDB', '叉车')
  await expect(button(page, '选择调入阿米巴')).toHaveCount(0)
  await pass()
  expect(sent()).not.toHaveProperty('bodyNo')

  await openItem(page, 'WSC_ITEMREP')
  await top(page).getByLabel('热处理').check()
  await choose(top(page), '审核部门', '机加工厂')
  await choose(top(page), '审核员工', '陈车工')
  await pass()
  expect(sent()).toMatchObject({ isShowRcl: 'true', deptNoWi: '10005', empNoWi: '100109' })

  await openItem(page, 'CPZLSC')
  const day = `${new Date().getFullYear()}-03-05`
  await setDay(top(page), '客户到厂日期', day)
  await button(page, '外检').click()
  await expect(page.getByText('审批成功')).toBeVisible()
  expect(sent()).toMatchObject({ processCode: 'CPZLSC', date_out_check: day })
})

test('who started an item follows it, and decides nothing', async ({ house, page }) => {
  await house.login(page, '100002')
  await open(page, 'query/custom/unapprove')
  const rows = top(page).getByRole('article')
  await expect(rows).toHaveCount(10)
  await rows.filter({ hasText: '借款' }).first().click()
  await expect(top(page).getByText('待审批').first()).toBeVisible()
  await expect(top(page).getByText('借款说明 (第1版).pdf')).toBeVisible()
  await expect(top(page).getByText('审批意见', { exact: true })).toHaveCount(0)
  // Beside the arrow back and the fold of its progress nothing can be tapped.
  await expect(top(page).getByRole('button')).toHaveCount(2)
})

test('the note stays in view when the keyboard takes its place', async ({ house, page }) => {
  await house.login(page, '100001')
  await openItem(page, 'JK')
  const note = top(page).getByLabel('审批意见')
  await note.tap()
  await page.setViewportSize({ width: 390, height: 380 })
  const seen = () =>
    note.evaluate(field => {
      const { x, y, height } = field.getBoundingClientRect()
      return document.elementFromPoint(x + 20, y + height / 2) === field
    })
  await expect.poll(seen).toBe(true)
})
