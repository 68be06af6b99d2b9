import { expect, test } from 'vitest'
import { fromFields, noChecks, toFields } from './checklists'
import type { Permit } from './records'
import { states, statusText, type Answer } from './states'

test.each([
  [5, 1, '待部门负责人审批'],
  ['5', '2', '待部门负责人审核'],
  [5, 3, ''],
  [8, 1, ''],
  ['11', 2, '待安环部关闭许可证'],
  [12, 1, ''],
])('state %s of level %s is called "%s"', (status, licenceLevel, text) => {
  expect(statusText({ status, licenceLevel })).toBe(text)
})

const answer: Answer = {
  acceptorId: '',
  annulusUserId: '7',
  isInfluence: 2,
  affected: { deptId: 3, deptName: '信息部', userName: '吴' },
  head: '4',
  opinion: '同意',
  end: '',
  reason: '',
}
const permit = (licenceLevel: number) => ({ header: { deptId: 9, licenceLevel }, form: { licenceLevel } }) as Permit

test('a department that was named before "无" was chosen is not sent', () => {
  const common = { acceptorUserId: '4', acceptorTextarea: '同意' }
  expect(states[3].fields!(answer, permit(2))).toEqual({ ...common, isInfluence: 2, deptId: 9 })
  const affects = { ...answer, isInfluence: 1 }
  expect(states[3].fields!(affects, permit(2))).toEqual({ ...common, isInfluence: 1, influenceDeptId: 3 })
})

test('only permits of the company have a reviewer', () => {
  expect(states[5].fields!(answer, permit(1))).toEqual({ annulusUserId: '7', annulusSecurityone: '同意' })
  expect(states[5].fields!(answer, permit(2))).toEqual({ annulusSecurityone: '同意' })
})

test('a ticked text is sent though it is empty, another one is not; an unticked row keeps its photo', () => {
  const fields = toFields({
    ...noChecks(),
    ticks: { hazardousWorkOther: true, fallingHigh: true, welding: false },
    texts: { hazardIdentificationOther: '噪声' },
    photos: { weldingImg: [{ name: 'a.jpg' }] },
  })
  expect(fields).toMatchObject({ hazardousWorkOther: '', fallingHigh: 1, trip: 2, welding: 2, weldingImg: 'a.jpg' })
  expect(fields).not.toHaveProperty('hazardIdentificationOther')
  expect(fromFields(fields).ticks).toMatchObject({ hazardousWorkOther: true, hazardIdentificationOther: false })
})
