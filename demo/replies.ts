// What each kind of server answers with.

type Fields = Record<string, unknown>

/** The ERP's envelope: `ok.object(record)`, `ok.bean(counters)`, `ok.beans(list, bean)`, or `ok({ ... })` for several at once. */
export const ok = Object.assign((fields: Fields = {}) => ({ returnCode: '0', returnMessage: '操作成功', ...fields }), {
  object: (object: unknown) => ok({ object }),
  bean: (bean: unknown) => ok({ bean }),
  beans: (beans: unknown[], bean?: unknown) => ok(bean === undefined ? { beans } : { beans, bean }),
})
export const refuse = (returnMessage: string, returnCode = '1') => ({ returnCode, returnMessage })

/** The EHS and training servers' envelope; many of their calls answer with the bare list or record instead. */
export const ehsOk = Object.assign((fields: Fields = {}) => ({ code: 0, msg: '操作成功', ...fields }), {
  data: (data: unknown) => ehsOk({ data }),
  rows: (rows: unknown[], total = rows.length) => ehsOk({ rows, total }),
})
export const ehsRefuse = (msg: string, code = 500) => ({ code, msg })

export const auxOk = (result: unknown = null, message = '操作成功') => ({ success: true, message, result })
export const auxRefuse = (message: string) => ({ success: false, message, result: null })

export const crmOk = (data: unknown = null, message = '操作成功') => ({ code: '000000', message, data })
export const crmRefuse = (message: string) => ({ code: 'ERROR', message, data: null })
/** A refusal that the CRM's client leaves to the screen. */
export const crmFault = (message: string) => ({ code: '000001', message, data: null })

/** An answer that is not JSON, or not HTTP 200. */
export class Reply {
  constructor(
    readonly body: string | Uint8Array,
    readonly type: string,
    readonly status = 200,
    readonly headers: Record<string, string> = {},
  ) {}
}
export const page = (html: string) => new Reply(html, 'text/html; charset=utf-8')
export const file = (bytes: string | Uint8Array, type: string, name?: string) =>
  new Reply(
    bytes,
    type,
    200,
    name ? { 'content-disposition': `attachment; filename*=UTF-8''${encodeURIComponent(name)}` } : {},
  )
export const status = (code: number, text = '') => new Reply(text, 'text/plain; charset=utf-8', code)

const isNumber = (value: unknown) => typeof value === 'string' && /^[1-9]\d{0,14}$/.test(value)
const isId = (name: string, value: unknown) => /^id$|Id$/.test(name) && isNumber(value)
/** Of a dictionary's entry. */
const isKey = (name: string, value: unknown) => /^(dictValue|filedKey)$/.test(name) && isNumber(value)
/** An employee's or a telephone's. */
const isPersons = (value: unknown) => typeof value === 'string' && /^(1\d{5}|1[3-9]\d{9})$/.test(value)
const isMoment = (value: unknown): value is string =>
  typeof value === 'string' && /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(value)

/** What servers put into the fields of their envelope that an answer doesn't use. */
const unused: Partial<Record<string, object>> = {
  erp: { object: {}, bean: '', beans: null },
  ehs: { data: {}, rows: null },
}

/**
 * How each server writes what an area answers. With `CARELESS=1` they do it as real ones may: the ERP has texts for numbers,
 * null for what is empty, and no code beside its rows; the safety and training servers leave out what is empty, and their ids
 * and keys are numbers, as are those of the CRM. For all of them an empty list is null, the numbers of people are numbers, and
 * moments have other forms.
 */
export function written(server: string, answer: any): string {
  if (!process.env.CARELESS) return JSON.stringify(answer)
  const isSafety = server.startsWith('ehs') || server === 'train'
  const loose = (name: string, value: any) => {
    if (value === '' || value === null || (Array.isArray(value) && !value.length))
      return isSafety && name ? undefined : null
    if (isPersons(value) || (server !== 'erp' && (isId(name, value) || isKey(name, value)))) return Number(value)
    if (isMoment(value) && !/Str$|^\d*$/.test(name)) {
      const moment = value.replace(' ', 'T') + '.000+08:00'
      return name.length % 2 ? moment : Date.parse(moment)
    }
    return typeof value === 'number' && server === 'erp' ? String(value) : value
  }
  const isList = answer?.returnCode === '0' && answer.beans?.length && !answer.object && !answer.bean
  const whole = isList ? { beans: answer.beans } : answer
  const envelope = unused[isSafety ? 'ehs' : server]
  const isWrapped = envelope && (answer?.returnCode === '0' || (isSafety && answer?.code === 0))
  const text = JSON.stringify(whole, loose)
  return isWrapped ? JSON.stringify({ ...envelope, ...JSON.parse(text) }) : text
}
