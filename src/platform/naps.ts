// A phone that was away has missed what others did: what its pages show may have changed, as after an action of its own.
import { actionsEnded } from './call'

const LONG = 60_000
let since = Date.now()

globalThis.document?.addEventListener('visibilitychange', () => {
  if (!document.hidden && Date.now() - since >= LONG) actionsEnded.value++
  since = Date.now()
})
