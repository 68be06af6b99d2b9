// The app's calls carry a key. Browsers send a call again when its line breaks, and so do people; the repeat brings the
// same key, waits for the answer to the first and gets it. So the server behind us receives a call once.
import { Readable } from 'node:stream'
import { setTimeout } from 'node:timers/promises'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { apology, NEVER_REACHED } from './forward'
import { keyOf } from './signedIn'

/** So long a repeat waits for a server that doesn't answer the first call, and a restart for all that runs. */
export const PATIENCE = 30_000
/** Of a longer answer nothing is kept. */
const LONGEST = 64 * 1024
const KEPT_FOR = 10 * 60_000
/** Of all that is kept together; the oldest goes first. */
const MOST = 256 * 1024 * 1024
/** What a kept call takes beside its texts. */
const FRAME = 1024

interface Answer {
  status: number
  headers: Record<string, any>
  body: Buffer
}
/** The phone reads this header only. */
const said = (outcome: string, status: number): Answer => ({
  status,
  headers: { 'call-outcome': outcome },
  body: Buffer.alloc(0),
})
const UNKNOWN = said('unknown', 409)
const NEVER = said('never', 410)

interface Running {
  request: FastifyRequest
  ended: Promise<void>
  end: (answer?: Answer | 'unsure') => void
}
interface Kept {
  /** None when it can't be repeated, or nobody knows whether the call was taken. */
  answer?: Answer
  size: number
  until: number
}

/**
 * Gives a function that says whether calls are still running. What was answered to somebody is for nobody else: `callerOf`
 * tells who calls.
 */
export function onlyOnce(app: FastifyInstance, callerOf: (request: FastifyRequest) => string) {
  function callOf(request: FastifyRequest, key = keyOf(request)) {
    const caller = callerOf(request)
    // Kept for everybody, pages and program files would soon take the place of what matters.
    return key && (caller || request.method !== 'GET') ? `${caller} ${key}` : ''
  }
  const running = new Map<string, Running>()
  /** The oldest first. */
  const kept = new Map<string, Kept>()
  let size = 0
  /** Of calls since then nothing was forgotten. */
  let knowsSince = Date.now()

  function forgetOld() {
    for (const [key, one] of kept) {
      if (one.until > Date.now() && size <= MOST) return
      knowsSince = Math.max(knowsSince, one.until - KEPT_FOR)
      forget(key)
    }
  }
  function forget(key: string) {
    size -= kept.get(key)?.size ?? 0
    kept.delete(key)
  }
  function keep(key: string, answer?: Answer) {
    forget(key)
    const texts = answer ? answer.body.length + 2 * JSON.stringify(answer.headers).length : 0
    const one = { answer, size: FRAME + 2 * key.length + texts, until: Date.now() + KEPT_FOR }
    kept.set(key, one)
    size += one.size
    forgetOld()
  }

  const send = (reply: FastifyReply, { status, headers, body }: Answer) =>
    reply.code(status).headers(headers).send(body)

  /** What is known of a call that came before. */
  async function answerTo(key: string): Promise<Answer | undefined> {
    for (let first; (first = running.get(key));) {
      // What is still on its way on another line won't get here any more.
      if (!first.request.raw.complete) first.request.raw.destroy()
      const late = await Promise.race([first.ended, setTimeout(PATIENCE, true, { ref: false })])
      if (late) return UNKNOWN
    }
    forgetOld()
    return kept.get(key)?.answer
  }

  /** What became of a call that the phone got no answer to. One that never came isn't taken any more. */
  app.get<{ Params: { key: string }; Querystring: { ago: string } }>('/answers/:key', async (request, reply) => {
    const { params, query } = request
    const key = callOf(request, params.key)
    reply.header('content-security-policy', 'sandbox')
    const answer = await answerTo(key)
    if (answer && answer !== NEVER)
      return send(reply, { ...answer, headers: { 'call-outcome': 'answered', ...answer.headers } })
    const isForgotten = !(Date.now() - Number(query.ago) > knowsSince)
    if (!answer && (kept.has(key) || isForgotten)) return send(reply, UNKNOWN)
    keep(key, NEVER)
    return send(reply, NEVER)
  })

  async function receive(request: FastifyRequest, reply: FastifyReply) {
    const key = callOf(request)
    if (!key) return
    const known = await answerTo(key)
    if (known) return send(reply, known)
    forget(key)
    let done = () => {}
    const ended = new Promise<void>(resolve => (done = resolve))
    const end: Running['end'] = answer => {
      if (running.get(key)?.request !== request) return
      running.delete(key)
      if (answer) keep(key, answer === 'unsure' ? undefined : answer)
      done()
    }
    running.set(key, { request, ended, end })
    // To a call that broke off on its way no answer will come.
    reply.raw.once('close', () => (request.raw.complete && !request.raw.aborted) || end())
    // Left unread, it would count as broken off when the phone goes, though it had arrived.
    if (request.method === 'GET') request.raw.resume()
  }

  async function answered(request: FastifyRequest, reply: FastifyReply, payload: unknown) {
    const call = running.get(callOf(request))
    if (call?.request !== request) return payload
    if (reply.statusCode >= 400) {
      // A server that refuses or fails has taken nothing. One in between, or a line that broke, says nothing about it.
      const isUnsure = reply.statusCode > 500 && reply.getHeader('x-unreachable') !== NEVER_REACHED
      call.end(isUnsure && request.raw.complete ? 'unsure' : undefined)
      return payload
    }
    try {
      const body = await wholeOrStream(payload)
      // The browser follows a redirect with the same key.
      const canRepeat = reply.statusCode < 300 && Buffer.isBuffer(body) && body.length <= LONGEST
      call.end(canRepeat ? { status: reply.statusCode, headers: { ...reply.getHeaders() }, body } : 'unsure')
      return body
    } catch (error) {
      call.end('unsure')
      for (const name of Object.keys(reply.getHeaders()))
        if (/^content-|^transfer-/.test(name)) reply.removeHeader(name)
      return apology(request, reply, `broke off within its answer: ${(error as Error).message}`, true)
    }
  }

  app.addHook('onRequest', receive)
  app.addHook('onSend', answered)
  return () => running.size > 0
}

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
