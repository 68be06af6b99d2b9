import { ref, watch } from 'vue'
import { usePage } from '@/platform/pages'

/** Counts the decisions that the server has answered. */
export const answered = ref(0)

/** A decision may still be on its way when its page is left: the list then shows what came of it. */
export function onLateDecision(reload: () => void) {
  const { entry } = usePage()
  watch(answered, () => entry.visible && reload())
}
