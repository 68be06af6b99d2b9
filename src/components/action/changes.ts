// Changes of records on their way to the server. Until the answer is there nobody decides the same record a second time;
// then what pages show is loaded anew, also if the one that sent the change was left meanwhile.
import { reactive, watch } from 'vue'
import { actionsEnded } from '@/platform/call'
import { onShow, usePage } from '@/platform/pages'

const underWay = reactive(new Set<string>())

/** Some servers send an id as a number here and as a text there. */
export const isChanging = (id: string | number) => underWay.has(`${id}`)

/** For a record that is opened meanwhile: it is loaded when nobody is changing it any more. */
export async function settled(id: string | number) {
  if (isChanging(id)) await new Promise(done => watch(() => isChanging(id), done, { once: true }))
}

/** Marks a record, or several, until the change is answered, whatever the answer says. */
export async function changing<Reply>(
  records: string | number | readonly (string | number)[],
  answer: Promise<Reply>,
): Promise<Reply> {
  const ids = [records].flat().map(String)
  for (const id of ids) underWay.add(id)
  try {
    return await answer
  } finally {
    for (const id of ids) underWay.delete(id)
  }
}

/**
 * Refreshes what a page shows whenever it is in view after an action has ended, be it one of another page. Lists and records
 * see to that themselves.
 */
export function keepCurrent(shown: () => { busy: unknown; refresh(): unknown }) {
  const { entry } = usePage()
  watch(
    () => entry.visible && !entry.leaving && !shown().busy && [shown(), actionsEnded.value],
    canRefresh => void (canRefresh && shown().refresh()),
  )
}

function sinceLastAsked() {
  let seen = actionsEnded.value
  return () => {
    const changed = seen !== actionsEnded.value
    seen = actionsEnded.value
    return changed
  }
}

/** For a list: as soon as it is in view. */
export function whenChanged(reload: () => unknown) {
  const { entry } = usePage()
  const changed = sinceLastAsked()
  watch(
    () => entry.visible && actionsEnded.value,
    now => void (now !== false && changed() && reload()),
  )
}

/** For what is asked for at every showing anyway: when an answer comes only after that. */
export function whenAnswered(reload: () => unknown) {
  const { entry } = usePage()
  watch(actionsEnded, () => void (entry.visible && reload()))
}

/** For a record, which also holds what the user has entered: only when one comes back to it. */
export function whenBack(reload: () => unknown) {
  const changed = sinceLastAsked()
  onShow(() => void (changed() && reload()))
}
