import type { ActionTools } from '@/components/action/useAction'
import { http, refusal } from './http'
import { crmUrls } from './urls'
import type { Visitor } from './visitorRows.vue'

/** Brings those who travelled for a visit to the CRM. Whom it has taken isn't sent again when the form is saved once more. */
export function visitorSaving() {
  let sent: Visitor[] = []
  const taken = new Set<Visitor>()

  return async function save(
    visitId: string,
    visitors: readonly Visitor[],
    tools: Pick<ActionTools, 'say' | 'isBehind'>,
  ): Promise<string | void> {
    const earlier = sent
    sent = visitors.filter(one => !taken.has(one))
    const people = await Promise.all(
      sent.map(async ({ reserve, ...one }) => ({ ...one, visitId, reserveId: await reserve() })),
    )
    const refused = refusal(await http.add(crmUrls.business.addBatchVisitPerson, people))
    if (refused) return `出访人员保存失败：${refused}`
    const isEarlier = tools.isBehind()
    for (const one of isEarlier ? earlier : sent) taken.add(one)
    if (isEarlier && !visitors.every(one => taken.has(one))) return save(visitId, visitors, tools)
    tools.say('出访人员保存成功')
  }
}
