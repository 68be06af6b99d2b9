import { expect, test, vi } from 'vitest'

vi.mock('@/areas/crm/util', () => ({}))
const { modeOf, nextBatch, partRow, stepRow, taskRow } = await import('./parts')

test.each([
  [[], 'B-7-1'],
  [['F-7', 'B-7-2'], 'B-7-3'],
  [['B-7-2', 'F-7'], 'B-7-1'],
  [['B-7-3', 'B-7-2', 'x'], 'B-7-4'],
])('after %j comes %s', (ids, next) => expect(nextBatch(ids, 'B-7')).toBe(next))

const task = { empId: '1', employeeName: '葛审核', taskName: '审核', approveFlag: '02', approveNote: '通过' }
test.each([
  [null, '暂无批注'],
  ['好'.repeat(24), '好'.repeat(24)],
  ['好'.repeat(25), `${'好'.repeat(24)}…(点击查看更多☝)`],
])('the remark %s is shown in short', (remark, note) =>
  expect(taskRow({ ...task, remark, approvalDate: '2027-01-25 08:30:10' })).toMatchObject({
    title: '葛审核（审核）',
    note,
    right: '01-25 08:30',
    tone: 'done',
  }),
)

const step = { asRepairProcessId: '1', asDeptName: '质量部', businessName: '判定', verifyId: '0' }
const [early, plan, late] = ['2027-01-01 08:00:00', '2027-01-02 08:00:00', '2027-01-03 08:00:00']
test.each([
  [{}, '质量部', '判定'],
  [{ planEndDate: plan }, '质量部🔻', '📌01-02 08:00　判定'],
  [{ planEndDate: plan, realEndDate: early }, '质量部', '📌01-02 08:00　判定\n😀01-01 08:00　'],
  [{ planEndDate: plan, realEndDate: late, resultProcess: '好' }, '质量部🔻', '📌01-02 08:00　判定\n😀01-03 08:00　好'],
  [{ employeeName: '云质量', resultProcess: '好' }, '云质量（质量部）', '判定\n好'],
])('a step with %j', (more, title, note) =>
  expect(stepRow({ ...step, ...more }, late)).toEqual({ title, note, badge: '待办', tone: 'plain' }),
)

test('only where parts go back it is said whether they may', () => {
  const part = {
    asRepairTransId: '1',
    compId: '1',
    materielName: '立柱',
    materielQty: '3',
    confirmFlag: '1',
    batchQty: '2',
  }
  expect(partRow(part, modeOf('repairDetail'))).toEqual({
    title: '立柱',
    note: '图号：未填写，规格：未填写',
    right: '3',
  })
  expect(partRow(part, modeOf('repairDealDetail')).title).toBe('立柱')
  expect(partRow(part, modeOf('recallDetail'))).toMatchObject({
    title: '✅ 立柱',
    note: expect.stringMatching(/\n同意返厂数量：，本批返回数量：2$/),
  })
})
