// The line to our server. When it breaks it is often back soon, so whoever waits for something needn't hear of it.
import { withoutTurns } from '@/common/turns'
import { ability } from './ability'
import { whoCalls } from './loggedIn'

export const line = ability('line', {
  /** Milliseconds: so long a call goes on by itself while its user waits. */
  patience: 15_000,
  /** So long the phone asks what became of a call whose page was left. Later our server has forgotten. */
  memory: 10 * 60_000,
})

/** The phone knows that it has none. */
export const isOffline = () => globalThis.navigator?.onLine === false

const LONGEST_PAUSE = 10_000

/** Ends early when the phone says that the line is back. */
const pause = (ms: number) =>
  new Promise<unknown>(done => {
    setTimeout(done, ms)
    globalThis.addEventListener?.('online', done, { once: true, signal: AbortSignal.timeout(ms) })
  })

/** Does something anew whenever the line breaks, but never for the next person who logs in. */
export async function retry<Result>(work: () => Promise<Result>, patience: number): Promise<Result> {
  const caller = whoCalls()
  let end: number | undefined
  for (let ms = 500; ; ms = Math.min(2 * ms, LONGEST_PAUSE)) {
    try {
      return await work()
    } catch (error) {
      const isBroken = ['TypeError', 'TimeoutError'].includes((error as Error).name)
      end ??= performance.now() + patience
      if (!isBroken || performance.now() >= end) throw error
      await pause(ms)
      if (caller !== whoCalls()) throw error
    }
  }
}

/**
 * Asks a server, and gives up when nothing has come for so many milliseconds; 0 waits for ever. The patience begins anew with
 * each piece of the answer, for a large file takes its time on a slow line.
 */
export async function withTimeout(
  ms: number,
  ask: (signal: AbortSignal) => Promise<Response>,
  onReceived?: (bytes: number) => void,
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

/** What most callers read: the text of the answer, whatever its status. */
export async function asText(response: Response) {
  const text = withoutTurns(await response.text())
  // WebKit takes what broke off for a whole answer.
  if (/^\s*{/.test(text) && !text.trimEnd().endsWith('}')) throw new TypeError('Half an answer')
  return { status: response.status, headers: Object.fromEntries(response.headers), text }
}
export type Answer = Awaited<ReturnType<typeof asText>>
