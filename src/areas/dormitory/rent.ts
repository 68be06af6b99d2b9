import type { FormRow } from '@/components/formRows/formRows.vue'
import { dayParts } from './days'
import type { PaymentRecord } from './payments'

/** Where somebody lives, and until when it is paid. */
export interface DormTenancy {
  userId: string
  userName: string
  /** Of the resident, at the dormitory. */
  fileno: string
  deptname: string
  deptNo: string
  roomNo: string
  bedNumber: string
  /** For a month. */
  realRent: string
  /** The end of the current lease, where the next month begins. */
  leasetermStart: string
  billNo?: string
}

/** A month later, on the same day, whether that month has it or not: the dormitory counts so. */
export function renewedEnd(leaseEnd?: string) {
  const parts = dayParts(leaseEnd)
  if (!parts) return ''
  const [year, month, day] = parts
  return month === 12 ? `${year + 1}-01-${day}` : `${year}-${String(month + 1).padStart(2, '0')}-${day}`
}

export const maskedName = (name: string) => `${[...name][0]}*`

export const tenancyRows = (tenancy: DormTenancy | undefined, months: string): FormRow[] => [
  { label: '房间号', value: () => tenancy?.roomNo },
  { label: '床位号', value: () => tenancy?.bedNumber },
  { label: months, value: () => '1' },
  { label: '金额/(元)', value: () => tenancy?.realRent },
  { label: '续租到期', value: () => renewedEnd(tenancy?.leasetermStart) },
  { label: '原租期到期', value: () => tenancy?.leasetermStart },
]

/** What is paid for a month; who pays, and for whom, is up to the screen. */
export const monthOf = (tenancy: DormTenancy, payType: string): PaymentRecord => ({
  payType,
  fileno: tenancy.fileno,
  userName: tenancy.userName,
  roomNo: tenancy.roomNo,
  bednumber: tenancy.bedNumber,
  qty: '1',
  paymentMoney: tenancy.realRent,
  leasetermStart: tenancy.leasetermStart,
  leasetermEnd: renewedEnd(tenancy.leasetermStart),
})
