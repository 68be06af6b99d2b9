/** How a path reads after each decoding, the last one first; some servers decode twice, none five times. */
function readings(url: string) {
  const all = [url.split('?')[0]]
  while (all.length < 6 && all[0].includes('%'))
    all.unshift(all[0].replace(/%([\da-f]{2})/gi, (_, code) => String.fromCharCode(parseInt(code, 16))))
  return all
}

/** A path as the servers behind ours read it. */
export const pathOf = (url: string) => readings(url)[0].replace(/[\\/]+/g, '/')

/** Some servers drop a parameter like ";a=%2Fx" before they decode, others after: such a path has two meanings. */
export const isAmbiguous = (url: string) => readings(url).some(path => /;[^/;]*(%2f|%5c|\\)/i.test(path))

/** The same without what they overlook: parameters, blanks and control characters, and upper case. */
export const plainPath = (url: string) =>
  pathOf(url)
    .replace(/;[^/]*|\s|\p{Cc}/gu, '')
    .replace(/\/+/g, '/')
    .toLowerCase()
