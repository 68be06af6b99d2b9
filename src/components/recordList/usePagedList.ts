import { reactive } from 'vue'
import { log } from '@/common/log'
import { failureText } from '@/http/outcome'
import type { EhsReply, ErpReply } from '@/http/reply'
import { keepCurrent, type Shown } from '@/components/action/changes'
import { changeCount, fresh, lastOwnChange } from '@/platform/actions'
import { remark } from '@/platform/messages'
import { onReachBottom, rowsMoved, usePage } from '@/platform/pages'
import { hush } from '@/platform/told'

export interface PagedListOptions<Row, Reply> {
  /** Asks for a page, counted from 1. */
  load(page: number): Promise<Reply>
  /** The rows of a good reply; none for a failed one. */
  rows(reply: Reply): Row[] | undefined
  /**
   * How the end is known: by a page with fewer rows than `limit`, by an empty page, because the server counts the rows
   * (`total`) or its pages (`totalPages`), because one reply holds everything, because only the first page is ever asked for
   * (which has no end to speak of), or by what the reply says about the rows sent so far. A reply that comes alone is shown
   * `limit` rows at a time.
   */
  end:
    | 'short page'
    | 'empty page'
    | 'counted rows'
    | 'counted pages'
    | 'one reply'
    | 'first page'
    | ((reply: Reply, loaded: number) => boolean)
  /** 10; for a reply that comes alone 20. */
  limit?: number
  /** Said when there are none. */
  nothing?: string
  /** Said when the user wants more than there is. */
  endText?: string
  failure?(reply: Reply): string
  /** For servers that may send a row again: it is shown once. */
  isSame?(one: Row, other: Row): boolean
  /** The screen calls `reload` itself, say when it is shown. */
  wait?: boolean
  /**
   * Nothing but the screen loads its rows anew: they hold what only that knows, say what the user enters, or no action of the app
   * ever changes them.
   */
  filledIn?: boolean
}

export interface PagedList<Row> {
  rows: Row[]
  /** "all" while the list is loaded anew, "more" while it grows, "again" while what is shown is asked for once more. */
  busy: false | 'all' | 'more' | 'again'
  /** They lack what the user has done, or didn't come anew: nothing is decided by those that are shown. */
  readonly old: boolean
  late?: Shown['late']
  ended: boolean
  failed: boolean
  /** Loads anew; what is shown stays until the answer is there. */
  reload(): Promise<void>
  /** Empties the list first: it is to show something else now. */
  restart(): Promise<void>
  /** Grows it; `byItself` where nobody has scrolled for more. */
  more(byItself?: boolean): Promise<void>
  /** Asks once more for what didn't come. */
  again(): Promise<void>
  /** Empties it, as if it had never been loaded. */
  clear(): void
  /**
   * Asks once more for all that is shown, which stays until the answer is there; unless `always`, only when something may have
   * changed since it was loaded.
   */
  refresh(always?: boolean): Promise<void>
}

/** Pages without a row, one after another: a server that promises more and never brings any is not asked for ever. */
const MOST_FRUITLESS = 20

export function pagedList<Row, Reply = any>(
  options: PagedListOptions<Row, Reply>,
  say: (text: unknown) => void = remark,
): PagedList<Row> {
  const { end, endText = '没有更多了', failure, isSame } = options
  const isAlone = end === 'one reply' || end === 'first page'
  const { limit = isAlone ? 20 : 10 } = options
  let page = 0
  /** The page that was asked for last. */
  let asked = 0
  /** How many rows the server has sent for what is shown. */
  let sent = 0
  let turn = 0
  let waiting: Row[] = []
  /** The `changeCount` when it was loaded. */
  let asOf = changeCount.value
  /** The same for what is shown while it is asked for once more. */
  let shownAsOf = asOf

  const list = reactive({
    rows: [],
    busy: false,
    get old() {
      // After a nap of the phone it lacks nothing that the user has done.
      const isBehind = shownAsOf < lastOwnChange.value
      return list.busy === 'all' || (list.busy === 'again' && isBehind) || !!list.late
    },
    late: undefined,
    ended: false,
    failed: false,
    reload: () => load(1),
    restart() {
      list.clear()
      return load(1)
    },
    clear() {
      turn++
      asked = page = 0
      waiting = []
      Object.assign(list, { rows: [], busy: false, ended: false, failed: false, late: undefined })
    },
    async more(byItself) {
      // Whoever scrolls past a list that waits asks for nothing.
      if (list.busy || !asked) return
      const shown = list.rows.length
      // Rows that couldn't be refreshed stay, and so does the place.
      if (list.failed) return asked === 1 && shown ? list.refresh(true) : load(asked)
      if (waiting.length) return showWaiting()
      if (!list.ended) await load(page + 1)
      const isAll = list.ended && list.rows.length === shown
      if (isAll && shown && !byItself && end !== 'first page') say(endText)
    },
    again: () => load(asked),
    async refresh(always) {
      if (!asked || list.busy || (!always && asOf === changeCount.value)) return
      const mine = begin('again')
      const pages = await Promise.all(Array.from({ length: Math.max(page, 1) }, (_, at) => ask(at + 1)))
      if (mine !== turn) return
      list.busy = false
      const missing = pages.find(({ rows }) => !rows)
      list.failed = !!missing
      asked = missing ? 1 : page
      if (missing) return setLate(wordsOf(missing))
      const shown = list.rows.length
      for (const [at, { reply, rows }] of pages.entries()) if (!at || !list.ended) take(at + 1, reply!, rows!, shown)
      rowsMoved()
    },
  }) as PagedList<Row>

  function begin(busy: PagedList<Row>['busy']) {
    shownAsOf = asOf
    list.busy = busy
    if (busy !== 'more') asOf = changeCount.value
    return ++turn
  }

  /** With what a client like that of the CRM would have `told` by itself. */
  async function ask(next: number): Promise<{ reply?: Reply; rows?: Row[]; told?: string }> {
    try {
      const reply = await fresh(() => options.load(next))
      return { reply, rows: options.rows(reply) }
    } catch (error) {
      log.error(error)
      return { told: hush(error) }
    }
  }

  async function load(next: number, fruitless = 1) {
    asked = next
    const mine = begin(next === 1 ? 'all' : 'more')
    const { reply, rows, told } = await ask(next)
    // The list was asked for something newer meanwhile.
    if (mine !== turn) return
    list.busy = false
    list.failed = !rows
    if (!rows || !reply) {
      const words = wordsOf({ reply, told })
      if (next === 1) setLate(words)
      say(words)
      return
    }
    take(next, reply, rows)
    tellNothing()
    if (list.ended || rows.length) return
    // There is more, but none of it on this page: whoever scrolls would see nothing happen.
    if (fruitless < MOST_FRUITLESS) await load(next + 1, fruitless + 1)
    else list.ended = true
  }

  function take(next: number, reply: Reply, rows: Row[], shown = 0) {
    page = next
    if (page === 1) {
      list.rows = []
      list.late = undefined
      sent = 0
    }
    sent += rows.length
    if (isAlone) {
      waiting = [...rows]
      return showWaiting(Math.max(limit, shown))
    }
    const added = isSame ? rows.filter(row => !list.rows.some(known => isSame(known as Row, row))) : rows
    list.rows.push(...added)
    // Some servers answer every page with the same rows.
    list.ended = ends(reply, rows) || (!!rows.length && !added.length)
  }

  const wordsOf = ({ reply, told }: { reply?: Reply; told?: string }) =>
    told ?? (reply && failure ? failure(reply) : failureText(reply ?? {}, '请求失败'))

  function setLate(words: string) {
    if (page && !options.filledIn) list.late = words || '加载失败'
  }

  function tellNothing() {
    if (options.nothing && list.ended && !list.rows.length) say(options.nothing)
  }

  function showWaiting(count = limit) {
    list.rows.push(...waiting.splice(0, count))
    list.ended = !waiting.length
  }

  function ends(reply: Reply, { length }: Row[]) {
    if (end === 'short page') return length < limit
    if (end === 'empty page') return !length
    if (end === 'counted rows') return !length || sent >= Number((reply as EhsReply).total ?? Infinity)
    if (end === 'counted pages') return !(page < Number((reply as ErpReply).bean?.totalPages))
    return typeof end === 'string' || end(reply, sent)
  }
  return list
}

/** A list that grows when the user nears its end, and follows what actions change. */
export function usePagedList<Row, Reply = any>(options: PagedListOptions<Row, Reply>): PagedList<Row> {
  const list = pagedList(options, usePage().remark)
  onReachBottom(list.more)
  if (!options.filledIn) keepCurrent(() => list)
  if (!options.wait) list.reload()
  return list
}
