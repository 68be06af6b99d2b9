/** A path as the servers behind ours read it; some decode twice. */
export function pathOf(url: string): string {
  let [path] = url.split('?')
  for (let before; before !== path;) {
    before = path
    path = path.replace(/%([\da-f]{2})/gi, (_, code) => String.fromCharCode(parseInt(code, 16)))
  }
  return path.replace(/[\\/]+/g, '/')
}

/** The same without what they overlook: parameters, blanks around a step, and upper case. */
export const plainPath = (url: string) =>
  pathOf(url)
    .replace(/;[^/]*/g, '')
    .replace(/\s*\/\s*/g, '/')
    .toLowerCase()
