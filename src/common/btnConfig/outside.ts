// Buttons that lead out of the app's own screens: the report server, outside systems and the CRM.
import { getApp } from '@/App'
import { crmUtil } from '@/areas/crm/util'
import { appConfig } from '@/common/config'
import { navTo, route, switchTab } from '@/common/nav'
import { msg } from '@/common/util'
import { request } from '@/http/request'
import { store } from '@/store'
import { codeOf, nameOf } from './clicks'
import { reportAddress } from './reportAddress'
import type { TappedItem } from './types'

/** The token by which the low-code platform knows its visitor. */
export const hrAuditTokenEncoder = {
  encode: (userId: string) => encodeURIComponent(btoa(String.fromCharCode(...new TextEncoder().encode(userId)))),
}

const hrAuditAddress = (userId: string) =>
  `${appConfig.lowCodePageRoot}/mbos/page/loadPage?appid=10036&storeEid=21231&path=lczs2&name=lczslist.custom` +
  `&eid=K172K145K106K107K103&token=${hrAuditTokenEncoder.encode(userId)}`

const openPage = (url: string, name: string, isBackBtn?: 'hide') =>
  navTo(route('/pages/webView/webView', { url, isBackBtn }), { name })

const crmStart: Record<string, string> = {
  tabControlCabin: '/pages/crm/controlCabin/controlCabin',
  tabReport: '/pages/crm/report/index',
  tabBusiness: '/pages/crm/business/index',
}

async function enterCrm(userId: string, name: string) {
  let permissions
  try {
    if (!crmUtil.checkCrmTokenIsValid()) await crmUtil.getCrmToken()
    permissions = await store.getCrmPermissionLists()
  } catch {
    // The CRM client has said why.
    return
  }
  if (!permissions) return
  if (!permissions.length) return msg('您没有权限')
  const { menuLink } = permissions[0]
  if (menuLink === 'tabAssess')
    return openPage(`${appConfig.crmAssessPageUrl}?userId=${encodeURIComponent(userId)}`, name)
  if (crmStart[menuLink]) navTo(crmStart[menuLink], { name })
}

export async function toIntegrationOrReport(item: TappedItem) {
  const code = item.serviceId || codeOf(item)
  const name = nameOf(item)
  const { userId, user } = getApp().getGlobalData()

  if (code === 'many') return switchTab('/pages/business/approve/approve-menu')
  if (code === 'crm') return enterCrm(userId, name)
  if (code === 'HRSPLB') return openPage(hrAuditAddress(userId), name)
  const report = reportAddress(code, { userId, companyCode: user.companyCode ?? '' })
  if (report) return openPage(report, name)

  const reply = await request('getIntegrationUrl', {}, { type: code, userId })
  if (!reply._state || !reply.object) return msg(reply.returnMessage || '请求失败')
  openPage(reply.object, name, code === 'HRCCSQ' ? 'hide' : undefined)
}
