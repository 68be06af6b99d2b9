import { createServer, type IncomingMessage } from 'node:http'
import type { AddressInfo } from 'node:net'
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs'
import { request as send } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, expect, test, vi } from 'vitest'
import { makeDemo } from '../demo/index'
import { startServer, type RunningServer, type ServerOptions } from './app'
import { readSettings, serverSettings } from './settings'
import { accepted, isLogin, logIn } from './testing'

const log = vi.spyOn(console, 'error').mockImplementation(() => {})
const closers: (() => unknown)[] = []
afterEach(async () => {
  for (const close of closers.splice(0)) await close()
})

async function start(options: ServerOptions): Promise<RunningServer> {
  const server = await startServer({ port: 0, ...options })
  closers.push(() => server.close())
  return server
}

/** Calls a server as the app of somebody who has logged in. */
async function phoneAt(url: string) {
  const login = await logIn(url)
  return (path: string, { headers, ...options }: RequestInit = {}) =>
    fetch(url + path, { ...options, headers: { 'idempotency-key': crypto.randomUUID(), ...login, ...headers } })
}

/** A real server in small: tells what it received. */
async function upstream(answer: (request: IncomingMessage, body: string) => Record<string, string>) {
  const server = createServer((request, response) => {
    let body = ''
    request.on('data', data => (body += data))
    request.on('end', () => {
      if (isLogin(request.url)) return response.end(accepted)
      const { status = 200, ...headers } = answer(request, body)
      response.writeHead(headers.location ? 302 : Number(status), { 'content-type': 'text/html', ...headers })
      response.end(JSON.stringify({ url: request.url, host: request.headers.host, body }))
    })
  })
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  closers.push(() => server.close().closeAllConnections())
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`
}

function builtApp() {
  const dist = mkdtempSync(join(tmpdir(), 'qoz-dist-'))
  mkdirSync(join(dist, 'assets'))
  writeFileSync(join(dist, 'index.html'), '<head><!--settings--></head>')
  writeFileSync(join(dist, 'assets/app-1.js'), 'plain')
  writeFileSync(join(dist, 'assets/app-1.js.gz'), Buffer.from('H4sIAAAAAAAAAyvISczMAwBYPrkdBQAAAA==', 'base64'))
  return dist
}

test('forwards to the set address with path, query and body as they came', async () => {
  const address = await upstream(() => ({ 'set-cookie': 'JSESSIONID=1; Path=/qozweb; HttpOnly' }))
  const { url } = await start({ upstreams: { erp: address + '/base/', ehs1: address }, dist: builtApp() })
  const call = await phoneAt(url)

  const reply = await call('/erp/qozweb//notes/add?a=%E5%AE%89%26&b=http://elsewhere/', {
    method: 'POST',
    headers: { 'content-type': 'application/x-www-form-urlencoded' },
    body: 'x%5B0%5D=1',
  })
  expect(await reply.json()).toEqual({
    url: '/base/qozweb//notes/add?a=%E5%AE%89%26&b=http://elsewhere/',
    host: new URL(address).host,
    body: 'x%5B0%5D=1',
  })
  // Its cookies stay with it, and its pages get no rights over the app's storage.
  expect(reply.headers.get('set-cookie')).toBe('erp.JSESSIONID=1; HttpOnly; Path=/')
  expect(reply.headers.get('content-security-policy')).toMatch(/^sandbox /)

  const doubled = await call('/ehs1//app/ehs/ehsAppLiuyan/remove?id=1')
  expect(await doubled.json()).toMatchObject({ url: '//app/ehs/ehsAppLiuyan/remove?id=1' })
})

test('long texts of a server that sends them as they are arrive compressed, and whole', async () => {
  const { url } = await start({ upstreams: { erp: await upstream(() => ({})) }, dist: builtApp() })
  const call = await phoneAt(url)
  // Short ones pass in one piece, long ones as they come.
  for (const [length, encoding] of [
    [20, null],
    [5_000, 'gzip'],
    [500_000, 'gzip'],
  ] as const) {
    const reply = await call('/erp/x', { method: 'POST', body: 'x'.repeat(length) })
    expect(reply.headers.get('content-encoding')).toBe(encoding)
    expect((await reply.json()).body).toHaveLength(length)
  }
})

test('only the paths of other servers take what they send and large bodies', async () => {
  const asked: string[] = []
  const address = await upstream(request => (asked.push(request.url!), {}))
  const { url } = await start({ upstreams: { erp: address }, dist: builtApp() })
  const call = await phoneAt(url)
  // The router reads this as "/erp/", and the page would come without its sandbox.
  expect((await call('/%65rp/page.html')).status).toBe(404)
  expect(asked).toEqual([])

  const large = { method: 'POST', headers: { 'content-type': 'application/json' }, body: `"${'x'.repeat(2_000_000)}"` }
  expect((await call('/nowhere', large)).status).toBe(413)
  expect((await call('/erp/x', large)).status).toBe(200)
})

test('calls to whole addresses go through us to the servers of the settings', async () => {
  const [erp, hr] = [await upstream(() => ({})), await upstream(() => ({}))]
  const { url } = await start({ upstreams: { erp }, others: [hr + '/hr'], dist: builtApp() })
  const page = await (await fetch(url)).text()
  const { forwarded } = JSON.parse(/id="settings">(.*?)<\/script>/.exec(page)![1])
  expect(forwarded).toEqual({ [erp + '/']: '/erp/', [hr + '/hr/']: '/others/0/' })
  const reply = await (await phoneAt(url))('/others/0/x?a=1')
  expect(await reply.json()).toMatchObject({ url: '/hr/x?a=1', host: new URL(hr).host })
  expect(reply.headers.get('content-security-policy')).toMatch(/^sandbox /)
})

test('a server in trouble gets each call once, and calls that hang hold up no others', async () => {
  const calls: string[] = []
  const server = createServer(({ url }, response) => {
    if (isLogin(url)) return response.end(accepted)
    calls.push(url!)
    if (url === '/busy') response.writeHead(503).end()
  })
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  closers.push(() => server.close().closeAllConnections())
  const { port } = server.address() as AddressInfo
  const { url } = await start({ upstreams: { erp: `http://127.0.0.1:${port}` }, dist: builtApp() })

  const call = await phoneAt(url)
  expect((await call('/erp/busy')).status).toBe(503)
  expect(calls).toEqual(['/busy'])

  const hanging = 150
  for (let count = 0; count < hanging; count++) call('/erp/slow').catch(() => undefined)
  await expect.poll(() => calls.length, { timeout: 15_000 }).toBe(1 + hanging)
}, 20_000)

test.each([
  ['nothing stands in front', false, '127.0.0.1'],
  ['an https server stands in front', true, '10.0.0.7'],
])('other servers see the address of the phone, none that it made up: %s', async (_, behindHttps, phone) => {
  let seen: IncomingMessage['headers'] = {}
  const erp = await upstream(request => ((seen = request.headers), {}))
  const { url } = await start({ upstreams: { erp }, behindHttps, dist: builtApp() })
  const forged = ['forwarded', 'x-client-ip', 'proxy-client-ip', 'x-real-ip', 'x-forwarded-host', 'true-client-ip']
  const headers = Object.fromEntries(forged.map(name => [name, '6.6.6.6']))
  const sent = { headers: { ...headers, 'x-forwarded-for': '6.6.6.6, 10.0.0.7', 'x-own': 'kept' } }
  await (
    await phoneAt(url)
  )('/erp/x', sent)
  expect(seen).toMatchObject({ 'x-forwarded-for': phone, 'x-real-ip': phone, 'x-own': 'kept' })
  expect(JSON.stringify(seen)).not.toContain('6.6.6.6')
  // The phone can ask for it itself.
  expect(await (await fetch(url + '/phone-address', sent)).text()).toBe(phone)
})

test('redirects between the servers of the settings lead back through us', async () => {
  let location = ''
  const [erp, hr] = [await upstream(() => ({ location })), await upstream(() => ({}))]
  const { url } = await start({ upstreams: { erp: erp + '/base' }, others: [hr + '/hr/'], dist: builtApp() })
  const call = await phoneAt(url)
  for (const [sent, led] of [
    ['/base/home?a=1#top', '/erp/home?a=1#top'],
    ['next', '/erp/qozweb/next'],
    [erp + '/base/home', '/erp/home'],
    [hr + '/hr/x', '/others/0/x'],
    ['https://elsewhere.example/base/', 'https://elsewhere.example/base/'],
  ]) {
    location = sent
    const reply = await call('/erp/qozweb/old', { redirect: 'manual' })
    expect(reply.headers.get('location')).toBe(led)
  }
})

test('when a server cannot be reached, the user reads a sentence and the log names the cause', async () => {
  const erp = await upstream(() => ({}))
  const { url } = await start({ upstreams: { erp }, dist: builtApp() })
  const call = await phoneAt(url)
  await closers[0]()
  const words = '服务器暂时连接不上，请稍后再试'
  log.mockClear()
  await call('/erp/x?password=secret')
  const reply = await call('/erp/x')
  expect(reply.status).toBe(503)
  expect(await reply.json()).toEqual({ returnMessage: words, msg: words, message: words })
  const page = await call('/train/x', { headers: { accept: 'text/html' } })
  expect(page.headers.get('content-type')).toContain('text/html')
  expect(await page.text()).toContain(words)
  expect(await (await call('/crm/api/x')).text()).toBe(words)
  // A form, of any size.
  const body = new URLSearchParams({ photo: 'x'.repeat(2_000_000) })
  expect((await call('/ehs1/x', { method: 'POST', body })).status).toBe(503)
  expect(log.mock.calls).toEqual(
    [
      expect.stringMatching(/^erp: http:\/\/127\.0\.0\.1:\d+: .*ECONNREFUSED/),
      'train: TRAIN_URL is not set',
      'crm: CRM_URL is not set',
      'ehs1: EHS_URL is not set',
    ].map(line => [expect.stringMatching(/^2\d{3}-\d\d-\d\d \d\d:\d\d:\d\d$/), line]),
  )
})

test('a server that closes its connection after each answer loses no call', async () => {
  const behind = createServer((request, response) => {
    response.on('finish', () => setImmediate(() => request.socket.destroy()))
    request.resume().on('end', () => response.end(isLogin(request.url) ? accepted : 'taken'))
  })
  await new Promise<void>(done => behind.listen(0, '127.0.0.1', done))
  closers.push(() => behind.close())
  const { url } = await start({ upstreams: { erp: `http://127.0.0.1:${(behind.address() as AddressInfo).port}` } })
  const call = await phoneAt(url)
  for (let round = 0; round < 20; round++) {
    const replies = await Promise.all(Array.from({ length: 20 }, () => call('/erp/x', { method: 'POST', body: 'x' })))
    expect(replies.map(({ status }) => status)).toEqual(replies.map(() => 200))
  }
})

test('a client cannot name where a call is forwarded to', async () => {
  const asked: string[] = []
  const address = await upstream(request => (asked.push(request.url!), {}))
  const other = await upstream(() => (asked.push('elsewhere'), {}))
  const { url } = await start({ upstreams: { erp: address }, dist: builtApp() })
  const { hostname, port } = new URL(url)
  const login = { ...(await logIn(url)), 'idempotency-key': 'x' }
  for (const path of [other + '/erp/x', '/erp//' + new URL(other).host + '/x', '/erp/@' + new URL(other).host + '/x'])
    await new Promise<void>(done => {
      const request = send({ hostname, port, path, headers: { ...login, host: new URL(other).host } }, response => {
        response.resume().on('end', done)
      })
      request.on('error', () => done()).end()
    })
  expect(asked).not.toContain('elsewhere')
})

test('serves the built app: settings in the page, compressed and lasting assets', async () => {
  const settings = { reportAccount: '</script><script>alert(1)</script>' }
  const { url, outside } = await start({ demo: makeDemo(), settings, dist: builtApp() })

  const page = await fetch(url + '/')
  const html = await page.text()
  expect(html).not.toContain('<script>alert')
  expect(html).not.toContain(serverSettings.crmAppWord)
  const record = JSON.parse(/id="settings">(.*)<\/script>/.exec(html)![1])
  expect(record).toMatchObject({ ...settings, baseUrl: '/erp/qozweb/', reportServerRoot: outside })
  expect(page.headers.get('cache-control')).toBe('no-cache')
  expect(page.headers.get('content-security-policy')).toContain("script-src 'self' 'wasm-unsafe-eval'")

  const script = await fetch(url + '/assets/app-1.js', { headers: { 'accept-encoding': 'gzip' } })
  expect(script.headers.get('content-encoding')).toBe('gzip')
  expect(script.headers.get('cache-control')).toContain('immutable')
  expect((await fetch(url + '/assets/missing.js')).status).toBe(404)

  // Pages of outside systems stand on the second port only.
  expect(await (await fetch(outside + '/kh/index.html?userId=1')).text()).toContain('考核')
  expect((await fetch(url + '/kh/index.html')).status).toBe(404)
  expect((await fetch(url + '/outside/kh/index.html')).status).toBe(404)
})

test('settings come from the environment', () => {
  const env = {
    APP_SMS_SUFFIX: 'abcd',
    APP_EHS_BASE_URL_UX: '/x-ux/',
    APP_TEST_VERSION_CODE: '5',
    ERP_URL: 'https://erp/',
    OTHER_URLS: 'https://hr/ http://oa/',
    BEHIND_HTTPS: '1',
  }
  expect(readSettings(env)).toEqual({
    settings: { smsSuffix: 'abcd', ehsBaseUrl_ux: '/x-ux/', testVersionCode: 5 },
    upstreams: { erp: 'https://erp/' },
    others: ['https://hr/', 'http://oa/'],
    behindHttps: true,
  })
  expect(() => readSettings({ ERP_URL: 'file:///etc' })).toThrow('ERP_URL')
})

test('the log names once what is missing behind, and nothing that belongs to somebody', async () => {
  const erp = await upstream(() => ({ status: '404' }))
  const { url } = await start({ upstreams: { erp: erp + '/qozweb/' }, dist: builtApp() })
  const call = await phoneAt(url)
  log.mockClear()
  for (const path of ['a;jsessionid=9?id=1', 'b']) await call('/erp/missing/' + path)
  for (let folder = 0; folder < 200; folder++)
    await call(`/erp/photos/${folder}/1.jpg`, { headers: { 'idempotency-key': '' } })
  expect(log.mock.calls[0][1]).toBe(`erp: 404 from ${erp}/qozweb/missing/a`)
  expect(log.mock.calls[1][1]).toMatch(/^\/erp\/photos\/0\/: files refused/)
  expect(log.mock.calls.length).toBeLessThanOrEqual(100)
})
