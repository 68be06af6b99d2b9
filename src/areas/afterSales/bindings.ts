/** Somebody of a mine who asks to act for their customer. */
export interface CustomerUserBinding {
  id: string
  areaName: string
  name: string
  job: string
  deptName: string
  phone: string
  CUSTOMERNAME: string
  /** 0 waiting, 1 passed, 2 refused. */
  state: number | string
  auditId?: string
  AUDITORNAME?: string
  auditTime?: string
  createTime: string
}
