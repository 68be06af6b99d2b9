import { expect, test } from 'vitest'
import { inBuckets, statistics } from './statistics'

const values = (code: string, counts: Record<string, number>) =>
  inBuckets(
    statistics[code]!,
    Object.entries(counts).map(([name, value]) => ({ name, value })),
  ).map(({ value }) => value)

test('counts stand in their buckets; a further response time has one of its own, a further problem none', () => {
  expect(values('xysjtj', { 两小时以内: 3 })).toEqual([0, 3, 0, 0])
  expect(values('xysjtj', { 未响应: 2 })).toEqual([0, 0, 0, 0, 2])
  expect(values('wtlxtj', { 立柱: 2, 液压系统: 1, 油漆: 5 })).toEqual([2, 0, 0, 1, 0, 0, 0, 0])
})

test('figures that the server refuses are not taken for none', () => {
  const said = (returnCode: string) => statistics.xysjtj!.failure({ _state: 1, returnCode } as any)
  expect([said('-1'), said('0')]).toEqual(['请求失败', false])
})
