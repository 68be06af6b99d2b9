// The messages by which shipping plans reach their approver.
import { linesOf } from '@/areas/crm/lines'
import type { ApprovalList } from '@/areas/crmApproval/flows'
import { crmUrls } from '@/areas/crm/urls'
import { crmUtil } from '@/areas/crm/util'
import { route } from '@/common/nav'

export interface CrmApprovalMessage {
  messageId: string
  /** The plan. */
  orderId: string
  nodeId: string
  receiveEmpId: string
  orderName: string
  orderCode: string
  messageType: string
  /** "0" waits, "1" was handled. */
  messageFlag: string
  createDate: string
  createEmpName: string
  empName: string
  followMessage: string
  followDate: string
  handleDate: string
}

export const messageList = '/pages/crm/business/prodShippingApprove/prodShippingApprove'

export const planMessages: ApprovalList<CrmApprovalMessage> = {
  title: '产品发运计划审批',
  url: crmUrls.business.findMessageList,
  fields: ({ text, tab }) => ({
    receiveEmpId: crmUtil.getUserInfo().userId,
    queryCriteria: text,
    queryCode: '90',
    messageFlag: String(tab),
    orderType: 'fyjh01',
  }),
  heading: 'orderName',
  sender: 'createEmpName',
  detail: prodShippingInfo => route(`${messageList}Detail`, { prodShippingInfo }),
}

const kinds: Record<string, string> = { '01': '审批', '02': '通知', '03': '业务', '05': '系统' }
const flags: Record<string, string> = { 0: '未处理', 1: '已处理' }

export const messageRows = linesOf<CrmApprovalMessage>([
  ['创建日期', 'createDate'],
  ['单据类型', 'orderName'],
  ['消息类型', 'messageType', code => kinds[code] ?? ''],
  ['单据编码', 'orderCode'],
  ['发送人', 'createEmpName'],
  ['是否处理', 'messageFlag', code => flags[code] ?? ''],
  ['最新更新人', 'empName'],
  ['更新消息', 'followMessage'],
  ['更新时间', 'followDate'],
  ['处理时间', 'handleDate'],
])
