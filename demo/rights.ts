// Who decides what waits.
import type { Person } from './people'

/** What waits for anybody with one of these jobs. */
const jobs = {
  // At the machines
  repairs: '维修主任',
  newRepair: '维修工',
  machineException: '维修主任 设备主管 工区主任 部门负责人',
  periodicPlan: '部门负责人',
  plannedPlan: '设备主管',
  planExchange: '设备主管',
  partsOfArea: '工区主任 部门负责人',
  parts: '设备主管',
  partsToBuy: '采购员',
  // After-sales service
  minesOrder: '售后审核员',
  minesBinding: '售后审核员',
  feedbackDraft: '售后工程师',
  feedbackOfRegion: '售后经理',
  feedback: '售后审核员',
  processingSheet: '质量员',
  // The office
  dormitory: '宿舍管理员',
  cardRefund: '会计',
  cars: '车辆管理员',
  appraisal: '分管领导',
  // The CRM
  crmBinding: '销售经理 售后审核员 售后经理',
}
export type Matter = keyof typeof jobs

export const NOT_YOURS = '该事项不由您处理'

/**
 * What waits for one person is named by their number. What belongs to a unit is decided by the people of that unit, or above it.
 * The administrator decides everything.
 */
export function mayDecide(person: Person | undefined, what: Matter | (string & {}) = '', unit = '') {
  if (!person) return false
  const hasJob = !!jobs[what as Matter]?.split(' ').includes(person.job)
  const isAbove = !unit || unit.startsWith(person.workAreaId || person.deptNo)
  return person.isAdmin || person.employeeNo === what || (hasJob && isAbove)
}
