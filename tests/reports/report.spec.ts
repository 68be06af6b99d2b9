import type { Locator } from '@playwright/test'
import { choose, setDay, spreadFingers } from '../fields'
import { expect, findLine, said, test, top } from '../house'
import { back, lines, sent, tapMenu, tapRow } from '../steps'

const beans = (...rows: Record<string, unknown>[]) => ({ reply: { returnCode: '0', beans: rows } })
const panel = { name: '筛选', exact: true }

test('an unknown report shows what the server sends; its rows open their records', async ({ house, page }) => {
  await house.login(page, '100001')
  house.fault(
    'report',
    beans(
      { 主键: 'K&1=%', 名称: '<b>立柱</b><img src="x" onerror="window.hurt = 1">', 数量: 3 },
      { 主键: 'K2', 数量: 0 },
    ),
  )
  await tapMenu(house, page, '查询', '工单查询')
  await expect.poll(() => lines(page)).toEqual(['名称 | 数量', '立柱 | 3', ' | 0'])
  expect(sent(house, 'report')).toMatchObject({ reportCode: 'GDCX', empNo: '100001', deptNo: '10001' })
  await tapRow(page, '3')
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  expect(sent(house, 'reportDetail')).toMatchObject({ keyVals: 'K&1=%', reportCode: 'GDCX' })
  expect(await page.evaluate(() => (window as any).hurt)).toBeUndefined()

  // Another report above it has its own table, and leaves this one alone.
  house.fault('report', beans({ 部门: '信息部' }))
  await house.open(page, '/pages/business/query/report', { code: 'NEU', name: '新报表' })
  await expect.poll(() => lines(page)).toEqual(['部门', '信息部'])
  await tapRow(page, '信息部')
  await back(page)
  await expect(top(page)).toHaveAttribute('data-route', 'pages/business/query/report-detail')
  await back(page)
  expect(await lines(page)).toEqual(['名称 | 数量', '立柱 | 3', ' | 0'])
})

test('columns named by years stand where the server put them', async ({ house, page }) => {
  await house.login(page, '100001')
  const answer = (call: string, body: string) => page.route(`**/report/${call}?*`, route => route.fulfill({ body }))
  const row = '{"主键":"1","部门":"信息部","2025":7,"2024":5}'
  await answer('getReportListInfo', `{"returnCode":"0","beans":[${row},{"部门":"工艺部","2024":6}]}`)
  await answer('getReportDetailInfo', `{"returnCode":"0","bean":${row}}`)
  await tapMenu(house, page, '查询', '工单查询')
  await expect.poll(() => lines(page)).toEqual(['部门 | 2025 | 2024', '信息部 | 7 | 5', '工艺部 | | 6'])
  await tapRow(page, '信息部')
  await expect(top(page).getByRole('term')).toHaveText(['主键:', '部门:', '2025:', '2024:'])
})

test('the filter sends what was chosen, cancelling sends nothing, and the panel opens again as it was left', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await tapMenu(house, page, '查询', '个人奖章统计')
  const open = () => top(page).getByRole('button', panel).click()
  await expect.poll(() => sent(house, 'GRJZTJ_getData')).toMatchObject({ deptNo: '%', fl: '%' })
  await open()
  await setDay(page, '开始时间', '2025-03-05')
  await choose(page, '分类', '质量')
  await top(page).getByRole('button', { name: '部门名称：' }).click()
  // Of two searches the later one counts, whichever is answered first.
  const dept = (name: string) => top(page).locator('.pickTable').getByRole('cell', { name, exact: true })
  for (const [text, delay] of Object.entries({ 信息: 1200, 液压: 0 })) {
    house.fault('RSRJ_getDept', { delay, times: 1 })
    await top(page).getByLabel('部门名称', { exact: true }).fill(text)
    await top(page).getByRole('button', { name: '查询' }).locator('visible=true').click()
  }
  await expect(dept('液压分厂')).toBeVisible()
  await expect.poll(() => house.calls('RSRJ_getDept').at(-2)!.status).toBe(200)
  await page.waitForTimeout(300)
  await expect(dept('信息部')).toHaveCount(0)
  await dept('液压分厂').click()
  await top(page).getByRole('button', { name: '确认' }).last().click()
  const calls = house.calls('GRJZTJ_getData').length

  await top(page).getByRole('dialog', panel).getByRole('button', { name: '取消' }).click()
  await open()
  // A step back closes the panel, not the report.
  await page.goBack()
  await expect(top(page).getByRole('dialog', panel)).toBeHidden()
  expect(house.calls('GRJZTJ_getData')).toHaveLength(calls)
  await open()
  await expect(top(page).getByRole('button', { name: '开始时间：2025-03-05' })).toBeVisible()
  await expect(top(page).getByRole('button', { name: '分类：质量' })).toBeVisible()
  await top(page).getByRole('dialog', panel).getByRole('button', { name: '确认' }).click()
  await expect
    .poll(() => sent(house, 'GRJZTJ_getData'))
    .toMatchObject({ deptNo: '10503%', fl: 'F2%', startDate: '2025-03-05' })
})

test('合同查询 shows the unfinished contracts first, and all after its untouched panel is confirmed', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  const row = (主键: string, 应付: unknown, 已付: unknown) => ({
    主键,
    客户: `客户${主键}`,
    合同号: `H${主键}`,
    应付,
    已付,
  })
  house.fault('report', beans(row('1', 100, '100.00'), row('2', '100', 20), row('3', '待定', '待定')))
  await tapMenu(house, page, '查询', '合同查询')
  const open = ['客户2 | H2 | 100 | 20', '客户3 | H3 | 待定 | 待定']
  await expect.poll(() => lines(page)).toEqual(['客户 | 合同号 | 应付 | 已付', ...open])
  const confirm = async () => {
    await top(page).getByRole('button', panel).click()
    await top(page).getByRole('dialog', panel).getByRole('button', { name: '确认' }).click()
  }
  await confirm()
  await expect.poll(() => lines(page)).toContain('客户1 | H1 | 100 | 100.00')
  await top(page).getByRole('button', panel).click()
  await choose(page, '筛选条件', '未完结')
  await top(page).getByRole('dialog', panel).getByRole('button', { name: '确认' }).click()
  await expect.poll(async () => (await lines(page)).slice(1)).toEqual(open)
})

test('the special reports have dates, endpoints and ways on of their own', async ({ house, page }) => {
  await page.clock.setFixedTime('2027-03-31T10:00:00+08:00')
  await house.login(page, '100001')
  const open = (code: string) => house.open(page, '/pages/business/query/report', { code, name: code })
  const confirm = async () => {
    await top(page).getByRole('button', panel).click()
    await top(page).getByRole('dialog', panel).getByRole('button', { name: '确认' }).click()
  }

  const stamp = (日期: string, 地点: string) => ({ 日期, 地点 })
  house.fault('report', beans(stamp('一', '东门'), stamp('一', '东门'), stamp('二', '东门'), stamp('一', '东门')))
  await open('KQCX')
  await expect.poll(() => lines(page)).toEqual(['日期 | 地点', '一×2 | 东门', '东门', '二 | 东门', '一 | 东门'])
  expect(sent(house, 'report')).toMatchObject({ startDate: '2027-03-24', endDate: '2027-04-01' })
  await expect(top(page).getByRole('button', panel)).toBeHidden()

  await open('ZBAP')
  await expect.poll(async () => (await lines(page))[0]).toMatch(/^责任人 .* 申请日期$/)
  expect(sent(house, 'eqmcheckGetZb')).toEqual({ sDate: '2027-02-01', eDate: '2027-03-01' })

  await open('RSRJ')
  await expect.poll(async () => (await lines(page))[1]).toBe('机加工厂 | 256 | 128 | 64 | 94%')
  await confirm()
  await expect.poll(() => house.calls('RSRJ_getData')).toHaveLength(2)
  for (const { data } of house.calls('RSRJ_getData'))
    expect(data).toMatchObject({ pageNumber: '1', limit: '10', parm: '2027-02-01', parm1: '2027-03-01', dept: '' })

  house.fault('ehsHiddenTroubleAccountFindHiddenList', {
    reply: [
      { deptId: '7', deptName: '甲', goods: '2', disease: 1, total: 3 },
      { deptId: '8', deptName: '乙', goods: 10, disease: null, total: '10' },
    ],
  })
  await open('WFXYH')
  await expect
    .poll(() => lines(page))
    .toEqual(['部门 | 物患 | 违章 | 合计', '甲 | 2 | 1 | 3', '乙 | 10 | | 10', '合计 | 12 | 1 | 13'])
  const found = { startTime: '2027-03-01', endTime: '2027-03-31', findUser: '100001' }
  expect(sent(house, 'ehsHiddenTroubleAccountFindHiddenList')).toEqual(found)
  await tapRow(page, '乙')
  await expect.poll(() => sent(house, 'ehsHiddenTroubleAccountTroubleList')).toMatchObject({ ...found, deptId: '8' })

  house.fault('report', beans({ 责任部门: '铸造&锻造', 隐患数: 4 }))
  await open('ZLBYHTZ')
  await tapRow(page, '4')
  await expect(top(page)).toHaveAttribute('data-route', 'pages/business/service/danger/danger-list')
  expect(house.console.join()).toContain(`danger-list?key=${encodeURIComponent('铸造&锻造')}`)
})

/** The rows beyond the view come a moment later, and would undo a jump in the same instant. */
const drawnAhead = (table: Locator) => expect.poll(() => table.locator('tr').count()).toBeGreaterThan(40)

test('a long report keeps its head and first column in view, and its place under another page', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await tapMenu(house, page, '查询', '销售明细帐查询')
  const table = top(page).locator('.cellTable')
  await expect(table.getByText('XS2026-101', { exact: true })).toBeVisible()
  await drawnAhead(table)
  expect(await table.locator('tr').count()).toBeLessThan(200)
  await table.locator('.scroll').evaluate(box => box.scrollTo(300, 40_000))
  const first = table.locator('[data-row="900"].first')
  await first.scrollIntoViewIfNeeded()
  await expect(table.getByRole('columnheader', { name: '客户' })).toBeInViewport()
  const box = await first.boundingBox()
  expect(box!.x).toBe(0)
  const { y } = (await table.boundingBox())!
  const text = () => page.evaluate(y => document.elementFromPoint(200, y + 300)!.closest('tr')!.textContent, y)
  // Read and tapped in one step: nothing may scroll in between.
  const before = await first.evaluate((cell: HTMLElement, y) => {
    cell.click()
    return document.elementFromPoint(200, y + 300)!.closest('tr')!.textContent
  }, y)
  await expect(top(page).getByText('付款计划')).toBeVisible()
  await back(page)
  expect(await text()).toBe(before)
  await table.locator('.scroll').evaluate(box => box.scrollTo(0, 1e9))
  await expect(table.getByText('XS2026-2100', { exact: true })).toBeInViewport()
})

test('a wide table shows that it goes on, lines up its figures, and grows between two fingers', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  const row = (客户: string, 金额: string) => ({
    客户,
    合同号: 'HT-2026-00001',
    金额,
    备注: '分三期付清，质保金一年后付',
  })
  const many = Array.from({ length: 60 }, (_, at) => row(`客户${at}`, '1'))
  house.fault('report', beans(row('甲', '1234.5'), row('乙', '-7'), row('丙', '10.25'), ...many))
  await tapMenu(house, page, '查询', '工单查询')
  const table = top(page).locator('.cellTable')
  const amount = (text: string) => table.getByRole('cell', { name: text, exact: true })
  await expect(table).toHaveClass(/goesOn/)

  /** Where the figure's point stands, or would stand. */
  const point = (text: string) =>
    amount(text).evaluate(cell => {
      const figure = cell.firstChild?.nodeType === Node.TEXT_NODE ? cell.firstChild : cell.childNodes[0]
      const range = document.createRange()
      range.setStart(figure, 0)
      range.setEnd(figure, figure.textContent!.split('.')[0].length)
      return Math.round(range.getBoundingClientRect().right)
    })
  expect([await point('-7'), await point('10.25')]).toEqual([await point('1234.5'), await point('1234.5')])

  await drawnAhead(table)
  await table.locator('.scroll').evaluate(box => box.scrollTo(0, 900))
  const held = amount('客户25')
  const before = (await held.boundingBox())!
  const [x, y] = [before.x + before.width / 2, before.y + before.height / 2]
  await spreadFingers(page, { x, y })
  await expect.poll(async () => (await held.boundingBox())!.height).toBeGreaterThan(before.height * 1.1)
  const middle = async () => {
    const now = (await held.boundingBox())!
    return now.y + now.height / 2
  }
  await expect.poll(middle).toBeCloseTo(y, -1)

  await table.locator('.scroll').evaluate(box => box.scrollTo(9999, 0))
  await expect(table).not.toHaveClass(/goesOn/)
})

test('reports that fail keep what they showed, and say why', async ({ house, page }) => {
  await house.login(page, '100002')
  house.fault('report', { drop: true })
  await tapMenu(house, page, '查询', '餐补查询')
  await expect(top(page).getByText('网络连接失败')).toBeVisible()
  // It comes with the line.
  house.fault('report', { refuse: '没有权限', times: 1 })
  await findLine(page)
  await expect(top(page).getByText('没有权限')).toBeVisible()
  await top(page).getByRole('button', { name: '重新加载' }).click()
  await expect.poll(async () => (await lines(page))[0]).toBe('日期 | 餐别 | 餐补金额')
  await back(page)
  await tapMenu(house, page, '查询', '岗位变动')
  await expect.poll(() => lines(page)).toHaveLength(3)
  await expect(top(page).getByRole('button', panel)).toBeHidden()
  await back(page)
  // The first load asks for another class than the panel starts with.
  await house.open(page, '/pages/business/query/report', { code: 'ZCMX', name: '主材明细查询' })
  await expect.poll(async () => (await lines(page))[1]).toContain('01021001')
  house.fault('ZCMX_getData', { refuse: '仓库盘点中' })
  await top(page).getByRole('button', panel).click()
  await top(page).getByRole('dialog', panel).getByRole('button', { name: '确认' }).click()
  await expect(said(page)).toHaveText('仓库盘点中')
  expect(sent(house, 'ZCMX_getData')).toEqual(expect.objectContaining({ itemClass: '0101' }))
  expect((await lines(page))[1]).toContain('01021001')
})

test("a record's pictures come from the second server when the first has none", async ({ house, page }) => {
  await house.login(page, '100001')
  const { reportImgOuterUrl: outer, reportImgInnerUrl: inner } = house.demo.settings
  const folder = house.url + outer
  house.fault('reportDetail', {
    reply: {
      bean: {
        短字: '一二三四五六七八九十一二三四五六七八九十12',
        表: '第一行\n第二行<table><tr><td>格</td></tr></table>',
        图: `<img src='${folder}["甲.png","b.png","c.png"]'>`,
      },
    },
  })
  await house.open(page, '/pages/business/query/report-detail', { key: 'R1', code: 'HTCX', codeName: '合同查询' })
  await expect(top(page).getByRole('heading', { name: '付款计划' })).toBeVisible()
  const pictures = top(page).locator('dd img')
  const loaded = () =>
    pictures.evaluateAll(all =>
      all.map(one => (one as HTMLImageElement).naturalWidth > 0 && decodeURI((one as HTMLImageElement).src)),
    )
  await expect.poll(loaded).toEqual(['b.png', 'c.png', '甲.png'].map(name => house.url + inner + name))
  expect(house.calls(`/${outer.slice(1)}`).map(({ status }) => status)).toContain(404)
  await expect(top(page).locator('dd').nth(1)).toContainText('第一行\n第二行', { useInnerText: true })
})

test('the three departments with the most medals stand on the podium', async ({ house, page }) => {
  await house.login(page, '100001')
  house.fault('getDeptSort', beans({ deptName: '机加工厂', goldmedal: 12 }, { deptName: '信息部', goldmedal: 7 }))
  await tapMenu(house, page, '查询', '部门排名')
  const places = top(page).getByRole('listitem')
  await expect(places).toHaveText([/冠军.*机加工厂.*12/s, /亚军.*信息部.*7/s, /季军\s*-\s*-/s])
})
