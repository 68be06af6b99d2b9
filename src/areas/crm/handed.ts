// Records that one page hands to the next in its address.
import { shallowRef, watch } from 'vue'
import { useLoading } from '@/components/action/useAction'
import { changeCount, lastOwnChange } from '@/platform/actions'
import { pageBelow, usePage, type PageEntry } from '@/platform/pages'

/** The record in an address. What the server sent as null is an empty text. */
export const handed = <Row extends object>(text?: string): Row =>
  JSON.parse(text || '{}', (_, value) => value ?? '') as Row

/** What a form takes of a record: the fields of the same name. */
export const sameFields = <Data extends object>(data: Data, record: object) =>
  Object.fromEntries(Object.entries(record).filter(([key]) => key in data)) as Partial<Data>

type Rows = readonly unknown[]
/** What `useList` and `usePagedList` give. */
interface List {
  rows: Rows
  busy: unknown
  old: boolean
  late?: string
  refresh(always?: boolean): Promise<void>
  /** Where a row may be that isn't among them any more. */
  others?(): Promise<Rows>
}
/** The lists of each page, by the name under which the route has a row. */
const lists = new WeakMap<PageEntry, Map<string, [list: List, rows: () => Rows]>>()

/** For a page that opens the rows of a list: their pages follow the row. Lists of the CRM do so themselves. */
export function handsOver(list: List, name = '', rows = () => list.rows) {
  const { entry } = usePage()
  lists.set(entry, (lists.get(entry) ?? new Map()).set(name, [list, rows]))
}

/**
 * The record that a page was handed. The server has no call for one record alone, so after an action it is taken from the list
 * below once that has come anew.
 */
export function useHanded<Row extends object>(name: string, key: keyof Row) {
  const { entry } = usePage()
  const given = handed<Row>(entry.query[name])
  const record = shallowRef<Row | undefined>(given)
  const below = lists.get(pageBelow(entry)!)
  const [list, rows] = below?.get(name) ?? below?.get('') ?? []
  /** A newer row; a list that only grows brings none. */
  const isComing = list?.old || (list?.busy && list.busy !== 'more')

  const loading = useLoading(
    async () => {
      // Without its key it can't be told from the other rows.
      if (!list || !given[key]) return
      if (list.busy) await new Promise(done => watch(() => !list.busy, done, { once: true }))
      await list.refresh(list.old)
      if (list.old) return list.late ?? '加载失败'
      const isIt = (row: unknown) => String((row as Row)[key]) === String(given[key])
      const row = rows!().find(isIt) ?? (await list.others?.())?.find(isIt)
      record.value = row && handed<Row>(JSON.stringify(row))
    },
    // Where the phone was only away, what was handed over stays usable while it is asked for anew.
    isComing ? Math.min(lastOwnChange.value, changeCount.value - 1) : changeCount.value,
  )
  return { record, loading }
}
