// How a record becomes text: for addresses, form bodies and navigation.

const isRecord = (value: unknown): value is Record<string, unknown> =>
  Object.prototype.toString.call(value) === '[object Object]'

/** The fields of a record, nested ones under bracketed names: `b[0]`, `c[key]`. Nothing is encoded. */
export function flatten(record: object): [name: string, value: string][] {
  const add = (name: string, value: unknown): [string, string][] =>
    Array.isArray(value) || isRecord(value)
      ? Object.entries(value).flatMap(([key, item]) => add(`${name}[${key}]`, item))
      : [[name, String(value ?? '')]]
  return Object.entries(record).flatMap(([key, value]) => add(key, value))
}

/** The top-level fields of a record; a list's values joined by commas, records as JSON. */
function topFields(record: object): [string, string][] {
  const text = (value: unknown) =>
    isRecord(value) || (Array.isArray(value) && value.some(item => typeof item === 'object'))
      ? JSON.stringify(value)
      : String(value ?? '')
  return Object.entries(record).map(([key, value]) => [key, text(value)])
}

const encoded = (fields: [string, string][]) =>
  fields.map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(value)}`).join('&')

export const append = (url: string, query: string) =>
  url + (url.includes('?') ? (/[?&]$/.test(url) ? '' : '&') : '?') + query

export function withQuery(url: string, data: unknown) {
  const query = isRecord(data) ? encoded(topFields(data)) : ''
  return query ? append(url, query) : url
}

/** The body of a call. In a flat form nested values go as one text each. */
export function bodyText(data: unknown, contentType: string, flat?: boolean): string {
  if (typeof data === 'string') return data
  if (!contentType.includes('application/x-www-form-urlencoded') || !isRecord(data)) return JSON.stringify(data)
  return encoded(flat ? topFields(data) : flatten(data))
}

/** A copy that later changes of the original don't reach. */
export function snapshot<T>(value: T): T {
  if (Array.isArray(value)) return value.map(snapshot) as T
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, snapshot(item)])) as T
}
