import { expect, test, vi } from 'vitest'

vi.mock('@/App', () => ({ getApp: vi.fn() }))
vi.mock('@/common/nav', () => ({ navTo: vi.fn(), route: vi.fn() }))
vi.mock('@/http/request', () => ({ request: vi.fn(), bare: vi.fn() }))
const { coverageTotal, rateInCoverage, rateInLedger, rateInSearch, totalOf } = await import('./deptFigures')
const { toFxedmTwo } = await import('@/common/numbers')

const row = (rate: any, findHidden: any = 1) => ({
  deptId: 'D',
  deptName: '甲',
  findHidden,
  zgHidden: 2,
  hiddenOverdueNum: 0,
  hiddenDangersRectification: rate,
  countTaskDoneNum: rate,
})

const covered = (riskCount: number, coverCount: number, riskCover: any = coverCount / riskCount) => ({
  deptName: '甲',
  deptLevel: 2,
  riskCount,
  coverCount,
  riskCover,
})

// The same fraction in a row of the ledger, in its total, in a row of the search screen, in its total, in the statistics,
// and in a row of the covered risk points:
test.each([
  [0.5, '50.00%', '50.00%', '50.00%', '50.00', '50.00%', '50.00%'],
  [2 / 3, '66.67%', '66.67%', '66.67%', '66.67', '66.67%', '66.67%'],
  ['0.875', '87.50%', '87.50%', '87.50%', '87.50', '87.50%', '87.50%'],
  [0.99999, '100.00%', '100.00%', '100.00%', '100.00', '100.00%', '100.00%'],
  [1, '100.00%', '100.00%', '100.00%', '100.00', '100.00%', '100%'],
  [1.5, '100%', '100%', '150.00%', '100', '150.00%', '100%'],
  [null, '0.00%', '0.00%', '0.00%', '0.00', '0.00%', '0.00%'],
  [undefined, '0.00%', '0.00%', '0.00%', '0.00', '0.00%', '0.00%'],
])('%s', (fraction, ...written) => {
  const one = row(fraction)
  const total = totalOf([row(0.1), one])
  const rates = [rateInLedger(one), rateInLedger(total), rateInSearch(one), rateInSearch(total), toFxedmTwo(fraction)]
  const coverage = rateInCoverage({ ...covered(1, 1), riskCover: fraction as any })
  expect([...rates, coverage]).toEqual(written)
})

test.each([
  ['all together, not the mean of the rates', [covered(10, 5), covered(30, 30)], 40, '87.50%'],
  ['all of them', [covered(10, 10)], 10, '100.00%'],
  ['more than there are', [covered(0, 2)], 0, '100%'],
  ['of nothing', [covered(0, 0)], 0, '-'],
  ['without rows', [], 0, '-'],
])('the total of covered risk points: %s', (_, rows, count, rate) => {
  const total = coverageTotal(rows)
  expect([total.deptName, total.riskCount, rateInCoverage(total)]).toEqual(['合计', count, rate])
})

test('the total adds numbers, also those sent as texts, and is zero without rows', () => {
  expect(totalOf([row(1, '3'), row(1, 4)])).toMatchObject({ deptId: '', deptName: '合计', findHidden: 7, zgHidden: 4 })
  expect(totalOf([])).toMatchObject({ findHidden: 0 })
  expect(rateInSearch(totalOf([]))).toBe('0.00')
})
