import { usePagedList, type PagedListOptions } from '@/components/recordList/usePagedList'

/** What a query finds, all at once. `search()` tells whether it was answered, and says so when nothing was found. */
export function useFound<Row, Reply>({ load, rows }: Pick<PagedListOptions<Row, Reply>, 'load' | 'rows'>) {
  const list = usePagedList<Row, Reply>({
    load,
    rows,
    nothing: '没有数据',
    end: 'first page',
    wait: true,
    filledIn: true,
  })
  async function search() {
    await list.restart()
    // Something else may be looked for meanwhile.
    return !list.busy && !list.failed
  }
  return { list, search }
}
