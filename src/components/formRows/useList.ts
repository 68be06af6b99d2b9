import { shallowReactive, watch } from 'vue'
import { NOT_LOADED, type Choice } from '@/components/choiceField/choiceField.vue'
import { log } from '@/common/log'
import type { Shown } from '@/components/action/changes'
import { failureText, rowsOf } from '@/http/outcome'
import type { EhsReply } from '@/http/request'
import { changeCount, fresh, lastOwnChange } from '@/platform/actions'
import { hush } from '@/platform/told'

/** Told of the rows that came, and whether they only take the place of earlier ones: then what was entered stays. */
type Filled<Row> = (rows: Row[], refreshed: boolean) => void

/** A list from the server: a form chooses from it, or a page shows it. Only the answer to the latest question fills it. */
export interface ServerList<Row, Reply = any> extends Shown {
  rows: readonly Row[]
  state: 'ready' | 'loading' | 'failed'
  old: boolean
  /** Why the server has refused it, in its own words. */
  refusal?: string
  /** Shown while nothing is chosen. */
  readonly hint: string
  load(ask: () => Promise<Reply>, filled?: Filled<Row>): Promise<void>
  /** Asks the latest question again. */
  again(): Promise<void>
  /** The same in the background: the rows stay until newer ones are there. Unless `always`, only when they may be old. */
  refresh(always?: boolean): Promise<void>
  /** Empties the list; answers still under way are dropped. */
  clear(): void
}

/** It is filled by `load(() => request(...))`. `read` takes the rows out of a reply: `rowsOf` when absent. */
export function useList<Row, Reply = EhsReply>(
  read: (reply: Reply) => Row[] | undefined = rowsOf as any,
): ServerList<Row, Reply> {
  let turn = 0
  /** The `changeCount` when it was asked for. */
  let asOf = 0
  let latest: { ask: () => Promise<Reply>; filled?: Filled<Row> } | undefined

  async function fill(isQuiet: boolean) {
    if (!latest) return
    // What never came fills the form for the first time.
    const refreshed = list.state === 'ready'
    const mine = ++turn
    Object.assign(list, { busy: true, old: refreshed && (list.old || asOf < lastOwnChange.value) })
    asOf = changeCount.value
    let words = ''
    const rows = await fresh(latest.ask)
      .then(reply => {
        const rows = read(reply)
        if (rows) return rows
        list.refusal = failureText(reply as object, '')
        words = failureText(reply as object)
      })
      .catch(error => {
        log.error(error)
        if (isQuiet) words = hush(error) ?? ''
      })
    if (mine !== turn) return
    if (rows) {
      Object.assign(list, { state: 'ready', late: undefined, rows })
      latest.filled?.(rows, refreshed)
    } else if (refreshed) list.late = words || '加载失败'
    else list.state = 'failed'
    Object.assign(list, { busy: false, old: !!list.late })
  }

  const list: ServerList<Row, Reply> = shallowReactive({
    rows: [],
    state: 'ready',
    old: false,
    late: undefined,
    busy: false,
    get hint() {
      return { loading: '加载中…', failed: NOT_LOADED, ready: '请选择' }[list.state]
    },
    load(ask, filled) {
      latest = { ask, filled }
      Object.assign(list, { rows: [], state: 'loading', late: undefined })
      return fill(false)
    },
    async again() {
      if (list.late) await fill(true)
      else if (latest) await list.load(latest.ask, latest.filled)
    },
    async refresh(always) {
      if (always || asOf !== changeCount.value) await fill(true)
    },
    clear() {
      turn++
      Object.assign(list, { rows: [], state: 'ready', late: undefined, old: false, busy: false })
    },
  })
  return list
}

export const STILL_LOADING = '选项加载中，请稍候'
export const isLoading = ({ state }: ServerList<unknown>) => state === 'loading'
export const isReady = ({ state }: ServerList<unknown>) => state === 'ready'

/** The rows of a list as choices; none while they are on their way. */
export const choicesOf = <Row>(list: ServerList<Row>, asChoice: (row: Row) => Choice) =>
  isLoading(list) ? undefined : list.rows.map(asChoice)

/** Makes a form's row a choice among the rows of a list. */
export const choiceOf = <Row>(list: ServerList<Row>, asChoice: (row: Row) => Choice) => ({
  as: 'choice' as const,
  hint: list.hint,
  options: choicesOf(list, asChoice),
})

/** Of a long list only its beginning is shown; whoever looks for another row types more. */
const MOST_FOUND = 100

/** Makes a form's row a search among the rows of a list. */
export const searchIn = <Row>(
  list: ServerList<Row>,
  titleOf: (row: Row) => string,
  noteOf?: (row: Row) => unknown,
) => ({
  as: 'search' as const,
  hint: '请选择',
  titleOf,
  noteOf,
  async find(text: string) {
    if (list.state === 'failed') list.again()
    if (isLoading(list)) await new Promise(done => watch(() => isLoading(list), done, { once: true }))
    if (list.state === 'ready') return list.rows.filter(row => titleOf(row).includes(text)).slice(0, MOST_FOUND)
  },
})
