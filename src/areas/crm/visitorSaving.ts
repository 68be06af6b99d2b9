import type { ActionTools } from '@/components/action/useAction'
import { http, refusal } from './http'
import { crmUrls } from './urls'
import type { Visitor } from './visitorRows.vue'

/** Brings those who travelled for a visit to the CRM. Whom it has taken isn't sent again when the form is saved once more. */
export function visitorSaving() {
  /** By the id that a visitor keeps when they are corrected. */
  const taken = new Set<Visitor['reserve']>()
  const isNew = ({ reserve }: Visitor) => !taken.has(reserve)
  let sent: Visitor[] = []

  return async function save(
    visitId: string,
    visitors: readonly Visitor[],
    say: ActionTools['say'],
  ): Promise<string | void> {
    const waiting = visitors.filter(isNew)
    // After a lost answer they go out once more as they were, and are known by that; who was added since follows.
    if (!sent.length || sent.some(one => !waiting.includes(one))) sent = waiting
    const people = await Promise.all(
      sent.map(async ({ reserve, ...one }) => ({ ...one, visitId, reserveId: await reserve() })),
    )
    const refused = refusal(await http.post(crmUrls.business.addBatchVisitPerson, people))
    if (refused) return `出访人员保存失败：${refused}`
    for (const { reserve } of sent) taken.add(reserve)
    if (visitors.some(isNew)) return save(visitId, visitors, say)
    say('出访人员保存成功')
  }
}
