import type { Call, Demo } from './kit'

/**
 * The part of a list that a call asks for, in whichever of the four ways it does: `pageNumber` and `limit` (ERP),
 * `pageNum` and `pageSize` (EHS, CRM; the CRM's `pageFlag` 0 means all), `rowStart` and `rowEnd` in the path or the body.
 */
export function paged<Row>(rows: Row[], call: Call): Row[] {
  const asked = { ...call.data, ...call.params } as Record<string, unknown>
  const number = (name: string) => (asked[name] == null || asked[name] === '' ? undefined : Number(asked[name]))
  const start = number('rowStart')
  if (start !== undefined) return rows.slice(start, number('rowEnd') ?? start + 10)
  if (String(asked.pageFlag ?? '') === '0' || String(asked.pageFlag ?? '') === 'false') return rows
  const page = number('pageNumber') ?? number('pageNum')
  if (page === undefined) return rows
  const size = number('limit') ?? number('pageSize') ?? 10
  return rows.slice((page - 1) * size, page * size)
}

/** Records with a life: most of an area's file is their data and their states. */
export class Collection<Row extends object> {
  private last = 1000
  constructor(
    readonly rows: Row[],
    readonly key: keyof Row & string,
    readonly state?: keyof Row & string,
  ) {
    for (const row of rows) this.last = Math.max(this.last, Number(row[key]) || 0)
  }

  find(id: unknown): Row | undefined {
    return this.rows.find(row => String(row[this.key]) === String(id))
  }

  /** The asked page of the rows that fit, newest first as they lie. */
  page(call: Call, fits: (row: Row) => boolean = () => true): { rows: Row[]; total: number } {
    const all = this.rows.filter(fits)
    return { rows: paged(all, call), total: all.length }
  }

  /** Changes the row with the same key, or adds a new one at the top. */
  save(row: Partial<Row>): Row {
    const known = row[this.key] ? this.find(row[this.key]) : undefined
    if (known) return Object.assign(known, row)
    const id = row[this.key] || String(++this.last)
    const added = { ...row, [this.key]: id } as Row
    this.rows.unshift(added)
    return added
  }

  /** Moves a row on, only from the states named; nothing when it has left them, as after a second tap. */
  move(id: unknown, from: unknown[], to: unknown, also: Partial<Row> = {}): Row | undefined {
    const row = this.find(id)
    if (!row || !this.state || !from.map(String).includes(String(row[this.state]))) return undefined
    return Object.assign(row, also, { [this.state]: to })
  }

  remove(id: unknown): boolean {
    const at = this.rows.findIndex(row => String(row[this.key]) === String(id))
    if (at < 0) return false
    this.rows.splice(at, 1)
    return true
  }
}

export const collection = <Row extends object>(
  rows: Row[],
  key: keyof Row & string,
  state?: keyof Row & string,
): Collection<Row> => new Collection(rows, key, state)

/** What the ERP sends of a list: a page of its rows, and how many pages there are. */
export function pageOf<Row extends object>(
  rows: Collection<Row>,
  call: Call,
  fits?: (row: Row) => boolean,
  shown: (row: Row) => object = row => row,
) {
  const page = rows.page(call, fits)
  const bean = {
    currentPage: Number(call.data.pageNumber || 1),
    totalPages: Math.ceil(page.total / Number(call.data.limit || 10)),
  }
  return { beans: page.rows.map(shown), bean }
}

/** One state per company: `const loans = byCompany(code => collection(...))`, then `loans(call)`. */
export function byCompany<State>(make: (company: string) => State): (call: Call) => State {
  const states = new Map<string, State>()
  return call => {
    const code = call.company.companyCode || '100'
    if (!states.has(code)) states.set(code, make(code))
    return states.get(code)!
  }
}

/** What several areas share of a server's data is made once for it. */
export function ofServer<State>(make: (demo: Demo) => State): (demo: Demo) => State {
  const kept = new WeakMap<Demo, State>()
  return demo => {
    if (!kept.has(demo)) kept.set(demo, make(demo))
    return kept.get(demo)!
  }
}
