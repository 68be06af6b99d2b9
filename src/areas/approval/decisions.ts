import { shallowRef, watch } from 'vue'

/** The item of the last decision that the server has agreed to. */
const last = shallowRef<{ aid: string }>()

export const tellDecided = (aid: string) => (last.value = { aid })

/** A decision may still be on its way when its page is left, and the list already in view. */
export const onDecided = (done: (aid: string) => void) => watch(last, item => done(item!.aid), { flush: 'sync' })
