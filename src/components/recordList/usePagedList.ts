import { reactive } from 'vue'
import { log } from '@/common/log'
import { failureText } from '@/http/outcome'
import type { ErpReply } from '@/http/reply'
import { fresh } from '@/platform/call'
import { toast } from '@/platform/messages'
import { onReachBottom, usePage } from '@/platform/pages'
import { isTold } from '@/platform/told'

export interface PagedListOptions<Row, Reply> {
  /** Asks for a page, counted from 1. */
  load(page: number): Promise<Reply>
  /** The rows of a good reply; none for a failed one. */
  rows(reply: Reply): Row[] | undefined
  /**
   * How the end is known: by a page with fewer rows than `limit`, by an empty page, because the ERP counts its pages
   * (`totalPages`), because one reply holds everything (and is shown `limit` rows at a time), because only the first page
   * is ever shown (which has no end to speak of), or by what the reply says about the rows loaded so far.
   */
  end:
    | 'short page'
    | 'empty page'
    | 'counted pages'
    | 'one reply'
    | 'first page'
    | ((reply: Reply, loaded: number) => boolean)
  /** 10; for "one reply" 20. */
  limit?: number
  /** Said when the user wants more than there is. */
  endText?: string
  failure?(reply: Reply): string
  /** The screen calls `reload` itself, say when it is shown. */
  wait?: boolean
}

export interface PagedList<Row> {
  rows: Row[]
  /** "all" while the list is loaded anew, "more" while it grows. */
  busy: false | 'all' | 'more'
  ended: boolean
  failed: boolean
  /** Loads anew; what is shown stays until the answer is there. */
  reload(): Promise<void>
  /** Empties the list first: it is to show something else now. */
  restart(): Promise<void>
  more(): Promise<void>
}

/** Pages without a row, one after another: a server that promises more and never brings any is not asked for ever. */
const MOST_FRUITLESS = 20

export function pagedList<Row, Reply = any>(
  options: PagedListOptions<Row, Reply>,
  say: (text: unknown) => void = toast,
): PagedList<Row> {
  const { end, endText = '没有更多了', limit = end === 'one reply' ? 20 : 10, failure } = options
  let page = 0
  let turn = 0
  let waiting: Row[] = []

  const list = reactive({
    rows: [],
    busy: false,
    ended: false,
    failed: false,
    reload: () => load(1),
    restart() {
      list.rows = []
      return load(1)
    },
    async more() {
      if (list.busy) return
      if (waiting.length) showWaiting()
      else if (!list.ended) await load(page + 1)
      else if (list.rows.length && end !== 'first page') toast(endText)
    },
  }) as PagedList<Row>

  function showWaiting() {
    list.rows.push(...waiting.splice(0, limit))
    list.ended = !waiting.length
  }

  async function load(next: number, fruitless = 1) {
    const mine = ++turn
    list.busy = next === 1 ? 'all' : 'more'
    let reply: Reply | undefined
    let rows: Row[] | undefined
    let told = false
    try {
      reply = await fresh(() => options.load(next))
      rows = options.rows(reply)
    } catch (error) {
      log.error(error)
      told = isTold(error)
    }
    // The list was asked for something newer meanwhile.
    if (mine !== turn) return
    list.busy = false
    list.failed = !rows
    if (!rows || !reply) {
      if (!told) say(reply && failure ? failure(reply) : failureText(reply ?? {}, '请求失败'))
      return
    }
    page = next
    if (next === 1) list.rows = []
    if (end === 'one reply') {
      waiting = [...rows]
      return showWaiting()
    }
    list.rows.push(...rows)
    list.ended = ends(reply, rows)
    if (list.ended || rows.length) return
    // There is more, but none of it on this page: whoever scrolls would see nothing happen.
    if (fruitless < MOST_FRUITLESS) await load(next + 1, fruitless + 1)
    else list.ended = true
  }

  function ends(reply: Reply, { length }: Row[]) {
    if (end === 'short page') return length < limit
    if (end === 'empty page') return !length
    if (end === 'counted pages') return !(page < Number((reply as ErpReply).bean?.totalPages))
    return typeof end === 'string' || end(reply, list.rows.length)
  }
  return list
}

/** A list that grows when the user nears its end. */
export function usePagedList<Row, Reply = any>(options: PagedListOptions<Row, Reply>): PagedList<Row> {
  const list = pagedList(options, usePage().say)
  onReachBottom(list.more)
  if (!options.wait) list.reload()
  return list
}
