import { expect, test } from 'vitest'
import { isDone, positionsOf } from './positions'

const item = (position: string, noPic = 0, recordId?: string) => ({
  id: position + noPic,
  position,
  checkingStandard: '',
  noPic,
  recordId,
})

test('items stand by their position, numbered ones first', () => {
  const positions = positionsOf(['主轴', '12', '导轨', '主轴', '3', '012'].map(position => item(position)))
  expect(positions.map(({ title, items }) => [title, items.length])).toEqual([
    ['3', 1],
    ['12', 1],
    ['主轴', 2],
    ['导轨', 1],
    ['012', 1],
  ])
})

test('a position asks for a photo when one of its items does, and is done with its last item', () => {
  const [first, second] = positionsOf([item('主轴', 0, '7'), item('主轴', 1), item('导轨', 0, '7')])
  expect([first.photo, isDone(first), second.photo, isDone(second)]).toEqual([true, false, false, true])
})
