import {
  inject,
  onBeforeMount,
  onBeforeUnmount,
  onMounted,
  nextTick,
  watch,
  watchEffect,
  type InjectionKey,
  type Ref,
} from 'vue'
import { remark, toast } from '../messages'
import { titleOf } from './screens'
import { openLayer, topPage, type PageEntry, type PageEvent } from './stack'

export const pageKey: InjectionKey<PageEntry> = Symbol('page')

const entryOf = () => {
  const entry = inject(pageKey)
  if (!entry) throw new Error('only inside a page')
  return entry
}

function listen(event: PageEvent, run: (value?: any) => void, entry = entryOf()) {
  onMounted(() => {
    entry.listeners[event].add(run)
    if (event === 'show' && entry.visible) run()
  })
  onBeforeUnmount(() => entry.listeners[event].delete(run))
}

/** Once, with the decoded values of the route, before the first drawing. */
export const onLoad = (run: (query: Record<string, string>) => void) => {
  const entry = entryOf()
  onBeforeMount(() => run({ ...entry.query }))
}
/** Once, after the first drawing. */
export const onReady = (run: () => void) => onMounted(() => nextTick(run))
/** Every time the page is shown, the first included. */
export const onShow = (run: () => void) => listen('show', run)
/** The same, and also when the phone wakes up or finds its line again with the page in view. */
export function onSeen(run: () => void, entry = entryOf()) {
  listen('show', run, entry)
  const wake = () => void (!document.hidden && entry.visible && run())
  onMounted(() => {
    document.addEventListener('visibilitychange', wake)
    addEventListener('online', wake)
  })
  onBeforeUnmount(() => {
    document.removeEventListener('visibilitychange', wake)
    removeEventListener('online', wake)
  })
}

/**
 * While something is missing that never came, `again` gives what loads it: the page does so by itself whenever it is seen. `text`
 * joins the page's line about what may be old.
 */
export function onMissing(again: () => false | undefined | (() => unknown), text = () => '') {
  const { missing } = entryOf()
  watchEffect(cleanup => {
    const load = again()
    if (!load) return
    missing.set(load, text())
    cleanup(() => missing.delete(load))
  })
}
export const onHide = (run: () => void) => listen('hide', run)
export const onUnload = (run: () => void) => onBeforeUnmount(run)
/** The user has scrolled near the end; never on a page that lies below another. */
export const onReachBottom = (run: () => void) => listen('reachBottom', run)
/** The one button of the title bar. */
export const onTitleButton = (run: (index: number) => void) => listen('titleButton', run)

/** The user steps back, and no popup is open: true keeps the page open. */
export function onBack(consumes: () => boolean | void) {
  const { backHandlers } = entryOf()
  backHandlers.push(consumes)
  onBeforeUnmount(() => backHandlers.splice(backHandlers.indexOf(consumes), 1))
}

export function usePage() {
  const entry = entryOf()
  const timers = new Set<ReturnType<typeof setTimeout>>()
  let gone = false
  onBeforeUnmount(() => {
    gone = true
    timers.forEach(clearTimeout)
  })
  const kept = (timer: ReturnType<typeof setTimeout>) => {
    // An awaited call may still ask for a timer after its page has gone.
    if (gone) clearTimeout(timer)
    timers.add(timer)
    return () => {
      clearTimeout(timer)
      timers.delete(timer)
    }
  }
  function named(text: unknown) {
    const title = topPage() !== entry && titleOf(entry)
    return text && title && !String(text).includes(title) ? `${title}：${text}` : text
  }
  return {
    entry,
    setTitle: (text: string) => {
      entry.title = text
    },
    /** A message about this page; once another one is in view, it names this one. */
    say: (text: unknown) => toast(named(text)),
    /** The same for what a list has to say. */
    remark: (text: unknown) => void (topPage() === entry && remark(text)),
    hideBackButton: () => {
      entry.hideBack = true
    },
    /** Both die with the page and return what stops them. */
    later: (run: () => void, ms: number) => kept(setTimeout(run, ms)),
    every: (run: () => void, ms: number) => kept(setInterval(run, ms)),
    /** While open, a step back closes this popup instead of leaving the page. */
    layer(isOpen: Ref<boolean> | (() => boolean), close: () => void) {
      let done: (() => void) | undefined
      watch(
        isOpen,
        open => {
          done?.()
          done = open ? openLayer(close) : undefined
        },
        { immediate: true, flush: 'sync' },
      )
      onBeforeUnmount(() => done?.())
    },
  }
}
