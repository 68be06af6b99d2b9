// Shipping plans and their products. One that was submitted leaves its approver a message.
import { collection, crmFault, crmOk, daysAgo, now, type Demo } from '../kit'
import { contracts } from '../trade'
import { answerList, answerWrites, crmCompany, holds, recordsOf, type CrmRow } from './records'

const approver = '125108'
const products = [
  ['液压支架', 'ZY8000/25/50D', '40', '铁路'],
  ['端头支架', 'ZT8000/25/50D', '6', '汽运'],
  ['', '随架工具', '2', '汽运'],
]

export default function shipping(demo: Demo) {
  const { customers } = recordsOf(demo)
  // At least two people with this job are needed, since the plans below take turns between the
  // first two.
  const salespeople = demo.people.filter(({ job }) => job === '销售员')

  const plans = collection(
    Array.from({ length: 16 }, (_, at): CrmRow => {
      // The status changes after every two plans while the creator alternates, so both salespeople
      // get plans in all of '0' to '3': plans 0 and 1 have '0', plans 6 and 7 have '3', and plan 8
      // starts again.
      const { customer, constructionNos } = contracts[at % contracts.length]
      const { employeeNo, name, deptNo } = salespeople[at % 2]
      return {
        shippingZid: String(3100 - at),
        compId: crmCompany,
        customerId: customers.rows.find(({ customerCode }) => customerCode === customer.code)!.customerId,
        bracketNo: constructionNos[0],
        receivingUnit: at % 5 ? `${customer.mines[0]}机电科` : null,
        arrsta: ['云岭西站', '北川站', null][at % 3],
        contacts: ['田机电 13903571200', '江机修'][at % 2],
        shippingReq: at % 2 ? null : '先发中部支架，后发端头支架。\n雨天须加盖篷布。',
        createEmpId: employeeNo,
        createEmpName: name,
        crmDeptId: deptNo,
        salesEmpId: employeeNo,
        createDate: daysAgo(at * 2),
        status: String(Math.floor(at / 2) % 4),
        deleteFlag: '0',
      }
    }),
    'shippingZid',
    'status',
  )
  // Plans 0, 1 and 2 get one, two and three products, and every fifth plan, beginning with index
  // 4, gets none. A line's id is the plan's with a digit added, such as 31001 for the first line
  // of 3100.
  const lines = collection(
    plans.rows.flatMap(({ shippingZid, createEmpName, createEmpId, createDate }, at) =>
      products
        .slice(0, at % 5 === 4 ? 0 : 1 + (at % 3))
        .map(([matName, matSpe, shippingQty, shiptype], nth): CrmRow => ({
          shippingFid: `${shippingZid}${nth + 1}`,
          shippingZid,
          matName: matName || null,
          matSpe,
          shippingQty,
          shiptype,
          compId: crmCompany,
          createName: createEmpName,
          createNameId: createEmpId,
          createDate,
          updateName: createEmpName,
          updateNameId: createEmpId,
          updateDate: createDate,
        })),
    ),
    'shippingFid',
  )
  // A plan stores just the customer's id, so the name is looked up at each answer. The result is a
  // copy, and the stored plan doesn't gain these fields.
  const shown = (plan: CrmRow) => ({
    ...plan,
    cusName: customers.find(plan.customerId)?.customerName,
    createName: plan.createEmpName,
  })

  // An id alone selects one plan and the other conditions are ignored. Without it, employee and
  // status must both match; the search text may be missing.
  demo.crm('POST /crm-service/findShippingZList', call => {
    const { shippingZid, employeeId, status, queryCriteria } = call.data
    const wanted = plans.rows
      .map(shown)
      .filter((plan: CrmRow) =>
        shippingZid
          ? plan.shippingZid === shippingZid
          : plan.createEmpId === employeeId && plan.status === status && holds(plan, queryCriteria, 'cusName'),
      )
    return answerList(call, wanted)
  })
  demo.crm('POST /crm-service/findShippingFList', ({ data: { shippingZid } }) =>
    crmOk(lines.rows.filter(line => line.shippingZid === shippingZid)),
  )
  // Registers adding or changing a plan, which comes as a single object and not as a list. The '0'
  // of a new plan stands before the sent data, so a status that is sent along wins.
  const write = (operation: string, isNew: boolean) =>
    demo.crm(`POST /crm-service/${operation}`, ({ data }) => {
      const plan = plans.find(data.shippingZid)
      if (Array.isArray(data) || !customers.find(data.customerId)) return crmFault('发运计划没有客户')
      // Passes in two cases: adding with an id that isn't there yet, and changing a plan that is.
      if (isNew !== !plan) return crmFault('发运计划不存在')
      // A plan can be changed before it is submitted ('0') or after a refusal ('3'). While it
      // waits ('1') or once it is approved ('2'), it stays as it is.
      if (plan && !['0', '3'].includes(plan.status)) return crmFault('发运计划已提审，不能修改')
      // The customer has its own name.
      return crmOk(plans.save({ ...(isNew && { status: '0' }), ...data, customerName: undefined }).shippingZid)
    })
  write('addShippings', true)
  write('modifyShippings', false)
  answerWrites(demo, lines, { remove: 'delShippingFs' })

  // The approval

  const messages = collection(
    plans.rows
      .filter(({ status }) => status !== '0')
      .map((plan): CrmRow => {
        // Plans with '0' are already filtered out, so this means '2' or '3': the message is then
        // closed and carries the decision. Those with '1' stay open, with null in the fields of
        // the answer.
        const handled = plan.status !== '1'
        return {
          messageId: `M${plan.shippingZid}`,
          orderId: plan.shippingZid,
          nodeId: `FY${plan.shippingZid}`,
          receiveEmpId: approver,
          orderType: 'fyjh01',
          orderName: '产品发运计划',
          orderCode: `FYJH26${plan.shippingZid}`,
          messageType: '01',
          messageFlag: handled ? '1' : '0',
          createDate: `${plan.createDate} 16:05:00`,
          createEmpName: plan.createEmpName,
          empName: handled ? '任经理' : null,
          followMessage: handled ? (plan.status === '2' ? '批准' : '不批准') : null,
          followDate: handled ? `${plan.createDate} 17:30:00` : null,
          handleDate: handled ? `${plan.createDate} 17:30:00` : null,
        }
      }),
    'messageId',
    'messageFlag',
  )
  // The search is for the customer's name, which the message lacks, so it goes through the
  // message's plan. That plan must exist for every message.
  demo.crm('POST /message-service/findMessageList', call => {
    const { receiveEmpId, messageFlag, orderType, queryCriteria } = call.data
    const wanted = messages.rows.filter(
      message =>
        message.receiveEmpId === receiveEmpId &&
        message.messageFlag === messageFlag &&
        message.orderType === orderType &&
        holds(shown(plans.find(message.orderId)!), queryCriteria, 'cusName'),
    )
    return answerList(call, wanted)
  })
  // Uses the same receiver and flag as the list of open messages, so the count agrees with it.
  demo.count(
    'prodShippingApprove',
    employeeNo => messages.rows.filter(row => row.receiveEmpId === employeeNo && row.messageFlag === '0').length,
  )

  /** An answer to a message; one that was taken back waits again. */
  function answer({ messageId, orderId, nodeId, remark }: CrmRow, employeeNo: string, flag: string, status: string) {
    const message = messages.find(messageId)
    // Plan, node and receiver must all fit the message, so nobody can answer one that was sent to
    // somebody else.
    if (message?.orderId !== orderId || message!.nodeId !== nodeId || message!.receiveEmpId !== employeeNo)
      return crmFault('该消息不存在')
    const said = { empName: demo.person(employeeNo)!.name, followMessage: remark, followDate: now() }
    const handled = flag === '1'
    // The move demands the opposite flag: approving goes from '0' to '1', so a second approval is
    // refused. It stands before the change of the plan, which therefore keeps its status when the
    // move fails.
    if (!messages.move(messageId, [handled ? '0' : '1'], flag, { ...said, handleDate: handled ? now() : null }))
      return crmFault(handled ? '该计划已审批' : '该计划尚未审批')
    // Writes into the stored plan itself, so the plan's list and its message agree from here on.
    plans.find(orderId)!.status = status
    return crmOk()
  }
  // The request is a list, of which the first entry counts. '02' approves and gives the plan
  // status '2'; any other flag refuses it with '3'.
  demo.crm('POST /crm-service/approvalShippings', ({ data: { 0: action } }, { employeeNo }) =>
    answer(action, employeeNo, '1', action.approveFlag === '02' ? '2' : '3'),
  )
  // Here the data is the action itself and not a list. The message opens again and the plan
  // returns to '1', so it still can't be edited.
  demo.crm('POST /crm-service/backShippings', ({ data }, { employeeNo }) => answer(data, employeeNo, '0', '1'))
}
