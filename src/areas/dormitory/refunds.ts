// Deposits that are paid back: those of the dormitory and of the vehicle pass.
import { failureText, isSuccess } from '@/http/outcome'
import { navBack } from '@/common/nav'
import { useAction } from '@/components/action/useAction'
import { request } from '@/http/request'
import { modal } from '@/platform/messages'
import { tell } from './tell'

/** Paid through the app. */
export interface ErpDepositInfo {
  userName: string
  userCode: string
  deptName: string
  deptCode: string
  refundAmount: string
  idNumber: string
  /** The bank card. */
  orderNubmer: string
  checkIn: string
  paymentId: string
  paymentType: string
}

export interface CashDepositRecord {
  id: string
  paymentId: string
  userCode: string
  userName: string
  deptName: string
  roomNo: string
  bedNo: string
  idCard: string
  rzDate: string
  telephone: string
  /** The bank card. */
  yhNumber: string
  bank: string
  beFrom: string
  confirmState: string
}

export interface RefundRecord {
  userCode?: string
  userName?: string
  deptName?: string
  deptCode?: string
  /** The payment that is given back. */
  paymentId?: string
  /** 1 dormitory deposit paid in the app, 2 card reissue, 3 vehicle pass, 4 dormitory deposit paid in cash. */
  refundType: '1' | '2' | '3' | '4'
  operation?: string
  paymentType?: string
  refundAmount?: string
  idNumber?: string
  /** The bank card that gets the money. */
  orderNubmer?: string
  bank?: string
  checkIn?: string
  telephone?: string
  checkOutTime?: string
  refundReason?: string
  roomNo?: string
  bednumber?: string
  confirmState?: string
  beFrom?: string
  carNo?: string
  depositBankName?: string
  depositBankType?: string
  depositProvince?: string
  depositCity?: string
}

export const CASH_DEPOSIT = '500'

const both = [
  'userCode',
  'userName',
  'deptName',
  'deptCode',
  'refundAmount',
  'idNumber',
  'orderNubmer',
  'checkIn',
] as const
const needed = {
  insertBapuAppRefundHistory: [...both, 'telephone', 'checkOutTime', 'refundReason'],
  insertSxyjAudit: [...both, 'telephone', 'roomNo', 'bednumber', 'bank'],
} as const

/** Files a refund when the user has confirmed the bank card; then the page closes. */
export const useRefund = (name: keyof typeof needed, title = '消息') =>
  useAction(async ({ leave }, record: RefundRecord) => {
    if (!(await modal({ title, content: `请确认银行卡号${record.orderNubmer ?? ''}` }))) return
    if (needed[name].some(field => !record[field])) return '参数缺失，请填写完整'
    // The page may go on with somebody else.
    const reply = await request(name, record, { adds: record.userCode })
    if (!isSuccess(reply)) return failureText(reply)
    await tell(reply.returnMessage || '申请成功')
    leave(navBack)
  })

/** Of a deposit paid through the app. */
export const erpRefund = (deposit?: ErpDepositInfo): RefundRecord => ({
  userName: deposit?.userName,
  deptName: deposit?.deptName,
  deptCode: deposit?.deptCode,
  paymentId: deposit?.paymentId,
  paymentType: deposit?.paymentType,
  refundAmount: deposit?.refundAmount,
  idNumber: deposit?.idNumber,
  orderNubmer: deposit?.orderNubmer,
  checkIn: deposit?.checkIn,
  refundType: '1',
})

/** Of a deposit paid in cash; `deptCode` is the department of whoever files it. */
export const cashRefund = (deposit: CashDepositRecord | undefined, deptCode: string, today: string): RefundRecord => ({
  userName: deposit?.userName,
  deptName: deposit?.deptName,
  deptCode,
  refundType: '4',
  checkOutTime: today,
  refundAmount: CASH_DEPOSIT,
  idNumber: deposit?.idCard,
  orderNubmer: deposit?.yhNumber,
  bank: deposit?.bank,
  checkIn: deposit?.rzDate,
  telephone: deposit?.telephone,
  roomNo: deposit?.roomNo,
  bednumber: deposit?.bedNo,
})
