// What the servers answer, and what the request layer adds to it.

export interface Transport {
  /** 1: an HTTP answer of at most 200 came. */
  readonly _state: 0 | 1
  /** Why no answer came; empty when one did. */
  readonly _errMsg: string
  readonly _code?: number
  readonly _header?: Readonly<Record<string, string>>
}

/** `returnCode` "0" is success for most endpoints. One payload field is filled: a record, counters or a list. */
export interface ErpReply<Row = any> extends Transport {
  returnCode?: string
  returnMessage?: string
  object?: Row
  bean?: Row
  beans?: Row[]
}

/** Some endpoints answer the bare payload instead: see `bare`. */
export interface EhsReply<Row = any> extends Transport {
  /** 0 success, 500 failure. */
  code?: number
  msg?: string
  rows?: Row[]
  total?: number
  data?: any
}

export interface AuxReply<Row = any> extends Transport {
  success?: boolean
  message?: string
  result?: Row
}

export type OutsideReply<Row = any> = Transport & Partial<Row>

/** The reply of an EHS endpoint that sends its record or list without an envelope. */
export const bare = <Payload>(reply: EhsReply) => reply as unknown as Payload

/** Attaches the transport fields where copying, iterating and JSON don't see them. */
export function toReply(body: unknown, transport: Transport): Transport {
  const reply =
    typeof body === 'object' && body !== null ? body : body === undefined || body === null ? {} : { data: body }
  for (const [key, value] of Object.entries(transport)) Object.defineProperty(reply, key, fixed(value))
  return reply as Transport
}

// A reactive proxy must hand out a fixed field's very value, so the headers are frozen: Vue leaves frozen records alone.
const fixed = (value: unknown): PropertyDescriptor => ({
  value: Object.freeze(value),
  enumerable: false,
  writable: false,
  configurable: false,
})
