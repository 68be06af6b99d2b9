/*
 * Drives the manager's cockpit and the reports next to it in a browser, while house.fault
 * replaces, drops or holds back single answers. Faults for the first view are set before enterCrm,
 * which lands this employee on the cockpit; after that the cards on screen are compared with the
 * request bodies sent. Cards get their figures from separate calls, so one can fail, reload or lag
 * while another is drawn. Where an answer is held, the newer choice is shown first and the old
 * answer let go afterwards, since only in that order could it overwrite anything.
 */
import type { Page } from '@playwright/test'
import { enterCrm } from '../crm/open'
import { spreadFingers } from '../fields'
import { expect, findLine, type House, said, test, top } from '../house'
import { isAt, tab } from '../steps'

const crm = '/crm/api/crm-service/'
const card = (page: Page, title: string) => top(page).getByRole('region', { name: title, exact: true })
/**
 * Comparing the whole url keeps calls apart whose names begin alike: findContractRanking must not
 * count findContractRankingByDept.
 */
const bodies = (house: House, operation: string) =>
  house
    .calls(`${crm}${operation}`)
    .filter(({ url }) => url === `${crm}${operation}`)
    .map(({ data }) => data)
/**
 * The envelope of a successful answer; another code, such as 000001 further down, makes a card say
 * that its data did not load.
 */
const answers = (data: unknown) => ({ reply: { code: '000000', message: '', data } })
/**
 * Sums are given from January on: months(2025, 200, 100) makes month 01 with 200 and month 02 with
 * 100, and no rows for the rest.
 */
const months = (year: number, ...sums: number[]) =>
  sums.map((monthBbMoneys, at) => ({ year: String(year), month: String(at + 1).padStart(2, '0'), monthBbMoneys }))

/** An answer that waits until it is let go. */
function held() {
  let go = () => {}
  // A promise runs its executor at once, so go is already the resolver when this object is
  // returned. Several faults may share one delay; a single go then releases them all.
  return { delay: new Promise<void>(done => (go = done)), go: () => go() }
}

/** The manager comes to the cockpit first; it opens anew on the given day. */
async function openCockpit(house: House, page: Page, day: string) {
  await enterCrm(house, page, '125108')
  await isAt(page, 'pages/crm/controlCabin/controlCabin')
  // The first view is awaited under the real date, so its loading doesn't mix with the day set
  // next.
  await expect(card(page, '订货额(万元)')).toContainText('完成率：')
  // Only the date stands still; timers go on, so the page keeps working. The offset makes it ten
  // in the morning in China wherever the test runs.
  await page.clock.setFixedTime(new Date(`${day}T10:00:00+08:00`))
  // Going to the reports and back makes the cockpit read the date again.
  await top(page).getByRole('button', { name: '报表' }).click()
  await top(page).getByRole('button', { name: '驾驶舱' }).click()
  await expect(top(page).getByText(day)).toBeVisible()
}

test('the cockpit shows today, or the end of last month against the same months a year before', async ({
  house,
  page,
}) => {
  // Where there is nothing the CRM may send nothing.
  house.fault(`${crm}getMoneys`, answers({}))
  house.fault(`${crm}findSumMoneyCurrent`, answers(null))
  // 2025 adds up to 300 and 2026 to 375, and 375 / 300 is 1.25: hence the 25% growth expected
  // below.
  const won = { crmRptContractHead: [...months(2025, 200, 100), ...months(2026, 150, 225)], crmRpt: [] }
  house.fault(`${crm}findCrmRptContracthead`, answers(won))
  await openCockpit(house, page, '2027-01-15')
  const home = { compId: '901', companyId: '002010101' }
  // Calls from the first view, under the real date, are on record too, so the body need only be
  // among them.
  await expect.poll(() => bodies(house, 'findContractheadMap')).toContainEqual({ ...home, endYearMonth: '20270115' })

  await top(page).getByRole('button', { name: '查上月' }).click()
  await expect(top(page).getByText('2026-12-31')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '查本月' })).toBeVisible()
  // One call each for the first view, the reopened one and last month. Waiting for the third makes
  // sure that the last body read below belongs to last month's view.
  await expect.poll(() => bodies(house, 'findMoneyAndRateForMonthlyIndicator2')).toHaveLength(3)
  // From January the month before lies in another year: the range becomes all of 2026, months 1 to
  // 12, instead of running to 15 January.
  const inView = { ...home, endYearMonth: '20261231', startMonth: 1, endMonth: 12 }
  for (const operation of [
    'findContractheadMap',
    'findSumMoneyCurrent',
    'findAparMoney',
    'getMoneys',
    'findCrmRptContracthead',
    'findRptReturnMoney',
  ])
    await expect.poll(() => bodies(house, operation), operation).toContainEqual(inView)
  // The rankings and the monthly indicator keep to today, 15 January 2027, although the page shows
  // December.
  const today = { compId: '901', endYearMonth: '20270115' }
  expect(bodies(house, 'findContractRanking').at(-1)).toEqual({ ...home, ...today })
  expect(bodies(house, 'findRankingReturnMoney').at(-1)).toEqual({ ...home, ...today })
  expect(bodies(house, 'findContractRankingByDept').at(-1)).toEqual({ ...today, empId: '125108', conditionFlag: '90' })
  expect(bodies(house, 'findMoneyAndRateForMonthlyIndicator2').at(-1)).toEqual({
    compId: '901',
    startDate: '2027-01-01 00:00:00',
    endDate: '2027-01-15 23:59:59',
    yearQ: '2027',
    monQ: '01',
    statType: '10',
  })
  await expect(card(page, '订货同比(万元)')).toContainText('今年累计375.00万元，较上年同期300.00万元增加25%。')
  await expect(card(page, '订货同比(万元)').locator('svg')).toContainText('2025')
  for (const title of ['中标同比(万元)', '近五年订货额(万元)'])
    await expect(card(page, title)).toContainText('暂无数据')
  await expect(card(page, '中标金额/中标率')).toContainText('0/0')

  await top(page).getByRole('button', { name: '查本月' }).click()
  await expect(top(page).getByText('2027-01-15')).toBeVisible()
})

test('areas lie on the map by their exact names and tell what they ordered', async ({ house, page }) => {
  // Sums rise by one with the position: 陕西 has 320.5, 西安市 321.5, 西安 322.5 and 宝鸡 323.5.
  const names = ['陕西', '西安市', '西安', '宝鸡', ...Array.from({ length: 8 }, (_, at) => `片区${at}`)]
  const rows = names.map((areaCodeDesc, at) => ({ areaCode: String(at), areaCodeDesc, monthBbMoneys: 320.5 + at }))
  house.fault(`${crm}findContractheadMap`, answers(rows))
  await enterCrm(house, page, '125108')
  const map = card(page, '订货分布图')
  // A dot that was touched keeps its white, but in other words.
  const point = map.locator('svg path[transform]:is([fill="#fff"], [fill="rgb(255,255,255)"])')
  // Twelve rows give two dots, 西安 and 宝鸡. 西安市 gets none, nor does it lend its 321.5 to 西安.
  await expect(point).toHaveCount(2)
  await point.first().tap()
  await expect(map.getByText('西安 : 322.5万元')).toBeVisible()
  // A finger needn't hit the dot itself.
  const { x, y } = (await point.last().boundingBox())!
  // The box starts at the dot's upper left corner, so three pixels less both ways is just outside
  // it.
  await page.touchscreen.tap(x - 3, y - 3)
  await expect(map.getByText('宝鸡 : 323.5万元')).toBeVisible()

  // 西安 lies east of 宝鸡, so the difference is positive. The locators look the dots up anew at each
  // call and so follow the zoom.
  const apart = async () => (await point.first().boundingBox())!.x - (await point.last().boundingBox())!.x
  const before = await apart()
  // From 40 to 200 is fivefold; asking for more than four times the gap leaves some room.
  await spreadFingers(page, { x: x + 4, y: y + 24 }, 40, 200)
  await expect.poll(apart).toBeGreaterThan(4 * before)
  // Nothing stays marked of what the fingers touched.
  await expect(map.locator('svg').getByText('宝鸡')).toBeHidden()

  await map.getByRole('button', { name: '查看订货排名' }).click()
  const ranking = top(page).getByRole('dialog', { name: '订货排名' })
  await expect(ranking).toContainText('订货排名(万元)')
  await expect(ranking.getByRole('listitem')).toHaveCount(11)
  // 陕西 comes first with the smallest sum of all: the ranking keeps the order of the answer and
  // doesn't sort.
  await expect(ranking.getByRole('listitem').first()).toHaveText('1陕西320.5')
  // Going back closes the dialog only; the cockpit must stay beneath it.
  await page.goBack()
  await expect(ranking).toBeHidden()
  await isAt(page, 'pages/crm/controlCabin/controlCabin')
})

test('offices and budget are shown by what one asks for, and keep that with the date', async ({ house, page }) => {
  await enterCrm(house, page, '125108')
  await expect(card(page, '年订货排名前十(万元)').getByRole('listitem')).toHaveText(
    Array(10).fill(/(公司|集团|煤矿|矿业|煤业)[\d.]+$/),
  )
  await expect(card(page, '年回款排名前十(万元)').getByRole('listitem')).toHaveCount(10)
  const offices = card(page, '市场部各处排名(万元)')
  await expect(offices.getByRole('listitem')).toHaveCount(8)
  await expect(offices.getByRole('listitem').first()).toHaveText(/^1市场营销部.处（...）[\d.]+（[\d.]+%）$/)
  // The total is a list item itself and counts among the eight.
  await expect(offices.getByRole('listitem').last()).toHaveText(/^合计\d+\.\d\d$/)
  await offices.getByRole('tab', { name: '附加值' }).click()
  await expect(offices.getByRole('listitem').last()).toHaveText(/^附加值平均率\d+\.\d\d%$/)
  await expect(offices.getByRole('listitem')).toHaveCount(10)
  await offices.getByRole('tab', { name: '回款' }).click()
  await expect(offices.getByRole('listitem')).toHaveCount(8)

  const budget = card(page, '煤机板块预算完成情况(万元)')
  await budget.getByRole('tab', { name: '回款' }).click()
  await expect(budget.getByRole('row')).toHaveText([
    /^公司预算值完成额完成率$/,
    /^液压支架公司44100/,
    /^综采/,
    /^端头/,
    /^刮板/,
  ])
  await top(page).getByRole('button', { name: '查上月' }).click()
  // One call came from the tab 回款 and one from the new date, which shows that the chosen tab
  // outlived the change.
  await expect.poll(() => bodies(house, 'findRankingReturnMoneyByDept')).toHaveLength(2)
  // Opening asks with 10 and the tab 回款 with 40; the new date must ask with 40 again, not fall
  // back to 10.
  await expect
    .poll(() => bodies(house, 'findMoneyAndRateForMonthlyIndicator2').map(({ statType }) => statType))
    .toEqual(['10', '40', '40'])
})

test('figures that did not come say so, and those of another date never stay', async ({ house, page }) => {
  const orders = `${crm}findSumMoneyCurrent` as const
  const late = held()
  // Held for one call only, so the 111 belongs to the first date and later calls get the answer
  // set further down.
  house.fault(orders, { ...answers({ contractMoneyThisMonth: '111' }), delay: late.delay, times: 1 })
  house.fault(`${crm}getMoneys`, { drop: true })
  house.fault(`${crm}findAparMoney`, { reply: { code: '000001', message: '维护中' }, times: 1 })
  await enterCrm(house, page, '125108')
  const years = card(page, '近五年订货额(万元)')
  await expect(years).toContainText('数据没有加载出来')
  await expect(card(page, '订货同比(万元)').locator('svg')).toBeVisible()
  const owed = card(page, '应收账款(万元)')
  await expect(owed).toContainText('数据没有加载出来')
  // An empty list is an answer, not a failure: the card shows zeros.
  house.fault(`${crm}findAparMoney`, answers([]))
  await owed.getByRole('button', { name: '重新加载' }).click()
  await expect(owed).toContainText('应收余额：0预收余额：0')

  // The held call must be under way before the next fault is set, or it might get the 222.
  // Reloading the other card has not asked for the orders again.
  await expect.poll(() => house.calls(orders)).toHaveLength(1)
  house.fault(orders, answers({ contractMoneyThisMonth: '222', winningRateThisMonth: null }))
  await top(page).getByRole('button', { name: '查上月' }).click()
  const sums = card(page, '订货额(万元)')
  await expect(sums).toContainText('222')
  // Listening starts before the answer is let go, so it can't be missed, and after 222 is on
  // screen, so the response caught is the late one.
  const answered = page.waitForResponse(/findSumMoneyCurrent/)
  late.go()
  await (await answered).finished()
  await expect(card(page, '中标金额/中标率')).toContainText('0/0')
  await expect(sums).toContainText('222')

  // What fails now leaves nothing of the other date.
  house.fault(orders, { refuse: '服务维护中' })
  await top(page).getByRole('button', { name: '查本月' }).click()
  await expect(said(page)).toHaveText(/服务维护中|请求失败/)
  await expect(sums).toContainText('数据没有加载出来')
  await expect(sums).not.toContainText('222')
})

test('figures that never came for want of a line come with it, and so does their unit', async ({ house, page }) => {
  // The const assertion keeps the exact paths as types, where a plain array would widen them to
  // string.
  const missing = [`${crm}findSumMoneyCurrent`, '/crm/api/base-service/findSyssetup'] as const
  for (const call of missing) house.fault(call, { drop: true })
  await enterCrm(house, page, '125108')
  // The unit comes from findSyssetup; without it the brackets in the card's name stay empty.
  await expect(card(page, '订货额()')).toContainText('数据没有加载出来')
  for (const call of missing) house.fault(call, {})
  // Nothing is tapped after this: the figures and the unit must come by themselves.
  await findLine(page)
  await expect(card(page, '订货额(万元)')).toContainText('完成率：')
})

test('the reports follow market, kind and colours; only what was chosen last is drawn', async ({ house, page }) => {
  await enterCrm(house, page, '125108')
  await page.clock.install()
  await top(page).getByRole('button', { name: '报表' }).click()
  await isAt(page, 'pages/crm/report/index')
  const titles = top(page).locator('.reportCharts h2')
  const drawn = top(page).locator('.reportCharts svg')
  await expect(titles).toHaveText([
    '回款趋势对比（万元）',
    '回款分类同期对比（万元）',
    '月份回款分类对比（万元）',
    '回款按应收分类（万元）',
    '各处回款指标完成对比',
    '回款按账龄分类（万元）',
  ])
  await expect(drawn).toHaveCount(6)
  const trend = card(page, '回款趋势对比（万元）')
  await expect(trend.locator('path[fill="#0e72cc"]').first()).toBeVisible()

  await top(page).getByRole('button', { name: '配色' }).click()
  await expect(top(page).getByRole('option', { name: '明亮' })).toHaveAttribute('aria-selected', 'true')
  await top(page).getByRole('option', { name: '怀旧' }).click()
  await expect(trend.locator('path[fill="#3b6291"]').first()).toBeVisible()
  // No path may keep the old blue, in whichever chart it is.
  await expect(top(page).locator('.reportCharts path[fill="#0e72cc"]')).toHaveCount(0)
  await expect(drawn).toHaveCount(6)
  await expect.poll(() => bodies(house, 'findCrmBackMoneyZq')).toHaveLength(2)

  // Four taps within a second, while every answer is late.
  const slow = held()
  for (const operation of ['findReturnMoneys', 'findAccRecList', 'findContractOrderMoney'])
    house.fault(`${crm}${operation}`, { delay: slow.delay })
  // The clock can only be paused ahead of the page's own time, so that is read from the page and a
  // second added.
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 1000)
  await tab(page, '国际').click()
  await expect(drawn).toHaveCount(0)
  // With the clock paused, the page's timers run only in these steps: 国际 and 应收 get 250 ms each,
  // 订货 none before 国内 follows.
  await page.clock.runFor(250)
  await tab(page, '应收').click()
  await page.clock.runFor(250)
  await tab(page, '订货').click()
  await tab(page, '国内').click()
  await page.clock.resume()
  await expect(titles).toHaveText([
    '订货金额对比（万元）',
    '订货同期对比(元/吨.)',
    '各处订货指标完成情况',
    '合同付款方式对比（万元）',
  ])
  await expect.poll(() => bodies(house, 'findContractBackMoney')).toHaveLength(1)
  slow.go()
  await expect(drawn).toHaveCount(4)
  // 订货 was chosen while 国际 still held, yet the only call is for 121: the passing combination was
  // never asked for.
  expect(bodies(house, 'findContractOrderMoney').map(({ departmentId }) => departmentId)).toEqual(['121'])
  expect(bodies(house, 'findContractBackMoney')).toEqual([
    { compId: '901', conditionFlag: '30', empId: '125108', endYearMonth: String(new Date().getFullYear()) },
  ])
  // Whoever leaves a report asks for no more of it.
  expect(bodies(house, 'findAccRecList')).toHaveLength(1)
  // 应收 stood long enough to send its first call. Its follow-up, which the test abroad does see,
  // must stay away even after the held answer has come.
  expect(bodies(house, 'findAccRecListByPeriod')).toHaveLength(0)
})

test('abroad without any money there are zeros', async ({ house, page }) => {
  await enterCrm(house, page, '125108')
  await top(page).getByRole('button', { name: '报表' }).click()
  // Nothing may come as a number, a string or null; dividing by such a total would give NaN.
  const owed = { totalOne: 0, totalTwo: '0', totalThree: null, totalFour: 0 }
  const rows = [
    { crmDeptName: '国际一部', ...owed },
    { crmDeptName: '合计', ...owed },
  ]
  house.fault(`${crm}findAccRecListByCockpitLast`, answers([{ yearMonth: '202601', sumMoney: null }]))
  house.fault(`${crm}findAccRecList`, answers(rows))
  await tab(page, '国际').click()
  await tab(page, '应收').click()
  const charts = top(page).locator('.reportCharts')
  await expect(charts.locator('h2')).toHaveText([
    '各处应收汇总（万元）',
    '应收余额（万元）',
    '各处3年以上应收（万元.）【国际无此项】',
  ])
  // The drawings are awaited first, as the check against NaN would also pass on charts still
  // empty.
  await expect(charts.locator('svg')).toHaveCount(3)
  await expect(card(page, '各处应收汇总（万元）')).toContainText('国际一部')
  await expect(charts).not.toContainText('NaN')
  // The month depends on the day of the run, so it is taken out and only its six digits are
  // checked.
  const { yearMonth, ...body } = bodies(house, 'findAccRecListByPeriod')[0]
  expect(body).toEqual({ compId: '901', dept: '133', periodCode: '04' })
  expect(yearMonth).toMatch(/^\d{6}$/)
})
