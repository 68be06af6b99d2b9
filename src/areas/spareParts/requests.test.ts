import { expect, test } from 'vitest'
import { lineStepsAt, movesFrom, RequestState, stateOf, type SparePart, type Stage } from './requests'
import { usePart } from './usePart'

const { submitted, agreed, refused, buying, ready, collected, passed, returned } = RequestState
const states = [undefined, submitted, passed, returned, refused, agreed, buying, ready, collected]

// What each page offers for a request, state by state, and for its lines.
test.each<[Stage, string[], string[]]>([
  [
    'approval',
    ['', '驳回 同意', '驳回 申购 同意', '', '', '', '', '', ''],
    ['', '删除 修改', '删除 修改', '', '', '', '', '', ''],
  ],
  [
    // Whatever it is opened with, it can't turn a rejected request into an agreed one.
    'purchase',
    ['', '', '', '', '', '已同意，点击通知领取', '通知领取', '', ''],
    ['', '', '', '', '', '', '', '', ''],
  ],
  [
    'pickup',
    ['', '', '', '', '', '', '', '确认领取', ''],
    ['', '', '', '删除 修改', '删除 修改', '删除', '', '确认', ''],
  ],
])('the page of the %s offers what fits the state', (stage, buttons, steps) => {
  expect(
    states.map(state =>
      movesFrom(stage, state)
        .map(({ name }) => name)
        .join(' '),
    ),
  ).toEqual(buttons)
  expect(states.map(state => lineStepsAt(stage, state).join(' '))).toEqual(steps)
})

test('states come as numbers, as texts, or not at all', () => {
  expect([4, '4', 0, '0', '', null, undefined].map(stateOf)).toEqual([4, 4, 0, 0, undefined, undefined, undefined])
})

test.each<[boolean, Partial<SparePart>]>([
  [true, { bjname: '轴承', bjtype: '6206', bjnumber: '0' }],
  [false, { bjname: '轴承', bjtype: '', bjnumber: '2' }],
  // The server left it out.
  [false, { bjname: '轴承', bjnumber: '2' }],
])('a part is complete: %s', (complete, part) => {
  expect(usePart(() => part as SparePart).isComplete()).toBe(complete)
})
