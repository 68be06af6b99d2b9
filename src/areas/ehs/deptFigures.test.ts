import { expect, test, vi } from 'vitest'

vi.mock('@/App', () => ({ getApp: vi.fn() }))
vi.mock('@/common/nav', () => ({ navTo: vi.fn(), route: vi.fn() }))
vi.mock('@/http/request', () => ({ request: vi.fn(), bare: vi.fn() }))
const { rateInLedger, rateInSearch, totalOf } = await import('./deptFigures')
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

// The same fraction in a row of the ledger, in its total, in a row of the search screen, in its total, in the statistics:
test.each([
  [0.5, '50.00%', '50.00%', '50.00%', '50.00', '50.00%'],
  [2 / 3, '66.67%', '66.67%', '66.67%', '66.67', '66.67%'],
  ['0.875', '87.50%', '87.50%', '87.50%', '87.50', '87.50%'],
  [1, '100.00%', '100.00%', '100.00%', '100.00', '100.00%'],
  [1.5, '100%', '100%', '150.00%', '100', '150.00%'],
  [null, '0.00%', '0.00%', '0.00%', '0.00', '0.00%'],
  [undefined, '-%', '-%', '0.00%', '-', '0.00%'],
])('%s', (fraction, ...written) => {
  const one = row(fraction)
  const total = totalOf([row(0.1), one])
  const rates = [rateInLedger(one), rateInLedger(total), rateInSearch(one), rateInSearch(total), toFxedmTwo(fraction)]
  expect(rates).toEqual(written)
})

test('the total adds numbers, also those sent as texts, and is zero without rows', () => {
  expect(totalOf([row(1, '3'), row(1, 4)])).toMatchObject({ deptId: '', deptName: '合计', findHidden: 7, zgHidden: 4 })
  expect(totalOf([])).toMatchObject({ findHidden: 0 })
  expect(rateInSearch(totalOf([]))).toBe('0.00')
})
