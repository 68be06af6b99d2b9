import { shallowReactive } from 'vue'
import { log } from '@/common/log'
import { lateAgain, type Shown } from '@/components/action/changes'
import { actionsEnded, fresh, lost } from '@/platform/call'
import { usePage } from '@/platform/pages'
import { hush, isTold } from '@/platform/told'
import { absence, rowsIn, type CrmReply } from './http'

/** A part of a page that has a call of its own. */
export interface CrmData<Data> extends Shown {
  /** What came last; it stays while it is asked for anew. */
  data?: Data
  state: 'ready' | 'loading' | 'failed'
  /** Something newer is on its way, or didn't come. */
  old: boolean
  /** Asks; only the answer to the latest question counts. Tells whether it came. */
  again(): Promise<boolean>
  /** The same in the background; unless `always`, only after an action. */
  refresh(always?: boolean): Promise<boolean>
  /** When nothing is under way any more. */
  settled(): Promise<boolean>
}

/** Loads a part of a page with `again()`; `loadAgain` takes it among its `lists`, and `searchIn` makes a field of its rows. */
export function useCrmData<Data>(ask: () => Promise<CrmReply<Data | undefined>>): CrmData<Data> {
  const { say } = usePage()
  let turn = 0
  /** How many actions had ended when it was asked for. */
  let asOf = actionsEnded.value
  let latest = Promise.resolve(false)

  async function load(isQuiet = false): Promise<boolean> {
    const mine = ++turn
    const before = lost
    asOf = actionsEnded.value
    const refreshes = part.data !== undefined && (isQuiet || !!part.late)
    part.busy = true
    if (refreshes) part.old = true
    else part.state = 'loading'
    let failure: string | undefined
    /** What the client would have said itself. */
    let words: string | undefined
    try {
      const reply = await fresh(ask)
      if (mine !== turn) return latest
      failure = absence(reply) ?? (reply.data == null ? '加载失败' : undefined)
      if (!failure) part.data = reply.data
    } catch (error) {
      if (mine !== turn) return latest
      log.error(error)
      failure = isTold(error) ? '' : '请求失败'
      // Asked anew after an action, whose message stays in view; the page tells what didn't come.
      if (isQuiet || part.data !== undefined) words = hush(error)
    }
    const came = failure === undefined
    part.state = came || refreshes ? 'ready' : 'failed'
    part.late = came || !refreshes ? undefined : lateAgain(part, words ?? failure!, before)
    part.old = !!part.late
    part.busy = false
    // Asked for by hand from that line, it answers the tap.
    const told = failure || (refreshes && words)
    if (told && !isQuiet) say(told)
    return came
  }

  const part: CrmData<Data> = shallowReactive({
    state: 'ready',
    old: false,
    late: undefined,
    busy: false,
    again: () => (latest = load()),
    refresh(always) {
      const wasAsked = part.data !== undefined || part.state !== 'ready'
      if (wasAsked && (always || asOf !== actionsEnded.value)) latest = load(true)
      return latest
    },
    settled: () => latest,
  })
  return part
}

/** The same for a list, which may be empty. */
export const useCrmRows = <Row>(ask: () => Promise<CrmReply<Row[] | undefined>>) =>
  useCrmData<Row[]>(async () => {
    const reply = await ask()
    return { ...reply, data: rowsIn(reply) }
  })

/** Of a long list only its beginning is shown; whoever looks for another row types more. */
const MOST_FOUND = 100

/** Makes a form's row a search among the rows of such a part. */
export const searchIn = <Row>(part: CrmData<Row[]>, titleOf: (row: Row) => string, noteOf?: (row: Row) => unknown) => ({
  as: 'search' as const,
  hint: '请选择',
  titleOf,
  noteOf,
  find: async (text: string) =>
    (await part.settled()) || (await part.again())
      ? part.data!.filter(row => titleOf(row).includes(text)).slice(0, MOST_FOUND)
      : undefined,
})
