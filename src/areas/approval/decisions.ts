// What the user has decided, for the pages that show it as waiting.
import { shallowRef, watch } from 'vue'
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
