// Gloves tap twice. When the first tap opens, closes or removes something, the second one must not decide anything in what came
// into view: nobody has read it yet.
import { ability } from './ability'
import { views } from './pages/stack'

const NEAR = 40

const { together } = ability('taps', {
  /** Milliseconds: two taps at one place count as one when they follow each other so soon. */
  together: 400,
})

/** Dialogs and sheets take no tap while they come, and let none through while they go: it was meant for what stood there. */
export const shadeTime = together ? { enter: 200, leave: 300 } : 0

export function joinTaps() {
  let first = { x: 0, y: 0, time: -Infinity, views }
  const tapped = (tap: MouseEvent) => {
    const { clientX: x, clientY: y, timeStamp: time } = tap
    const isSecond = tap.isTrusted && time - first.time < together && Math.hypot(x - first.x, y - first.y) < NEAR
    if (!isSecond || views === first.views) return void (first = { x, y, time, views })
    tap.preventDefault()
    tap.stopImmediatePropagation()
  }
  addEventListener('click', tapped, true)
}
