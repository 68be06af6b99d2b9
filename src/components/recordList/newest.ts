import { isChanging } from '@/components/action/changes'
import { toast } from '@/platform/messages'
import type { PagedList } from './usePagedList'

/** Whether a form may take its record from a list. Where that may be out of date, the user waits until it has come anew. */
export function isNewest<Row>(list: PagedList<Row>, id: string) {
  if (list.late) list.refresh(true)
  const isNew = !list.old && !isChanging(id)
  if (!isNew) toast('加载中，请稍候')
  return isNew
}
