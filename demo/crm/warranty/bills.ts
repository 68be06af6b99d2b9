// The mines' repair requests: audited, given to an engineer, completed at the mine.
import { crmFault, crmOk, mayDecide, NOT_YOURS, now, type Demo, type Person } from '../../kit'
import { png } from '../../png'
import { annexesOf } from '../annexes'
import { minesOf } from '../mines'
import { answerList, holds, type CrmRow } from '../records'
import { areasWithin, departmentName, isWithin } from './staff'
import { pick, requestsOf } from './state'

const dictionaries: Record<string, Record<string, string>> = {
  WarrantyType: {
    '01': '已上报',
    '02': '已响应',
    '03': '处理中',
    '04': '已到场',
    '05': '已解决',
    '06': '反馈审批中',
    '07': '反馈办理中',
    '08': '待客户确认',
    '09': '已拒绝',
  },
  run_phase: { 1: '安装调试', 2: '试采', 3: '正常生产', 4: '质保期满' },
}

/**
 * A grey disc of radius 70 in the middle of a background that darkens downwards: red goes from 208
 * in the top row to about 148 in the bottom one. It is drawn once, and all the annexes share the
 * bytes.
 */
const photo = png(320, 240, (x, y) =>
  Math.hypot(x - 160, y - 120) < 70 ? [92, 104, 118] : [208 - y / 4, 212 - y / 4, 218],
)

/**
 * stateJoin is a comma list such as '02,03'; a missing or empty one lets every state through.
 */
const isOneOf = (state: string, stateJoin?: string) => !stateJoin || stateJoin.split(',').includes(state)

export default function bills(demo: Demo) {
  for (const [name, meanings] of Object.entries(dictionaries)) demo.crmDictionary(name, meanings)
  const requests = requestsOf(demo)
  const { bills, sheetsOf } = requests
  const { faces, devices } = minesOf(demo)

  // Most mines send a photo along.
  for (const [at, { warrantyBillId, createEmpName }] of bills.rows.entries())
    if (at % 4)
      annexesOf(demo).rows.push({
        filePath: `${warrantyBillId}/现场照片.png`,
        owner: warrantyBillId,
        type: '10',
        fileName: '现场照片.png',
        empUpdate: createEmpName,
        mime: 'image/png',
        bytes: photo,
      })

  // One rule for seeing bills in state '01', for deciding on them and for counting them. If these
  // differed, the count could promise bills that the list hides.
  const audits = (person?: Person) => mayDecide(person, 'minesOrder', '10008')
  // A bill without a responseCompany is judged by its crmAsDeptId, and an administrator passes the
  // company test. For feedBackFlag, '02' wants bills with at least one sheet, and any other value
  // wants those with none.
  demo.crm('POST /crm-service/findCrmAsWarrantyBillResponseList', (call, user) => {
    const { asEmpId, responseCompany, stateJoin, feedBackFlag } = call.data
    return answerList(
      call,
      bills.rows.filter(
        row =>
          (!asEmpId || row.asEmpId === asEmpId) &&
          (!responseCompany || user.isAdmin || isWithin(row.responseCompany ?? row.crmAsDeptId, responseCompany)) &&
          isOneOf(row.state, stateJoin) &&
          (row.state !== '01' || audits(user)) &&
          (!feedBackFlag || (feedBackFlag === '02') === sheetsOf(row.warrantyBillId).length > 0),
      ),
    )
  })
  // An area stands for all that areasWithin gives for it, so a request for a larger area finds the
  // bills of its parts.
  demo.crm('POST /crm-service/findCrmAsWarrantyBillByArea', call => {
    const { asEmpId, areaId, stateJoin } = call.data
    return answerList(
      call,
      bills.rows.filter(
        row =>
          (!asEmpId || row.asEmpId === asEmpId) &&
          (!areaId || areasWithin(areaId).includes(row.areaId)) &&
          isOneOf(row.state, stateJoin),
      ),
    )
  })
  // The end date is compared with the first ten characters of createDate; otherwise a bill made at
  // 09:00 on the last day would sort after the bare date and drop out.
  demo.crm('POST /crm-service/findCrmAsWarrantyBillWithTransList', call => {
    const { areaId, stateJoin, startDate, endDate, auditCondition, problemLevel } = call.data
    // A bill with three sheets becomes three rows, and one without sheets remains a single row.
    // The sheet's fields are spread last, so its description replaces the bill's. A row without a
    // sheet has no problemLevel and drops out when one is asked for.
    const rows = bills.rows.flatMap(bill => {
      const row = {
        ...pick(bill, 'warrantyBillId warrantyBillCode state areaId coalmineName bracketType createDate'),
        areaName: bill.asAreaName,
        description: bill.problemDesc,
      }
      const fields = 'transNo problemLevel description repairTransStatus'
      const found = sheetsOf(bill.warrantyBillId).map(sheet => ({ ...row, ...pick(sheet, fields) }))
      return found.length ? found : [row]
    }) as CrmRow[]
    return answerList(
      call,
      rows.filter(
        row =>
          (!areaId || areasWithin(areaId).includes(row.areaId)) &&
          isOneOf(row.state, stateJoin) &&
          (!problemLevel || row.problemLevel === problemLevel) &&
          (!startDate || row.createDate >= startDate) &&
          (!endDate || row.createDate.slice(0, 10) <= endDate) &&
          holds(row, auditCondition, 'coalmineName', 'bracketType', 'description'),
      ),
    )
  })

  demo.crm('POST /crm-service/findCrmAsWarrantyBillAndTrans', ({ data: { warrantyBillId } }) => {
    const bill = bills.find(warrantyBillId)
    const repairTransAppResponseList = sheetsOf(warrantyBillId).map(sheet => ({ ...sheet, fileList: [] }))
    return bill ? crmOk({ ...bill, repairTransAppResponseList }) : crmFault('报修单不存在')
  })
  demo.crm('POST /crm-service/findCrmAsWarrantyBillMain', ({ data }) => {
    const bill = bills.find(data.warrantyBillId)
    if (!bill) return crmFault('报修单不存在')
    const { asAreaName, createEmpName, createDate } = bill
    // The same values under the names that this request uses; the stored bill stays unchanged.
    const own = { areaName: asAreaName, warrantyCreateEmpid: createEmpName, warrantyCreateDate: createDate }
    return crmOk({ ...bill, ...own })
  })

  // The form knows a face by its number, the device's record by its name.
  demo.crm('POST /crm-service/findCrmAsWarrantyBillServiceDoc', ({ data: { warrantyBillId, workfieldCode } }) => {
    // The bill's cdeptCode is the mine's id. Both lookups are tied to it, so an equal face number
    // or name at another mine doesn't match.
    const coalmineId = bills.find(warrantyBillId)?.cdeptCode
    const face = faces.rows.find(row => row.coalmineId === coalmineId && row.workfieldCode === workfieldCode)
    const device = devices.rows.find(row => row.coalmineId === coalmineId && row.workfieldName === face?.workfieldName)
    return device
      ? crmOk(pick(device, 'levelFaDate putintoDate lastPutintoDate expireDate'))
      : crmFault('该工作面没有设备档案')
  })
  demo.crm('POST /crm-service/updateCrmAsWarrantyBillAndTrans', ({ data }) => {
    const bill = bills.find(data.warrantyBillId)
    if (!bill) return crmFault('报修单不存在')
    // The face's name is derived from the number sent and replaces any name in the data; an
    // unknown number gives null. The list of sheet changes is blanked, so it isn't kept on the
    // bill.
    const workfieldName = faces.find(data.workfieldCode)?.workfieldName ?? null
    return crmOk(void Object.assign(bill, data, { workfieldName, repairTransAppModifyList: undefined }))
  })

  demo.crm('POST /crm-service/updateCrmAsWarrantyBill', ({ data }, user) => {
    const bill = bills.find(data.warrantyBillId)
    if (!bill) return crmFault('报修单不存在')
    if (!audits(user)) return crmFault(NOT_YOURS)
    // Exactly one side may be '01'. A bill in '01' can move to another state, which is the audit,
    // and a later one can go back to '01'. Two equal sides mean that the step was already taken.
    if ((data.state === '01') === (bill.state === '01'))
      return crmFault(data.state === '01' ? '该报修单已退回' : '该报修单已审核')
    // Has to come before the names are looked up below, since these read the company and engineer
    // just assigned. A bill sent back ends at the next line, without new audit fields.
    Object.assign(bill, data)
    if (data.state === '01') return crmOk()
    return crmOk(
      void Object.assign(bill, {
        responseCompanyName: departmentName(bill.responseCompany),
        auditEmpName: user.name,
        asEmpName: demo.person(bill.asEmpId)?.name ?? null,
        responseDate: now(),
      }),
    )
  })

  // Bills in '01' have no engineer to count for, so an auditor gets the number of all of them and
  // everybody else 0. For another state, employees get the number of bills assigned to them.
  const waiting = (menuId: string, state: string) =>
    demo.count(menuId, employeeNo => {
      const own = bills.rows.filter(row => row.state === state)
      if (state !== '01') return own.filter(row => row.asEmpId === employeeNo).length
      return audits(demo.person(employeeNo)) ? own.length : 0
    })
  waiting('warrantyAudit', '01')
  waiting('warranty-xylb', '02')
}
