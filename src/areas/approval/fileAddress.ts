import { appConfig } from '@/common/config'
import { addressThere } from '@/http/forwarded'
import { isWebAddress, ownAddress } from '@/platform/runtime'

/** The ERP's texts may leave out its server, or also the folder in which it stands there. */
export function wholeAddress(address: string): string | undefined {
  if (!address || isWebAddress(address)) return address || undefined
  const { baseUrl } = appConfig
  const folder = ownAddress(addressThere(baseUrl))
  const root = new URL(ownAddress(addressThere(baseUrl.split('/', 2).join('/') + '/'))).pathname
  // What is asked for stays as it was written: it is encoded where it is sent.
  const [, given, asked] = /^([^?]*)(.*)$/s.exec(address)!
  const path = /^\/(?!\/)/.test(given) && !given.startsWith(root) ? root + given.slice(1) : given
  const { href } = URL.canParse(path, folder) ? new URL(path, folder) : { href: '' }
  return isWebAddress(href) ? href + asked : undefined
}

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
