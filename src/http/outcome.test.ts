import { expect, test } from 'vitest'
import { anyBeans, took } from './outcome'
import { toReply } from './reply'

test.each([
  [{ returnCode: '0' }, []],
  [{ beans: [] }, []],
  [{ beans: [1] }, [1]],
  [{ returnCode: '5', beans: [1] }, [1]],
  [{ returnCode: '5', beans: [] }, undefined],
  [{}, undefined],
])('where the code does not count, %j brings %j', (body, rows) => {
  expect(anyBeans(toReply({ ...body }, { _state: 1, _errMsg: '' }))).toEqual(rows)
  expect(anyBeans(toReply({ ...body }, { _state: 0, _errMsg: '' }))).toBeUndefined()
})

test.each([
  [{ code: 0 }, true],
  [{ code: '0' }, true],
  [{ code: 500 }, false],
  [{ code: null }, false],
  [{}, false],
])('the envelope %j says success: %j', (body, taken) => {
  expect(took.code(toReply({ ...body }, { _state: 1, _errMsg: '' }))).toBe(taken)
})
