import { onBeforeUnmount, onMounted, shallowRef, watch, type Ref } from 'vue'

/** Pixels drawn beyond the visible part on both sides. */
const MARGIN = 350
const STEP = 8
const USUAL = 45

interface Window {
  from: number
  to: number
  /** Pixels that the rows before and after would fill. */
  above: number
  below: number
}

/** Which rows of a long table are drawn: those near the visible part. Row heights are learnt as rows are drawn. */
export function useRowWindow(
  rows: () => readonly unknown[],
  scroller: Ref<HTMLElement | undefined>,
  body: Ref<HTMLTableSectionElement | undefined>,
) {
  const drawn = shallowRef<Window>({ from: 0, to: 0, above: 0, below: 0 })
  let heights: number[] = []

  function look() {
    const count = rows().length
    const top = scroller.value?.scrollTop ?? 0
    const bottom = top + (scroller.value?.clientHeight || 800)
    const next: Window = { from: 0, to: count, above: 0, below: 0 }
    let y = 0
    let end: number | undefined
    for (let row = 0; row < count; row++) {
      if (row % STEP === 0) {
        if (y <= top - MARGIN) {
          next.from = row
          next.above = y
        } else if (end === undefined && y >= bottom + MARGIN) {
          next.to = row
          end = y
        }
      }
      y += heights[row] ?? USUAL
    }
    if (end !== undefined) next.below = y - end
    const now = drawn.value
    // What the rows below would fill may stay a little off until other rows are drawn.
    if (next.from !== now.from || next.to !== now.to || next.above !== now.above) drawn.value = next
  }

  function measure() {
    const box = scroller.value
    // A page that lies below another has no sizes.
    if (!box?.clientHeight || !body.value) return
    const { from, above } = drawn.value
    let y = above
    let shift = 0
    for (const [index, { offsetHeight }] of [...body.value.rows].entries()) {
      const known = heights[from + index] ?? USUAL
      if (y + known <= box.scrollTop) shift += offsetHeight - known
      y += known
      heights[from + index] = offsetHeight
    }
    // What one reads stays where it is when rows above it turn out taller or lower.
    if (shift) box.scrollTop += shift
    look()
  }

  watch(rows, () => {
    heights = []
    scroller.value?.scrollTo(0, 0)
    look()
  })
  watch(drawn, measure, { flush: 'post' })
  look()

  // Pictures and formatted texts arrive later than their row.
  const observer = new ResizeObserver(measure)
  onMounted(() => {
    observer.observe(scroller.value!)
    observer.observe(body.value!.parentElement!)
  })
  onBeforeUnmount(() => observer.disconnect())

  return { drawn, look }
}
