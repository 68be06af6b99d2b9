import { lostTries } from '@/components/action/lostTries'
import { failAloud } from '@/platform/told'
import { crmConfig } from './config'
import { http, refusal, type CrmPage } from './http'

type Sent = Record<string, any>

/**
 * Finds what a try without an answer has left among the records that `url` lists; `ask` names the ones to search. The `keys`
 * tell one from the others; the first is never empty.
 */
export const lostRecord = <Row extends Sent>(url: string, ask: (sent: Sent) => object, keys: readonly string[]) =>
  lostTries(async (sent: Sent) => {
    const body = { compId: crmConfig.compId, pageFlag: '1', pageNum: 1, pageSize: 100, ...ask(sent) }
    const reply = await http.post<CrmPage<Row> | Row[] | undefined>(url, body)
    const failure = refusal(reply)
    if (failure) failAloud(failure, reply)
    const rows = Array.isArray(reply.data) ? reply.data : (reply.data?.list ?? [])
    const isSame = (row: Row) => keys.every(key => String(row[key] ?? '') === String(sent[key] ?? ''))
    return sent[keys[0]] ? rows.find(isSame) : undefined
  })
