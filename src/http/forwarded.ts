import { appConfig } from '@/common/config'
import { throughOurs } from '@/common/settings'
import { isWebAddress, ownAddress } from '@/platform/runtime'

/**
 * A page can't call other servers itself: the path on our own server that leads to a whole address, where ours forwards
 * to its server.
 */
export function pathThroughOurs(address: string): string | undefined {
  if (!URL.canParse(address)) return
  const { origin, pathname, search } = new URL(address)
  if (origin === globalThis.location?.origin) return pathname + search
  return throughOurs(address, appConfig.forwarded)?.split('#')[0]
}

/** The same, or the address itself. */
export const reachable = (address: string) => (isWebAddress(address) && pathThroughOurs(address)) || address

/** What a path on our own server is called on the server to which ours forwards it. */
export function addressThere(path: string): string {
  const [there, ours] = Object.entries(appConfig.forwarded ?? {}).find(([, ours]) => path.startsWith(ours)) ?? ['', '']
  return there + path.slice(ours.length)
}

/**
 * The title of a page to which a text leads. It may look like the app: unless the settings name its server, it can't hide
 * where it comes from.
 */
export function titleOfLink(address: string, title?: string): string | undefined {
  if (!isWebAddress(address)) return title
  const { origin, host } = new URL(address)
  const named = [ownAddress('/'), ...Object.values(appConfig), ...Object.keys(appConfig.forwarded ?? {})]
  return named.some(one => isWebAddress(String(one)) && new URL(String(one)).origin === origin) ? title : host
}
