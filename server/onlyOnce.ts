// The app's calls carry a key. Browsers send a call again when its line breaks, and so do people; the repeat brings the
// same key, waits for the answer to the first and gets it. So the server behind us receives a call once.
import { posix } from 'node:path'
import { Readable } from 'node:stream'
import { setTimeout } from 'node:timers/promises'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import type { AppSettings } from '../src/common/settings'
import { endpointTemplates } from '../src/http/urls'

/** So long a repeat waits for a server that doesn't answer the first call. */
const PATIENCE = 30_000
const sentence = '结果不明，请先查看列表'
const words = Buffer.from(JSON.stringify({ returnMessage: sentence, msg: sentence, message: sentence }))
/** Of a call that may have been taken or not. */
const UNKNOWN: Answer = { status: 409, headers: { 'content-type': 'application/json; charset=utf-8' }, body: words }
/** Of one that never came, and isn't taken any more. */
const NEVER: Answer = { status: 410, headers: { 'never-came': '1' }, body: Buffer.alloc(0) }
const LONGEST = 64 * 1024
const KEPT_FOR = 10 * 60_000
/** Of all kept answers together; the oldest go first. */
const MOST = 256 * 1024 * 1024

interface Answer {
  status: number
  headers: Record<string, any>
  body: Buffer
}

export function onlyOnce(app: FastifyInstance, settings: AppSettings) {
  const isEndpoint = endpointTest(settings)
  /** The answers that are awaited or kept; undefined becomes one that a repeat can't get. */
  const answers = new Map<string, Promise<Answer | undefined>>()
  const kept = new Map<string, { size: number; until: number }>()
  let size = 0
  /** Of calls since then nothing was forgotten. */
  let knowsSince = Date.now()
  /** Calls that were passed on, and ended without an answer that says whether they were taken. */
  const unsure = new Map<string, number>()
  const arriving = new Map<string, FastifyRequest>()
  const ends = new WeakMap<FastifyRequest, (answer?: Answer) => void>()

  function forget(call: string) {
    size -= kept.get(call)?.size ?? 0
    kept.delete(call)
    answers.delete(call)
  }

  function forgetOld() {
    for (const [call, since] of unsure) {
      if (Date.now() - since < KEPT_FOR) break
      unsure.delete(call)
      knowsSince = Math.max(knowsSince, since)
    }
    for (const [call, { until }] of kept) {
      if (until > Date.now() && size <= MOST) return
      knowsSince = Math.max(knowsSince, until - KEPT_FOR)
      forget(call)
    }
  }

  function keep(call: string, { body }: Answer) {
    kept.set(call, { size: body.length, until: Date.now() + KEPT_FOR })
    size += body.length
  }

  function end(request: FastifyRequest, answer?: Answer) {
    ends.get(request)?.(answer)
    ends.delete(request)
  }

  const send = (reply: FastifyReply, { status, headers, body }: Answer) =>
    reply.code(status).headers(headers).send(body)

  /** The answer to a call that came before, if there is one. */
  async function answerTo(call: string) {
    for (let first; (first = answers.get(call));) {
      // What is still on its way on another line won't get here any more.
      const before = arriving.get(call)
      if (before && !before.raw.complete) before.raw.destroy()
      const answer = await Promise.race([first, setTimeout(PATIENCE, UNKNOWN, { ref: false })])
      if (answer) return answer
    }
  }

  /** What became of a call that the phone got no answer to. */
  app.get<{ Params: { key: string }; Querystring: { ago: string } }>(
    '/answers/:key',
    async ({ params, query }, reply) => {
      forgetOld()
      const known = await answerTo(params.key)
      if (known) return send(reply, known)
      if (unsure.has(params.key) || !(Date.now() - Number(query.ago) > knowsSince)) return send(reply, UNKNOWN)
      answers.set(params.key, Promise.resolve(NEVER))
      keep(params.key, NEVER)
      return send(reply, NEVER)
    },
  )

  async function receive(request: FastifyRequest, reply: FastifyReply) {
    const key = keyOf(request)
    if (!key) {
      // A picture in a text would otherwise do something in the name of whoever reads it.
      if (isEndpoint(request.url)) return reply.code(403).send('Only the app calls this address')
      return
    }
    forgetOld()
    const call = String(key)
    const known = await answerTo(call)
    if (known) return send(reply, known)
    arriving.set(call, request)
    const answer = new Promise<Answer | undefined>(done =>
      ends.set(request, answer => {
        arriving.delete(call)
        if (answer) keep(call, answer)
        else forget(call)
        done(answer)
      }),
    )
    answers.set(call, answer)
    // To a call that broke off on its way no answer will come.
    reply.raw.once('close', () => (request.raw.complete && !request.raw.aborted) || end(request))
    // Left unread, it would count as broken off when the phone goes, though it had arrived.
    if (request.method === 'GET') request.raw.resume()
  }

  async function answered(request: FastifyRequest, reply: FastifyReply, payload: unknown) {
    if (!ends.has(request)) return payload
    // A server that fails has taken nothing; one in between, or a line that broke, says nothing about it.
    if (reply.statusCode > 500 && request.raw.complete && !reply.hasHeader('never-reached'))
      unsure.set(String(keyOf(request)), Date.now())
    try {
      const body = reply.statusCode < 400 ? await wholeOrStream(payload) : payload
      if (Buffer.isBuffer(body) && body.length <= LONGEST)
        end(request, { status: reply.statusCode, headers: reply.getHeaders(), body })
      return body
    } finally {
      end(request)
    }
  }

  app.addHook('onRequest', receive)
  app.addHook('onSend', answered)
}

/** Only our own page may vouch for a call: one of another server's pages could make up a key. */
const keyOf = ({ headers }: FastifyRequest) =>
  [undefined, 'same-origin'].includes(headers['sec-fetch-site'] as string) && headers['idempotency-key']

/** A short answer as a whole, a long one as a stream. */
async function wholeOrStream(payload: unknown) {
  if (!(payload instanceof Readable)) return Buffer.from((payload ?? '') as string)
  const start: Buffer[] = []
  let length = 0
  const rest = payload.iterator({ destroyOnReturn: false })
  for await (const bytes of rest) {
    start.push(bytes)
    length += bytes.length
    if (length > LONGEST) return Readable.from(joined(start, payload), { objectMode: false })
  }
  return Buffer.concat(start)
}

async function* joined(start: Buffer[], rest: Readable) {
  yield* start
  yield* rest
}

/** Tells whether an address is one of the app's endpoints, however it is spelled. */
function endpointTest(settings: AppSettings) {
  const exact = new Set<string>()
  // This one asks for no login either.
  const starts = [plain(settings.priceMeasureRoot) + '/']
  for (const { root, url } of endpointTemplates()) {
    // The first server's own calls can be sent to the second as well.
    const roots = root.startsWith('ehsBaseUrl')
      ? [settings.ehsBaseUrl_qoz, settings.ehsBaseUrl_ux]
      : [settings[root as Exclude<typeof root, 'ehsBaseUrl'>]]
    const [fixed, piece] = url.split('/{')
    for (const path of roots.map(root => plain(root + fixed))) {
      exact.add(path)
      if (piece) starts.push(path + '/')
    }
  }
  return (url: string) => {
    const path = plain(url)
    return exact.has(path) || starts.some(start => path.startsWith(start))
  }
}

/** A path without what servers overlook: codes, parameters, doubled slashes, upper case, an ending like ".json". */
const plain = (url: string) =>
  posix
    .normalize(
      url
        .split('?')[0]
        .replace(/%([\da-f]{2})/gi, (_, code) => String.fromCharCode(parseInt(code, 16)))
        .replace(/\\/g, '/')
        .replace(/;[^/]*/g, ''),
    )
    .replace(/\/$/, '')
    .replace(/\.[^/.]*$/, '')
    .toLowerCase()
