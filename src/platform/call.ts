// The one way in which the app calls a server. Each call carries a key. When a line breaks, browsers send a call again by
// themselves; our server knows it by the key and doesn't pass it on a second time.
import { ref } from 'vue'
import { withoutTurns } from '@/common/turns'
import { insist, isOffline, line } from './line'
import { asCaller, LOGIN, newKey } from './loggedIn'
import { living } from './pages/stack'

export interface CallOptions {
  method?: string
  headers?: Record<string, string>
  body?: string | FormData
  /** Milliseconds without a piece of the answer; 0 waits for ever. When absent: a minute, and what photos in the body need on a slow line. */
  timeout?: number
  /**
   * It does what may be done only once: a new record, a decision, a payment. Says what that is, where a page has several such
   * things: its name, or the photo that is sent. When the line breaks, our server is asked what became of it, and it goes out anew
   * if it never came. Only when the line stays away the user hears of it; then their next try asks first.
   */
  adds?: boolean | string | Blob
  /** It takes away what `adds` calls so. The same may be filed again then, so earlier tries to do so are forgotten. */
  removes?: string
  /** Told how much of the body has gone, in percent. */
  onSent?(percent: number): void
  /** Told how many bytes of the answer have come. */
  onReceived?(bytes: number): void
}

interface Sent {
  key: string
  content: string
  /** Without its query: in a GET that is what was entered. */
  address: string
  adds?: string | Blob
  /** When it was sent, by two clocks: one can be set, the other may stand still while the phone sleeps. */
  times: readonly [number, number]
  /** Another action has taken care of it. */
  repeated?: boolean
  /** How many actions had got an answer when its own had ended. */
  asOf?: number
  holds?: unknown
}

interface Run {
  page: object
  answered: Set<string>
  called?: boolean
  /** How many answers it waits for. */
  waits: number
  /** What its calls hold, as `holding` was told. */
  holds?: unknown
}

/** What the actions of a page sent without getting an answer. */
const unanswered = new WeakMap<object, Set<Sent>>()
/** How many actions have got an answer, on any page. */
let answered = 0
/** The user hasn't done anything else since, here or on another page. */
const isLast = ({ asOf = answered }: Sent) => asOf === answered
/** A further try is known by its content, so nothing may change that meanwhile. */
export const awaitsTry = (page: object) => [...(unanswered.get(page) ?? [])].some(isLast)
/** The actions that are running. */
const acting: Run[] = []
/** How many have ended that called a server, however they ended: what pages show may have changed. */
export const actionsEnded = ref(0)

/**
 * Runs an action of a page. When a call of it gets no answer, nobody knows whether the server took it. So the page keeps the
 * key, and its next call with the same content brings it again. Once something else was answered there, the same content is
 * meant anew.
 */
export async function repeatable<Result>(page: object, action: () => Promise<Result>): Promise<Result> {
  const run: Run = { page, answered: new Set(), waits: 0 }
  const before = [...(unanswered.get(page) ?? [])]
  acting.push(run)
  try {
    return await action()
  } finally {
    acting.splice(acting.indexOf(run), 1)
    if (run.called) actionsEnded.value++
    for (const sent of before) if (!sent.adds && run.answered.has(sent.address)) unanswered.get(page)?.delete(sent)
    if (run.answered.size) answered++
    for (const sent of unanswered.get(page) ?? []) sent.asOf ??= answered
  }
}

/** How many calls got no answer, or none of the server that was meant: it may still have one, unlike one that refuses. */
export let lost = 0

/** What starts now is loaded in the middle of an action, whose user waits for it too. */
let isWithin = false
/** Starts to load something. Its calls always get a fresh answer, also in the middle of an action. */
export function fresh<Result>(load: () => Result): Result {
  const runs = acting.splice(0)
  const before = isWithin
  isWithin ||= runs.length > 0
  try {
    return load()
  } finally {
    isWithin = before
    acting.push(...runs)
  }
}

/** Bytes that go out in a millisecond. */
const SLOW_LINE = 20

function sizeOf(body: CallOptions['body'] = '') {
  if (typeof body === 'string') return body.length
  return [...body.values()].reduce((size, value) => size + (value instanceof Blob ? value.size : value.length), 0)
}

/**
 * Asks a server, and gives up when nothing has come for so many milliseconds; 0 waits for ever. The patience begins anew with
 * each piece of the answer, for a large file takes its time on a slow line.
 */
export async function patiently(
  ms: number,
  ask: (signal: AbortSignal) => Promise<Response>,
  onReceived?: CallOptions['onReceived'],
) {
  const given = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  const begin = () => {
    clearTimeout(timer)
    if (ms) timer = setTimeout(() => given.abort(new DOMException('No answer', 'TimeoutError')), ms)
  }
  begin()
  const { body, status, headers } = await ask(given.signal)
  let received = 0
  const pieces = new TransformStream<Uint8Array, Uint8Array>({
    transform(piece, rest) {
      begin()
      onReceived?.((received += piece.length))
      rest.enqueue(piece)
    },
    flush: () => clearTimeout(timer),
  })
  return new Response(status === 204 ? null : body?.pipeThrough(pieces), { status, headers })
}

/** Calls a server and reads its answer. Fails when none came, or only a part of it. */
export async function call<Answer>(
  url: string,
  options: CallOptions,
  read: (response: Response) => Promise<Answer>,
): Promise<Answer> {
  // Of the actions of several pages, one that waits for an answer doesn't make this call.
  const free = acting.filter(run => !run.waits)
  const runs = free.length ? free : [...acting]
  for (const run of runs) {
    run.called = true
    run.waits++
  }
  const attempt = () => callFor(runs, url, options, read)
  // Whoever taps without a line hears so at once.
  const patience = (runs.length || isWithin) && !isOffline() ? line.patience : 0
  try {
    return await insist(attempt, patience)
  } finally {
    for (const run of runs) run.waits--
  }
}

async function callFor<Answer>(
  runs: Run[],
  url: string,
  { onSent, onReceived, timeout, adds, removes, ...options }: CallOptions,
  read: (response: Response) => Promise<Answer>,
): Promise<Answer> {
  const patience = timeout ?? 60_000 + Math.round(sizeOf(options.body) / SLOW_LINE)
  const pages = runs.map(({ page }) => page)
  const content = pages.length ? await contentOf(url, options) : ''
  const [address] = url.split('?')
  const thing = adds === true ? address : adds || undefined
  const late = thing && (await lateAnswer(pages, thing, content, read))
  if (late) return late.answer
  const key = (!thing && keptKey(pages, content)) || newKey()
  const { holds } = runs.find(run => run.holds !== undefined) ?? {}
  const sent: Sent = { key, content, address, adds: thing, times: clocks(), holds }
  let status: number | undefined
  try {
    const response = await asCaller(caller => {
      const headers = { ...options.headers, ...caller, 'Idempotency-Key': sent.key }
      const ask = (signal: AbortSignal) => {
        const init = { ...options, headers, signal }
        return onSent ? sendWatched(url, init, onSent) : fetch(url, init)
      }
      return patiently(patience, ask, onReceived)
    })
    if (thing && STOPPED_WAITING.includes(response.status)) throw new TypeError(`No answer: ${response.status}`)
    if (response.headers.get(OUTCOME) === 'unknown') {
      status = response.status
      nobodyKnows(pages)
    }
    const answer = await read(response)
    status = response.status
    return answer
  } finally {
    // An error like 504 says nothing about the server that may have taken the call.
    if (!status || status >= 500) {
      lost++
      keep(pages, sent)
    } else for (const run of runs) run.answered.add(address)
    if (removes && status) forget(pages, removes)
  }
}

/** A server in between says so of the one behind it. */
const STOPPED_WAITING = [502, 504]

/** What most callers read: the text of the answer, whatever its status. */
export async function asText(response: Response) {
  const text = withoutTurns(await response.text())
  // WebKit takes what broke off for a whole answer.
  if (/^\s*{/.test(text) && !text.trimEnd().endsWith('}')) throw new TypeError('Half an answer')
  return { status: response.status, headers: Object.fromEntries(response.headers), text }
}

function keep(pages: object[], sent: Sent) {
  for (const page of pages) unanswered.set(page, (unanswered.get(page) ?? new Set()).add(sent))
}

function forget(pages: object[], removed: string) {
  for (const page of pages)
    for (const sent of unanswered.get(page) ?? []) if (sent.adds === removed) unanswered.get(page)!.delete(sent)
}

function keptKey(pages: object[], content: string) {
  for (const page of pages)
    for (const sent of unanswered.get(page) ?? []) {
      if (sent.content !== content || sent.adds) continue
      unanswered.get(page)!.delete(sent)
      // Actions of two pages may have run at once; only one of them repeats the call.
      if (sent.repeated) continue
      sent.repeated = true
      return sent.key
    }
}

const clocks = () => [Date.now(), performance.now()] as const

/** What an action learnt of an earlier try: that one was taken, without the changes since, or nobody knows. */
type Fate = 'behind' | 'unknown'
const fates = new WeakMap<object, Fate>()
export function fateOf(page: object) {
  const fate = fates.get(page)
  fates.delete(page)
  return fate
}

/** What the earlier try held. */
const earlier = new WeakMap<object, unknown>()
/** Notes what the page's next calls hold, and tells afterwards what was taken: that, or what an earlier try held. */
export function holding<Content>(page: object, content: Content): () => Content {
  const run = acting.findLast(one => one.page === page)
  if (run) run.holds = content
  return () => (fates.get(page) === 'behind' && (earlier.get(page) as Content | undefined)) || content
}

export class OutcomeUnknown extends Error {
  constructor() {
    super('结果不明，请先查看列表')
  }
}

function nobodyKnows(pages: object[]): never {
  for (const page of pages) fates.set(page, 'unknown')
  throw new OutcomeUnknown()
}

/** In this header our server says what became of a call. */
const OUTCOME = 'call-outcome'

/** The answer to an earlier try, if our server has got it meanwhile. A try that never came isn't taken any more. */
async function lateAnswer<Answer>(
  pages: object[],
  thing: string | Blob,
  content: string,
  read: (response: Response) => Promise<Answer>,
): Promise<{ answer: Answer } | undefined> {
  for (const page of pages)
    for (const sent of [...(unanswered.get(page) ?? [])]) {
      if (sent.adds !== thing || sent.repeated) continue
      const [now, steady] = clocks()
      const ago = Math.ceil(Math.max(now - sent.times[0], steady - sent.times[1]))
      // For half a minute our server waits for an answer that is still to come.
      const response = await asCaller(headers =>
        fetch(`/answers/${sent.key}?ago=${ago}`, { headers, signal: AbortSignal.timeout(35_000) }),
      )
      // Why the login failed.
      if (response.status === 401) return { answer: await read(response) }
      const outcome = response.headers.get(OUTCOME)
      // Somebody else's words, say of a server in between.
      if (!outcome) throw new TypeError(`No answer: ${response.status}`)
      const answer = outcome === 'answered' ? { answer: await read(response) } : undefined
      sent.repeated = true
      unanswered.get(page)!.delete(sent)
      if (answer) {
        if (sent.content !== content) {
          fates.set(page, 'behind')
          earlier.set(page, sent.holds)
        }
        return answer
      }
      // "never" and how much younger the call is than all that was forgotten; a slow question made it seem younger still.
      if (performance.now() - steady < Number(outcome.split(' ')[1])) continue
      nobodyKnows([page])
    }
}

/** Once a page was left, nobody tries again there: the answers to what it had sent last without getting any. */
export async function answersAfterwards(page: object) {
  // What still runs there asks by itself.
  if ((living as object[]).includes(page) || acting.some(run => run.page === page)) return []
  const tries = [...(unanswered.get(page) ?? [])].filter(isLast)
  unanswered.get(page)?.clear()
  const asked = tries.map(async sent => {
    const { adds, content, address } = sent
    // A photo is nothing without its form.
    if (typeof adds !== 'string') return []
    // From now on it stands for its page.
    keep([sent], sent)
    const late = await insist(() => lateAnswer([sent], adds, content, asText), line.memory).catch(() => undefined)
    return late ? [{ ...late.answer, address }] : []
  })
  const answers = (await Promise.all(asked)).flat()
  if (answers.length) actionsEnded.value++
  return answers
}

/** All that a call sends, as one text. */
async function contentOf(url: string, { method, body }: CallOptions) {
  const bytes = new TextDecoder('latin1')
  const parts = body instanceof FormData ? [...body].flat() : [body]
  const texts = parts.map(async part => (part instanceof Blob ? bytes.decode(await part.arrayBuffer()) : part))
  return [method, url, ...(await Promise.all(texts))].join('\n')
}

/** `fetch` can't tell how much of a body has gone. */
const sendWatched = (
  url: string,
  { method = 'GET', headers, body, signal }: CallOptions & { signal: AbortSignal },
  onSent: (percent: number) => void,
) =>
  new Promise<Response>((resolve, reject) => {
    const xhr = new XMLHttpRequest()
    xhr.open(method, url)
    xhr.responseType = 'blob'
    for (const [name, value] of Object.entries(headers ?? {})) xhr.setRequestHeader(name, value)
    xhr.upload.onprogress = ({ loaded, total }) => onSent(Math.floor((100 * loaded) / (total || 1)))
    xhr.onload = () => {
      const names = [OUTCOME, LOGIN]
      const headers = Object.fromEntries(names.map(name => [name, xhr.getResponseHeader(name) ?? '']))
      resolve(new Response(xhr.response.size ? xhr.response : null, { status: xhr.status, headers }))
    }
    xhr.onerror = () => reject(new TypeError('Failed to send'))
    signal.addEventListener('abort', () => {
      xhr.abort()
      reject(signal.reason)
    })
    xhr.send(body)
  })
