import { computed, reactive, ref } from 'vue'
import { appConfig } from '@/common/config'
import { log } from '@/common/log'
import { returnPage } from '@/common/nav'
import { isTaken } from '@/http/outcome'
import { replyOf, type EhsReply } from '@/http/reply'
import { actionsEnded, asAction, fresh, lastEnded, type AnswerFrom } from '@/platform/actions'
import { answersAfterwards, BEHIND, lost, takeFate } from '@/platform/tries'
import { lateAgain, type Shown } from './changes'
import { onBack, onHide, onShow, onUnload, topPage, usePage } from '@/platform/pages'
import { clearMessage } from '@/platform/messages'
import { isOutdated } from '@/platform/renewal'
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
  /** Ends it with what follows: a payment, another page. Nothing follows for somebody who doesn't stay. */
  goOn(go: () => void, ms?: number): void
  /** Whether the user is still here, and hasn't stepped back. */
  stays(): boolean
}

/** The CRM says "000000" of what it took, and of nothing else. */
function wasTaken({ address, ...answer }: AnswerFrom) {
  const reply = replyOf(answer) as EhsReply
  return isTaken(reply) && (!address.startsWith(appConfig.crmApiRoot) || String(reply.code) === '000000')
}

type Work<Args extends unknown[]> = (tools: ActionTools, ...args: Args) => Promise<string | void>

/**
 * What a tap sets off. It doesn't run twice at a time. The work returns a text to show when it failed, an empty one when it
 * has said so itself; what the user has entered stays as it is. All that writes runs in here: when a call got no answer and the
 * user tries again, the same call is taken once (see `platform/tries.ts`). Who steps back meanwhile leaves once it was taken, or with a
 * second step.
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
 * What only reads or opens something: like an action, but it always asks anew, and holds nobody. `refresh` does so without a
 * word, when an action has ended since; `recordPage` sees to that. For what a page was handed, `asOf` says how many had ended
 * when that came.
 */
export function useLoading<Args extends unknown[]>(work: Work<Args>, asOf?: number) {
  let isThere = asOf !== undefined
  let last = (isThere ? [] : undefined) as Args | undefined
  let refreshing = false
  async function ask(tools: ActionTools, args: Args) {
    last = args
    asOf = actionsEnded.value
    const before = lost
    let failure: string | void = '请求失败'
    try {
      return (failure = await fresh(() => work(tools, ...args)))
    } finally {
      isThere ||= failure === undefined
      refreshed.late = failure !== undefined && isThere ? lateAgain(refreshed, failure, before) : undefined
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
      if (refreshing) return void (refreshed.old ||= asOf! < lastEnded)
      refreshing = true
      while (last && !loading.busy && (always || asOf !== actionsEnded.value)) {
        always = false
        refreshed.old ||= asOf! < lastEnded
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
  /** What ends the work, as soon as the page is in view. */
  let way: (() => void) | undefined
  /** It leads on, and only somebody who stays. */
  let isOnward = false
  /** The user has stepped back while it ran. */
  let wantsBack = false
  /** That was meant for a popup. */
  let fromPopup = false

  const isInView = () => topPage() === page.entry
  const stays = () => isInView() && !wantsBack
  function go() {
    if (!way || !isInView()) return
    const leads = way
    way = undefined
    leads()
  }
  function endBy(leads: () => void, ms: number, onward: boolean) {
    leaving = page.entry.leaving = true
    way = leads
    isOnward = onward
    page.later(go, ms)
  }
  onShow(go)
  onHide(() => {
    leaving = page.entry.leaving = wantsBack = false
    if (isOnward) way = undefined
  })

  /** Whoever has left the page without an answer would do the same anew. */
  async function tellAfterwards() {
    const answers = await answersAfterwards(page.entry)
    if (answers.some(wasTaken)) page.say('上一次的提交已被接收，请先查看列表')
  }
  onUnload(tellAfterwards)

  const back = onBack(() => {
    if (way) {
      if (isOnward) way = returnPage
      go()
      return true
    }
    if (!holds || !busy.value) return false
    if (wantsBack) {
      page.say('提交仍在进行，请稍后查看列表')
      return false
    }
    wantsBack = true
    fromPopup = page.entry.layers.length > 0
    page.say('正在提交，请稍候')
    return true
  })

  const tools: ActionTools = {
    say,
    leave: (leads, ms = 0) => endBy(leads, ms, false),
    goOn(leads, ms = 0) {
      if (stays()) endBy(leads, ms, true)
    },
    stays,
  }

  async function run(...args: Args) {
    if (busy.value || leaving) return
    busy.value = true
    let thrown: unknown
    // Forgets what an earlier run learnt; an upload leaves that to the action that runs beside it.
    if (holds) {
      takeFate(page.entry)
      clearMessage()
    }
    // A step back first closes what opens from now on.
    back.over = page.entry.layers.length
    try {
      const start = () => work(tools, ...args)
      const failure = await (kind === 'loading' ? start() : asAction(page.entry, start, wasTaken))
      failed.value = failure !== undefined
      if (failure) say(failure)
      // A dialog that is still open wants to be read first.
      const isFree = isInView() && !fromPopup && !page.entry.layers.length
      if (wantsBack && isFree && !failed.value && !way) returnPage()
    } catch (error) {
      log.error(error)
      failed.value = true
      if (!isTold(error) && !(await isOutdated(error))) say('请求失败')
      thrown = error
    } finally {
      const fate = holds && takeFate(page.entry)
      if (fate) {
        hush(thrown)
        page.say(fate)
        // What counts now stands below the popup or the page that it was entered in.
        if (fate === BEHIND && isInView()) (page.entry.layers[back.over - 1]?.close ?? returnPage)()
      }
      busy.value = wantsBack = false
      tellAfterwards()
    }
  }
  return reactive({ busy, failed, run })
}
