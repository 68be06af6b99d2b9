import { expect, test, vi } from 'vitest'
import type { HiddenDangerStatus } from './records'

vi.mock('@/common/nav', () => ({ navTo: vi.fn(), route: vi.fn() }))
const { found, inCharge } = await import('./ways')
const { decisionsFor } = await import('./decisions')

const names = (buttons: typeof inCharge, status: unknown, principalId = '7') => {
  const row = { id: '1', status: status as HiddenDangerStatus, findUser: 7 as any, principalId }
  return buttons
    .filter(({ when }) => !when || when(row))
    .map(({ name }) => name)
    .join()
}
const decisions = (status: unknown) => {
  const sent: number[] = []
  const buttons = decisionsFor(status, '确认违章', leadsTo => sent.push(leadsTo))
  buttons.forEach(({ run }) => run())
  return buttons.map(({ name }, at) => `${name} ${sent[at]}`).join()
}

test.each([
  [1, '详情,整改', '查看,整改', ''],
  ['2', '详情,确认', '查看,确认', '整改合格 3,整改不合格 1'],
  [3, '详情', '查看', '整改合格 3,整改不合格 1'],
  [5, '详情', '查看', ''],
  [6, '详情,确认', '查看', '确认违章 1,驳回 7'],
  ['7', '详情,确认', '查看,上诉', '上诉 8'],
  [8, '详情,确认', '查看', '确认违章 1,误报取消 5'],
])('what can be done in state %s', (status, ...expected) => {
  expect([
    names(inCharge, status),
    names(
      found(() => true),
      status,
    ),
    decisions(status),
  ]).toEqual(expected)
})

test('a finder mends only what is their own, and accepts only what the server lets them', () => {
  expect(
    names(
      found(() => true),
      1,
      '8',
    ),
  ).toBe('查看')
  expect(
    names(
      found(() => false),
      2,
    ),
  ).toBe('查看')
})
