import { ref } from 'vue'
import { useLoading } from '@/components/action/useAction'
import { settled } from '@/components/action/changes'
import { failureText, isReadable } from '@/http/outcome'
import { bare } from '@/http/reply'
import { request } from '@/http/request'
import type { Permit, PermitForm, PermitHeader } from './records'

/** One permit from the server; `then` loads what else its screen needs. */
export function usePermit(then?: (permit: Permit) => Promise<void>) {
  const permit = ref<Permit>()
  let id = ''
  const loading = useLoading(async () => {
    await settled(id)
    const [header, form] = await Promise.all([1, 2].map(num => request('gwzy_getHighriskById', { id, num })))
    // Nobody decides about half a permit.
    const failed = [header, form].find(reply => !isReadable(reply) || !Object.keys(reply).length)
    if (failed) return failureText(failed)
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
