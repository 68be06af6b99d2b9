import { expect, said, saidNext, test, top } from '../house'
import { button, open } from '../steps'
import { openItem } from './open'

test('the lines of an item stand in columns, or unfold under a total', async ({ house, page }) => {
  await house.login(page, '100001')
  await openItem(page, 'PLAN_LIST')
  await button(page, '物料信息明细').click()
  await expect(top(page).getByRole('columnheader')).toHaveText(['名称', '单台数量', '单重', '计划分配'])
  await expect(top(page).getByRole('row')).toHaveCount(4)
  expect(house.calls('getprocessDetailChild')[0].data).toEqual({ billNo: 'PLAN_LIST27020', processCode: 'PLAN_LIST' })
  await page.goBack()
  await button(page, '查看投产明细').click()
  await expect(top(page).getByRole('row').nth(1).getByLabel('是', { exact: true })).toHaveCount(4)
  expect(house.calls('getTcList2')[0].data).toMatchObject({ orderIdP: 'ZY12000-27A' })

  await openItem(page, 'JB')
  await button(page, '加班审批明细').click()
  // 12800.50 + 9600 + 1,240.00, as the server writes them.
  await expect(top(page)).toContainText('合计金额：23640.5')
  const person = button(page, '陈车工')
  await expect(person).toHaveAttribute('aria-expanded', 'false')
  await person.click()
  await expect(top(page).getByText('加班日期起').first()).toBeVisible()

  await openItem(page, 'HTBGSX')
  await button(page, '查看变更内容').click()
  await expect(top(page).getByText('原值')).toBeVisible()

  // No layout: the server's own names.
  await openItem(page, 'GET_DETAIL')
  await button(page, '查看超价详情').click()
  await expect(top(page).getByRole('columnheader', { name: 'LIMIT_PRICE' })).toBeVisible()

  house.fault('getUnApprovedDetail', { refuse: '没有权限', times: 1 })
  await openItem(page, 'CEM_QUA1')
  await expect(button(page, '查看异常质量明细')).toBeHidden()
  await button(page, '重新加载').click()
  await button(page, '查看异常质量明细').click()
  await expect(top(page).getByText('异常质量信息处理反馈单')).toHaveCount(2)
  await expect(top(page).getByRole('cell', { name: '同意处理方案' })).toBeVisible()
})

test('attachments come as buttons of ours; nothing in a text runs', async ({ house, page }) => {
  await house.login(page, '100001')
  const attack = `<img src=x onerror="window.ran=1"><a onclick="downFile('javascript:window.ran=1//','坏.pdf')">坏.pdf</a>`
  // Under the browser's own names, a text's elements hide what scripts ask the form for.
  const hiding = `<form onclick="downFile('https://x.example/a.pdf')"><input name="attributes"></form>`
  const plain = `<a onclick="downFile('attachment/get?fileName=借款说明 (第1版).pdf')">点击查看附件</a>`
  house.fault('getUnApprovedDetail', {
    reply: {
      returnCode: '0',
      bean: { PROCESS_TITLE: '借款', NOTE: attack, REMARK: hiding, FILE: plain, MONEY: '3000' },
      object: [
        { name: '附件', field: 'FILE' },
        { name: '备注', field: 'NOTE' },
        { name: '说明', field: 'REMARK' },
        { name: '金额', field: 'MONEY' },
      ],
    },
    times: 1,
  })
  await openItem(page, 'JK')
  await expect(top(page).getByText('坏.pdf')).toBeVisible()
  await expect(top(page).getByText('3000')).toBeVisible()
  await expect(button(page, '坏.pdf')).toHaveCount(0)
  expect(await page.evaluate(() => (window as any).ran)).toBeUndefined()
  const first = page.waitForEvent('download')
  await button(page, '点击查看附件').click()
  expect((await first).suggestedFilename()).toBe('借款说明 (第1版).pdf')
  await page.getByRole('dialog', { name: '借款说明' }).getByRole('button', { name: '关闭' }).click()

  await openItem(page, 'JK')
  const saved = page.waitForEvent('download')
  // A second tap while it is on its way fetches nothing more.
  let arrived = () => {}
  house.fault('/erp/qozweb/attachment/', { delay: new Promise<void>(done => (arrived = done)) })
  await button(page, '借款说明 (第1版).pdf').click()
  await expect(page.getByRole('status').getByText('加载中')).toBeVisible()
  await button(page, '借款说明 (第1版).pdf').click()
  arrived()
  expect((await saved).suggestedFilename()).toBe('借款说明 (第1版).pdf')
  await expect(page.getByText('下载成功,正在打开')).toBeVisible()
  const document = page.getByRole('dialog', { name: '借款说明' })
  await expect(document.getByText('1 / 1')).toBeVisible()
  await page.goBack()
  await expect(document).toHaveCount(0)
  const urls = house.calls('/erp/qozweb/attachment/').map(({ url }) => url)
  expect(urls).toEqual(Array(2).fill(expect.stringContaining('fileName=%25E5%2580%259F')))

  house.fault('/erp/qozweb/attachment/', { status: 500 })
  await button(page, '现场照片.png').click()
  await expect(page.getByText('下载失败')).toBeVisible()
})

test('an answer that comes late opens nothing over the page of somebody who has gone on', async ({ house, page }) => {
  await house.login(page, '100001')
  const here = () => expect(top(page)).toHaveAttribute('data-route', 'pages/business/approve/approve-list')
  const wait = page.getByRole('status').getByText('加载中')
  const late = async () => {
    let answer = () => {}
    house.fault('/erp/qozweb/attachment/', { delay: new Promise<void>(done => (answer = done)), times: 1 })
    await openItem(page, 'JK')
    await button(page, '借款说明 (第1版).pdf').click()
    await expect(wait).toBeVisible()
    await page.goBack()
    await here()
    await expect(wait).toBeHidden()
    return answer
  }
  const answer = await late()
  answer()
  await expect.poll(() => house.calls('/erp/qozweb/attachment/')[0]?.status).toBe(200)
  // Whoever has come back and waits for the same file sees it.
  const answerAgain = await late()
  await top(page).getByRole('article').first().click()
  await button(page, '借款说明 (第1版).pdf').click()
  answerAgain()
  await page.getByRole('dialog', { name: '借款说明' }).getByRole('button', { name: '关闭' }).click()
  await page.goBack()
  expect(house.calls('/erp/qozweb/attachment/')).toHaveLength(2)

  await open(page, 'approve/approve-list-integration', { serviceId: 'OASPLB', title: 'OA审批' })
  const address = '/erp/qozweb/bapuOAMessage/getOpenOAptApproverUrl'
  house.fault(address, { delay: 1500, times: 1 })
  await top(page).getByRole('article').first().click()
  await page.goBack()
  await here()
  await expect.poll(() => house.calls(address)[0]?.status).toBe(200)
  await page.waitForTimeout(500)
  await here()
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a bid: its attachment, the untouched opinion and one decision', async ({ house, page }) => {
  await house.login(page, '100001')
  await open(page, 'approve/custom/BidManage-list', { title: '公告审批', serviceId: 'zbsp' })
  await top(page).getByRole('article').first().click()
  await expect(top(page).getByText('附件：见下方按钮')).toBeVisible()
  const saved = page.waitForEvent('download')
  await button(page, '查看附件').click()
  expect((await saved).suggestedFilename()).toBe('招标公告.pdf')
  await page.getByRole('dialog', { name: '招标公告.pdf' }).getByRole('button', { name: '关闭' }).click()

  // Some addresses leave out the server, others also the folder.
  await open(page, 'approve/custom/BidManage-detail', { targetId: 'ZB03', serviceId: 'zbwj' })
  const file = page.getByRole('dialog', { name: '立项报告.pdf' })
  await button(page, '查看附件').click()
  await file.getByRole('button', { name: '关闭' }).click()
  const mx = '<a href="/qozweb/bidManage/file/立项报告.pdf?kind=pdf">报告</a>'
  house.fault('bidManage_detail', { reply: { object: { mx } }, times: 1 })
  await open(page, 'approve/custom/BidManage-detail', { targetId: 'ZB03', serviceId: 'zbwj' })
  await button(page, '查看附件').click()
  await expect(file).toBeVisible()
  for (let pages = 0; pages < 3; pages++) await page.goBack()

  house.fault('bidManage_approve', { status: 500, times: 1 })
  await button(page, '同意').click()
  await expect(page.getByText('加载失败')).toBeVisible()
  await expect(top(page).getByLabel('审批意见')).toHaveValue('同意')
  // A decision is answered with its record.
  house.fault('bidManage_approve', { reply: {}, times: 1 })
  const next = await saidNext(page)
  await button(page, '同意').click()
  await expect(next).toHaveText('加载失败')
  house.fault('bidManage_approve', { reply: { returnCode: '0', object: {} }, times: 1 })
  await button(page, '驳回').click()
  await expect(button(page, '驳回')).toHaveCount(0)
  await expect(top(page).getByLabel('审批意见')).toHaveValue('不同意')
  const bid = { id: 'ZB01', empNo: '100001', splx: 'zbsp' }
  expect(house.calls('bidManage_approve').map(call => call.data)).toEqual([
    { ...bid, auditId: 'y', auditNote: '同意' },
    { ...bid, auditId: 'y', auditNote: '同意' },
    { ...bid, auditId: 'n', auditNote: '不同意' },
  ])

  // Agreed without an answer, a bid isn't told as rejected.
  await open(page, 'approve/custom/BidManage-detail', { targetId: 'ZB01', serviceId: 'zbsp' })
  house.fault('bidManage_approve', { lose: true, times: 1 })
  await button(page, '同意').click()
  await expect(said(page)).toHaveText('网络连接失败')
  await button(page, '驳回').click()
  await expect(said(page)).toHaveText('该事项已审批')
})

test('items of outside systems open on their own pages and are decided together', async ({ house, page }) => {
  await house.login(page, '100001')
  const rows = top(page).getByRole('article')
  await house.tab(page, '审批').click()
  await button(page, '折叠').click()
  await top(page).getByRole('button', { name: '其它系统的审批' }).click()
  await top(page).getByRole('button', { name: 'OA审批' }).click()
  await expect(rows).toHaveCount(4)
  await rows.first().click()
  await expect(page.frameLocator('.page--top iframe').getByText('公文审批')).toBeVisible()
  await page.goBack()

  // Choosing ends with the tab: what is decided can't be decided again.
  await button(page, '批量选择').click()
  await expect(rows.getByRole('checkbox', { checked: true })).toHaveCount(4)
  await top(page).getByRole('tab', { name: '我已审批的' }).click()
  await expect(rows).toHaveCount(10)
  await expect(rows.getByRole('checkbox')).toHaveCount(0)
  await expect(button(page, '同意')).toHaveCount(0)
  await top(page).getByPlaceholder('请输入搜索关键词').fill('用车')
  await expect(rows.first()).toContainText('用车申请')
  await expect
    .poll(() => house.calls('/erp/qozweb/bapuOAMessage/getList').at(-1)!.data)
    .toEqual({
      approverId: '100001',
      limit: '10',
      pageNumber: '1',
      keyWords: '用车',
    })
  await page.goBack()

  await top(page).getByRole('button', { name: '费控审批' }).click()
  await button(page, '批量选择').click()
  await rows.first().click()
  const dialog = top(page).getByRole('alertdialog')
  const reject = async () => {
    await button(page, '驳回').click()
    await expect(dialog).toContainText('您勾选了【2】个事项，确定审批不通过吗？')
    await dialog.getByRole('button', { name: '确定' }).click()
  }
  house.fault('/erp/qozweb/bapuAppTravel/batchFkApprove', { status: 500, times: 1 })
  await reject()
  await expect(page.getByText('加载失败')).toBeVisible()
  await expect(rows.getByRole('checkbox', { checked: true })).toHaveCount(2)
  // What was refused still waits, ticked, also when the fresh list doesn't come.
  house.fault('/erp/qozweb/bapuAppTravel/batchFkApprove', { refuse: '单据已锁定', times: 1 })
  house.fault('/erp/qozweb/bapuAppTravel/getFkList', { status: 500, times: 1 })
  await reject()
  await expect(said(page)).toHaveText('单据已锁定')
  await expect.poll(() => house.calls('/erp/qozweb/bapuAppTravel/getFkList').at(-1)!.status).toBe(500)
  await expect(rows).toHaveCount(3)
  await expect(rows.getByRole('checkbox', { checked: true })).toHaveCount(2)
  await button(page, '重新加载').click()
  // Once it was taken, the opposite isn't offered, though the list still shows them.
  house.fault('/erp/qozweb/bapuAppTravel/batchFkApprove', { lose: true, times: 1 })
  house.fault('/erp/qozweb/bapuAppTravel/getFkList', { status: 500 })
  await reject()
  await expect(said(page)).toHaveText('网络连接失败')
  await expect(rows).toHaveCount(3)
  await expect(button(page, '同意')).toBeDisabled()
  house.fault('/erp/qozweb/bapuAppTravel/getFkList', {})
  await button(page, '重新加载').click()
  expect(house.calls('/erp/qozweb/bapuAppTravel/batchFkApprove')).toHaveLength(3)
  await expect(rows).toHaveCount(1)
  const person = { operator: '100001', approver: '100001' }
  expect(house.calls('/erp/qozweb/bapuAppTravel/batchFkApprove')[0].data).toEqual({
    spsm: '不通过',
    spzt: '0',
    approverId: '100001',
    hylSp: ['FK001002', 'FK001003'].map(businessCode => ({ businessCode, entityType: '费用', ...person })),
  })
  await page.goBack()
  await top(page).getByRole('button', { name: 'CRM审批' }).click()
  await expect(rows.first()).toContainText('业务类型:')
  await expect(button(page, '批量选择')).toHaveCount(0)
})

test('lean items and filings', async ({ house, page }) => {
  await house.login(page, '100001')
  await open(page, 'approve/custom/backlog-list')
  const row = (text: string) => top(page).getByRole('article').filter({ hasText: text })
  await expect(row('降低立柱镀铬返修率')).toContainText('类型: 课题')
  await expect(row('切削液集中回收')).toContainText('类型: 提案')
  await top(page).getByRole('tab', { name: '已审批' }).click()
  await expect(row('工具柜目视化')).toBeVisible()
  const { parm, parm1 } = house.calls('WDDB_alreadyAudit')[0].data
  expect([parm, parm1].map(day => day.slice(8))).toEqual(['01', '01'])
  await row('工具柜目视化').click()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/business/service/JYYW/leanhead-detail')
  // Somebody else may have decided meanwhile.
  await page.goBack()
  await expect.poll(() => house.calls('WDDB_alreadyAudit')).toHaveLength(2)

  await open(page, 'approve/custom/putOnRecords-list')
  await row('电镀线节水改造备案').click()
  await expect(page.getByText('功能升级中')).toBeVisible()
})
