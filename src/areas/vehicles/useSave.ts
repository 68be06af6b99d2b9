import { changing } from '@/components/action/changes'
import { lostTries } from '@/components/action/lostTries'
import { erpBeans, failureText, took } from '@/http/outcome'
import { request, type ErpReply } from '@/http/request'
import type { ErpName } from '@/http/urls'
import { failAloud } from '@/platform/told'

type Sent = Record<string, any>

interface Ways<Row> {
  add: ErpName
  edit: ErpName
  /** Asks for the records among which a new one must be, if it was taken. */
  list: (sent: Sent) => Promise<ErpReply<Row>>
  isSame: (row: Row, sent: Sent) => boolean
}

/** Saves what a form holds as a new record, or as the one that `id` names. Gives the text of a failure. */
export function useSave<Row extends { id: string }>({ add, edit, list, isSame }: Ways<Row>) {
  const lost = lostTries(async (sent: Sent) => {
    const reply = await list(sent)
    const rows = erpBeans(reply) ?? failAloud(failureText(reply), reply)
    return rows.find(row => isSame(row, sent))?.id
  })
  let found: string | undefined

  return async function save(sent: Sent, known?: string): Promise<string | void> {
    const id = known ?? (found ??= await lost.find(sent))
    const reply = await changing(`${add}${id}`, request(id ? edit : add, id ? { ...sent, id } : sent))
    if (took.state(reply)) lost.answered()
    if (!took.erp(reply)) return failureText(reply)
  }
}
