import { ref, type Ref } from 'vue'
import { onceSized } from '@/platform/watching'

/** Two fingers enlarge what a box holds, around the place between them. */
export function usePinch(box: Ref<HTMLElement | undefined>, most = 2.5) {
  const zoom = ref(1)
  let start: { apart: number; x: number; y: number } | undefined
  let grown = 1

  const apart = ([one, other]: TouchList) => Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY)
  const content = () => box.value!.firstElementChild as HTMLElement

  function touchstart({ touches }: TouchEvent) {
    if (touches.length !== 2) return
    const [one, other] = touches
    start = { apart: apart(touches), x: (one.clientX + other.clientX) / 2, y: (one.clientY + other.clientY) / 2 }
    const { left, top } = content().getBoundingClientRect()
    content().style.transformOrigin = `${start.x - left}px ${start.y - top}px`
  }

  function touchmove({ touches }: TouchEvent) {
    if (!start || touches.length !== 2) return
    grown = Math.min(most / zoom.value, Math.max(1 / zoom.value, apart(touches) / start.apart))
    // Only a picture of the change: the texts are set anew when the fingers leave.
    content().style.transform = `scale(${grown})`
  }

  function touchend() {
    if (!start) return
    const { x, y } = start
    start = undefined
    content().style.transform = ''
    const held = content().ownerDocument.elementFromPoint(x, y)?.closest('td') ?? content()
    if (grown !== 1) keepPlace(held, x, y)
    zoom.value *= grown
    grown = 1
  }

  /** What lay between the fingers stays there: once all rows have their new size, and before they are shown. */
  function keepPlace(held: Element, x: number, y: number) {
    const before = held.getBoundingClientRect()
    onceSized(held, () => {
      const now = held.getBoundingClientRect()
      box.value?.scrollBy(
        now.left - x + ((x - before.left) / before.width) * now.width,
        now.top - y + ((y - before.top) / before.height) * now.height,
      )
    })
  }

  return { zoom, pinch: { touchstart, touchmove, touchend, touchcancel: touchend } }
}
