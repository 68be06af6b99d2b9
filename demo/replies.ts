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
/** Employee numbers are texts everywhere. */
const isId = (name: string, value: unknown) => /^id$|Id$/.test(name) && isNumber(value) && String(value).length !== 6

/**
 * How each server writes what an area answers. With `CARELESS=1` they do it as real ones may: the ERP has texts for numbers,
 * null for what is empty, and no code beside its rows; the safety and training servers leave out what is empty, and their ids
 * are numbers, as are those of the CRM.
 */
export function written(server: string, answer: any): string {
  if (!process.env.CARELESS) return JSON.stringify(answer)
  const sparing = (name: string, value: unknown) =>
    value === '' || value === null ? undefined : isId(name, value) ? Number(value) : value
  if (server.startsWith('ehs') || server === 'train') return JSON.stringify(answer, sparing) || ''

  const isList = answer?.returnCode === '0' && answer.beans?.length && !answer.object && !answer.bean
  const loose = (name: string, value: unknown) => {
    if (value === '') return null
    if (server === 'crm') return isId(name, value) ? Number(value) : value
    return typeof value === 'number' && server === 'erp' ? String(value) : value
  }
  return JSON.stringify(isList ? { beans: answer.beans } : answer, loose)
}
