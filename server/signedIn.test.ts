import { createServer, type IncomingMessage } from 'node:http'
import type { AddressInfo } from 'node:net'
import { gzipSync } from 'node:zlib'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { startServer, type RunningServer } from './app'
import { crmProof } from './proofs'
import { accepted, isLogin, logIn } from './testing'

const received: { call: string; body: string; headers: IncomingMessage['headers'] }[] = []
let answer: { headers?: Record<string, string>; body?: string | Buffer; after?: Promise<unknown> } = {}
let server: RunningServer
const log = vi.spyOn(console, 'error').mockImplementation(() => {})

const behind = createServer((call, response) => {
  let body = ''
  call.on('data', data => (body += data))
  call.on('end', async () => {
    received.push({ call: `${call.method} ${call.url}`, body, headers: call.headers })
    await answer.after
    response.writeHead(200, answer.headers).end(answer.body ?? (isLogin(call.url) ? accepted : 'taken'))
  })
})

beforeAll(async () => {
  await new Promise<void>(done => behind.listen(0, '127.0.0.1', done))
  const address = `http://127.0.0.1:${(behind.address() as AddressInfo).port}`
  const upstreams = { erp: address, ehs1: address, aux: address, cloud: address, crm: address, crmLogin: address }
  server = await startServer({ port: 0, upstreams, others: [address + '/hr/'] })
})
afterAll(async () => {
  await server.close()
  behind.close()
})
beforeEach(() => {
  received.length = 0
  answer = {}
})

const keyed = () => ({ 'idempotency-key': crypto.randomUUID() })
const statusOf = async (path: string, headers: HeadersInit, method = 'GET') =>
  (await fetch(server.url + path, { headers, method })).status
const FORM = { 'content-type': 'application/x-www-form-urlencoded' }
const post = (path: string, fields: Record<string, string>, headers: HeadersInit = {}) =>
  fetch(server.url + path, {
    method: 'POST',
    headers: { ...keyed(), ...FORM, ...headers },
    body: new URLSearchParams(fields),
  })

test.each([
  '/erp/qozweb/myBacklog/taSave?id=1',
  '/erp/uploadfile/1.jpg',
  '/erp/qozweb/privacypolicy/../myBacklog/taSave',
  '/erp/qozweb/privacypolicy/%2e%2e/myBacklog/taSave',
  '/erp/qozweb/privacypolicy/%252e%252e/myBacklog/taSave',
  '/erp/qozweb/privacypolicy/..;/myBacklog/taSave',
  '/erp/qozweb/privacypolicy%2f..%5cmyBacklog/taSave',
  '/erp/qozweb/applogin/login.json',
  '/erp/qozweb/applogin/login%20',
  '/erp/qozweb//applogin/login',
  '/crm/api/crm-service/findCrmProjectList',
  '/crmlogin/api/base-service/AppLogin',
  '/ehs1/app/x',
  '/others/0/x',
  '/answers/x?ago=1',
])('without a login nobody gets to %s', async path => {
  for (const method of ['GET', 'POST', 'HEAD']) {
    expect(await statusOf(path, {}, method)).toBeOneOf([401, 403])
    expect(await statusOf(path, keyed(), method)).toBeOneOf([401, 403])
  }
  expect(received).toEqual([])
})

test('the pages that come before a login are for everybody', async () => {
  expect(await statusOf('/erp/qozweb/privacypolicy/app.html', {})).toBe(200)
})

test('a page among the files is saved, not shown', async () => {
  const headers = await logIn(server.url)
  answer = { headers: { 'content-type': 'text/html' } }
  const reply = await fetch(server.url + '/erp/uploadfile/login.html', { headers })
  expect(reply.headers.get('content-disposition')).toBe('attachment')
})

test.each([
  ['/erp/qozweb/some/place?fileName=a.pdf', 200],
  ['/erp/qozweb/some/place?id=1', 403],
  ['/erp/qozweb/myBacklog/taSave?id=1&fileName=a.pdf', 403],
  ['/erp/qozweb//myBacklog/%74aSave.json?id=1&fileName=a.pdf', 403],
  ['/erp/qozweb/myBacklog/;a/taSave?id=1&fileName=a.pdf', 403],
  ['/erp/qozweb/bapuAppTravel/batchApprove?fileName=a.pdf', 403],
])('an attachment that is tapped may be at %s: %d', async (path, status) => {
  const { cookie, ...caller } = await logIn(server.url)
  expect(await statusOf(path, { cookie, ...caller })).toBe(status)
  // What a text shows by itself can't name its caller.
  expect(await statusOf(path, { cookie })).toBe(403)
})

test.each([
  ['/erp/uploadfile/a/1.jpg', 200],
  ['/erp/uploadfile/100%25%20安;x.jpg', 200],
  ['/erp/qozweb/member-book-v2.pdf', 200],
  ['/erp/uploadfile/../qozweb/myBacklog/taSave', 403],
  ['/erp/uploadfile/%2e%2e/qozweb/myBacklog/taSave', 403],
  ['/erp/uploadfile/. ./x', 403],
  ['/erp/qozweb/member-book-v2.pdf/delete', 403],
  ['/erp/qozweb/anything/else?approve=1', 403],
  ['/crm/api/crm-service/delete?id=1', 403],
  ['/others/0/confirm?id=1', 403],
])('a picture in a text may be at %s: %d', async (path, status) => {
  const { cookie } = await logIn(server.url)
  const login = { cookie }
  log.mockClear()
  // As a string, `fetch` would take the steps itself.
  const { hostname, port } = new URL(server.url)
  const { request } = await import('node:http')
  const got = await new Promise(done =>
    request({ hostname, port, path: encodeURI(decodeURI(path)).replace(/%25(?=2e)/g, '%'), headers: login }, reply =>
      done(reply.resume().statusCode),
    ).end(),
  )
  expect(got).toBe(status)
  expect(await statusOf(path, login, 'POST')).toBe(403)
  expect(received).toHaveLength(status === 200 ? 2 : 1)
})

test('a login is for its person, until it ends', async () => {
  const reply = await post('/erp/qozweb/applogin/login', { companyCode: '105' })
  const who = reply.headers.get('logged-in-as')!
  expect(who).toBe('105%2F100002')
  expect(reply.headers.getSetCookie()[0]).toMatch(/^login=[\w-]{36}; Path=\/; HttpOnly; SameSite=Strict$/)
  const again = await post('/erp/qozweb/applogin/login', { companyCode: '105' }, { 'idempotency-key': 'twice' })
  const repeated = await post('/erp/qozweb/applogin/login', { companyCode: '105' }, { 'idempotency-key': 'twice' })
  expect([again, repeated].map(({ headers }) => headers.get('logged-in-as'))).toEqual([who, who])
  expect(received).toHaveLength(2)
  const cookie = reply.headers.getSetCookie()[0].split(';')[0]

  const other = await fetch(server.url + '/erp/x', { headers: { ...keyed(), cookie, 'logged-in-as': '105%2F1' } })
  expect([other.status, other.headers.get('login')]).toEqual([401, 'other'])
  expect(await statusOf('/erp/x', { ...keyed(), cookie, 'logged-in-as': who })).toBe(200)

  vi.useFakeTimers({ toFake: ['Date'] })
  for (const [hours, status] of [
    [11, 200],
    [11, 200],
    [13, 401],
  ]) {
    vi.setSystemTime(Date.now() + hours * 3_600_000)
    expect(await statusOf('/erp/x', { ...keyed(), cookie, 'logged-in-as': who })).toBe(status)
  }
  // What is open to everybody doesn't bring it back.
  expect(await statusOf('/erp/qozweb/privacypolicy/app.html', { cookie })).toBe(200)
  expect(await statusOf('/erp/x', { ...keyed(), cookie, 'logged-in-as': who })).toBe(401)

  // Within a week also a login that is used all the time ends. The app begins the next one by itself; until then pictures come.
  const login = await logIn(server.url)
  let hours = 0
  for (; (await statusOf('/erp/x', { ...keyed(), ...login })) === 200; hours += 8)
    vi.setSystemTime(Date.now() + 8 * 3_600_000)
  expect(hours).toBe(160)
  expect(await statusOf('/erp/uploadfile/1.jpg', login)).toBe(200)
  vi.setSystemTime(Date.now() + 9 * 3_600_000)
  expect(await statusOf('/erp/uploadfile/1.jpg', login)).toBe(401)
  vi.useRealTimers()

  const next = await logIn(server.url)
  expect(await statusOf('/logout', next, 'POST')).toBe(403)
  expect(await statusOf('/erp/x', { ...keyed(), ...next })).toBe(200)
  expect(await statusOf('/logout', { ...keyed(), ...next }, 'POST')).toBe(204)
  expect(await statusOf('/erp/x', { ...keyed(), ...next })).toBe(401)
})

test('the app learns why nobody has logged in any more', async () => {
  const { cookie, ...caller } = await logIn(server.url, '105')
  const why = async (headers: HeadersInit) =>
    (await fetch(server.url + '/erp/x', { headers: { ...keyed(), ...headers } })).headers.get('login')
  expect(await why({ cookie: 'login=forgotten', ...caller })).toBe('none')
  expect(await why(caller)).toBe('out')
  // The same person has opened another company in a second tab, and goes on here.
  expect(await why({ cookie, 'logged-in-as': '100%2F100002' })).toBe('none')
  expect(await why({ cookie, 'logged-in-as': '100%2F00002' })).toBe('other')
  const asked = await fetch(server.url + '/answers/x?ago=1', { headers: { cookie, 'logged-in-as': '100%2F100002' } })
  expect(asked.headers.get('login')).toBe('none')
})

test('the answer to a login is read though it comes compressed, and with a byte order mark', async () => {
  answer = { headers: { 'content-encoding': 'gzip' }, body: gzipSync('\ufeff' + accepted) }
  const reply = await post('/erp/qozweb/applogin/login', { companyCode: '100' })
  expect(reply.headers.get('logged-in-as')).toBe('100%2F100002')
  expect(await reply.text()).toBe(accepted)
})

test('whoever logs out and in again at once has logged in', async () => {
  const before = await logIn(server.url)
  let go = () => {}
  answer.after = new Promise<void>(done => (go = done))
  const next = post('/erp/qozweb/applogin/login', { companyCode: '100' }, before)
  await expect.poll(() => received.length).toBe(2)
  await statusOf('/logout', { ...keyed(), ...before }, 'POST')
  go()
  expect((await next).headers.get('logged-in-as')).toBe('100%2F100002')
})

test('each server gets its own cookies alone, and a logout ends them', async () => {
  const { cookie, ...login } = await logIn(server.url)
  const all = { ...login, cookie: `${cookie}; erp.JSESSIONID=1; others.0.JSESSIONID=2; theme=dark` }
  for (const path of ['/erp/x', '/others/0/x', '/ehs1/x']) await statusOf(path, { ...keyed(), ...all })
  expect(received.slice(1).map(({ headers }) => headers.cookie)).toEqual(['JSESSIONID=1', 'JSESSIONID=2', undefined])

  const reply = await fetch(server.url + '/logout', { method: 'POST', headers: { ...keyed(), ...all } })
  expect(reply.headers.getSetCookie()).toEqual([
    'login=; Path=/; HttpOnly; SameSite=Strict; Max-Age=0',
    'erp.JSESSIONID=; Path=/; Max-Age=0',
    'others.0.JSESSIONID=; Path=/; Max-Age=0',
  ])
})

test('a kept answer is for the person who got it', async () => {
  const [one, another] = [await logIn(server.url, '100'), await logIn(server.url, '105')]
  const again = await logIn(server.url, '100')
  received.length = 0
  for (const login of [one, again, another])
    expect(await statusOf('/erp/x', { 'idempotency-key': 'kept', ...login })).toBe(200)
  expect(received).toHaveLength(2)
})

const sms = '/aux/jeecg-boot/smsInterface/sendFindPassMes'
const reset = '/erp/qozweb/applogin/updatePassByTel'

test('a new password needs the code that went to the number, within five tries', async () => {
  const sent = async (phoneNo: string) => {
    const reply = await fetch(server.url + sms, {
      method: 'POST',
      headers: { ...keyed(), 'content-type': 'application/json' },
      body: JSON.stringify({ phoneNo, code: '111111', token: 't' }),
    })
    return reply.text()
  }
  const send = async (phoneNo: string) => {
    await sent(phoneNo)
    const { code, ...rest } = JSON.parse(received.at(-1)!.body)
    expect(code).toMatch(/^[1-9]\d{5}$/)
    expect(rest).toEqual({ phoneNo, token: 't' })
    return code as string
  }
  const set = async (officeTel: string, code: string) => {
    const text = await (await post(reset, { password: 'a b&+', officeTel, officetel: '13800000003', code })).text()
    return JSON.parse(text).returnMessage
  }
  expect(await set('13800000002', '111111')).toBe('请先发送验证码')
  const code = await send('+8613800000002')
  expect(await set('13800000003', code)).toBe('请先发送验证码')
  expect(await set('13800000002', '111111')).toBe('验证码错误')
  const [before, other] = [await logIn(server.url), await logIn(server.url, '105')]
  const uses = async () => [
    await statusOf('/erp/x', { ...keyed(), ...before }),
    await statusOf('/erp/x', { ...keyed(), ...other }),
  ]
  answer = { body: '{"returnCode":"500","returnMessage":"too short"}' }
  expect(await set('13800000002', code)).toBe('too short')
  expect(received.at(-1)!.body).toBe('password=a%20b%26%2B&officeTel=13800000002')
  expect(await uses()).toEqual([200, 200])
  answer = { body: '{"returnCode":0,"returnMessage":"taken"}' }
  expect(await set('13800000002', code)).toBe('taken')
  expect(await uses()).toEqual([401, 401])
  expect(await set('13800000002', code)).toBe('请先发送验证码')
  await send('+8613800000002')
  for (let tries = 0; tries < 4; tries++) expect(await set('13800000002', '1')).toBe('验证码错误')
  expect(await set('13800000002', await send('+8613800000002'))).toContain('十分钟')

  for (const number of ['13800000002 ', '1380000000', '+86 13800000002', '1'.repeat(95_000)])
    expect(await sent(number)).toContain('手机号码')

  // One that has got a code gets no other at once.
  answer = { body: '{"success":true}' }
  for (const words of ['true', '稍后再试']) expect(await sent('13800000004')).toContain(words)

  answer = {}
  received.length = 0
  const login = await logIn(server.url)
  const spellings = ['/applogin/UpdatePassByTel;a=1', 'applogin/;a/updatePassByTel'].map(end => '/erp/qozweb/' + end)
  for (const path of [reset + '?officeTel=13800000003', reset + '.json', ...spellings])
    expect((await post(path, { password: '123456', officeTel: '13800000003' }, login)).status).toBe(403)
  expect(received).toHaveLength(1)
})

test('only the number that the cloud has found logs in without a password', async () => {
  const json = { 'content-type': 'application/json' }
  const oneKey = async (officeTel: string) => {
    const body = JSON.stringify({ officeTel, companyCode: '100' })
    const url = server.url + '/erp/qozweb/applogin/officeTellogin'
    return fetch(url, { method: 'POST', headers: { ...keyed(), ...json }, body })
  }
  expect(await (await oneKey('13800000002')).json()).toMatchObject({ returnMessage: '本机号码未确认' })
  answer = { body: JSON.stringify({ code: 0, phoneNumber: '13800000002' }) }
  const cloud = await fetch(server.url + '/cloud/oneKeyLogin', {
    method: 'POST',
    headers: { ...keyed(), ...json },
    body: '{}',
  })
  const { phoneNumber } = (await cloud.json()) as { phoneNumber: string }
  answer = { body: accepted }
  const reply = await oneKey(phoneNumber)
  expect(JSON.parse(received.at(-1)!.body)).toEqual({ officeTel: '13800000002', companyCode: '100' })
  expect(reply.headers.get('logged-in-as')).toBe('100%2F100002')
})

test('our server proves to the CRM who asks', async () => {
  expect(crmProof('100002', 'abcdef', '2024-03-07')).toBe('dc146a03cf989862cfa33d2e8c28ac9b')
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-04T16:30:00Z') })
  const login = await logIn(server.url)
  await fetch(server.url + '/crmlogin/api/base-service/AppLogin', {
    method: 'POST',
    headers: { ...keyed(), ...login, 'content-type': 'application/json' },
    body: JSON.stringify({ qozgh: '100001', token: '', employeePosition: '1' }),
  })
  vi.useRealTimers()
  expect(JSON.parse(received.at(-1)!.body)).toEqual({
    qozgh: '100002',
    token: crmProof('100002', 'qozcrm', '2027-03-05'),
    employeePosition: '1',
  })
  const spellings = ['%41ppLogin', '/AppLogin', 'applogin', 'AppLogin;a', 'AppLogin.json'].map(
    end => 'crmlogin/api/base-service/' + end,
  )
  for (const path of [...spellings, 'crm/api/base-service/AppLogin'])
    expect(await statusOf('/' + path, { ...keyed(), ...login }, 'POST')).toBe(403)
})

const salary = '/erp/qozweb/myinfo/getMyMonthSalary'
const units = '/ehs1/app/ehs/ehsRisk/TableDeptList/'
const tasks = '/ehs1/app/highRiskRecord/highRiskList'
const relay = '/erp/qozweb/bapuAppTravel/batchFkApprove'

test.each<[number, string, string?, string?]>([
  [200, salary, 'empNo=100002&year=2027'],
  [200, salary + '?empNo=100002'],
  [403, salary, 'empNo=100001'],
  [403, salary, 'year=2027'],
  [403, salary, 'empNo=100002&empNo=100001'],
  [403, salary, 'empNo=100002&EMP_NO=100001'],
  [403, salary, 'empNo=100002;empNo=100001'],
  [403, salary, 'empNo=100002&empNo[0]=100001'],
  [403, salary, 'empNo=100002', 'application/x-www-form-urlencoded; charset=utf-16'],
  [403, salary, 'a=&empNo=100002&', 'multipart/form-data; boundary=a'],
  [403, salary + '?empNo=100001'],
  [403, salary + '?empNo=100001', 'empNo=100002'],
  [403, salary + '.json?empNo=100001'],
  [403, '/erp/qozweb//%6dyinfo;a=1/%20getMyMonthSalary/', 'empNo=100001'],
  [403, '/erp/qozweb/myinfo/;a/getMyMonthSalary', 'empNo=100001'],
  [403, '/erp/qozweb/myinfo;a=%2Fx/getMyMonthSalary', 'empNo=100001'],
  [403, '/erp/qozweb/myinfo%3Ba=%252Fx/getMyMonthSalary', 'empNo=100001'],
  [403, '/erp/qozweb/myinfo;a=%25%32%66x/getMyMonthSalary', 'empNo=100001'],
  [403, '/erp/qozweb/myinfo%2501/getMyMonthSalary', 'empNo=100001'],
  [200, '/erp/qozweb/other/a%3Bb%2Fc', 'empNo=100001'],
  [200, '/erp/qozweb/other/...', 'empNo=100001'],
  [403, '/erp/qozweb/applogin/insertPhoneInfo?userId=100001&clientId=own'],
  [403, '/erp/qozweb/qj/updatebapuLeave', 'billNo=1&applicant=100001'],
  [200, units + '100002', ''],
  [403, units + '100001'],
  [403, units + '100001;100002'],
  [403, units + '%31%30%30%30%30%31?userId=100002'],
  [200, tasks, '{"userId":"100002","pageNum":1}'],
  [403, tasks, '{"userId":"100001","pageNum":1}'],
  [403, tasks, '{"userId":"100001","userId":"100002"}'],
  [200, relay, '[{"approverId":"100002","items":[{"operator":"100002","approver":"100002"}]}]'],
  [403, relay, '[{"approverId":"100002","items":[{"operator":"100002","approver":"100001"}]}]'],
])('%d for a call of 100002: %s %s', async (status, path, body, type) => {
  const headers = { ...keyed(), ...(await logIn(server.url)), 'content-type': type ?? '' }
  headers['content-type'] ||= /^[[{]/.test(body ?? '') ? 'application/json' : FORM['content-type']
  const reply = await fetch(server.url + path, { method: body === undefined ? 'GET' : 'POST', headers, body })
  expect(reply.status).toBe(status)
  expect(received.slice(1).map(call => call.body)).toEqual(status === 200 ? [body ?? ''] : [])
})

test('while an installation is tried, another number is only named in the log', async () => {
  const { port } = behind.address() as AddressInfo
  const tried = await startServer({
    port: 0,
    upstreams: { erp: `http://127.0.0.1:${port}` },
    settings: { otherNumbers: 'log' },
  })
  log.mockClear()
  const headers = { ...keyed(), ...FORM, ...(await logIn(tried.url)) }
  const reply = await fetch(tried.url + '/erp/qozweb/qj/getList', { method: 'POST', headers, body: 'applicant=100001' })
  await tried.close()
  expect([await reply.text(), received.at(-1)!.body]).toEqual(['taken', 'applicant=100001'])
  expect(log.mock.calls.map(([, line]) => line)).toEqual([expect.stringMatching(/getList: applicant is not who/)])
})
