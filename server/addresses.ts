// What an address on a server behind ours leads to, however it is spelled.
import { pathOf } from '../src/common/paths'
import { throughOurs, type AppSettings } from '../src/common/settings'
import { endpoint, type EndpointName } from '../src/http/urls'
import type { ServerSettings } from './settings'

/** Whether a path has a step like "..", with which it would leave its folder. "..." is a name, or a reason that somebody typed. */
export const climbs = (path: string) => /\/(?!\.{3,}(\/|$))\s*\.[.\s]*(;[^/]*)?(\/|$)/.test(path)

/** Where a call of the app's table goes. */
export function addressOf(name: EndpointName, settings: AppSettings): string {
  const { root, url } = endpoint(name)!
  return settings[root as Exclude<typeof root, 'ehsBaseUrl'>] + url.split('?')[0]
}

/**
 * Tells which addresses are files: those may be asked for by whatever shows a picture or an attachment. `more` is written
 * like the setting.
 */
export function fileTest(settings: ServerSettings, forwarded: Record<string, string>, more = '') {
  const { baseUrl, leanImgUrl, leanImgIntranetUrl, mealImgHost, leaveAnnexUrl } = settings
  const places = [
    settings.invoiceUrl,
    settings.repairImgUrl,
    settings.reportImgOuterUrl,
    settings.reportImgInnerUrl,
    settings.trainResourceUrl,
    leanImgUrl + '/',
    leanImgIntranetUrl + '/',
    mealImgHost + '/jeecg-boot/sys/common/static/',
    leaveAnnexUrl + 'qjAnnex/',
    settings.ehsBaseUrl_qoz + 'profile/',
    settings.ehsBaseUrl_ux + 'profile/',
    'member-book-v2.pdf',
    ...`${settings.filePlaces} ${more}`.split(/\s+/).filter(Boolean),
  ].flatMap(place => {
    const { origin, pathname, href } = new URL(place, 'http://ours' + baseUrl)
    const path = origin === 'http://ours' ? pathname : throughOurs(href, forwarded)
    return path ? [pathOf(path)] : []
  })
  return (url: string) => {
    const path = pathOf(url)
    return places.some(place => (place.endsWith('/') ? path.startsWith(place) && path !== place : path === place))
  }
}
