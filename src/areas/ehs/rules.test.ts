import { expect, test } from 'vitest'
import { toStatus, statusTextInCharge } from './records'
import {
  classOfName,
  deadlineFrom,
  deadlineIn,
  gradeOfDays,
  gradeOfName,
  handlingRules,
  isOverdue,
  lowestUnit,
  type Handling,
} from './rules'

const named = (...names: string[]) =>
  names.map((hiddenDangerLevelName, at) => ({ hiddenDangerLevelId: `g${at}`, hiddenDangerLevelName }))
const grades = named('一般违章', '较大违章', '重大违章')
const methods = ['培训教育', '纠章处理', '立即整改'].map((punishStandardName, at) => ({
  punishStandardId: `m${at}`,
  punishStandardName,
}))

test.each([
  [1, '一般', 'g0'],
  [2, '较大', 'g2'],
  [5, '较大', 'g2'],
  [6, '重大', 'g3'],
  [15, '重大', 'g3'],
])('%i days make the last grade named %s', (days, _word, grade) => {
  expect(gradeOfDays(days, named('一般', '较大甲', '较大乙', '重大'), 'old')).toBe(grade)
})

test('a missing grade or class leaves the present one', () => {
  expect(gradeOfDays(1, named('较大', '重大'), 'old')).toBe('old')
  const name = { text: '漏油', value: '1', hdLiveId: 'g9', parentId: 'c1' }
  expect(gradeOfName(name, grades)).toBeUndefined()
  expect(classOfName(name, [{ dictLabel: '设备', dictValue: 'c1' }])).toBe('c1')
})

test('the deadline lies whole days ahead, over the end of a month', () => {
  expect(deadlineIn(7, new Date(2024, 3, 28, 9, 5, 7))).toBe('2024-05-05 09:05:07')
})

test('the deadline counts from the finding', () => {
  expect(deadlineFrom('2024-03-30 08:15:00', 2, 'old')).toBe('2024-04-01 08:15:00')
  expect(deadlineFrom(undefined, 2, 'old')).toBe('old')
})

test('a deadline without a time lasts the whole day', () => {
  const evening = new Date(2024, 2, 30, 18)
  expect(['2024-03-30', '2024-03-30 08:15:00', '', undefined].map(text => isOverdue(text, evening))).toEqual([
    false,
    true,
    false,
    false,
  ])
})

test.each([
  [{ factoryId: '', workAreaId: '', groupId: '' }, 1],
  [{ factoryId: '10', workAreaId: '', groupId: '' }, '10'],
  [{ factoryId: '10', workAreaId: '101', groupId: '' }, '101'],
  [{ factoryId: '10', workAreaId: '101', groupId: '1011' }, '1011'],
])('the lowest unit of %o', (chosen, unit) => {
  expect(lowestUnit(chosen)).toBe(unit)
})

const lists = { grades, methods }
const start: Handling = { grade: 'g0', method: 'm0', remembered: 'g0', loca_start: false, date_flag: true }
type Step = [rule: 'name' | 'grade' | 'method', id: string | undefined]

test.each<[string, Handling, Step[], Partial<Handling>]>([
  ['a general name is met with training', start, [['name', 'g0']], { method: 'm0' }],
  ['a graver name with correction', start, [['name', 'g2']], { grade: 'g2', method: 'm1', remembered: 'g2' }],
  ['training makes it general', start, [['name', 'g2'], ['method', 'm0']], { grade: 'g0', remembered: 'g2' }], // prettier-ignore
  ['correction returns to the name', start, [['name', 'g2'], ['method', 'm0'], ['method', 'm1']], { grade: 'g2' }], // prettier-ignore
  ['a grade by hand is not remembered', start, [['name', 'g1'], ['grade', 'g2'], ['method', 'm1']], { grade: 'g1' }], // prettier-ignore
  ['a typed name keeps its grade', { ...start, grade: 'g1', loca_start: true }, [['method', 'm0']], { grade: 'g1' }],
  [
    'an unknown grade changes nothing',
    { ...start, loca_start: true },
    [['name', undefined]],
    { grade: 'g0', loca_start: true },
  ],
  ['mended at once needs no deadline', start, [['method', 'm2']], { grade: 'g0', date_flag: false }],
  ['another method brings it back', start, [['method', 'm2'], ['grade', 'g2']], { method: 'm1', date_flag: true }], // prettier-ignore
])('%s', (_what, from, steps, expected) => {
  const end = steps.reduce((now, [rule, id]) => handlingRules[rule](now, id as string, lists), from)
  expect(end).toMatchObject(expected)
})

test.each([
  [{ status: 6, changeDay: 5 }, '待安全员确认', '待安全员确认'],
  [{ status: '6', changeDay: 6 }, '待安全员确认', '重大隐患确认'],
  [{ status: 3, changeDay: 6 }, '已验收', '已验收'],
  [{ status: 4 }, '4', '4'],
  [{ status: 0 }, '0', '0'],
])('%o reads', (row, text, inCharge) => {
  expect(toStatus(row.status)).toBe(text)
  expect(statusTextInCharge(row)).toBe(inCharge)
})
