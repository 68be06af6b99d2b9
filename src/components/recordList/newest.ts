import { changeCount, lastOwnChange } from '@/platform/actions'
import { toast } from '@/platform/messages'
import type { PagedList } from './usePagedList'

/** Whether a form may take its record from a list. After an action the user waits until the list has come anew. */
export function isNewest<Row>(list: PagedList<Row>) {
  if (list.late) list.refresh(true)
  const isOld = list.old && lastOwnChange.value === changeCount.value
  if (isOld) toast('加载中，请稍候')
  return !isOld
}
