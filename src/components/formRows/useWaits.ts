import { nextTick, onBeforeUnmount, ref, watch, type Ref } from 'vue'

/** For `form.wait`: what brings the field into view, and why it can't go along yet; nothing when it can. */
export type Waits = [show: () => void, why?: string]

/** For a field that sends something by itself: as long as there is a reason it holds its form up, and `box` is what is shown then. */
export function useWaits(
  box: Ref<{ $el: HTMLElement } | undefined>,
  tell: (...waits: Waits) => void,
  reason: () => string | undefined,
) {
  const left = ref(false)
  onBeforeUnmount(() => (left.value = true))
  async function show() {
    // Its section or tab may have to open first.
    await nextTick()
    box.value?.$el.scrollIntoView({ block: 'center', behavior: 'smooth' })
  }
  watch(
    () => (left.value ? undefined : reason()),
    why => tell(show, why),
    { flush: 'sync' },
  )
}
