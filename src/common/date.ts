declare global {
  interface Date {
    /** Fills the first run of each of y, M, d, h, m, s, q (quarter) and S (milliseconds) of a pattern. */
    Format(pattern: string): string
  }
}

function fill(date: Date, pattern: string, fields: string) {
  const values: Record<string, number> = {
    M: date.getMonth() + 1,
    d: date.getDate(),
    h: date.getHours(),
    m: date.getMinutes(),
    s: date.getSeconds(),
    q: Math.floor((date.getMonth() + 3) / 3),
    S: date.getMilliseconds(),
  }
  let text = pattern.replace(/y+/, run => String(date.getFullYear()).padStart(4, '0').slice(-run.length))
  for (const field of fields) {
    // Milliseconds are never padded.
    text = text.replace(new RegExp(field === 'S' ? 'S' : field + '+'), run =>
      String(values[field]).padStart(run.length > 1 ? 2 : 1, '0'),
    )
  }
  return text
}

/** As `Format`, without q and S. */
export const formatDate = (date: Date, pattern = 'yyyy-MM-dd') => fill(date, pattern, 'Mdhms')

/** A moment, or now, as China's clocks show it: all servers go by these, wherever the phone is. */
export function chinaTime(moment: number | string = Date.now()): Date {
  const date = new Date(moment)
  date.setMinutes(date.getMinutes() + date.getTimezoneOffset() + 480)
  return date
}

export const inDays = (days: number, from = chinaTime()): Date => {
  const date = new Date(from)
  date.setDate(date.getDate() + days)
  return date
}

/** The same day of another year. */
export const inYears = (years: number, from = chinaTime()) =>
  new Date(from.getFullYear() + years, from.getMonth(), from.getDate())

export const dateHelper = { formatDate }

export type Moment = string | number | Date | null | undefined

/** Reads a server's moment, in whatever form; what is none is an invalid date. */
export function momentOf(value: Moment): Date {
  if (value instanceof Date) return value
  if (typeof value === 'number' || /^\d{13}$/.test(value ?? '')) return chinaTime(Number(value))
  const text = value ?? ''
  if (/T.*(Z|[+-]\d\d:?\d\d)$/.test(text)) return chinaTime(text.replace(/(\d\d)(\d\d)$/, '$1:$2'))
  // With slashes a day without a time is read as a local one.
  return new Date(
    text
      .replace('T', ' ')
      .replace(/\.\d+$/, '')
      .replaceAll('-', '/'),
  )
}

/** A server's date text in another form; a text that is no date stays as it is. */
export function dateFormat(value: Moment, pattern = 'yyyy-MM-dd ') {
  if (!value) return ''
  const date = momentOf(value)
  return isNaN(+date) ? String(value) : formatDate(date, pattern)
}

export function installDateFormat() {
  Object.defineProperty(Date.prototype, 'Format', {
    value(this: Date, pattern: string) {
      return fill(this, pattern, 'MdhmsqS')
    },
    writable: true,
    configurable: true,
  })
}
