// Machines, their spot checks and their repairs as the ERP sends them, and what their codes mean. Each kind of code is a
// type of its own, for 1 is a mechanical fault but an electrical exception.
import { words } from '@/common/words'
import { failureText, isSuccess } from '@/http/outcome'
import type { ErpReply } from '@/http/request'

/** What is wrong, as repair orders say it. */
export enum FaultType {
  mechanical = 1,
  electrical = 2,
}
/** What is wrong, as spot checks say it. */
export enum ExceptionType {
  electrical = 1,
  mechanical = 2,
}
export enum ProcessMode {
  self = 1,
  repair = 2,
  director = 3,
}
/** What became of a checked item. */
export enum Outcome {
  normal = 1,
  exception = 2,
  repair = 3,
}
export enum CheckStatus {
  waiting = 1,
  begun = 2,
  done = 3,
  unfinished = 4,
}
export enum ExceptionStatus {
  open = 0,
  handled = 1,
}
export enum RepairStatus {
  waiting = 1,
  repairing = 2,
  done = 3,
}

/** Servers send the same code now as a number, now as a text. */
export const isCode = <Code extends number>(sent: Code | undefined | null, code: NoInfer<Code>) =>
  sent != null && String(sent) === String(code)

export const checkStates = {
  [CheckStatus.waiting]: '未点检',
  [CheckStatus.begun]: '点检中',
  [CheckStatus.done]: '已点检',
  [CheckStatus.unfinished]: '未完成',
}
export const checkTones = {
  [CheckStatus.waiting]: 'waiting',
  [CheckStatus.begun]: 'plain',
  [CheckStatus.done]: 'done',
  [CheckStatus.unfinished]: 'bad',
} as const
export const repairStates = {
  [RepairStatus.waiting]: '待处理',
  [RepairStatus.repairing]: '维修中',
  [RepairStatus.done]: '已完成',
}
export const repairTones = {
  [RepairStatus.waiting]: 'waiting',
  [RepairStatus.repairing]: 'plain',
  [RepairStatus.done]: 'done',
} as const

/** A machine. What else it holds goes back to the server as it came. */
export interface EquipmentRecord {
  machineId: string
  workDesc: string
  equipmentDesc: string
}

export interface EquipmentStaff {
  /** Most people have none. */
  roleCode?: string | null
  factoryId?: string
  /** 1: no push messages. */
  noPush?: 0 | 1
}

export interface SpotCheckRecord {
  id: string
  machineId: string
  workDesc: string
  equipmentDesc: string
  createDate: string
  employeeName: string
  checkStatus: CheckStatus
  uncheckedReason?: string
}

export interface SpotCheckItem {
  id: string
  position: string
  checkingStandard: string
  /** 0: in order needs no photo. */
  noPic: number
  /** Only an item with a result has one. */
  recordId?: string
  equipmentStatus?: Outcome
  exceptionId?: string
  exceptionContent?: string
  checkPic?: string
}

export interface CheckException {
  id: string
  machineId: string
  workDesc: string
  equipmentDesc: string
  modelCode: string
  exceptionContent: string
  itemStatus: ExceptionStatus
}

export interface RepairOrder {
  id: string
  machineId: string
  /** Where the machine stands. */
  STR01?: string
  EQUIPMENT_DESC?: string
  repairEmployeeNo: string
  repairEmployeeName: string
  repairDate: string
  repairDesc: string
  faultType: FaultType
  FAULT_NAME?: string
  repairStatus: RepairStatus
  acceptEmployeeNo?: string
  acceptEmployeeName?: string
  acceptEndDate?: string
  delayReason?: string
  analysisType?: string
  analysisReason?: string
  handleDesc?: string
  repairEmplys?: string
  sparePartsLoss?: string
  employeeName?: string
}

export interface RepairStop {
  id: string
  stopTime: string
  continueTime?: string
  stopDuration?: number
}

export interface FaultTypeNode {
  id: string
  faultName: string
  faultSubType?: FaultType
  /** A category has none. */
  parentId?: string | null
}

export const machineTitle = ({ machineId, workDesc, equipmentDesc }: EquipmentRecord) =>
  words`${machineId} 【${workDesc}】 ${equipmentDesc}`
export const exceptionTitle = ({ machineId, equipmentDesc }: CheckException) => words`【${machineId}】 ${equipmentDesc}`

/** What is wrong with a reply that was to bring a record. */
export function withoutRecord(reply: ErpReply) {
  if (!isSuccess(reply)) return failureText(reply)
  if (!reply.object) return '设备不存在，请联系管理员!'
}

/** The fields that hold something; an empty filter isn't sent. */
export const given = <Fields extends object>(fields: Fields): Partial<Fields> =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value != null && value !== '')) as Partial<Fields>
