// The CRM's own tabs. The server decides which of them a user has, and in which order.
import { getApp } from '@/App'
import { appConfig } from '@/common/config'
import { navTo, route } from '@/common/nav'
import type { CrmMenuNode } from '@/store'
import { caches } from './caches'

interface FrameTab {
  text: string
  icon: string
  /** None for the assessment, which is a page of an outside system. */
  page?: string
}

export type FrameKey = 'tabControlCabin' | 'tabReport' | 'tabBusiness' | 'tabAssess'
export const frameTabs: Record<FrameKey, FrameTab> = {
  tabControlCabin: { text: '驾驶舱', icon: 'jsc', page: '/pages/crm/controlCabin/controlCabin' },
  tabReport: { text: '报表', icon: 'chart', page: '/pages/crm/report/index' },
  tabBusiness: { text: '业务', icon: 'yw', page: '/pages/crm/business/index' },
  tabAssess: { text: '考核', icon: 'sp' },
}

/** The user's menu, as the CRM button has stored it. */
export const crmMenu = () => caches.get<CrmMenuNode>('appMenuPermisions') ?? []

export const tabsIn = (menu: readonly CrmMenuNode[]) =>
  menu.map(({ menuLink }) => menuLink as FrameKey).filter(key => Object.hasOwn(frameTabs, key))

export function openAssessment(name = frameTabs.tabAssess.text) {
  const userId = encodeURIComponent(getApp().getGlobalData().userId)
  navTo(route('/pages/webView/webView', { url: `${appConfig.crmAssessPageUrl}?userId=${userId}` }), { name })
}
