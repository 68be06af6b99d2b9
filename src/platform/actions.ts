// The actions of pages: which are running, so that a call knows for whom it is made, and how many have ended.
import { ref } from 'vue'
import type { Answer } from './line'

/** An answer, and where its call had gone. */
export type AnswerFrom = Answer & { address: string }

export interface Action {
  page: object
  /** Whether a server took what it answers so. */
  wasTaken: (answer: AnswerFrom) => boolean
  /** How many answers it waits for, once it has called a server. */
  waits?: number
  /** One has come. */
  isAnswered?: boolean
}

let running: Action[] = []
export const isActing = (page: object) => running.some(action => action.page === page)

/**
 * Grows when what pages show may have changed: an action has ended that called a server, however it ended, or the user has put the
 * phone aside so long that others may have done something.
 */
export const actionsEnded = ref(0)
/** Its value when the last action had ended: what was asked for before may lack what the user has done. */
export let lastEnded = 0

/** Milliseconds. */
const NAP = 60_000
let lastSeen = Date.now()
globalThis.document?.addEventListener('visibilitychange', () => {
  if (!document.hidden && Date.now() - lastSeen >= NAP) actionsEnded.value++
  lastSeen = Date.now()
})

/** How many have begun, and how many had when the last one began that got an answer. */
export let begun = 0
export let lastAnswered = 0

/**
 * Runs something as an action of a page. When a call of it gets no answer and the next action of the page makes the same one, it is
 * taken once (see `sendOnce`).
 */
export async function asAction<Result>(
  page: object,
  work: () => Promise<Result>,
  wasTaken: Action['wasTaken'] = () => true,
): Promise<Result> {
  const action: Action = { page, wasTaken }
  const number = ++begun
  running.push(action)
  try {
    return await work()
  } finally {
    running = running.filter(one => one !== action)
    if (action.waits !== undefined) lastEnded = ++actionsEnded.value
    if (action.isAnswered) lastAnswered = Math.max(lastAnswered, number)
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
    return await call(actions, isWithin || actions.length > 0)
  } finally {
    for (const action of actions) action.waits!--
  }
}
