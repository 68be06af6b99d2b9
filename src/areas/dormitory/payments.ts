// Payments for the dormitory and the vehicle pass, as the ERP keeps them.
import { navTo, route } from '@/common/nav'

export interface PaymentRecord {
  /** Given by the ERP; a record without one is created when it is paid. */
  billNo?: string
  /** 1 and 5 rent, 2 check-in, 3 and 4 card reissue, 6 vehicle pass. */
  payType: string
  /** 1 WeChat Pay, 2 Alipay. */
  paymentType?: string
  paymentMoney?: string
  /** For whom it is paid. */
  userCode?: string
  userName?: string
  /** Who pays. */
  draweeNo?: string
  draweeName?: string
  roomNo?: string
  bednumber?: string
  /** Months of rent; of a pass the kind of parking space. */
  qty?: string
  leasetermStart?: string
  leasetermEnd?: string
  /** Of the resident, at the dormitory. */
  fileno?: string
  notes?: string
  linkmanTel?: string
  company?: string
  cardNo?: string
  idcard?: string
  /** The car and its owner. */
  czname?: string
  carno?: string
  cartype?: string
  color?: string
  deptNo?: string
  deptCode?: string
  rentDays?: string
  deptNote?: string
  empNo?: string
  paymentDate?: string
  paymentTypeName?: string
  paytypename?: string
}

/** The bills that were made out, by what they are for: nobody pays twice while the ERP hasn't heard of the payment. */
export const bills = new Map<string, string>()

/** Opens the payment page, which knows of the payment what its record says. */
export const openPayment = (type: string, cdata: PaymentRecord) =>
  navTo(route('/pages/business/service/xianjin/sushe_yw/pay', { type, cdata }))
