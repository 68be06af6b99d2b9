/** A path as the servers behind ours read it; some decode twice, none five times. */
export function pathOf(url: string): string {
  let [path] = url.split('?')
  for (let times = 0; times < 5 && path.includes('%'); times++)
    path = path.replace(/%([\da-f]{2})/gi, (_, code) => String.fromCharCode(parseInt(code, 16)))
  return path.replace(/[\\/]+/g, '/')
}

/** The same without what they overlook: parameters, blanks around a step, and upper case. */
export const plainPath = (url: string) =>
  pathOf(url)
    .replace(/;[^/]*/g, '')
    .toLowerCase()
    .split('/')
    .map(step => step.trim())
    .filter((step, index) => step || !index)
    .join('/')
