// Permits for dangerous work as the safety servers send them.
import type { Choice } from '@/components/choiceField/choiceField.vue'

const numbered = (...titles: string[]): Choice[] => titles.map((title, at) => ({ title, value: at + 1 }))
export const sides = numbered('第三方', '本部门')
export const jobTypes = numbered('高空作业许可证', '有限空间许可证')
export const levels = numbered('公司', '部门')
export const heights = Array.from({ length: 98 }, (_, at) => ({ title: `${at + 3}米`, value: at + 3 }))

export const nameIn = (choices: readonly Choice[], value: unknown) =>
  choices.find(choice => String(choice.value) === String(value))?.title ?? ''

type Code = number | string | null

export interface PermitListRow {
  id: string
  highRiskCode: string
  applicantName: string
  status: Code
  licenceLevel: Code
  /** Whose turn it is. */
  confirmingPersonName: string
  jobDescription: string
  effectiveEndTime: string
}

export interface PermitHeader {
  applicantName: string
  appDeptName: string
  applicationTime: string
  status: Code
  licenceLevel: Code
  deptId: string | number
  /** Whose safety officers may be named. */
  factoryId: string | number
  /** Whose safety department reviews. */
  companyId: string | number
  ehsHighriskLog?: PermitLogEntry[]
}

/** Who had the turn, and what became of it. */
export interface PermitLogEntry {
  userName: string
  data1: string
  data2?: string
  approvalDate?: string
}

/** The rest of a permit, with the fields of its checklists. */
export interface PermitForm {
  /** Who guards the work; see `sides`. */
  partyTheThird: Code
  guardianName?: string
  partyTheThirdUserName?: string
  /** An outside guardian's firm, name and telephone, whatever the fields are called. */
  partyTheThirdSuperviseId?: string
  partyTheThirdUserId?: string
  partyTheThirdDeptName?: string
  partyTheThirdImg?: string
  jobCategory: Code
  licenceLevel: Code
  workingHeight?: Code
  effectiveStartTime?: string
  effectiveEndTime?: string
  /** There when an outside firm does the work. */
  partyTheThirdConsId?: string
  constructionDeptName?: string
  deptName?: string
  jobDescription?: string
  /** 1 it came back to its guardian, 2 its work takes longer; either way it passes its approvers once more. */
  returnDelayFlag?: Code
  reasonsDisagreement?: string
  [check: string]: unknown
}

export interface Permit {
  header: PermitHeader
  form: PermitForm
}
