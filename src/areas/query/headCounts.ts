import { sumOf } from '@/common/numbers'

/** The head counts of a department, and the groups that it belongs to. */
export type CountRow = { deptName: string; type: string; type1?: string } & Record<string, unknown>

/** What is added up under a title: the departments of a `type`, which stand above their sum, those of a `type1`, or all. */
export interface CountGroup {
  title: string
  type?: string
  type1?: string
}

export interface ShownCount {
  row: Record<string, unknown>
  isSum: boolean
}

const TOTAL: CountGroup = { title: '煤机版块总计' }

/** The departments by group, each group with its sum, and the total. */
export const withSums = (
  rows: readonly CountRow[],
  groups: readonly CountGroup[],
  counts: readonly string[],
): ShownCount[] =>
  [...groups, TOTAL].flatMap(({ title, type, type1 }) => {
    const own = rows.filter(row => (!type || `${row.type}` === type) && (!type1 || `${row.type1}` === type1))
    const sums = Object.fromEntries(counts.map(count => [count, sumOf(own, count)]))
    return [
      ...(type ? own.map(row => ({ row, isSum: false })) : []),
      { row: { ...sums, deptName: title }, isSum: true },
    ]
  })
