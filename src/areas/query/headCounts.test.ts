import { expect, test } from 'vitest'
import { withSums, type CountRow } from './headCounts'

const rows: CountRow[] = [
  { deptName: '甲', type: '1', type1: '0', zrs: 3 },
  { deptName: '乙', type: '7', type1: '1', zrs: '20' },
  { deptName: '丙', type: '1', type1: '0', zrs: 4 },
  { deptName: '丁', type: '99', type1: '0', zrs: 100 },
]
const groups = [
  { title: '一组', type: '1' },
  { title: '二组', type: '2' },
  { title: '本部', type1: '0' },
  { title: '子公司', type1: '1' },
]

test.each([
  ['a department of no group counts in the sums alone', rows, '甲3 丙4 一组7 二组0 本部107 子公司20 煤机版块总计127'],
  ['without departments every sum is 0', [], '一组0 二组0 本部0 子公司0 煤机版块总计0'],
])('%s', (_, counted, lines) => {
  const shown = withSums(counted, groups, ['zrs'])
  expect(shown.map(({ row }) => `${row.deptName}${row.zrs}`).join(' ')).toBe(lines)
  expect(shown.at(-1)!.isSum).toBe(true)
})
