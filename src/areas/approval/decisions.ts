// Decisions on their way to the server: whoever leaves a page before the answer finds its items as they are, and what they
// entered for one that was refused.
import { reactive, shallowRef, watch } from 'vue'
import { getApp } from '@/App'
import type { PagedTabs } from '@/components/recordList/usePagedTabs'

/** What tells an item from all others. */
export const itemOf = (flow: string, ...keys: unknown[]) => [flow, ...keys].join(' ')

const decided = shallowRef<readonly string[]>([])

/** Tells every list that the server has agreed to the decisions of these items. */
export const tellDecided = (items: readonly string[]) => (decided.value = [...items])
export const onDecided = (done: (isDecided: (item: string) => boolean) => void) =>
  watch(decided, items => done(item => items.includes(item)), { flush: 'sync' })

/**
 * What is decided leaves the list of what waits, the first of two tabs, at once, also while the other one is open: on a slow
 * line the next item is opened before the list has come anew.
 */
export const dropDecided = <Row>(tabs: PagedTabs<Row>, itemOfRow: (row: Row) => string) =>
  onDecided(isDecided => {
    const [waiting] = tabs.lists
    waiting.rows = waiting.rows.filter(row => !isDecided(itemOfRow(row)))
  })

const kept = new Map<string, object>()

/** What the user enters for an item. From a decision on it is kept until the server agrees: a refusal may come late. */
export function entriesOf<Entries extends object>(item: string, start: Entries) {
  const own = `${getApp().getGlobalData().userId} ${item}`
  const entries = reactive((kept.get(own) as Entries) ?? start)
  return {
    entries,
    keep: () => void kept.set(own, entries),
    forget: () => void kept.delete(own),
  }
}
