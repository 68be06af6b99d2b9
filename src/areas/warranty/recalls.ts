import { day, linesOf, meaning } from '@/areas/crm/lines'

/** A list of parts together with what is known of its sheet and its request. */
export interface RecallRow {
  batchId: string
  state: string
  asRepairTransId: string
  compId: string
  solution: string
  warrantyBillCode: string
  warrantyBillCreateDate?: string
  customerName: string
  problemDesc?: string
  returnFactoryType?: string
  returnDate?: string
  asDeptName?: string
  createDate?: string
  repairOrderno?: string
  submitDate?: string
}

export const recallStates: Record<string, string | undefined> = { 0: '未提交', 1: '已提交' }

export const recallLines = linesOf<RecallRow>([
  ['问题单编号', 'warrantyBillCode'],
  ['批次号', 'batchId'],
  ['终端用户', 'customerName'],
  ['维修问题', 'problemDesc'],
  ['申请时间', 'warrantyBillCreateDate', day],
  ['返厂方式', 'returnFactoryType', meaning('ret_factory_type')],
  ['返厂时间', 'returnDate', day],
  ['状态', 'state', state => recallStates[state] ?? '未知'],
  ['售后部门', 'asDeptName'],
  ['生成时间', 'createDate', day],
  ['维修施工号', 'repairOrderno'],
  ['提交时间', 'submitDate', day],
])
