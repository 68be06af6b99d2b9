// Goods on their way to the factory and back to the mine. The engineers say what went back, the shipping side what came
// and what was sent; both know when it was at the mine.
import type { FormRow } from '@/components/formRows/formRows.vue'

export const noReturn = () => ({
  /** None before it is stored. */
  ID: '',
  BACK_TIME: '',
  BACK_DESCRIPTION: '',
  DEMAND_TIME: '',
  FORWARDING_TIME: '',
  FORWARDING_DESCRIPTION: '',
  PREDICT_TIME: '',
})
export type ReturnShipmentRecord = ReturnType<typeof noReturn>

export type Side = 'FC' | 'FY'

const rows: (FormRow<ReturnShipmentRecord> & { sides: readonly Side[] })[] = [
  { label: '返厂时间：', key: 'BACK_TIME', as: 'day', sides: ['FC'] },
  { label: '返厂信息：', key: 'BACK_DESCRIPTION', as: 'long', sides: ['FC'] },
  { label: '到厂时间：', key: 'DEMAND_TIME', as: 'day', sides: ['FY'] },
  { label: '发运时间：', key: 'FORWARDING_TIME', as: 'day', sides: ['FY'] },
  { label: '发运信息：', key: 'FORWARDING_DESCRIPTION', as: 'long', sides: ['FY'] },
  { label: '实际到矿时间：', key: 'PREDICT_TIME', as: 'day', sides: ['FC', 'FY'] },
]
/** What a side may change can be changed; without a side all is only shown. */
export const returnRows = (side?: Side): FormRow<ReturnShipmentRecord>[] =>
  rows.map(({ sides, ...row }) => {
    const isOwn = !!side && sides.includes(side)
    return { ...row, fixed: !isOwn, hint: isOwn ? (row.as === 'day' ? '请选择' : '请输入') : '' }
  })

interface Case {
  eId: string
  warrantyBillId: string
}

export const returnItem = (one: ReturnShipmentRecord, of: Case) => ({
  id: one.ID ?? '',
  ...of,
  backTime: one.BACK_TIME ?? '',
  backDescription: one.BACK_DESCRIPTION ?? '',
  predictTime: one.PREDICT_TIME ?? '',
  stateInsert: 'FC',
})

export const shippingItem = (one: ReturnShipmentRecord) => ({
  id: one.ID ?? '',
  demandTime: one.DEMAND_TIME ?? '',
  forwardingTime: one.FORWARDING_TIME ?? '',
  forwardingDescription: one.FORWARDING_DESCRIPTION ?? '',
  predictTime: one.PREDICT_TIME ?? '',
  stateInsert: 'FY',
})

/** An entry of the shipping side's own, for goods that were sent back before. */
export const newShippingItem = (one: ReturnShipmentRecord, of: Case) => ({
  ...shippingItem({ ...one, ID: '', PREDICT_TIME: '' }),
  ...of,
  backTime: one.BACK_TIME ?? '',
  backDescription: one.BACK_DESCRIPTION ?? '',
})
