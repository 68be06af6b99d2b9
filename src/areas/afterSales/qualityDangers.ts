// Quality risks that somebody found, charged to a department.
import type { InfoRow } from '@/components/infoRows/infoRows.vue'

export interface QualityHiddenDanger {
  cid: string
  billNo: string
  place: string
  departmentName: string
  yhClass: string
  applicantName: string
  qualityorName: string
  billDate: string
  /** 4 is rejected. */
  status: string | number
  statusName: string
  approvalNote?: string
  approvalDate?: string
}

const isRejected = ({ status }: QualityHiddenDanger) => Number(status) === 4
const hasReason = (danger: QualityHiddenDanger) => isRejected(danger) && danger.approvalNote

const first: InfoRow<QualityHiddenDanger>[] = [
  { label: '发现地点：', value: 'place' },
  { label: '责任单位：', value: 'departmentName' },
  { label: '隐患分类：', value: 'yhClass' },
]
const finder: InfoRow<QualityHiddenDanger> = { label: '发现人：', value: 'applicantName' }
const last: InfoRow<QualityHiddenDanger>[] = [
  { label: '质量员：', value: 'qualityorName' },
  { label: '发现时间：', value: 'billDate' },
]
const state: InfoRow<QualityHiddenDanger> = {
  label: '当前状态：',
  value: 'statusName',
  as: 'tag',
  tone: danger => (isRejected(danger) ? 'bad' : 'plain'),
}
const rejection: InfoRow<QualityHiddenDanger>[] = [
  { label: '驳回原因：', value: 'approvalNote', when: hasReason },
  { label: '驳回日期：', value: 'approvalDate', when: hasReason },
]

export const ledgerRows = [...first, finder, ...last, state]
export const foundRows = [
  ...first,
  ...last,
  ...rejection,
  { ...state, when: (one: QualityHiddenDanger) => !isRejected(one) },
]
export const dangerRows = [...first, finder, ...last, ...rejection, state]
