import { expect, test } from 'vitest'
import { groupsOf, type MaintenanceItemRow } from './maintenance'

const item = (scheduleId: string, position = '') => ({ planId: '1', scheduleId, position }) as MaintenanceItemRow

test('items are grouped by position, numbers first', () => {
  const groups = groupsOf(['导轨', '10', '主轴', '2', '导轨', '02'].map((position, at) => item(`${at}`, position)))
  expect(groups.map(({ position, list }) => [position, ...list.map(({ scheduleId }) => scheduleId)])).toEqual([
    ['2', '3'],
    ['10', '1'],
    ['导轨', '0', '4'],
    ['主轴', '2'],
    ['02', '5'],
  ])
})
