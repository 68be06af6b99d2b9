// The lists of parts of a feedback sheet, a batch each, and what four screens make of them.
import { dayAndTime } from '@/areas/crm/lines'
import { words } from '@/common/words'
import type { StatusTone } from '@/components/statusTag/statusTag.vue'
import type { CrmRepairTrans } from './sheets'

export interface CrmSparePartsItem {
  id?: string
  asRepairTransId: string
  compId: string
  materielName: string
  /** The number of its drawing. */
  materielGraphNo?: string | null
  specifications?: string | null
  materielQty: string
  /** How many may go back to the factory, and how many do with this batch. */
  confirmQty?: string | null
  batchQty?: string | null
  /** "1" confirmed, "2" refused. */
  confirmFlag?: string | null
  confirmEmpId?: string | null
}

/** What a part may be made by. */
export interface Drawing {
  graphNo: string
  note: string
}

export interface CrmSparePartsList {
  id: string
  asRepairTransId: string
  batchId: string
  transNo: string
  problemType: string
  /** What should be done, as a sheet's `solution`. */
  repairSolution: string
  returnDate?: string | null
  returnFactoryType?: string | null
  compId: string
  /** "1" once it was sent in. */
  state: string
  repairItemResponseDtos: CrmSparePartsItem[]
}

/** What a screen knows of the sheet; where it shows a single stage, also that one's batch. */
export type PartsOwner = Pick<CrmRepairTrans, 'id' | 'compId' | 'solution' | 'modifyFlag' | 'repairTransStatus'> & {
  warrantyBillCode?: string
  batchid?: string
  extraInfo?: { orderId?: string }
}

export interface PartsMode {
  /** Shows who approved the sheet and how departments handle it. */
  history?: boolean
  /** Makes the sheet's first list. */
  begins?: boolean
  /** Shows the batch of one stage, which can't be changed. */
  handles?: boolean
  /** Keeps the batches that go back to the factory, and sends them in. */
  returns?: boolean
}
export const partsModes = {
  repairDetail: { history: true, begins: true },
  repairAuditDetail: { history: true },
  repairDealDetail: { history: true, handles: true },
  recallDetail: { returns: true },
} satisfies Record<string, PartsMode>
export type PartsScreen = keyof typeof partsModes
export const modeOf = (screen: PartsScreen): PartsMode => partsModes[screen]

export const listTitles: Record<string, string> = { '01': '召回件清单', '02': '现场维修无清单', '03': '补制清单' }
/** How parts go back, and the place of its name in the dictionary. */
export const returnWays: Record<string, { code: string; at: number } | undefined> = {
  '01': { code: '81', at: 0 },
  '03': { code: '83', at: 2 },
}

/** The number of a new batch: those of a request are counted behind its own. */
export function nextBatch(batchIds: readonly string[], warrantyBillCode = ''): string {
  let next = 1
  for (const parts of batchIds.map(id => id.split('-'))) {
    if (parts.length === 2) next = 1
    if (parts.length === 3) next = Math.max(next, Number(parts[2]) + 1 || 1)
  }
  return `${warrantyBillCode}-${next}`
}

const marks: Record<string, string> = { 1: '✅', 2: '⛔' }

export function partRow(part: CrmSparePartsItem, { returns, handles }: PartsMode) {
  const { materielName, materielGraphNo, specifications, materielQty, confirmQty, batchQty, confirmFlag } = part
  const back = `\n同意返厂数量：${confirmQty ?? ''}，本批返回数量：${batchQty ?? ''}`
  return {
    title: returns ? words`${marks[confirmFlag ?? ''] ?? '⏸'} ${materielName}` : materielName,
    note: `图号：${materielGraphNo || '未填写'}，规格：${specifications || '未填写'}${returns || handles ? back : ''}`,
    right: materielQty,
  }
}

/** Somebody who has to approve a sheet, or did. */
export interface CrmWorkflowTask {
  empId: string
  employeeName?: string
  taskName: string
  approveFlag: string
  approveNote: string
  remark?: string | null
  approvalDate?: string | null
}
const taskTones: Record<string, StatusTone> = { '00': 'waiting', '01': 'bad', '02': 'done' }

export function taskRow({ employeeName, taskName, approveFlag, approveNote, remark, approvalDate }: CrmWorkflowTask) {
  const long = remark && remark.length > 24
  return {
    title: words`${employeeName}（${taskName}）`,
    note: long ? `${remark.slice(0, 24)}…(点击查看更多☝)` : remark || '暂无批注',
    right: dayAndTime(approvalDate),
    badge: approveNote,
    tone: taskTones[approveFlag],
  }
}

/** How a department handles a batch. */
export interface CrmRepairProcessStep {
  asRepairProcessId: string
  employeeName?: string | null
  empNo?: string | null
  asDeptName: string
  businessName: string
  planEndDate?: string | null
  realEndDate?: string | null
  resultProcess?: string | null
  /** "0" waits, "1" is done, "2" is planned. */
  verifyId: string
}
const stepStates: Record<string, { badge: string; tone: StatusTone } | undefined> = {
  0: { badge: '待办', tone: 'plain' },
  1: { badge: '完成', tone: 'done' },
  2: { badge: '计划中', tone: 'waiting' },
}

export function stepRow(step: CrmRepairProcessStep, now: string) {
  const { employeeName, asDeptName, businessName, planEndDate, realEndDate, resultProcess, verifyId } = step
  const isLate = planEndDate && (realEndDate || now) > planEndDate
  const plan = planEndDate ? `📌${dayAndTime(planEndDate)}\u3000` : ''
  const real = realEndDate ? `😀${dayAndTime(realEndDate)}\u3000` : ''
  return {
    title: words`${employeeName ? words`${employeeName}（${asDeptName}）` : asDeptName}${isLate ? '🔻' : ''}`,
    note: words`${plan}${businessName}${real || resultProcess ? '\n' : ''}${real}${resultProcess}`,
    ...stepStates[verifyId],
  }
}
