// The reports of the CRM: what each asks for, and the charts that are drawn of it.
import { crmUrls } from '@/areas/crm/urls'
import { crmUtil } from '@/areas/crm/util'
import { chinaTime } from '@/common/date'
import { sumOf, toNumber } from '@/common/numbers'
import { columns, columnsWithShares, lines, monthName, share, singleColumns, spread, type Drawing } from './charts'
import { byMonth, type MonthRow } from './comparison'

export const markets = { home: '121', abroad: '133' }

export function reportQuery(empId: string, compId = '', today = chinaTime()) {
  const year = String(today.getFullYear())
  const month = String(today.getMonth() + 1).padStart(2, '0')
  return {
    empId,
    conditionFlag: '30',
    departmentId: markets.home,
    compId,
    endYear: year,
    endMonth: month,
    startYear: String(Number(year) - 2),
    startMonth: '01',
    year,
    yearMonth: year + month,
  }
}
export type CrmReportQuery = ReturnType<typeof reportQuery>

interface Look {
  query: CrmReportQuery
  colors: string[]
}

interface ReportChart<Data> {
  title: string
  /** The title names the unit of the CRM's amounts. */
  unit?: boolean
  /** Only drawn for the market at home. */
  home?: boolean
  height?: number
  draw: (data: Data, look: Look) => Drawing
}

/** One call, and the charts that it feeds. */
export interface ReportPart<Data extends object = any> {
  url: string
  /** The whole query when absent. */
  body?: (query: CrmReportQuery) => object
  kind?: 'record'
  charts: ReportChart<Data>[]
}

const part = <Row extends object>(
  url: string,
  charts: ReportChart<Row[]>[],
  body?: ReportPart['body'],
): ReportPart<Row[]> => ({ url, charts, body })

const yearOf = ({ year }: { year: string | number }) => String(year)
const lastYear = ({ endYear }: CrmReportQuery) => String(Number(endYear) - 1)

interface TargetRow {
  departmentName: string
  year: string
  /** The target. */
  moneys: number | string
  yearBbMoneys: number | string
  yearBbMoneysPeriod: number | string
}

/** How far the offices came with their targets: last year as a whole, and both years up to the same day. */
export function targets(rows: readonly TargetRow[], query: CrmReportQuery) {
  const before = lastYear(query)
  const kept = rows.filter(row => [before, query.endYear].includes(yearOf(row)))
  const point = (row: TargetRow, group: string, field: 'yearBbMoneys' | 'yearBbMoneysPeriod') => ({
    name: crmUtil.departNameSimple(row.departmentName),
    group: `${row.year}${group}`,
    value: share(toNumber(row[field]) || 0, toNumber(row.moneys) || 0),
  })
  return [
    ...kept.filter(row => yearOf(row) === before).map(row => point(row, '年度', 'yearBbMoneys')),
    ...kept.map(row => point(row, '同期', 'yearBbMoneysPeriod')),
  ]
}

const targetPart = (url: string, title: string, more: { home?: boolean; axis?: string }) =>
  part<TargetRow>(
    url,
    [
      {
        title,
        home: more.home,
        draw: (rows, { query, colors }) => {
          const points = targets(rows, query)
          const figures = spread(
            points,
            ({ name }) => name,
            ({ group }) => group,
            'value',
          )
          return !!points.length && lines(figures, { colors, legendSize: 9, title: more.axis }, '%')
        },
      },
    ],
    query => ({
      compId: query.compId,
      currentMonthFlag: '0',
      departmentId: query.departmentId,
      endYear: query.endYear,
      startYear: lastYear(query),
    }),
  )

interface CategoryRow extends MonthRow {
  directionDesc?: string | null
}

/** Later months are left out of every year. */
const upToNow = (rows: readonly CategoryRow[], { endMonth }: CrmReportQuery) =>
  rows.filter(({ month }) => Number(month) <= Number(endMonth))

/** This year's money by month and category, and each month's share of the whole in percent. */
export function monthsByCategory(rows: readonly CategoryRow[], query: CrmReportQuery) {
  const own = upToNow(rows, query)
    .filter(row => yearOf(row) === query.endYear && row.directionDesc != null)
    .sort((one, other) => Number(one.month) - Number(other.month))
  const whole = sumOf(own, 'monthBbMoneys')
  const months = Array.from({ length: Number(query.endMonth) }, (_, at) => at + 1)
  const sumOfMonth = (wanted: number) =>
    sumOf(
      own.filter(({ month }) => Number(month) === wanted),
      'monthBbMoneys',
    )
  return { own, months: months.map(monthName), shares: months.map(month => share(sumOfMonth(month), whole)) }
}

const returnMoney: ReportPart[] = [
  part<MonthRow>(crmUrls.report.findReturnMoneys, [
    {
      title: '回款趋势对比',
      unit: true,
      draw: (rows, { colors }) => columns(byMonth(rows), { colors }),
    },
  ]),
  part<CategoryRow>(crmUrls.report.findReceiptByEverywhere, [
    {
      title: '回款分类同期对比',
      unit: true,
      draw(rows, { query, colors }) {
        const known = upToNow(rows, query)
          .filter(({ directionDesc }) => directionDesc)
          .sort((one, other) => Number(one.year) - Number(other.year))
        const figures = spread(known, ({ directionDesc }) => directionDesc!, yearOf, 'monthBbMoneys')
        return !!known.length && columns(figures, { colors })
      },
    },
    {
      title: '月份回款分类对比',
      unit: true,
      height: 640,
      draw(rows, { query, colors }) {
        const { own, months, shares } = monthsByCategory(rows, query)
        const figures = spread(
          own,
          ({ month }) => monthName(month),
          ({ directionDesc }) => directionDesc || '未分类',
          'monthBbMoneys',
          months,
        )
        return !!own.length && columnsWithShares(figures, shares, { colors, legend: 'bottom', stacked: true })
      },
    },
  ]),
  part<{ lastMoney: number | string; nowMoney: number | string }>(crmUrls.report.findCrmBackMoneyZk, [
    {
      title: '回款按应收分类',
      unit: true,
      home: true,
      draw: (rows, { query, colors }) => {
        const figures = {
          names: rows.map((_, at) => `${at + 1}处`),
          groups: [
            { name: lastYear(query), data: rows.map(({ lastMoney }) => toNumber(lastMoney) || 0) },
            { name: query.endYear, data: rows.map(({ nowMoney }) => toNumber(nowMoney) || 0) },
          ],
        }
        return columns(figures, { colors, title: '销售部门' })
      },
    },
  ]),
  targetPart(crmUrls.report.findReturnMoneysByDept, '各处回款指标完成对比', { home: true, axis: '销售部门' }),
  part<{ periodZq: string; sumMoney: number | string }>(crmUrls.report.findCrmBackMoneyZq, [
    {
      title: '回款按账龄分类',
      unit: true,
      draw([first, second, ...others], { colors }) {
        const rows = second ? [second, first, ...others] : [first]
        const data = rows.map(({ sumMoney }) => toNumber(sumMoney) || 0)
        return singleColumns(
          { names: rows.map(({ periodZq }) => periodZq), groups: [{ name: '回款', data }] },
          { colors },
        )
      },
    },
  ]),
]

/** Owed to an office, in four classes. */
interface OwedRow {
  crmDeptName: string
  totalOne: number | string
  totalTwo: number | string
  totalThree: number | string
  totalFour: number | string
}
const classes = ['totalOne', 'totalTwo', 'totalThree', 'totalFour'] as const

/** The last row is the server's own total. */
export function owedByOffice(rows: readonly OwedRow[], labels: readonly string[]) {
  const offices = rows.slice(0, -1).map(row => ({
    name: crmUtil.departNameSimple(row.crmDeptName),
    owed: classes.map(field => toNumber(row[field]) || 0),
  }))
  const total = (owed: readonly number[]) => owed.reduce((sum, money) => sum + money, 0)
  const whole = total(offices.flatMap(({ owed }) => owed))
  return {
    names: offices.map(({ name }) => name),
    groups: labels.map((name, at) => ({ name, data: offices.map(({ owed }) => owed[at]) })),
    shares: offices.map(({ owed }) => share(total(owed), whole)),
  }
}

const owedBody = (more: object) => (query: CrmReportQuery) => ({
  compId: query.compId,
  dept: query.departmentId,
  yearMonth: crmUtil.yearLastMonth(query.yearMonth),
  ...more,
})

const owedChart = (title: string, labels: string[], more: Partial<ReportChart<OwedRow[]>>, look: object) => ({
  title,
  height: 500,
  ...more,
  draw(rows: OwedRow[], { colors }: Look) {
    const { shares, ...figures } = owedByOffice(rows, labels)
    return !!shares.length && columnsWithShares(figures, shares, { colors, ...look })
  },
})

const accountsReceivable: ReportPart[] = [
  part<OwedRow>(
    crmUrls.report.findAccRecList,
    [owedChart('各处应收汇总', ['≤1年', '1-2年', '2-3年', '≥3年'], { unit: true }, { legend: 'left', legendSize: 10 })],
    owedBody({}),
  ),
  part<{ yearMonth: string | number; sumMoney: number | string }>(crmUrls.report.findAccRecListByCockpitLast, [
    {
      title: '应收余额',
      unit: true,
      draw: (rows, { colors }) =>
        lines(
          spread(
            rows,
            ({ yearMonth }) => monthName(String(yearMonth).slice(-2)),
            ({ yearMonth }) => String(yearMonth).slice(0, 4),
            'sumMoney',
          ),
          { colors },
        ),
    },
  ]),
  part<OwedRow>(
    crmUrls.report.findAccRecListByPeriod,
    [
      owedChart(
        '各处3年以上应收（万元.）',
        ['≤100', '100-500', '500-1000', '≥1000'],
        { home: true },
        { legend: 'bottom', legendSize: 9 },
      ),
    ],
    owedBody({ periodCode: '04' }),
  ),
]

interface OrderRow {
  year: string
  yearmonth: string | number
  monthBbMoneys: number | string
}
interface PaymentRow {
  year: string
  /** The way of payment. */
  typeParent: string
  monthBbMoneys: number | string
}
interface Payments {
  contractBackMoneyLast?: PaymentRow[]
  contractBackMoneyNow?: PaymentRow[]
}

const orderGoods: ReportPart[] = [
  part<OrderRow>(crmUrls.report.findContractOrderMoney, [
    {
      title: '订货金额对比',
      unit: true,
      draw: (rows, { colors }) =>
        columns(byMonth(rows.map(row => ({ ...row, month: String(row.yearmonth).slice(-2) }))), { colors }),
    },
  ]),
  part<{ year: string; productpositonDesc: string; unitprice: number | string }>(
    crmUrls.report.findContractTonUnitPrice,
    [
      {
        title: '订货同期对比(元/吨.)',
        draw: (rows, { colors }) =>
          columns(
            spread(rows, row => row.productpositonDesc, yearOf, 'unitprice'),
            { colors },
          ),
      },
    ],
  ),
  targetPart(crmUrls.report.findContractOrderByDept, '各处订货指标完成情况', {}),
  {
    url: crmUrls.report.findContractBackMoney,
    // The year alone, whatever the name says.
    body: ({ compId, conditionFlag, empId, endYear }) => ({ compId, conditionFlag, empId, endYearMonth: endYear }),
    kind: 'record',
    charts: [
      {
        title: '合同付款方式对比',
        unit: true,
        draw({ contractBackMoneyLast, contractBackMoneyNow }: Payments, { colors }) {
          const rows = [...(contractBackMoneyLast ?? []), ...(contractBackMoneyNow ?? [])]
          const figures = spread(rows, ({ typeParent }) => typeParent, yearOf, 'monthBbMoneys')
          return !!rows.length && columns(figures, { colors })
        },
      },
    ],
  },
]

export const reports = { returnMoney, accountsReceivable, orderGoods }
export type ReportName = keyof typeof reports
