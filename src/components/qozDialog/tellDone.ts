import type { ActionTools } from '@/components/action/useAction'
import type { DialogOptions } from '@/components/qozDialog/qozDialog.vue'

/** Says in a page's dialog that something was done; in short to somebody who has left the page meanwhile. */
export async function tellDone(
  say: ActionTools['say'],
  alert: ((options: DialogOptions) => Promise<unknown>) | undefined,
  options: DialogOptions,
) {
  await (alert ? alert(options) : say(options.text))
}
