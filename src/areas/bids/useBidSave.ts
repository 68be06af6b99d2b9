import { http, refusal, showError } from '@/areas/crm/http'
import { redirectTo } from '@/common/nav'
import { useAction } from '@/components/action/useAction'
import type { Form } from '@/components/formRows/useForm'

export const bidList = '/pages/crm/business/bid/bid'

/** Saves a bid or a part of it, which `send` gives with the address to take it; a fresh list of bids follows the form. */
export const useBidSave = (form: Form, send: () => Promise<[url: string, record: object]>) =>
  useAction(async ({ leave }) => {
    if (!form.valid()) return
    const [url, record] = await send()
    const failure = refusal(await http.post(url, [record]))
    if (failure) return failure
    showError('保存成功')
    leave(() => redirectTo(bidList))
  })
