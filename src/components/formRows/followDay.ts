import { chinaTime, formatDate } from '@/common/date'
import { onSeen } from '@/platform/pages'

/** Runs when a form is seen again on another day. */
export function onNewDay(run: (today: string, entered: string) => void) {
  let entered = formatDate(chinaTime())
  onSeen(() => {
    const today = formatDate(chinaTime())
    if (today === entered) return
    run(today, entered)
    entered = today
  })
}

/** Fields that began as today, and that nobody has changed, still say so then. */
export const followDay = <Key extends string>(data: { [key in Key]?: string }, ...keys: Key[]) =>
  onNewDay((today, entered) => {
    for (const key of keys) if (data[key] === entered) data[key] = today
  })
