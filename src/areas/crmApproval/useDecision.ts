import { reactive, ref } from 'vue'
import { useAction } from '@/components/action/useAction'

/**
 * Decides about a record. `send` gives the reason when the server didn't take it. The page stays open below what `next`
 * opens; it can't decide again what is `decided`.
 */
export function useDecision<Args extends unknown[]>(
  send: (...args: Args) => Promise<string | undefined>,
  next: () => void,
) {
  const decided = ref(false)
  const sending = useAction(async ({ goOn }, ...args: Args) => {
    const failure = await send(...args)
    if (failure) return failure
    decided.value = true
    goOn(next)
  })
  return reactive({ decided, sending })
}
