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

/** Runs once an element has got its new size, before it is shown with it. */
export function onceSized(element: Element, run: () => void) {
  const observer = new ResizeObserver(() => {
    observer.disconnect()
    run()
  })
  observer.observe(element)
}

/** Tells how much of an element is in view, 0 to 1, now and whenever it passes the limit. Returns what ends it. */
export function watchSight(
  element: Element,
  run: (part: number) => void,
  { root = null as Element | null, limit = 0 } = {},
) {
  const observer = new IntersectionObserver(
    entries => {
      const { isIntersecting, intersectionRatio } = entries.at(-1)!
      run(isIntersecting ? intersectionRatio || 1 : 0)
    },
    { root, threshold: limit },
  )
  observer.observe(element)
  return () => observer.disconnect()
}
