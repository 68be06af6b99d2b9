/*
 * Checks the demo servers by handing hand-made requests to `Demo.answer`, so no port is opened,
 * and checks the list and company helpers by calling them directly. The tests of dispatch, faults
 * and bodies build a bare Demo and register only the handlers they need; the login and update
 * tests use makeDemo, which mounts all areas. Each test makes its own instance or data, so none
 * depends on another, but within a test the calls build on each other through the journal, faults
 * and stored rows.
 */
import { expect, test, vi } from 'vitest'
import { makeDemo } from './index'
import { byCompany, collection, Demo, ehsOk, ok, paged, type Call } from './kit'

const form = { 'content-type': 'application/x-www-form-urlencoded' }
/**
 * Encodes the body to bytes, the form in which `answer` takes it. Pass other headers for JSON,
 * since the content type decides whether an endpoint fits.
 */
const post = (url: string, body: string, headers: Record<string, string> = form) => ({
  method: 'POST',
  url,
  headers,
  body: new TextEncoder().encode(body),
})

test('a form arrives with its nested lists and records, and is kept in the journal', async () => {
  const demo = new Demo()
  demo.on('resetPwd', ({ data }) => ok.object(data))
  const url = '/erp/qozweb/applogin/updatePassByTel?dataSource=dataSource3&companyCode=105'
  // Decoded, the body reads b[0]=x&y and b[1][k]=安+. The escaped & must not start a new field, the
  // escaped + must not turn into a space, and the empty c must survive as ''.
  const answer = await demo.answer(post(url, 'a=1&b%5B0%5D=x%26y&b%5B1%5D%5Bk%5D=%E5%AE%89%2B&c='))
  const sent = { a: '1', b: ['x&y', { k: '安+' }], c: '' }
  expect(JSON.parse(answer.body as string)).toMatchObject({ returnCode: '0', object: sent })
  // The company is read from the query string and the data from the body, so neither shows up in
  // the other.
  expect(demo.calls('resetPwd')).toMatchObject([
    { server: 'erp', url, data: sent, company: { dataSource: 'dataSource3', companyCode: '105' }, status: 200 },
  ])
})

// The status tells how far the lookup came: 405 when the address is known but not with this
// method, 415 when the body type doesn't fit, 400 for a company query that isn't due, and 404 when
// there is no address or no handler.
test.each([
  ['a wrong method', { method: 'GET', url: '/erp/qozweb/applogin/login', headers: {} }, 405],
  ['JSON where a form is due', post('/erp/qozweb/applogin/login', '{}', { 'content-type': 'application/json' }), 415],
  ['a form where JSON is due', post('/erp/qozweb/applogin/officeTellogin', 'a=1'), 415],
  ['the company query string where none is due', post('/erp/qozweb/applogin/login?dataSource=dataSource1', ''), 400],
  ['a single slash where the table doubles it', post('/erp/qozweb/applogin/jcoa', ''), 404],
  ['an endpoint that nobody answers yet', post('/erp/qozweb//applogin/jcoa', ''), 404],
  ['an unknown address', post('/erp/qozweb/nowhere', ''), 404],
])('refuses %s, and keeps it in the journal', async (_, call, status) => {
  const demo = new Demo()
  // The 400 case needs this handler: the company query is checked only once somebody answers the
  // endpoint, and without one the result would be 404.
  demo.on('login', () => ok())
  demo.on('oneKeyLogin', () => ok())
  const answer = await demo.answer(call)
  expect(answer.status).toBe(status)
  expect(demo.journal).toMatchObject([{ url: call.url, status }])
})

test('areas that answer at one address say which calls are whose', async () => {
  const demo = new Demo()
  demo.on('SHGL_cylb_getById', () => 'the rest')
  expect(() => demo.on('SHGL_cylb_getById', () => ok())).toThrow('answered already')
  // The two names share one address, so a second handler without `when` is refused even under the
  // other name, and the error names the one already there.
  expect(() => demo.on('getwarrantyBillById', () => ok())).toThrow('as SHGL_cylb_getById')
  // Registered last but asked first: handlers with `when` go before the one that takes the rest.
  // So id 7 lands here and id 8 falls through.
  demo.on('getwarrantyBillById', ({ data }) => data.id, { when: ({ data }) => data.id === '7' })
  const ask = async (body: string) =>
    JSON.parse((await demo.answer(post('/erp/qozweb/app/warrantyBill/getById', body))).body as string)
  expect(await ask('id=7')).toBe('7')
  expect(await ask('id=8')).toBe('the rest')

  // Nobody takes the rest at this address, so a payType that no `when` claims ends in 404. As
  // these are GET calls, `data` is the decoded query.
  demo.on('qr_rz', () => ok(), { when: ({ data }) => data.payType === 'RZ' })
  const url = '/erp/qozweb/paymentHistory/insertBapuAppPaymentHistory?payType='
  expect((await demo.answer({ method: 'GET', url: url + 'RZ', headers: {} })).status).toBe(200)
  expect((await demo.answer({ method: 'GET', url: url + 'CRK', headers: {} })).status).toBe(404)
})

test('a doubled slash finds its endpoint, a path piece its name', async () => {
  const demo = new Demo()
  demo.on('scanLoginOa', () => ok())
  demo.on('train_myTrain_detail', ({ params }) => params)
  expect((await demo.answer(post('/erp/qozweb//applogin/jcoa', ''))).status).toBe(200)
  const detail = await demo.answer({
    method: 'GET',
    url: '/train/app/teTrain/getDetailById/7/a%2Fb',
    headers: {},
  })
  // The path is matched as it was sent, so %2F doesn't split the last piece and becomes a slash
  // only in the value. Path pieces stay strings, even numeric ones.
  expect(JSON.parse(detail.body as string)).toEqual({ trainId: '7', userId: 'a/b' })
})

test('the two EHS servers keep their data apart, and so do the companies', async () => {
  const demo = new Demo()
  demo.ehs(server => {
    // The callback runs once for each server, so there are two such lists. push returns the new
    // length, which makes `total` the count of that server alone.
    const rows: string[] = []
    server.on('LYB_addMessage', ({ data }) => ehsOk({ total: rows.push(data.text), second: server.second }))
  })
  const add = async (root: string) => {
    const url = root + '/app/ehs/ehsAppLiuyan/add'
    // The charset must not matter: content types are compared only up to the semicolon.
    const json = { 'content-type': 'application/json; charset=utf-8' }
    return JSON.parse((await demo.answer(post(url, '{"text":"x"}', json))).body as string)
  }
  await add('/ehs1/')
  expect(await add('/ehs1/')).toMatchObject({ total: 2, second: false })
  expect(await add('/ehs2-ux/')).toMatchObject({ total: 1, second: true })

  const loans = byCompany(code => [code])
  const from = (companyCode: string) => ({ company: { dataSource: '', companyCode } }) as Call
  // The list for 105 has to be the same one on the next call, with 'new' still in it, while 125
  // gets a list of its own.
  loans(from('105')).push('new')
  expect([loans(from('105')), loans(from('125'))]).toEqual([['105', 'new'], ['125']])
})

test('faults: refused, failed, broken off, late, and only as often as asked', async () => {
  const demo = new Demo()
  demo.on('resetPwd', () => ok())
  const call = () => demo.answer(post('/erp/qozweb/applogin/updatePassByTel', ''))
  // The count drops before the fault is returned: 1 becomes 0, the fault is removed, and this one
  // call still meets it. The next call gets the handler's reply.
  demo.fault('resetPwd', { refuse: '今天不行', times: 1 })
  expect(JSON.parse((await call()).body as string)).toEqual({ returnCode: '1', returnMessage: '今天不行' })
  expect(JSON.parse((await call()).body as string)).toMatchObject({ returnCode: '0' })
  // Without `times` it stays in force until the next fault under the same name replaces it, as
  // `drop` does below.
  demo.fault('resetPwd', { status: 502 })
  expect((await call()).status).toBe(502)
  // A fault can stand in for a missing handler, but only at an address that the endpoint table
  // knows.
  demo.fault('sendAppMes', { reply: { success: true } })
  const sms = post('/aux/jeecg-boot/smsInterface/sendAppMes', '{}', { 'content-type': 'application/json' })
  expect((await demo.answer(sms)).body, 'also where nobody answers yet').toBe('{"success":true}')
  demo.fault('resetPwd', { drop: true })
  expect((await call()).drop).toBe(true)

  vi.useFakeTimers()
  demo.fault('resetPwd', { delay: 1500 })
  let answered = false
  // Not awaited here, because the faked clock moves only when the test advances it and the call
  // would never finish.
  const late = call().then(() => (answered = true))
  // The async variant also lets pending promises run, which is needed because the call reads its
  // body before it starts the timer. After 1400 ms, 100 of the 1500 are left; the next 200 pass
  // the mark.
  await vi.advanceTimersByTimeAsync(1400)
  expect(answered).toBe(false)
  await vi.advanceTimersByTimeAsync(200)
  await late
  vi.useRealTimers()
})

test('a sent file arrives whole under its name', async () => {
  const demo = new Demo()
  demo.route('POST /erp/qozweb/upload/{kind}', ({ files, data, params }) => [
    params.kind,
    data.note,
    files[0].name,
    files[0].bytes.length,
  ])
  const body = new FormData()
  body.set('note', '现场')
  // The bytes 0, 255, 13 and 10 would not all survive decoding as text or a change of line
  // endings, so the length of 4 shows that the file was read as binary.
  body.set('file', new File([new Uint8Array([0, 255, 13, 10])], '照片.png', { type: 'image/png' }))
  // Response encodes the form and picks the boundary. Header and body must both come from this one
  // object, or the parts can't be separated.
  const sent = new Response(body)
  const answer = await demo.answer({
    method: 'POST',
    url: '/erp/qozweb/upload/repair',
    headers: { 'content-type': sent.headers.get('content-type')! },
    body: new Uint8Array(await sent.arrayBuffer()),
  })
  expect(JSON.parse(answer.body as string)).toEqual(['repair', '现场', '照片.png', 4])
})

test('every way to ask for a part of a list', () => {
  const rows = Array.from({ length: 25 }, (_, index) => index)
  const ask = (data: object, params = {}) => paged(rows, { data, params } as Call)
  // Page 3 of ten starts at index 20, and only five of the 25 rows are left. The numbers may come
  // as strings, as a form sends them.
  expect(ask({ pageNumber: '3', limit: '10' })).toEqual([20, 21, 22, 23, 24])
  expect(ask({ pageNum: 2, pageSize: 5 })).toEqual([5, 6, 7, 8, 9])
  // rowStart counts from 0: index 20 to the end makes five rows.
  expect(ask({}, { rowStart: '20', rowEnd: '30' })).toHaveLength(5)
  expect(ask({})).toHaveLength(25)
})

test('a record moves on once and only from the state it is in', () => {
  const loans = collection([{ id: '1', status: '0' }], 'id', 'status')
  expect(loans.move('1', ['0'], '1')).toEqual({ id: '1', status: '1' })
  // The record is in state '1' by now, so the same move finds no match and returns undefined; a
  // repeated request can't take effect twice.
  expect(loans.move('1', ['0'], '1')).toBeUndefined()
  expect(loans.save({ status: '0' })).not.toMatchObject({ id: '1' })
})

test('a login needs the right company and password', async () => {
  const demo = makeDemo()
  const login = async (employeeNo: string, password: string, companyCode: string, dataSource: string) => {
    // Number and password travel as Base64, the company fields as plain text. URLSearchParams
    // escapes the +, / and = that Base64 can contain.
    const fields = { employeeNo: btoa(employeeNo), password: btoa(password), companyCode, dataSource }
    const answer = await demo.answer(post('/erp/qozweb/applogin/login', String(new URLSearchParams(fields))))
    return JSON.parse(answer.body as string)
  }
  expect(await login('100002', 'demo1234', '105', 'dataSource3')).toMatchObject({
    returnCode: '0',
    object: { employeeNo: '100002', officeTel: '13800000002', companyCode: '105' },
    bean: { isAdmin: false },
  })
  expect(await login('100002', 'wrong', '105', 'dataSource3')).toMatchObject({ returnCode: '1' })
  expect(await login('100002', 'demo1234', '105', 'dataSource1')).toMatchObject({ returnCode: '1' })
  expect(await login('125102', 'demo1234', '105', 'dataSource3')).toMatchObject({ returnCode: '1' })
})

test('a newer build is offered to those with the keys, and its package is as long as announced', async () => {
  const demo = makeDemo()
  const { apiKey, appKey } = demo.settings
  const check = async (fields: Record<string, string>) => {
    const call = post('/dist/apiv2/app/check', String(new URLSearchParams(fields)), { ...form, host: 'here:1' })
    return JSON.parse((await demo.answer(call)).body as string)
  }
  expect((await check({ _api_key: apiKey, appKey: 'x', buildVersion: '1.0.0' })).data).toBeUndefined()
  const installed = { _api_key: apiKey, appKey, buildVersion: '1.9.0' }
  expect((await check(installed)).data.buildHaveNewVersion).toBe(false)
  // Compared as text, 1.10.0 would come before 1.9.0, so this fails unless the parts are compared
  // as numbers.
  demo.build.buildVersion = '1.10.0'
  const { data } = await check(installed)
  expect(data.buildHaveNewVersion).toBe(true)
  // The download address is built on the host header sent above; `answer` expects only the path,
  // so the origin is cut off.
  const url = data.downloadURL.replace('http://here:1', '')
  expect((await demo.answer({ method: 'GET', url, headers: {} })).body).toHaveLength(data.buildFileSize)
})
