// After a save the pages below stay open with the records that they were handed. They take over what was saved: changed
// once more from there, a record would otherwise lose it again.
import { shallowRef, watch } from 'vue'

const keys = {
  project: 'crmProjectId',
  contact: 'crmLinkmanId',
  visit: 'visitId',
  bid: 'prjBidId',
  product: 'id',
  bidoffer: 'id',
  plan: 'shippingZid',
  device: 'asDevicedocId',
  face: 'workfieldId',
}
export type SavedKind = keyof typeof keys

/** By which `changing` knows a record while it is sent. */
export const idsOf = (record: object) =>
  Object.entries(record).flatMap(([key, id]) => (id && Object.values(keys).includes(key) ? [String(id)] : []))

const latest = shallowRef<{ kind: SavedKind; record: Record<string, unknown> }>()

/** Tells the open pages what the server has taken. */
export const tellSaved = (kind: SavedKind, record: object) =>
  // Without the fields that weren't sent.
  (latest.value = { kind, record: JSON.parse(JSON.stringify(record)) })

/** For a page with records of a kind: `followSaved('bid', renew => (bids.rows = bids.rows.map(renew)))`. */
export const followSaved = (kind: SavedKind, take: (renew: <Row extends object>(row: Row) => Row) => void) =>
  watch(latest, saved => {
    const key = keys[kind]
    if (saved?.kind === kind && saved.record[key])
      take(row => (row[key as keyof typeof row] === saved.record[key] ? { ...row, ...saved.record } : row))
  })
