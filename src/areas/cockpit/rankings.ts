import { sumOf, toNumber } from '@/common/numbers'

/** A line of a ranking. Those that close it have no rank. */
export interface Ranked {
  name: string
  value: unknown
  closing?: boolean
}

const largestFirst = <Row extends object>(rows: readonly Row[], field: keyof Row) =>
  [...rows].sort((one, other) => (toNumber(other[field]) || 0) - (toNumber(one[field]) || 0))

const noted = (text: unknown, note: unknown) => (note == null || note === '' ? `${text ?? ''}` : `${text}（${note}）`)
const closing = (name: string, value: string): Ranked => ({ name, value, closing: true })

export interface CustomerRow {
  customerName?: string
  userName?: string
  yearBbMoneys: number | string
}

export const topTen = (rows: readonly CustomerRow[]): Ranked[] =>
  largestFirst(rows, 'yearBbMoneys')
    .slice(0, 10)
    .map(({ customerName, userName, yearBbMoneys }) => ({ name: customerName ?? userName ?? '', value: yearBbMoneys }))

export interface OfficeRow {
  departmentId: string
  departmentName: string
  yearBbMoneys: number | string
  completeRate: string
}

export function officesByMoney(rows: readonly OfficeRow[], managerOf: (departmentId: string) => string): Ranked[] {
  const offices = largestFirst(rows, 'yearBbMoneys').map(row => ({
    name: noted(row.departmentName, managerOf(row.departmentId)),
    value: noted(row.yearBbMoneys, row.completeRate),
  }))
  return [...offices, closing('合计', sumOf(rows, 'yearBbMoneys').toFixed(2))]
}

export interface AddedValueRow {
  departmentName: string
  manageIdName: string
  /** Added value of the orders. */
  sumDhFjz: number | string
  percentage: string
  sumContractMoney: number | string
}

export function officesByAddedValue(rows: readonly AddedValueRow[]): Ranked[] {
  const added = sumOf(rows, 'sumDhFjz')
  const ordered = sumOf(rows, 'sumContractMoney')
  return [
    ...largestFirst(rows, 'sumDhFjz').map(row => ({
      name: noted(row.departmentName, row.manageIdName),
      value: noted(row.sumDhFjz, row.percentage),
    })),
    closing('合计', added.toFixed(2)),
    closing('平均值', (added / (rows.length || 1)).toFixed(2)),
    closing('附加值平均率', `${(ordered ? (added / ordered) * 100 : 0).toFixed(2)}%`),
  ]
}

export interface BudgetRow {
  /** Two characters more for each level below "001". */
  rptTreeId: string
  rptTreeName: string
  yszMoney: number | string
  wceMoney: number | string
  wclRate: string
}

export const budgetRows = (rows: readonly BudgetRow[]) =>
  rows
    .filter(({ rptTreeId }) => /^001./.test(rptTreeId))
    .map(row => ({ ...row, level: (row.rptTreeId.length - 1) / 2 - 2 }))
