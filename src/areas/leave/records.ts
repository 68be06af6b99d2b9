/** A request for leave, as the ERP keeps it. */
export interface LeaveRecord {
  billNo: string
  /** Who is on leave. */
  applicant: string
  deptNo: string
  /** Its place in `leaveTypes`. */
  type1: number | string
  startTime: string
  endTime: string
  /** Days, as the server counts them. */
  total: number | string
  remark: string
  files?: LeaveFile[] | null
  /** N open, Y approved, F rejected. */
  status: string
  /** Steps of the approval that were taken already. */
  auditCount: number | string
}

export interface LeaveFile {
  id: string | number
  fileUrl: string
}

const type = (name: string, icon: string) => ({ name, icon: `/static/img/qingjia/${icon}.svg` })
export const leaveTypes = [
  type('事假', 'private'),
  type('病假', 'sick'),
  type('医疗假', 'medicine'),
  type('产假', 'baby'),
  type('陪产假', 'babydad'),
  type('婚假', 'marriage'),
  type('丧假', 'death'),
  type('年休假', 'annual'),
  type('工伤', 'injury'),
  type('工伤陪护', 'accompany'),
  type('市内出差', 'localtrip'),
  type('市外出差', 'longtrip'),
  type('培训', 'train'),
  type('调休', 'exchange'),
  type('待料', 'wait'),
]
export const ANNUAL_LEAVE = 7

export const mayChange = ({ status, auditCount }: LeaveRecord) =>
  status === 'F' || (status === 'N' && Number(auditCount) === 0)
