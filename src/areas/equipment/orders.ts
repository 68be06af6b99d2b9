// How pages show repair orders.
import { FaultType, isCode, type RepairOrder } from './records'

export const faultText = ({ faultType }: RepairOrder) =>
  isCode(faultType, FaultType.mechanical) ? '机械' : isCode(faultType, FaultType.electrical) ? '电气' : ''

export const analysisTypes: Record<string, string> = { 1: '正常损耗', 2: '清扫润滑', 3: '操作事故' }
export const analysisText = ({ analysisType }: RepairOrder) => analysisTypes[analysisType ?? ''] ?? analysisTypes[3]

const time = (moment: string | number) => +new Date(typeof moment === 'string' ? moment.replaceAll('-', '/') : moment)
export const hoursBetween = (start: string, end: string | number) => ((time(end) - time(start)) / 3_600_000).toFixed(2)

/** Names, models and quantities of the parts that a repair used, each as one text. */
export const partsUsed = ({ sparePartsLoss }: RepairOrder) => (sparePartsLoss ?? '').split('，')
