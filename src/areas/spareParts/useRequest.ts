import { ref, reactive } from 'vue'
import { isChanging, whenChanged } from '@/components/action/changes'
import { useLoading } from '@/components/action/useAction'
import { failureText, isAnswered } from '@/http/outcome'
import { request, type ErpReply } from '@/http/request'
import { onShow } from '@/platform/pages'
import type { SparePartLine, SparePartRequest } from './requests'

/** Why the server didn't take a call; one that it took needn't say so. */
export function refusal(reply: ErpReply) {
  if (!isAnswered(reply) || (reply.returnCode ?? '0') !== '0') return failureText(reply)
}

/** The parts asked for in a repair. They are read whenever the page is shown, and after each change. */
export function useRequest(productId: string) {
  const header = ref<SparePartRequest>()
  const lines = ref<SparePartLine[]>([])
  const loading = useLoading(async () => {
    const reply = await request('WxParamList', { productId })
    const failure = refusal(reply)
    if (failure || !reply.bean) return failure ?? '请求失败'
    header.value = reply.bean
    lines.value = reply.beans ?? []
  })
  // A change that is still under way brings them anew when it is answered.
  onShow(() => void (isChanging(productId) || loading.run()))
  whenChanged(loading.run)
  return reactive({ productId, header, lines, loading })
}

export type PartsRequest = ReturnType<typeof useRequest>
