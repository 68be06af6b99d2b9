import { version } from '../../package.json'
import { ability } from './ability'
import { hideLoading, showLoading } from './messages'

export interface WaitingDialog {
  setTitle(title: string): void
  close(): void
}

const agent = globalThis.navigator?.userAgent ?? ''
const isIos = /iPhone|iPad|iPod/.test(agent)

/** The phone and the app's own program on it. */
export const runtime = ability('runtime', {
  /** "android", "ios" or, on a desk computer, "web". */
  platform: /Android/.test(agent) ? 'android' : isIos ? 'ios' : 'web',
  brand: isIos ? 'Apple' : (agent.match(/Android[^;)]*; ([^;)]+)/)?.[1].trim() ?? 'browser'),
  /** False in a browser, where nothing can be installed. */
  isApp: false,
  versionName: version as string,
  versionCode: version.split('.').reduce((code, part) => code * 100 + Number(part), 0),

  installPackage: (_file: Blob): Promise<void> => Promise.reject(new Error('浏览器无法安装')),
  /** Has iOS install the build that a manifest of the distribution service describes. */
  installManifest: (_manifestUrl: string): Promise<void> => Promise.reject(new Error('浏览器无法安装')),
  /** Opens a web address outside the app. */
  async openAddress(url: string): Promise<void> {
    if (!isWebAddress(url)) throw new Error('地址无效')
    if (!window.open(url, '_blank', 'noopener,noreferrer') && !navigator.userActivation?.hasBeenActive)
      throw new Error('浏览器拦截了新窗口')
  },
  callPhone(number: string): void {
    location.href = 'tel:' + number.replace(/[^\d+*#]/g, '')
  },
  quit(): void {
    window.close()
  },

  /** "dark" is dark text. A browser picks the contrast of its own bar. */
  setStatusBarStyle(_style: 'dark' | 'light'): void {},
  /** Says whether the screen was turned; most browsers only turn it in full screen. */
  async lockOrientation(to: 'portrait' | 'landscape'): Promise<boolean> {
    try {
      await (screen.orientation as any).lock(to === 'portrait' ? 'portrait-primary' : 'landscape-primary')
      return true
    } catch {
      return false
    }
  },
  setIconBadge(count: number): void {
    const done = count > 0 ? (navigator as any).setAppBadge?.(count) : (navigator as any).clearAppBadge?.()
    done?.catch?.(() => {})
  },
  showWaiting(title: string): WaitingDialog {
    showLoading(title, true)
    return { setTitle: text => showLoading(text, true), close: hideLoading }
  },
})

/** Addresses from outside are shown and opened only when they lead to the web. */
export function isWebAddress(url: unknown): url is string {
  return typeof url === 'string' && /^https?:\/\/[^/]/i.test(url.trim()) && URL.canParse(url)
}
