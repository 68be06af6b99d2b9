// Calls that got no answer: nobody knows whether the server took them. When an action calls once more, what was filed is first
// asked for at our server, which knows what became of it; anything else goes out with the key of its first try, by which our
// server knows it.
import { actionsEnded, begun, isActing, lastAnswered, type Action } from './actions'
import { asText, line, retry } from './line'
import { asCaller, newKey } from './loggedIn'
import { living } from './pages/stack'

export interface Content {
  method?: string
  body?: string | FormData
  /**
   * It does what may be done only once: a new record, a decision, a payment. Says what that is, where a page has several such
   * things: its name, or the photo that is sent.
   */
  adds?: boolean | string | Blob
  /** It takes away what `adds` calls so. The same may be filed again then, so earlier tries to do so are forgotten. */
  removes?: string
}

interface Try {
  /** Those whose actions may have sent it. */
  pages: object[]
  key: string
  content: string
  /** Without its query: in a GET that is what was entered. */
  address: string
  adds?: string | Blob
  /** When it was sent, by two clocks: one can be set, the other may stand still while the phone sleeps. */
  times: readonly [number, number]
  /** How many actions had begun. */
  asOf: number
}
const tries = new Set<Try>()
const triesOf = (pages: object[]) => [...tries].filter(sent => sent.pages.some(page => pages.includes(page)))
/** The user hasn't done anything else since, here or on another page. */
const isLast = ({ asOf }: Try) => asOf >= lastAnswered
/** A further try is known by its content, so nothing may change that meanwhile. */
export const awaitsTry = (page: object) => triesOf([page]).some(isLast)

/** How many calls got no answer, or none of the server that was meant: it may still have one, unlike one that refuses. */
export let lost = 0
/** A server in between says so of the one behind it. */
const STOPPED_WAITING = [502, 504]

/** Sends something for these actions, unless the answer to an earlier try is there by now. */
export async function sendOnce<Result>(
  actions: Action[],
  url: string,
  { adds, removes, ...sent }: Content,
  send: (key: string, size: number) => Promise<Response>,
  read: (response: Response) => Promise<Result>,
): Promise<Result> {
  const pages = actions.map(({ page }) => page)
  const content = await contentOf(url, sent)
  const [address] = url.split('?')
  const thing = adds === true ? address : adds || undefined
  const earlier = triesOf(pages).filter(one => one.adds === thing)
  let key = newKey()
  if (thing)
    for (const one of earlier) {
      const response = tries.has(one) && (await answerTo(one))
      if (!response) continue
      if (response.status === 401 || one.content === content) return read(response)
      if (actions[0].wasTaken({ ...(await asText(response)), address: one.address })) stop(one.pages, BEHIND)
    }
  else {
    const same = earlier.find(one => one.content === content && isLast(one))
    if (same) {
      tries.delete(same)
      key = same.key
    }
  }

  const now: Try = { pages, key, content, address, adds: thing, times: clocks(), asOf: begun }
  let status: number | undefined
  try {
    const response = await send(key, content.length)
    const isLost = STOPPED_WAITING.includes(response.status) || response.headers.get('x-unreachable') === 'lost'
    if (thing && isLost) throw new TypeError(`No answer: ${response.status}`)
    if (response.headers.get(OUTCOME) === 'unknown') {
      status = response.status
      stop(pages, UNKNOWN)
    }
    const result = await read(response)
    status = response.status
    return result
  } finally {
    // An error like 504 says nothing about the server that may have taken the call.
    if (!status || status >= 500) {
      lost++
      if (pages.length) tries.add(now)
    } else for (const action of actions) action.isAnswered = true
    if (removes && status) for (const one of triesOf(pages)) if (one.adds === removes) tries.delete(one)
  }
}

/** All that a call sends, as one text. */
async function contentOf(url: string, { method, body }: Content) {
  const bytes = new TextDecoder('latin1')
  const parts = body instanceof FormData ? [...body].flat() : [body]
  const texts = parts.map(async part => (part instanceof Blob ? bytes.decode(await part.arrayBuffer()) : part))
  return [method, url, ...(await Promise.all(texts))].join('\n')
}

/** In this header our server says what became of a call. */
const OUTCOME = 'call-outcome'
const clocks = () => [Date.now(), performance.now()] as const

/** The answer that our server has got meanwhile. None when the try never came; then it isn't taken any more. */
async function answerTo(sent: Try): Promise<Response | undefined> {
  const [now, steady] = clocks()
  const ago = Math.ceil(Math.max(now - sent.times[0], steady - sent.times[1]))
  // For half a minute our server waits for an answer that is still to come.
  const response = await asCaller(headers =>
    fetch(`/answers/${sent.key}?ago=${ago}`, { headers, signal: AbortSignal.timeout(35_000) }),
  )
  // Why the login failed.
  if (response.status === 401) return response
  const outcome = response.headers.get(OUTCOME)
  // Somebody else's words, say of a server in between.
  if (!outcome) throw new TypeError(`No answer: ${response.status}`)
  tries.delete(sent)
  if (outcome === 'answered') return response
  // "never" and how much younger the call is than all that was forgotten; a slow question made it seem younger still.
  if (!(performance.now() - steady < Number(outcome.split(' ')[1]))) stop(sent.pages, UNKNOWN)
}

/** A call ends so when an earlier try counts in its place, or when nobody knows what became of one. */
export class Undecided extends Error {}
export const BEHIND = '上一次的内容已保存，之后的改动没有保存'
export const UNKNOWN = '结果不明，请先查看列表'
/** The same for the action that made it, whatever its screen does with the failure. */
const fates = new WeakMap<object, string>()
function stop(pages: object[], why: string): never {
  for (const page of pages) fates.set(page, why)
  throw new Undecided(why)
}
/** It is told once. */
export function takeFate(page: object) {
  const fate = fates.get(page)
  fates.delete(page)
  return fate
}

/** Once a page was left, nobody tries again there: the answers to what it had sent last without getting any. */
export async function answersAfterwards(page: object) {
  // What is still open asks by itself.
  const isOpen = (one: object) => (living as object[]).includes(one) || isActing(one)
  const left = triesOf([page]).filter(({ pages }) => !pages.some(isOpen))
  const asked = left.map(async sent => {
    tries.delete(sent)
    // A photo is nothing without its form.
    if (!isLast(sent) || typeof sent.adds !== 'string') return []
    const late = await retry(() => answerTo(sent), line.memory).catch(() => undefined)
    return late ? [{ ...(await asText(late)), address: sent.address }] : []
  })
  const answers = (await Promise.all(asked)).flat()
  if (answers.length) actionsEnded.value++
  return answers
}
