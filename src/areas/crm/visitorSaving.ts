import type { ActionTools } from '@/components/action/useAction'
import { http, refusal } from './http'
import { crmUrls } from './urls'
import type { Visitor } from './visitorRows.vue'

/** Brings those who travelled for a visit to the CRM. Whom it has taken isn't sent again when the form is saved once more. */
export function visitorSaving() {
  /** By the id that a visitor keeps when they are corrected. */
  const taken = new Set<Visitor['reserve']>()
  const isNew = ({ reserve }: Visitor) => !taken.has(reserve)

  return async function save(
    visitId: string,
    visitors: readonly Visitor[],
    tools: Pick<ActionTools, 'say' | 'isBehind' | 'sends'>,
  ): Promise<string | void> {
    const sent = visitors.filter(isNew)
    const people = await Promise.all(
      sent.map(async ({ reserve, ...one }) => ({ ...one, visitId, reserveId: await reserve() })),
    )
    const filed = tools.sends(sent)
    const refused = refusal(await http.post(crmUrls.business.addBatchVisitPerson, people))
    if (refused) return `出访人员保存失败：${refused}`
    for (const { reserve } of filed()) taken.add(reserve)
    const isChanged = filed().some(one => !visitors.includes(one))
    // What became of the changes is said below.
    tools.isBehind()
    const failure = visitors.some(isNew) ? await save(visitId, visitors, tools) : undefined
    if (failure) return failure
    tools.say(isChanged ? '上一次的出访人员已保存，之后对他们的改动没有保存' : '出访人员保存成功')
  }
}
