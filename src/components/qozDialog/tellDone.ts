import type { ActionTools } from '@/components/action/useAction'

/** Says in a page's dialog that something was done; in short to somebody who has left the page meanwhile. */
export async function tellDone(
  say: ActionTools['say'],
  tell: ((text: string) => Promise<unknown>) | undefined,
  text: string,
) {
  await (tell ? tell(text) : say(text))
}
