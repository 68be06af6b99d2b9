import { expect, test } from 'vitest'
import { lacking, mostPlaces } from './figures'

test.each([
  ['amounts', ['1234.5', '-3', '0.25', '', '--'], ['-|1234.5|0', '000|-3|.00', '-000|0.25|', '', '--']],
  ['separators', ['1,234.50', '99.5'], ['|1,234.50|', ',00|99.5|0']],
  ['percentages', ['100.00%', '7%'], ['|100.00%|', '00|7%|.00']],
])('%s of a column take the same room on both sides of their point', (_, texts, expected) => {
  const most = mostPlaces(texts)!
  expect(texts.map(text => [...lacking(text, most)].toSpliced(1, 0, text).join('|'))).toEqual(expected)
})

test.each([[['12', '合计']], [['2026-01-02']], [['ZY12']], [['', '-']], [[]]])('%j are no figures', texts => {
  expect(mostPlaces(texts)).toBeUndefined()
})
