import { formatDate } from '@/common/date'
import { awaitsTry } from '@/platform/call'
import { onSeen, usePage } from '@/platform/pages'

/** Fields that began as today, and that nobody has changed, still say so when the form is seen again on another day. */
export function followDay<Key extends string>(data: { [key in Key]?: string }, ...keys: Key[]) {
  const { entry } = usePage()
  let entered = formatDate(new Date())
  onSeen(() => {
    const today = formatDate(new Date())
    // What may have arrived already stays as it was sent.
    if (today === entered || awaitsTry(entry)) return
    for (const key of keys) if (data[key] === entered) data[key] = today
    entered = today
  })
}
