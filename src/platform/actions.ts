// The actions of pages: which are running, so that a call knows for whom it is made.
import { ref } from 'vue'

export interface Action {
  page: object
  /** How many answers it waits for, once it has called a server. */
  waits?: number
  /** One has come. */
  isAnswered?: boolean
  /** What the user has to hear at its end, because an earlier try counts or may count. */
  fate?: string
}

let running: Action[] = []
export const isActing = (page: object) => running.some(action => action.page === page)

/**
 * Grows when what pages show may have changed: an action has ended that called a server, however it ended, or the phone was put
 * aside so long that others may have done something.
 */
export const changeCount = ref(0)
/** Its value when the user's last action had ended: what was asked for before may lack what they did. */
export const lastOwnChange = ref(0)

/** Milliseconds. */
const NAP = 60_000
let lastSeen = Date.now()
globalThis.document?.addEventListener('visibilitychange', () => {
  if (!document.hidden && Date.now() - lastSeen >= NAP) changeCount.value++
  lastSeen = Date.now()
})

/** Runs something as an action of a page: what may be done only once is known there by its next action too (see `tries.ts`). */
export async function asAction<Result>(page: object, work: (action: Action) => Promise<Result>): Promise<Result> {
  const action: Action = { page }
  running.push(action)
  try {
    return await work(action)
  } finally {
    running = running.filter(one => one !== action)
    if (action.waits !== undefined) lastOwnChange.value = ++changeCount.value
  }
}

/** What starts now is loaded in the middle of an action, whose user waits for it too. */
let isWithin = false
/** Starts to load something. Its calls belong to no action, so they always get a fresh answer. */
export function fresh<Result>(load: () => Result): Result {
  const [actions, before] = [running, isWithin]
  running = []
  isWithin ||= actions.length > 0
  try {
    return load()
  } finally {
    isWithin = before
    running.push(...actions)
  }
}

/** Makes a call for the actions that may have asked for it, and tells whether a user waits for it. */
export async function forActions<Result>(call: (actions: Action[], isAwaited: boolean) => Promise<Result>) {
  // Of the actions of several pages, one that waits for an answer doesn't make this call.
  const free = running.filter(action => !action.waits)
  const actions = free.length ? free : [...running]
  for (const action of actions) action.waits = (action.waits ?? 0) + 1
  try {
    const answer = await call(actions, isWithin || actions.length > 0)
    for (const action of actions) action.isAnswered = true
    return answer
  } finally {
    for (const action of actions) action.waits!--
  }
}
