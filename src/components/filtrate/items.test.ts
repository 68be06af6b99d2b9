import { expect, test } from 'vitest'
import { chosenText, makeItem, valuesOf, type FilterItem } from './items'

const march31 = new Date(2024, 2, 31)
const result = (...list: FilterItem[]) =>
  Object.assign({}, ...list.map(config => valuesOf(makeItem(config, march31), '100002')))

test.each<[string, FilterItem[], object]>([
  ['a range of its own', [{ type: 'range', title: '时间段' }], { startTime: '2024-03-01', endTime: '2024-04-01' }],
  [
    'a given range',
    [{ type: 'range', initTime: { startTime: '2024-01-02', endTime: '2024-01-03' } }],
    { startTime: '2024-01-02', endTime: '2024-01-03' },
  ],
  [
    'a month after a range',
    [{ type: 'range' }, { type: 'rangeMonth' }],
    { startTime: '2024-03', endTime: '2024-04-01' },
  ],
  [
    'two inputs without key',
    [
      { type: 'input', value: 'a' },
      { type: 'input', value: 'b' },
    ],
    { input: 'b' },
  ],
  ['an empty day', [{ type: 'date', resultKey: 'til' }], { til: '' }],
  ['the first option', [{ type: 'select', key: 'st', data: [{ title: '全部', value: '%' }] }], { st: '%' }],
  ['no option', [{ type: 'select' }], { selsct: '' }],
  ['any department by name', [{ type: 'selectDept' }], { dept: '全部' }],
  ['any department by number', [{ type: 'selectDept', key: 'd', deptDataKey: 'deptNo' }], { d: '' }],
  ['nobody', [{ type: 'selectUser' }], { userId: '' }],
  ['a dialog', [{ type: 'selectDialog', selectType: 'area', initData: { code: '%' } }], { area: { code: '%' } }],
  ['a unit', [{ type: 'selectTZSB' }], { selectTZSB: { loginUserId: '100002', companyId: '', factoryId: '' } }],
  [
    'a hidden danger',
    [{ type: 'selectYHTZ', key: 'hd', ListStatus: [{ title: '待整改', value: 1 }] }],
    { hd: { name: '', companyId: '', factoryId: '', workAreaId: '', groupId: '', status: '' } },
  ],
])('%s adds its values', (_, list, values) => {
  expect(result(...list)).toEqual(values)
})

test.each<[FilterItem, any, string]>([
  [{ type: 'selectDialog', titleKey: 'desc', isMutiple: true }, [{ desc: 'A' }, { desc: 'B' }], "'A','B'"],
  [{ type: 'selectDialog', titleKey: 'desc', isMutiple: true }, [], ''],
  [{ type: 'selectDialog', titleKey: 'desc' }, { desc: 'A' }, 'A'],
  [{ type: 'selectUser' }, { userId: '100002', userName: '李工' }, '100002(李工)'],
  [{ type: 'selectUser' }, {}, ''],
  [{ type: 'selectSGH' }, { code: 'S1', desc: 'H1' }, 'S1'],
])('%j with %j reads %s', (config, data, text) => {
  expect(chosenText({ ...makeItem(config), data })).toBe(text)
})
