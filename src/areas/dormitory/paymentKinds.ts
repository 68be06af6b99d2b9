import { numbered } from './ids'
import type { PaymentRecord } from './payments'

export type ListedPayment = PaymentRecord & { at: number }

const spaces: Record<string, string> = { 1: '露天车位', 2: '地下停车场' }

export const paymentColumns = {
  序号: 'at',
  员工: ({ userName, userCode }) => numbered(userName, userCode),
  支付金额: 'paymentMoney',
  支付类型: 'paymentTypeName',
  支付时间: 'paymentDate',
  业务类型: 'paytypename',
  付款人: ({ draweeName, draweeNo }) => numbered(draweeName, draweeNo, ''),
  房间号: 'roomNo',
  床位号: 'bednumber',
  租期开始时间: 'leasetermStart',
  租期结束时间: 'leasetermEnd',
  单据号: 'billNo',
  公司名称: 'company',
  卡号: 'cardNo',
  车位类型: ({ qty = '' }) => spaces[qty],
  车牌号: 'carno',
  品牌和车型: 'cartype',
  颜色: 'color',
} satisfies Record<string, keyof ListedPayment | ((payment: ListedPayment) => unknown)>

interface Kind {
  title: string
  /** None for all payments. */
  payTypes?: string[]
  columns: (keyof typeof paymentColumns)[]
}

export const kinds: Kind[] = [
  { title: '全部', columns: ['序号', '员工', '支付金额', '支付类型', '支付时间', '业务类型', '付款人'] },
  {
    title: '房租续交',
    payTypes: ['1', '5'],
    columns: [
      '序号',
      '员工',
      '支付金额',
      '支付类型',
      '支付时间',
      '付款人',
      '房间号',
      '床位号',
      '租期开始时间',
      '租期结束时间',
    ],
  },
  {
    title: '新入住押金',
    payTypes: ['2'],
    columns: ['序号', '员工', '单据号', '支付金额', '支付类型', '支付时间', '付款人'],
  },
  {
    title: '补卡业务',
    payTypes: ['3', '4'],
    columns: ['序号', '员工', '支付金额', '付款人', '支付类型', '支付时间', '公司名称', '卡号'],
  },
  {
    title: '车辆出入卡',
    payTypes: ['6'],
    columns: ['序号', '员工', '车位类型', '支付金额', '付款人', '支付类型', '支付时间', '车牌号', '品牌和车型', '颜色'],
  },
]
