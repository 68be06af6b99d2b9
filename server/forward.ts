import type { Readable } from 'node:stream'
import replyFrom from '@fastify/reply-from'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { Agent, type Dispatcher } from 'undici'
import { throughOurs } from '../src/common/settings'
import { stepsOf, tell } from './log'

/** Headers by which servers learn who calls them. Any phone could send them. */
const callerHeader = /forwarded|(client|real|remote|connecting|originating)[-_](ip|addr)/i

/** The phone's own address, as this server sees it. */
export const phoneOf = ({ ip }: FastifyRequest) => ip.replace(/^::ffff:/, '')

/**
 * Passes calls on to another server. Its address comes from the settings alone; path, query and body go on as they came,
 * doubled slashes included. `forwarded` has the servers of the settings with their paths on ours.
 */
export async function forward(
  scope: FastifyInstance,
  path: string,
  upstream: string,
  forwarded: Record<string, string>,
  bodyLimit: number,
) {
  const { origin, pathname } = new URL(upstream)
  const prefix = path.slice(0, -1)
  const base = pathname.replace(/\/$/, '')
  const pathThere = (request: FastifyRequest) => base + request.url.slice(prefix.length).split('?', 1)[0]
  // With a limit, a hundred calls that hang would keep everybody else waiting. A connection that is used again may just be
  // closing at the other end.
  const agent = new Agent({ connections: null, pipelining: 0 })
  /** For the call that is just being passed on. */
  let signal: AbortSignal
  const request: Dispatcher['request'] = (options: object, done?: unknown) =>
    agent.request({ ...options, signal } as never, done as never) as never

  await scope.register(replyFrom, {
    base: origin,
    // Some GET calls change something, and a server in trouble needs no more of them.
    maxRetriesOn503: 0,
    undici: { request },
  })
  scope.removeAllContentTypeParsers()
  scope.addContentTypeParser('*', (_, body, done) => done(null, body))
  scope.all(path + '*', { bodyLimit }, (request, reply) => {
    signal = whileWanted(reply)
    const there = pathThere(request)
    return reply.from(there, {
      rewriteRequestHeaders(_, headers) {
        const phone = phoneOf(request)
        const others = Object.entries(headers).filter(([name]) => !callerHeader.test(name))
        const length = request.headers['content-length']
        return {
          ...Object.fromEntries(others),
          // Lost where the body was completed.
          ...(length && request.method !== 'GET' && { 'content-length': length }),
          'x-forwarded-for': phone,
          'x-real-ip': phone,
        }
      },
      rewriteHeaders(headers) {
        const changed = { ...headers }
        if (headers.location) changed.location = wayOn(headers.location, origin + there)
        return changed
      },
      onResponse(_, reply, answer) {
        const { statusCode, stream } = answer as unknown as { statusCode: number; stream: Readable }
        const [folder, last] = stepsOf(there)
        if (statusCode === 404 || statusCode >= 500)
          tell(`${prefix.slice(1)}: ${statusCode} from ${origin}${folder}`, last)
        reply.send(stream)
      },
      onError(_, { error }) {
        const isReached = !/REFUSED|NOTFOUND|AGAIN|UNREACH|CONNECT_TIMEOUT/.test(codeOf(error))
        reply.send(apology(request, reply, `${origin}: ${causeOf(error)}`, isReached))
      },
    })
  })

  /** A redirect to a server of the settings leads back through us: phones may not reach it themselves. */
  function wayOn(location: string, from: string) {
    if (!URL.canParse(location, from)) return location
    const { href, host } = new URL(location, from)
    const way = throughOurs(href, { ...forwarded, [upstream]: path })
    if (!way) tell(`${prefix.slice(1)}: sends phones on to ${host}, which no setting names`)
    return way ?? href
  }
}

/** Until the phone has been gone for a minute: it may come back for the answer. */
function whileWanted({ raw }: FastifyReply) {
  const end = new AbortController()
  const stop = () => end.abort(new Error('no answer, and the phone has gone'))
  raw.once('close', () => raw.writableFinished || setTimeout(stop, 60_000).unref())
  return end.signal
}

const codeOf = (error: Error & { code?: string }) => `${error.code} ${(error.cause as typeof error)?.code}`

function causeOf(error: Error): string {
  const cause = (error.cause ?? error) as Error & { code?: string }
  return cause.message || cause.code || cause.name
}

export const NEVER_REACHED = 'never reached'
const sentence = '服务器暂时连接不上，请稍后再试'
const page = `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${sentence}</title>
<p style="margin: 30vh 24px 0; color: #5a6675; font: 16px/1.5 sans-serif; text-align: center">${sentence}</p>`

/**
 * What is answered in place of a server: the user reads a sentence, under whichever name that server puts its words; the log
 * names the cause. `isReached` when it may have taken the call all the same.
 */
export function apology(request: FastifyRequest, reply: FastifyReply, cause: string, isReached = false): string {
  tell(`${request.url.split('/')[1]}: ${cause}`)
  reply.code(503).header('x-unreachable', isReached ? 'lost' : NEVER_REACHED)
  if (request.headers.accept?.includes('text/html')) {
    reply.type('text/html; charset=utf-8')
    return page
  }
  // The CRM's client shows all that it got.
  const isCrm = request.url.startsWith('/crm')
  reply.type(isCrm ? 'text/plain; charset=utf-8' : 'application/json; charset=utf-8')
  return isCrm ? sentence : JSON.stringify({ returnMessage: sentence, msg: sentence, message: sentence })
}
