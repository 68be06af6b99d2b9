import { fresh } from '@/platform/call'
import { failAloud } from '@/platform/told'
import { crmConfig } from './config'
import { http, refusal, type CrmPage } from './http'

type Sent = Record<string, any>

/**
 * A new record that was sent without an answer may be there all the same; once corrected it would come a second time. So a
 * form looks for it before it sends another: `stored ??= await lost.find(record)`, and `lost.answered()` after each answer.
 * `url` lists such records, `ask` names the ones to search. The `keys` tell one from the others; the first is never empty.
 */
export function lostRecord<Row extends Sent>(url: string, ask: (sent: Sent) => object, keys: readonly string[]) {
  let unanswered: Sent | undefined
  return {
    async find(record: Sent): Promise<Row | undefined> {
      const lost = unanswered
      let found: Row | undefined
      if (lost && JSON.stringify(lost) !== JSON.stringify(record)) {
        const body = { compId: crmConfig.compId, pageFlag: '1', pageNum: 1, pageSize: 100, ...ask(lost) }
        const reply = await fresh(() => http.post<CrmPage<Row> | Row[] | undefined>(url, body))
        const failure = refusal(reply)
        if (failure) failAloud(failure, reply)
        const rows = Array.isArray(reply.data) ? reply.data : (reply.data?.list ?? [])
        const isSame = (row: Row) => keys.every(key => String(row[key] ?? '') === String(lost[key] ?? ''))
        found = lost[keys[0]] ? rows.find(isSame) : undefined
      }
      unanswered = record
      return found
    },
    answered: () => void (unanswered = undefined),
  }
}
