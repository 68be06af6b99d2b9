import { computed, reactive, ref } from 'vue'
import { log } from '@/common/log'
import { repeatable } from '@/platform/call'
import { toast } from '@/platform/messages'
import { onHide, usePage } from '@/platform/pages'

/** Says whether any of several calls is under way. */
export function useBusy() {
  const count = ref(0)
  return reactive({
    busy: computed(() => count.value > 0),
    async during<Result>(work: Promise<Result>): Promise<Result> {
      count.value++
      try {
        return await work
      } finally {
        count.value--
      }
    },
  })
}

export interface ActionTools {
  /** Ends the work by leaving the page, after a while; until then further taps do nothing. */
  leave(go: () => void, ms?: number): void
}

/**
 * Something that must not run twice at a time: what a tap sets off, or the loading of what a screen shows. The work returns
 * a text to show when it failed; what the user has entered stays as it is. A call that got no answer is recognised by the
 * server when the page sends the same again, so whatever writes runs in here.
 */
export function useAction<Args extends unknown[]>(work: (tools: ActionTools, ...args: Args) => Promise<string | void>) {
  const page = usePage()
  const busy = ref(false)
  /** The last run ended so. */
  const failed = ref(false)
  let leaving = false
  onHide(() => (leaving = false))

  const tools: ActionTools = {
    leave(go, ms = 0) {
      leaving = true
      page.later(go, ms)
    },
  }

  async function run(...args: Args) {
    if (busy.value || leaving) return
    busy.value = true
    try {
      const failure = await repeatable(page.entry, () => work(tools, ...args))
      failed.value = !!failure
      if (failure) toast(failure)
    } catch (error) {
      log.error(error)
      failed.value = true
      toast('请求失败')
    } finally {
      busy.value = false
    }
  }
  return reactive({ busy, failed, run })
}
