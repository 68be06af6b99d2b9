/*
 * Checks which bytes, status and content-range partOf returns for a missing, open, closed,
 * overlong, suffix and unsatisfiable range.
 */
import { expect, test } from 'vitest'
import { partOf } from './media'

/**
 * Each byte equals its position, so the expected bytes can be read straight from the range.
 */
const film = new Uint8Array([0, 1, 2, 3, 4, 5, 6, 7, 8, 9])

test.each<[string | undefined, number, number[], string | undefined]>([
  [undefined, 200, [...film], undefined],
  ['bytes=0-', 206, [...film], 'bytes 0-9/10'],
  ['bytes=3-5', 206, [3, 4, 5], 'bytes 3-5/10'],
  ['bytes=8-99', 206, [8, 9], 'bytes 8-9/10'],
  ['bytes=-2', 206, [8, 9], 'bytes 8-9/10'],
  ['bytes=10-', 416, [], 'bytes */10'],
])('a player that asks for %s gets it', (range, status, bytes, content) => {
  const reply = partOf(film, 'video/webm', range)
  expect([reply.status, [...reply.body], reply.headers['content-range']]).toEqual([status, bytes, content])
})
