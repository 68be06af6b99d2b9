import { ref } from 'vue'
import { navBack } from '@/common/nav'
import { useAction, type ActionTools } from '@/components/action/useAction'
import { failureText, isSuccess } from '@/http/outcome'
import { request, type EhsReply } from '@/http/request'
import { onBack, onUnload } from '@/platform/pages'
import {
  awaitsResult,
  backToChecks,
  InspectionCheckResult,
  kindOf,
  leaveItem,
  resultRefusal,
  spotCheckMsgTijiao,
  taskCompleted,
  toCheckPage,
  toTaskList,
  type InspectionItemContext,
} from './inspection'
import type { HiddenDangerRecord, ViolationRecord } from './records'
import { noLongerOpen } from './unfiled'

export interface Filing {
  /** Each server has its own. */
  save: 'subMitaddSaveNew' | 'subMitaddSave'
  valid(): boolean
  record(): HiddenDangerRecord | ViolationRecord
  /** The item in whose inspection it was found. */
  item(): InspectionItemContext | undefined
  tell(text: string): Promise<boolean>
  /** In place of the server's own words. */
  refusal?(reply: EhsReply): string | undefined
  /** In an inspection only the item's result is spoken of. */
  quiet?: boolean
  noOfficer?: string
  /** The form knows risk points only. */
  riskPointsOnly?: boolean
}

/** Files a record. Found in an inspection, the item is reported as faulty once the server has the record. */
export function useFiling({ save, valid, record, item, tell, refusal, quiet, noOfficer, riskPointsOnly }: Filing) {
  // As the server took it. The report of the item may fail on its own; the next try makes up for it alone.
  let filed: ReturnType<typeof record> | undefined
  const closed = ref<string>()
  let gone = false
  onUnload(() => (gone = true))

  // Once something is filed, no step back leads to the form on which its item could be reported as clean.
  onBack(() => {
    const inspected = item()
    if (!inspected || !(filed || filing.busy)) return
    if (awaitsResult(inspected)) leaveItem()
    else if (!backToChecks()) navBack()
    return true
  })

  async function tijiao({ say, leave }: ActionTools) {
    if (!valid()) return
    const inspected = item()
    const reports = inspected && awaitsResult(inspected)
    if (!filed) {
      const found = record()
      const reply = await request(save, found)
      if (!isSuccess(reply)) return refusal?.(reply) ?? failureText(reply)
      filed = found
      if (!reports || !quiet) say('添加成功')
    }
    if (!reports) {
      if (inspected) noLongerOpen(inspected)
      return leave(() => (inspected && backToChecks()) || navBack(), 500)
    }

    const { hiddenDangerName, hiddenDangerContent, beforeImgStr: photos } = filed
    const kind = riskPointsOnly ? Math.min(kindOf(inspected), 2) : kindOf(inspected)
    const finding = { hiddenDangerName, hiddenDangerContent, photos }
    const reply = await spotCheckMsgTijiao(inspected, finding, kind)
    const refused = reply._state ? resultRefusal(reply, noOfficer) : failureText(reply)
    if (refused) {
      closed.value ??= '记录已提交，不能再修改。请重新提交检查结果。'
      return refused
    }
    // Whoever has left in the meantime is led nowhere.
    if (gone) return
    const isLast = Number(reply.data) === InspectionCheckResult.complete
    if (isLast) await tell(taskCompleted)
    else if (backToChecks()) return
    leaveItem()
    if (isLast) toTaskList(inspected)
    toCheckPage(inspected, kind)
  }
  const filing = useAction(tijiao)
  return { filing, closed }
}
