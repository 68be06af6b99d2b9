import { reactive } from 'vue'
import type { PagedListOptions } from '@/components/recordList/usePagedList'
import { usePagedTabs } from '@/components/recordList/usePagedTabs'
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

/** Records by state, narrowed to a kind by the filter. */
export function useDangerTabs(tabs: readonly DangerTab[], { load, count, ...options }: Options) {
  const titles = reactive(tabs.map(({ title }) => title))
  let hiddenDangerType = ''

  let turn = 0
  async function showCounts() {
    const mine = ++turn
    const counts = await count?.(hiddenDangerType)
    if (!counts || mine !== turn) return
    for (const [at, { title }] of tabs.entries()) titles[at] = counts[at] == null ? title : `${title}(${counts[at]})`
  }

  const lists = usePagedTabs<HiddenDangerRow, EhsReply<HiddenDangerRow>>(tabs.length, tab => ({
    ...options,
    load(page) {
      if (page === 1) showCounts()
      const { status } = tabs[tab]
      return load(hiddenDangerType ? { status, hiddenDangerType } : { status }, page)
    },
  }))
  return Object.assign(lists, {
    titles,
    filter(type: string) {
      hiddenDangerType = type
      lists.restart()
    },
  })
}

export type DangerTabs = ReturnType<typeof useDangerTabs>
