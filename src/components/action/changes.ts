// Changes of records on their way to the server. Until the answer is there nobody decides the same record a second time;
// then the screens that show records load them anew, also if the one that sent the change was left meanwhile.
import { reactive, ref, watch } from 'vue'
import { onShow, usePage } from '@/platform/pages'

const underWay = reactive(new Set<string>())
const answers = ref(0)

export const isChanging = (id: string) => underWay.has(id)

/** For a record that is opened meanwhile: it is loaded when nobody is changing it any more. */
export async function settled(id: string) {
  if (isChanging(id)) await new Promise(done => watch(() => isChanging(id), done, { once: true }))
}

/** Marks a record, or several, until the change is answered, whatever the answer says. */
export async function changing<Reply>(records: string | readonly string[], answer: Promise<Reply>): Promise<Reply> {
  const ids = [records].flat()
  for (const id of ids) underWay.add(id)
  try {
    return await answer
  } finally {
    for (const id of ids) underWay.delete(id)
    answers.value++
  }
}

function sinceLastAsked() {
  let seen = answers.value
  return () => {
    const changed = seen !== answers.value
    seen = answers.value
    return changed
  }
}

/** For a list: as soon as it is in view. */
export function whenChanged(reload: () => unknown) {
  const { entry } = usePage()
  const changed = sinceLastAsked()
  watch(
    () => entry.visible && answers.value,
    now => void (now !== false && changed() && reload()),
  )
}

/** For what is asked for at every showing anyway: when an answer comes only after that. */
export function whenAnswered(reload: () => unknown) {
  const { entry } = usePage()
  watch(answers, () => void (entry.visible && reload()))
}

/** For a record, which also holds what the user has entered: only when one comes back to it. */
export function whenBack(reload: () => unknown) {
  const changed = sinceLastAsked()
  onShow(() => void (changed() && reload()))
}
