import { shallowReactive } from 'vue'
import { whenChanged } from '@/components/action/changes'
import type { EquipmentPick } from '@/components/equipmentSelectNo/equipmentSelectNo.vue'
import { pagedList } from '@/components/recordList/usePagedList'
import { rowsOf } from '@/http/outcome'
import type { ErpReply } from '@/http/request'
import { onReachBottom } from '@/platform/pages'

export interface PageAsked {
  pageNumber: number
  limit: number
}

/**
 * A list for each tab, loaded when the tab is first opened. A list that was left keeps its rows, but after a change of some
 * record it is loaded anew when it comes into view.
 */
export function useTabLists<Row>(count: number, load: (tab: number, page: PageAsked) => Promise<ErpReply<Row>>) {
  const lists = Array.from({ length: count }, (_, tab) =>
    pagedList<Row, ErpReply<Row>>({
      load: pageNumber => load(tab, { pageNumber, limit: 10 }),
      rows: rowsOf,
      end: 'counted pages',
    }),
  )
  const old = new Set<number>()
  const tabs = shallowReactive({
    current: 0,
    list: lists[0],
    pick(tab: number) {
      tabs.current = tab
      tabs.list = lists[tab]
      if (old.delete(tab) || !tabs.list.rows.length) return tabs.list.reload()
    },
    /** Empties the tab in view: it is to show something else. */
    restart: () => lists[tabs.current].restart(),
    refreshData() {
      lists.forEach((_, tab) => old.add(tab))
      return tabs.pick(tabs.current)
    },
  })
  onReachBottom(() => tabs.list.more())
  // Whoever leads back here may have asked for it already.
  whenChanged(() => tabs.list.busy === 'all' || tabs.refreshData())
  tabs.pick(0)
  return tabs
}

/** Such lists under an asset-number box. What the box was last asked for holds for the tab in view. */
export function useMachineLists<Row>(
  count: number,
  load: (pick: EquipmentPick, tab: number, page: PageAsked) => Promise<ErpReply<Row>>,
) {
  let pick: EquipmentPick = { no: '' }
  const picks: EquipmentPick[] = []
  const tabs = useTabLists<Row>(count, (tab, page) => {
    // The rows that a tab kept go on as they began.
    if (page.pageNumber === 1) picks[tab] = pick
    return load(picks[tab], tab, page)
  })
  return Object.assign(tabs, {
    selectOk(chosen: EquipmentPick) {
      pick = chosen
      return tabs.restart()
    },
  })
}

export type MachineLists<Row> = ReturnType<typeof useMachineLists<Row>>
