import { createServer, request, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { startServer, type RunningServer } from './app'
import { accepted, isLogin, logIn } from './testing'

const received: string[] = []
let answer: (response: ServerResponse) => void
let server: RunningServer
let login: Awaited<ReturnType<typeof logIn>>

const behind = createServer((call: IncomingMessage, response) => {
  call.resume().on('end', () => {
    if (isLogin(call.url)) return response.end(accepted)
    received.push(`${call.method} ${call.url}`)
    answer(response)
  })
})

beforeAll(async () => {
  await new Promise<void>(done => behind.listen(0, '127.0.0.1', done))
  const address = `http://127.0.0.1:${(behind.address() as AddressInfo).port}`
  server = await startServer({ port: 0, upstreams: { erp: address, ehs1: address, ehs2: address, measure: address } })
  login = await logIn(server.url)
})
afterAll(async () => {
  await server.close()
  behind.close()
})
beforeEach(() => {
  received.length = 0
  answer = response => response.writeHead(200, { 'x-number': received.length }).end(`answer ${received.length}`)
})

const call = (key: string, method = 'POST', headers = {}) =>
  fetch(server.url + '/erp/x', {
    method,
    headers: { ...login, 'idempotency-key': key, 'content-type': 'text/plain', ...headers },
    body: method === 'POST' ? 'record' : undefined,
  })

test('a repeated call gets the answer to the first, with its headers', async () => {
  const first = call('a')
  const replies = await Promise.all([first, call('a'), first.then(() => call('a')), call('b')])
  expect(received).toHaveLength(2)
  const [one, two, three, other] = await Promise.all(replies.map(reply => reply.text()))
  expect([two, three]).toEqual([one, one])
  expect(other).not.toBe(one)
  expect(replies[2].headers.get('x-number')).toBe(replies[0].headers.get('x-number'))
  expect(replies[2].headers.get('content-security-policy')).toBe(replies[0].headers.get('content-security-policy'))
})

const ask = async (key: string, ago = 10) => {
  const reply = await fetch(`${server.url}/answers/${key}?ago=${ago}`, { headers: login })
  return reply.headers.get('call-outcome') === 'never'
    ? 'never came'
    : reply.status === 409
      ? 'nobody knows'
      : reply.text()
}

test('a phone without an answer learns what became of its call', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await new Promise(done => setTimeout(done, 50))
  await call('taken')
  expect(await ask('taken')).toBe('answer 1')
  expect(await ask('lost on the way')).toBe('never came')
  expect((await call('lost on the way')).status).toBe(410)
  expect(received).toHaveLength(1)
  answer = response => response.destroy()
  await call('broken')
  expect(await ask('broken')).toBe('nobody knows')
  expect(await ask('before our start', 3_600_000)).toBe('nobody knows')
  answer = response => response.writeHead(302, { location: '/erp/x' }).end()
  await call('sent on for ever').catch(() => undefined)
  expect(await ask('sent on for ever')).toBe('nobody knows')
  const headers = { ...login, 'idempotency-key': 'half', 'content-type': 'text/plain', 'content-length': 1000 }
  const sent = request(server.url + '/erp/x', { method: 'POST', headers })
  sent.on('error', () => undefined).write('rec')
  await new Promise(done => setTimeout(done, 50))
  expect(await ask('half', 40)).toBe('never came')
})

test('after ten minutes an answer is forgotten', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  for (const [minutes, count] of [
    [0, 1],
    [9, 1],
    [2, 2],
  ]) {
    vi.setSystemTime(Date.now() + minutes * 60_000)
    await (await call('old')).text()
    expect(received).toHaveLength(count)
  }
  vi.useRealTimers()
})

test.each(['GET', 'POST'])('the answer to a %s waits for a phone that was cut off', async method => {
  let take = () => {}
  answer = response => (take = () => response.end('taken'))
  const sent = request(server.url + '/erp/x', {
    method,
    headers: { ...login, 'idempotency-key': method, 'content-type': 'text/plain' },
  })
  sent.on('error', () => undefined).end(method === 'POST' ? 'record' : undefined)
  await expect.poll(() => received.length).toBe(1)
  sent.destroy()
  const again = call(method, method)
  await new Promise(done => setTimeout(done, 50))
  take()
  expect(await (await again).text()).toBe('taken')
  expect(received).toHaveLength(1)
})

test('a call of which only a part arrived is passed on when it comes again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const headers = { ...login, 'idempotency-key': 'part', 'content-type': 'text/plain', 'content-length': 1000 }
  const sent = request(server.url + '/erp/x', { method: 'POST', headers })
  sent.on('error', () => undefined).write('rec')
  await new Promise(done => setTimeout(done, 50))
  const again = call('part')
  await new Promise(done => setTimeout(done, 50))
  sent.destroy()
  expect(await (await again).text()).toBe('answer 1')
})

test.each<[string, number, number]>([
  ['a long answer', 200, 70_000],
  ['an error', 500, 10],
])('%s is not kept', async (_, status, length) => {
  answer = response => response.writeHead(status).end('x'.repeat(length))
  for (const count of [1, 2]) {
    expect((await (await call('kept' + status)).text()).length).toBe(length)
    expect(received).toHaveLength(count)
  }
})

test('nothing is kept of what is read without a login', async () => {
  const read = () =>
    fetch(server.url + '/erp/qozweb/privacypolicy/app.html', { headers: { 'idempotency-key': 'read' } })
  expect([await (await read()).text(), await (await read()).text()]).toEqual(['answer 1', 'answer 2'])
})

test('a server that breaks off within a short answer counts as lost, and tells so in plain words', async () => {
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  answer = response => {
    response.writeHead(200, { 'content-length': 100, 'content-type': 'application/json' }).write('{"returnCode":')
    setTimeout(() => response.destroy(), 20)
  }
  const reply = await call('cut')
  expect([reply.status, (await reply.json()).returnMessage]).toEqual([503, '服务器暂时连接不上，请稍后再试'])
  expect(told.mock.calls.map(([, line]) => line)).toContainEqual(expect.stringMatching(/^erp: .*broke off/))
  expect(await ask('cut')).toBe('nobody knows')
})

test('a restart waits for what is running', async () => {
  let take = () => {}
  answer = response => (take = () => response.end('taken'))
  const first = await startServer({
    port: 0,
    upstreams: { erp: `http://127.0.0.1:${(behind.address() as AddressInfo).port}` },
  })
  const sent = fetch(first.url + '/erp/x', {
    method: 'POST',
    headers: { ...(await logIn(first.url)), 'idempotency-key': 'late' },
    body: 'record',
  })
  await expect.poll(() => received.length).toBe(1)
  const ended = first.finish()
  await new Promise(done => setTimeout(done, 100))
  await expect(fetch(first.url)).rejects.toThrow()
  take()
  expect(await (await sent).text()).toBe('taken')
  await ended
})
