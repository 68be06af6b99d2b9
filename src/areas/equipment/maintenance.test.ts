import { expect, test } from 'vitest'
import { groupsOf, isSameItem, newRows, type MaintenanceItemRow } from './maintenance'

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

test('a page that repeats the items before it brings nothing new', () => {
  const reply = { _state: 1, returnCode: '0', beans: [item('1'), item('2')] } as Parameters<
    typeof newRows<MaintenanceItemRow>
  >[0]
  expect(newRows(reply, [item('1')], isSameItem)).toEqual([item('2')])
  expect(newRows(reply, [item('1'), item('2')], isSameItem)).toEqual([])
  expect(newRows({ ...reply, _state: 0 }, [], isSameItem)).toBeUndefined()
})
