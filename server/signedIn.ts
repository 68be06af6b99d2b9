// The servers behind ours trust whoever calls them. So ours remembers who has logged in, and lets nobody else through.
import { randomUUID } from 'node:crypto'
import { Readable } from 'node:stream'
import { brotliDecompressSync, unzipSync } from 'node:zlib'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { bodyText } from '../src/common/body'
import { isAmbiguous, pathOf, plainPath } from '../src/common/paths'
import { isOwnCall } from '../src/http/ownCalls'
import { addressOf, climbs, fileTest } from './addresses'
import { stepsOf, tell } from './log'
import { callerIn, names } from './ownNumber'
import { provenCalls, telephoneIn } from './proofs'
import type { ServerSettings } from './settings'

/** So long a login lasts after its latest call, but no longer than a week. */
const WORKING_DAY = 12 * 3_600_000
const WEEK = 7 * 24 * 3_600_000
/** Here the app asks what became of a call. */
const ANSWERS = '/answers/'
const COMPANY = 'login-company'
const sentence = '请重新登录'
const inWords = (words: string) => ({ returnMessage: words, msg: words, message: words })
/** Of a body that is read here. */
const LONGEST = 1_000_000

interface Login {
  /** The company and the employee. */
  who: string
  employeeNo: string
  telephone?: string
  until: number
  /** A week after it began. */
  end: number
}

interface Call {
  /** As it was sent, without the query. */
  path: string
  cookies: string[]
  /** The secret in the phone's cookie. */
  key: string
  login?: Login
  employeeNo?: string
  /** Where somebody logs in. */
  company?: string
  renewed?: string
}

interface GateOptions {
  settings: ServerSettings
  /** The paths of the servers behind ours. */
  paths: string[]
  /** These servers' addresses, with their paths. */
  forwarded: Record<string, string>
  /** Further pages that need no login. */
  open?: string[]
  /** Further places of files. */
  filePlaces?: string
  https?: boolean
}

/** Only our own page may vouch for a call: one of another server's pages could make up a key. */
export const keyOf = ({ headers }: FastifyRequest) =>
  [undefined, 'same-origin'].includes(headers['sec-fetch-site'] as string) && String(headers['idempotency-key'] ?? '')

export function signedIn(
  app: FastifyInstance,
  { settings, paths, forwarded, open = [], filePlaces, https }: GateOptions,
) {
  const cookie = https ? '__Host-login' : 'login'
  const closed = `Path=/; HttpOnly; SameSite=Strict${https ? '; Secure' : ''}`
  const logins = new Map<string, Login>()
  /** Keys that were logged out a few minutes ago. */
  const ended = new Set<string>()
  const calls = new WeakMap<FastifyRequest, Call>()

  const isFile = fileTest(settings, forwarded, filePlaces)
  const proven = provenCalls(settings)
  const entrances = [addressOf('login', settings), addressOf('oneKeyLogin', settings)]
  const callsForAll = [
    ...entrances,
    ...(['getIp', 'sendSmsPassword', 'resetPwd'] as const).map(name => addressOf(name, settings)),
    settings.cloudBaseUrl + 'oneKeyLogin',
  ]
  const guarded = [...proven.keys()].map(path => plainPath(path).split('/').slice(-2).join('/'))
  /** Spelled in another way, a call would get past its proof. */
  function isDisguised(path: string) {
    const plain = plainPath(path)
    return !proven.has(path) && guarded.some(end => plain.includes('/' + end))
  }
  const foldersForAll = [settings.baseUrl + 'privacypolicy/', settings.distBaseUrl + 'app/plist/']

  /** On the phone a server's cookies bear its path, so that no other server gets them. */
  const prefixOf = (path: string) => path.slice(1).replaceAll('/', '.')
  const prefixes = paths.map(prefixOf)

  /** Why a call doesn't pass. */
  function refusal(request: FastifyRequest, { path, key, login }: Call): [status: number, login?: string] | undefined {
    const [keyed, isGet, read] = [!!keyOf(request), request.method === 'GET', pathOf(path)]
    if (climbs(read) || isAmbiguous(path) || isDisguised(path)) return [403]
    if (keyed && callsForAll.includes(path)) return
    if (isGet && (open.includes(path) || foldersForAll.some(folder => read.startsWith(folder)))) return
    // Whoever logs out takes the cookie along, in all tabs.
    if (!login) return [401, key && !ended.has(key) ? 'none' : 'out']
    // The tabs of a browser share the cookie, but each call of the app names its person.
    const caller = request.headers['logged-in-as']
    if ((keyed || caller) && caller !== login.who)
      // In another company the same person is somebody else, and logs in there again.
      return [401, String(caller).endsWith(encodeURIComponent('/' + login.employeeNo)) ? 'none' : 'other']
    // The app begins the next week before this one is over: pictures can't.
    if (keyed && Date.now() > login.end - WORKING_DAY) return [401, 'none']
    if (keyed || path.startsWith(ANSWERS) || (isGet && isFile(path))) return
    // What names its caller is an attachment that somebody has tapped.
    if (isGet && caller && /[?&]fileName=/.test(request.url) && !isOwnCall(path)) return
    // A picture or a page of a colleague would otherwise act in the name of whoever sees it.
    tell(`${stepsOf(path)[0]}: files refused, as APP_FILE_PLACES doesn't name this folder`)
    return [403]
  }

  app.addHook('onRequest', async (request, reply) => {
    const { headers } = request.raw
    const cookies = (headers.cookie ?? '').split(/;\s*/)
    const key = cookies.find(one => one.startsWith(cookie + '='))?.slice(cookie.length + 1) ?? ''
    const login = logins.get(key)
    const call: Call = { path: request.url.split('?')[0], cookies, key }
    if (login && login.until > Date.now()) Object.assign(call, { login, employeeNo: login.employeeNo })
    calls.set(request, call)

    const server = paths.find(path => call.path.startsWith(path))
    if (!server && !call.path.startsWith(ANSWERS)) return
    const refused = refusal(request, call)
    if (refused) {
      const [status, why] = refused
      // The app logs in again by itself, or says that somebody else has logged in.
      if (why) reply.header('login', why)
      return reply.code(status).send(inWords(sentence))
    }
    if (call.login) call.login.until = Math.min(Date.now() + WORKING_DAY, call.login.end)
    const prefix = server && prefixOf(server)
    const own = cookies.filter(one => prefix && one.startsWith(prefix)).map(one => one.slice(prefix!.length))
    if (own.length) headers.cookie = own.join('; ')
    else delete headers.cookie
  })

  /** A new login in place of what was on the phone. */
  function remember(call: Call, company: string, user: Record<string, unknown>) {
    const employeeNo = String(user.employeeNo)
    for (const [key, { until }] of logins) if (until < Date.now() || key === call.key) logins.delete(key)
    const key = randomUUID()
    const who = encodeURIComponent(`${company}/${employeeNo}`)
    const [until, end] = [Date.now() + WORKING_DAY, Date.now() + WEEK]
    logins.set(key, { who, employeeNo, telephone: telephoneIn(user.officeTel), until, end })
    return { who, key }
  }

  /** Ends the cookies that the servers have set on a phone, but for those that they set now. */
  const ending = ({ cookies }: Call, set: string[] = []) =>
    cookies
      .map(one => one.split('=')[0] + '=')
      .filter(name => prefixes.some(prefix => name.startsWith(prefix)) && !set.some(one => one.startsWith(name)))
      .map(name => `${name}; Path=/; Max-Age=0`)

  app.post('/logout', async (request, reply) => {
    const call = calls.get(request)!
    if (!keyOf(request)) return reply.code(403).send()
    if (logins.delete(call.key)) {
      ended.add(call.key)
      setTimeout(() => ended.delete(call.key), 600_000).unref()
    }
    return reply
      .code(204)
      .header('set-cookie', [`${cookie}=; ${closed}; Max-Age=0`, ...ending(call)])
      .send()
  })

  /** Reads and completes what goes to a server behind ours, and what comes from it. */
  function guard(scope: FastifyInstance, path: string) {
    scope.addHook('preParsing', async (request, reply, payload) => {
      const call = calls.get(request)!
      const named = callerIn(call.path)
      if (named) {
        const isRead = ['GET', 'HEAD'].includes(request.method)
        const body = isRead ? undefined : await bytesOf(payload, LONGEST)
        const passes = names(call.employeeNo!, named, request, body)
        const isRefused = !passes && settings.otherNumbers !== 'log'
        if (!passes)
          tell(`${stepsOf(call.path).join('')}: ${named.by} is not who has logged in${isRefused ? ', refused' : ''}`)
        if (!isRefused) return body ? Readable.from([body]) : payload
        return reply.code(403).send(inWords('请求失败'))
      }
      const way = proven.get(call.path)
      if (!way) return payload
      // Its answer is read here.
      delete request.raw.headers['accept-encoding']
      if (!way.ask) return payload
      const others = Object.keys(request.query as object).filter(name => !['dataSource', 'companyCode'].includes(name))
      if (request.method !== 'POST' || others.length) return reply.code(403).send(inWords('请求失败'))
      const type = request.headers['content-type'] ?? ''
      const text = String(await bytesOf(payload, LONGEST))
      const fields = type.includes('json') ? readJson(text) : Object.fromEntries(new URLSearchParams(text))
      const refused = way.ask(fields, call)
      if (refused)
        return reply.header('x-unreachable', '1').send({ returnCode: '500', success: false, ...inWords(refused) })
      // Kept with the answer, for a repeat of the call.
      if (call.company !== undefined) reply.header(COMPANY, call.company)
      const known = Object.entries(fields).filter(([name]) => way.fields?.includes(name) ?? true)
      const body = Buffer.from(bodyText(Object.fromEntries(known), type))
      request.raw.headers['content-length'] = String(body.length)
      return Readable.from([body])
    })

    scope.addHook('onSend', async (request, reply, payload) => {
      const call = calls.get(request)!
      // A page among the files may be a copy of our login page: it is saved, not shown.
      if (isFile(call.path) && /html|xml/.test(String(reply.getHeader('content-type'))) && !keyOf(request))
        reply.header('content-disposition', 'attachment')
      const set = [reply.getHeader('set-cookie') ?? []].flat().map(String)
      reply.removeHeader('set-cookie')
      const logsIn = entrances.includes(call.path)
      // Whoever asked has logged out: what they get belongs to nobody any more.
      if (!logsIn && call.login && logins.get(call.key) !== call.login) return payload
      const cookies = set.map(one => prefixOf(path) + one.replace(/;\s*(path|domain)=[^;]*/gi, '') + '; Path=/')
      const way = proven.get(call.path)
      let body = payload
      if (way?.answer || logsIn) {
        body = unpacked(await bytesOf(payload), reply)
        const answer = readJson(String(body))
        if (way?.answer?.(answer, call)) {
          body = JSON.stringify(answer)
          reply.removeHeader('content-length')
        }
        // Whoever knew the old password is to know the new one.
        if (call.renewed) for (const [key, { telephone }] of logins) if (telephone === call.renewed) logins.delete(key)
        if (logsIn && String(answer.returnCode) === '0' && answer.object?.employeeNo) {
          const { who, key } = remember(call, String(reply.getHeader(COMPANY)), answer.object)
          reply.header('logged-in-as', who)
          if (https && /^http:(?!\/\/(localhost|127\.))/.test(request.headers.origin ?? ''))
            tell('A login is lost at once: BEHIND_HTTPS is set, but the phone came by http')
          cookies.push(...ending(call, cookies), `${cookie}=${key}; ${closed}`)
        }
      }
      if (cookies.length) reply.header('set-cookie', cookies)
      return body
    })
  }

  return { callerOf: (request: FastifyRequest) => calls.get(request)?.login?.who ?? '', guard }
}

async function bytesOf(payload: unknown, limit = Infinity): Promise<Buffer> {
  if (!(payload instanceof Readable)) return Buffer.from((payload ?? '') as string)
  const parts: Buffer[] = []
  let size = 0
  for await (const part of payload) {
    parts.push(Buffer.from(part))
    if ((size += part.length) > limit) throw Object.assign(new Error('Too long'), { statusCode: 413 })
  }
  return Buffer.concat(parts)
}

/** Some servers compress their answers though nobody asked for that. */
function unpacked(body: Buffer, reply: FastifyReply): Buffer {
  const packing = reply.getHeader('content-encoding')
  if (!packing) return body
  reply.removeHeader('content-encoding').removeHeader('content-length')
  return packing === 'br' ? brotliDecompressSync(body) : unzipSync(body)
}

function readJson(text: string): Record<string, any> {
  try {
    const value = JSON.parse(text.trim())
    return typeof value === 'object' && value ? value : {}
  } catch {
    return {}
  }
}
