// How pages show repair orders.
import { momentOf, type Moment } from '@/common/date'
import { failureText, isAnswered } from '@/http/outcome'
import { request } from '@/http/request'
import { fresh } from '@/platform/actions'
import { FaultType, isCode, type RepairOrder } from './records'

export const faultText = ({ faultType }: RepairOrder) =>
  isCode(faultType, FaultType.mechanical) ? '机械' : isCode(faultType, FaultType.electrical) ? '电气' : ''

export const analysisTypes: Record<string, string> = { 1: '正常损耗', 2: '清扫润滑', 3: '操作事故' }
export const analysisText = ({ analysisType }: RepairOrder) => analysisTypes[analysisType ?? ''] ?? analysisTypes[3]

export const hoursBetween = (start: Moment, end: Moment) => ((+momentOf(end) - +momentOf(start)) / 3_600_000).toFixed(2)

/** Names, models and quantities of the parts that a repair used, each as one text. */
export const partsUsed = ({ sparePartsLoss }: RepairOrder) => (sparePartsLoss ?? '').split('，')

/** What speaks against deleting an order that was shown as `repairStatus`: somebody may have begun it, and it wouldn't come back. */
export async function movedOn(id: string, employeeNo: string | undefined, { repairStatus }: RepairOrder) {
  const reply = await fresh(() => request<RepairOrder>('WB_repair_detail', { employeeNo, id }))
  if (!isAnswered(reply)) return failureText(reply)
  // One that is gone was deleted by an earlier try: then the server answers as it did to that.
  if (reply.object && !isCode(reply.object.repairStatus, repairStatus!)) return '报修单状态已变化'
}
