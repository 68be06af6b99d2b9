// Sheets that engineers write about a request: approved by two people, the second of whom says who handles them.
import { crmFault, crmOk, daysAgo, now, type Demo, type Person } from '../../kit'
import { adoptAnnexes } from '../annexes'
import { answerList, crmCompany, type CrmRow } from '../records'
import { departmentName } from './staff'
import { progress, requestsOf } from './state'

/**
 * Each key is registered as a dictionary of its own. The codes of repair_trans_status are the four
 * that progress writes to a sheet.
 */
const dictionaries: Record<string, Record<string, string>> = {
  repair_problem_type: {
    '01': '结构件',
    '02': '立柱',
    '03': '千斤顶',
    '04': '阀及电控',
    '05': '镀层',
    '06': '管路件',
    '07': '连接件',
    '08': '油漆',
    '09': '其他',
  },
  defect_grade: { '01': '重大缺陷', '02': '一般缺陷', '03': '轻微缺陷' },
  repair_cause: { '01': '设计原因', '02': '制造原因', '03': '材料原因', '04': '使用维护不当' },
  repair_state: { '01': '召回维修', '02': '现场维修', '03': '补制配件' },
  repair_trans_status: { 0: '未提交', 1: '审批中', 2: '办理中', 9: '已完成' },
}

/**
 * Meanings of approveFlag, copied as text into the task and, once decided, into the sheet.
 */
const results: Record<string, string> = { '00': '待审批', '01': '退回', '02': '通过' }

/**
 * A sheet is kept as a draft, submitted, decided on step by step and then handed over as stages.
 * Each move goes through progress, which also sets whether the sheet can be changed and what state
 * its request shows. The samples at the end go through the same functions, so they have to come
 * after the definitions.
 */
export default function sheets(demo: Demo) {
  for (const [name, meanings] of Object.entries(dictionaries)) demo.crmDictionary(name, meanings)
  const requests = requestsOf(demo)
  const { bills, sheets, tasks, note, lists, listsOf, listFor, items, itemsOf, stages } = requests

  // The order is the order of approval: decide takes the entry after the current one, and the
  // hand-over follows the last.
  const steps = [
    { nodeId: '1', taskName: '售后审核', approver: '100143' },
    { nodeId: '2', taskName: '指定办理部门', approver: demo.settings.handlingDeptApproverEmpNo },
  ]

  // Opens a task with flag "00", the mark by which decide and the counter recognise what is still
  // pending.
  function wait(sheet: CrmRow, { nodeId, taskName, approver }: (typeof steps)[number]) {
    sheet.nodeId = nodeId
    tasks.save({ sheetId: sheet.id, nodeId, empId: approver, taskName, approveFlag: '00', approveNote: results['00'] })
  }
  // Begins at the first step each time, so a sheet that was returned goes through the whole
  // approval again.
  function submit(sheet: CrmRow, employeeNo: unknown) {
    progress(requests, sheet, '1')
    note(sheet, employeeNo, '提交审批')
    wait(sheet, steps[0])
  }
  /** Tells whether the task waited for this person. */
  function decide({ orderId, nodeId, approveFlag, remark, parm1, parm2 }: CrmRow, employeeNo: string): boolean {
    const sheet = sheets.find(orderId)
    // Asking for flag "00" passes over tasks of an earlier round that were already decided for the
    // same step.
    const task = tasks.rows.find(row => row.sheetId === orderId && row.nodeId === nodeId && row.approveFlag === '00')
    // Without a pending task the comparison is with undefined and fails too, so nothing has been
    // changed when false is returned.
    if (!sheet || task?.empId !== employeeNo) return false
    // Whatever is not "02" counts as a return.
    const flag = approveFlag === '02' ? '02' : '01'
    Object.assign(task, { approveFlag: flag, approveNote: results[flag], remark, approvalDate: now() })
    Object.assign(sheet, { remark, result: results[flag] })
    note(sheet, employeeNo, `${task.taskName}：${results[flag]}${remark ? `，${remark}` : ''}`)
    // Status "0" makes the sheet changeable again, so that it can be corrected and resubmitted.
    if (flag === '01') progress(requests, sheet, '0')
    else {
      sheet.state = parm1
      // Node "1" is at index 0 and leads to the second step; node "2" is at index 1, finds nothing
      // at index 2 and so leads to the hand-over. The pending task has shown that the node exists.
      const next = steps[steps.findIndex(step => step.nodeId === nodeId) + 1]
      if (next) wait(sheet, next)
      else handOver(sheet, parm2)
    }
    return true
  }
  // Makes one stage for each pair of department and batch: two departments and three batches give
  // six. A sheet without lists gets one stage per department under its own number. The ids have to
  // be a string separated by commas.
  function handOver(sheet: CrmRow, ids: string) {
    const departments = ids.split(',')
    sheet.exeDeptName = departments.map(departmentName).join()
    const batches = listsOf(sheet.id).map(({ batchId }) => batchId)
    for (const exeDept of departments)
      for (const batchId of batches.length ? batches : [sheet.transNo])
        stages.save({
          repairTransId: sheet.id,
          batchId,
          exeDept,
          businessCode: '5010',
          businessName: '质量处理',
          verifyId: null,
          first: false,
          createDate: now(),
          planEndDate: `${daysAgo(-7)} 18:00:00`,
        })
    // Status "2" is what later allows the sheet to be finished once its stages are done.
    progress(requests, sheet, '2')
  }

  // Writing them

  let last = 500
  // The first number is FK26-0501. The samples draw from the same counter, and a number that is
  // asked for is used up even if no sheet follows.
  const nextNumber = () => `FK26-${String(++last).padStart(4, '0')}`
  demo.crm('POST /crm-service/genCrmAsRepairTransNo', () => crmOk(nextNumber()))

  /** A change brings only what it changes. */
  function keep(data: CrmRow, { employeeNo }: Person): CrmRow | undefined {
    // Gives undefined for an unknown sheet id or request, which the caller turns into a fault. A
    // change therefore has to name its request as well.
    const known = sheets.find(data.id)
    if ((data.id && !known) || !bills.find(data.asRepairOrderId)) return
    // The reserve id is no field of the sheet: it serves to move annexes over to the sheet's id,
    // which a new sheet has only after saving.
    const { reserveId, ...fields } = data
    const sheet = sheets.save({ ...fields, compId: crmCompany })
    // The sheet has to be saved before progress runs, since that works out the request's state
    // from the stored sheets.
    if (!known) {
      sheet.createDate = now()
      adoptAnnexes(demo, reserveId, sheet.id)
      progress(requests, sheet, '0')
      note(sheet, employeeNo, '新建反馈单')
    }
    return sheet
  }
  // A new sheet has no id and counts as open. So does an unknown id, which is left for the later
  // lookup to refuse.
  const isClosed = ({ id }: CrmRow) => id && sheets.find(id)?.modifyFlag === '0'
  // Builds a route that saves a sheet; with done it also goes on to submit it.
  const write = (operation: string, done?: (sheet: CrmRow, user: Person) => unknown) =>
    demo.crm(`POST /crm-service/${operation}`, ({ data: { 0: data } }, user) => {
      if (isClosed(data)) return crmFault('反馈单已提交审批')
      const parts = listsOf(data.id).flatMap(({ id }) => itemsOf(id))
      // Checked before saving, so a refused submission leaves the stored sheet as it was. For
      // solutions "01" and "03" a list alone is not enough: it has to hold an item.
      if (done && ['01', '03'].includes(data.solution) && !parts.length) return crmFault('反馈单没有配件清单')
      const sheet = keep(data, user)
      if (!sheet) return crmFault('反馈单不存在')
      // Receives the stored sheet rather than the request body, so the submission works on what
      // was just saved.
      done?.(sheet, user)
      return crmOk(sheet.id)
    })
  write('addBatchCrmAsRepairTrans')
  write('modifyBatchCrmAsRepairTrans')
  write('startCrmAsRepairTransApproval', (sheet, { employeeNo }) => submit(sheet, employeeNo))
  demo.crm('POST /crm-service/delLogicBatchCrmAsRepairTrans', ({ data: { 0: data } }) => {
    if (isClosed(data)) return crmFault('反馈单已提交审批')
    return sheets.remove(data.id) ? crmOk() : crmFault('反馈单不存在')
  })
  demo.crm('POST /crm-service/findProjectFollow', call =>
    answerList(
      call,
      requests.notes.rows.filter(row => row.sheetId === call.data.crmProjectId),
    ),
  )

  // Approving them

  demo.crm('POST /crm-service/findCrmAsRepairTransApprovalList', call => {
    const { approvalEmpId, taskStatus } = call.data
    // Both sides are booleans: status "0" gives the pending tasks, another status those already
    // decided.
    const own = tasks.rows.filter(
      row => row.empId === approvalEmpId && (row.approveFlag === '00') === (taskStatus === '0'),
    )
    // After a return one person can have several tasks for the same sheet; the set leaves one row
    // for each sheet.
    const ids = [...new Set(own.map(({ sheetId }) => sheetId))]
    return answerList(
      call,
      ids.flatMap(id => {
        const sheet = sheets.find(id)
        if (!sheet) return []
        const { coalmineName, bracketType } = bills.find(sheet.asRepairOrderId)!
        return { ...sheet, coalmineName, bracketType, result: own.find(({ sheetId }) => sheetId === id)!.approveNote }
      }),
    )
  })
  demo.crm('POST /crm-service/findCrmAsRepairTransAppInfo', ({ data }) => {
    const sheet = sheets.find(data.id)
    return sheet
      ? crmOk({ ...bills.find(sheet.asRepairOrderId), repairTransAppResponseList: [sheet] })
      : crmFault('反馈单不存在')
  })
  demo.crm('POST /activiti-service/task/allTask', ({ data: { orderId } }) =>
    crmOk(tasks.rows.filter(({ sheetId }) => sheetId === orderId).reverse()),
  )
  // An unknown number becomes an empty name, so the names stay in the same places as the numbers.
  demo.crm('POST /base-service/findEmployeeNameStr', ({ data: { employeeIds } }) =>
    crmOk(
      String(employeeIds)
        .split(',')
        .map(employeeNo => demo.person(employeeNo)?.name ?? '')
        .join(),
    ),
  )
  // An unknown sheet, another person's task and a decided one all end in the same fault.
  demo.crm('POST /crm-service/approvalCrmAsRepairTrans', ({ data: { 0: data } }, { employeeNo }) =>
    decide(data, employeeNo) ? crmOk() : crmFault('该反馈单已审批'),
  )
  demo.count(
    'repairAudit',
    employeeNo => tasks.rows.filter(row => row.empId === employeeNo && row.approveFlag === '00').length,
  )

  // What was written before

  const words = [
    { problemType: '02', problemLevel: 'B', solution: '01', description: '立柱下腔渗液，三架支架支撑力下降' },
    { problemType: '04', problemLevel: 'C', solution: '02', description: '操纵阀内漏，现场更换阀芯后正常' },
    { problemType: '03', problemLevel: 'A', solution: '03', description: '推移千斤顶活塞杆弯曲，需补制五件' },
  ]
  // Filtering makes a new array, so reversing it leaves the order of the stored requests alone.
  const old = bills.rows.filter(({ state, asEmpId }) => asEmpId === '100141' && Number(state) > 3).reverse()
  for (const [at, bill] of old.entries()) {
    // Read before anything else because progress overwrites the request's state below. This value
    // is the target: each sample is carried just far enough for its request to end in it again.
    const { state } = bill
    // Of the requests in "04" those with an index divisible by three get a sheet, of those in "05"
    // the even ones; "06" and "07" all get one.
    if (state === '04' ? at % 3 : state === '05' && at % 2) continue
    const { problemLevel, ...said } = words[at % 3]
    // The grade follows from the level: "B" is at index 1 of "ABC" and becomes "02".
    const sheet = sheets.save({
      compId: crmCompany,
      transNo: nextNumber(),
      asRepairOrderId: bill.warrantyBillId,
      isSceneOfSolve: said.solution === '02' ? '1' : '2',
      problemLevel,
      defectGrade: `0${'ABC'.indexOf(problemLevel) + 1}`,
      bracketQty: String(1 + (at % 4)),
      partQty: String(2 + (at % 5)),
      researchSituation: '已到井下查看，拍照留存',
      analysisOfCauses: '02',
      proposal: null,
      solutionRemark: null,
      businessImpact: null,
      createEmpid: '100141',
      createEmpname: '苏工程',
      createDate: bill.createDate,
      ...said,
    })
    note(sheet, '100141', '新建反馈单', bill.createDate)
    // Lists are made before submitting, so that the hand-over finds their batches.
    if (said.solution !== '02') {
      const list = lists.save({ ...listFor(sheet), state: state === '05' ? '1' : '0' })
      items.save({ listId: list.id, materielName: '立柱', materielGraphNo: 'ZY80.12.01', materielQty: '3' })
    }
    progress(requests, sheet, '0')
    if (state === '04') continue
    submit(sheet, '100141')
    const pass = { orderId: sheet.id, approveFlag: '02', remark: '同意', parm1: said.solution, parm2: '10007' }
    const [first, second] = steps
    // Requests in "06" differ by index: the odd ones have passed the first step and wait for the
    // second approver, the even ones still wait for the first.
    if (state !== '06' || at % 2) decide({ ...pass, nodeId: first.nodeId }, first.approver)
    if (state === '06') continue
    decide({ ...pass, nodeId: second.nodeId }, second.approver)
    if (state === '07') continue
    // Finishes the stages directly, without the notes that handling them would write.
    for (const stage of stages.rows.filter(({ repairTransId }) => repairTransId === sheet.id))
      Object.assign(stage, { verifyId: '1', checkEmpId: '100131', resultProcess: '已按清单处理', realEndDate: now() })
    progress(requests, sheet, '9')
  }
}
