import { computed, reactive, ref } from 'vue'
import { addAnnex, deleteAnnex, findAnnexes, type CrmAnnex } from '@/areas/crm/annexes'
import { crmConfig } from '@/areas/crm/config'
import { crmRows, http, refusal } from '@/areas/crm/http'
import { crmUrls } from '@/areas/crm/urls'
import { keepCurrent } from '@/components/action/changes'
import { useUpload } from '@/components/action/useAction'
import { useList } from '@/components/formRows/useList'
import { usePage } from '@/platform/pages'

const MOST_BYTES = 10 * 1024 * 1024

/** The files of a request or a sheet; `owner` says whose, for a new sheet by the id that is reserved for it. */
export function useAnnexes(owner: () => { id: string; compId?: string }) {
  const { say } = usePage()
  const list = useList(crmRows<CrmAnnex>)
  // Nothing is said of those that a new sheet doesn't have yet.
  list.state = 'loading'
  const load = () => list.load(() => findAnnexes(owner().id, owner().compId))
  keepCurrent(() => list)

  const percent = ref<number>()
  /** The CRM didn't take them. */
  const unsent = ref<File[]>([])
  const drop = (file: File) => (unsent.value = unsent.value.filter(one => one !== file))
  const sending = useUpload(async (_, file: File) => {
    if (file.size > MOST_BYTES) return '附件不能超过10MB'
    percent.value = 0
    drop(file)
    let taken = false
    try {
      const reply = await addAnnex(file, { ...owner(), type: '11' }, part => (percent.value = part))
      const failure = refusal(reply)
      if (failure) return failure
      taken = true
    } finally {
      percent.value = undefined
      if (!taken) unsent.value = [...unsent.value, file]
    }
    if (list.state !== 'ready') await load()
  })

  return reactive({
    list,
    load,
    percent,
    unsent,
    drop,
    sending: computed(() => sending.busy),
    send: (file: File) => sending.run(file),
    /** Gives the reason when the file keeps its name. */
    async rename({ filePath }: CrmAnnex, fileName: string) {
      const { compId } = crmConfig
      return refusal(await http.post(crmUrls.business.annexRename, { compId, filePath, fileName }))
    },
    async remove({ filePath }: CrmAnnex) {
      const failure = await deleteAnnex(filePath)
      if (failure) return failure
      say('删除成功')
      list.rows = list.rows.filter(annex => annex.filePath !== filePath)
    },
  })
}
export type Annexes = ReturnType<typeof useAnnexes>
