import type { Ref } from 'vue'
import { useAction } from '@/components/action/useAction'
import { failureText, isAnswered, isTaken } from '@/http/outcome'
import { request } from '@/http/request'
import { fresh } from '@/platform/actions'
import { priceOf, type CartLine, type SetMeal } from './meals'

export interface CountedLine extends CartLine {
  /** The quantity that is shown. */
  sl: number
  /** The quantity that the server has. */
  known: number
  /** A change got no answer, so the server may know another one. */
  unsure?: boolean
  tcDetail?: SetMeal
}

/**
 * Brings the changed quantities of the cart to the server, one after another. One that it doesn't take is taken back in its
 * line, which then shows what the server has: `ask` loads that. `send()` ends when the server knows what is shown, or tells
 * what went wrong.
 */
export function useQuantities(
  lines: Ref<CountedLine[] | undefined>,
  ask: () => Promise<readonly CartLine[] | undefined>,
) {
  async function renew() {
    const stored = await fresh(ask)
    for (const line of lines.value ?? []) {
      const found = stored?.find(({ gwcdh }) => gwcdh === line.gwcdh)
      if (found && line.sl === line.known) line.sl = line.known = Number(found.sl)
    }
  }

  async function sendAll(): Promise<string | undefined> {
    let failure: string | undefined
    for (let line; (line = lines.value?.find(({ sl, known, unsure }) => sl !== known || unsure));) {
      const { gwcdh, sl, known, tcDetail } = line
      // Never the repeat of a lost call: other changes may have come between them.
      const reply = await fresh(() => request('updateGwcsl', { gwcdh, sl, je: priceOf(sl, tcDetail!) }))
      line.unsure = !isAnswered(reply)
      if (isTaken(reply)) {
        line.known = sl
        continue
      }
      failure = failureText(reply)
      if (line.unsure) {
        line.sl = known
        break
      }
      // What was chosen meanwhile gets its own answer.
      if (line.sl === sl) line.sl = known
      await renew()
    }
    return failure
  }

  let underWay: Promise<string | undefined> | undefined
  const send = () => (underWay ??= sendAll().finally(() => (underWay = undefined)))
  return { send, changed: useAction(send).run }
}
