import { expect, test } from 'vitest'
import { failureText, isSuccess, isTaken, isYes, recordIn, rowsOf } from './outcome'
import { replyOf } from './reply'

const reply = (body: unknown, status = 200): any =>
  replyOf({ status, text: typeof body === 'string' ? body : JSON.stringify(body) })

test.each([
  // [what the server says, whether it took a call, and whether it says success]
  [{ returnCode: '0' }, true, true],
  [{ returnCode: 0, returnMessage: '操作成功' }, true, true],
  [{ code: 0 }, true, true],
  [{ code: '0' }, true, true],
  [{ success: true }, true, true],
  [{ beans: [] }, true, true],
  [{}, true, false],
  ['', true, false],
  ['app_id=1&sign=2', true, false],
  [{ returnCode: null }, true, false],
  [{ code: 200, msg: 'ok' }, true, false],
  [{ code: '000000', message: '操作成功' }, true, false],
  [{ code: 1 }, true, false],
  [{ code: 1, msg: '提交成功' }, true, false],
  [{ code: 1, msg: '已审核' }, false, false],
  [{ code: 'A-7', msg: '已审核' }, false, false],
  [{ code: -1 }, false, false],
  [{ code: 401 }, false, false],
  [{ returnCode: 200 }, true, false],
  [{ returnCode: '1' }, false, false],
  [{ returnCode: '-9999', returnMessage: '' }, false, false],
  [{ returnCode: '5', returnMessage: '操作成功' }, false, false],
  [{ status: 500, error: 'Internal Server Error' }, false, false],
  [{ success: false, code: 0 }, false, false],
  ['\n<!DOCTYPE html><p>维护中', false, false],
  ['<div>请重新登录</div>', false, false],
])('%j took a call: %j, says success: %j', (body, taken, success) => {
  expect(isTaken(reply(body))).toBe(taken)
  expect(isSuccess(reply(body))).toBe(success)
  expect(isTaken(reply(body, 500))).toBe(false)
  expect(isSuccess(reply(body, 500))).toBe(false)
})

test.each([
  [[1], [1]],
  [{ beans: [1] }, [1]],
  [{ rows: [1], code: 0 }, [1]],
  [{ success: true, result: [1] }, [1]],
  [{ returnCode: '5', returnMessage: '查询超时', beans: [1] }, [1]],
  [{ returnCode: '0', beans: null }, []],
  [{ code: 200 }, []],
  ['null', []],
  [{ returnCode: '5', beans: [] }, undefined],
  [{ code: 500, msg: '查询失败' }, undefined],
  ['<html>维护中</html>', undefined],
])('%j brings the rows %j', (body, rows) => {
  expect(rowsOf(reply(body))).toEqual(rows)
  expect(rowsOf(reply(body, 500))).toBeUndefined()
})

test.each([
  [{ object: { a: 1 } }, [{ a: 1 }]],
  [{ returnCode: '0', object: { a: 1 }, bean: { pages: 0 } }, [{ a: 1 }]],
  [{ returnCode: '0', object: null, bean: { pages: 0 } }, undefined],
  [{ returnCode: '1', object: { a: 1 } }, [{ a: 1 }]],
  [{ returnCode: '0', object: {} }, undefined],
  [{ returnCode: '0', object: '' }, undefined],
  [{ returnCode: '1', returnMessage: '无权查看', object: { a: 1 } }, undefined],
])('%j brings the record %j', (body, record) => {
  expect(recordIn('object')(reply(body))).toEqual(record)
})

test.each([
  [{ returnCode: '1', returnMessage: '单据已审核' }, '单据已审核'],
  [{ returnCode: '0', returnMessage: '操作成功', object: null }, '请求失败'],
  [{ code: 500, msg: null }, '请求失败'],
  [{ returnCode: '1', returnMessage: '审批成功' }, '请求失败'],
  [{ returnCode: '1', returnMessage: '审批不成功' }, '审批不成功'],
  [{ status: 500, error: 'Internal Server Error', message: 'java.lang.NullPointerException' }, '请求失败'],
  ['<html>', '服务器没有返回数据，请稍后再试'],
  [{ message: 'Exceeded maximum allowed HTTP header size' }, '填写的内容太长，请缩短后再试', 431],
])('%j is explained as %s', (body, text, status = 200) => {
  expect(failureText(reply(body, status))).toBe(text)
})

test('a flag that came as a text means what it says', () => {
  expect([true, 1, 'true', '1', false, 0, 'false', '0', '', undefined].filter(isYes)).toEqual([true, 1, 'true', '1'])
})
