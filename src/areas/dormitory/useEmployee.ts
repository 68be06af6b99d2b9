import { computed } from 'vue'
import type { Check } from '@/components/formRows/useForm'
import { useLookUp } from '@/components/lookUp/useLookUp'
import { failureText, isAnswered, recordIn } from '@/http/outcome'
import type { ErpReply } from '@/http/request'
import { onMissing, usePage } from '@/platform/pages'

/** A broken line says nothing about the deposit. */
export const noRefund = (reply: ErpReply) => (isAnswered(reply) ? '没有可退款信息或已在审批中' : failureText(reply))
export const isNumber: Check<{ userCode: string }> = [({ userCode }) => userCode.length > 1, '请先输入员工号！']

/**
 * What the ERP holds about the employee whose number is being typed. There is none while the number has just changed, its
 * look-up is under way, or it was refused: nothing is ever paid for the one who stood there before. `trouble` makes the
 * message of an answer, if it needs one.
 */
export function useEmployee<Row extends object>(
  field: 'object' | 'bean',
  ask: (userCode: string) => Promise<ErpReply<Row>>,
  trouble: (reply: ErpReply<Row>) => string | undefined | false,
) {
  const page = usePage()
  const answers = useLookUp<ErpReply<Row>, ErpReply<Row>>(
    ask,
    ([reply]) => page.say(trouble(reply) || ''),
    reply => [reply],
  )
  onMissing(() => answers.rows.some(reply => !isAnswered(reply)) && answers.again)
  return {
    record: computed(() => answers.rows.flatMap(reply => recordIn(field)(reply) ?? [])[0] as Row | undefined),
    /** Stands where the record will. */
    hint: computed(() => (answers.state === 'loading' ? '查询中…' : '')),
    typed: answers.typed,
  }
}
