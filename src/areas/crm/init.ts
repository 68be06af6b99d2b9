import { log } from '@/common/log'
import { onSeen } from '@/platform/pages'
import { hush } from '@/platform/told'
import { store } from '@/store'

type Load = () => Promise<unknown>
const lists: Load[] = [
  () => store.getFiledConfig(),
  () => store.getFiledBaseConfig('allempid'),
  () => store.getFiledBaseConfig('alldept'),
  () => store.getFiledBaseConfig('allrelacomp'),
  () => store.getCrmDepartmentList(),
  () => store.getCrmLinkmanList(),
  () => store.getCrmProjectList(),
  () => store.getBaseTenderCustomerList(),
  () => store.getSaleAreaList(),
  () => store.getConErpHeadList(),
]

/**
 * Loads all lists behind the CRM's names and choices, side by side. The cockpit and the business menu start it; what didn't come
 * is asked for once more, without a word, when they are seen again.
 */
export function init() {
  const missing = new Set<Load>()
  const load = (list: Load) =>
    list().catch(reason => {
      log.warn(reason)
      missing.add(list)
      return reason
    })
  lists.forEach(load)
  onSeen(() =>
    missing.forEach(list => {
      missing.delete(list)
      load(list).then(hush)
    }),
  )
}
