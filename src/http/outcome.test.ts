import { expect, test } from 'vitest'
import { anyBeans } from './outcome'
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
