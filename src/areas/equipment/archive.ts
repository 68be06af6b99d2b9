// The archive's row of a machine. Its columns don't always mean what they are called.
import { failureText, isSuccess } from '@/http/outcome'
import { request } from '@/http/request'
import { noAnswer } from './maintenance'

export interface EquipmentArchiveRow {
  EQUIPMENT_DESC?: string
  MODEL_CODE?: string
  DATE_IN?: string
  DEPT_NAME?: string
  STR01?: string
  FR_PERIOD?: string
  GROUP_ID?: string
  LABLE?: string
  MADE_FACTRY?: string
  MANAGER_TEAM?: string
  OPERATE_TEAM?: string
  REPAIR_TEAM?: string
  SR_PERIOD?: string
  USE_STATUS?: string | number
  PLAN_ID?: string
  DEPT_YESNO?: string
  STR05?: string
}

/** The machine, or what is said where there is none. */
export async function findMachine(machineId: string): Promise<EquipmentArchiveRow | string> {
  const reply = await request<EquipmentArchiveRow>('getByMachineId', { machineId })
  if (!isSuccess(reply)) return failureText(reply, noAnswer)
  return reply.beans?.[0] ?? '该设备不存在，请联系管理员！'
}
