import { reactive } from 'vue'
import { keepCurrent } from '@/components/action/changes'
import { onReachBottom, usePage } from '@/platform/pages'
import { pagedList, type PagedList, type PagedListOptions } from './usePagedList'

export interface PagedTabs<Row> {
  current: number
  readonly lists: readonly PagedList<Row>[]
  /** That of the open tab. */
  readonly list: PagedList<Row>
  /** Opens a tab. Its rows are there at once if they were loaded before, and are asked for once more. */
  pick(tab: number): void
  /** For another search or filter: all tabs begin anew, each when it is seen. */
  restart(): void
}

/** Tabs with a list each; `optionsOf(tab)` says what it loads. With `wait` the first one is opened by `pick` or `restart`. */
export function usePagedTabs<Row, Reply = any>(
  count: number,
  optionsOf: (tab: number) => PagedListOptions<Row, Reply>,
  current = 0,
): PagedTabs<Row> {
  const { remark } = usePage()
  const options = Array.from({ length: count }, (_, tab) => optionsOf(tab))
  // What is said about a tab that the user has left would be taken for the one now shown.
  const lists = options.map((one, tab) => pagedList(one, text => void (tab === tabs.current && remark(text))))
  const { filledIn } = options[current]
  function open() {
    const { rows, ended, busy, refresh, reload } = tabs.list
    if (filledIn && (rows.length || ended)) return
    if (rows.length) refresh(true)
    else if (!busy) reload()
  }

  const tabs: PagedTabs<Row> = reactive({
    current,
    lists,
    get list() {
      return lists[tabs.current]
    },
    pick(tab: number) {
      tabs.current = tab
      open()
    },
    restart() {
      for (const list of lists) list.clear()
      open()
    },
  }) as PagedTabs<Row>

  onReachBottom(() => tabs.list.more())
  if (!filledIn) keepCurrent(() => tabs.list)
  if (!options[current].wait) open()
  return tabs
}
