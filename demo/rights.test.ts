/*
 * Drives the demo through its answer function, without a network, to check who may decide a matter
 * and whether each badge agrees with the list it leads to. Most calls go through ask, which builds
 * the request from the app's own endpoint table and names the person in a header; the CRM test
 * logs in by token instead. The cases stand in tables, and each one starts from a newly made demo,
 * so they don't depend on each other's order.
 */
import { expect, test } from 'vitest'
import { addressOf } from '../server/addresses'
import { bodyText } from '../src/common/body'
import { endpoint } from '../src/http/urls'
import type { EndpointName } from './endpoints'
import { makeDemo } from './index'
import { NOT_YOURS, type Demo } from './kit'

/** A call of somebody who has logged in, as the app makes it. */
async function ask(demo: Demo, by: string, name: EndpointName, data: object) {
  const { method, contentType, company, root } = endpoint(name)!
  // The query ends in ? or &, so the data of a GET can be appended directly.
  const query = `?${company ? 'dataSource=dataSource1&companyCode=100&' : ''}`
  const isGet = method.toUpperCase() === 'GET'
  // A GET carries its data form-encoded in the address and has no body; other methods encode it as
  // the endpoint's content type demands.
  const sent = bodyText(data, isGet ? 'application/x-www-form-urlencoded' : contentType)
  const answer = await demo.answer({
    method,
    url:
      (root === 'ehsBaseUrl' ? `/ehs1/${endpoint(name)!.url}` : addressOf(name, demo.settings)) +
      query +
      (isGet ? sent : ''),
    headers: { 'content-type': contentType, 'logged-in-as': `100/${by}` },
    body: isGet ? undefined : new TextEncoder().encode(sent),
  })
  return JSON.parse(String(answer.body))
}

const words = { auditOpinion: '不在服务范围内', auditNote: '同意' }
/**
 * Each row holds a title, the call with its data, somebody who has to be turned away, and somebody
 * who may decide.
 */
const decisions: [what: string, call: EndpointName, data: Record<string, string>, other: string, decider: string][] = [
  [
    'the repair order of a mine',
    'submitWarrant',
    { warrantyBillId: 'BX2600800', state: '3', auditorId: '100143', responseCompany: 'VQ', ...words },
    '100114',
    '100143',
  ],
  ['who acts for a mine', 'submitRepon', { id: '900', state: '1', auditId: '100143' }, '100002', '100143'],
  [
    'a plan of the own factory',
    'planUpdateProductMaintenancePlanEvaluate',
    { id: '2992', planFraction: '85', planEvealute: '好' },
    '100104',
    '105104',
  ],
  ['a planned maintenance', 'planUpdatePrecisePlanEnd', { id: '2991', status: '5' }, '105110', '105107'],
  ['an exception at a machine', 'WB_excep_update', { id: '8999' }, '100114', '100110'],
  ['a repair in the hands of a colleague', 'WB_repair_update', { id: '6998', delayReason: '缺件' }, '105111', '105106'],
  ['a bed', 'insertDormRegister', { billNo: 'RZ26102', roomno: '3-306', bednumber: '1' }, '100002', '100121'],
]
test.each(decisions)('%s waits for those whose it is', async (_, call, data, other, decider) => {
  const demo = makeDemo()
  // Only the bed needs a step beforehand: its decider sends qr_rz for the same bill number.
  if (call === 'insertDormRegister') await ask(demo, decider, 'qr_rz', { payType: '2', billNo: data.billNo })
  // The refusal comes first on the same demo, so the second call also shows that the refused one
  // didn't use up the matter.
  expect(await ask(demo, other, call, data)).toMatchObject({ returnMessage: NOT_YOURS })
  expect(await ask(demo, decider, call, data)).toMatchObject({ returnCode: '0' })
})

test('a permit goes back only by whose turn it is, also from a page that was left open', async () => {
  const demo = makeDemo()
  const permits = async (confirmingPerson: string) =>
    (await ask(demo, confirmingPerson, 'get_height_list', { confirmingPerson })).rows
  // Takes the first permit waiting for 100104; the test fails here if there is none.
  const [{ id }] = await permits('100104')
  const back = { id, status: '19', reasonsDisagreement: '人员不足' }
  // Agreeing hands the permit on to 100101, whose turn is next.
  const agreed = { id, status: '2', opinionsApplication: '同意', acceptorId: '100101', confirmingPerson: '100101' }
  // This call answers with a bare number: 0 when the change is turned down, 1 when it is made.
  expect(await ask(demo, '100109', 'updateHighRisk', back)).toBe(0)
  expect(await ask(demo, '100104', 'updateHighRisk', agreed)).toBe(1)
  // The person is the one who could have sent it back a moment ago, but the agreement has ended
  // that turn.
  expect(await ask(demo, '100104', 'updateHighRisk', back)).toBe(0)
  expect((await permits('100101')).map((permit: { id: string }) => permit.id)).toContain(id)
})

const all = { pageNumber: '1', limit: '99' }
/**
 * Each row holds the counting call, the field of its answer, the list call and the filter that
 * should give the same number.
 */
const counters: [counts: EndpointName, field: string, list: EndpointName, data: object][] = [
  ['badge_sh', 'warrantyBillCount', 'getListByBaoxiu', { state: '1', responseCompany: 'VQ' }],
  ['badge_sh', 'informationYACount', 'getListByBaoxiu', { state: '1', responseCompany: 'YY' }],
  ['badge_sh', 'informationCount', 'getListByShenhe', { state: '0' }],
  ['badge_sh', 'excepAuditBillCount', 'SHGL_getExceptionInfoList', { audStatus: 'N' }],
  ['badge_service', 'bycz1', 'planGetList', { type: '2', completeProgress: '4', btnCode: 'fccz-by' }],
  ['badge_service', 'bycz2', 'planGetList', { type: '1', completeProgress: '4', btnCode: 'sbzg' }],
  ['badge_service', 'xjgl', 'ins_dclgetList', {}],
  ['badge_service', 'yclb', 'WB_excep_getList', { itemStatus: '0' }],
  ['badge_service', 'bjcrk', 'getApply', { states: '3' }],
]
test.each(counters)('%s %s leads to just so many records', async (counts, field, list, data) => {
  const demo = makeDemo()
  const found: number[] = []
  for (const { employeeNo } of demo.people) {
    const { bean } = await ask(demo, employeeNo, counts, { empNo: employeeNo })
    // The limit of 99 keeps paging from cutting the list short of the count. The row's own data is
    // spread last and therefore wins.
    const { beans } = await ask(demo, employeeNo, list, { ...all, employeeNo, ...data })
    // The number stands beside the count so that a failed comparison shows whom it concerns.
    expect([employeeNo, bean[field]]).toEqual([employeeNo, beans.length])
    found.push(beans.length)
  }
  // Zero everywhere would satisfy the comparison above, so somebody has to have nothing waiting
  // and somebody has to have something.
  expect(found).toContain(0)
  expect(Math.max(...found)).toBeGreaterThan(0)
})

test.each([
  ['bindAudit', 'findCrmAsEvpl', { state: '0' }],
  ['warrantyAudit', 'findCrmAsWarrantyBillResponseList', { stateJoin: '01' }],
])('the CRM counts under %s what its list has', async (entry, list, data) => {
  const demo = makeDemo()
  const found: number[] = []
  for (const person of demo.people) {
    // The same token is assigned to the next person in each round, so the header in post needn't
    // change.
    demo.crmLogins.set('a token', person)
    const post = async (path: string, data: object) => {
      const headers = { 'content-type': 'application/json', authorization: 'a token' }
      const body = new TextEncoder().encode(JSON.stringify(data))
      const answer = await demo.answer({ method: 'POST', url: demo.settings.crmApiRoot + path, headers, body })
      return JSON.parse(String(answer.body)).data
    }
    const menu = await post('/base-service/findAppMenuResult', { employeeId: person.employeeNo })
    const entries = menu.flatMap((group: any) => group.appMenuResultList)
    // Somebody whose menu lacks the entry counts as 0, and their list has to be empty as well.
    const { countNum } = entries.find(({ menuId }: any) => menuId === entry) ?? { countNum: 0 }
    const rows = await post(`/crm-service/${list}`, {
      responseCompany: person.deptNo,
      ...data,
    })
    expect([person.employeeNo, countNum]).toEqual([person.employeeNo, rows.length])
    found.push(countNum)
  }
  expect(found).toContain(0)
  expect(Math.max(...found)).toBeGreaterThan(0)
})
