import { expect, test } from 'vitest'
import { spread } from './charts'
import { compareYears } from './comparison'
import { pointsOf } from './overview'
import { budgetRows, officesByAddedValue, officesByMoney, topTen } from './rankings'
import { monthsByCategory, owedByOffice, reportQuery, reports, targets } from './reports'

const months = (year: number, ...sums: (number | string)[]) =>
  sums.map((monthBbMoneys, at) => ({ year: String(year), month: String(at + 1).padStart(2, '0'), monthBbMoneys }))

test.each([
  ['2027-03-20', [...months(2026, 100, 200, 300, 400), ...months(2027, 150, 250, '350')], '750.00 600.00 增加 25'],
  // The year and the months are those of the date in view, which is in January that of last December.
  ['2026-12-31', [...months(2025, 200), ...months(2026, 100, 90.2)], '190.20 200.00 降低 4.9'],
  ['2027-02-28', [...months(2026, 50, 50, 900), ...months(2027, 100, 0, 700)], '100.00 100.00 降低 0'],
  ['2027-02-28', [...months(2026, 0), ...months(2027, 0)], '0.00 0.00 降低 0'],
  ['2027-02-28', months(2027, 70), '70.00 0.00 增加 undefined'],
  ['2027-02-28', [], '0.00 0.00 降低 0'],
])('up to %s both years count as far as the same month', (day, rows, said) => {
  const { now, before, change, percent } = compareYears(rows, new Date(`${day}T00:00`))
  expect(`${now} ${before} ${change} ${percent}`).toBe(said)
})

test('places are found by their exact names', () => {
  const rows = ['西安', '西安市', '陕西', ' 榆林', 'toString', '台北'].map(areaCodeDesc => ({
    areaCode: '1',
    areaCodeDesc,
    monthBbMoneys: '30.5',
  }))
  expect(pointsOf(rows)).toEqual([
    { name: '西安', value: [108.953098279, 34.2777998978, 30.5] },
    { name: '台北', value: [114.130474436, 22.3748329286, 30.5] },
  ])
})

test('the ten largest come first, by their size as numbers', () => {
  const rows = [9, '100', 20, 20, 3, 4, 5, 6, 7, 8, 11].map((yearBbMoneys, at) => ({
    customerName: `矿${at}`,
    yearBbMoneys,
  }))
  expect(topTen(rows).map(({ name }) => name.slice(1))).toEqual(['1', '2', '3', '10', '0', '9', '8', '7', '6', '5'])
})

test('the offices end with their totals', () => {
  const office = { departmentId: '1', departmentName: '一处', yearBbMoneys: '9.5', completeRate: '50%' }
  const other = { departmentId: '2', departmentName: '二处', yearBbMoneys: 10, completeRate: '60%' }
  const lines = (rows: { name: string; value: unknown }[]) => rows.map(({ name, value }) => `${name} ${value}`)
  expect(lines(officesByMoney([office, other], id => (id === '1' ? '高经理' : '')))).toEqual([
    '二处 10（60%）',
    '一处（高经理） 9.5（50%）',
    '合计 19.50',
  ])
  const added = (departmentName: string, sumDhFjz: number, sumContractMoney: number) => ({
    departmentName,
    manageIdName: '高',
    sumDhFjz,
    percentage: '5%',
    sumContractMoney,
  })
  expect(lines(officesByAddedValue([added('一处', 10, 200), added('二处', 30, 200)]))).toEqual([
    '二处（高） 30（5%）',
    '一处（高） 10（5%）',
    '合计 40.00',
    '平均值 20.00',
    '附加值平均率 10.00%',
  ])
  expect(lines(officesByAddedValue([added('一处', 0, 0)])).at(-1)).toBe('附加值平均率 0.00%')
})

test('the budget shows the companies below the root by their level', () => {
  const rows = ['001', '00101', '0010101', '00201'].map(rptTreeId => ({
    rptTreeId,
    rptTreeName: '公司',
    yszMoney: 1,
    wceMoney: 1,
    wclRate: '1%',
  }))
  expect(budgetRows(rows).map(({ rptTreeId, level }) => [rptTreeId, level])).toEqual([
    ['00101', 0],
    ['0010101', 1],
  ])
})

test('months stand in the order of the year, and one without rows has no column', () => {
  const rows = [
    { year: '2027', month: '10月', money: '2.5' },
    { year: '2027', month: '2月', money: 1 },
    { year: '2026', month: '2月', money: 0.1 },
    { year: '2026', month: '2月', money: 0.2 },
  ]
  expect(
    spread(
      rows,
      ({ month }) => month,
      ({ year }) => year,
      'money',
    ),
  ).toEqual({
    names: ['2月', '10月'],
    groups: [
      { name: '2027', data: [1, 2.5] },
      { name: '2026', data: [0.3, null] },
    ],
  })
})

const query = reportQuery('125108', '901', new Date('2027-03-08T00:00'))

test('a report asks for three years up to this month', () => {
  expect(query).toEqual({
    empId: '125108',
    conditionFlag: '30',
    departmentId: '121',
    compId: '901',
    endYear: '2027',
    endMonth: '03',
    startYear: '2025',
    startMonth: '01',
    year: '2027',
    yearMonth: '202703',
  })
})

test('the share of a month is that of this year’s money so far', () => {
  const row = (year: string, month: string, directionDesc: string | null, monthBbMoneys: number) => ({
    year,
    month,
    directionDesc,
    monthBbMoneys,
  })
  const rows = [row('2027', '01', '', 30), row('2027', '03', '抵账', 10), row('2027', '03', null, 99)]
  const others = [row('2027', '04', '抵账', 99), row('2026', '01', '抵账', 99)]
  expect(monthsByCategory([...rows, ...others], query)).toMatchObject({
    months: ['1月', '2月', '3月'],
    shares: [75, 0, 25],
  })
  expect(monthsByCategory([row('2027', '01', '抵账', 0)], query).shares).toEqual([0, 0, 0])
})

test('categories stand in the order of the oldest year, and are stacked in that of the first month', () => {
  const row = (year: string, month: string, directionDesc: string) => ({ year, month, directionDesc, monthBbMoneys: 1 })
  const rows = [row('2027', '03', '保理'), row('2027', '02', '抵账'), row('2026', '03', '抵账')]
  const [byYear, thisYear] = reports.returnMoney[1].charts.map(({ draw }) => draw(rows, { query, colors: [] }))
  expect(byYear).toMatchObject({ xAxis: { data: ['抵账', '保理'] }, series: [{ name: '2026' }, { name: '2027' }] })
  expect(thisYear).toMatchObject({ series: [{ name: '抵账' }, { name: '保理' }, { name: '比例' }] })
})

test('targets are compared for last year as a whole and for the same period; without one there is 0', () => {
  const row = (year: string, moneys: number | null) => ({
    departmentName: '市场营销部一处',
    year,
    moneys: moneys as number,
    yearBbMoneys: '150',
    yearBbMoneysPeriod: 50,
  })
  expect(targets([row('2025', 1), row('2027', null), row('2026', 300)], query)).toEqual([
    { name: '1处', group: '2026年度', value: 50 },
    { name: '1处', group: '2027同期', value: 0 },
    { name: '1处', group: '2026同期', value: 16.67 },
  ])
})

test('receivables leave out the server’s own total', () => {
  const row = (crmDeptName: string, ...[totalOne, totalTwo, totalThree, totalFour]: (number | string)[]) => ({
    crmDeptName,
    totalOne,
    totalTwo,
    totalThree,
    totalFour,
  })
  const labels = ['≤1年', '1-2年', '2-3年', '≥3年']
  expect(owedByOffice([row('市场营销部二处', '1', 2, 3, 4), row('合计', 1, 2, 3, 4)], labels)).toEqual({
    names: ['2处'],
    groups: labels.map((name, at) => ({ name, data: [at + 1] })),
    shares: [100],
  })
  expect(owedByOffice([row('市场营销部', 0, 0, 0, 0), row('合计', 0, 0, 0, 0)], labels).shares).toEqual([0])
  expect(owedByOffice([], labels).names).toEqual([])
})

test('rows without a name are drawn, and so are months that come as numbers', () => {
  const row = { year: 2027, month: 1, yearMonth: 202701, yearmonth: 202701, typeParent: null, periodZq: null }
  for (const { kind, charts } of Object.values(reports).flat())
    for (const { title, draw } of charts) {
      const data = kind ? { contractBackMoneyNow: [row] } : [row, row]
      expect(() => draw(data, { query, colors: [] }), title).not.toThrow()
    }
})
