import { http, refusal, showError } from '@/areas/crm/http'
import { redirectTo } from '@/common/nav'
import { changing } from '@/components/action/changes'
import { useAction } from '@/components/action/useAction'
import type { Form } from '@/components/formRows/useForm'
import { idsOf, tellSaved, type SavedKind } from '@/areas/crm/saved'

export const bidList = '/pages/crm/business/bid/bid'

/** Where a record goes, and names that belong to its ids but aren't sent. */
type Sent = [url: string, record: object, names?: object, isNew?: boolean]

/** Saves a bid or a part of it; a fresh list of bids follows the form.  */
export const useBidSave = (kind: SavedKind, form: Form, send: () => Sent | Promise<Sent>) =>
  useAction(async ({ leave }) => {
    if (!form.valid()) return
    const [url, record, names, isNew] = await send()
    const failure = refusal(await changing(idsOf(record), http[isNew ? 'add' : 'post'](url, [record])))
    if (failure) return failure
    tellSaved(kind, { ...record, ...names })
    showError('保存成功')
    leave(() => redirectTo(bidList))
  })
