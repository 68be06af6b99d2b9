import { useList, type ServerList } from '@/components/formRows/useList'
import type { EhsReply } from '@/http/request'
import { usePage } from '@/platform/pages'

export interface LookUp<Row, Reply = EhsReply> extends ServerList<Row, Reply> {
  /** The text changed: what was found for the old one is gone, and the new one is looked up when the keys rest. */
  typed(text: string): void
}

/**
 * Looks up what is being typed, half a second after the last key. `found` gets the answer to the latest text, never an
 * older one; `read` takes the rows out of a reply as in `useList`.
 */
export function useLookUp<Row, Reply = EhsReply>(
  ask: (text: string) => Promise<Reply>,
  found?: (rows: Row[]) => void,
  read?: (reply: Reply) => Row[] | undefined,
): LookUp<Row, Reply> {
  const page = usePage()
  const list = useList(read)
  let stopWaiting = () => {}
  return Object.assign(list, {
    typed(text: string) {
      const wanted = text.trim()
      stopWaiting()
      list.clear()
      if (!wanted) return
      list.state = 'loading'
      stopWaiting = page.later(() => list.load(() => ask(wanted), found), 500)
    },
  })
}
