// What people find on a walk through the plant, and what becomes of it.
import { useAction } from '@/components/action/useAction'
import { failureText, isSuccess } from '@/http/outcome'
import type { ErpReply } from '@/http/request'
import type { StatusTone } from '@/components/statusTag/statusTag.vue'

export enum ProblemStatus {
  open = 1,
  begun = 2,
  rejected = 3,
  answered = 4,
  done = 5,
}

export interface InspectionProblem {
  id: string
  machineId: string
  workDesc: string
  /** Where the machine stands; only lists of all problems say it. */
  str01?: string
  factoryId?: string
  feedbackType: string
  feedbackContent: string
  feedbackPicStr?: string
  createDate: string
  /** None is an open one. */
  status?: ProblemStatus | ''
  resultCon?: string
  resultPicStr?: string
  processEmployeeName?: string
}

/** In good order. */
export const GOOD = '4'
export const kinds = [
  { title: '清扫', value: '1' },
  { title: '润滑', value: '2' },
  { title: '异常', value: '3' },
  { title: '良好', value: GOOD },
]
export const kindText = ({ feedbackType }: InspectionProblem) =>
  kinds.find(({ value }) => value === String(feedbackType))?.title ?? '良好'

export const progress = {
  [ProblemStatus.open]: '未处理',
  [ProblemStatus.begun]: '开始处理',
  [ProblemStatus.rejected]: '不合格',
  [ProblemStatus.answered]: '待确认',
  [ProblemStatus.done]: '已完成',
}
export const statusOf = ({ status }: InspectionProblem): ProblemStatus => Number(status) || ProblemStatus.open
export const progressText = (problem: InspectionProblem) => progress[statusOf(problem)] ?? '已完成'

const tones: Record<ProblemStatus, StatusTone> = {
  [ProblemStatus.open]: 'waiting',
  [ProblemStatus.begun]: 'plain',
  [ProblemStatus.rejected]: 'bad',
  [ProblemStatus.answered]: 'waiting',
  [ProblemStatus.done]: 'done',
}
export const progressTone = (problem: InspectionProblem) => tones[statusOf(problem)] ?? 'done'

/** Reminds whoever is to solve a problem; many machines are nobody's. */
export const useReminder = <Row>(send: (record: Row) => Promise<ErpReply>) =>
  useAction(async ({ say }, record: Row) => {
    const reply = await send(record)
    if (!isSuccess(reply)) return failureText(reply)
    say(Number(reply.object) === -1 ? '此设备还没有人负责！' : '督办消息已发送')
  })
