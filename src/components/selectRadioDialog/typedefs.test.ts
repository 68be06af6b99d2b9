import { expect, test } from 'vitest'
import { judge, makeTypes } from './typedefs'

const asking = (more = {}) => ({ inputText: '', deptNo: 'D7', tmp: {}, ...more })
const range = { startTime: '2024-01-01', endTime: '2024-02-01' }

test.each<[string, object, unknown, object | undefined]>([
  ['dept', { inputText: '车间' }, undefined, { deptName: '车间' }],
  ['user', {}, undefined, { empName: '', deptNo: 'D7' }],
  ['user', { inputText: '张' }, undefined, { empName: '张', deptNo: '' }],
  ['SGH', { inputText: 'ab12' }, range, { orderId: 'AB12', sDate: '2024-01-01', eDate: '2024-02-01' }],
  ['SGH', { inputText: 'ab12' }, { startTime: '', endTime: '' }, undefined],
  ['HTH_KH', { inputText: 'X' }, { startTime: '', endTime: '' }, { contractNo: 'X', operator: '' }],
  ['score', {}, undefined, undefined],
  ['score', {}, { classId: 1, selectId: 2, other: 3 }, { classId: 1, selectId: 2 }],
  ['saleor', {}, undefined, {}],
  ['saleor', {}, "'一处','二处'", { chu: "'一处','二处'" }],
  ['repairChangeUser', {}, undefined, undefined],
  ['repairChangeUser', { tmp: { factoryId: 'A' } }, 'B', { factoryId: 'A', deptNo: 'D7' }],
  ['repairChangeUser', { inputText: '李' }, 'B', { factoryId: 'B', empName: '李' }],
])('%s with %j and %j asks for %j', (type, more, argument, params) => {
  expect(makeTypes()[type].params(asking(more), argument)).toEqual(params)
})

test('a construction search keeps the range that it was given last', () => {
  const { SGH } = makeTypes()
  SGH.params(asking(), range)
  expect(SGH.params(asking(), undefined)).toMatchObject({ sDate: '2024-01-01' })
})

const good = (beans?: object[]) => ({ _state: 1 as const, _errMsg: '', beans })
const gone = { _state: 0 as const, _errMsg: '网络连接失败' }

test.each<[string, any, object]>([
  ['dept', good([]), { rows: [{ deptNo: '', DEPT_NAME: '全部', checked: false }] }],
  ['dept', gone, { said: '请求失败或无数据' }],
  ['user', good([]), { rows: [] }],
  ['user', good(), { said: '请求失败' }],
  ['area', good([]), { said: '请求失败' }],
  ['area', good([{ desc: '华东', checked: true }]), { rows: [{ desc: '华东', checked: false }] }],
  ['SGH', good([]), { nothing: true, said: '暂无关于"AB"的数据' }],
  ['SGH', good(), { said: '请求失败' }],
])('%s answers %j', (type, reply, outcome) => {
  expect(judge(makeTypes()[type], reply, 'AB')).toEqual(outcome)
})
