import { http } from '@/areas/crm/http'
import { crmUtil } from '@/areas/crm/util'
import { appConfig } from '@/common/config'

/** Asks the office that measures prices to hurry with one. The CRM's login is none of its business. */
export async function urge(number: string) {
  const reply: unknown = await http.request({
    url: `${appConfig.priceMeasureRoot}/jeecg-boot/jtcrm/vBapuCrmSalMcontTz/pushJgcs`,
    data: { csbh: number, empNo: crmUtil.getUserInfo().user?.employeeNo },
    token: '',
    adds: number,
  })
  return reply as { success?: boolean; message?: string }
}
