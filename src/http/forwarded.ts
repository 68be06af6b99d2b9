import { appConfig } from '@/common/config'

/**
 * A page can't call other servers itself: the path on our own server that leads to a whole address, where ours forwards
 * to its server. Compared as browsers read addresses, so that no "..", port or upper case leads elsewhere.
 */
export function pathThroughOurs(address: string): string | undefined {
  if (!URL.canParse(address)) return
  const { href, origin, pathname, search } = new URL(address)
  if (origin === globalThis.location?.origin) return pathname + search
  for (const [root, path] of Object.entries(appConfig.forwarded ?? {})) {
    const start = new URL(root).href
    if (href.startsWith(start)) return path + href.slice(start.length).split('#')[0]
  }
}
