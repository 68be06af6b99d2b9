import { reactive, ref } from 'vue'
import type { InfoRow } from '@/components/infoRows/infoRows.vue'
import { usePagedList } from '@/components/recordList/usePagedList'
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
  const tab = ref(0)
  const fuzzyQuery = ref('')
  const list = usePagedList<Row, ErpReply<Row>>({
    load: pageNumber => load({ limit: 10, pageNumber, state: states[tab.value], fuzzyQuery: fuzzyQuery.value }),
    rows: rowsOf,
    end: 'counted pages',
    endText: '到底了',
  })

  function search(text: string) {
    fuzzyQuery.value = text
    return list.restart()
  }
  return reactive({
    rows,
    open,
    tab,
    list,
    fuzzyQuery,
    search,
    tabChange(index: number) {
      tab.value = index
      return search(tabForgets ? '' : fuzzyQuery.value)
    },
    refreshData: () => search(''),
  })
}

export type ReviewList<Row extends object = any> = ReturnType<typeof useReviewList<Row>>
