// The navigation services that every screen uses.
import { back, openPage, prevPage, type OpenOptions } from '@/platform/pages'
import { log } from '@/common/log'

export { prevPage, reLaunch, redirectTo, route, switchTab } from '@/platform/pages'

/** Opens a page; `name` is the button that led there. Build the address with `route`. */
export function navTo(url: string, options: Pick<OpenOptions, 'name'> = {}) {
  log.warn('跳转页面=> ', url)
  openPage(url, { ...options, animated: true })
}

export function navBack(delta = 1) {
  log.info('返回按钮')
  back(delta)
}

/** For a screen that has saved something: the page below reloads itself, then this one closes. */
export function returnPage() {
  log.info('返回上一页,并调用上一页的refreshData')
  const below = prevPage()
  if (!below) return
  below.refreshData?.()
  back()
}
