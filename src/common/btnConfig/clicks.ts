// Ways that several buttons share, or that need more than an address.
import { navTo, route } from '@/common/nav'
import { toast } from '@/platform/messages'
import { topPage } from '@/platform/pages'
import { scanCode } from '@/platform/scanner'
import type { TappedItem } from './types'

const SCREEN_CHANGE = 500

export const nameOf = (item: TappedItem) => item.butName ?? item.title ?? ''
export const codeOf = (item: TappedItem) => item.butCode ?? item.btncode ?? ''

export const noWay = () => toast('页面暂时无法跳转！')

/** The lean form of a type; without data a new, empty one. */
export function toJYYWdetail(type: string, data: unknown = '') {
  navTo(route('/pages/business/service/JYYW/leanhead-detail', { type, data }))
}

function toBidManage(item: TappedItem) {
  const title = nameOf(item)
  const query = { title, serviceId: codeOf(item) }
  navTo(route('/pages/business/approve/custom/BidManage-list', query), { name: title })
}

const decidedTogether = ['CLSPLB', 'OASPLB', 'FKSPLB']

function toApproveListIntegration(item: TappedItem) {
  const title = nameOf(item)
  const serviceId = codeOf(item)
  const query = { title, serviceId, isSelectMany: decidedTogether.includes(serviceId) }
  navTo(route('/pages/business/approve/approve-list-integration', query), { name: title })
}

function toPayslip(item: TappedItem) {
  const name = nameOf(item)
  navTo(route('/pages/business/query/custom/paybillbefore', { code: codeOf(item), name }), { name })
}

async function scanInspectionClick() {
  const from = topPage()
  const scanned = await scanCode().catch(() => '')
  if (!scanned) return
  setTimeout(() => {
    // Whoever has left the menu meanwhile isn't pulled away.
    if (topPage() !== from) return
    navTo(route('/pages/business/service/smxj/xjym', { scanQRResultId: scanned, inspectionType: 1 }))
  }, SCREEN_CHANGE)
}

export const clicks = { toBidManage, toApproveListIntegration, toPayslip, scanInspectionClick, nowhere: noWay }
