// The browser's history only mirrors how many steps back the app has.
import { nextTick } from 'vue'
import { afterChange, depth, stepBack } from './stack'

const ATTEMPTS = 40

export function mirrorHistory() {
  let going = false
  let attempts = 0
  // Asked later, WebKit may name the entry before.
  let present: number = history.state?.steps ?? 0
  /** Browsers take an app that adds entries between a step back and the next tap for a trap: another step back leaves it. */
  let isTrap = false
  for (const tap of ['click', 'keydown']) window.addEventListener(tap, () => (isTrap = false), true)

  function go(steps: number) {
    going = true
    history.go(steps)
  }

  function settle() {
    if (going) return
    if (isTrap) {
      // It makes do with those that there are: one below is enough, and whoever stepped back to the first has left one ahead.
      const steps = Math.min(depth(), present || 1) - present
      return steps ? go(steps) : undefined
    }
    const wanted = depth()
    if (wanted >= present) {
      attempts = 0
      while (present < wanted) history.pushState({ steps: ++present }, '')
      return
    }
    // Links followed inside an embedded page left entries of their own: one step may not be enough.
    if (++attempts > ATTEMPTS) {
      attempts = 0
      present = wanted
      return history.replaceState({ steps: present }, '')
    }
    // A step between two of those entries is never answered. One that starts at an entry of ours always is, however late.
    history.pushState({ steps: present }, '')
    go(wanted - present - 1)
  }

  window.addEventListener('popstate', ({ state }) => {
    const before = present
    present = state?.steps ?? 0
    if (going) {
      going = false
      return settle()
    }
    isTrap = true
    for (let steps = before - present; steps > 0; steps--) {
      const open = depth()
      stepBack()
      if (depth() === open) break
    }
    // A popup leaves the stack only once it is drawn closed.
    nextTick(settle)
  })

  afterChange(settle)
  settle()
}
