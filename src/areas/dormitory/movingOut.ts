import type { FormRow } from '@/components/formRows/formRows.vue'
import type { Check } from '@/components/formRows/useForm'
import { chinaTime, formatDate, inYears } from '@/common/date'

/** What a resident says when moving out. */
export const movingOut = () => ({ telephone: '', checkOutTime: formatDate(chinaTime()), refundReason: '' })

export const isMobile = (pattern: RegExp): Check<{ telephone: string }> => [
  ({ telephone }) => pattern.test(telephone),
  '手机号码有误，请重填',
]

/** `verb` as the hints say it. */
export const movingOutRows = (verb: '请填写' | '请输入'): FormRow[] => [
  { label: '联系电话', key: 'telephone', hint: `${verb}联系电话` },
  { label: '退宿时间', key: 'checkOutTime', as: 'day', from: inYears(-60), until: inYears(2) },
  { label: '退宿原因', key: 'refundReason', as: 'long', hint: `${verb}退宿原因` },
]
