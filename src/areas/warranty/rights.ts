import { showError } from '@/areas/crm/http'
import { crmUtil } from '@/areas/crm/util'
import { appConfig } from '@/common/config'

/** Whether the user works at the after-sales company. */
export const isAfterSales = () => String(crmUtil.getUserInfo().deptNo) === appConfig.afterSalesDeptNo

/** Only they maintain requests, sheets and lists of parts; all others are told so. */
export function mayMaintain(): boolean {
  const may = isAfterSales()
  if (!may) showError('仅澜栖人员可维护')
  return may
}
