import { absence, http } from '@/areas/crm/http'
import { crmUrls } from '@/areas/crm/urls'
import { toast } from '@/platform/messages'
import type { CrmWorkflowTask } from './parts'

/** Who approves a feedback sheet, with their names, which the server keeps elsewhere. */
export async function approversOf(orderId: string, compId: string) {
  const { allTask, findEmployeeNameStr } = crmUrls.base
  const reply = await http.post<CrmWorkflowTask[] | undefined>(allTask, {
    orderId,
    compId,
    orderType: 'CRMREPAIRTRANS',
  })
  if (!reply.data?.length) return reply
  const employeeIds = reply.data.map(({ empId }) => empId).join()
  const found = await http.post<string | undefined>(findEmployeeNameStr, { employeeIds, compId }).catch(() => undefined)
  if (found && absence(found)) toast(absence(found))
  const names = found?.data?.split(',') ?? []
  return { ...reply, data: reply.data.map((task, at) => ({ ...task, employeeName: names[at] })) }
}
