import { shallowReactive } from 'vue'
import type { Choice } from '@/components/choiceField/choiceField.vue'
import { log } from '@/common/log'
import { rowsOf } from '@/http/outcome'
import type { EhsReply } from '@/http/request'
import { fresh } from '@/platform/call'

/** A list from the server that a form chooses from. Only the answer to the latest question fills it. */
export interface ServerList<Row, Reply = any> {
  rows: readonly Row[]
  state: 'ready' | 'loading' | 'failed'
  /** Shown while nothing is chosen. */
  readonly hint: string
  load(ask: () => Promise<Reply>, filled?: (rows: Row[]) => void): Promise<void>
  /** Asks the latest question again. */
  again(): Promise<void>
  /** Empties the list; answers still under way are dropped. */
  clear(): void
}

/**
 * What the server lets a form choose from, filled by `load(() => request(...))`. `read` takes the rows out of a reply:
 * `rowsOf` when absent.
 */
export function useList<Row, Reply = EhsReply>(
  read: (reply: Reply) => Row[] | undefined = rowsOf as any,
): ServerList<Row, Reply> {
  let turn = 0
  const list: ServerList<Row, Reply> = shallowReactive({
    rows: [],
    state: 'ready',
    get hint() {
      return list.state === 'loading' ? '加载中…' : '请选择'
    },
    async load(ask, filled) {
      const mine = ++turn
      list.again = () => list.load(ask, filled)
      list.rows = []
      list.state = 'loading'
      const rows = await fresh(ask)
        .then(read)
        .catch(error => void log.error(error))
      if (mine !== turn) return
      list.state = rows ? 'ready' : 'failed'
      if (!rows) return
      list.rows = rows
      filled?.(rows)
    },
    again: async () => {},
    clear() {
      turn++
      list.rows = []
      list.state = 'ready'
    },
  })
  return list
}

export const STILL_LOADING = '选项加载中，请稍候'
export const isLoading = ({ state }: ServerList<unknown>) => state === 'loading'

/** The rows of a list as choices; none while they are on their way. */
export const choicesOf = <Row>(list: ServerList<Row>, asChoice: (row: Row) => Choice) =>
  isLoading(list) ? undefined : list.rows.map(asChoice)

/** Makes a form's row a choice among the rows of a list. */
export const choiceOf = <Row>(list: ServerList<Row>, asChoice: (row: Row) => Choice) => ({
  as: 'choice' as const,
  hint: list.hint,
  options: choicesOf(list, asChoice),
})
