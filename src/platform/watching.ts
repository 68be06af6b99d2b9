import { watchPostEffect, type Ref } from 'vue'

/** Runs when an element has its first size and whenever this changes, as when the phone is turned. */
export function onResize(element: Ref<Element | undefined>, run: (width: number) => void) {
  watchPostEffect(cleanup => {
    if (!element.value) return
    const observer = new ResizeObserver(([{ contentRect }]) => run(contentRect.width))
    observer.observe(element.value)
    cleanup(() => observer.disconnect())
  })
}

/** Runs at each touch beside an element. */
export function onTouchElsewhere(element: Ref<Element | undefined>, run: () => void) {
  watchPostEffect(cleanup => {
    const own = element.value
    if (!own) return
    const touched = ({ target }: Event) => void (own.contains(target as Node) || run())
    addEventListener('pointerdown', touched, true)
    cleanup(() => removeEventListener('pointerdown', touched, true))
  })
}

/** Runs once an element has got its new size, before it is shown with it. */
export function onceSized(element: Element, run: () => void) {
  const observer = new ResizeObserver(() => {
    observer.disconnect()
    run()
  })
  observer.observe(element)
}

/** What an element scrolls in; none for the window. */
export function scrollerOf(element: Element): Element | null {
  const above = element.parentElement
  if (!above) return null
  const scrolls = above.scrollHeight > above.clientHeight && /auto|scroll/.test(getComputedStyle(above).overflowY)
  return scrolls ? above : scrollerOf(above)
}

/**
 * Tells how much of an element is in view, 0 to 1, now and whenever it passes the limit. `around` counts so many pixels above and
 * below the root as view. Returns what ends it.
 */
export function watchSight(
  element: Element,
  run: (part: number) => void,
  { root = null as Element | null, limit = 0, around = 0 } = {},
) {
  const observer = new IntersectionObserver(
    entries => {
      const { isIntersecting, intersectionRatio } = entries.at(-1)!
      run(isIntersecting ? intersectionRatio || 1 : 0)
    },
    { root, threshold: limit, rootMargin: `${around}px 0px` },
  )
  observer.observe(element)
  return () => observer.disconnect()
}
