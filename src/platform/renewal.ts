// A new version may be installed while the app is in use. What a phone hasn't loaded by then is gone, and no retry helps.
import { call } from './call'
import { modal } from './messages'

const ownScript = () => document.querySelector<HTMLScriptElement>('script[type=module]')!.getAttribute('src')!

async function isRenewed() {
  const page = await call('/', { timeout: 10_000 }).catch(() => undefined)
  // Any other page comes from somebody in between, say from a network that wants a login first.
  return !!page?.text.includes('id="app"') && !page.text.includes(ownScript())
}

/** Why files of the app didn't come: whether a new version has taken their place. */
const causes = new WeakMap<object, Promise<boolean>>()

/** Whether something failed for that reason. The user is told of it here, so any other reason would be a wrong one. */
export const isOutdated = async (reason: unknown) => !!(await causes.get(reason as object))

let asking = false

/** Offers a restart, now or later: what somebody has typed would be lost by it. */
export function watchRenewal() {
  addEventListener('vite:preloadError', async ({ payload }) => {
    const cause = isRenewed()
    causes.set(payload, cause)
    if (asking) return
    asking = true
    const content = '应用已更新，重新启动后才能打开新的内容。'
    const renewed = await cause
    if (renewed && (await modal({ content, confirmText: '重新启动', cancelText: '稍后' }))) location.reload()
    // What is missing on an open page tries again by itself: nobody is asked twice between two taps.
    if (renewed) addEventListener('pointerdown', () => (asking = false), { once: true })
    else asking = false
  })
}
