/*
 * Keeps the visits, the people who travelled and the check-ins, and answers requests for them.
 * Customers and contacts come from recordsOf; a visit stores their ids, and shown adds the short
 * name and duties when a list is answered. A visit has to be saved before its travellers, who are
 * refused without a known visitId. Check-ins are stored apart and joined to visits through the
 * visit's checkInId when they are listed.
 */
import { collection, crmFault, crmOk, daysAgo, now, type Demo, type Person } from '../kit'
import { adoptAnnexes } from './annexes'
import { answerList, crmCompany, holds, recordsOf, salesDept, type CrmRow } from './records'

const purposes = ['了解支架大修计划', '回访电液控制系统使用情况', '催收到期货款']

/** Visits to customers, who travelled for them, and the check-ins on the spot. */
export default function visits(demo: Demo) {
  const { customers, linkmen } = recordsOf(demo)
  const contactOf = (id: unknown) => linkmen.find(id)
  const salespeople = demo.people.filter(({ job }) => job === '销售员')

  const known = collection<CrmRow>(
    Array.from({ length: 24 }, (_, at) => {
      // Steps through the 21 contacts by two. As 21 is odd, visit 11 lands on index 22 % 21 = 1,
      // and the first 21 visits reach each contact once.
      const contact = linkmen.rows[(at * 2) % linkmen.rows.length]
      const { employeeNo, name } = salespeople[at % 2]
      const day = daysAgo(2 + at * 3)
      return {
        visitId: String(4900 - at),
        visitNo: `CRM-BF${day.replaceAll('-', '')}0001`,
        visitDate: day,
        customerId: contact.customerId,
        customerName: contact.customerName,
        crmLinkmanId: contact.crmLinkmanId,
        linkmanList: null,
        visitPurpose: purposes[at % 3],
        visitResult: at % 4 ? '已达成初步意向' : null,
        coalmineName: null,
        crmProjectId: null,
        crmDeptId: salesDept,
        salesEmpId: employeeNo,
        createEmpId: employeeNo,
        createEmpName: name,
        createDate: day,
        signDate: `${day} 10:20:30`,
        signLocation: `${contact.customerName}办公楼`,
        signX: 112.5,
        signY: 37.8,
        compId: crmCompany,
        deleteFlag: '0',
      }
    }),
    'visitId',
  )
  // Missing values become null and not undefined, because JSON drops undefined fields.
  const shown = (visit: CrmRow) => ({
    ...visit,
    customerShortName: customers.find(visit.customerId)?.customerShortname ?? null,
    duties: contactOf(visit.crmLinkmanId)?.duties ?? null,
  })

  demo.crm('POST /crm-service/findVisitList', call => {
    const { employeeId, queryCriteria } = call.data
    const wanted = known.rows.filter(
      visit => visit.salesEmpId === employeeId && holds(visit, queryCriteria, 'customerName'),
    )
    return answerList(call, wanted.map(shown))
  })

  // Gives a fault or, when customer and contact fit together, undefined; both callers depend on
  // that. The contact must belong to the very customer of the visit.
  const fault = ({ customerId, crmLinkmanId }: CrmRow) => {
    if (!customers.find(customerId)) return crmFault('客户不存在')
    if (contactOf(crmLinkmanId)?.customerId !== customerId) return crmFault('主要拜访人不属于该客户')
  }
  // Saving comes before adoptAnnexes, which needs the new visitId to take over what was filed
  // under reserveId.
  demo.crm('POST /crm-service/addVisit', ({ data }) => {
    const wrong = fault(data)
    if (wrong) return wrong
    const { visitId } = known.save({ ...data, compId: crmCompany })
    adoptAnnexes(demo, data.reserveId, visitId)
    return crmOk(visitId)
  })
  demo.crm('POST /crm-service/modifyVisit', ({ data }) => {
    // Checked before saving, because save also takes new visits.
    if (!known.find(data.visitId)) return crmFault('该拜访不存在或已删除')
    return fault(data) ?? crmOk(known.save({ ...data, compId: crmCompany }).visitId)
  })

  const visitors: CrmRow[] = []
  demo.crm('POST /base-service/findEmployees', () =>
    crmOk(
      demo.people.map(({ employeeNo, name }) => ({
        employeeId: `crm${employeeNo}`,
        employeeCode: employeeNo,
        employeeName: name,
        empNameAndCode: `${name}(${employeeNo})`,
        compId: crmCompany,
      })),
    ),
  )
  demo.crm('POST /crm-service/addBatchVisitPerson', ({ data }) => {
    // Each entry must name a stored visit. An empty list passes and adds nothing.
    if (!Array.isArray(data) || !data.every(({ visitId }) => known.find(visitId))) return crmFault('拜访不存在')
    // Old and new ids are tested together, so a repeat inside the batch counts too: a, b, a makes
    // a set of 2 from 3 ids and is refused. Nothing has been added by then, so a batch goes in
    // whole or not at all.
    const ids = [...visitors, ...data].map(({ reserveId }) => reserveId)
    if (ids.includes('') || new Set(ids).size < ids.length) return crmFault('出访人员已存在')
    visitors.push(...data)
    return crmOk()
  })
  demo.crm('POST /crm-service/findVisitPersonList', ({ data: { visitId } }) => {
    const travelled = visitors.filter(visitor => visitor.visitId === visitId)
    // All the travellers' names joined by commas, and the same text in each row of the visit.
    const leaderName = travelled.map(({ employeeName }) => employeeName).join()
    return crmOk(travelled.map(visitor => ({ ...visitor, leaderName })))
  })

  const checkIns = collection<CrmRow>([], 'billId')
  demo.crm('POST /crm-service/addBatchCrmCheckIn', ({ data }, user: Person) => {
    const checkIn: CrmRow | undefined = data[0]
    // Takes exactly one check-in, and people can check in for themselves only. The optional access
    // covers an empty list.
    if (data.length !== 1 || checkIn?.empNo !== user.employeeNo) return crmFault('打卡数据有误')
    return crmOk(checkIns.save({ ...checkIn, compId: crmCompany, createDate: now() }).billId)
  })
  demo.crm('POST /crm-service/findCrmCheckInAndVisitList', ({ data }) => {
    // signDate alone asks for a single day, as it fills in for either end that is missing. Both
    // ends belong to the range.
    const { empNo, signDate, startSignDate = signDate, endSignDate = signDate } = data
    const wanted = checkIns.rows.filter(
      row => row.empNo === empNo && row.signDate >= startSignDate && row.signDate <= endSignDate,
    )
    return crmOk(
      wanted.map(checkIn => {
        // Several visits may share one check-in. visitFlag is '0' when none refers to it.
        const visitInfoList = known.rows.filter(({ checkInId }) => checkInId === checkIn.billId).map(shown)
        return { ...checkIn, visitFlag: visitInfoList.length ? '1' : '0', visitInfoList }
      }),
    )
  })
}
