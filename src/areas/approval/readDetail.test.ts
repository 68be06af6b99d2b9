import { expect, test } from 'vitest'
import { sumOf } from '@/common/numbers'
import { fieldRows, fill } from './readDetail'

test('fields show the header they name, or their own text', () => {
  const fields = [
    { name: '备注', field: 'REMARK', isedit: 'T' },
    { name: '说明', field: '两级审批', isedit: 'F' },
    { name: '缺', field: 'MISSING' },
  ]
  expect(fieldRows({ REMARK: 'a\nb' }, fields).map(row => row.value)).toEqual(['a<br/>b', '两级审批', undefined])
})

test.each([
  ['dearer as a number though not as a text', '1280.00', '960', true],
  ['dearer with separators', '1,280', 960, true],
  ['equal in other words', '960.00', 960, false],
  ['no earlier price', '960', '', false],
])('a price is marked: %s', (_, price, before, striking) => {
  const fields = ['PRICE_PUR', 'LASTPURPRICE'].map(field => ({ name: field, field }))
  const rows = fieldRows({ PRICE_PUR: price, LASTPURPRICE: before }, fields, ['PRICE_PUR', 'LASTPURPRICE'])
  expect(rows.map(row => row.striking)).toEqual([striking, false])
  // Nothing is compared with a price that the page doesn't show.
  expect(
    fieldRows({ PRICE_PUR: price, LASTPURPRICE: before }, fields.slice(0, 1), ['PRICE_PUR', 'LASTPURPRICE'])[0]
      .striking,
  ).toBe(false)
})

test('headings and sums', () => {
  expect(fill('{NOTE},图号:{GRAPH_NO} {QTY}', { NOTE: '活塞杆', QTY: 12 })).toBe('活塞杆,图号: 12')
  expect(sumOf<Record<string, unknown>>([{ M: 10 }, { M: '20.5' }, { M: '' }, {}], 'M')).toBe(30.5)
  expect(sumOf<Record<string, unknown>>([{ M: '0.1' }, { M: 0.2 }], 'M')).toBe(0.3)
})
