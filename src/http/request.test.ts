import { createServer, type IncomingMessage } from 'node:http'
import type { AddressInfo } from 'node:net'
import { reactive } from 'vue'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'

const toast = vi.hoisted(() => vi.fn())
vi.mock('@/platform/messages', () => ({ toast, showLoading: () => {}, hideLoading: () => {} }))

import { appConfig, setEhsBaseUrl } from '@/common/config'
import { storage } from '@/platform/storage'
import { addressThere } from './forwarded'
import { request, sentFields } from './request'

interface Received {
  method?: string
  url?: string
  headers: IncomingMessage['headers']
  body: string
}
let received: Received[] = []
let answer: { status?: number; body?: string; delay?: number; headers?: Record<string, string> } = {}

const server = createServer(async (call, reply) => {
  let body = ''
  for await (const chunk of call) body += chunk
  received.push({ method: call.method, url: call.url, headers: call.headers, body })
  if (answer.delay) await new Promise(done => setTimeout(done, answer.delay))
  reply
    .writeHead(answer.status ?? 200, { 'x-served': 'yes', ...answer.headers })
    .end(answer.body ?? '{"returnCode":"5"}')
})

beforeAll(async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  const root = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  appConfig.baseUrl = root + '/erp/'
  appConfig.ehsBaseUrl_qoz = root + '/ehs1/'
  appConfig.ehsBaseUrl_ux = root + '/ehs2-ux/'
  appConfig.trainBaseUrl = root + '/train/'
})
afterAll(() => server.close())

beforeEach(() => {
  received = []
  answer = {}
  setEhsBaseUrl('qoz')
  storage.set('qozerp_companyInfo', 'dataSource=d3&companyCode=105')
})

const COMPANY = 'dataSource=d3&companyCode=105'

test.each<[string, object, any, string, string]>([
  ['login', { a: 1 }, {}, 'POST /erp/applogin/login', 'a=1'],
  [
    'queryMenusTree',
    { a: 1, b: ['x', 'y&z'], c: { k: null } },
    {},
    `POST /erp/app/menu/queryMenusTree?${COMPANY}`,
    'a=1&b%5B0%5D=x&b%5B1%5D=y%26z&c%5Bk%5D=',
  ],
  ['getTips', { 名: 'a b', none: null }, {}, `GET /erp/myinfo/getTips?${COMPANY}&%E5%90%8D=a%20b&none=`, ''],
  ['WB_notice_detail', {}, { infoId: 7 }, `POST /erp/product/notice/getById?id=7&${COMPANY}`, ''],
  [
    'WB_check_addRecord',
    { a: 1, b: { c: 2 } },
    {},
    `POST /erp/product/checkrecord/insertProductCheckRecord?${COMPANY}`,
    'a=1&b=%7B%22c%22%3A2%7D',
  ],
  ['oneKeyLogin', { a: [1] }, {}, `POST /erp/applogin/officeTellogin?${COMPANY}`, '{"a":[1]}'],
  ['scanLoginOa', {}, {}, `POST /erp//applogin/jcoa?${COMPANY}`, ''],
  ['selectDeptUser', {}, 12, 'GET /ehs1/app/highRiskRecord/selectDeptUser/12', ''],
  ['kaoshi_list', { p: 1 }, {}, 'GET /train/app/teAchievement/list?p=1', ''],
])('%s goes out as it must', async (name, data, options, line, body) => {
  await request(name as any, data, options)
  expect(received.map(call => `${call.method} ${call.url}`)).toEqual([line])
  expect(received[0].body).toBe(body)
  expect(received[0].headers['x-requested-with']).toBe('XMLHttpRequest')
})

test('a call keeps the server, the company and the data of its moment', async () => {
  const data = { page: 1 }
  setEhsBaseUrl('ux')
  const calls = [request('getComlist', data, { userId: 1 }), request('LYB_getList', data)]
  setEhsBaseUrl('qoz')
  storage.set('qozerp_companyInfo', 'other')
  data.page = 2
  await Promise.all(calls)
  expect(received.map(call => call.url).sort()).toEqual([
    `/ehs1/app/ehs/ehsAppLiuyan/list?${COMPANY}&page=1`,
    `/ehs2-ux/app/ehsDictionaryInterface/getcomlist/1?${COMPANY}&page=1`,
  ])
})

test('whole addresses of forwarded servers go through ours', async () => {
  appConfig.forwarded = { 'https://erp.example/': appConfig.baseUrl }
  await request('customRequest', { a: 1 }, { url: 'https://erp.example/qr?key=2' })
  expect(received[0].url).toBe(`/erp/qr?key=2&${COMPANY}&a=1`)
})

test('a server gets the address of a file as it knows it', () => {
  appConfig.forwarded = { 'https://erp.example/there/': '/erp/' }
  expect(addressThere('/erp/uploadfile/1.jpg')).toBe('https://erp.example/there/uploadfile/1.jpg')
  appConfig.forwarded = {}
  expect(addressThere('/erp/uploadfile/1.jpg')).toBe('/erp/uploadfile/1.jpg')
})

test('the transport fields are not part of the data and survive a reactive proxy', async () => {
  answer.body = '{"returnCode":"0","_state":9}'
  const reply = await request('queryMenusTree')
  expect({ ...reply }).toEqual({ returnCode: '0' })
  expect(JSON.stringify(reply)).toBe('{"returnCode":"0"}')
  expect(() => Object.assign(reply, { _state: 0 })).toThrow()
  const shown = reactive({ reply }).reply
  expect([shown._state, shown._errMsg, shown._code, shown._header?.['x-served']]).toEqual([1, '', 200, 'yes'])
})

test('columns keep the order in which they were sent', async () => {
  answer.body = '{"beans":[{"部门":"\\"2024\\":","2025":1,"2024":"2025"},{"其他":1}]}'
  const reply = await request('report')
  expect(Object.keys(reply.beans![0])).toEqual(['2024', '2025', '部门'])
  expect(sentFields(reply)).toEqual(['部门', '2025', '2024'])
  answer.body = '{"beans":[{"部门":null,"工区":1}]}'
  expect(sentFields(await request('report'))).toEqual(['部门', '工区'])
  answer.body = '{"beans":[]}'
  expect(sentFields(await request('report'))).toEqual([])
})

test.each<[typeof answer, object, number, number]>([
  [{ body: '{"returnCode":0}' }, { returnCode: '0' }, 1, 200],
  [{ body: '5' }, { data: 5 }, 1, 200],
  [{ body: '好' }, { data: '好' }, 1, 200],
  [{ body: 'null' }, {}, 1, 200],
  [{ body: '[1]' }, [1], 1, 200],
  [{ body: '{"beans":[{"a":null,"b":[null]}],"bean":null}' }, { beans: [{ b: [null] }] }, 1, 200],
  [{ body: '[{"deptId":7,"LEAN_ID":8,"PAID":9,"id":0}]' }, [{ deptId: '7', LEAN_ID: '8', PAID: 9, id: 0 }], 1, 200],
  [
    { body: '{"empNo":100002,"telephone":13800000002,"infocode":10000,"no":1}' },
    { empNo: '100002', telephone: '13800000002', infocode: '10000', no: 1 },
    1,
    200,
  ],
  [
    { body: '{"addTime":1798883817000,"DAY":"2027-01-02T17:56:57.000+08:00","sum":1798883817000,"day":"2027-01-02"}' },
    { addTime: '2027-01-02 17:56:57', DAY: '2027-01-02 17:56:57', sum: 1798883817000, day: '2027-01-02' },
    1,
    200,
  ],
  [
    { body: '{"leasetermEnd":1798883817000,"DATE_START":"2027-01-02 17:56:57.0","billCount":1798883817000}' },
    { leasetermEnd: '2027-01-02 17:56:57', DATE_START: '2027-01-02 17:56:57', billCount: 1798883817000 },
    1,
    200,
  ],
  [{ body: '{"note":"2027-01-02T17:56起停机"}' }, { note: '2027-01-02T17:56起停机' }, 1, 200],
  [{ body: '{"object":{},"bean":"","beans":[1],"result":0}' }, { beans: [1], result: 0 }, 1, 200],
  [{ body: '{"returnCode":"0","object":{},"beans":[]}' }, { returnCode: '0', beans: [] }, 1, 200],
  [{ status: 201, body: '{"a":1}' }, { a: 1 }, 0, 201],
  [{ status: 500, body: '' }, {}, 0, 500],
])('%j arrives as %j', async (given, body, state, code) => {
  answer = given
  const reply = await request('queryMenusTree')
  expect(Array.isArray(reply) ? [...reply] : { ...reply }).toEqual(body)
  expect(reply).toMatchObject({ _state: state, _code: code, _errMsg: '' })
})

test('failures complete the call', async () => {
  const unknown = await request('noSuchCall' as any)
  expect([unknown._state, unknown._errMsg, '_code' in unknown, received.length]).toEqual([0, '接口不存在', false, 0])

  answer = { delay: 500 }
  const late = await request('queryMenusTree', {}, { timeout: 50, msg: true })
  expect([late._state, late._errMsg]).toEqual([0, '请求超时'])
  expect(toast.mock.calls).toEqual([['请求超时']])

  answer = { status: 503, body: '{"message":"down"}', headers: { 'x-unreachable': '1' } }
  const down = await request('queryMenusTree')
  expect([down._state, down._errMsg]).toEqual([0, 'down'])

  answer = { status: 414, body: '<html>Request-URI Too Large</html>' }
  const long = await request('queryMenusTree')
  expect([long._state, long._errMsg]).toEqual([0, '填写的内容太长，请缩短后再试'])

  appConfig.ehsBaseUrl = 'http://127.0.0.1:1/'
  const lost = await request('getComlist', {}, { userId: 1 })
  expect([lost._state, lost._errMsg, lost._header]).toEqual([0, '网络连接失败', undefined])
})
