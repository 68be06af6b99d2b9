import { expect, test } from 'vitest'
import { distance, fenceOf, inWords, kindAt } from './fence'

const user = { dkJd: '112.549248', dkWd: '37.857014', dkBj: '300', dkWj: '5000.9米', dkAddress: '工业园' }
const fence = (dkType: string, more = {}) => fenceOf({ ...user, dkType, ...more })!

test.each([
  ['0', 299.9, 'inside'],
  ['0', 300, undefined],
  ['0', 6000, undefined],
  ['1', 100, undefined],
  ['1', 5000, undefined],
  ['1', 5001, 'outside'],
  ['2', 299.9, 'inside'],
  ['2', 4000, undefined],
  ['2', 5001, 'outside'],
])('with the fence "%s" one checks in at %d m: %s', (type, metres, kind) => {
  expect(kindAt(fence(type), metres)).toBe(kind)
})

test('nobody checks in without a radius or a fence', () => {
  expect(kindAt(fence('0', { dkBj: undefined }), 0)).toBeUndefined()
  expect(kindAt(fence('1', { dkWj: '' }), 9_000_000)).toBeUndefined()
  expect(fenceOf(user)).toBeUndefined()
  expect(fenceOf({ ...user, dkType: '3' })).toBeUndefined()
  // A server may send the code as a number.
  expect(kindAt(fence(1 as never), 6000)).toBe('outside')
})

test('distances are metres, also a few of them', () => {
  const centre = fence('2')
  expect(distance(centre, centre)).toBe(0)
  expect(distance(centre, { ...centre, latitude: centre.latitude + 0.001 })).toBeCloseTo(111.2, 1)
  expect(distance(centre, { ...centre, longitude: centre.longitude + 0.001 })).toBeCloseTo(87.8, 1)
  expect([999.9, 1000, 1999].map(inWords)).toEqual(['999米', '1公里', '1公里'])
})
