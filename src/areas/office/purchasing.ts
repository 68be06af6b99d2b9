// What the purchasing side can look up: plans that suppliers got, and suppliers who registered.
import type { InfoRow } from '@/components/infoRows/infoRows.vue'

export interface Plan {
  id: string
  teamNum: string
  supplierName: string
  supplierType?: string
  typeName?: string
  deliverTime: string
  createTime: string
  /** Confirmed when it isn't 0. */
  state: number | string
  COMPANY?: string
  SNAME?: string
}

export interface Supplier {
  id: string
  name: string
  phone: string
  email: string
  company: string
  supplierName: string
  supplierType?: string
  typeName?: string
  createTime: string
  state: number | string
}

interface Icon {
  /** In the folder of purchasing pictures. */
  icon: string
}

const planState = ({ state }: Plan) => (Number(state) ? '已确认' : '未确认')
const reviews = ['审核中', '驳回', '同意']

const plans = {
  title: '采购计划',
  list: 'CGJH_getPlanList',
  tabs: [
    { title: '已确认', state: 1 },
    { title: '未确认', state: 0 },
  ],
  first: 1,
  lines: [
    { label: '施工号：', value: 'teamNum' },
    { label: '物料种类：', value: 'supplierName' },
    { label: '交付时间：', value: 'deliverTime' },
    { label: '下发时间：', value: 'createTime' },
  ] satisfies InfoRow<Plan>[],
  detail: 'CGJH_getPlanDetail',
  rows: [
    { icon: 'icon1', label: '施工号', value: 'teamNum' },
    { icon: 'icon2', label: '物料种类', value: 'typeName' },
    { icon: 'icon3', label: '下发时间', value: 'createTime' },
    { icon: 'icon3', label: '交付时间', value: 'deliverTime' },
    { icon: 'icon4', label: '供应商', value: ({ COMPANY, SNAME }) => [COMPANY, SNAME].filter(Boolean).join('-') },
    { icon: 'icon5', label: '状态', value: planState },
  ] satisfies (InfoRow<Plan> & Icon)[],
} as const

const suppliers = {
  title: '供应商审核',
  list: 'CGJH_getSupplierList',
  tabs: [
    { title: '同意', state: 2 },
    { title: '驳回', state: 1 },
    { title: '未审核', state: 0 },
  ],
  first: 2,
  lines: [
    { label: '姓名：', value: 'name' },
    { label: '物料种类：', value: 'supplierName' },
    { label: '电话：', value: 'phone' },
    { label: '公司名称：', value: 'company' },
    { label: '注册日期：', value: 'createTime' },
  ] satisfies InfoRow<Supplier>[],
  detail: 'CGJH_getSupplierDetail',
  rows: [
    { icon: 'name', label: '姓名', value: 'name' },
    { icon: 'phone', label: '电话', value: 'phone' },
    { icon: 'emlie', label: '邮箱', value: 'email' },
    { icon: 'gsname', label: '公司名称', value: 'company' },
    { icon: 'icon6', label: '物料种类', value: 'typeName' },
    { icon: 'icon3', label: '注册日期', value: 'createTime' },
    { icon: 'icon7', label: '审核状态', value: ({ state }) => reviews[Number(state)] },
  ] satisfies (InfoRow<Supplier> & Icon)[],
} as const

interface Lookup {
  title: string
  list: 'CGJH_getPlanList' | 'CGJH_getSupplierList'
  tabs: readonly { title: string; state: number }[]
  /** The tab to begin with. */
  first: number
  lines: readonly InfoRow[]
  detail: 'CGJH_getPlanDetail' | 'CGJH_getSupplierDetail'
  rows: readonly (InfoRow & Icon)[]
}

/** By the code of their menu button. */
export const lookups: Readonly<Record<string, Lookup | undefined>> = { serchplan: plans, suppliercheck: suppliers }
