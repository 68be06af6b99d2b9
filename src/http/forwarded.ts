import { appConfig } from '@/common/config'
import { throughOurs } from '@/common/settings'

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
