import { expect, test } from 'vitest'
import { recentButtons, type RecentRow } from './recentButtons'

const entries = (codes: string) => Object.fromEntries(codes.split(' ').map(code => [code, { title: code + '名' }]))
const config = {
  approve: entries('YKTPTFK A1 A2'),
  query: entries('GZSR CBCX XFMX GRXX Q1'),
  service: entries('S1 S2 S3 S4'),
}
const row = (typecode: string, btncode: string, NUM?: number): RecentRow => ({ typecode, btncode, NUM })

test.each<[string, RecentRow[], string]>([
  ['none yet: the usual ones', [], 'YKTPTFK GZSR CBCX XFMX GRXX'],
  ['filled up without doubles', [row('YW', 'S1'), row('CX', 'GZSR')], 'S1 GZSR YKTPTFK CBCX XFMX'],
  [
    'more than five all stay',
    ['S1', 'S2', 'S3', 'S4'].map(code => row('YW', code)).concat(row('SP', 'A1'), row('SP', 'A2'), row('CX', 'Q1')),
    'S1 S2 S3 S4 A1 A2 Q1',
  ],
  [
    'unknown buttons and sections are left out first',
    [row('SP', 'S1'), row('XX', 'A1'), row('SP', 'A2')],
    'A2 YKTPTFK GZSR CBCX XFMX',
  ],
])('%s', (_, rows, codes) => {
  expect(recentButtons(rows, config).map(({ butCode }) => butCode)).toEqual(codes.split(' '))
})

test('a button carries its name, code and count', () => {
  expect(recentButtons([row('SP', 'A1', 3)], config)[0]).toMatchObject({ butName: 'A1名', butCode: 'A1', num: 3 })
})
