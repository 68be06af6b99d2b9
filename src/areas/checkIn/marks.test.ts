import { expect, test } from 'vitest'
import { marksOf } from './marks'

test('a day is marked with how often it occurs', () => {
  const rows = ['2027-01-05 18:00:00', '2027-01-04', '2027-01-05 08:00:00'].map(signDate => ({ signDate }))
  expect(marksOf(rows, count => `签到${count}`)).toEqual({ '2027-01-05': '签到2', '2027-01-04': '签到1' })
})
