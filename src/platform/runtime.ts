import { version } from '../../package.json'
import { ability } from './ability'
import { hideLoading, showLoading } from './messages'

export interface WaitingDialog {
  setTitle(title: string): void
  close(): void
}

interface Runtime {
  /** "android", "ios" or, on a desk computer, "web". */
  platform: string
  brand: string
  /** A browser knows little more than the phone's system. */
  model: string
  /** False in a browser, where nothing can be installed. */
  isApp: boolean
  versionName: string
  versionCode: number

  installPackage(file: Blob): Promise<void>
  /** Has iOS install the build that a manifest of the distribution service describes. */
  installManifest(manifestUrl: string): Promise<void>
  /** Opens a web address outside the app. */
  openAddress(url: string): Promise<void>
  callPhone(number: string): void
  quit(): void

  /** "dark" is dark text. */
  setStatusBarStyle(style: string): void
  /** Says whether the phone turned the screen; most browsers only do so in full screen. */
  lockOrientation(to: 'portrait' | 'landscape'): Promise<boolean>
  /** Whether two fingers may enlarge what is shown. */
  setZoomable(on: boolean): void
  /** The number on the app's icon; 0 removes it. */
  setIconBadge(count: number): void
  showWaiting(title: string): WaitingDialog
}

const agent = globalThis.navigator?.userAgent ?? ''
const isIos = /iPhone|iPad|iPod/.test(agent)
const cannotInstall = async () => {
  throw new Error('浏览器无法安装')
}

export const runtime = ability<Runtime>('runtime', {
  platform: /Android/.test(agent) ? 'android' : isIos ? 'ios' : 'web',
  brand: isIos ? 'Apple' : (agent.match(/Android[^;)]*; ([^;)]+)/)?.[1].trim() ?? 'browser'),
  model: agent.match(/iPhone|iPad|iPod|Android [\d.]+/)?.[0] ?? 'web',
  isApp: false,
  versionName: version,
  versionCode: version.split('.').reduce((code, part) => code * 100 + Number(part), 0),

  installPackage: cannotInstall,
  installManifest: cannotInstall,
  async openAddress(url) {
    if (!isWebAddress(url)) throw new Error('地址无效')
    window.open(url, '_blank', 'noopener,noreferrer')
  },
  callPhone(number) {
    location.href = 'tel:' + number.replace(/[^\d+*#]/g, '')
  },
  quit: () => window.close(),

  // A browser picks the contrast of its own bar.
  setStatusBarStyle() {},
  async lockOrientation(to) {
    try {
      await (screen.orientation as any).lock(to + '-primary')
      return true
    } catch {
      return false
    }
  },
  setZoomable(on) {
    const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
    if (viewport) viewport.content = viewport.content.replace(/maximum-scale=\d+/, 'maximum-scale=' + (on ? 5 : 1))
  },
  setIconBadge(count) {
    const phone = navigator as any
    const done = count > 0 ? phone.setAppBadge?.(count) : phone.clearAppBadge?.()
    done?.catch(() => {})
  },
  showWaiting(title) {
    showLoading(title, true)
    return { setTitle: text => showLoading(text, true), close: hideLoading }
  },
})

/** A path of our own as an address that others can open. */
export const ownAddress = (path: string) => new URL(path, location.href).href

/** What the server wrote into the page for us. */
export function pageSettings(): object {
  const text = globalThis.document?.getElementById('settings')?.textContent
  return text ? JSON.parse(text) : {}
}

// Phones that are still in use came before it.
URL.canParse ??= (url, base) => {
  try {
    return !!new URL(url, base)
  } catch {
    return false
  }
}

/** Addresses from outside are shown and opened only when they lead to the web. */
export const isWebAddress = (url: string) => /^https?:\/\/[^/]/i.test(url) && URL.canParse(url)

/** Whether a page can stand inside the app: in one that came over https, those that only speak http stay blank. */
export const canEmbed = (url: string) => isWebAddress(url) && (location.protocol !== 'https:' || /^https:/i.test(url))
