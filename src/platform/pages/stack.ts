// The page stack: synchronous and ordered. Every operation changes the stack in the same tick;
// what follows from it (screens, hooks, the browser's history) is brought up to date afterwards.
import { reactive, shallowReactive, shallowRef } from 'vue'
import { parseAddress } from './address'

export type PageEvent = 'show' | 'hide' | 'reachBottom' | 'titleButton'

/** One page on the stack. The same route may lie there several times, each with its own state. */
export interface PageEntry {
  id: number
  route: string
  query: Record<string, string>
  /** The button that led here; names a screen that isn't built yet. */
  name?: string
  tab: boolean
  animated: boolean
  /** What the screen publishes with defineExpose. */
  page: any
  visible: boolean
  /** It has done its work and is about to give way to another page. */
  leaving?: boolean
  title?: string
  hideBack?: boolean
  /** For what it shows and couldn't bring up to date: how that is loaded anew, and why a server refuses it. */
  late: Map<() => unknown, string>
  /** For what never came: how that is loaded, and what says so. */
  missing: Map<() => unknown, string>
  /** The screen shows a title bar of its own. */
  ownTop?: boolean
  layers: { close(): void }[]
  backHandlers: (() => boolean | void)[]
  listeners: Record<PageEvent, Set<(value?: any) => void>>
}

export const tabRoutes = [
  'pages/index/index',
  'pages/business/query/query-menu',
  'pages/business/approve/approve-menu',
  'pages/business/service/service-menu',
  'pages/user/user',
]

let lastId = 0
/** How often another page, popup or row came into view. */
export let views = 0
/** Other rows stand where the user has tapped. */
export const rowsMoved = () => void views++

/** Every living page: the stack and the tab pages that were visited before. */
export const living = shallowReactive<PageEntry[]>([])
export const stack = shallowRef<PageEntry[]>([])
/** The red dots of the tab bar. */
export const tabDots = reactive([false, false, false, false, false])

export const topPage = (): PageEntry | undefined => stack.value.at(-1)

function makeEntry(url: string, name?: string): PageEntry {
  const { route, query } = parseAddress(url)
  const entry = shallowReactive<PageEntry>({
    id: ++lastId,
    route,
    query,
    name,
    tab: tabRoutes.includes(route),
    animated: false,
    page: null,
    visible: false,
    late: shallowReactive(new Map()),
    missing: shallowReactive(new Map()),
    layers: shallowReactive([]),
    backHandlers: [],
    listeners: { show: new Set(), hide: new Set(), reachBottom: new Set(), titleButton: new Set() },
  })
  living.push(entry)
  return entry
}

function change(next: PageEntry[], keepTabs = true) {
  const kept = new Set(next)
  for (let i = living.length - 1; i >= 0; i--) {
    const entry = living[i]
    if (!kept.has(entry) && !(keepTabs && entry.tab)) living.splice(i, 1)
  }
  stack.value = next
  schedule()
}

export interface OpenOptions {
  name?: string
  animated?: boolean
}

export function openPage(url: string, { name, animated = false }: OpenOptions = {}) {
  // A tab page is never laid on top of another page.
  if (tabRoutes.includes(parseAddress(url).route)) return switchTab(url)
  const entry = makeEntry(url, name)
  entry.animated = animated
  change([...stack.value, entry])
}

export function redirectTo(url: string, { name }: OpenOptions = {}) {
  if (tabRoutes.includes(parseAddress(url).route)) return switchTab(url)
  const below = stack.value.slice(0, -1)
  change([...below, makeEntry(url, name)])
}

/** Closes every page, the tab pages included, and opens a new one. */
export function reLaunch(url: string) {
  change([makeEntry(url)], false)
}

export function switchTab(url: string) {
  const { route } = parseAddress(url)
  change([living.find(entry => entry.tab && entry.route === route) ?? makeEntry(url)])
}

export function back(delta = 1) {
  const pages = stack.value
  if (pages.length < 2 || delta < 1) return
  change(pages.slice(0, Math.max(1, pages.length - delta)))
}

/** A popup or dialog that a step back closes, instead of leaving the page. Returns what ends it. */
export function openLayer(close: () => void): () => void {
  const entry = topPage()
  if (!entry) return () => undefined
  const layer = { close }
  entry.layers.push(layer)
  schedule()
  return () => {
    const index = entry.layers.indexOf(layer)
    if (index < 0) return
    entry.layers.splice(index, 1)
    schedule()
  }
}

/** The user's own step back: closes what lies over the page, asks the page, then leaves it. */
export function stepBack() {
  const entry = topPage()
  if (!entry) return
  const popup = entry.layers.at(-1)
  if (popup) return popup.close()
  if (!entry.backHandlers.findLast(consumes => consumes())) back()
}

/** How many steps back lead out of the app's first page. */
export const depth = () => stack.value.length - 1 + stack.value.reduce((sum, entry) => sum + entry.layers.length, 0)

export function emit(entry: PageEntry, event: PageEvent, value?: unknown) {
  for (const listener of [...entry.listeners[event]]) listener(value)
}

/** What a page's screen offers to other pages. */
export function publish(entry: PageEntry, page: unknown) {
  entry.page = page
}

const followers: (() => void)[] = []
/** Runs once after the step in which the stack changed, however often it changed. */
export const afterChange = (follower: () => void) => followers.push(follower)

let scheduled = false
let shown: PageEntry | undefined

function schedule() {
  views++
  if (scheduled) return
  scheduled = true
  queueMicrotask(() => {
    scheduled = false
    const top = topPage()
    if (shown !== top) {
      if (shown && living.includes(shown)) {
        shown.visible = false
        emit(shown, 'hide')
      }
      shown = top
      if (top) {
        top.visible = true
        emit(top, 'show')
      }
    }
    for (const follower of followers) follower()
  })
}
