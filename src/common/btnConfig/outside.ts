// Buttons that lead out of the app's own screens: the report server, outside systems and the CRM.
import { getApp } from '@/App'
import { frameTabs, openAssessment, tabsIn } from '@/areas/crm/frame'
import { crmUtil } from '@/areas/crm/util'
import { appConfig } from '@/common/config'
import { navTo, route, switchTab } from '@/common/nav'
import { failureText } from '@/http/outcome'
import { request } from '@/http/request'
import { toast } from '@/platform/messages'
import { topPage } from '@/platform/pages'
import { store, type CrmMenuNode } from '@/store'
import { codeOf, nameOf } from './clicks'
import { reportAddress } from './reportAddress'
import type { TappedItem } from './types'

/** The token by which the low-code platform knows its visitor. */
const hrAuditTokenEncoder = {
  encode: (userId: string) => encodeURIComponent(btoa(String.fromCharCode(...new TextEncoder().encode(userId)))),
}

const hrAuditAddress = (userId: string) =>
  `${appConfig.lowCodePageRoot}/mbos/page/loadPage?appid=10036&storeEid=21231&path=lczs2&name=lczslist.custom` +
  `&eid=K172K145K106K107K103&token=${hrAuditTokenEncoder.encode(userId)}`

const openPage = (url: string, name: string, isBackBtn?: 'hide') =>
  navTo(route('/pages/webView/webView', { url, isBackBtn }), { name })

/** Nothing when there is no way in; the CRM client has said why. */
async function crmMenu() {
  try {
    if (!crmUtil.checkCrmTokenIsValid()) await crmUtil.getCrmToken()
    return await store.getCrmPermissionLists()
  } catch {
    return
  }
}

function enterCrm(menu: CrmMenuNode[], name: string) {
  const [first] = tabsIn(menu)
  if (!first) return toast('您没有权限')
  const { page } = frameTabs[first]
  if (page) navTo(page, { name })
  else openAssessment(name)
}

export async function toIntegrationOrReport(item: TappedItem) {
  const code = item.serviceId || codeOf(item)
  const name = nameOf(item)
  const { userId, user } = getApp().getGlobalData()

  if (code === 'many') return switchTab('/pages/business/approve/approve-menu')
  if (code === 'HRSPLB') return openPage(hrAuditAddress(userId), name)
  const report = reportAddress(code, { userId, companyCode: user.companyCode ?? '' })
  if (report) return openPage(report, name)

  // Whoever has gone elsewhere while the server was thinking isn't pulled away.
  const from = topPage()
  if (code === 'crm') {
    const menu = await crmMenu()
    if (menu && topPage() === from) enterCrm(menu, name)
    return
  }
  const reply = await request('getIntegrationUrl', {}, { type: code, userId })
  if (!reply._state || !reply.object) return toast(failureText(reply))
  if (topPage() === from) openPage(reply.object, name, code === 'HRCCSQ' ? 'hide' : undefined)
}
