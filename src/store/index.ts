// The central store: the CRM's dictionaries and permissions, fetched once per run. Lists that the CRM screens look
// things up in also lie in storage, where they outlive the run.
import { reactive } from 'vue'
import { crmConfig } from '@/areas/crm/config'
import { http, showError, storedCrmToken } from '@/areas/crm/http'
import { crmUrls } from '@/areas/crm/urls'
import type { CrmFieldDict } from '@/areas/crm/util'
import { log } from '@/common/log'
import { storage } from '@/platform/storage'

/** A node of the user's CRM menu. */
export interface CrmMenuNode {
  menuId: string
  menuLink: string
  [field: string]: any
}

const state = reactive({
  departmentList: [] as any[],
  permissionList: [] as CrmMenuNode[],
  permissionLists: [] as CrmMenuNode[],
  filedConfig: [] as CrmFieldDict[],
  crmLinkmanList: [] as any[],
  crmProjectList: [] as any[],
  baseTenderCustomer: [] as any[],
  saleAreaList: [] as any[],
  conErpHeadList: [] as any[],
})
type ListName = keyof typeof state

const { compId } = crmConfig

/** What one user was given isn't for the next who logs in on this phone. */
let owner: string | undefined
function forgetOthers() {
  const user = storedCrmToken()?.userId
  if (user !== owner) for (const name of Object.keys(state) as ListName[]) state[name] = []
  owner = user
}

async function fetchList(url: string, body: object, storageKey?: string): Promise<any[]> {
  const { data, message } = await http.post(url, { ...body })
  if (!Array.isArray(data)) {
    showError(message || '请求失败')
    throw new Error('the CRM server sent no list')
  }
  if (storageKey) storage.set(storageKey, data)
  return data
}

const cachedList =
  <Name extends ListName>(name: Name, url: string, body: object, storageKey: string = name) =>
  async (): Promise<(typeof state)[Name]> => {
    forgetOthers()
    if (!state[name].length) state[name] = await fetchList(url, body, storageKey)
    return state[name]
  }

function login() {
  forgetOthers()
  const stored = storedCrmToken()
  if (!stored) log.error('没有crmToken，没有userId')
  return stored
}

const filedConfig = cachedList('filedConfig', crmUrls.base.findFiledConfig, { compId, deleteFlag: '0' }, 'fieldConfig')

export const store = {
  state,

  getFiledConfig() {
    log.info('基础字典：')
    log.info(state.filedConfig.length ? '基础字典从store获取' : '基础字典从接口获取')
    return filedConfig()
  },
  getFiledBaseConfig: (fileKey: string) =>
    fetchList(crmUrls.base.findFiledConfigAndBase, { compId, fileKey }, `fieldBaseConfig${fileKey}`),
  getCrmDepartmentList: cachedList('departmentList', crmUrls.findDepartment, { compId, enableFlag: '1' }),
  getCrmLinkmanList: cachedList('crmLinkmanList', crmUrls.findCrmLinkmanList, { compId, pageFlag: '0' }),
  getCrmProjectList: cachedList('crmProjectList', crmUrls.business.findCrmProjectList, { compId }),
  // Spelt so, the client leaves the company as it is.
  getBaseTenderCustomerList: cachedList('baseTenderCustomer', crmUrls.business.findCrmBaseTenderCustomer, {
    compid: compId,
    deleteFlag: '0',
  }),
  getConErpHeadList: cachedList('conErpHeadList', crmUrls.findConErpHead, { compId, deleteFlag: '0', pageFlag: '0' }),
  getSaleAreaList: cachedList('saleAreaList', crmUrls.areaFind, { compId, deleteFlag: '0' }),

  async getCrmPermissionList(): Promise<CrmMenuNode[] | undefined> {
    const user = login()
    if (!user) return
    if (!state.permissionList.length)
      state.permissionList = await fetchList(crmUrls.findPermissions, {
        compId,
        permissionsStatus: '0',
        userId: user.userId,
      })
    return state.permissionList
  },

  /** The user's CRM menu: always asked for anew. */
  async getCrmPermissionLists(): Promise<CrmMenuNode[] | undefined> {
    const user = login()
    if (!user) return
    const body = { compId: user.compId, userId: user.userId, permissionsStatus: '0', menuTable: 'APP' }
    state.permissionLists = await fetchList(crmUrls.findAppMenuPermissions, body, 'appMenuPermisions')
    log.info('权限来自接口新请求')
    return state.permissionLists
  },
}

/** Whether the CRM lets the user do what stands under this menu id. */
export function isHaveAuth(menuId: string): boolean {
  log.info(state.permissionList)
  return state.permissionList.some(permission => permission.menuId === menuId)
}
