/** Values are encoded once, here, and decoded once, by the page host. Records and lists travel as JSON. */
export function route(path: string, query: Record<string, unknown> = {}): string {
  const pairs = Object.entries(query)
    .filter(([, value]) => value !== undefined)
    .map(([key, value]) => {
      const text = value === null ? '' : typeof value === 'object' ? JSON.stringify(value) : String(value)
      return `${encodeURIComponent(key)}=${encodeURIComponent(text)}`
    })
  return pairs.length ? `${path}${path.includes('?') ? '&' : '?'}${pairs.join('&')}` : path
}

/** Decodes what is encoded and leaves everything else, a stray "%" included, as it is. "+" stays "+". */
const decode = (text: string) =>
  text.replace(/(%[0-9a-f]{2})+/gi, run => {
    try {
      return decodeURIComponent(run)
    } catch {
      return run
    }
  })

export function parseAddress(url: string): { route: string; query: Record<string, string> } {
  const mark = url.indexOf('?')
  const path = mark < 0 ? url : url.slice(0, mark)
  const query: Record<string, string> = {}
  if (mark >= 0)
    for (const pair of url.slice(mark + 1).split('&')) {
      const equals = pair.indexOf('=')
      const key = equals < 0 ? pair : pair.slice(0, equals)
      if (key) query[decode(key)] = equals < 0 ? '' : decode(pair.slice(equals + 1))
    }
  return { route: path.replace(/^\/+/, ''), query }
}
