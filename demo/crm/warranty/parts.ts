// The parts that a sheet sends back or has made anew: a list per batch.
import { crmFault, crmOk, now, type Demo } from '../../kit'
import { answerList, holds, type CrmRow } from '../records'
import { pick, requestsOf } from './state'

/** What the supports of a construction number are made of. */
const drawings = [
  { graphNo: 'ZY80.12.01', note: '立柱' },
  { graphNo: 'ZY80.12.07', note: '立柱导向套' },
  { graphNo: 'ZY80.21.03', note: '推移千斤顶' },
  { graphNo: 'ZY80.33.02', note: '操纵阀' },
  { graphNo: 'ZY80.05.11', note: '侧护板' },
]

export default function parts(demo: Demo) {
  demo.crmDictionary('ret_factory_type', { 81: '召回返厂', 82: '客户自返', 83: '补制发货' })
  // Other handlers of the same demo read this state too: the lists and items saved here decide
  // whether a sheet may be submitted and which batches are handed over.
  const { bills, sheets, lists, items, listsOf, listFor, itemsOf, stages } = requestsOf(demo)
  // Answers a copy, so the stored list does not take on its items as a field.
  const withItems = (list: CrmRow) => ({ ...list, repairItemResponseDtos: itemsOf(list.id) })

  demo.crm('POST /crm-service/findCrmAsRepairAndItem', ({ data: { asRepairTransId } }) =>
    crmOk(listsOf(asRepairTransId).map(withItems)),
  )
  demo.crm('POST /crm-service/findErpItemBom', ({ data: { orderId } }) => crmOk(orderId ? drawings : []))

  demo.crm('POST /crm-service/generateCrmAsRepair', ({ data: { asRepairTransId } }) => {
    const sheet = sheets.find(asRepairTransId)
    if (!sheet) return crmFault('反馈单不存在')
    // Refuses as soon as the sheet has any list, even one added under a batch number.
    if (listsOf(sheet.id).length) return crmFault('清单已生成')
    return crmOk(lists.save(listFor(sheet)).id)
  })
  demo.crm('POST /crm-service/addCrmAsRepair', ({ data: { 0: data } }) => {
    const { asRepairTransId, batchId } = data
    const sheet = sheets.find(asRepairTransId)
    if (!sheet) return crmFault('反馈单不存在')
    // A batch number has to be unique within its sheet, because the hand-over makes stages per
    // batch and they are told apart by it.
    if (listsOf(sheet.id).some(list => list.batchId === batchId)) return crmFault('批次号已存在')
    // The batch number comes after the spread, so it replaces the sheet's own number that listFor
    // fills in.
    return crmOk(lists.save({ ...listFor(sheet), batchId }).id)
  })
  demo.crm('POST /crm-service/modifyCrmAsRepair', ({ data: { 0: data } }) => {
    const { id, crmAsRepairItemAdds = [], ...changes } = data
    const list = lists.find(id)
    if (!list) return crmFault('清单不存在')
    for (const item of crmAsRepairItemAdds as CrmRow[]) items.save({ ...item, listId: id })
    // Has to be worked out before the changes are assigned: afterwards the old state is gone.
    // Going from "0" to "1" opens a stage; sending "1" again finds "1" already there and opens no
    // second one.
    const isSent = list.state === '0' && changes.state === '1'
    Object.assign(list, changes)
    if (!isSent) return crmOk()
    // What comes back is first looked at by the after-sales company.
    stages.save({
      repairTransId: list.asRepairTransId,
      batchId: list.batchId,
      exeDept: demo.settings.afterSalesDeptNo,
      businessCode: '5020',
      businessName: '返厂索赔',
      verifyId: null,
      first: true,
      createDate: now(),
      planEndDate: null,
    })
    // Sets the date and still answers without data, as the unsent case does.
    return crmOk(void (list.submitDate = now()))
  })
  demo.crm('POST /crm-service/deleteCrmAsRepairItem', ({ data: { id } }) =>
    items.remove(id) ? crmOk() : crmFault('配件不存在'),
  )

  demo.crm('POST /crm-service/findCrmAsRepair', call => {
    const { repairSolution, fuzzyQuery } = call.data
    // An empty array drops the list from the result, so a list shows up if its sheet and request
    // exist and its solution is exactly the one asked for.
    const rows = lists.rows.flatMap(list => {
      const sheet = sheets.find(list.asRepairTransId)
      const bill = bills.find(sheet?.asRepairOrderId)
      if (!sheet || !bill || list.repairSolution !== repairSolution) return []
      return {
        ...list,
        ...pick(bill, 'warrantyBillCode problemDesc'),
        solution: sheet.solution,
        warrantyBillCreateDate: bill.createDate,
        customerName: bill.coalmineName,
        asDeptName: bill.responseCompanyName,
        repairOrderno: bill.orderId,
        submitDate: list.submitDate ?? null,
      } as CrmRow
    })
    return answerList(
      call,
      rows.filter(row => holds(row, fuzzyQuery, 'warrantyBillCode', 'customerName')),
    )
  })
}
