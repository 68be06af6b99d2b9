// How pages show repair orders.
import { getApp } from '@/App'
import { momentOf, type Moment } from '@/common/date'
import { isAnswered } from '@/http/outcome'
import { request, type ErpReply } from '@/http/request'
import { FaultType, isCode, type RepairOrder } from './records'

export const faultText = ({ faultType }: RepairOrder) =>
  isCode(faultType, FaultType.mechanical) ? '机械' : isCode(faultType, FaultType.electrical) ? '电气' : ''

export const analysisTypes: Record<string, string> = { 1: '正常损耗', 2: '清扫润滑', 3: '操作事故' }
export const analysisText = ({ analysisType }: RepairOrder) => analysisTypes[analysisType ?? ''] ?? analysisTypes[3]

export const hoursBetween = (start: Moment, end: Moment) => ((+momentOf(end) - +momentOf(start)) / 3_600_000).toFixed(2)

/** Names, models and quantities of the parts that a repair used, each as one text. */
export const partsUsed = ({ sparePartsLoss }: RepairOrder) => (sparePartsLoss ?? '').split('，')

/** Deletes an order, unless somebody has begun it since it was shown: it wouldn't come back. */
export async function deleteOrder({ id, repairStatus }: RepairOrder): Promise<ErpReply> {
  const { employeeNo } = getApp().getGlobalData().user
  const now = await request<RepairOrder>('WB_repair_detail', { employeeNo, id })
  if (!isAnswered(now)) return now
  if (now.object && !isCode(now.object.repairStatus, repairStatus))
    return { ...now, returnCode: '-1', returnMessage: '报修单状态已变化' }
  return request('WB_repair_delete', { id })
}
