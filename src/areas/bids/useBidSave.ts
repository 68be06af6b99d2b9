import { http, refusal } from '@/areas/crm/http'
import { redirectTo } from '@/common/nav'
import { useAction } from '@/components/action/useAction'
import type { Form } from '@/components/formRows/useForm'

export const bidList = '/pages/crm/business/bid/bid'

/** Where a record goes. */
type Sent = [url: string, record: object]

/** Saves a bid or a part of it; a fresh list of bids follows the form. */
export const useBidSave = (form: Form, send: () => Sent | Promise<Sent>) =>
  useAction(async ({ say, leave }) => {
    if (!form.valid()) return
    const [url, record] = await send()
    const failure = refusal(await http.post(url, [record]))
    if (failure) return failure
    say('保存成功')
    leave(() => redirectTo(bidList))
  })
