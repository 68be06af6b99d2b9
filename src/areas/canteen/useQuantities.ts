import type { Ref } from 'vue'
import { useAction } from '@/components/action/useAction'
import { failureText, isAnswered, isTaken } from '@/http/outcome'
import { request } from '@/http/request'
import { priceOf, type CartLine, type SetMeal } from './meals'

export interface CountedLine extends CartLine {
  /** The quantity that is shown. */
  sl: number
  /** The quantity that the server has; none while it hasn't answered to another one. */
  known?: number
  tcDetail?: SetMeal
}

/**
 * Brings the changed quantities of the cart to the server, one after another. One that it refuses is taken back in its line; one
 * without an answer stays there, and goes out again with the next. `send()` ends when the server knows what is shown, or tells
 * what went wrong.
 */
export function useQuantities(lines: Ref<CountedLine[] | undefined>) {
  async function sendAll(): Promise<string | undefined> {
    let failure: string | undefined
    for (let line; (line = lines.value?.find(({ sl, known }) => sl !== known));) {
      const { gwcdh, sl, known, tcDetail } = line
      line.known = undefined
      const reply = await request('updateGwcsl', { gwcdh, sl, je: priceOf(sl, tcDetail!) })
      if (isTaken(reply)) line.known = sl
      else {
        failure = failureText(reply)
        if (!isAnswered(reply) || known === undefined) break
        line.known = known
        // Unless another one was chosen meanwhile.
        if (line.sl === sl) line.sl = known
      }
    }
    return failure
  }

  let underWay: Promise<string | undefined> | undefined
  const send = () => (underWay ??= sendAll().finally(() => (underWay = undefined)))
  return { send, changed: useAction(send).run }
}
