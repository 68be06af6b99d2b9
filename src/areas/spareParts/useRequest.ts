import { ref, reactive } from 'vue'
import { keepCurrent, settled } from '@/components/action/changes'
import { keepSeen } from '@/components/action/seen'
import { useLoading } from '@/components/action/useAction'
import { failureText, isReadable, isTaken } from '@/http/outcome'
import { request, type ErpReply } from '@/http/request'
import { actionsEnded } from '@/platform/call'
import type { SparePartLine, SparePartRequest } from './requests'

/** Why the server didn't take a call; one that it took needn't say so. */
export const refusal = (reply: ErpReply) => (isTaken(reply) ? undefined : failureText(reply))

/** The parts asked for in a repair. They are read anew after each change. A page that was `handed` its part begins with that. */
export function useRequest(productId: string, handed = false) {
  const header = ref<SparePartRequest>()
  const lines = ref<SparePartLine[]>([])
  const loading = useLoading(
    async () => {
      await settled(productId)
      const reply = await request('WxParamList', { productId })
      if (!isReadable(reply)) return failureText(reply)
      header.value = reply.bean ?? {}
      lines.value = reply.beans ?? []
    },
    handed ? actionsEnded.value : undefined,
  )
  if (!handed) loading.run()
  keepCurrent(() => loading)
  keepSeen(loading, () => lines.value)
  return reactive({ productId, header, lines, loading })
}
