import qs from 'qs'
import { serverOf, type ServerName } from '../server/mounts'
import { defaultSettings, type AppSettings } from '../src/common/settings'
import { findEndpoints, named, type EndpointName, type EndpointShape } from './endpoints'
import { pathPattern } from './paths'
import { collection } from './collection'
import { makePeople, type Person } from './people'
import { auxRefuse, crmRefuse, ehsRefuse, page, refuse, Reply } from './replies'

export * from './replies'
export * from './collection'
export * from './people'
export type { ServerName } from '../server/mounts'

export interface SentFile {
  field: string
  name: string
  type: string
  bytes: Uint8Array
}

/** A received call, as handlers get it and as the journal keeps it. */
export interface Call {
  server: ServerName | 'outside'
  /** The endpoint names that it may have been sent under; several can share one address. */
  names: string[]
  method: string
  /** Path and query as they were sent. */
  url: string
  headers: Record<string, string>
  raw: string
  /** The decoded body; for a GET the decoded query. */
  data: Record<string, any>
  query: Record<string, any>
  /** The path pieces by their names in the endpoint table. */
  params: Record<string, string>
  company: { dataSource: string; companyCode: string }
  files: SentFile[]
  time: number
  /** What was answered. */
  status?: number
  reply?: unknown
}

export type Handler = (call: Call) => unknown

export interface Fault {
  /** The server's own refusal with this text. */
  refuse?: string
  status?: number
  /** Breaks the connection off. */
  drop?: boolean
  /** Milliseconds by which the answer comes late. */
  delay?: number
  /** Answers this instead. */
  reply?: unknown
  /** How many calls it meets; without it all of them. */
  times?: number
}

export interface Sms {
  phoneNo: string
  code: string
  text: string
}

export interface PushMessage {
  id: string
  acceptId: string
  title: string
  /** HTML. */
  messageContent: string
  launchTime: string
  isRead: '0' | '1'
  /** "2" has a target: an address, or the code of a report or a button. */
  systemType: string
  systemCode: string
  messageUrl?: string
}

export interface Incoming {
  method: string
  url: string
  headers: Record<string, string | string[] | undefined>
  body?: Uint8Array
}

export interface Outgoing {
  status: number
  type: string
  body: string | Uint8Array
  headers?: Record<string, string>
  drop?: boolean
}

/** One of the two EHS servers; `demo.ehs(server => ...)` runs once for each, so each has data of its own. */
export interface EhsServer {
  name: 'ehs1' | 'ehs2'
  second: boolean
  on(name: EndpointName, handler: Handler): void
}

interface Route {
  method: string
  path: RegExp
  pieces: string[]
  handler: Handler
}

const wait = (ms: number) => new Promise(done => setTimeout(done, ms))

const parseForm = (text: string) =>
  qs.parse(text, { depth: 20, arrayLimit: 100_000, parameterLimit: 1_000_000, duplicates: 'last' }) as Record<
    string,
    any
  >

export class Demo {
  readonly people: Person[] = makePeople()
  readonly journal: Call[] = []
  readonly sms: Sms[] = []
  /** The second port, where pages of outside systems stand; set once the server listens. */
  outsidePort = 0
  /** CRM logins in force, as the "Authorization" header carries them. */
  readonly tokens = new Set<string>()

  private handlers = new Map<string, Handler>()
  private routes: Route[] = []
  private faults = new Map<string, Fault>()

  /** What the app-distribution service and the ERP offer as the newest build. */
  readonly build = {
    versionCode: 10000,
    buildVersion: '1.0.0',
    buildUpdateDescription: '修复已知问题',
    buildFileSize: 1_234_567,
  }
  readonly messages = collection<PushMessage>([], 'id')
  private work = new Map<string, (employeeNo: string, call: Call) => number>()
  private approvals: ((employeeNo: string, call: Call) => Record<string, number>)[] = []

  constructor(
    readonly settings: AppSettings = defaultSettings,
    /** Tells the person who runs the server. */
    readonly say: (text: string) => void = () => {},
  ) {}

  /** Sends a person a push message. */
  notify(acceptId: string, message: Pick<PushMessage, 'title' | 'messageContent'> & Partial<PushMessage>) {
    const launchTime = new Date(Date.now() - new Date().getTimezoneOffset() * 60_000).toISOString()
    this.messages.save({
      acceptId,
      isRead: '0',
      systemType: '1',
      systemCode: '',
      launchTime: launchTime.slice(0, 19).replace('T', ' '),
      ...message,
    })
  }

  /** An area's pending approvals of a person, by approval button code; they feed the approval tab's counters. */
  countApprovals(count: (employeeNo: string, call: Call) => Record<string, number>) {
    this.approvals.push(count)
  }

  pendingApprovals(employeeNo: string, call: Call) {
    const counts = this.approvals.flatMap(count => Object.entries(count(employeeNo, call)))
    return counts.filter(([, NUM]) => NUM > 0).map(([auditTypeCode, NUM]) => ({ auditTypeCode, NUM }))
  }

  /** What waits for a person under a button of the business tab, counted by the area that keeps the records. */
  count(code: string, count: (employeeNo: string, call: Call) => number) {
    this.work.set(code, count)
  }

  waiting = (code: string, call: Call) => this.work.get(code)?.(String(call.data.empNo), call) ?? 0

  /** A page of an outside system, under the name by which the phone reached this server. */
  outside(call: Call, path: string) {
    return `${outsideRoot(call.headers.host, this.outsidePort)}${path}`
  }

  person = (employeeNo: unknown) => this.people.find(person => person.employeeNo === String(employeeNo))

  /** Answers an endpoint of the app's own table, which also says how it must be called. */
  on(name: EndpointName, handler: Handler, server?: ServerName) {
    const key = server ? `${server} ${name}` : name
    if (this.handlers.has(key)) throw new Error(`${key} is answered twice`)
    this.handlers.set(key, handler)
  }

  ehs(mount: (server: EhsServer) => void) {
    for (const name of ['ehs1', 'ehs2'] as const)
      mount({ name, second: name === 'ehs2', on: (endpoint, handler) => this.on(endpoint, handler, name) })
  }

  /** Answers a call outside the endpoint table (uploads, files, CRM): `demo.route('POST /erp/qozweb/file/{id}', ...)`. */
  route(methodAndPath: string, handler: Handler) {
    const [method, template] = methodAndPath.split(' ')
    this.routes.push({ method, ...pathPattern(template), handler })
  }

  /** Answers a page of an outside system, on the second port. */
  page(path: string, handler: (call: Call) => string) {
    this.route(`GET /outside${path}`, call => page(handler(call)))
  }

  /** Answers a call on the CRM's API root, only with the token of a CRM login. */
  crm(methodAndPath: string, handler: Handler) {
    const [method, path] = methodAndPath.split(' ')
    this.route(`${method} ${this.settings.crmApiRoot}${path}`, call =>
      this.tokens.has(call.headers.authorization)
        ? handler(call)
        : new Reply(JSON.stringify(crmRefuse('登录已过期')), 'application/json; charset=utf-8', 401),
    )
  }

  /** Makes an endpoint (by name) or a route (by the start of its path) fail; an empty fault heals it. */
  fault(name: string, fault: Fault) {
    if (Object.keys(fault).length) this.faults.set(name, { ...fault })
    else this.faults.delete(name)
  }

  /** The received calls of an endpoint, or of a path's start. */
  calls(name: string) {
    return this.journal.filter(call => (name.startsWith('/') ? call.url.startsWith(name) : call.names.includes(name)))
  }

  async answer(incoming: Incoming): Promise<Outgoing> {
    const [path, queryText = ''] = split(incoming.url)
    const server = serverOf(path) ?? 'outside'
    const headers = Object.fromEntries(
      Object.entries(incoming.headers).map(([name, value]) => [name.toLowerCase(), String(value ?? '')]),
    )
    const method = incoming.method.toUpperCase()
    const body = incoming.body ?? new Uint8Array()
    const type = headers['content-type'] ?? ''
    const multipart = type.startsWith('multipart/')
    const query = parseForm(queryText)
    const call: Call = {
      server,
      names: [],
      method,
      url: incoming.url,
      headers,
      raw: multipart ? '' : new TextDecoder().decode(body),
      data: query,
      query,
      params: {},
      company: { dataSource: text(query.dataSource), companyCode: text(query.companyCode) },
      files: [],
      time: Date.now(),
    }
    this.journal.push(call)
    if (this.journal.length > 5000) this.journal.shift()

    const problem = (code: number, words: string): Outgoing => {
      call.status = code
      call.reply = words
      return { status: code, type: 'text/plain; charset=utf-8', body: words }
    }

    // Which endpoint, and is it called as the table says?
    const found = findEndpoints(path)
    const sameMethod = found.filter(({ shape }) => shape.method === method)
    const fitting = sameMethod.filter(({ shape }) => method === 'GET' || fitsBody(shape, type))
    call.names = (fitting.length ? fitting : sameMethod.length ? sameMethod : found).map(({ shape }) => shape.name)
    let handler: Handler | undefined
    for (const { shape, params } of fitting) {
      handler = this.handlers.get(`${server} ${shape.name}`) ?? this.handlers.get(shape.name)
      if (!handler) continue
      call.params = params
      if (!shape.company && query.dataSource !== undefined)
        return problem(400, `${shape.name} goes without the company query string`)
      break
    }
    const route = handler ? undefined : this.routes.find(one => one.method === method && one.path.test(path))
    if (route) {
      call.params = named(route.pieces, route.path.exec(path)!.slice(1))
      handler = route.handler
    }
    if (!handler) {
      const name = call.names.join(' or ')
      if (fitting.length) return problem(404, `The demo servers don't answer ${name} yet`)
      if (sameMethod.length) return problem(415, `${name} takes ${sameMethod[0].shape.contentType}, not "${type}"`)
      if (found.length) return problem(405, `${name} is called with ${found[0].shape.method}, not ${method}`)
      return problem(404, `No endpoint has the address ${method} ${path}`)
    }

    try {
      if (multipart) {
        const form = await new Response(body as BodyInit, { headers: { 'content-type': type } }).formData()
        const fields: [string, string][] = []
        for (const [field, value] of form) {
          if (typeof value === 'string') fields.push([field, value])
          else
            call.files.push({
              field,
              name: value.name,
              type: value.type,
              bytes: new Uint8Array(await value.arrayBuffer()),
            })
        }
        call.data = Object.fromEntries(fields)
      } else if (method !== 'GET')
        call.data = type.includes('json') ? (call.raw ? JSON.parse(call.raw) : {}) : parseForm(call.raw)
    } catch {
      return problem(400, 'The body cannot be read')
    }

    const faultName = [...this.faults.keys()].find(name =>
      name.startsWith('/') ? call.url.startsWith(name) : call.names.includes(name),
    )
    const fault = faultName ? this.faults.get(faultName) : undefined
    if (fault?.times !== undefined && --fault.times <= 0) this.faults.delete(faultName!)
    if (fault?.drop) {
      if (fault.delay) await wait(fault.delay)
      return { status: 0, type: '', body: '', drop: true }
    }

    let reply: unknown
    try {
      if (fault?.refuse !== undefined) reply = refusal(server, fault.refuse)
      else if (fault && 'reply' in fault) reply = fault.reply
      else if (fault?.status) reply = new Reply('', 'text/plain; charset=utf-8', fault.status)
      else reply = await handler(call)
      if (reply === undefined) throw new Error('the handler gave no reply')
    } catch (error) {
      console.error(`${call.names.join(' or ') || path}:`, error)
      return problem(500, `The demo server failed: ${error instanceof Error ? error.message : error}`)
    }
    if (fault?.delay) await wait(fault.delay)
    if (reply instanceof Reply) {
      call.status = reply.status
      return { status: reply.status, type: reply.type, body: reply.body, headers: reply.headers }
    }
    call.status = 200
    call.reply = reply
    return { status: 200, type: 'application/json; charset=utf-8', body: JSON.stringify(reply) }
  }
}

export function outsideRoot(host = '', port: number) {
  const name = host.replace(/:\d+$/, '')
  return `http://${/^[\w.-]+$/.test(name) ? name : '127.0.0.1'}:${port}`
}

const text = (value: unknown) => (typeof value === 'string' ? value : '')

function split(url: string): [string, string?] {
  const at = url.indexOf('?')
  return at < 0 ? [url] : [url.slice(0, at), url.slice(at + 1)]
}

/** A call with the form type must not bring JSON, and the other way round; files may come under any. */
function fitsBody(shape: EndpointShape, type: string) {
  const kind = (name: string) => name.split(';')[0].trim().toLowerCase()
  return kind(shape.contentType) === kind(type) || type.startsWith('multipart/')
}

function refusal(server: Call['server'], words: string) {
  if (server === 'erp') return refuse(words)
  if (server === 'aux') return auxRefuse(words)
  if (server === 'crm' || server === 'crmLogin') return crmRefuse(words)
  return ehsRefuse(words)
}
