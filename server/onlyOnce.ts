// The app's calls carry a key. Browsers send a call again when its line breaks, and so do people; the repeat brings the
// same key, waits for the answer to the first and gets it. So the server behind us receives a call once.
import { posix } from 'node:path'
import { Readable } from 'node:stream'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import type { AppSettings } from '../src/common/settings'
import { endpointTemplates } from '../src/http/urls'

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
  const ends = new WeakMap<FastifyRequest, (answer?: Answer) => void>()

  function forget(call: string) {
    size -= kept.get(call)?.size ?? 0
    kept.delete(call)
    answers.delete(call)
  }

  function forgetOld() {
    for (const [call, { until }] of kept) {
      if (until > Date.now() && size <= MOST) return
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

  async function receive(request: FastifyRequest, reply: FastifyReply) {
    const key = keyOf(request)
    if (!key) {
      // A picture in a text would otherwise do something in the name of whoever reads it.
      if (isEndpoint(request.url)) return reply.code(403).send('Only the app calls this address')
      return
    }
    forgetOld()
    const call = `${key} ${request.method} ${request.url}`
    for (let first; (first = answers.get(call));) {
      const answer = await first
      if (answer) return reply.code(answer.status).headers(answer.headers).send(answer.body)
    }
    const answer = new Promise<Answer | undefined>(done =>
      ends.set(request, answer => {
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
