/*
 * Answers the CRM's requests for customers, contacts, projects and the choices in their forms. The
 * records come from recordsOf, and the handlers read their rows at each request, so a saved
 * contact or project is in the next list. List requests first filter by their own conditions and
 * then leave age and paging to answerList, while changes go through answerWrites. The counters for
 * bill numbers live inside the function and start afresh with each call of it.
 */
import { randomUUID } from 'node:crypto'
import { crmOk, daysAgo, type Demo } from '../kit'
import { contracts } from '../trade'
import { offices } from './figures'
import { answerList, answerWrites, holds, recordsOf, salesDept, stageId, stages } from './records'

const dictionaries: Record<string, Record<string, string>> = {
  operation_pattern: { '01': '招标', '02': '议标' },
  product_type: { '01': '液压支架', '02': '输送设备', '03': '电液控制' },
  mine_type: { '01': '井工矿', '02': '露天矿' },
  clueinfo_type: { 1: '新购', 2: '大修', 3: '配件' },
  project_form: { '01': '新购', '02': '大修', '03': '配件' },
  crm_prj_status: { '01': '跟踪中', '02': '已投标', '03': '已签合同', '04': '已终止' },
  enterprise_type: { '01': '国有企业', '02': '民营企业', '03': '合资企业' },
  customer_level: { A: '战略客户', B: '重点客户', C: '一般客户' },
  customer_status: { 0: '潜在客户', 1: '正式客户' },
  info_sources: { '01': '业务员走访', '02': '网上招标公告' },
  nation: { '01': '汉族', '02': '蒙古族', '03': '回族', '04': '满族' },
  age_group: { '01': '35岁以下', '02': '35至50岁', '03': '50岁以上' },
  person_properties: { '01': '技术', '02': '商务', '03': '决策人' },
}

/** Customers, contacts and projects, and the lists behind the names and pickers of all CRM screens. */
export default function sales(demo: Demo) {
  const { customers, linkmen, projects } = recordsOf(demo)
  for (const [name, meanings] of Object.entries(dictionaries)) demo.crmDictionary(name, meanings)

  // Takes a function and not the rows, so that the list is built anew for each request.
  const find = (operation: string, rows: () => object[]) =>
    demo.crm(`POST /crm-service/${operation}`, () => crmOk(rows()))
  find('findDepartment', () => [
    { crmDeptId: salesDept, crmDeptName: '销售部', manageIdName: '任经理' },
    { crmDeptId: '10001', crmDeptName: '信息部', manageIdName: '管理员' },
    ...offices,
  ])
  find('areaFind', () => ['华北', '西北', '东北'].map((areaName, at) => ({ areaId: String(at + 1), areaName })))
  // The field customerCode carries the customer's id, such as C501, and not the trade code it is
  // looked up by. Each contract's customer must be among the CRM's customers, or the lookup
  // throws.
  find('findConErpHead', () =>
    contracts.map(({ contractNo, customer }) => ({
      contractId: contractNo,
      customerCode: customers.rows.find(({ customerCode }) => customerCode === customer.code)!.customerId,
    })),
  )

  // New records: numbers go up by kind of bill and day.
  const numbers = new Map<string, number>()
  // The first number of kind 'XM' is 'XM', the day's eight digits and 0001. A number counts as
  // used once it is asked for, whether or not a record follows. After 9999 the text grows by a
  // digit.
  demo.crm('POST /base-service/findSysBillCode', ({ data: { billType } }) => {
    const number = (numbers.get(billType) ?? 0) + 1
    numbers.set(billType, number)
    return crmOk(`${billType}${daysAgo(0).replaceAll('-', '')}${String(number).padStart(4, '0')}`)
  })
  demo.crm('POST /base-service/getId', () => crmOk(randomUUID()))

  // The information department looks after everybody's records.
  demo.crm('POST /base-service/findEmployeeByCode', ({ data }) => {
    // For an unknown code the answer is still a success, without data.
    const person = demo.person(data.employeeCode)
    return crmOk(person && { employeeCode: person.employeeNo, employeeName: person.name, departmentId: person.deptNo })
  })
  demo.crm('POST /crm-service/findDeptList', ({ data: { crmDeptId } }) =>
    crmOk(crmDeptId === '10001' ? `10001,${salesDept}` : crmDeptId),
  )

  // filter makes a new array, so reverse leaves the order of the stored rows alone.
  demo.crm('POST /crm-service/findCustomerList', call =>
    answerList(
      call,
      // Newest first: a branch stands before the company whose name begins its own.
      customers.rows.filter(row => holds(row, call.data.queryCriteria, 'customerName', 'customerShortname')).reverse(),
    ),
  )

  demo.crm('POST /crm-service/findCrmLinkmanList', call => {
    const { createEmpId, customerId, linkmanName } = call.data
    const wanted = linkmen.rows.filter(
      row =>
        (!createEmpId || row.createEmpId === createEmpId) &&
        (!customerId || row.customerId === customerId) &&
        holds(row, linkmanName, 'linkmanName'),
    )
    return answerList(call, wanted)
  })
  // No remove is named, so contacts can't be deleted through this route.
  answerWrites(demo, linkmen, { add: 'addCrmLinkmans', modify: 'modifyCrmLinkmans' })

  demo.crm('POST /crm-service/findCrmProjectList', call => {
    const { depts, createEmpId, projectName } = call.data
    // Departments go before the creator: when depts is given, createEmpId is ignored. The text
    // '10001,12502' from findDeptList works here, as includes finds the department in it. With
    // neither, every project is seen.
    const isSeen = (row: { crmDeptId: string; createEmpId: string }) =>
      depts ? depts.includes(row.crmDeptId) : !createEmpId || row.createEmpId === createEmpId
    const wanted = projects.rows.filter(
      row => isSeen(row as never) && holds(row, projectName, 'projectName', 'customerName'),
    )
    return answerList(call, wanted)
  })
  // Pattern '01' gives the ids 11 to 15 and '02' gives 21 to 23, the same as stored in the
  // projects. An unknown pattern gives an empty list.
  demo.crm('POST /crm-service/findCrmProjectStage', ({ data: { operationPattern } }) =>
    crmOk(
      (stages[operationPattern] ?? []).map((prjStage, at) => ({ prjStageId: stageId(operationPattern, at), prjStage })),
    ),
  )
  answerWrites(demo, projects, {
    add: 'addCrmProjects',
    modify: 'modifyCrmProjects',
    remove: 'delCrmProjects',
  })
}
