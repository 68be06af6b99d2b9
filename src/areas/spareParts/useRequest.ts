import { ref, reactive } from 'vue'
import { keepCurrent } from '@/components/action/changes'
import { useLoading } from '@/components/action/useAction'
import { failureText, isReadable, isTaken } from '@/http/outcome'
import { request, type ErpReply } from '@/http/request'
import type { SparePartLine, SparePartRequest } from './requests'

/** Why the server didn't take a call; one that it took needn't say so. */
export const refusal = (reply: ErpReply) => (isTaken(reply) ? undefined : failureText(reply))

/** The parts asked for in a repair. They are read anew after each change. */
export function useRequest(productId: string) {
  const header = ref<SparePartRequest>()
  const lines = ref<SparePartLine[]>([])
  const loading = useLoading(async () => {
    const reply = await request('WxParamList', { productId })
    if (!isReadable(reply) || !('bean' in reply)) return failureText(reply)
    header.value = reply.bean ?? {}
    lines.value = reply.beans ?? []
  })
  loading.run()
  keepCurrent(() => loading)
  return reactive({ productId, header, lines, loading })
}
