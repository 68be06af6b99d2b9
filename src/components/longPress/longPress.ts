import type { ObjectDirective } from 'vue'

const LONG = 500
/** Pixels that a finger at rest may move. */
const STILL = 10

const runs = new WeakMap<HTMLElement, () => unknown>()

/** What holding an element down does: `<li v-longPress="() => remove(row)">`. Letting go afterwards is no tap. */
export const vLongPress: ObjectDirective<HTMLElement, (() => unknown) | undefined> = {
  mounted(element, { value }) {
    if (value) runs.set(element, value)
    let timer: ReturnType<typeof setTimeout> | undefined
    let start = { x: 0, y: 0 }
    let held = false
    const stop = () => clearTimeout(timer)

    element.addEventListener('pointerdown', ({ clientX: x, clientY: y, isPrimary, button }) => {
      stop()
      held = false
      start = { x, y }
      if (!isPrimary || button || !runs.has(element)) return
      timer = setTimeout(() => {
        held = true
        runs.get(element)?.()
      }, LONG)
    })
    element.addEventListener('pointermove', ({ clientX, clientY }) => {
      if (Math.hypot(clientX - start.x, clientY - start.y) > STILL) stop()
    })
    for (const end of ['pointerup', 'pointercancel', 'pointerleave']) element.addEventListener(end, stop)
    // The phone's own menu would come in between.
    element.addEventListener('contextmenu', event => runs.has(element) && event.preventDefault())
    element.addEventListener(
      'click',
      event => {
        if (held) event.stopImmediatePropagation()
        held = false
      },
      { capture: true },
    )
    Object.assign(element.style, { userSelect: 'none', webkitUserSelect: 'none', webkitTouchCallout: 'none' })
  },
  updated(element, { value }) {
    if (value) runs.set(element, value)
    else runs.delete(element)
  },
}
