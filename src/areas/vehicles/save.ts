import { failureText, isSuccess } from '@/http/outcome'
import { request } from '@/http/request'
import type { ErpName } from '@/http/urls'

/** Saves what a form holds as a new record, or as the one that `id` names. Gives the text of a failure. */
export async function save(add: ErpName, edit: ErpName, sent: object, id?: string): Promise<string | void> {
  const reply = await (id ? request(edit, { ...sent, id }) : request(add, sent))
  if (!isSuccess(reply)) return failureText(reply)
}
