import { computed, ref, watch, type Ref } from 'vue'
import { useVirtualizer } from '@tanstack/vue-virtual'
import { usePage } from '@/platform/pages'
import { blocksOf, type MergedCell } from './cells'

const ROW_HEIGHT = 45

/** Whether most of the rows stay as they were: others joined them, or one of them changed. */
const goOn = (now: readonly MergedCell[][], before: readonly MergedCell[][]) =>
  before.filter((row, at) => row.every(({ data }, column) => data === now[at]?.[column]?.data)).length * 2 >
  before.length

/** Which rows of a long table are drawn: those in view at once, and soon those around them. */
export function useRowWindow(rows: () => readonly MergedCell[][], scroller: Ref<HTMLElement | undefined>) {
  const { later } = usePage()
  const blocks = computed(() => blocksOf(rows()))
  /** Blocks drawn beyond the visible part on both sides, for the finger is faster than a slow phone. */
  const ahead = ref(0)

  const virtualizer = useVirtualizer(
    computed(() => ({
      count: blocks.value.length,
      getScrollElement: () => scroller.value ?? null,
      estimateSize: (at: number) => (blocks.value[at].to - blocks.value[at].from) * ROW_HEIGHT,
      overscan: ahead.value,
      initialRect: { width: 0, height: 800 },
    })),
  )
  watch(
    rows,
    (now, before = []) => {
      if (goOn(now, before)) return
      scroller.value?.scrollTo(0, 0)
      ahead.value = 0
      later(() => (ahead.value = 5), 300)
    },
    { immediate: true },
  )

  const drawn = computed(() => {
    const items = virtualizer.value.getVirtualItems()
    return {
      blocks: items.map(({ index }) => ({ index, ...blocks.value[index] })),
      /** Pixels that the rows before and after would fill. */
      above: items[0]?.start ?? 0,
      below: virtualizer.value.getTotalSize() - (items.at(-1)?.end ?? 0),
    }
  })
  const measure = (block: unknown) => virtualizer.value.measureElement(block as Element | null)
  return { drawn, measure }
}
