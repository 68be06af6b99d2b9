// The after-sales areas: large ones, and those within them.
import { crmConfig } from '@/areas/crm/config'
import { absence, crmRows, http } from '@/areas/crm/http'
import { crmUrls } from '@/areas/crm/urls'
import { crmUtil } from '@/areas/crm/util'
import { words } from '@/common/words'

export interface CrmAsArea {
  asAreaId: string
  /** Missing for some. */
  asAreaName: string
  /** "-" for a large one. */
  superAsAreaId: string
}

/** Each large area before its own; names are filled up to one length. Areas that belong to none on the list are left out. */
export function inOrder(areas: readonly CrmAsArea[]): CrmAsArea[] {
  const ordered = areas
    .filter(({ superAsAreaId }) => superAsAreaId === '-')
    .flatMap(large => [large, ...areas.filter(({ superAsAreaId }) => superAsAreaId === large.asAreaId)])
  const longest = Math.max(...ordered.map(({ asAreaName }) => asAreaName?.length ?? 0))
  return ordered.map(area => {
    const name = words`${area.superAsAreaId === '-' ? '' : '＞'}${area.asAreaName}`
    return { ...area, asAreaName: name.padEnd(longest + 1, '\u3000') }
  })
}

export interface CrmAsEmployee {
  employeeId: string
  employeeName: string
  asAreaId: string
}

/** Those of an area; a large one has the people of its own areas. */
export function peopleOf(
  areaId: string,
  areas: readonly CrmAsArea[],
  people: readonly CrmAsEmployee[],
): CrmAsEmployee[] {
  const area = areas.find(({ asAreaId }) => asAreaId === areaId)
  if (!area) return []
  const isLarge = area.superAsAreaId === '-'
  const within = areas.filter(({ superAsAreaId }) => superAsAreaId === areaId).map(({ asAreaId }) => asAreaId)
  return people.filter(({ asAreaId }) => (isLarge ? within.includes(asAreaId) : asAreaId === areaId))
}

/** What the user can choose from, and the area that counts until then: a manager's own, or none for all. */
export async function findAreas(): Promise<{ areas: CrmAsArea[]; own: string }> {
  const { compId } = crmConfig
  const { findCrmAsAreaListByEmp, findCrmAsArea } = crmUrls.business
  const employeeId = crmUtil.getUserInfo().userId
  const managed = await http.post<CrmAsArea[] | undefined>(findCrmAsAreaListByEmp, { compId, employeeId })
  if (managed.data?.length) {
    // Whoever manages no large area has the others as they came.
    const ordered = inOrder(managed.data)
    const areas = ordered.length ? ordered : managed.data
    return { areas, own: areas[0].asAreaId }
  }
  const all = absence(managed) ? managed : await http.post(findCrmAsArea, { compId, deleteFlag: '0' })
  return { areas: inOrder(crmRows<CrmAsArea>(all)), own: '' }
}
