import { expect, test } from 'vitest'
import { receiptText, type Receipt } from './receipts'

const line = (ID: string, GET_QTY: number | string, more: Partial<Receipt> = {}): Receipt => ({
  ID,
  QTY: '10',
  GET_QTY,
  GET_NOTES: '',
  check: true,
  ...more,
})

test.each<[string, Receipt[], object]>([
  [
    'ticked lines in their order',
    [line('1', '05'), line('2', 3, { check: false }), line('3', 10)],
    { idqtys: '1.5.,3.10.' },
  ],
  [
    'a fraction, and a note that looks like a line',
    [line('1', '2.5', { GET_NOTES: '破损,2.9.好' })],
    { idqtys: '1.2.5.破损，2。9。好' },
  ],
  ['9 against "10", as numbers', [line('1', '9')], { idqtys: '1.9.' }],
  ['too many', [line('1', '11')], { fault: '接收数量应小于等于实际数量' }],
  ['no figure', [line('1', 'abc')], { fault: '接收数量应小于等于实际数量' }],
  ['none', [line('1', '0')], { fault: '接收数量必须大于0' }],
  ['nothing typed', [line('1', '')], { fault: '接收数量必须大于0' }],
  ['less than nothing', [line('1', '-1')], { fault: '接收数量必须大于0' }],
  ['nothing ticked', [line('1', 'abc', { check: false })], { fault: '请至少选择一条数据进行操作' }],
])('%s', (_, lines, sent) => {
  expect(receiptText(lines)).toEqual(sent)
})
