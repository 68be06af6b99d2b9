// What a scanned login code stands for.
import { appConfig } from '@/common/config'
import { pathThroughOurs } from '@/http/forwarded'
import { isOwnCall } from '@/http/ownCalls'
import { isWebAddress } from '@/platform/runtime'

export type ScannedLogin = { kind: 'OA'; loginkey: string } | { kind: 'HR' | 'ERP'; address: string }

export function readCode(text: string): ScannedLogin {
  if (text.includes('loginkey')) {
    const piece = text
      .split(/[?&]/)
      .slice(1)
      .findLast(piece => piece.includes('loginkey'))
    if (piece !== undefined) return { kind: 'OA', loginkey: piece.split('=')[1] ?? '' }
  } else if (isTrainingSite(text)) return { kind: 'HR', address: text }
  return { kind: 'ERP', address: text }
}

const isTrainingSite = (text: string) =>
  isWebAddress(text) &&
  isWebAddress(appConfig.hrTrainingSite) &&
  new URL(text).origin === new URL(appConfig.hrTrainingSite).origin

/**
 * Anybody can stick a code on a wall: a scanned address is called only on the ERP server, or on one of the further
 * servers that the installation names, and only if it is none of the app's own calls. Any other gives nothing.
 */
export function callable(text: string): string | undefined {
  const path = isWebAddress(text) ? pathThroughOurs(text) : undefined
  const erp = appConfig.baseUrl.split('/', 2).join('/') + '/'
  if (path && !isOwnCall(path) && [erp, '/others/'].some(root => path.startsWith(root))) return new URL(text).href
}
