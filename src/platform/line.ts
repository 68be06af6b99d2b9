// The line to our server. When it breaks it is often back soon, so whoever waits for something needn't hear of it.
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
export async function insist<Result>(work: () => Promise<Result>, patience: number): Promise<Result> {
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
