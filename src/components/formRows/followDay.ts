import { chinaTime, formatDate } from '@/common/date'
import { awaitsTry } from '@/platform/tries'
import { onSeen, usePage } from '@/platform/pages'

/** Runs when a form is seen again on another day. What may have arrived already stays as it was sent. */
export function onNewDay(run: (today: string, entered: string) => void) {
  const { entry } = usePage()
  let entered = formatDate(chinaTime())
  onSeen(() => {
    const today = formatDate(chinaTime())
    if (today === entered || awaitsTry(entry)) return
    run(today, entered)
    entered = today
  })
}

/** Fields that began as today, and that nobody has changed, still say so then. */
export const followDay = <Key extends string>(data: { [key in Key]?: string }, ...keys: Key[]) =>
  onNewDay((today, entered) => {
    for (const key of keys) if (data[key] === entered) data[key] = today
  })
