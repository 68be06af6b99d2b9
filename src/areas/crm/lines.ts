// How records of the CRM are shown, as data: a label, a field, and how its value is worded.
import type { InfoRow } from '@/components/infoRows/infoRows.vue'
import { crmUtil } from './util'

type Word = (value: any) => unknown
export type Line<Row> = readonly [label: string, field: keyof Row & string, word?: Word]

export const linesOf = <Row extends object>(lines: readonly Line<Row>[]): InfoRow<Row>[] =>
  lines.map(([label, field, word]) => ({ label, value: word ? record => word(record[field]) : field }))

/** Of a moment only its day. */
export const day: Word = moment => String(moment ?? '').slice(0, 10)
/** "01-25 08:30" of a moment with its year and seconds. */
export const dayAndTime = (moment?: string | null) => (moment ?? '').slice(5, 16)
export const yesNo: Word = flag => ({ 1: '是', 2: '否' })[String(flag)] ?? '未知'
/** Neither nothing nor 0 has a unit. */
export const unit =
  (name: string): Word =>
  amount =>
    amount ? `${amount}${name}` : ''
export const meaning =
  (dictionary: string): Word =>
  code =>
    code ? crmUtil.dict2Name(dictionary, code) : ''
