// Who looks after the mines: departments, areas and their engineers.
import { crmOk, units, type Demo } from '../../kit'
import { areas } from '../mines'
import { crmCompany } from '../records'

/** The group company's departments, and those of its after-sales company. */
const departments = [
  ...units.filter(({ deptId }) => deptId.startsWith('100') && deptId !== '100'),
  { deptId: '1000801', deptName: '售后一部', parentId: '10008' },
  { deptId: '1000802', deptName: '售后二部', parentId: '10008' },
].map(({ deptId, deptName, parentId }) => ({ asDeptId: deptId, asDeptName: deptName, asDeptCode: deptId, parentId }))

/**
 * An unknown id gives an empty name. The comparison is strict, so a number in place of a string
 * finds nothing.
 */
export const departmentName = (id: unknown) => departments.find(({ asDeptId }) => asDeptId === id)?.asDeptName ?? ''
/** Numbers begin with that of the department above. */
export const isWithin = (department: unknown, above: unknown) =>
  !!above && String(department ?? '').startsWith(String(above))

/** Which area an engineer looks after. */
export const engineers: Record<string, string> = { 100141: 'A11', 100142: 'A12', 105108: 'A21', 105117: 'A22' }
/**
 * Names the area at the top of what a manager sees; the ones below it are found through isIn.
 */
const managers: Record<string, string> = { 100144: 'A1' }

/**
 * Looks one level up and no further: for "A1" it accepts A1 itself and the areas directly under
 * it.
 */
const isIn = (areaId: string) => (area: (typeof areas)[number]) =>
  area.asAreaId === areaId || area.superAsAreaId === areaId
/** An area and those that belong to it. */
export const areasWithin = (areaId: string) => areas.filter(isIn(areaId)).map(({ asAreaId }) => asAreaId)

export default function staff(demo: Demo) {
  // Calls itself for each department found, so the tree is as deep as the parent ids make it, and
  // a department with none below gets an empty dtos. Whatever does not lead up to the starting id
  // is left out.
  const below = (above: string): object[] =>
    departments
      .filter(({ parentId }) => parentId === above)
      .map(department => ({ ...department, dtos: below(department.asDeptId) }))
  demo.crm('POST /crm-service/findCrmAsDeptTree', () => crmOk(below('100')))
  // Gives a flat list of all levels, going by how the numbers begin: "10008" yields "1000801" and
  // "1000802" but not itself. Without an id the list is empty.
  demo.crm('POST /crm-service/findCrmAsDeptRecursion', ({ data: { superDepartmentId } }) =>
    crmOk(
      departments.filter(({ asDeptId }) => asDeptId !== superDepartmentId && isWithin(asDeptId, superDepartmentId)),
    ),
  )

  demo.crm('POST /crm-service/findCrmAsArea', () => crmOk(areas))
  // Somebody who is not among the managers gets an empty list, not a fault.
  demo.crm('POST /crm-service/findCrmAsAreaListByEmp', ({ data: { employeeId } }) =>
    crmOk(managers[employeeId] ? areas.filter(isIn(managers[employeeId])) : []),
  )
  // Every number in engineers has to belong to a person of the demo, or reading the name throws.
  demo.crm('POST /crm-service/findCrmAsEmployee', () =>
    crmOk(
      Object.entries(engineers).map(([employeeId, asAreaId]) => ({
        employeeId,
        employeeName: demo.person(employeeId)!.name,
        asAreaId,
      })),
    ),
  )

  const recordOf = ({ employeeNo, name, officeTel, deptNo }: Demo['people'][number]) => ({
    employeeId: employeeNo,
    employeeName: name,
    mobileNo: officeTel,
    workId: deptNo,
    compId: crmCompany,
  })
  // A department id takes precedence over an employee id and has to match exactly; people of
  // departments below it are not included.
  demo.crm('POST /crm-service/findCrmAsEmployeeByCompanyCode', ({ data: { employeeId, departmentId } }) =>
    crmOk(
      demo.people
        .filter(({ employeeNo, deptNo }) => (departmentId ? deptNo === departmentId : employeeNo === employeeId))
        .map(recordOf),
    ),
  )
  // An unknown employee is answered as a success without data.
  demo.crm('POST /crm-service/findCrmAsEmployeeByEmpId', ({ data }) => {
    const person = demo.person(data.employeeId)
    return crmOk(person && recordOf(person))
  })
}
