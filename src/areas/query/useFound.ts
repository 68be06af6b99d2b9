import { usePagedList, type PagedListOptions } from '@/components/recordList/usePagedList'
import { usePage } from '@/platform/pages'

/** What a query finds, all at once. `search()` tells whether it was answered, and says so when nothing was found. */
export function useFound<Row, Reply>({ load, rows }: Pick<PagedListOptions<Row, Reply>, 'load' | 'rows'>) {
  const { say } = usePage()
  const list = usePagedList<Row, Reply>({ load, rows, end: 'first page', wait: true })
  async function search() {
    await list.restart()
    // Something else is being looked for meanwhile.
    if (list.busy) return false
    if (!list.failed && !list.rows.length) say('没有数据')
    return !list.failed
  }
  return { list, search }
}
