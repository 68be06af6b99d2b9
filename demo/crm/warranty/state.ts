// The mines' repair requests and what became of them: the sheets that engineers write about them, the lists of parts that go
// back or are made anew, and the stages in which departments handle a sheet.
import { collection, momentAgo, now, ofServer, type Collection, type Demo } from '../../kit'
import { minesOf } from '../mines'
import { crmCompany, type CrmRow } from '../records'
import { departmentName, engineers } from './staff'

/** The newest first: how many there are, how far they have come, and with which engineer. */
const piles: [count: number, state: string, engineer?: string][] = [
  [5, '01'],
  [3, '02', '100141'],
  [2, '02', '100142'],
  [6, '04', '100141'],
  [2, '04', '105108'],
  [2, '06', '100141'],
  [2, '07', '100141'],
  [1, '09'],
  [1, '03', '100141'],
  [3, '05', '105117'],
  [31, '05', '100141'],
  [9, '05', '100142'],
]

const problems = [
  '立柱下腔渗液，支撑力下降',
  '推移千斤顶动作缓慢，移架跟不上采煤机',
  '护帮板铰接销轴脱落，护帮板无法收回',
  '操纵阀内漏，支架自动降架',
  '侧护板变形，相邻支架间隙过大',
]
const askers = ['田机电', '石综采', '丁调度', '贾队长']

function makeBills(demo: Demo) {
  const { mines, faces, devices } = minesOf(demo)
  const all = piles.flatMap(([count, ...pile]) => Array.from({ length: count }, () => pile))
  return all.map(([state, engineer], at): CrmRow => {
    const near = mines.rows.filter(({ asAreaId }) => !engineer || asAreaId === engineers[engineer])
    const mine = near[at % near.length]
    const created = momentAgo(at * 2, `0${7 + (at % 3)}:${10 + (at % 5) * 9}:00`)
    const bill: CrmRow = {
      warrantyBillId: String(7800 - at),
      warrantyBillCode: `BX26-${String(800 - at).padStart(4, '0')}`,
      compId: crmCompany,
      state,
      areaId: mine.asAreaId,
      asAreaName: mine.asAreaName,
      customerId: mine.customerId,
      customerName: mine.customerName,
      cdeptCode: mine.coalmineId,
      coalmineName: mine.coalmineName,
      bracketType: ['ZY8000/25/50D', 'ZY9000/25/50D', 'ZF8000/18/35'][at % 3],
      problemDesc: problems[at % problems.length],
      createEmpName: askers[at % askers.length],
      job: ['机电科长', '综采队长', null][at % 3],
      phone: `1390357${1200 + at * 7}`,
      createDate: created,
      responseCompany: at % 2 ? `100080${1 + (at % 2)}` : null,
      crmAsDeptId: '10008',
    }
    if (state === '01') return bill
    Object.assign(bill, {
      responseCompany: '1000801',
      responseCompanyName: departmentName('1000801'),
      auditEmpId: '100143',
      auditEmpName: '葛审核',
      auditOpinion: state === '09' ? '不在服务范围内' : null,
      auditDate: created,
      responseDate: created,
    })
    if (!engineer) return bill
    const { name, officeTel } = demo.person(engineer)!
    Object.assign(bill, { asEmpId: engineer, asEmpName: name, asEmpTel: officeTel })
    if (state === '02') return bill
    const face = faces.rows.find(({ coalmineId }) => coalmineId === mine.coalmineId)
    if (!face) return bill
    const { workfieldName, orderId, deviceLength, ...device } = devices.rows.find(
      row => row.coalmineId === mine.coalmineId && row.workfieldName === face.workfieldName,
    )!
    return Object.assign(bill, {
      runPhase: '3',
      isGuaranteePeriod: '1',
      deviceLength,
      orderId,
      workfieldCode: face.workfieldId,
      workfieldName,
      workingUseAmount: String(face.workingFaceUseAmount),
      ...pick(face, 'miningLong tjWidth miningGoto acoal emulsionVender emulsionType emulsionConcentration'),
      ...pick(face, 'emulsionRefractiveIndex descentTime lastDescentTime testExploitTime'),
      ...pick(device, 'levelFaDate putintoDate lastPutintoDate expireDate'),
    })
  })
}

export const pick = (row: CrmRow, fields: string) =>
  Object.fromEntries(fields.split(' ').map(field => [field, row[field] ?? null]))

export interface Stage extends CrmRow {
  asRepairProcessId: string
  repairTransId: string
  batchId: string
  exeDept: string
  /** Nothing before somebody has handled it; then "1" passed, "2" planned or "3" ended. */
  verifyId: string | null
  /** The first one of a list that was sent in; it falls to the after-sales company. */
  first: boolean
}

function makeState(demo: Demo) {
  const bills = collection(makeBills(demo), 'warrantyBillId')
  const sheets: Collection<CrmRow> = collection<CrmRow>([], 'id')
  const lists: Collection<CrmRow> = collection<CrmRow>([], 'id')
  const items: Collection<CrmRow> = collection<CrmRow>([], 'id')
  const stages: Collection<Stage> = collection<Stage>([], 'asRepairProcessId')
  /** What was decided about a sheet, and who is to decide it now. */
  const tasks: Collection<CrmRow> = collection<CrmRow>([], 'taskId')
  const notes: Collection<CrmRow> = collection<CrmRow>([], 'crmProjectFollowlogId')

  return {
    bills,
    sheets,
    lists,
    items,
    stages,
    tasks,
    notes,
    sheetsOf: (warrantyBillId: unknown) => sheets.rows.filter(row => row.asRepairOrderId === warrantyBillId),
    listsOf: (sheetId: unknown) => lists.rows.filter(row => row.asRepairTransId === sheetId).reverse(),
    /** A list as it begins: that of the sheet itself, until a batch has a number of its own. */
    listFor: ({ id, transNo, problemType, solution }: CrmRow): CrmRow => ({
      asRepairTransId: id,
      batchId: transNo,
      transNo,
      problemType,
      repairSolution: solution,
      returnDate: null,
      returnFactoryType: null,
      compId: crmCompany,
      state: '0',
      createDate: now(),
    }),
    itemsOf: (listId: unknown) => items.rows.filter(row => row.listId === listId).reverse(),
    note: (sheet: CrmRow, employeeNo: unknown, followLog: string, followDate = now()) =>
      notes.save({ sheetId: sheet.id, createEmpName: demo.person(employeeNo)?.name ?? '', followDate, followLog }),
  }
}
export const requestsOf = ofServer(makeState)
export type Requests = ReturnType<typeof makeState>

/** How a sheet and its request move on together. */
export function progress({ bills, sheetsOf }: Requests, sheet: CrmRow, repairTransStatus: '0' | '1' | '2' | '9') {
  Object.assign(sheet, { repairTransStatus, modifyFlag: repairTransStatus === '0' ? '1' : '0' })
  const bill = bills.find(sheet.asRepairOrderId)!
  const states = sheetsOf(bill.warrantyBillId).map(row => row.repairTransStatus)
  bill.state = states.every(state => state === '9')
    ? '05'
    : states.includes('2')
      ? '07'
      : states.includes('1')
        ? '06'
        : '04'
}
