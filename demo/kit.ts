import { randomUUID } from 'node:crypto'
import qs from 'qs'
import { serverOf, type ServerName } from '../server/mounts'
import { serverSettings, type ServerSettings } from '../server/settings'
import { findEndpoints, named, sameAddress, type EndpointName, type EndpointShape } from './endpoints'
import { pathPattern } from './paths'
import { collection } from './collection'
import { now } from './days'
import { makePeople, type Person } from './people'
import { mayDecide, NOT_YOURS, type Matter } from './rights'
import { auxRefuse, crmRefuse, ehsRefuse, page, refuse, Reply, status, written } from './replies'

export * from './replies'
export * from './collection'
export * from './days'
export * from './people'
export * from './rights'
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
  /** The body as it came; where files are in it, only the names of its parts. */
  raw: string
  /** The decoded body; for a GET the decoded query. */
  data: Record<string, any>
  query: Record<string, any>
  /** The path pieces by their names in the endpoint table. */
  params: Record<string, string>
  company: { dataSource: string; companyCode: string }
  /** Who has logged in on the phone that calls: our server lets nobody call in another name. */
  caller?: Person
  files: SentFile[]
  time: number
  /** What was answered. */
  status?: number
  reply?: unknown
  lost?: boolean
}

export type Handler = (call: Call) => unknown

/** Where several areas answer at one address, each says which calls are its own; one may take the rest. */
export interface Share {
  when?: (call: Call) => unknown
}

interface Answer extends Share {
  handler: Handler
}

export interface Fault {
  /** The server's own refusal with this text. */
  refuse?: string
  status?: number
  /** Breaks the connection off before the call is taken. */
  drop?: boolean
  /** Takes the call, but the phone gets no answer. */
  lose?: boolean
  /** Milliseconds by which the answer comes late, or what it waits for. */
  delay?: number | Promise<unknown>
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
  lose?: boolean
}

/** One of the two EHS servers; `demo.ehs(server => ...)` runs once for each, so each has data of its own. */
export interface EhsServer {
  name: 'ehs1' | 'ehs2'
  second: boolean
  on(name: EndpointName, handler: Handler, share?: Share): void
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
  /** CRM logins in force: whom each "Authorization" header stands for. */
  readonly crmLogins = new Map<string, Person>()
  /** ERP logins in force, by the cookie that the phone got. */
  private sessions = new Map<string, Person>()
  /** What the CRM's codes mean, by the dictionary's name. */
  readonly crmDictionaries = new Map<string, Record<string, string>>()

  private answers = new Map<string, Answer[]>()
  private routes: Route[] = []
  private faults = new Map<string, Fault>()

  /** What the app-distribution service and the ERP offer as the newest build. */
  readonly build = {
    versionCode: 10000,
    buildVersion: '1.0.0',
    buildUpdateDescription: '1，首页新闻可按栏目订阅<br/>2，修复已知问题',
    buildFileSize: 1_234_567,
  }
  readonly messages = collection<PushMessage>([], 'id')
  private work = new Map<string, (employeeNo: string, call: Call) => number>()
  private approvals: ((employeeNo: string, call: Call) => Record<string, number>)[] = []

  constructor(
    readonly settings: ServerSettings = serverSettings,
    /** Tells the person who runs the server. */
    readonly say: (text: string) => void = () => {},
  ) {}

  /** Sends a person a push message. */
  notify(acceptId: string, message: Pick<PushMessage, 'title' | 'messageContent'> & Partial<PushMessage>) {
    this.messages.save({
      acceptId,
      isRead: '0',
      systemType: '1',
      systemCode: '',
      launchTime: now(),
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

  /** What waits for a person under a button of the business tab or the CRM's menu, counted by the area that keeps it. */
  count(code: string, count: (employeeNo: string, call: Call) => number) {
    this.work.set(code, count)
  }

  waiting = (code: string, employeeNo: unknown, call: Call) => this.work.get(code)?.(String(employeeNo), call) ?? 0

  /** A page of an outside system, under the name by which the phone reached this server. */
  outside(call: Call, path: string) {
    return `${outsideRoot(call.headers.host, this.outsidePort)}${path}`
  }

  person = (employeeNo: unknown) => this.people.find(person => person.employeeNo === String(employeeNo))

  /** The answer to an ERP login; the phone's later calls bring its cookie. */
  signIn(person: Person, answer: object) {
    const session = randomUUID()
    this.sessions.set(session, person)
    const cookie = `session=${session}; Path=/erp; HttpOnly; SameSite=Strict`
    return new Reply(written('erp', answer), 'application/json; charset=utf-8', 200, { 'set-cookie': cookie })
  }
  /** Who has logged in on the phone that calls. */
  signedIn = ({ headers }: Call) => this.sessions.get(/\bsession=([\w-]+)/.exec(headers.cookie ?? '')?.[1] ?? '')

  /** Answers an endpoint of the app's own table, which also says how it must be called. */
  on(name: EndpointName, handler: Handler, { when, server = '' }: Share & { server?: ServerName | '' } = {}) {
    const known = (other: EndpointName) => this.answers.get(server + other) ?? []
    const rival = [name, ...sameAddress(name)].find(other => !when && known(other).some(answer => !answer.when))
    if (rival) throw new Error(`${name} is answered already, as ${rival}: say which calls are whose with "when"`)
    this.answers.set(server + name, [...known(name), { handler, when }])
  }

  /** Answers a decision; from anybody whose it isn't, it is refused. */
  decision(matter: Matter, name: EndpointName, handler: Handler) {
    this.on(name, call => (mayDecide(call.caller, matter) ? handler(call) : refusal(call.server, NOT_YOURS)))
  }

  private safety = (['ehs1', 'ehs2'] as const).map((name): EhsServer => ({
    name,
    second: name === 'ehs2',
    on: (endpoint, handler, share) => this.on(endpoint, handler, { ...share, server: name }),
  }))
  ehs(mount: (server: EhsServer) => void) {
    this.safety.forEach(mount)
  }

  /** Answers a call outside the endpoint table (uploads, files, CRM): `demo.route('POST /erp/qozweb/file/{id}', ...)`. */
  route(methodAndPath: string, handler: Handler) {
    const [method, template] = methodAndPath.split(' ')
    this.routes.push({ method, ...pathPattern(template), handler })
  }

  /** Where records keep files, as an installation would have to set it. */
  readonly filePlaces = 'bidManage/file/ feedback-pictures/ affix/ /crm/api/annex/'

  /** Pages for those who visit the demo, also without a login. */
  readonly openPages: string[] = []
  openPage(name: string, handler: Handler) {
    const path = this.settings.baseUrl + name
    this.openPages.push(path)
    this.route(`GET ${path}`, handler)
  }

  /** Answers a page of an outside system, on the second port. */
  page(path: string, handler: (call: Call) => string) {
    this.route(`GET /outside${path}`, call => page(handler(call)))
  }

  /** Answers a call on the CRM's API root, only with the token of a CRM login; `user` is whose it is. */
  crm(methodAndPath: string, handler: (call: Call, user: Person) => unknown) {
    const [method, path] = methodAndPath.split(' ')
    this.route(`${method} ${this.settings.crmApiRoot}${path}`, call => {
      const user = this.crmLogins.get(call.headers.authorization)
      return user
        ? handler(call, user)
        : new Reply(JSON.stringify(crmRefuse('登录已过期')), 'application/json; charset=utf-8', 401)
    })
  }

  /** Adds the meaning of codes to a dictionary of the CRM; areas that share one must agree. */
  crmDictionary(name: string, meanings: Record<string, string>) {
    const known = this.crmDictionaries.get(name) ?? {}
    for (const [code, text] of Object.entries(meanings))
      if ((known[code] ?? text) !== text) throw new Error(`${code} of ${name} is ${known[code]} already, not ${text}`)
    this.crmDictionaries.set(name, { ...known, ...meanings })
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
    const call = received(incoming)
    call.caller = this.person(decodeURIComponent(call.headers['logged-in-as'] ?? '').split('/')[1])
    this.journal.push(call)
    if (this.journal.length > 1000) this.journal.shift()
    const answer = await this.reply(call, incoming.body)
    if (answer instanceof Reply) {
      call.status = answer.status
      call.reply ??= answer.type.startsWith('text/plain') ? answer.body : undefined
      return { ...answer, lose: call.lost }
    }
    if (answer === BROKEN_OFF) return { status: 0, type: '', body: '', drop: true }
    call.status = 200
    call.reply = answer
    return { status: 200, type: 'application/json; charset=utf-8', body: written(call.server, answer), lose: call.lost }
  }

  private async reply(call: Call, body: Uint8Array | undefined): Promise<unknown> {
    const handler = this.handlerOf(call)
    const fault = this.faultOf(call)
    const unanswered = handler instanceof Reply && handler.status === 404 && call.names.length > 0
    if (handler instanceof Reply && !(fault && unanswered)) return handler
    try {
      await readBody(call, body)
    } catch {
      return status(400, 'The body cannot be read')
    }
    try {
      const answer = await faulty(call, fault, handler)
      call.lost = fault?.lose
      if (fault?.delay) await (typeof fault.delay === 'number' ? wait(fault.delay) : fault.delay)
      if (answer === undefined) throw new Error('the handler gave no reply')
      return answer
    } catch (error) {
      console.error(`${call.names.join(' or ') || call.url}:`, error)
      return status(500, `The demo server failed: ${error instanceof Error ? error.message : error}`)
    }
  }

  /** Who answers the call, or what is wrong with it by the app's endpoint table. */
  private handlerOf(call: Call): Handler | Reply {
    const { server, method, url } = call
    const [path] = split(url)
    const type = call.headers['content-type'] ?? ''
    const found = findEndpoints(path)
    const sameMethod = found.filter(({ shape }) => shape.method === method)
    const fitting = sameMethod.filter(({ shape }) => method === 'GET' || fitsBody(shape, type))
    const likely = [fitting, sameMethod, found].find(list => list.length) ?? []
    call.names = likely.map(({ shape }) => shape.name)

    const answers = fitting.flatMap(({ shape, params }) =>
      (this.answers.get(server + shape.name) ?? this.answers.get(shape.name) ?? []).map(one => ({ ...one, params })),
    )
    if (answers.length) {
      if (call.query.dataSource === undefined || fitting.some(({ shape }) => shape.company)) return shared(answers)
      return status(400, `${call.names.join(' or ')} goes without the company query string`)
    }
    const route = this.routes.find(one => one.method === method && one.path.test(path))
    if (route) {
      call.params = named(route.pieces, route.path.exec(path)!.slice(1))
      return route.handler
    }
    const name = call.names.join(' or ')
    if (fitting.length) return status(404, `The demo servers don't answer ${name} yet`)
    if (sameMethod.length) return status(415, `${name} takes ${sameMethod[0].shape.contentType}, not "${type}"`)
    if (found.length) return status(405, `${name} is called with ${found[0].shape.method}, not ${method}`)
    return status(404, `No endpoint has the address ${method} ${path}`)
  }

  private faultOf(call: Call): Fault | undefined {
    for (const [name, fault] of this.faults) {
      if (name.startsWith('/') ? !call.url.startsWith(name) : !call.names.includes(name)) continue
      if (fault.times !== undefined && --fault.times <= 0) this.faults.delete(name)
      return fault
    }
  }
}

const BROKEN_OFF = Symbol('connection broken off')

function faulty(call: Call, fault: Fault | undefined, handler: Handler | Reply): unknown {
  if (fault?.drop) return BROKEN_OFF
  if (fault?.refuse !== undefined) return refusal(call.server, fault.refuse)
  if (fault && 'reply' in fault) return fault.reply
  if (fault?.status) return status(fault.status)
  return handler instanceof Reply ? handler : handler(call)
}

/** Whoever claims the call answers it, else the one who takes the rest. */
const shared =
  (answers: (Answer & Pick<Call, 'params'>)[]): Handler =>
  call => {
    for (const { handler, when, params } of [...answers].sort((a, b) => Number(!a.when) - Number(!b.when))) {
      call.params = params
      if (!when || when(call)) return handler(call)
    }
    return status(404, `No area of the demo takes this call of ${call.names.join(' or ')}`)
  }

function received({ method, url, headers }: Incoming): Call {
  const [path, queryText = ''] = split(url)
  const query = parseForm(queryText)
  return {
    server: serverOf(path) ?? 'outside',
    names: [],
    method: method.toUpperCase(),
    url,
    headers: Object.fromEntries(Object.entries(headers).map(([name, value]) => [name.toLowerCase(), String(value)])),
    raw: '',
    data: query,
    query,
    params: {},
    company: { dataSource: text(query.dataSource), companyCode: text(query.companyCode) },
    files: [],
    time: Date.now(),
  }
}

async function readBody(call: Call, body: Uint8Array = new Uint8Array()) {
  if (call.method === 'GET') return
  const type = call.headers['content-type'] ?? ''
  if (!type.startsWith('multipart/')) {
    call.raw = new TextDecoder().decode(body)
    call.data = type.includes('json') ? JSON.parse(call.raw || '{}') : parseForm(call.raw)
    return
  }
  call.data = {}
  const form = await new Response(body as BodyInit, { headers: { 'content-type': type } }).formData()
  call.raw = [...form.keys()].join()
  for (const [field, value] of form) {
    if (typeof value === 'string') call.data[field] = value
    else {
      const bytes = new Uint8Array(await value.arrayBuffer())
      call.files.push({ field, name: value.name, type: value.type, bytes })
    }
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
  if (server === 'aux' || server === 'measure') return auxRefuse(words)
  if (server === 'crm' || server === 'crmLogin') return crmRefuse(words)
  return ehsRefuse(words)
}
