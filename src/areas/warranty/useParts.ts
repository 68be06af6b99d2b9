import { computed, reactive, ref } from 'vue'
import { crmRows, http, refusal, showError, type CrmReply } from '@/areas/crm/http'
import { crmUrls } from '@/areas/crm/urls'
import { crmUtil } from '@/areas/crm/util'
import { keepCurrent } from '@/components/action/changes'
import { useAction } from '@/components/action/useAction'
import { useList } from '@/components/formRows/useList'
import { nextBatch, type CrmSparePartsItem, type CrmSparePartsList, type PartsMode, type PartsOwner } from './parts'
import { mayMaintain } from './rights'
import { statusOf } from './sheets'

const { business } = crmUrls
const refused = (reply: CrmReply) => refusal(reply) && `错误：${refusal(reply)}`

export type Parts = ReturnType<typeof useParts>

/** The lists of parts of a feedback sheet, one of which is in view. */
export function useParts(sheet: PartsOwner, mode: PartsMode) {
  const own = { asRepairTransId: sheet.id, compId: sheet.compId }

  const all = useList(crmRows<CrmSparePartsList>)
  const lists = computed(() => all.rows.filter(list => !mode.handles || list.batchId === sheet.batchid))
  /** The batches that were chosen, the latest first. In view is the first that is there, wherever it stands among newer ones. */
  const chosen = ref<string[]>([])
  const list = computed((): CrmSparePartsList | undefined => {
    const found = chosen.value.map(id => lists.value.find(({ batchId }) => batchId === id))
    return found.find(Boolean) ?? lists.value[0]
  })
  const index = computed(() => lists.value.indexOf(list.value!))
  const choose = (batchId: string) => chosen.value.unshift(batchId)
  const select = (at: number) => choose(lists.value[at].batchId)

  async function ask() {
    const reply = await http.post<CrmSparePartsList[]>(business.findCrmAsRepairAndItem, { ...own, deleteFlag: '0' })
    for (const list of reply.data ?? []) list.repairItemResponseDtos ??= []
    return reply
  }
  all.load(ask, ([first]) => first && !chosen.value.length && choose(first.batchId))
  keepCurrent(() => all)

  /** Tells why not. */
  function mayChange(what: string) {
    if (!mayMaintain()) return false
    if (sheet.modifyFlag === '0') showError(`${statusOf(sheet as never)}，不可${what}`)
    else if (mode.handles) showError('不可维护')
    else return true
    return false
  }

  /** Until it is taken or given up a new part is the same one, whatever is corrected of it. */
  let newest = 0
  /** Closes a form. Whoever gives up after a try that failed sees what became of it. */
  function giveUp(close: () => void) {
    close()
    newest++
    if (saving.failed) all.refresh(true)
  }

  /** Changes the list in view, which always goes to the server whole. */
  const saving = useAction(
    async (
      _,
      changes: Partial<CrmSparePartsList>,
      taken?: () => void,
      items: readonly CrmSparePartsItem[] = list.value!.repairItemResponseDtos,
    ) => {
      const { id, asRepairTransId, compId, batchId, problemType, repairSolution, returnDate, state } = list.value!
      const stored = { id, asRepairTransId, compId, batchId, problemType, repairSolution, returnDate, state }
      const body = [{ ...stored, ...changes, crmAsRepairItemAdds: items }]
      const adds = items.some(item => !item.id) ? `part ${newest} of ${id}` : undefined
      const failure = refused(await http.post(business.modifyCrmAsRepair, body, adds))
      if (failure) return failure
      newest++
      // Until it has come anew: the next change takes the whole list along.
      all.old = true
      taken?.()
    },
  )

  const removing = useAction(async ({ say }, id: string, taken: () => void) => {
    const body = { compId: list.value!.compId, deleteFlag: '1', id }
    const failure = refusal(await http.post(business.deleteCrmAsRepairItem, body))
    if (failure) return failure
    say('删除成功')
    taken()
    all.rows = all.rows.map(one => ({
      ...one,
      repairItemResponseDtos: one.repairItemResponseDtos.filter(item => item.id !== id),
    }))
  })

  /** Makes a list, and opens it. */
  const adding = useAction(async ({ stays }, url: string, body: object, open: () => void, batchId?: string) => {
    // It comes into view with the list, also where its own answer got lost.
    if (batchId) choose(batchId)
    const failure = refused(await http.post(url, body, batchId ?? true))
    if (failure) return failure
    await all.refresh(true)
    if (!all.late && list.value && stays()) open()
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

  const busy = computed(() => saving.busy || removing.busy || adding.busy)
  const shown = { mode, all, lists, index, list, busy }
  return reactive({ ...shown, select, mayChange, saving, removing, giveUp, begin, addBatch })
}
