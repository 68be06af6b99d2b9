// A permit's way from hand to hand: what each state is called, what whoever's turn it is has to answer, and how the
// server is told.
import type { Check } from '@/components/formRows/useForm'
import { guardianDuties, headDuties, officerDuties, safetyDuties, secondHeadDuties } from './duties'
import type { Permit } from './records'

export const NO_DAY = '不选择时间则申请结束高危作业'

/** What the person whose turn it is enters, and who was found for them. */
export interface Answer {
  acceptorId: string
  annulusUserId: string
  isInfluence: number | ''
  affected?: { deptId: string | number; deptName: string; userName: string }
  /** The head of the department, who has the turn after its safety officer. */
  head: string
  opinion: string
  end: string
  reason: string
}

export interface PermitState {
  /** By the permit's level where there are two. */
  text?: string | Record<string, string>
  duties?: readonly string[]
  /** The next person to be named. */
  names?: 'officer' | 'reviewer'
  asksAffected?: boolean
  opinion?: { label: string; hint: string }
  /** Asks how long the work goes on. */
  asksEnd?: boolean
  /** What moves the permit on; "同意" when absent. */
  button?: string
  /** Nobody can refuse it. */
  sure?: boolean
  /** Not offered to those who came to make the permit void. */
  ownTurn?: boolean
  checks?: Check<Answer>[]
  /** The code it is sent with, where that isn't its own. */
  sentAs?: number
  fields?: (answer: Answer, permit: Permit) => Record<string, unknown>
}

export const namesReviewer = ({ form }: Permit) => Number(form.licenceLevel) === 1

export const states: Record<number, PermitState> = {
  1: {
    text: '待现场监护人审批',
    duties: guardianDuties,
    sure: true,
    fields: (_, { header }) => ({ guardianTextarea: '', deptId: header.deptId }),
  },
  2: {
    text: '待部门负责人审批',
    duties: headDuties,
    names: 'officer',
    opinion: { label: '部门意见', hint: '请输入申请部门意见' },
    checks: [[answer => answer.acceptorId, '请指定安全员']],
    fields: ({ opinion, acceptorId }) => ({ opinionsApplication: opinion, acceptorId, confirmingPerson: acceptorId }),
  },
  3: {
    text: '待部门安全员审批',
    duties: officerDuties,
    asksAffected: true,
    opinion: { label: '安全员意见', hint: '请输入安全员意见' },
    checks: [
      [answer => answer.head, '请选择该部门负责人'],
      [answer => answer.isInfluence !== 1 || answer.affected, '请选择受影响方'],
      [answer => answer.isInfluence, '请选择是否有其他受影响方'],
    ],
    fields: ({ isInfluence, affected, head, opinion }, { header }) => ({
      isInfluence,
      acceptorUserId: head,
      acceptorTextarea: opinion,
      ...(isInfluence === 1 ? { influenceDeptId: affected!.deptId } : { deptId: header.deptId }),
    }),
  },
  4: {
    text: '待影响方负责人审批',
    opinion: { label: '受影响方意见', hint: '请输入受影响方意见' },
    fields: ({ opinion }) => ({ influenceTextarea: opinion }),
  },
  5: {
    text: { 1: '待部门负责人审批', 2: '待部门负责人审核' },
    duties: secondHeadDuties,
    names: 'reviewer',
    opinion: { label: '意见', hint: '请输入意见' },
    fields: ({ annulusUserId, opinion }, permit) => ({
      ...(namesReviewer(permit) && { annulusUserId }),
      annulusSecurityone: opinion,
    }),
  },
  6: {
    text: '待安环部审核',
    duties: officerDuties,
    opinion: { label: '安环部意见', hint: '请输入安环部意见' },
    sentAs: 10,
    fields: ({ opinion }, { header }) => ({ licenceLevel: header.licenceLevel, factoryDeptTextarea: opinion }),
  },
  10: {
    text: '待安环部审批',
    duties: safetyDuties,
    opinion: { label: '安环部意见', hint: '请输入安环部意见' },
    fields: ({ opinion }) => ({ annulusSecurity: opinion }),
  },
  7: {
    text: '待施工完毕申请结束',
    asksEnd: true,
    button: '申请结束',
    sure: true,
    ownTurn: true,
    fields: ({ end }) => ({ constructionEndTime: end || NO_DAY }),
  },
  8: { sure: true },
  11: { text: '待安环部关闭许可证', button: '关闭许可证', sure: true },
  9: { text: '许可证已关闭' },
}

export function statusText({ status, licenceLevel }: { status: unknown; licenceLevel: unknown }): string {
  const text = states[Number(status)]?.text ?? ''
  return typeof text === 'string' ? text : (text[String(licenceLevel)] ?? '')
}
