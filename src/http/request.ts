import { append, bodyText, snapshot, withQuery } from '@/common/body'
import { appConfig } from '@/common/config'
import { log } from '@/common/log'
import { call } from '@/platform/call'
import { toast } from '@/platform/messages'
import { storage } from '@/platform/storage'
import { reachable } from './forwarded'
import { once } from './outcome'
import {
  noReply,
  replyOf,
  toReply,
  type AuxReply,
  type EhsReply,
  type ErpReply,
  type OutsideReply,
  type RequestResult,
} from './reply'
import type * as table from './urls'
import type {
  AuxName,
  CallerName,
  EhsName,
  EndpointName,
  ErpName,
  OutsideName,
  Piece,
  RootKey,
  TrainName,
} from './urls'

export type { AuxReply, EhsReply, ErpReply, RequestResult } from './reply'
export { bare, sentFields } from './reply'
export type { EndpointName } from './urls'

/** Beside these, the pieces of the endpoint's path. */
export interface RequestOptions extends Partial<Record<Piece, unknown>> {
  /** Writes neither log line. */
  notLog?: boolean
  /** Milliseconds; a minute when absent, more for photos. */
  timeout?: number
  /**
   * It files or decides something, which is done only once; tells which, where a page has several. The table says it of what
   * always does so.
   */
  adds?: boolean | string
  /** Shows a failed transport as a toast. */
  msg?: boolean
  /** Another server's root than the endpoint's own. */
  baseUrl?: string
}

// Two endpoints take a bare value in place of the options.
type Options = RequestOptions | string | number

// Their bodies hold the verification code.
const SILENT_BODIES = ['sendAppMes', 'sendSmsPassword']
// Their address comes from the caller, so the log tells what was asked for.
const GIVEN_ADDRESS: Record<string, string> = {
  customRequest: 'customRequest',
  approveIntegration: 'approveIntegration',
  CUSTOM: '自定义请求',
}

/** Calls a named endpoint. Never rejects: the caller tells success by the reply, see `outcome.ts`. */
export function request<Row = any>(name: ErpName | CallerName, data?: object, opts?: Options): Promise<ErpReply<Row>>
export function request<Row = any>(name: EhsName | TrainName, data?: object, opts?: Options): Promise<EhsReply<Row>>
export function request<Row = any>(name: AuxName, data?: object, opts?: Options): Promise<AuxReply<Row>>
export function request<Row = any>(name: OutsideName, data?: object, opts?: Options): Promise<OutsideReply<Row>>
export function request<Row = any>(
  name: EndpointName,
  data?: object,
  opts?: Options,
): Promise<ErpReply<Row> & EhsReply<Row>>
export async function request(name: string, data: object = {}, opts: Options = {}): Promise<any> {
  // The call belongs to this moment: what changes while the table loads doesn't reach it.
  const roots: Record<RootKey, string> = { ...appConfig }
  const company = storage.get<string>('qozerp_companyInfo') ?? ''
  const sent = snapshot(data)
  const options: RequestOptions = typeof opts === 'object' ? { ...opts } : {}

  const reply = await send(name, sent, typeof opts === 'object' ? options : opts, options, roots, company)
  if (reply._state === 0 && options.msg) toast(reply._errMsg || '请求失败')
  return reply
}

let urls: typeof table | undefined

async function send(
  name: string,
  data: object,
  pieces: Options,
  { notLog, timeout, adds }: RequestOptions,
  roots: Record<RootKey, string>,
  company: string,
): Promise<RequestResult> {
  try {
    urls ??= await import('./urls')
    const found = urls.endpoint(name, pieces)
    if (!found) {
      log.error('接口不存在', name)
      return toReply({}, { _state: 0, _errMsg: '接口不存在' })
    }

    if (GIVEN_ADDRESS[name]) log.warn(GIVEN_ADDRESS[name], pieces)

    const { contentType } = found
    const method = found.method.toUpperCase()
    let url = found.url.startsWith('http') ? reachable(found.url) : (found.baseUrl ?? roots[found.root]) + found.url
    if (found.company) url = append(url, company)
    if (!notLog) log.info(`http请求开始[${name}]-${found.method}-${url}`, SILENT_BODIES.includes(name) ? '' : data)

    const isGet = method === 'GET'
    const headers = {
      'X-Requested-With': 'XMLHttpRequest',
      'Content-Type': contentType,
      ...(isGet && { Accept: 'application/json' }),
    }
    const body = isGet ? undefined : bodyText(data, contentType, found.flat)
    const sent = { method, headers, body, timeout: timeout || undefined, once: once(name, adds ?? found.adds) }
    const answer = await call(isGet ? withQuery(url, data) : url, sent)
    const reply = replyOf(answer)
    if (!notLog) log.info(`http请求结束[${name}]-${answer.status}`, reply)
    return reply
  } catch (error) {
    if (!notLog) log.error(`http请求结束[${name}]-`, error)
    return noReply(error)
  }
}

/** Does nothing: a call that has started can't be cancelled. */
export const cancelRequest: (name: EndpointName) => void = () => {}
