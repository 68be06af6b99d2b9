import { computed, reactive, ref } from 'vue'
import { log } from '@/common/log'
import { actionsEnded, awaitsTry, fresh, repeatable, wasBehind } from '@/platform/call'
import { onHide, usePage } from '@/platform/pages'
import { hush, isTold } from '@/platform/told'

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
  /** Tells how it went, also somebody who has left the page meanwhile. */
  say(text: unknown): void
  /** Ends the work by leaving the page, after a while; until then further taps do nothing. */
  leave(go: () => void, ms?: number): void
}

type Work<Args extends unknown[]> = (tools: ActionTools, ...args: Args) => Promise<string | void>

/**
 * What a tap sets off. It doesn't run twice at a time. The work returns a text to show when it failed; what the user has
 * entered stays as it is. All that writes runs in here: when a call got no answer and the user tries again, the same call is
 * taken once (see `repeatable`).
 */
export const useAction = <Args extends unknown[]>(work: Work<Args>) => useRun(work, repeatable)

/**
 * The loading of what a screen shows: like an action, but it always asks anew. `refresh` does so without a word, when an
 * action has ended since; `recordPage` sees to that.
 */
export function useLoading<Args extends unknown[]>(work: Work<Args>) {
  const { entry } = usePage()
  let last: Args | undefined
  let asOf = 0
  const ask = (tools: ActionTools, args: Args) => {
    last = args
    asOf = actionsEnded.value
    return fresh(() => work(tools, ...args))
  }
  const loading = useRun(
    (tools, ...args: Args) => ask(tools, args),
    (_, load) => load(),
  )
  let refreshing = false
  return Object.assign(loading, {
    async refresh() {
      if (refreshing || awaitsTry(entry)) return
      refreshing = true
      while (last && !loading.busy && asOf !== actionsEnded.value)
        await ask({ say() {}, leave() {} }, last).then(failure => failure || (loading.failed = false), hush)
      refreshing = false
    },
  })
}

function useRun<Args extends unknown[]>(
  work: Work<Args>,
  runAs: (page: object, run: () => Promise<string | void>) => Promise<string | void>,
) {
  const page = usePage()
  const busy = ref(false)
  /** The last run ended so. */
  const failed = ref(false)
  let leaving = false
  onHide(() => (leaving = page.entry.leaving = false))

  const tools: ActionTools = {
    say: page.say,
    leave(go, ms = 0) {
      leaving = page.entry.leaving = true
      page.later(go, ms)
    },
  }

  async function run(...args: Args) {
    if (busy.value || leaving) return
    busy.value = true
    try {
      const failure = await runAs(page.entry, () => work(tools, ...args))
      failed.value = !!failure
      const isBehind = wasBehind(page.entry)
      if (failure) page.say(failure)
      else if (isBehind) page.say('上一次的内容已保存，之后的改动没有保存')
    } catch (error) {
      log.error(error)
      failed.value = true
      if (!isTold(error)) page.say('请求失败')
    } finally {
      busy.value = false
    }
  }
  return reactive({ busy, failed, run })
}
