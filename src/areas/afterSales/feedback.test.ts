import { expect, test } from 'vitest'
import {
  addBody,
  constructionNoStart,
  isConstructionNo,
  noCustomer,
  noReport,
  problemTypes,
  updateBody,
} from './feedback'

test('a construction number begins with Z, two digits, a hyphen, three digits and a letter', () => {
  for (const good of ['Z24-001A', 'Z99-999Z-X']) expect(isConstructionNo(good), good).toBe(true)
  for (const bad of ['Z24-001', 'Z2-001A', 'Y24-001A', ' Z24-001A', 'z24-001A'])
    expect(isConstructionNo(bad), bad).toBe(false)
  expect(constructionNoStart(new Date(2027, 0, 1))).toBe('Z27-')
})

test('a save names the cause, numbers nothing that is missing, and leaves only a waiting feedback with the manager', () => {
  const by = { deptNo: '10008', username: '100141' }
  const data = { ...noReport(), ...noCustomer(), analysisOfCauses: '5', itemS: [{ PROBLEM_TYPE: 1, DESCRIPTION: 'a' }] }
  expect(addBody(data, by)).toMatchObject({
    analysisOfCausesName: '交付可靠性(含运输)',
    audStatus: 'U',
    userCode: '100141',
    itemS: [{ problemType: 1, description: 'a' }],
    num: '',
  })
  expect(updateBody({ ...data, analysisOfCauses: '' }, by, '7')).toMatchObject({
    analysisOfCausesName: '',
    audStatus: 'N',
  })
  expect(updateBody(data, by, '7', 'M').audStatus).toBe('M')
  expect(problemTypes.at(-1)).toEqual({ title: '其他', value: '8' })
})
