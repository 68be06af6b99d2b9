import { expect, test } from 'vitest'
import { reviewText, stateChoices, stateText } from './orders'

test.each([
  [0, '已响应', '', ''],
  [1, '未响应', '未响应', '已提交'],
  [2, '已响应', '已响应', '已通过'],
  [3, '已拒绝', '已拒绝', '已拒绝'],
  ['8', '已响应', '已反馈', '已反馈'],
  [9, '已响应', '', ''],
])('each list has its own words for the state %s', (state, review, response, all) => {
  expect([reviewText(state), stateText('response', state), stateText('all', state)]).toEqual([review, response, all])
})

test('the filter begins with the way of an order', () =>
  expect(stateChoices.map(({ title, value }) => `${title}${value}`).join(' ')).toBe(
    '请选择 已上报1 已通过2 已拒绝3 已到场4 已反馈8 已解决5 已返厂6 已发运7',
  ))
