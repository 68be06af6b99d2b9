// The server ticks an item of special equipment as soon as it hears that something was found. Until that is filed too, the
// phone keeps the item open.
import { storage } from '@/platform/storage'
import { itemId, type InspectionItemContext } from './inspection'

const KEY = 'qozerp_unfiledFindings'

/** Each item with its inspection. */
const unfiled = () => storage.get<Record<string, string>>(KEY) ?? {}

export const isUnfiled = (item: InspectionItemContext) => itemId(item) in unfiled()
export const hasUnfiled = (inspection?: string) => !!inspection && Object.values(unfiled()).includes(String(inspection))

export const keepOpen = (item: InspectionItemContext) =>
  storage.set(KEY, { ...unfiled(), [itemId(item)]: String(item.specialInspLogId) })

export function noLongerOpen(item: InspectionItemContext) {
  const others = unfiled()
  delete others[itemId(item)]
  storage.set(KEY, others)
}
