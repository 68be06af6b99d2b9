import { reactive, ref } from 'vue'
import { usePagedList, type PagedListOptions } from '@/components/recordList/usePagedList'
import type { EhsReply } from '@/http/request'
import type { HiddenDangerRow } from './records'

export interface DangerTab {
  title: string
  /** The state that it asks for; 0 for all. */
  status: number
}

export interface Asked {
  status: number
  hiddenDangerType?: string
}

type Options = Omit<PagedListOptions<HiddenDangerRow, EhsReply<HiddenDangerRow>>, 'load'> & {
  load(asked: Asked, page: number): Promise<EhsReply<HiddenDangerRow>>
}

/** A list of records by state: one tab at a time, narrowed to a kind by the filter. */
export function useDangerTabs(start: readonly DangerTab[], options: Options) {
  const tabs = ref([...start])
  const current = ref(0)
  const kind = ref('')
  const list = usePagedList({
    ...options,
    load: page =>
      options.load(
        { status: tabs.value[current.value].status, ...(kind.value && { hiddenDangerType: kind.value }) },
        page,
      ),
  })

  return reactive({
    tabs,
    current,
    kind,
    list,
    pick(index: number) {
      current.value = index
      return list.restart()
    },
    filter(type: string) {
      kind.value = type
      return list.restart()
    },
  })
}

export type DangerTabs = ReturnType<typeof useDangerTabs>
