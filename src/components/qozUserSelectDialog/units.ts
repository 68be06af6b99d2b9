import type { Choice } from '@/components/choiceField/choiceField.vue'

/** A unit of the company's flat tree: level 1 company, 2 department, 3 work area, 4 work group. */
export interface EhsDept {
  deptId: string | number
  deptName: string
  deptLevel: string | number
  parentId: string | number
  /** 1: the user's own unit. */
  delFlag?: string | number
}

export interface EhsUser {
  userId: string
  userName: string
}

export interface EhsUserPick extends EhsUser {
  deptId?: string
  deptName?: string
  deptLevel?: string
  companyId: string
  companyName: string
  factoryId: string
  factoryName: string
  workAreaId: string
  workAreaName: string
}

export const none = (): Choice => ({ title: '请选择', value: '' })
export const noUnit = (): Choice => ({ title: '', value: '' })

export const unitsAt = (tree: readonly EhsDept[], level: number): EhsDept[] =>
  tree.filter(unit => Number(unit.deptLevel) === level)
/** The units of a level under a parent. Servers send ids now as numbers, now as texts. */
export const unitsBelow = (tree: readonly EhsDept[], level: number, parentId: unknown): EhsDept[] =>
  unitsAt(tree, level).filter(unit => String(unit.parentId) === String(parentId))

export const asChoice = (unit: EhsDept): Choice => ({ title: unit.deptName, value: unit.deptId })

/** The deepest level with a choice; the list goes from the company down. */
export function deepest(units: readonly Choice[]): { unit: Choice; level: number } | undefined {
  const at = units.findLastIndex(unit => unit.value)
  return at < 0 ? undefined : { unit: units[at], level: at + 1 }
}
