import { ref, watch } from 'vue'

let last = 0

/** What opens later lies higher: a question that a running action asks, as well as what runs while a sheet is open. */
export function useOrder(isOpen: () => boolean | undefined) {
  const order = ref(0)
  watch(isOpen, open => open && (order.value = ++last), { immediate: true, flush: 'sync' })
  return order
}
