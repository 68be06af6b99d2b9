import { reactive, ref } from 'vue'
import { log } from '@/common/log'
import { returnPage } from '@/common/nav'
import { asAction, changeCount, fresh, lastOwnChange, type Action } from '@/platform/actions'
import { UNKNOWN, wasTakenAfterwards } from '@/platform/tries'
import type { Shown } from './changes'
import { onBack, onHide, onShow, onUnload, topPage, usePage } from '@/platform/pages'
import { clearMessage } from '@/platform/messages'
import { isOutdated } from '@/platform/renewal'
import { hush, isTold } from '@/platform/told'

export interface ActionTools {
  /** Tells how it went, also somebody who has left the page meanwhile. */
  say(text: unknown): void
  /** Ends the work by leaving the page, after a while; until then further taps do nothing. */
  leave(go: () => void, ms?: number): void
  /** Ends it with what follows: a payment, another page. Nothing follows for somebody who doesn't stay. */
  goOn(go: () => void, ms?: number): void
  /** Whether the user is still here. */
  stays(): boolean
}

type Work<Args extends unknown[]> = (tools: ActionTools, ...args: Args) => Promise<string | void>

/**
 * What a tap sets off. It doesn't run twice at a time. The work returns a text to show when it failed, an empty one when it
 * has said so itself; what the user has entered stays as it is. All that writes runs in here, so that what got no answer is known
 * when the user tries again (see `platform/tries.ts`). A step back waits until it was taken, a second one leaves at once.
 */
export const useAction = <Args extends unknown[]>(work: Work<Args>) => useRun(work, 'action')

/** Sends files ahead of the form that they belong to: it may be filled in meanwhile, or left. */
export const useUpload = <Args extends unknown[]>(work: Work<Args>) => useRun(work, 'upload')

/** For a loading of which nobody is to notice anything. */
const quiet: ActionTools = {
  say() {},
  leave() {},
  goOn() {},
  stays: () => false,
}

/**
 * What only reads or opens something: like an action, but it holds nobody. `refresh` does so without a word, when something may
 * have changed since; `recordPage` sees to that. For what a page was handed, `asOf` is the `changeCount` when that came.
 */
export function useLoading<Args extends unknown[]>(work: Work<Args>, asOf?: number) {
  let isThere = asOf !== undefined
  let last = (isThere ? [] : undefined) as Args | undefined
  let refreshing = false
  async function ask(tools: ActionTools, args: Args) {
    last = args
    asOf = changeCount.value
    let failure: string | void = '请求失败'
    try {
      return (failure = await fresh(() => work(tools, ...args)))
    } finally {
      isThere ||= failure === undefined
      refreshed.late = failure !== undefined && isThere ? failure || '加载失败' : undefined
      refreshed.old = !!refreshed.late
    }
  }
  const loading = useRun((tools, ...args: Args) => ask(tools, args), 'loading')
  const refreshed = Object.assign(loading, {
    old: false,
    late: undefined as Shown['late'],
    again: () => loading.run(...(last ?? ([] as unknown as Args))),
    async refresh(always?: boolean) {
      // What is on its way may lack an action that has ended since.
      if (refreshing) return void (refreshed.old ||= asOf! < lastOwnChange.value)
      refreshing = true
      while (last && !loading.busy && (always || asOf !== changeCount.value)) {
        always = false
        refreshed.old ||= asOf! < lastOwnChange.value
        const failure = await ask(quiet, last).catch(error => (hush(error), ''))
        loading.failed &&= failure !== undefined
        if (failure !== undefined) break
      }
      refreshing = false
    },
  })
  return refreshed
}

function useRun<Args extends unknown[]>(work: Work<Args>, kind: 'action' | 'upload' | 'loading') {
  const page = usePage()
  const holds = kind === 'action'
  const say = kind === 'loading' ? page.remark : page.say
  const busy = ref(false)
  /** The last run ended so. */
  const failed = ref(false)
  /** Until the page has left, further taps do nothing. */
  let leaving = false
  /** How it leaves, as soon as it is in view. */
  let way: (() => void) | undefined
  /** The user has stepped back while it ran. */
  let wantsBack = false
  let action: Action | undefined

  const fate = () => holds && action?.fate
  const isInView = () => topPage() === page.entry
  const stays = () => isInView() && !wantsBack
  function go() {
    if (!way || !isInView()) return
    const leads = way
    way = undefined
    leads()
  }
  function endBy(leads: () => void, ms: number) {
    leaving = page.entry.leaving = true
    page.later(leads, ms)
  }
  onShow(go)
  onHide(() => (leaving = page.entry.leaving = false))

  /** Whoever has left the page without an answer would do the same anew. */
  async function tellAfterwards() {
    if (await wasTakenAfterwards(page.entry)) page.say('上一次的提交已被接收，请先查看列表')
  }
  onUnload(tellAfterwards)

  onBack(() => {
    if (way) {
      go()
      return true
    }
    if (!holds || !busy.value) return false
    page.say(wantsBack ? '提交仍在进行，请稍后查看列表' : '正在提交，请稍候')
    return (wantsBack = !wantsBack)
  })

  const tools: ActionTools = {
    say,
    leave(leads, ms = 0) {
      way = leads
      endBy(go, ms)
    },
    goOn(leads, ms = 0) {
      // What an earlier try has filed isn't what the user sees here: the list tells.
      const follows = fate() ? returnPage : leads
      if (stays()) endBy(() => stays() && follows(), ms)
    },
    stays,
  }

  async function run(...args: Args) {
    if (busy.value || leaving) return
    busy.value = true
    wantsBack = false
    if (holds) clearMessage()
    try {
      const start = () => work(tools, ...args)
      const failure = await (kind === 'loading' ? start() : asAction(page.entry, now => ((action = now), start())))
      failed.value = failure !== undefined
      if (failure) say(failure)
      // A dialog that is still open wants to be read first.
      if (wantsBack && !failed.value && !way && isInView() && !page.entry.layers.length) returnPage()
    } catch (error) {
      log.error(error)
      failed.value = true
      if (fate() === UNKNOWN) hush(error)
      else if (!isTold(error) && !(await isOutdated(error))) say('请求失败')
    } finally {
      // Whatever its screen has said.
      if (fate() && (!failed.value || fate() === UNKNOWN)) page.say(fate())
      busy.value = false
      tellAfterwards()
    }
  }
  return reactive({ busy, failed, run })
}
