// What a form for a new record takes from the CRM when it opens. Empty where nothing came; the user has been told why.
import { crmConfig } from './config'
import { http, refusal, showError } from './http'
import { crmUrls } from './urls'

async function take(url: string, body: object): Promise<string> {
  const reply = await http.post<string>(url, { compId: crmConfig.compId, ...body }).catch(() => undefined)
  if (reply && !reply.data) showError(refusal(reply) ?? '请求失败')
  return reply?.data ?? ''
}

/** The same one, whenever and however often it is wanted; where it didn't come, the next one who wants it asks again. */
function once(url: string, body: object) {
  let asked: Promise<string> | undefined
  return async () => {
    const found = await (asked ??= take(url, body))
    if (!found) asked = undefined
    return found
  }
}

/** The next number of projects ("CRM-XM"), bids ("CRM-TB") or visits ("CRM-BF"). */
export const numbering = (billType: string) => once(crmUrls.base.findSysBillCode, { billType, num: 1 })

/** The id under which attachments are filed before the record is saved with it as its `reserveId`. */
export const reservation = () => once(crmUrls.base.getId, {})
