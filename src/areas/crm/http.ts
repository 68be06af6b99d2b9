// The CRM client. Unlike `request` it takes whole addresses, says itself what failed, and rejects then.
import { append } from '@/common/body'
import { log } from '@/common/log'
import { failureText, isFine } from '@/http/outcome'
import { isPage } from '@/http/reply'
import { asText, call } from '@/platform/call'
import { secure } from '@/platform/storage'
import { toast } from '@/platform/messages'
import { failAloud } from '@/platform/told'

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

interface CrmRequest {
  url: string
  data?: any
  method?: string
  adds?: boolean | string
  removes?: true
  /** Goes out in place of the stored login. */
  token?: string
}

export const storedCrmToken = (): CrmToken | undefined => secure.get('crmToken') || undefined

/** Why the CRM didn't take something; nothing when it did. */
export const refusal = ({ code, message }: CrmReply) =>
  isFine(code) ? undefined : failureText({ message }, '请求失败')

export const showError = (text: unknown) => toast(text, 3000)

const asQuery = (data: Record<string, unknown>) =>
  new URLSearchParams(
    Object.entries(data).flatMap(([name, value]) => (value == null ? [] : [[name, String(value)]])),
  ).toString()

const isCode = /(id|code|state|status|flag|type)$/i
/** The same id or code comes as a number here and as a text there: it always reads as a text. */
const codesAsTexts = (name: string, value: unknown) =>
  typeof value === 'number' && isCode.test(name) ? String(value) : value

async function send({ url, data = {}, method = 'GET', token, adds, removes }: CrmRequest): Promise<[number, any]> {
  const login = storedCrmToken()
  if (!Array.isArray(data) && data.compId) data.compId = login?.compId
  const authorization = token ?? login?.crmToken
  log.info('CRM请求开始', url, method, data)

  const query = method === 'GET' ? asQuery(data) : ''
  const headers = {
    ...(authorization && { Authorization: authorization }),
    ...(method !== 'GET' && { 'Content-Type': 'application/json' }),
  }
  const body = method === 'GET' ? undefined : JSON.stringify(data)
  const { status, text } = await call(
    query ? append(url, query) : url,
    { method, headers, body, adds, removes },
    asText,
  )
  try {
    return [status, JSON.parse(text, codesAsTexts)]
  } catch {
    return [status, text]
  }
}

async function request<Data = any>(options: CrmRequest): Promise<CrmReply<Data>> {
  const [status, body] = await send(options).catch(error => failAloud(`请求失败: ${error.message ?? error}`, error))
  if (status === 401) failAloud(`请求失败: 状态码：401，错误码：${body?.code}，message：${body?.message}`, body)
  if (status !== 200) failAloud(`请求失败: ${JSON.stringify(body)}`, body)
  if (typeof body === 'string' && isPage(body)) failAloud('服务器没有返回数据，请稍后再试', body)
  if (body?.code === 'ERROR') failAloud(body.message, body.message)
  log.info('CRM请求结束', options.url, body)
  return body
}

export const http = {
  request,
  get: <Data = any>(url: string, data?: object) => request<Data>({ url, data }),
  post: <Data = any>(url: string, data?: object) => request<Data>({ url, data, method: 'POST' }),
  /** Files something new; `what` names it where there are several ways to file it. */
  add: <Data = any>(url: string, data: object, what: string | true = true) =>
    request<Data>({ url, data, method: 'POST', adds: what }),
  /** Takes away what may be sent again. */
  remove: (url: string, data: object) => request({ url, data, method: 'POST', removes: true }),
  postWithToken: <Data = any>(url: string, data: object, token: string) =>
    request<Data>({ url, data, method: 'POST', token }),
}
