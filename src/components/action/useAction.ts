import { computed, reactive, ref } from 'vue'
import { appConfig } from '@/common/config'
import { log } from '@/common/log'
import { returnPage } from '@/common/nav'
import { isTaken } from '@/http/outcome'
import { replyOf, type EhsReply } from '@/http/reply'
import {
  actionsEnded,
  answersAfterwards,
  fateOf,
  fresh,
  holding,
  lost,
  OutcomeUnknown,
  repeatable,
} from '@/platform/call'
import { lateAgain, type Shown } from './changes'
import { onBack, onHide, onShow, onUnload, topPage, usePage, type PageEntry } from '@/platform/pages'
import { clearMessage } from '@/platform/messages'
import { isOutdated } from '@/platform/renewal'
import { hush, isTold } from '@/platform/told'
import { unseen } from './seen'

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
  /**
   * The answer was that to an earlier try, which the user has corrected since. Whoever asks brings the changes to the server, or
   * says what became of them.
   */
  isBehind(): boolean
  /** What a dialog tells once it is done: this text, or what became of an earlier try that has been corrected since. */
  done(text: string, earlier?: string): string
  /** Notes what the next call holds. Once that is answered, the result tells what was taken: this, or what an earlier try held. */
  sends<Content extends object>(content: Content): () => Content
}

/** An earlier try was taken, and not what was corrected since. */
const BEHIND = '上一次的内容已保存，之后的改动没有保存'
/** Of a decision: the one that was taken may have been the opposite. */
export const DECIDED = '上一次的审批已生效'

/** The CRM says "000000" of what it took, and of nothing else. */
function wasTaken({ address, ...answer }: Awaited<ReturnType<typeof answersAfterwards>>[number]) {
  const reply = replyOf(answer) as EhsReply
  return isTaken(reply) && (!address.startsWith(appConfig.crmApiRoot) || String(reply.code) === '000000')
}

type First = (page: PageEntry) => Promise<string | undefined> | undefined
type Work<Args extends unknown[]> = (tools: ActionTools, ...args: Args) => Promise<string | void>

/**
 * What a tap sets off. It doesn't run twice at a time. The work returns a text to show when it failed, an empty one when it
 * has said so itself; what the user has entered stays as it is. All that writes runs in here: when a call got no answer and the
 * user tries again, the same call is taken once (see `repeatable`). Who steps back meanwhile leaves once it was taken, or with a
 * second step. `first` tells why the work can't begin yet: by default, that the page's record has changed since it was read.
 */
export const useAction = <Args extends unknown[]>(work: Work<Args>, first: First = unseen) =>
  useRun(
    work,
    (page, run) => {
      const looks = first(page)
      return looks ? looks.then(failure => failure ?? repeatable(page, run)) : repeatable(page, run)
    },
    true,
  )

/** Sends files ahead of the form that they belong to: it may be filled in meanwhile, or left. */
export const useUpload = <Args extends unknown[]>(work: Work<Args>) => useRun(work, repeatable, false)

/** For a loading of which nobody is to notice anything. */
const quiet: ActionTools = {
  say() {},
  leave() {},
  goOn() {},
  stays: () => false,
  isBehind: () => false,
  done: text => text,
  sends: content => () => content,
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
  const loading = useRun(
    (tools, ...args: Args) => ask(tools, args),
    (_, load) => load(),
    false,
    usePage().remark,
  )
  const refreshed = Object.assign(loading, {
    old: false,
    late: undefined as Shown['late'],
    again: () => loading.run(...(last ?? ([] as unknown as Args))),
    async refresh(always?: boolean) {
      if (refreshing) return
      refreshing = true
      while (last && !loading.busy && (always || asOf !== actionsEnded.value)) {
        always = false
        refreshed.old = true
        const failure = await ask(quiet, last).catch(error => (hush(error), ''))
        loading.failed &&= failure !== undefined
        if (failure !== undefined) break
      }
      refreshing = false
    },
  })
  return refreshed
}

function useRun<Args extends unknown[]>(
  work: Work<Args>,
  runAs: (page: PageEntry, run: () => Promise<string | void>) => Promise<string | void>,
  holds: boolean,
  say = usePage().say,
) {
  const page = usePage()
  const busy = ref(false)
  /** The last run ended so. */
  const failed = ref(false)
  let leaving = false
  /** What ends the work, as soon as the page is in view. */
  let way: (() => void) | undefined
  let isOnward = false
  let wantsBack = false
  /** The step back was meant for a popup. */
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
    if (!holds || !busy.value || wantsBack) return false
    wantsBack = true
    fromPopup = page.entry.layers.length > 0
    page.say('正在提交，请稍候')
    return true
  })

  const isBehind = () => fateOf(page.entry) === 'behind'
  const tools: ActionTools = {
    say,
    leave: (leads, ms = 0) => endBy(leads, ms, false),
    goOn(leads, ms = 0) {
      if (stays()) endBy(leads, ms, true)
    },
    stays,
    isBehind,
    done: (text, earlier = BEHIND) => (isBehind() ? earlier : text),
    sends: content => holding(page.entry, content),
  }

  async function run(...args: Args) {
    if (busy.value || leaving) return
    busy.value = true
    let thrown: unknown
    // Forgets what an earlier run learnt; an upload leaves that to the action that runs beside it.
    if (holds) {
      fateOf(page.entry)
      clearMessage()
    }
    // A step back first closes what opens from now on.
    back.over = page.entry.layers.length
    try {
      const failure = await runAs(page.entry, () => work(tools, ...args))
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
      const fate = holds && fateOf(page.entry)
      if (fate === 'unknown') {
        hush(thrown)
        page.say(new OutcomeUnknown().message)
      } else if (fate && !failed.value) page.say(BEHIND)
      busy.value = wantsBack = false
      tellAfterwards()
    }
  }
  return reactive({ busy, failed, run })
}
