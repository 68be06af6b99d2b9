// What may be done only once, and got no answer: nobody but our server knows whether it was taken. So the next try asks our
// server first, and where the earlier one was taken, that one counts.
import { changeCount, isActing, type Action } from './actions'
import { asText, line, retry, type Answer } from './line'
import { asCaller, newKey } from './loggedIn'
import { living } from './pages/stack'

export interface Once {
  /** Says what it is, where a page does several such things; a photo says so by itself. */
  adds: string | Blob
  /** Whether a server took what it answers so. */
  wasTaken(answer: Answer): boolean
}

interface Try extends Once {
  /** Those whose actions may have sent it. */
  pages: object[]
  key: string
  content: string
  sentAt: number
  /** The user has gone on to something else, so nobody speaks of it any more. */
  isPast?: boolean
}
const tries = new Set<Try>()
const triesOf = (pages: object[]) => [...tries].filter(sent => sent.pages.some(page => pages.includes(page)))

export const BEHIND = '上一次的内容已保存，之后的改动没有保存'
export const UNKNOWN = '结果不明，请先查看列表'
/** Nobody knows what became of an earlier try. */
export class Undecided extends Error {
  constructor(actions: Action[]) {
    super(UNKNOWN)
    for (const action of actions) action.fate = UNKNOWN
  }
}

/** In this header our server says what became of a call. */
const OUTCOME = 'call-outcome'
/** A server in between says so of the one behind it. */
const STOPPED_WAITING = [502, 504]

/** Sends what may be done only once, unless an earlier try was taken: then the answer to that one is the answer. */
export async function sendOnce<Result>(
  actions: Action[],
  { adds, wasTaken }: Once,
  content: string,
  send: (key: string) => Promise<Response>,
  read: (response: Response) => Promise<Result>,
): Promise<Result> {
  const pages = actions.map(({ page }) => page)
  for (const one of triesOf(pages)) {
    if (one.adds !== adds || !tries.has(one)) continue
    const response = await answerTo(one, actions)
    if (!response) continue
    const isSame = one.content === content
    if (response.status !== 401 && !isSame && !wasTaken(await asText(response.clone()))) continue
    if (!isSame) for (const action of actions) action.fate = BEHIND
    return read(response)
  }

  const key = newKey()
  const sentAt = Date.now()
  try {
    const response = await send(key)
    if (STOPPED_WAITING.includes(response.status) || response.headers.get('x-unreachable') === 'lost')
      throw new TypeError(`No answer: ${response.status}`)
    if (response.headers.get(OUTCOME) !== 'unknown') {
      for (const one of triesOf(pages)) one.isPast = true
      return await read(response)
    }
  } catch (error) {
    tries.add({ adds, wasTaken, pages, key, content, sentAt })
    throw error
  }
  throw new Undecided(actions)
}

/** The answer that our server has got meanwhile. None when the try never came; then it isn't taken any more. */
async function answerTo(sent: Try, actions: Action[] = []): Promise<Response | undefined> {
  // For half a minute our server waits for an answer that is still to come.
  const response = await asCaller(headers =>
    fetch(`/answers/${sent.key}?ago=${Date.now() - sent.sentAt}`, { headers, signal: AbortSignal.timeout(35_000) }),
  )
  // Why the login failed.
  if (response.status === 401) return response
  const outcome = response.headers.get(OUTCOME)
  // Somebody else's words, say of a server in between.
  if (!outcome) throw new TypeError(`No answer: ${response.status}`)
  tries.delete(sent)
  if (outcome === 'unknown') throw new Undecided(actions)
  return outcome === 'answered' ? response : undefined
}

/** Once a page was left, nobody tries again there: whether something was taken that it had sent without getting an answer. */
export async function wasTakenAfterwards(page: object): Promise<boolean> {
  // What is still open asks by itself.
  const isOpen = (one: object) => (living as object[]).includes(one) || isActing(one)
  const left = triesOf([page]).filter(({ pages }) => !pages.some(isOpen))
  const taken = left.map(async sent => {
    tries.delete(sent)
    // A photo is nothing without its form.
    if (sent.isPast || sent.adds instanceof Blob) return false
    const late = await retry(() => answerTo(sent), line.memory).catch(() => undefined)
    return !!late && sent.wasTaken(await asText(late))
  })
  const any = (await Promise.all(taken)).includes(true)
  if (any) changeCount.value++
  return any
}
