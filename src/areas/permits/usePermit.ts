import { ref } from 'vue'
import { useLoading } from '@/components/action/useAction'
import { failureText, isReadable } from '@/http/outcome'
import { bare, type EhsReply } from '@/http/reply'
import { request } from '@/http/request'
import type { Permit, PermitForm, PermitHeader } from './records'

/** Nobody decides about half a permit. */
const isThere = (reply: EhsReply) => isReadable(reply) && Object.keys(reply).length > 0

/** One permit from the server; `then` loads what else its screen needs. */
export function usePermit(then?: (permit: Permit) => Promise<void>) {
  const permit = ref<Permit>()
  let id = ''
  const loading = useLoading(async () => {
    const ask = (num: 1 | 2) => request('gwzy_getHighriskById', { id, num })
    // The form has the photos: it comes again only when something has happened to the permit.
    const [header, first] = await Promise.all([ask(1), permit.value ? undefined : ask(2)])
    if (!isThere(header) || !('status' in header)) return failureText(header)
    if (JSON.stringify(header) === JSON.stringify(permit.value?.header)) return
    const form = first ?? (await ask(2))
    if (!isThere(form)) return failureText(form)
    const came = { header: bare<PermitHeader>(header), form: bare<PermitForm>(form) }
    await then?.(came)
    permit.value = came
  })
  return {
    permit,
    loading,
    load(permitId: string) {
      id = permitId
      return loading.run()
    },
  }
}
