// What the servers answer, and what the request layer adds to it.
import { dateFormat } from '@/common/date'
import { Undecided } from '@/platform/tries'

export interface RequestResult {
  /** 1: an HTTP answer of at most 200 came, with data. */
  readonly _state: 0 | 1
  /** Why no answer came; empty when one did. */
  readonly _errMsg: string
  readonly _code?: number
  readonly _header?: Readonly<Record<string, string>>
}

/** `returnCode` "0" is success for most endpoints. One payload field is filled: a record, counters or a list. */
export interface ErpReply<Row = any> extends RequestResult {
  returnCode?: string
  returnMessage?: string
  object?: Row
  bean?: Row
  beans?: Row[]
}

/** Some endpoints answer the bare payload instead: see `bare`. */
export interface EhsReply<Row = any> extends RequestResult {
  /** 0 success, 500 failure. */
  code?: number
  msg?: string
  rows?: Row[]
  /** In place of `rows`, for some. */
  list?: Row[]
  total?: number
  data?: any
}

export interface AuxReply<Row = any> extends RequestResult {
  success?: boolean
  message?: string
  result?: Row
}

export type OutsideReply<Row = any> = RequestResult & Partial<Row>

/** The reply of an EHS endpoint that sends its record or list without an envelope. */
export const bare = <Payload>(reply: EhsReply) => reply as unknown as Payload

const texts = new WeakMap<object, string>()

const payloads = ['object', 'bean', 'beans', 'data', 'rows', 'list', 'result'] as const
const isEmpty = (value: unknown) => value === '' || (typeof value === 'object' && !Object.keys(value ?? {}).length)

/** Attaches the transport fields where copying, iterating and JSON don't see them. */
export function toReply(body: unknown, transport: RequestResult, text = ''): RequestResult {
  const reply: Record<string, any> =
    typeof body === 'object' && body !== null ? body : body === undefined || body === null ? {} : { data: body }
  // Some endpoints send 0 in place of "0".
  if (typeof reply.returnCode === 'number') reply.returnCode = String(reply.returnCode)
  // Some put {} or "" into the fields that an answer doesn't use.
  for (const field of payloads) if (isEmpty(reply[field]) && !Array.isArray(reply[field])) reply[field] = undefined
  texts.set(reply, text)
  for (const [key, value] of Object.entries(transport)) Object.defineProperty(reply, key, fixed(value))
  return reply as RequestResult
}

const MARK = '\ufeff'

const firstRow = ({ beans, bean }: ErpReply): object => beans?.[0] ?? bean ?? {}

/** The fields of a reply's first or only row in the order in which they were sent. Parsing puts names like "2024" first. */
export function sentFields(reply: ErpReply): string[] {
  const marked = texts.get(reply)!.replace(/"(\d+)"(?=\s*:)/g, `"${MARK}$1"`)
  return Object.keys(firstRow(parsed(marked))).map(name => name.replace(MARK, ''))
}

// A reactive proxy must hand out a fixed field's very value, so the headers are frozen: Vue leaves frozen records alone.
const fixed = (value: unknown): PropertyDescriptor => ({
  value: Object.freeze(value),
  enumerable: false,
  writable: false,
  configurable: false,
})

/** What a server shows in place of data while it is being mended, or when the login has expired. */
export const isPage = (text: string) => /^\s*</.test(text)

const isId = (name: string) =>
  /^(id|ID|infocode|dictValue)$|[a-z_]ID$|[a-z](Id|No|Code)$|[A-Z_](NO|CODE)$/.test(name) ||
  /(tele?|phone)$/i.test(name)

const MOMENT = /^(date|time|leaseterm)|(date|time|day|deadline|checkin|sj|rq)$/i

/** A text, or milliseconds between 1980 and 2090. */
const isMoment = (name: string, value: unknown): value is string | number =>
  typeof value === 'number' || /^\d{13}$/.test(value as string)
    ? Number(value) > 3e11 && Number(value) < 4e12 && MOMENT.test(name)
    : /^\d{4}-\d\d-\d\d(T\d\d:[\d:.]+(Z|[+-]\d\d:?\d\d)?| \d\d:\d\d:\d\d\.\d+)$/.test(value as string)

/**
 * The same number of a record, a person or a telephone comes as a number here and as a text there: it always reads as a text,
 * but for 0, which is none. Moments come in several forms, and read as "2027-01-02 17:56:57".
 */
export function inOneForm(name: string, value: unknown) {
  if (typeof value === 'number' && value && isId(name)) return String(value)
  return isMoment(name, value) ? dateFormat(value, 'yyyy-MM-dd hh:mm:ss') : value
}

/** Where a server has nothing, some send null and others no field: both read the same, and `in` tells them apart. */
function evenOut(value: any) {
  if (Array.isArray(value)) value.forEach(evenOut)
  else if (typeof value === 'object')
    for (const name in value) {
      const held = value[name]
      if (held === null) value[name] = undefined
      else if (typeof held === 'object') evenOut(held)
      else value[name] = inOneForm(name, held)
    }
  return value
}

/** What stands in an answer: usually JSON, though old servers call that a page as well. */
function parsed(text: string): any {
  if (!text) return {}
  try {
    return evenOut(JSON.parse(text))
  } catch {
    return text
  }
}

/** A server tells that another one behind it failed, as if all were well. The message beside it is for programmers. */
export const isCrash = (body: any) => Number(body?.status) >= 400 && !!body.error

interface Answer {
  status: number
  text: string
  headers?: Record<string, string>
}

export function replyOf({ status, text, headers }: Answer): RequestResult {
  // Many calls carry what was entered in their address, which holds only so much.
  const tooLong =
    ([414, 431].includes(status) && { message: '填写的内容太长，请缩短后再试' }) ||
    (status === 413 && { message: '照片或文件太大，请减少后再试' })
  const page = !tooLong && isPage(text)
  const found = tooLong || (page ? {} : parsed(text))
  const body = isCrash(found) ? {} : found
  // Our own server answers in place of one that it can't reach.
  const ownWords = (tooLong || headers?.['x-unreachable']) && body.message
  const _errMsg = page ? '服务器没有返回数据，请稍后再试' : ownWords || ''
  return toReply(
    body,
    { _state: status <= 200 && !page && body === found ? 1 : 0, _errMsg, _code: status, _header: headers },
    text,
  )
}

/** Of a call without an answer. */
export function noReply(error: unknown): RequestResult {
  const late = error instanceof DOMException && error.name === 'TimeoutError'
  const _errMsg = error instanceof Undecided ? error.message : late ? '请求超时' : '网络连接失败'
  return toReply({}, { _state: 0, _errMsg })
}
