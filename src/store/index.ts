// The central store: the CRM's lists and permissions, fetched once per run. Those that the CRM screens look things up in
// also lie in its caches.
import { shallowReactive } from 'vue'
import { caches, type CacheKey } from '@/areas/crm/caches'
import { crmConfig } from '@/areas/crm/config'
import { absence, http, storedCrmToken } from '@/areas/crm/http'
import { crmUrls } from '@/areas/crm/urls'
import type { CrmFieldDict } from '@/areas/crm/util'
import { log } from '@/common/log'
import { failAloud } from '@/platform/told'

/** A node of the user's CRM menu. */
export interface CrmMenuNode {
  menuId: string
  menuLink: string
  [field: string]: any
}

const empty = () => ({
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
const state = shallowReactive(empty())
type State = typeof state

const { compId } = crmConfig

const underWay = new Map<string, Promise<any[]>>()

/** Of several answers only the latest question's is kept, and none that was asked for a user who has left. */
async function fetchList(url: string, body: object, keep: (rows: any[]) => void, problem = '') {
  const key = url + JSON.stringify(body)
  const asked = http.post(url, { ...body }).then(reply => {
    if (Array.isArray(reply.data)) return reply.data
    const failure = absence(reply) ?? (reply.data && '请求失败')
    return failure ? failAloud(problem + failure, new Error('the CRM server sent no list')) : []
  })
  underWay.set(key, asked)
  try {
    const rows = await asked
    if (underWay.get(key) === asked) keep(rows)
    return rows
  } finally {
    if (underWay.get(key) === asked) underWay.delete(key)
  }
}

/** Asks once per run; "anew" when the list has changed on the server. */
function cachedList<Name extends keyof State>(name: Name, url: string, body: object, key: CacheKey, problem?: string) {
  const keep = (rows: any[]) => {
    state[name] = rows as State[Name]
    caches.set(key, rows)
  }
  return async (anew?: 'anew'): Promise<State[Name]> => {
    if (anew) state[name] = [] as any
    if (state[name].length) return state[name]
    const asked = !anew && underWay.get(url + JSON.stringify(body))
    return (await (asked || fetchList(url, body, keep, problem))) as State[Name]
  }
}

function login() {
  const stored = storedCrmToken()
  if (!stored) log.error('没有crmToken，没有userId')
  return stored
}

const ofCompany = { compId, deleteFlag: '0' }
const filedConfig = cachedList(
  'filedConfig',
  crmUrls.base.findFiledConfig,
  ofCompany,
  'fieldConfig',
  '重新获取字典出错：',
)

export const store = {
  state,

  getFiledConfig(anew?: 'anew') {
    log.info('基础字典：')
    log.info(!anew && state.filedConfig.length ? '基础字典从store获取' : '基础字典从接口获取')
    return filedConfig(anew)
  },
  getFiledBaseConfig: (fileKey: 'allempid' | 'alldept' | 'allrelacomp') =>
    fetchList(crmUrls.base.findFiledConfigAndBase, { compId, fileKey }, rows =>
      caches.set(`fieldBaseConfig${fileKey}`, rows),
    ),
  getCrmDepartmentList: cachedList(
    'departmentList',
    crmUrls.findDepartment,
    { compId, enableFlag: '1' },
    'departmentList',
  ),
  getCrmLinkmanList: cachedList(
    'crmLinkmanList',
    crmUrls.findCrmLinkmanList,
    { compId, pageFlag: '0' },
    'crmLinkmanList',
  ),
  getCrmProjectList: cachedList('crmProjectList', crmUrls.business.findCrmProjectList, { compId }, 'crmProjectList'),
  getBaseTenderCustomerList: cachedList(
    'baseTenderCustomer',
    crmUrls.business.findCrmBaseTenderCustomer,
    // Spelt so, the client leaves the company as it is.
    { compid: compId, deleteFlag: '0' },
    'baseTenderCustomer',
  ),
  getSaleAreaList: cachedList('saleAreaList', crmUrls.areaFind, ofCompany, 'saleAreaList'),
  getConErpHeadList: cachedList(
    'conErpHeadList',
    crmUrls.findConErpHead,
    { ...ofCompany, pageFlag: '0' },
    'conErpHeadList',
  ),

  async getCrmPermissionList(): Promise<CrmMenuNode[] | undefined> {
    const user = login()
    if (!user) return
    if (state.permissionList.length) return state.permissionList
    const body = { compId, permissionsStatus: '0', userId: user.userId }
    return fetchList(crmUrls.findPermissions, body, rows => (state.permissionList = rows))
  },

  /** The user's CRM menu: always asked for anew. */
  async getCrmPermissionLists(): Promise<CrmMenuNode[] | undefined> {
    const user = login()
    if (!user) return
    const body = { compId: user.compId, userId: user.userId, permissionsStatus: '0', menuTable: 'APP' }
    return fetchList(crmUrls.findAppMenuPermissions, body, rows => {
      state.permissionLists = rows
      caches.set('appMenuPermisions', rows)
      log.info('权限来自接口新请求')
    })
  },

  /** What the CRM told one user isn't for the next who logs in on this phone. */
  forget() {
    underWay.clear()
    Object.assign(state, empty())
    caches.clear()
  },
}

/** Whether the CRM lets the user do what stands under this menu id. */
export function isHaveAuth(menuId: string): boolean {
  log.info(state.permissionList)
  return state.permissionList.some(permission => permission.menuId === menuId)
}
