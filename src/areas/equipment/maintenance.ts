// Plans of maintenance: each names a machine, whose items are worked through one by one.
import type { StatusTone } from '@/components/statusTag/statusTag.vue'
import { isCode } from './records'

export enum PlanType {
  planned = 1,
  periodic = 2,
}
export enum PlanProgress {
  waiting = 1,
  begun = 2,
  failed = 3,
  finished = 4,
  done = 5,
}
export enum ItemStatus {
  open = 1,
  submitted = 2,
  failed = 3,
  passedOn = 4,
  done = 5,
}

/** An item of a machine's plan. */
export interface MaintenanceItemRow {
  scheduleId: string
  planId: string
  /** None while nobody has worked on it. */
  resultId?: string
  machineId: string
  position: string
  maintenanceStandard: string
  planDate: string
  status?: ItemStatus
  completeProgress: PlanProgress
}

/** A plan of a machine, as managers see it. */
export interface MaintenancePlan {
  id: string
  machineId: string
  workDesc: string
  modelDesc: string
  planDate: string
  completeProgress?: PlanProgress
  /** The same in lists. */
  status?: PlanProgress
  workId?: string
  factoryId?: string
  beginDate?: string
  endDate?: string
  /** What a periodic one was given in the end. */
  planFraction?: string | number
  planEvealute?: string
}

/** Somebody wants the periodic plans of two machines to change places. */
export interface PlanExchangeApplication {
  id: string
  machineId: string
  beMachineId: string
  planId: string
  bePlanId: string
  employeeName: string
  createDate: string
  applyReason: string
}

export interface MaintenanceSchedule {
  position: string
  maintenanceStandard: string
}

export interface MaintenanceResult {
  maintenanceAlway?: string
  participant?: string
  resultPic?: string
  statePic?: string
  status?: ItemStatus
  failRemark?: string
}

export const noPlan = '该设备没有保养计划，请联系管理员！'
export const noAnswer = '网络连接失败，请重新尝试一下'

const planTexts = {
  [PlanProgress.waiting]: '未保养',
  [PlanProgress.begun]: '保养中',
  [PlanProgress.failed]: '不合格',
  [PlanProgress.finished]: '待确认',
  [PlanProgress.done]: '已完成',
}
const planTones: Record<PlanProgress, StatusTone> = {
  [PlanProgress.waiting]: 'waiting',
  [PlanProgress.begun]: 'plain',
  [PlanProgress.failed]: 'bad',
  [PlanProgress.finished]: 'waiting',
  [PlanProgress.done]: 'done',
}
export const planText = ({ completeProgress }: Pick<MaintenancePlan, 'completeProgress'>) =>
  planTexts[completeProgress!] ?? '未保养'
export const planTone = ({ completeProgress }: MaintenancePlan) => planTones[completeProgress!] ?? 'plain'

const listTexts: Partial<Record<ItemStatus, string>> = {
  [ItemStatus.submitted]: '待确认',
  [ItemStatus.failed]: '不及格',
  [ItemStatus.passedOn]: '待下一级确认',
  [ItemStatus.done]: '已完成',
}
export const itemText = ({ status }: { status?: ItemStatus }) => listTexts[status!] ?? '未保养'
const itemTones: Partial<Record<ItemStatus, StatusTone>> = {
  [ItemStatus.failed]: 'bad',
  [ItemStatus.done]: 'done',
}
export const itemTone = ({ status }: { status?: ItemStatus }) => itemTones[status!] ?? 'waiting'

const formTexts: Partial<Record<ItemStatus, string>> = {
  [ItemStatus.submitted]: '待确认',
  [ItemStatus.failed]: '不合格',
  [ItemStatus.passedOn]: '待确认',
  [ItemStatus.done]: '已完成',
}
export const resultText = ({ status }: MaintenanceResult) => formTexts[status!] ?? '未保养'

/** It waits for a judgement or has got one that lasts. */
export const isSettled = ({ status }: MaintenanceResult) =>
  [ItemStatus.submitted, ItemStatus.passedOn, ItemStatus.done].some(code => isCode(status, code))

export const isSameItem = (one: MaintenanceItemRow, other: MaintenanceItemRow) =>
  one.planId === other.planId && one.scheduleId === other.scheduleId

export interface PositionGroup {
  position: string
  planDate: string
  machineId: string
  list: MaintenanceItemRow[]
}

/** By part of the machine, as they come; but parts that are numbers come first, in their order. */
export function groupsOf(items: readonly MaintenanceItemRow[]): PositionGroup[] {
  const groups = new Map<string, PositionGroup>()
  for (const item of items) {
    const { position, planDate, machineId } = item
    const group = groups.get(position) ?? { position, planDate, machineId, list: [] }
    group.list.push(item)
    groups.set(position, group)
  }
  const isNumber = ({ position }: PositionGroup) => /^(0|[1-9]\d*)$/.test(position)
  const all = [...groups.values()]
  return [
    ...all.filter(isNumber).sort((one, other) => Number(one.position) - Number(other.position)),
    ...all.filter(group => !isNumber(group)),
  ]
}
