import { ref } from 'vue'
import { http, storedCrmToken } from '@/areas/crm/http'
import { crmUrls } from '@/areas/crm/urls'
import { onSeen } from '@/platform/pages'

const units: Record<string, string> = { 1: '万元', 10: '十万元', 100: '百万元', 1000: '千万元', 10000: '亿元' }

/** The unit of all amounts that the CRM sends to the user's company; empty until it is known. */
export function useMoneyUnit(more = {}) {
  const unit = ref('')
  const compId = storedCrmToken()?.compId
  async function load() {
    const body = { setupConfigId: 'M_CRM1001', compId, ...more }
    const { data } = await http.post<{ compId: string; configParameter: string }[]>(crmUrls.base.findSyssetup, body)
    const own = Array.isArray(data) && data.find(row => row.compId === compId)
    if (own) unit.value = units[own.configParameter] ?? ''
  }
  onSeen(() => void (unit.value || load()))
  return unit
}
