// The item under inspection, as its check page hands it from screen to screen, and the report of its result.
import { getApp } from '@/App'
import { navBack, navTo, route } from '@/common/nav'
import { failureText } from '@/http/outcome'
import { request, type EhsReply } from '@/http/request'
import { openPages } from '@/platform/pages'

/** Travels as `cdata`: an item of a risk point, of high-risk work or of special equipment. */
export interface InspectionItemContext {
  /** 1 risk point scanned, 2 risk point from the task list, 3 high-risk work; special equipment has none. */
  inspectionType?: number | string

  riskId?: string
  clickLogContentId?: string
  clickInspectionLogId?: string
  riskContentId?: string
  /** What is checked. */
  riskInfluenceScope?: string
  riskTaskId?: string
  riskClassifityId?: string
  riskClassifityName?: string
  riskSubDeptId?: string
  riskBranchFactoryId?: string
  riskComponeyId?: string

  highriskTaskId?: string
  highriskLogId?: string
  highRiskContent?: string
  highRiskdeptId?: string
  highRiskcompanyId?: string
  highRiskfactoryId?: string

  inspectionLogContentId?: string
  specialContent?: string
  specialInspLogId?: string
  checkDate?: string
}

/** How the server answers a result: saved, saved as the last of its task, or not filed for want of an officer. */
export const InspectionCheckResult = { saved: 1, complete: 2, noOfficer: 3 } as const

/** What the tabs of the task lists count. */
export interface InspectionTaskCounts {
  noComplete: number
  complete: number
  overdue: number
}

/** The part of a task list that a call asks for. */
export interface EhsRowWindow {
  rowStart: number
  rowEnd: number
}

/** Pages count from 1. */
export const rowWindow = (page: number, size = 10): EhsRowWindow => ({
  rowStart: (page - 1) * size,
  rowEnd: page * size,
})

export const kindOf = (item: InspectionItemContext) => Number(item.inspectionType)

/** The checked item's own id, as its check page lists it. */
export const itemId = ({ clickLogContentId, highriskTaskId, inspectionLogContentId }: InspectionItemContext) =>
  clickLogContentId ?? highriskTaskId ?? inspectionLogContentId ?? ''

/** The result of a special-equipment item was reported by the form that found it faulty. */
export const awaitsResult = (item: InspectionItemContext) => [1, 2, 3].includes(kindOf(item))

export interface Finding {
  hiddenDangerName: string
  hiddenDangerContent: string
  /** As in the record. */
  photos: string
}

const inspectionUserId = () => getApp().getGlobalData().userId

/** What goes with the result of a risk point's item. */
export const riskPointItem = (item: InspectionItemContext) => ({
  riskId: item.riskId,
  inspectionLogContentId: item.clickLogContentId ?? '',
  inspectionLogId: item.clickInspectionLogId ?? '',
  riskContentId: item.riskContentId,
  riskTaskId: item.riskTaskId ?? '',
  inspectionUserId: inspectionUserId(),
  inspectionType: item.inspectionType,
})

/** The same for an item of dangerous work. */
export const highRiskItem = (item: InspectionItemContext) => ({
  inspectionUserId: inspectionUserId(),
  highriskLogId: item.highriskLogId,
  highRiskInspectionLogContentId: item.highriskTaskId,
  highRiskContent: item.highRiskContent,
  deptId: item.highRiskdeptId,
})

/** Reports an item as faulty. */
export function spotCheckMsgTijiao(
  item: InspectionItemContext,
  { photos: scenePhotosStr, hiddenDangerName, hiddenDangerContent }: Finding,
  kind = kindOf(item),
): Promise<EhsReply> {
  const inspectionResult = '2'
  if (kind === 3) return request('spotHighRiskCheckMsg', { ...highRiskItem(item), inspectionResult })
  const finding = { scenePhotosStr, inspectionResult, hiddenDangerName, hiddenDangerContent }
  return request('spotCheckMsgNew', { ...riskPointItem(item), ...finding })
}

/** Why a result was not taken, if it wasn't. */
export function resultRefusal({ data, ...reply }: EhsReply, noOfficer = '隐患录入失败，该部门没有安全员') {
  const result = Number(data)
  if (result === InspectionCheckResult.saved || result === InspectionCheckResult.complete) return
  return result === InspectionCheckResult.noOfficer ? noOfficer : failureText(reply)
}

/** Said after the last item of a task. */
export const taskCompleted = '恭喜您已经巡检完成'

const TASK_LISTS: Record<number, string> = {
  2: '/pages/business/service/wdxjrw/rw_qingdan/rw_list',
  3: '/pages/business/service/GWZY/inspectionHighRiskLog-list',
}

/** The screens on which an item gets from its check page to the form that files what was found. */
const ofItem = /\/(xj_detail|jcmx|gwzy_dj|gwzy_jcmx|tzsb_dj|yhlr|yhlr_hb|wzlr)(_qoz)?$/

const pagesOfItem = () => {
  const pages = openPages()
  return pages.slice(pages.findLastIndex(({ route }) => !ofItem.test(route)) + 1)
}

/** Leaves them all, for one of them could report the item once more, as clean. */
export const leaveItem = () => navBack(pagesOfItem().length)

/** Back to the check page, if it lies below: it keeps its place, and shows the item as checked now. */
export function backToChecks() {
  const pages = pagesOfItem()
  const isThere = /\/(xj_detail|gwzy_dj)(_qoz)?$/.test(pages[0]?.route)
  if (isThere) navBack(pages.length - 1)
  return isThere
}

/** The finished task's place is the list of tasks. */
export function toTaskList(item: InspectionItemContext) {
  const list = TASK_LISTS[kindOf(item)]
  const below = openPages().at(-1)!.route
  if (list && !`/${below}`.startsWith(list)) navTo(list)
}

/** Opens the check page of the item anew. */
export function toCheckPage(item: InspectionItemContext, kind = kindOf(item)) {
  const { riskId: scanQRResultId, riskTaskId, riskClassifityName } = item
  const { riskBranchFactoryId, riskComponeyId, riskSubDeptId } = item
  const { highriskLogId, highriskTaskId, highRiskcompanyId, highRiskfactoryId, highRiskdeptId } = item
  if (kind === 3)
    return navTo(
      route('/pages/business/service/GWZY/GWZY_DJ/gwzy_dj', {
        highriskLogId,
        highriskTaskId,
        highRiskcompanyId,
        highRiskfactoryId,
        highRiskdeptId,
      }),
    )
  const ofTask = { riskTaskId, riskClassifityName, riskBranchFactoryId, riskComponeyId, riskSubDeptId, type: 1 }
  navTo(
    route('/pages/business/service/wdxjrw/rw_qingdan/xj_detail', {
      scanQRResultId,
      ...(kind === 2 && ofTask),
      inspectionType: kind,
    }),
  )
}
