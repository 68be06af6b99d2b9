const MARK = 'fileName='

/** The ERP decodes the file's name twice, and its addresses may come with blanks. */
export function fileAddress(url: string): string {
  const [start, name] = url.split(MARK)
  const whole = name === undefined ? url : start + MARK + encodeURIComponent(encodeURIComponent(name))
  return whole.replace(/\s/g, '')
}

/** The name under which a file is kept. */
export function fileName(url: string): string {
  const name = url.split(MARK)[1]?.split('&')[0] || new URL(url).pathname.split('/').at(-1) || '附件'
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}
