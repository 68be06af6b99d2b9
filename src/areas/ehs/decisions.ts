// What can be decided about a record, and what must be known for it.
import type { Check } from '@/components/formRows/useForm'
import type { PageButton } from '@/components/pageButtons/pageButtons.vue'
import { isIn, type HiddenDangerRow } from './records'

type Decision = [caption: string, leadsTo: number]

const ofMending: Decision[] = [
  ['整改合格', 3],
  ['整改不合格', 1],
]

/** `confirm` is the caption by which the record is taken as true. */
export function decisionsFor(status: unknown, confirm: string, decide: (leadsTo: number) => unknown): PageButton[] {
  const decisions: Record<number, Decision[]> = {
    2: ofMending,
    3: ofMending,
    6: [
      [confirm, 1],
      ['驳回', 7],
    ],
    7: [['上诉', 8]],
    8: [
      [confirm, 1],
      ['误报取消', 5],
    ],
  }
  return (decisions[Number(status)] ?? []).map(([name, leadsTo], at) => ({
    name,
    danger: at > 0,
    run: () => decide(leadsTo),
  }))
}

/** Acceptor and rectifier are of interest, and the rectifier can be changed. */
export const showsPeople = isIn(2, 6, 8)
export const canBeRejected = isIn(6)

/** An appeal is accepted by somebody of its own. */
export const acceptorOf = (record: HiddenDangerRow): string | undefined =>
  Number(record.status) === 8 ? record.complainAcceptorName : record.acceptorName

interface Decided {
  leadsTo: number
  levelType?: string
  reject: string
  principalId: string
  /** Only the first server's records name who answers for the danger. */
  hiddenDangerPrincipalId?: string
}

export const decisionChecks: Check<Decided>[] = [
  [({ leadsTo, principalId }) => leadsTo !== 1 || principalId, '请选择整改人！'],
  [({ leadsTo, reject }) => leadsTo !== 7 || reject, '请输入驳回原因！'],
  [
    ({ leadsTo, levelType, hiddenDangerPrincipalId }) =>
      leadsTo !== 1 || levelType !== '1' || hiddenDangerPrincipalId !== '',
    '请选择隐患责任人！',
  ],
]
