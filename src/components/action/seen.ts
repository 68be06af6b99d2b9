// Whoever decides has read what they decide about. A page may lie open for long while others change its record.
import { onBeforeUnmount, watch } from 'vue'
import { actionsEnded, awaitsTry, lost } from '@/platform/call'
import { insist, isOffline, line } from '@/platform/line'
import { usePage, type PageEntry } from '@/platform/pages'
import type { Shown } from './changes'

interface Seen {
  source: Shown
  says: () => unknown
  /** When it came. */
  at: number
}

const pages = new WeakMap<PageEntry, Set<Seen>>()
const MINUTE = 60_000

/** Before an action of the page goes out, what `says` gives is read anew if it is older than a minute. */
export function keepSeen(source: Shown, says: () => unknown) {
  const { entry } = usePage()
  const seen: Seen = { source, says, at: Date.now() }
  const all = pages.get(entry) ?? new Set()
  pages.set(entry, all.add(seen))
  watch(says, () => (seen.at = Date.now()), { flush: 'sync' })
  onBeforeUnmount(() => all.delete(seen))
}

/** Why an action can't go out yet; nothing at all when the page shows nothing that is old. */
export function unseen(page: PageEntry): Promise<string | undefined> | undefined {
  const isOld = ({ at }: Seen) => Math.abs(Date.now() - at) > MINUTE
  const old = [...(pages.get(page) ?? [])].filter(isOld)
  // After a lost answer the record may hold the user's own decision.
  return old.length && !awaitsTry(page) ? readAnew(old) : undefined
}

/** A line that breaks for a moment is no reason to send nothing: the user waits as long as for the action itself. */
const read = (source: Shown) =>
  insist(
    async () => {
      const before = lost
      await source.refresh(true)
      if (source.old && lost !== before) throw new TypeError('No answer')
    },
    isOffline() ? 0 : line.patience,
  ).catch(() => {})

async function readAnew(seen: Seen[]): Promise<string | undefined> {
  const texts = () => JSON.stringify(seen.map(({ says }) => says()))
  const before = texts()
  const sources = new Set(seen.map(({ source }) => source))
  for (const source of sources) await read(source)
  const isChanged = texts() !== before
  if (!isChanged && ![...sources].some(({ old }) => old)) return
  // Somebody else may have decided.
  actionsEnded.value++
  return isChanged ? '内容刚有变动，请核对后再操作' : '没有取得最新内容，请稍后再试'
}
