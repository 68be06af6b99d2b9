import { reactive, ref } from 'vue'
import type { InfoRow } from '@/components/infoRows/infoRows.vue'
import { usePagedTabs } from '@/components/recordList/usePagedTabs'
import { rowsOf } from '@/http/outcome'
import type { ErpReply } from '@/http/request'

interface ReviewListOptions<Row> {
  load(asked: { limit: number; pageNumber: number; state: number; fuzzyQuery: string }): Promise<ErpReply<Row>>
  /** The states under which the server knows what waits and what was reviewed. */
  states: [waiting: number, reviewed: number]
  rows: InfoRow<Row>[]
  open(record: Row): void
  /** Another tab begins without the search. */
  tabForgets?: boolean
}

/** What waits for a review, and what was reviewed, narrowed by a search. */
export function useReviewList<Row extends object>({ load, states, rows, open, tabForgets }: ReviewListOptions<Row>) {
  const fuzzyQuery = ref('')
  const lists = usePagedTabs<Row, ErpReply<Row>>(states.length, tab => ({
    load: pageNumber => load({ limit: 10, pageNumber, state: states[tab], fuzzyQuery: fuzzyQuery.value }),
    rows: rowsOf,
    end: 'counted pages',
    endText: '到底了',
  }))

  function search(text: string) {
    fuzzyQuery.value = text
    lists.restart()
  }
  function pick(tab: number) {
    if (!tabForgets || !fuzzyQuery.value) return lists.pick(tab)
    lists.current = tab
    search('')
  }
  return reactive({ rows, open, lists, fuzzyQuery, search, pick, refreshData: () => search('') })
}

export type ReviewList<Row extends object = any> = ReturnType<typeof useReviewList<Row>>
