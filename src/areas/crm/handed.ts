import { shallowRef } from 'vue'
import { keepRecord } from '@/components/action/changes'
import { useLoading } from '@/components/action/useAction'
import { pageBelow, usePage, type PageEntry } from '@/platform/pages'
import { hush } from '@/platform/told'

/** A record that a page was handed in its address. What the server sent as null is an empty text. */
export const handed = <Row extends object>(text?: string): Row =>
  JSON.parse(text || '{}', (_, value) => value ?? '') as Row

const keys = [
  'crmProjectId',
  'crmLinkmanId',
  'visitId',
  'prjBidId',
  'id',
  'shippingZid',
  'asDevicedocId',
  'workfieldId',
  'warrantyBillId',
  'asRepairTransId',
  'messageId',
]
/** By which `changing` knows a record while it is sent. */
export const idsOf = (record: object) =>
  Object.entries(record).flatMap(([key, id]) => (id && keys.includes(key) ? [String(id)] : []))

type Rows = readonly object[] | undefined
/** What each page hands over, by its name in the route. */
const sources = new WeakMap<PageEntry, Map<string, () => Promise<Rows>>>()

/** For a page that hands its rows to the pages that it opens: how they are asked for anew. Lists of the CRM do so themselves. */
export function handsOver(ask: () => Promise<Rows>, name = '') {
  const { entry } = usePage()
  sources.set(entry, (sources.get(entry) ?? new Map()).set(name, ask))
}

/**
 * The record that the page below has handed over. The server has no call for one record alone, so once an action has ended,
 * the page below asks for its rows anew, and the record is found among them. Where an action takes it out of that list, `find`
 * asks for rows that hold it.
 */
export function useHanded<Row extends object>(name: string, key: keyof Row, find?: (given: Row) => Promise<Rows>) {
  const { entry } = usePage()
  const given = handed<Row>(entry.query[name])
  const record = shallowRef<Row | undefined>(given)
  const below = sources.get(pageBelow(entry)!)
  const ask = find ? () => find(given) : (below?.get(name) ?? below?.get(''))

  const loading = useLoading(async () => {
    // The message in view tells how the action went; the page shows what didn't come.
    const rows = (await ask!().catch(hush)) as Row[] | undefined
    const found = rows?.find(row => String(row[key]) === String(given[key]))
    // Until now the old one has kept the page's place; nobody can change it while the page is busy.
    record.value = found && handed<Row>(JSON.stringify(found))
    if (!found) return rows ? '该记录已不在列表中' : ''
  })
  if (ask) keepRecord(loading.run)
  return { record, loading }
}
