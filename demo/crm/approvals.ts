// What the CRM's processes hand to the managers: supplements to product plans, plans of spare parts, parts made anew.
import { collection, crmFault, crmOk, daysAgo, momentAgo, now, type Demo } from '../kit'
import { contracts } from '../trade'
import { answerList, crmCompany, holds, type CrmRow } from './records'

const approvers = ['125108', '100144']
const developers = ['韩铣工', '陈车工']
const models = ['ZY8000/25/50D', 'ZY9000/25/50D', 'ZF8000/18/35']

/** Waiting, passed, refused. */
const words: Record<string, string> = { 1: '审批中', 2: '审批通过', 3: '审批不通过' }

/**
 * One kind of approval: its two operations, the entry under which waiting tasks are counted, and
 * the fields that its tasks have beyond the common ones.
 */
interface Process {
  find: string
  approve: string
  entry: string
  /** What a decision calls the task. */
  named: string
  /**
   * Called twice for a task: when it is made, and again after the decision with the new status, so
   * that the shown words change with it.
   */
  fields(at: number, status: string): CrmRow
}

const processes: Process[] = [
  {
    find: 'findCrmUserCorrespondenceApproval',
    approve: 'approvalCrmUserCorrespondence',
    entry: 'userCorrespondenceApproval',
    named: 'id',
    // This kind sends the bare code as its status; the other two send the words for it.
    fields: (at, status) => ({
      status,
      itemModel: models[at % 3],
      deliveryDate: daysAgo(at * 3 - 60),
      mainNote: ['增加端头支架2架，立柱缸径改为320', '推移千斤顶行程由800改为960，随架配件相应调整', '取消喷雾架'][
        at % 3
      ],
      handleNote: at % 2 ? null : '设计已确认，待排产',
    }),
  },
  {
    find: 'findCrmRandomSparePartApproval',
    approve: 'approvalCrmRandomSparePart',
    entry: 'randomSparePartApproval',
    named: 'id',
    fields: (at, status) => ({
      taskName: `随机备件计划${models[at % 3]}`,
      itemModel: at % 2 ? null : '备件明细.xlsx',
      brackerType: models[at % 3],
      brackerNum: 120 + at * 4,
      manageEmpName: developers[at % 2],
      auditStatus: words[status],
    }),
  },
  {
    find: 'findCrmAsSupplementApprovalList',
    approve: 'approvalCrmAsSupplement',
    entry: 'supplementApproval',
    named: 'orderId',
    // Negative numbers of days lie ahead: task 0 arrives in 15 days, task 8 arrived yesterday.
    fields: (at, status) => ({
      taskName: `补制件申请单${models[at % 3]}`,
      status: words[status],
      itemModel: models[at % 3],
      arriveMineDate: daysAgo(at * 2 - 15),
      applyNote: ['运输途中护帮板变形', '井下安装时销轴丢失'][at % 2],
      supplementNote: ['护帮板2件，铰接销轴4件', '铰接销轴12件'][at % 2],
      departmentFlag: ['SC', 'JS'][at % 2],
    }),
  },
]

export default function approvals(demo: Demo) {
  demo.crmDictionary('supplement_status', words)

  // Every kind gets a collection and handlers of its own. Its ids start 100 higher than those of
  // the kind before, and 20 tasks counting down cannot run into them.
  for (const [nth, { find, approve, entry, named, fields }] of processes.entries()) {
    const tasks = collection<CrmRow>(
      Array.from({ length: 20 }, (_, at) => {
        const { contractNo, constructionNos, customer } = contracts[at % contracts.length]
        // Tasks 0 to 7 wait, 8, 12 and 16 are refused, and the other nine are passed. As the
        // approvers alternate, each starts with four waiting tasks per kind.
        const state = at < 8 ? '1' : at % 4 ? '2' : '3'
        return {
          id: String(6000 + nth * 100 - at),
          nodeId: `N${nth + 1}${String(at + 1).padStart(2, '0')}`,
          approver: approvers[at % 2],
          compId: crmCompany,
          state,
          orderId: constructionNos[0],
          contractId: contractNo,
          customerName: customer.name,
          applyEmpName: ['魏销售', '俞销售', '苏工程'][at % 3],
          createDate: momentAgo(at, `${String(9 + (at % 8)).padStart(2, '0')}:20:00`),
          ...fields(at, state),
        }
      }),
      'id',
      'state',
    )
    const waitingFor = (employeeNo: string) =>
      tasks.rows.filter(row => row.approver === employeeNo && row.state === '1')

    demo.crm(`POST /crm-service/${find}`, call => {
      const { approvalEmpId, taskStatus, queryCriteria } = call.data
      // `taskStatus` 0 asks for waiting tasks, any other value for decided ones. `state` holds the
      // code in all kinds, whereas `status` may hold words.
      const wanted = tasks.rows.filter(
        row =>
          row.approver === approvalEmpId &&
          (row.state === '1') === (String(taskStatus) === '0') &&
          holds(row, queryCriteria, 'customerName'),
      )
      return answerList(call, wanted)
    })
    // The decision comes as the first element of a list.
    demo.crm(`POST /crm-service/${approve}`, ({ data: { 0: action } }, { employeeNo }) => {
      const { orderId, nodeId, approveFlag } = action
      // Orders repeat once the contracts are used up, so the node, which is unique, has to match
      // too.
      const task = tasks.rows.find(row => row.nodeId === nodeId && row[named] === orderId)
      if (task?.approver !== employeeNo) return crmFault('该任务不在您的待办中')
      const status = approveFlag === '02' ? '2' : '3'
      // The row's index is the `at` it was made with, because nothing adds, removes or reorders
      // tasks. Changing that would give a decided task another one's data.
      const changed = { ...fields(tasks.rows.indexOf(task), status), auditDate: now() }
      // `move` works only from state 1, so a second decision changes nothing and is refused.
      return tasks.move(task.id, ['1'], status, changed) ? crmOk() : crmFault('该任务已审批')
    })
    demo.count(entry, employeeNo => waitingFor(employeeNo).length)
  }
}
