// Hidden dangers counted by department, as the ledger and the search screen show them.
import { getApp } from '@/App'
import { navTo, route } from '@/common/nav'
import type { DateRange } from '@/common/util'
import { toFxedmTwo } from '@/areas/report/numbers'
import { bare, request } from '@/http/request'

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
export async function loadFigures(query: StatQuery): Promise<HiddenDangerDeptStat[] | undefined> {
  const { userId } = getApp().getGlobalData()
  const rows = bare<HiddenDangerDeptStat[]>(await request('ehsRiskHiddenList', query, { userId }))
  return Array.isArray(rows) ? [...rows] : undefined
}

/** A fraction in percent: at most 100, and "-" for what is no number. */
function toFxedm(value: unknown): string {
  const fraction = value === undefined ? NaN : Number(value)
  if (Number.isNaN(fraction)) return '-'
  return fraction > 1 ? '100' : (fraction * 100).toFixed(2)
}

export const isTotal = ({ deptId }: HiddenDangerDeptStat) => deptId === ''

export const rateInLedger = (row: HiddenDangerDeptStat) => `${toFxedm(row.hiddenDangersRectification)}%`
/** The search screen writes its total as a bare number. */
export const rateInSearch = (row: HiddenDangerDeptStat) =>
  (isTotal(row) ? toFxedm : toFxedmTwo)(row.hiddenDangersRectification)

export function totalOf(rows: readonly HiddenDangerDeptStat[]): HiddenDangerDeptStat {
  const sum = (field: 'findHidden' | 'zgHidden' | 'hiddenOverdueNum') =>
    rows.reduce((total, row) => total + (Number(row[field]) || 0), 0)
  const last = rows.at(-1)
  return {
    deptId: '',
    deptName: '合计',
    findHidden: sum('findHidden'),
    zgHidden: sum('zgHidden'),
    hiddenOverdueNum: sum('hiddenOverdueNum'),
    hiddenDangersRectification: last ? last.countTaskDoneNum : 0,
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
