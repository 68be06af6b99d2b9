import type { InfoRow } from '@/components/infoRows/infoRows.vue'
import { toNumber } from '@/common/numbers'

/** Part of a total, in yuan. */
export interface Share {
  lx: string
  je: number | string
}
export interface ShareGroup<Holding> extends Share {
  data: Holding[]
}
export interface SharePart<Holding> {
  ht: Share[]
  mx: ShareGroup<Holding>[]
}

export interface Holding {
  jllxxm: string
  cgfs: string
  gplx: string
  gpzt: string
  cgsl: number | string
  drgj: number | string
  drsz: number | string
  gdzh: string
}
export interface Loan {
  jllxxm: string
  zjly: string
  bj: number | string
  nhll: string
  /** How interest is paid. */
  cgsl: string
  xyhbfxr: string
}

/** A whole number with separators; halves go up, and what is no figure counts nothing. */
export const numberFormat = (value: unknown) => (Math.round(toNumber(value) || 0) + 0).toLocaleString('en-US')

export const project = { label: '激励类型/项目', value: 'jllxxm' } as const
export const holdingRows: InfoRow<Holding>[] = [
  { label: '持股方式', value: 'cgfs' },
  { label: '股票类型', value: 'gplx' },
  { label: '股票状态', value: 'gpzt' },
  { label: '持股数量', value: ({ cgsl }) => numberFormat(cgsl) },
  { label: '当日股价(元/股)', value: 'drgj' },
  { label: '当日市值', value: ({ drsz }) => numberFormat(drsz) },
  { label: '股东账号', value: 'gdzh' },
]
export const loanRows: InfoRow<Loan>[] = [
  project,
  { label: '资金来源', value: 'zjly' },
  { label: '贷款本金', value: ({ bj }) => numberFormat(bj) },
  { label: '年化利率', value: 'nhll' },
  { label: '付息安排', value: 'cgsl' },
  { label: '下一还本付息日', value: 'xyhbfxr' },
]

export const notes = [
  [
    '1、本模拟市值以沪市前一交易日收盘价为测算基础，数据仅供参考，不构成公司任何承诺及法律依据；',
    '2、个人享有的实际权益以合伙份额、期权、限制性股票形式存在，个人具体权益的行使以法律法规、合同协议及公司公告的规定为准。',
  ],
  [
    '1、本模拟总负债仅包含由公司统一安排的融资计划，个人自行贷款未统计在内；',
    '2、2021年员工持股平台（合伙企业）相关融资法律主体为员工合伙企业，员工作为合伙人承担实际还本付息责任；',
    '3、本模拟总负债金额仅供参考，不构成任何法律依据，具体以相关法律协议及公司公告为准。',
  ],
]
