// The days by which inspections are put off.
import { inDays, inYears } from '@/common/date'
import type { FormRow } from '@/components/formRows/formRows.vue'
import type { Check } from '@/components/formRows/useForm'

export interface Period {
  /** "yyyy-MM-dd" */
  startTime: string
  endTime: string
}

/** None when both are the same day. */
export const dayCount = ({ startTime, endTime }: Period) => (Date.parse(endTime) - Date.parse(startTime)) / 86_400_000

export const periodChecks = (tooShort: string): Check<Period>[] => [
  [({ startTime }) => startTime, '请选择开始时间!'],
  [({ endTime }) => endTime, '请选择结束时间!'],
  [({ startTime, endTime }) => dayCount({ startTime, endTime }) >= 0, tooShort],
]

/** Tomorrow, so many years later or earlier. */
export const tomorrowIn = (years = 0) => inYears(years, inDays(1))

export const periodRows = (from: Date, until: Date): FormRow<Period>[] => [
  { label: '开始时间：', key: 'startTime', as: 'day', hint: '请选择', from, until },
  { label: '结束时间：', key: 'endTime', as: 'day', hint: '请选择', from, until },
]
