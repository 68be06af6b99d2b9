import { store } from '@/store'

/**
 * Loads all lists behind the CRM's names and choices, side by side. The cockpit and the business menu start it, and so does
 * whoever opens a CRM screen without them.
 */
export function init() {
  store.getFiledConfig()
  store.getFiledBaseConfig('allempid')
  store.getFiledBaseConfig('alldept')
  store.getFiledBaseConfig('allrelacomp')
  store.getCrmDepartmentList()
  store.getCrmLinkmanList()
  store.getCrmProjectList()
  store.getBaseTenderCustomerList()
  store.getSaleAreaList()
  store.getConErpHeadList()
}
