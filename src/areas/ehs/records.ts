// Hidden dangers and violations as the safety servers take and send them, and the lists that their forms choose from.
import type { Choice } from '@/components/choiceField/choiceField.vue'
import type { InfoRow } from '@/components/infoRows/infoRows.vue'

/** 1 hidden danger, 2 violation, 3 environmental hidden danger, 4 environmental violation. */
export type HiddenDangerType = '1' | '2' | '3' | '4'

export const kinds: Record<HiddenDangerType, { word: string; filter?: string }> = {
  1: { word: '隐患', filter: '物的不安全状态' },
  2: { word: '违章', filter: '人的不安全行为' },
  3: { word: '环保隐患' },
  4: { word: '环保违章' },
}

/** As the filters of lists and figures offer them. */
export const kindChoices = [
  { title: '总计', value: '' },
  { title: kinds[1].filter!, value: '1' },
  { title: kinds[2].filter!, value: '2' },
]

export const statusTexts = {
  1: '待整改',
  2: '待验收',
  3: '已验收',
  5: '误报',
  6: '待安全员确认',
  7: '被驳回',
  8: '上诉待确认',
} as const
export type HiddenDangerStatus = keyof typeof statusTexts

/** A code without a text of its own is shown as it is. */
export const toStatus = (status: unknown): string =>
  statusTexts[Number(status) as HiddenDangerStatus] ?? String(status ?? '')

/** Tells whether a record is in one of the given states. */
export const isIn = (...states: HiddenDangerStatus[]) => {
  return ({ status }: Pick<HiddenDangerRow, 'status'>) => (states as number[]).includes(Number(status))
}

/** The colour of its meaning: somebody has to act, it is done, it was refused. */
export function statusTone(status: unknown) {
  if ([1, 2, 6, 8].includes(Number(status))) return 'waiting'
  return ({ 3: 'done', 7: 'bad' } as const)[Number(status)] ?? 'plain'
}

/** As the first server's list of the records in one's charge says it: those that take long to mend are major. */
export const statusTextInCharge = ({ status, changeDay }: { status: unknown; changeDay?: unknown }): string =>
  Number(status) === 6 && Number(changeDay) > 5 ? '重大隐患确认' : toStatus(status)

export const isViolation = (kind: unknown) => !['1', '3'].includes(String(kind))

/** What both kinds of record are sent with. */
export interface HiddenDangerRecord {
  companyId: string | number
  factoryId: string | number
  workAreaId: string | number
  groupId: string | number
  /** The lowest unit chosen. */
  deptId: string | number
  acceptorId: string
  hiddenDangerName: string
  hiddenDangerLevelId: string
  hiddenDangerContent: string
  punishStandardId: string
  rectifyTime: string
  /** Base64 without the data URL's head, joined by ",". */
  beforeImgStr: string
  findUser: string
  hiddenDangerType: HiddenDangerType
  hiddenDangerClass?: string
  changeDay?: number
  /** The risk point in whose inspection it was found. */
  riskId?: string
}

export interface ViolationRecord extends Omit<HiddenDangerRecord, 'hiddenDangerClass' | 'changeDay' | 'riskId'> {
  breakRulesClass: string
  /** "1" an employee, "2" a person of an outside firm. */
  deptType: string
  /** The employee's number, or the outside person's name. */
  breakUserId: string
  /** The employee's department, or the outside firm. */
  breakDeptId: string | number
}

/** A record as lists and detail screens receive it. */
export interface HiddenDangerRow extends Partial<Omit<HiddenDangerRecord, 'hiddenDangerType'>> {
  id: string
  status: number | string
  levelType?: HiddenDangerType
  hiddenDangerType?: HiddenDangerType
  breakRulesClass?: string
  companyName?: string
  factoryName?: string
  workAreaName?: string
  groupName?: string
  deptName?: string
  /** The level of the unit that the record is filed under. */
  deptLevel?: number | string
  hiddenDangerLevelName?: string
  findTime?: string
  findUserName?: string
  /** The rectifier; the name stands in `userName` of the detail and in `principalName` of list rows. */
  principalId?: string
  userName?: string
  principalName?: string
  hiddenDangerPrincipalId?: string
  hiddenDangerPrincipalName?: string
  acceptorName?: string
  /** Who decides an appeal. */
  complainAcceptorId?: string
  complainAcceptorName?: string
  reject?: string
  aImg?: string
  rectificationMeasures?: string
  realityRectifyTime?: string
  breakDeptName?: string
  breakUserName?: string
  riskDangerTypeId?: string
  ehsHiiddenDangerLog?: HiddenDangerLogEntry[]
}

/** Who did what with a record. */
export interface HiddenDangerLogEntry {
  userName: string
  data1: string
  approvalDate?: string
}

/** The lines of a record in the lists. */
export const usualLines: InfoRow<HiddenDangerRow>[] = [
  { label: '隐患名称：', value: 'hiddenDangerName' },
  { label: '整改人：', value: 'principalName' },
  { label: '验收人：', value: 'acceptorName' },
  { label: '状态：', value: 'status' },
  { label: '发现时间：', value: 'findTime' },
]

export interface HiddenDangerLevel {
  hiddenDangerLevelId: string
  hiddenDangerLevelName: string
}

export const gradeChoice = ({ hiddenDangerLevelName, hiddenDangerLevelId }: HiddenDangerLevel): Choice => ({
  title: hiddenDangerLevelName,
  value: hiddenDangerLevelId,
})

export interface PunishStandard {
  punishStandardId: string
  punishStandardName: string
}
export const methodChoice = ({ punishStandardName, punishStandardId }: PunishStandard): Choice => ({
  title: punishStandardName,
  value: punishStandardId,
})

export interface EhsDictEntry {
  dictLabel: string
  dictValue: string
}
export const classChoice = ({ dictLabel, dictValue }: EhsDictEntry): Choice => ({ title: dictLabel, value: dictValue })

export interface HdBreakTypeNode {
  text: string
  value: string
  children?: HdBreakName[]
}

/** A name of the catalogue with its grade and class. */
export interface HdBreakName {
  text: string
  value: string
  hdLiveId?: string
  parentId?: string
}

export interface SafetyOfficer {
  deptName?: string
  acceptorId: string
  acceptorName: string
}

export interface ThirdPartyUnit {
  id: string
  companyName: string
}

/** Empty for a number that the server doesn't know. */
export interface ViolatorLookup {
  userId?: string
  userName?: string
  deptId?: string | number
  deptName?: string
  violationCount?: number
  breakDeptId?: string | number
}
