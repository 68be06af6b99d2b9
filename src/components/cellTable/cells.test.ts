import { expect, test } from 'vitest'
import { blocksOf, mergeColumn, mergeRuns, toCells, type MergedCell } from './cells'

// "A3" is a cell over three rows, "." a covered one.
const drawn = (rows: MergedCell[][]) =>
  rows.map(cells => cells.map(({ data, hide, rowspan }) => (hide ? '.' : `${data ?? '-'}${rowspan ?? ''}`)).join(' '))
const table = (...rows: unknown[][]) => rows.map(row => row.map((data): MergedCell => ({ data })))

test('one column merges equal neighbours and nothing else', () => {
  const rows = table(['A', 1], ['A', 1], ['B', 1], ['A', 1], ['', 1], ['', 1], [1, 1], ['1', 1])
  mergeColumn(rows)
  expect(drawn(rows)).toEqual(['A2 1', '. 1', 'B 1', 'A 1', '2 1', '. 1', '1 1', '1 1'])
})

test.each<[string, unknown[][], string[]]>([
  [
    'columns merge by themselves, the last never',
    [
      ['甲', '1日', 5],
      ['甲', '1日', 5],
      ['乙', '1日', 5],
    ],
    ['甲2 1日3 5', '. . 5', '乙 . 5'],
  ],
  ['a run reaches the end', [['甲', 0], ['乙', 0], ['乙', 0]], ['甲 0', '乙2 0', '. 0']], // prettier-ignore
  ['an empty cell ends a run', [['甲', 0], ['甲', 0], ['', 0], ['甲', 0]], ['甲2 0', '. 0', ' 0', '甲 0']], // prettier-ignore
  ['absent values are equal', [[null, 0], [undefined, 0], ['乙', 0]], ['-2 0', '. 0', '乙 0']], // prettier-ignore
])('runs: %s', (_, values, expected) => {
  const rows = table(...values)
  mergeRuns(rows)
  expect(drawn(rows)).toEqual(expected)
})

test('records become cells in the order of their fields', () => {
  expect(toCells([{ a: 1, b: 2 }], ['b', 'c', 'a'])).toEqual([[{ data: 2 }, { data: undefined }, { data: 1 }]])
})

test.each<[string, number[], string]>([
  ['rows of their own', Array.from({ length: 20 }, (_, at) => at), '0-8 8-16 16-20'],
  ['a cell over rows 6 to 11', [1, 2, 3, 4, 5, 6, 7, 7, 7, 7, 7, 7, 8], '0-12 12-13'],
  ['one cell over all', Array(90).fill(1), '0-40 40-80 80-90'],
])('blocks to draw: %s', (_, values, expected) => {
  const rows = table(...values.map(value => [value]))
  mergeColumn(rows)
  expect(blocksOf(rows).map(({ from, to }) => `${from}-${to}`).join(' ')).toBe(expected) // prettier-ignore
})
