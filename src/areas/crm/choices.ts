// What the forms of the CRM choose from.
import { useList } from '@/components/formRows/useList'
import type { EhsReply } from '@/http/request'
import { store } from '@/store'
import { caches } from './caches'
import { http, showError } from './http'
import { crmUtil, type CrmFieldDict } from './util'

/** Makes a form's row a choice among the entries of a dictionary. */
export const dictChoice = (name: string) => ({
  as: 'choice' as const,
  hint: '请选择',
  options: () =>
    crmUtil
      .queryGetDictFromFieldConfig(name)
      .map(({ filedKey, filedValue }) => ({ title: filedValue, value: filedKey })),
})

/** A code that its dictionary no longer has counts as not chosen; while the dictionary isn't there the code stays. */
export function knownCode(name: string, code: string) {
  const entries = crmUtil.queryGetDictFromFieldConfig(name)
  return !entries.length || entries.some(({ filedKey }) => filedKey === code) ? code : ''
}

/** `useList` takes the replies of the other servers: bare rows, or something else for a failure, which has been told. */
const asReply = (rows?: object[]) => (rows ?? {}) as EhsReply

/** Sees to it that the dictionaries are there; `entryForm` takes it among its `lists`. */
export function useDictionaries() {
  const list = useList<CrmFieldDict>()
  if (!caches.get('fieldConfig')) list.load(() => store.getFiledConfig().then(asReply, () => asReply()))
  return list
}

/** Asks for what a `useList` holds: `stages.load(() => askRows(url, body))`. */
export async function askRows(url: string, body: object): Promise<EhsReply> {
  const reply = await http.post<object[] | undefined>(url, body).catch(() => undefined)
  if (reply && !reply.data) showError(reply.message)
  return asReply(reply?.data)
}
