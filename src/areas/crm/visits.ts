// Visits to customers, and who of the own staff travelled for them. The server sends null for what is empty.

export interface CrmVisit {
  visitId: string
  visitNo: string
  visitDate: string
  customerId: string
  customerName: string
  customerShortName?: string
  crmLinkmanId: string
  duties?: string
  linkmanList?: string
  visitPurpose?: string
  visitResult?: string
  coalmineName?: string
  crmProjectId?: string
  crmDeptId: string
  createEmpName: string
  compId: string
  signDate?: string
  signLocation?: string
  signX?: number | ''
  signY?: number | ''
}

/** What a visit takes over from the check-in that it follows. */
export interface CheckInfo {
  billId: string
  signX: number
  signY: number
  signLocationDetail: string
  /** "yyyy-MM-dd hh:mm:ss" */
  signDate: string
}

/** Somebody of the own staff who travelled for a visit. */
export interface CrmVisitPerson {
  /** Empty until the visit is saved. */
  visitId: string
  empId: string
  employeeName: string
  /** "1" for somebody who leads the company. */
  leaderFlag: string
  visitArea: string
  remark: string
  startDate: string
  endDate: string
  visitDays: string | number
  reserveId: string
  compId: string
  createEmpid: string
  createEmpname: string
  createDate: string
}

/** From one day to another, the first not counted; empty while one is missing. */
export const daysBetween = (start: string, end: string) =>
  start && end ? Math.round((Date.parse(end) - Date.parse(start)) / 86_400_000) : ''
