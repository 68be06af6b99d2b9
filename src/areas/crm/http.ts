// The CRM client. Unlike `request` it takes whole addresses, says itself what failed, and rejects then.
import { withQuery } from '@/common/body'
import { log } from '@/common/log'
import { failureText, once } from '@/http/outcome'
import { inOneForm, isCrash, isPage, noReply } from '@/http/reply'
import { fresh } from '@/platform/actions'
import { call } from '@/platform/call'
import { secure } from '@/platform/storage'
import { toast } from '@/platform/messages'
import { failAloud } from '@/platform/told'
import { crmUrls } from './urls'

export interface CrmReply<Data = any> {
  /** "000000" is success. */
  code: string
  message: string
  data: Data
}

export interface CrmPage<Row> {
  list: Row[]
  hasNextPage: boolean
}

/** The stored CRM login. */
export interface CrmToken {
  crmToken: string
  /** Milliseconds since 1970. */
  expiresIn: number
  userId: string
  compId: string
}

interface CrmLoginReply {
  token_type: string
  access_token: string
  userInfo: { userId: string }
  compIds: { compId: string; defaultFlag: string | number }[]
}

interface CrmRequest {
  url: string
  data?: any
  method?: string
  adds?: boolean | string
  /** Goes out in place of the stored login. */
  token?: string
}

const FIVE_HOURS = 18_000_000

export const storedCrmToken = (): CrmToken | undefined => secure.get('crmToken') || undefined
export const isOver = ({ expiresIn }: CrmToken) => expiresIn < Date.now()
/** The CRM knows it no longer: the next call begins with another one. */
export function endLogin(login?: CrmToken) {
  if (login && storedCrmToken()?.crmToken === login.crmToken) secure.set('crmToken', { ...login, expiresIn: 0 })
}

/** Whatever else came says nothing. */
export const asReply = (body: unknown) => (typeof body === 'object' && body && !isCrash(body) ? body : {}) as CrmReply

/** Why the CRM didn't take something; nothing when it did. */
export const refusal = ({ code, message }: CrmReply) =>
  code === '000000' ? undefined : failureText({ message }, '请求失败')
/**
 * What may be filed or decided only once. `adds` as for `request`, but a text says by itself what it is, whichever call brings
 * it.
 */
export const onceInCrm = (url: string, adds?: boolean | string | Blob) =>
  once(typeof adds === 'string' ? '' : url, adds, reply => !refusal(reply))
/** Why there is nothing to read. What came is shown, whatever the code says; an empty record is nothing. */
export const absence = (reply: CrmReply) =>
  Array.isArray(reply.data) || Object.keys(reply.data ?? {}).length ? undefined : refusal(reply)

/** The rows of an answer; nothing when they didn't come. In place of an empty list the CRM may send whatever is empty. */
export const rowsIn = <Row>(reply: CrmReply<Row[] | undefined>) =>
  Array.isArray(reply.data) ? reply.data : refusal(reply) ? undefined : []
/** The same, but it fails with the CRM's words: `useList(crmRows<Stage>)`, filled by `load(() => http.post(...))`. */
export const crmRows = <Row>(reply: CrmReply<Row[] | undefined>): Row[] =>
  rowsIn(reply) ?? failAloud(refusal(reply)!, reply)
/** For the one record of an answer. */
export const crmRecord = <Row>(reply: CrmReply<Row | undefined>): Row[] =>
  reply.data == null || absence(reply) ? failAloud(absence(reply) ?? '加载失败', reply) : [reply.data]

export const showError = (text: unknown) => toast(text, 3000)

const isCode = /(id|code|key|state|status|flag|type)$/i
const days = (
  'birthday visitDate bidDate openDate obtainDate levelFaDate putintoDate lastPutintoDate expireDate archivesDate ' +
  'tryProductionDate descentTime lastDescentTime testExploitTime completeExploitTime'
).split(' ')
/** The CRM sends the same id or code as a number here and as a text there, and a time with what is a day. */
function asOurs(name: string, sent: unknown) {
  if (typeof sent === 'number' && isCode.test(name)) return String(sent)
  const value = inOneForm(name, sent)
  return typeof value === 'string' && days.includes(name) ? value.slice(0, 10) : value
}

async function send({ url, data = {}, method = 'GET', token, adds }: CrmRequest): Promise<[number, any]> {
  const login = storedCrmToken()
  if (!Array.isArray(data) && data.compId) data.compId = login?.compId
  const authorization = token ?? login?.crmToken
  log.info('CRM请求开始', url, method, data)

  const isRead = method === 'GET'
  const headers = {
    ...(authorization && { Authorization: authorization }),
    ...(!isRead && { 'Content-Type': 'application/json' }),
  }
  const body = isRead ? undefined : JSON.stringify(data)
  const { status, text } = await call(isRead ? withQuery(url, data) : url, {
    method,
    headers,
    body,
    once: onceInCrm(url, adds),
  })
  try {
    return [status, JSON.parse(text, asOurs)]
  } catch {
    return [status, text]
  }
}

let loggingIn: Promise<string> | undefined
/** Once for all that wait for it. Until it came the old login stays: without any, no later call would log in. */
export const logInAgain = () => (loggingIn ??= fresh(getCrmToken).finally(() => (loggingIn = undefined)))

async function request<Data = any>(options: CrmRequest): Promise<CrmReply<Data>> {
  const login = options.token === undefined ? storedCrmToken() : undefined
  // Somebody may work here for hours, and what they have entered must not be lost.
  if (login && isOver(login)) await logInAgain()
  const [status, body] = await send(options).catch(error => failAloud(`请求失败: ${noReply(error)._errMsg}`, error))
  if (status === 401) {
    endLogin(login)
    failAloud(`请求失败: 状态码：401，错误码：${body?.code}，message：${body?.message}`, body)
  }
  if (typeof body === 'string' && isPage(body)) failAloud('服务器没有返回数据，请稍后再试', body)
  if (status !== 200) failAloud(`请求失败: ${JSON.stringify(body)}`, body)
  if (body?.code === 'ERROR') failAloud(failureText({ message: body.message }), body.message)
  log.info('CRM请求结束', options.url, body)
  return asReply(body)
}

/** They always file something new or decide. Each check-in is one of its own, with its time and place. */
const ONCE = /\/(add(?!BatchCrmCheckIn)|approval|modifyCrmAs(Evpl|RepairProcess))/

export const http = {
  request,
  get: <Data = any>(url: string, data?: object) => request<Data>({ url, data }),
  post: <Data = any>(url: string, data?: object, adds: boolean | string = ONCE.test(url)) =>
    request<Data>({ url, data, method: 'POST', adds }),
  postWithToken: <Data = any>(url: string, data: object, token: string) =>
    request<Data>({ url, data, method: 'POST', token }),
}

export function checkCrmTokenIsValid(): boolean {
  const login = storedCrmToken()
  if (!login) return false
  const valid = !isOver(login)
  if (!valid) secure.remove('crmToken')
  log.info('crmToken', valid ? '有效' : '过期')
  return valid
}

export async function getCrmToken(): Promise<string> {
  const caller = (): string | undefined => secure.get('qozerp_saveGlobalData')?.userId
  const userId = caller()
  // Our server adds the proof of who asks. A login that is over would only be refused.
  const asked = { qozgh: userId ?? '', token: '', employeePosition: '1' }
  const { data, message } = await http.postWithToken<CrmLoginReply | undefined>(crmUrls.crmLogin, asked, '')
  if (userId !== caller()) throw new Error('somebody else has logged in meanwhile')
  if (!data) return failAloud(failureText({ message }, 'CRM登录失败'), new Error('refused CRM login'))
  const { token_type, access_token, userInfo, compIds } = data
  const compId = compIds.find(({ defaultFlag }) => String(defaultFlag) === '1')?.compId
  if (!token_type || !access_token || !userInfo.userId || !compId) throw new Error('incomplete CRM login')
  const login: CrmToken = {
    crmToken: `${token_type} ${access_token}`,
    expiresIn: Date.now() + FIVE_HOURS,
    userId: userInfo.userId,
    compId,
  }
  secure.set('crmToken', login)
  return login.crmToken
}
