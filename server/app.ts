import { readFile } from 'node:fs/promises'
import type { AddressInfo } from 'node:net'
import { join, resolve } from 'node:path'
import { pipeline, Readable } from 'node:stream'
import { setTimeout } from 'node:timers/promises'
import { promisify } from 'node:util'
import { brotliCompressSync, constants, createGzip, gzipSync } from 'node:zlib'
import fastifyStatic from '@fastify/static'
import Fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify'
import { outsideRoot, type Demo, type Outgoing } from '../demo/kit'
import type { AppSettings } from '../src/common/settings'
import { apology, forward, NEVER_REACHED, phoneOf } from './forward'
import { mounts, type ServerName } from './mounts'
import { onlyOnce, PATIENCE } from './onlyOnce'
import { hiddenSettings, serverSettings, type ServerSettings } from './settings'
import { signedIn } from './signedIn'

export interface ServerOptions {
  port?: number
  host?: string
  settings?: Partial<ServerSettings>
  /** Answers in place of the real servers. */
  demo?: Demo
  /** Addresses of the real servers. */
  upstreams?: Partial<Record<ServerName, string>>
  /** Further servers that calls to whole addresses may go to. */
  others?: string[]
  /** An https server stands in front and names the phone's address. */
  behindHttps?: boolean
  dist?: string
  /** Serves the page and its modules from the sources instead of from `dist`. */
  dev?: boolean
}

export interface RunningServer {
  url: string
  outside: string
  demo?: Demo
  close(): Promise<void>
  /** Takes nothing new, and closes when all that runs is answered; after half a minute it cuts the rest. */
  finish(): Promise<void>
}

// Pictures and embedded pages come from anywhere; scripts only from us. The code scanner is WebAssembly.
const pagePolicy = [
  "default-src 'self'",
  "script-src 'self' 'wasm-unsafe-eval'",
  "style-src 'self' 'unsafe-inline'",
  'img-src data: blob: http: https:',
  "media-src 'self' data: blob: http: https:",
  "font-src 'self' data:",
  "connect-src 'self' data: blob:",
  "worker-src 'self' blob:",
  'frame-src blob: http: https:',
  "object-src 'none'",
  "base-uri 'none'",
  "form-action 'self'",
  // A page that leads back here must not run the app inside the app.
  "frame-ancestors 'none'",
].join('; ')

// What other servers send must not run with the app's rights, though it comes through our address.
const foreignPolicy = 'sandbox allow-scripts allow-forms allow-popups allow-downloads'

const largestBody = 200 * 1024 * 1024
const SILENCE = 60_000

export async function startServer(options: ServerOptions = {}): Promise<RunningServer> {
  const { port = 8080, host = '127.0.0.1', demo, upstreams = {}, others = [], behindHttps, dev } = options
  const dist = resolve(options.dist ?? 'dist')
  const settings = { ...serverSettings, ...options.settings }

  const outside = demo && (await listen(outsidePages(demo), host, demo.outsidePort))
  if (demo && outside) demo.outsidePort = Number(new URL(outside.url).port)

  // Only the last address is the front server's word; a phone may have sent others itself.
  const app = Fastify({ forceCloseConnections: true, trustProxy: behindHttps && ((_, hop) => hop === 0) })
  // A call of which nothing more comes; a server that takes long to answer is something else.
  app.addHook('onRequest', async ({ raw }, reply) => {
    raw.setTimeout(SILENCE, () => raw.destroy())
    reply.raw.on('timeout', () => {})
  })
  app.addHook('onSend', async (_, reply) => {
    reply.header('x-content-type-options', 'nosniff')
    reply.header('referrer-policy', 'same-origin')
  })

  /** The other servers by their addresses, and the paths on ours that lead to them. */
  const forwarded = Object.fromEntries([
    ...Object.entries(upstreams).map(([name, address]) => [withSlash(address), mounts[name as ServerName].path]),
    ...others.map((address, index) => [withSlash(address), `/others/${index}/`]),
  ])
  const { callerOf, guard } = signedIn(app, {
    settings,
    paths: [...Object.values(mounts).map(({ path }) => path), ...others.map((_, index) => `/others/${index}/`)],
    forwarded,
    open: demo?.openPages,
    filePlaces: demo?.filePlaces,
    https: behindHttps,
  })
  const isCalled = onlyOnce(app, callerOf)
  const mount = (path: string, answerWith: (scope: FastifyInstance) => Promise<void>) =>
    app.register(async scope => {
      sandbox(scope, path)
      guard(scope, path)
      scope.addHook('onSend', async (request, reply, payload) => compressed(request, reply, payload))
      await answerWith(scope)
    })
  const mountForward = (path: string, address: string) =>
    mount(path, scope => forward(scope, path, withSlash(address), forwarded, largestBody))

  for (const [name, { path, setting }] of Object.entries(mounts)) {
    const upstream = upstreams[name as ServerName]
    if (demo) await mount(path, scope => mountDemo(scope, path, demo))
    else if (upstream) await mountForward(path, upstream)
    else
      await app.register(async scope => {
        scope.removeAllContentTypeParsers()
        scope.addContentTypeParser('*', (_, body, done) => done(null, void body.resume()))
        scope.all(path + '*', { bodyLimit: largestBody }, async (request, reply) =>
          apology(request, reply, `${setting} is not set`),
        )
      })
  }
  // A look-up service behind us would see our address, not the phone's.
  app.get('/phone-address', async request => phoneOf(request))
  for (const [index, address] of others.entries()) await mountForward(`/others/${index}/`, address)

  /** Pages of outside systems stand under the name by which the phone reached us. */
  function settingsFor(request: FastifyRequest): Partial<AppSettings> {
    const root = demo && outsideRoot(request.headers.host, demo.outsidePort)
    const pages = root && {
      companySiteRoot: root,
      reportServerRoot: root,
      lowCodePageRoot: root,
      crmAssessPageUrl: `${root}/kh/index.html`,
      hrTrainingSite: root,
      holidayApproverEmpNo: demo.people[0].employeeNo,
    }
    const shown: Partial<ServerSettings> = { ...settings, ...pages, ...options.settings, forwarded }
    for (const name of Object.keys(hiddenSettings)) delete shown[name as keyof typeof hiddenSettings]
    return shown
  }

  const sendPage = (request: FastifyRequest, reply: FastifyReply, html: string, policy = pagePolicy) => {
    const record = JSON.stringify(settingsFor(request)).replace(/</g, '\\u003c')
    const page = html.replace(
      '<!--settings-->',
      () => `<script type="application/json" id="settings">${record}</script>`,
    )
    const accepted = String(request.headers['accept-encoding'] ?? '')
    reply.type('text/html; charset=utf-8').header('cache-control', 'no-cache').header('vary', 'accept-encoding')
    reply.header('content-security-policy', policy)
    if (/\bbr\b/.test(accepted))
      return reply
        .header('content-encoding', 'br')
        .send(brotliCompressSync(page, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }))
    if (/\bgzip\b/.test(accepted)) return reply.header('content-encoding', 'gzip').send(gzipSync(page))
    return reply.send(page)
  }

  if (dev) await serveSources(app, sendPage)
  else {
    await app.register(fastifyStatic, {
      root: dist,
      index: false,
      preCompressed: true,
      cacheControl: false,
      setHeaders: (reply, path) => {
        const hashed = /[\\/]assets[\\/]/.test(path)
        reply.header('cache-control', hashed ? 'public, max-age=31536000, immutable' : 'no-cache')
      },
    })
    const index = (request: FastifyRequest, reply: FastifyReply) =>
      readFile(join(dist, 'index.html'), 'utf8').then(html => sendPage(request, reply, html))
    app.get('/', index)
    app.get('/index.html', index)
  }

  const running = await listen(app, host, port)
  const close = async () => {
    await Promise.all([running.close(), outside?.close()])
  }
  return {
    url: running.url,
    outside: outside?.url ?? '',
    demo,
    close,
    async finish() {
      const end = Date.now() + PATIENCE
      const connections = promisify(app.server.getConnections.bind(app.server))
      app.server.close()
      while (Date.now() < end && (isCalled() || (await connections()))) {
        app.server.closeIdleConnections()
        await setTimeout(50)
      }
      await close()
    },
  }
}

const withSlash = (address: string) => address.replace(/\/*$/, '/')

async function listen(app: FastifyInstance, host: string, port: number) {
  await app.listen({ host, port })
  const { port: taken } = app.server.address() as AddressInfo
  const name = host === '0.0.0.0' || host === '::' ? '127.0.0.1' : host
  return { url: `http://${name}:${taken}`, close: () => app.close() }
}

/** Whatever another server answers is sandboxed. */
function sandbox(scope: FastifyInstance, path: string) {
  // The router decodes: to it "/%65rp/" is the same path, to the forwarding it is not.
  scope.addHook('onRequest', async (request, reply) => {
    if (!request.url.startsWith(path)) return reply.code(404).send()
    // The app's pages run scripts of this address: an uploaded file must not be one of them.
    const { 'sec-fetch-site': from, 'sec-fetch-dest': use } = request.headers
    if (from === 'same-origin' && /script|work/.test(String(use))) return reply.code(403).send()
  })
  scope.addHook('onSend', async (_, reply) => {
    const own = reply.getHeader('content-security-policy')
    reply.header('content-security-policy', own ? `${own}, ${foreignPolicy}` : foreignPolicy)
  })
}

/** Long texts of servers that send them as they are; a phone waits ten times as long for those. */
function compressed({ method, headers }: FastifyRequest, reply: FastifyReply, payload: unknown) {
  const isText = /^text\/(?!event-stream)|json|xml/.test(String(reply.getHeader('content-type')))
  const taken = /\bgzip\b/.test(String(headers['accept-encoding']))
  if (!isText || !taken || method === 'HEAD' || reply.statusCode !== 200 || reply.hasHeader('content-encoding'))
    return payload
  const text = payload instanceof Readable ? payload : Buffer.from((payload ?? '') as string)
  if (Buffer.isBuffer(text) && text.length < 1024) return payload
  reply.removeHeader('content-length').header('content-encoding', 'gzip').header('vary', 'accept-encoding')
  // What breaks off on its way here breaks off for the phone as well.
  return Buffer.isBuffer(text) ? gzipSync(text) : pipeline(text, createGzip(), () => {})
}

/** Takes every body as it came, so that the demo can check and keep it. */
function takeBodies(scope: FastifyInstance) {
  scope.removeAllContentTypeParsers()
  scope.addContentTypeParser('*', { parseAs: 'buffer' }, (_, body, done) => done(null, body))
}

async function mountDemo(scope: FastifyInstance, path: string, demo: Demo) {
  takeBodies(scope)
  scope.addHook('onSend', async (_, reply, payload) => (losing.has(reply) ? Readable.from(brokenOff()) : payload))
  scope.all(path + '*', { bodyLimit: largestBody }, async (request, reply) =>
    send(reply, await demo.answer(incoming(request))),
  )
}

const losing = new WeakSet<FastifyReply>()

/** An answer of which the phone gets no more than the start; without that, browsers would call again by themselves. */
async function* brokenOff() {
  yield ' '
  await setTimeout(50)
  throw new Error('The answer is lost')
}

const incoming = (request: FastifyRequest, prefix = '') => ({
  method: request.method,
  url: prefix + (request.raw.url ?? '/'),
  headers: request.headers,
  body: request.body as Uint8Array | undefined,
})

function send(reply: FastifyReply, answer: Outgoing) {
  if (answer.drop) {
    reply.raw.destroy()
    return reply.code(502).header('x-unreachable', NEVER_REACHED).send()
  }
  if (answer.lose) losing.add(reply)
  return reply
    .code(answer.status)
    .headers(answer.headers ?? {})
    .type(answer.type)
    .send(typeof answer.body === 'string' ? answer.body : Buffer.from(answer.body))
}

/** The pages of outside systems, on an origin of their own: they could read the app's storage from ours. */
function outsidePages(demo: Demo) {
  const app = Fastify({ bodyLimit: largestBody, forceCloseConnections: true })
  takeBodies(app)
  app.all('/*', async (request, reply) => send(reply, await demo.answer(incoming(request, '/outside'))))
  return app
}

async function serveSources(
  app: FastifyInstance,
  sendPage: (request: FastifyRequest, reply: FastifyReply, html: string, policy?: string) => unknown,
) {
  const { createServer } = await import('vite')
  const vite = await createServer({ server: { middlewareMode: true, hmr: { server: app.server } }, appType: 'custom' })
  // An open page keeps a line to it, which would hold the server.
  app.addHook('preClose', () => vite.close())
  app.get('/', async (request, reply) => {
    const html = await vite.transformIndexHtml('/', await readFile('index.html', 'utf8'))
    return sendPage(request, reply, html, pagePolicy.replace("script-src 'self'", "script-src 'self' 'unsafe-inline'"))
  })
  app.setNotFoundHandler((request, reply) => {
    reply.hijack()
    vite.middlewares(request.raw, reply.raw, () => {
      reply.raw.statusCode = 404
      reply.raw.end('Not found')
    })
  })
}
