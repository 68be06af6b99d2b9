// Once an action has ended, what pages show is loaded anew, also if the one that sent the change was left meanwhile.
import { watch } from 'vue'
import { changeCount } from '@/platform/actions'
import { onSeen, onShow, usePage } from '@/platform/pages'

/** What a list or `useLoading` gives. */
export interface Shown {
  busy: unknown
  /** It lacks what the user has done, or didn't come anew: nothing is decided by what is shown. */
  old?: boolean
  /** Why it didn't come anew. */
  late?: string
  again(): unknown
  refresh(always?: boolean): unknown
}

/** Milliseconds until what didn't come is asked for again; after each further try in vain twice as many. */
const PAUSE = 5000
const LONGEST_PAUSE = 20_000

/**
 * Asks once more for what a page shows whenever it is in view after an action has ended, be it one of another page, or after
 * the phone was away. Lists and `recordPage` see to that themselves. What doesn't come leaves the page as it is, which says that
 * it may be old, and is asked for again by itself.
 */
export function keepCurrent(shown: () => Shown) {
  const { entry, later } = usePage()
  const canRefresh = () => entry.visible && !entry.leaving && !shown().busy
  watch(
    () => [changeCount.value, shown(), canRefresh()],
    () => void (canRefresh() && shown().refresh()),
    // What a page was handed may be old from the start.
    { immediate: true },
  )
  const tryAgain = () => void (shown().late && canRefresh() && shown().refresh(true))
  onSeen(tryAgain)
  watch(
    () => shown().late,
    (late, _, cleanup) => {
      if (!late) return
      const again = () => shown().again()
      entry.late.set(again, late)
      cleanup(() => entry.late.delete(again))
      let stop: () => void
      const wait = (ms: number) =>
        (stop = later(() => {
          tryAgain()
          wait(Math.min(2 * ms, LONGEST_PAUSE))
        }, ms))
      wait(PAUSE)
      cleanup(() => stop())
    },
  )
}

/** The same for what is no list and no record, say a count. */
export function whenChanged(run: () => unknown) {
  const { entry } = usePage()
  let seen = changeCount.value
  watch(
    () => (entry.visible && !entry.leaving ? changeCount.value : seen),
    now => {
      if (now !== seen) run()
      seen = now
    },
  )
}

/** For what is asked for at every showing anyway. */
export function atShowings(run: () => unknown) {
  const { entry } = usePage()
  onShow(run)
  watch(changeCount, () => void (entry.visible && run()))
}
