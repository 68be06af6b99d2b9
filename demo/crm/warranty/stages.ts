// The stages in which departments handle an approved sheet.
import { crmFault, crmOk, NOT_YOURS, now, type Call, type Demo } from '../../kit'
import { answerList, holds, type CrmRow } from '../records'
import { departmentName, isWithin } from './staff'
import { pick, progress, requestsOf, type Stage } from './state'

/**
 * "2" is merely planned, so such a stage stays open and can be handled again.
 */
const isDone = ({ verifyId }: Stage) => verifyId === '1' || verifyId === '3'

/**
 * Works on stages made elsewhere: those of a list that was sent in, marked first, and those of an
 * approved sheet. Handling the last open one finishes the sheet.
 */
export default function stages(demo: Demo) {
  const requests = requestsOf(demo)
  const { bills, sheets, stages, note } = requests

  // Groups the fitting stages by request, in the order in which each request first turns up. A
  // request whose sheet went to two departments in two batches is one group with four entries.
  // Without a department in the call nothing fits.
  function find(call: Call, fits: (stage: Stage) => boolean) {
    const { exeDept, stageCondition } = call.data
    const groups = new Map<string, CrmRow>()
    for (const stage of stages.rows) {
      const sheet = sheets.find(stage.repairTransId)
      const bill = bills.find(sheet?.asRepairOrderId)
      if (!sheet || !bill || !fits(stage) || !isWithin(stage.exeDept, exeDept)) continue
      const { description } = sheet
      // The description belongs to the sheet, so it is laid over a copy of the request to be
      // searched along with its fields.
      if (!holds({ ...bill, description }, stageCondition, 'coalmineName', 'bracketType', 'description', 'orderId'))
        continue
      const head = pick(bill, 'warrantyBillId warrantyBillCode asAreaName coalmineName customerName')
      const group = groups.get(bill.warrantyBillId) ?? { ...head, warrantyBillStageList: [] }
      group.warrantyBillStageList.push({
        ...pick(stage, 'asRepairProcessId batchId businessName createDate'),
        bracketType: bill.bracketType,
        description,
      })
      groups.set(bill.warrantyBillId, group)
    }
    return answerList(call, [...groups.values()])
  }
  // With "1" the finished stages are listed, first ones included; otherwise the open ones, without
  // the first, which have their own query below.
  demo.crm('POST /crm-service/findWarrantyBillStageGroup', call =>
    find(call, stage => (call.data.verifyId === '1' ? isDone(stage) : !stage.first && !isDone(stage))),
  )
  demo.crm('POST /crm-service/findWarrantyBillStageFirstNodeGroup', call =>
    find(call, stage => stage.first && !isDone(stage)),
  )

  // The stage's fields come after the sheet's and win where names are the same. An unhandled stage
  // reports "0", and the order number falls back to that of the request.
  demo.crm('POST /crm-service/findWarrantyBillApprovalByTransNo', ({ data: { asRepairProcessId } }) => {
    const stage = stages.find(asRepairProcessId)
    const sheet = sheets.find(stage?.repairTransId)
    if (!stage || !sheet) return crmFault('办理记录不存在')
    const { orderId } = bills.find(sheet.asRepairOrderId)!
    return crmOk([
      {
        ...sheet,
        ...pick(stage, 'asRepairProcessId repairTransId businessCode resultProcess checkFlag'),
        verifyId: stage.verifyId ?? '0',
        batchid: stage.batchId,
        repairOrderNo: stage.repairOrderno ?? orderId,
      },
    ])
  })
  // The value asked for is compared with the batch number, not with the sheet's id. Passed and
  // ended both come out as "1", planned as "2", unhandled as "0".
  demo.crm('POST /crm-service/findCrmAsRepairProcessInfo', ({ data: { asRepairTransId } }) =>
    crmOk(
      stages.rows
        .filter(({ batchId }) => batchId === asRepairTransId)
        .reverse()
        .map(stage => ({
          ...pick(stage, 'asRepairProcessId businessName planEndDate realEndDate resultProcess'),
          asDeptName: departmentName(stage.exeDept),
          employeeName: demo.person(stage.checkEmpId)?.name ?? null,
          empNo: stage.checkEmpId ?? null,
          verifyId: stage.verifyId ? (isDone(stage) ? '1' : '2') : '0',
        })),
    ),
  )

  // The flag ties each route to its kind of stage, so a first stage cannot be handled through the
  // other route or the reverse. All checks come before the first change.
  const handle = (operation: string, first: boolean) =>
    demo.crm(`POST /crm-service/${operation}`, ({ data }, { employeeNo, deptNo, isAdmin }) => {
      const stage = stages.find(data.asRepairProcessId)
      if (!stage || stage.first !== first || isDone(stage)) return crmFault('该环节已办理')
      // Somebody from "10008" may handle a stage of "1000801", but not the other way round.
      if (!isAdmin && !isWithin(stage.exeDept, deptNo)) return crmFault(NOT_YOURS)
      if (!['1', '2', '3'].includes(data.verifyId)) return crmFault('处理结果无效')
      // A field that is absent from the call becomes null here and clears what an earlier plan had
      // stored.
      Object.assign(stage, pick(data, 'resultProcess repairOrderno verifyId checkFlag'))
      // The signed-in user comes by the number, somebody chosen by the CRM's own id.
      stage.checkEmpId = String(data.checkEmpId).replace('crm', '')
      // A planned stage is saved but gets no end date and no note, and leaves the sheet's status
      // alone.
      if (!isDone(stage)) return crmOk()
      stage.realEndDate = now()
      const sheet = sheets.find(stage.repairTransId)!
      note(sheet, employeeNo, `${stage.businessName}：${data.verifyId === '1' ? '通过' : '终止'}`)
      const own = stages.rows.filter(({ repairTransId }) => repairTransId === sheet.id)
      // A first stage can be finished while its sheet is still being approved. The check for "2"
      // keeps such a sheet from being closed before it has been handed over.
      if (sheet.repairTransStatus === '2' && own.every(isDone)) progress(requests, sheet, '9')
      return crmOk()
    })
  handle('modifyCrmAsRepairProcess', false)
  handle('modifyCrmAsRepairProcessFirstNode', true)

  // Both counters give the same figure. A person who is not found has no department, and isWithin
  // then rejects every stage, which gives 0.
  for (const side of ['yw', 'zl'])
    demo.count(`repairDeal-${side}`, employeeNo => {
      const own = demo.person(employeeNo)?.deptNo
      return stages.rows.filter(stage => !stage.first && !isDone(stage) && isWithin(stage.exeDept, own)).length
    })
}
