// The browser's history only mirrors how many steps back the app has.
import { nextTick } from 'vue'
import { afterChange, depth, stepBack } from './stack'

const ATTEMPTS = 40

export function mirrorHistory() {
  let going = false
  let attempts = 0
  // Asked later, WebKit may name the entry before.
  let present: number = history.state?.steps ?? 0

  function settle() {
    if (going) return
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
    going = true
    // A step between two of those entries is never answered. One that starts at an entry of ours always is, however late.
    history.pushState({ steps: present }, '')
    history.go(wanted - present - 1)
  }

  window.addEventListener('popstate', ({ state }) => {
    present = state?.steps ?? 0
    if (going) {
      going = false
      return settle()
    }
    for (let steps = depth() - present; steps > 0; steps--) {
      const before = depth()
      stepBack()
      if (depth() === before) break
    }
    // A popup leaves the stack only once it is drawn closed.
    nextTick(settle)
  })

  afterChange(settle)
  settle()
}
