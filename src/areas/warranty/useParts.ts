import { computed, reactive, ref } from 'vue'
import { http, refusal, showError, type CrmReply } from '@/areas/crm/http'
import { crmUrls } from '@/areas/crm/urls'
import { useCrmRows } from '@/areas/crm/useCrmData'
import { crmUtil } from '@/areas/crm/util'
import { changing, keepCurrent } from '@/components/action/changes'
import { useAction, useLoading } from '@/components/action/useAction'
import { actionsEnded, awaitsTry } from '@/platform/call'
import { nextBatch, type CrmSparePartsItem, type CrmSparePartsList, type PartsMode, type PartsOwner } from './parts'
import { mayMaintain } from './rights'
import { statusOf } from './sheets'

const { business } = crmUrls
const refused = (reply: CrmReply) => refusal(reply) && `错误：${refusal(reply)}`

export type Parts = ReturnType<typeof useParts>

/** The lists of parts of a feedback sheet; one is in view, and `selected` runs when it may be another one. */
export function useParts(sheet: PartsOwner, mode: PartsMode, selected: () => void) {
  const own = { asRepairTransId: sheet.id, compId: sheet.compId }

  const all = useCrmRows<CrmSparePartsList>(async () => {
    const reply = await http.post<CrmSparePartsList[]>(business.findCrmAsRepairAndItem, { ...own, deleteFlag: '0' })
    for (const list of reply.data ?? []) list.repairItemResponseDtos ??= []
    return reply
  })
  const lists = computed(() => (all.data ?? []).filter(list => !mode.handles || list.batchId === sheet.batchid))
  const index = ref(0)
  const list = computed(() => lists.value[index.value] as CrmSparePartsList | undefined)

  function select(at: number) {
    index.value = Math.max(0, Math.min(at, lists.value.length - 1))
    selected()
  }
  const reload = async () => (await all.again()) && select(index.value)
  const kept = useLoading(async () => {
    if (!(await all.refresh(true))) return all.late?.at(-1)
    select(index.value)
  }, actionsEnded.value)
  keepCurrent(() => kept)

  /** Tells why not. */
  function mayChange(what: string) {
    if (!mayMaintain()) return false
    if (sheet.modifyFlag === '0') showError(`${statusOf(sheet as never)}，不可${what}`)
    else if (mode.handles) showError('不可维护')
    else if (all.state === 'failed' || all.late) showError('清单没有加载出来')
    // A change takes the whole list along.
    else if (all.old) showError('加载中，请稍候')
    else return true
    return false
  }

  /** Batches that go back also stand in the list below this page. */
  function send(url: string, body: object, adds?: string | true) {
    const answer = http.post(url, body, adds)
    return mode.returns ? changing(sheet.id, answer) : answer
  }

  /** Until it is taken or given up a new part is the same one, whatever is corrected of it. */
  let newest = 0
  /** Closes a form. Whoever gives up after a try that failed sees what became of it. */
  function giveUp(close: () => void) {
    close()
    if (!saving.failed) return
    newest++
    reload()
  }

  /** Changes the list in view, which always goes to the server whole. */
  const saving = useAction(
    async (
      _,
      changes: Partial<CrmSparePartsList>,
      taken?: () => void,
      change: (items: readonly CrmSparePartsItem[]) => readonly CrmSparePartsItem[] = items => items,
    ) => {
      const items = change(list.value!.repairItemResponseDtos)
      const { id, asRepairTransId, compId, batchId, problemType, repairSolution, returnDate, state } = list.value!
      const stored = { id, asRepairTransId, compId, batchId, problemType, repairSolution, returnDate, state }
      const body = [{ ...stored, ...changes, crmAsRepairItemAdds: items }]
      const adds = items.some(item => !item.id) ? `part ${newest} of ${id}` : undefined
      const failure = refused(await send(business.modifyCrmAsRepair, body, adds))
      if (failure) return failure
      newest++
      taken?.()
    },
    // Others may have changed the rest of it.
    page => (awaitsTry(page) ? undefined : all.again().then(() => undefined)),
  )

  const removing = useAction(async ({ say }, id: string, taken: () => void) => {
    const body = { compId: list.value!.compId, deleteFlag: '1', id }
    const failure = refusal(await http.post(business.deleteCrmAsRepairItem, body))
    if (failure) return failure
    say('删除成功')
    taken()
    all.data = all.data!.map(one => ({
      ...one,
      repairItemResponseDtos: one.repairItemResponseDtos.filter(item => item.id !== id),
    }))
  })

  /** Makes a list, and opens it. */
  const adding = useAction(async ({ stays }, url: string, body: object, open: () => void, batchId?: string) => {
    // A further batch is another one, whatever became of the last.
    const failure = refused(await send(url, body, batchId ?? true))
    if (failure) return failure
    if (!(await all.again()) || !lists.value.length) return
    select(batchId ? lists.value.findIndex(one => one.batchId === batchId) : index.value)
    if (stays()) open()
  })
  const begin = (open: () => void) =>
    mayMaintain() && adding.run(business.generateCrmAsRepair, { ...own, repairSolution: sheet.solution }, open)
  function addBatch(open: () => void) {
    if (!mayMaintain()) return
    const known = lists.value.map(one => one.batchId)
    const batchId = nextBatch(known, sheet.warrantyBillCode)
    const createEmpId = crmUtil.getUserInfo().userId
    const batch = { ...own, batchId, state: '0', id: '', repairSolution: sheet.solution, createEmpId }
    adding.run(business.addCrmAsRepair, [{ ...batch, crmAsRepairItemAdds: [] }], open, batchId)
  }

  // Who handles a sheet only reads them.
  const isOld = () => !mode.handles && !!all.data && all.state === 'loading'
  const busy = computed(() => saving.busy || removing.busy || adding.busy || isOld())
  const shown = { mode, all, lists, index, list, busy }
  return reactive({ ...shown, select, reload, mayChange, saving, removing, giveUp, begin, addBatch })
}
