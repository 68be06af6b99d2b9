import { shallowRef } from 'vue'
import { log } from '@/common/log'
import { keepCurrent } from '@/components/action/changes'
import { useLoading } from '@/components/action/useAction'
import type { ServerList } from '@/components/formRows/useList'
import { actionsEnded, lastEnded } from '@/platform/actions'
import { pageBelow, usePage, type PageEntry } from '@/platform/pages'
import { hush } from '@/platform/told'
import { withoutTime } from './http'

/** A record that a page was handed in its address. What the server sent as null is an empty text. */
export const handed = <Row extends object>(text?: string): Row =>
  JSON.parse(text || '{}', (name, value) => withoutTime(name, value) ?? '') as Row

type Rows = readonly object[] | undefined
interface Source {
  /** Asks for rows among which the record is, if it is still there. None when they didn't come. */
  ask(isIt: (row: any) => boolean): Promise<Rows>
  /** Whether what it hands over may have changed since. */
  isOld(): boolean
}
/** What each page hands over, by its name in the route. */
const sources = new WeakMap<PageEntry, Map<string, Source>>()

/** For a page that hands its rows to the pages that it opens: how they are asked for anew. Lists of the CRM do so themselves. */
export function handsOver(ask: Source['ask'], isOld: Source['isOld'], name = '') {
  const { entry } = usePage()
  sources.set(entry, (sources.get(entry) ?? new Map()).set(name, { ask, isOld }))
}

/** The same for a list that is a part of a page; it is kept current. */
export function handsOverPart(list: ServerList<any>, name: string) {
  keepCurrent(() => list)
  const isOld = () => list.old || list.state !== 'ready'
  handsOver(async () => list.refresh(true).then(() => (isOld() ? undefined : list.rows)), isOld, name)
}

/**
 * The record that the page below has handed over. The server has no call for one record alone, so once an action has ended,
 * the page below asks for its rows anew, and the record is found among them. Where an action takes it out of that list, `find`
 * asks for rows that hold it. `recordPage` sees to it; until the record has come anew, nobody changes what may be old.
 */
export function useHanded<Row extends object>(name: string, key: keyof Row, find?: (given: Row) => Promise<Rows>) {
  const { entry } = usePage()
  const given = handed<Row>(entry.query[name])
  const record = shallowRef<Row | undefined>(given)
  const below = sources.get(pageBelow(entry)!)
  const source = below?.get(name) ?? below?.get('')
  const isIt = (row: Row) => String(row[key]) === String(given[key])
  const ask = async () => (await (find ? find(given) : source?.ask(isIt))) as Row[] | undefined

  const loading = useLoading(
    async () => {
      if (!find && !source) return
      let why: string | undefined
      const rows = await ask().catch(error => {
        log.error(error)
        why = hush(error)
      })
      if (!rows) return why ?? '加载失败'
      const found = rows.find(isIt)
      record.value = found && handed<Row>(JSON.stringify(found))
    },
    // Where the phone was only away, what was handed over stays usable while it is asked for anew.
    source?.isOld() ? Math.min(lastEnded, actionsEnded.value - 1) : actionsEnded.value,
  )
  return { record, loading }
}
