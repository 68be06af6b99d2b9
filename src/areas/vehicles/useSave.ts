import { changing } from '@/components/action/changes'
import { erpBeans, failureText, took } from '@/http/outcome'
import { request, type ErpReply } from '@/http/request'
import type { ErpName } from '@/http/urls'
import { fresh } from '@/platform/call'

type Sent = Record<string, any>

interface Ways<Row> {
  add: ErpName
  edit: ErpName
  /** Asks for the records among which a new one must be, if it was taken. */
  list: (sent: Sent) => Promise<ErpReply<Row>>
  isSame: (row: Row, sent: Sent) => boolean
}

/**
 * Saves what a form holds as a new record, or as the one that `id` names. Gives the text of a failure. A new record that was
 * sent without an answer may be there all the same: corrected it would come a second time, so it is looked for first.
 */
export function useSave<Row extends { id: string }>({ add, edit, list, isSame }: Ways<Row>) {
  let unanswered: Sent | undefined
  let found: string | undefined

  return async function save(sent: Sent, id = found): Promise<string | void> {
    const lost = unanswered
    if (lost && JSON.stringify(lost) !== JSON.stringify(sent)) {
      const reply = await fresh(() => list(lost))
      const rows = erpBeans(reply)
      if (!rows) return failureText(reply)
      id = found = rows.find(row => isSame(row, lost))?.id
    }
    const reply = await changing(`${add}${id}`, request(id ? edit : add, id ? { ...sent, id } : sent))
    unanswered = id || took.state(reply) ? undefined : sent
    if (!took.erp(reply)) return failureText(reply)
  }
}
