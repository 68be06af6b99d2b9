// Hidden dangers counted by department, as the ledger and the search screen show them, and covered risk points.
import { getApp } from '@/App'
import { navTo, route } from '@/common/nav'
import { sumOf, toFxedmTwo } from '@/common/numbers'
import type { DateRange } from '@/common/util'
import { rowsOf } from '@/http/outcome'
import { request } from '@/http/request'

export interface HiddenDangerDeptStat {
  /** Empty for the total. */
  deptId: string | number
  deptName: string
  findHidden: number
  /** To be rectified. */
  zgHidden: number
  hiddenOverdueNum: number
  /** A fraction. */
  hiddenDangersRectification?: number | string | null
  /** A fraction: the last row has that of all. */
  countTaskDoneNum?: number | string | null
}

export interface StatQuery extends DateRange {
  /** Empty for all kinds. */
  hiddenDangerType: string
  /** Counts the parts of this unit. */
  deptId?: string | number
}

/** The figures of each department; nothing when the call failed. */
export async function loadFigures(query: StatQuery) {
  const { userId } = getApp().getGlobalData()
  return rowsOf<HiddenDangerDeptStat>(await request('ehsRiskHiddenList', query, { userId }))
}

/** Null is the rate of nothing; without its field there is none. */
const rateIn = <Row extends object>(row: Row, field: keyof Row) => (field in row ? (row[field] ?? 0) : NaN)

/** A fraction in percent: at most 100, and "-" for what is no number. */
function toFxedm(value: unknown): string {
  const fraction = Number(value)
  if (Number.isNaN(fraction)) return '-'
  return fraction > 1 ? '100' : (fraction * 100).toFixed(2)
}

export const isTotal = ({ deptId }: HiddenDangerDeptStat) => deptId === ''

export const rateInLedger = (row: HiddenDangerDeptStat) => `${toFxedm(rateIn(row, 'hiddenDangersRectification'))}%`
/** The search screen writes its total as a bare number. */
export const rateInSearch = (row: HiddenDangerDeptStat) =>
  (isTotal(row) ? toFxedm : toFxedmTwo)(rateIn(row, 'hiddenDangersRectification'))

export function totalOf(rows: readonly HiddenDangerDeptStat[]): HiddenDangerDeptStat {
  const last = rows.at(-1)
  return {
    deptId: '',
    deptName: '合计',
    findHidden: sumOf(rows, 'findHidden'),
    zgHidden: sumOf(rows, 'zgHidden'),
    hiddenOverdueNum: sumOf(rows, 'hiddenOverdueNum'),
    hiddenDangersRectification: last ? rateIn(last, 'countTaskDoneNum') : 0,
  }
}

/** Opens the records behind a department's figures. */
export const toRecords = ({ deptId, hiddenDangerType, startTime, endTime }: StatQuery) =>
  navTo(
    route('/pages/business/service/hiddenDanger/deptTransferList', {
      factoryId: deptId,
      hiddenDangerType,
      startTime,
      endTime,
    }),
  )

export interface RiskCoverageRow {
  deptName: string
  /** None for the total. */
  deptLevel?: string | number
  riskSubDeptId?: string | number
  riskCount: number
  coverCount: number
  /** A fraction. */
  riskCover?: number | string | null
}

/** Of all risk points together, not the mean of the rows. */
export function coverageTotal(rows: readonly RiskCoverageRow[]): RiskCoverageRow {
  const riskCount = sumOf(rows, 'riskCount')
  const coverCount = sumOf(rows, 'coverCount')
  return { deptName: '合计', riskCount, coverCount, riskCover: coverCount / riskCount }
}

/** Only the total writes a full coverage with its decimals. */
export function rateInCoverage(row: RiskCoverageRow) {
  const riskCover = rateIn(row, 'riskCover')
  const percent = row.deptLevel !== undefined && Number(riskCover) === 1 ? '100' : toFxedm(riskCover)
  return percent === '-' ? percent : `${percent}%`
}
