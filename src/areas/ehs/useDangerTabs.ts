import { reactive, ref } from 'vue'
import { usePagedList, type PagedListOptions } from '@/components/recordList/usePagedList'
import type { EhsReply } from '@/http/request'
import type { HiddenDangerRow } from './records'

export interface DangerTab {
  title: string
  /** The state that it asks for; 0 for all. */
  status: number
}

/** What waits for the user, by what has to be done. */
export const waiting: readonly DangerTab[] = [
  { title: '待整改', status: 1 },
  { title: '待验收', status: 2 },
  { title: '待确认', status: 6 },
]

export interface Asked {
  status: number
  hiddenDangerType?: string
}

type Options = Omit<PagedListOptions<HiddenDangerRow, EhsReply<HiddenDangerRow>>, 'load'> & {
  load(asked: Asked, page: number): Promise<EhsReply<HiddenDangerRow>>
  /** How many records each tab has, as far as the server says so. */
  count?(hiddenDangerType: string): Promise<(number | null | undefined)[]>
}

/** A list of records by state: one tab at a time, narrowed to a kind by the filter. */
export function useDangerTabs(start: readonly DangerTab[], options: Options) {
  const tabs = ref([...start])
  const tabIndex = ref(0)
  const hiddenDangerType = ref('')

  let turn = 0
  async function count() {
    const mine = ++turn
    const counts = await options.count?.(hiddenDangerType.value)
    if (!counts || mine !== turn) return
    tabs.value = start.map(({ title, status }, at) => ({
      title: counts[at] == null ? title : `${title}(${counts[at]})`,
      status,
    }))
  }
  const list = usePagedList({
    ...options,
    load(page) {
      if (page === 1) count()
      const { status } = tabs.value[tabIndex.value]
      const kind = hiddenDangerType.value
      return options.load(kind ? { status, hiddenDangerType: kind } : { status }, page)
    },
  })

  return reactive({
    tabs,
    tabIndex,
    hiddenDangerType,
    list,
    tabChange(index: number) {
      tabIndex.value = index
      return list.restart()
    },
    filter(type: string) {
      hiddenDangerType.value = type
      return list.restart()
    },
  })
}

export type DangerTabs = ReturnType<typeof useDangerTabs>
