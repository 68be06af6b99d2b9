import { toFourDecimals, toNumber } from '@/common/numbers'

/** A new employee who wants to move in. */
export interface CheckInApplication {
  /** Its bill. */
  REQ_NO: string
  EMPLOYEE_NO: string
  NAME: string
  DEPT_NAME: string
  DEPT_NO: string
  /** When the employee joined, and when they applied. */
  DATE_WORK: string
  DATE_REQ: string
  DATE_START: string
  DATE_END: string
  /** Deposit and rent. */
  PAY_MONEY: string
  fileno: string
  deptnote: string
  CARD_NUMBER: string
  /** 0 is a man. */
  SEX: string
  OFFICE_TEL: string
  /** "Y" or "N". */
  MARRIAGE_STATUS: string
  CONTACTS: string
  RELATION_TEL: string
  isNew: string
}

/** What the office hands on of an application to confirm. */
export interface CheckIn {
  billNo: string
  userCode: string
  NAME: string
  deptName: string
  deptNo: string
  leasetermStart: string
  leasetermEnd: string
  paymentMoney: string
}

export interface DormRegistration {
  billNo: string
  roomno: string
  bednumber: string
  isNew: string
  fileno: string
  deptnote: string
  username: string
  idcard: string
  deptno: string
  sex: 'M' | 'F'
  userid: string
  mobiletele: string
  marriage: string
  deposit: string
  beddingfee: string
  datein: string
  emercontactperson: string
  emercontacttele: string
  paid: string
  datelimits: string
  datelimite: string
}

export const DEPOSIT = '500'
export const BEDDING_FEE = '300'

/** What of a payment is left for the rent. */
export function rentWithin(total?: string) {
  const rent = toNumber(total) - Number(DEPOSIT)
  return Number.isNaN(rent) ? '' : toFourDecimals(rent)
}
