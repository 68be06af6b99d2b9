import { shallowReactive } from 'vue'
import { log } from '@/common/log'
import { fresh } from '@/platform/call'
import { usePage } from '@/platform/pages'
import { hush, isTold } from '@/platform/told'
import { absence, type CrmReply } from './http'

/** A part of a page that has a call of its own. */
export interface CrmData<Data> {
  /** What came last; it stays while it is asked for anew. */
  data?: Data
  state: 'ready' | 'loading' | 'failed'
  /** Asks; only the answer to the latest question counts. Tells whether it came. */
  again(): Promise<boolean>
  /** When nothing is under way any more. */
  settled(): Promise<boolean>
}

/** Loads a part of a page with `again()`; `loadAgain` takes it among its `lists`, and `searchIn` makes a field of its rows. */
export function useCrmData<Data>(ask: () => Promise<CrmReply<Data | undefined>>): CrmData<Data> {
  const { say } = usePage()
  let turn = 0
  let latest = Promise.resolve(false)

  async function load(): Promise<boolean> {
    const mine = ++turn
    part.state = 'loading'
    let failure: string | undefined
    try {
      const reply = await fresh(ask)
      if (mine !== turn) return latest
      failure = absence(reply) ?? (reply.data == null ? '加载失败' : undefined)
      if (!failure) part.data = reply.data
    } catch (error) {
      if (mine !== turn) return latest
      log.error(error)
      failure = isTold(error) ? '' : '请求失败'
      // Asked anew after an action, whose message stays in view; `loadAgain` tells what didn't come.
      if (part.data !== undefined) hush(error)
    }
    part.state = failure === undefined ? 'ready' : 'failed'
    if (failure) say(failure)
    return failure === undefined
  }

  const part: CrmData<Data> = shallowReactive({
    state: 'ready',
    again: () => (latest = load()),
    settled: () => latest,
  })
  return part
}

/** The same for a list, which may be empty. */
export const useCrmRows = <Row>(ask: () => Promise<CrmReply<Row[] | undefined>>) =>
  useCrmData<Row[]>(async () => {
    const reply = await ask()
    return { ...reply, data: reply.data ?? (absence(reply) ? undefined : []) }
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
