// Plans by which products of an order are shipped to a customer. The server sends null for what is empty.
import { linesOf } from '@/areas/crm/lines'

export interface CrmShippingPlan {
  shippingZid: string
  cusName: string
  customerId: string
  customerName?: string
  /** The construction number of the order. */
  bracketNo: string
  receivingUnit: string
  arrsta: string
  contacts: string
  shippingReq: string
  createName: string
  createDate: string
}

/** A product of a plan. */
export interface CrmShippingLine {
  shippingFid: string
  shippingZid: string
  matName: string
  matSpe: string
  shippingQty: string
  shiptype: string
  updateNameId: string
  updateName: string
}

export const planList = '/pages/crm/business/prodShipping/prodShipping'
export const planStates = ['未提审', '已提审', '审批通过', '审批不通过']

export const productRows = linesOf<CrmShippingLine>([
  ['产品名称', 'matName'],
  ['规格型号', 'matSpe'],
  ['发运数量', 'shippingQty'],
  ['运输方式', 'shiptype'],
])
