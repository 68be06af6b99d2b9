// The mines that use the group's supports, as the after-sales service knows them: under which contracts they are served, what
// was delivered to them, and the faces that they work.
import { erpCustomers } from '../afterSales/customers'
import { collection, crmFault, crmOk, daysAgo, ofServer, type Collection, type Demo } from '../kit'
import { contracts, customers as trade } from '../trade'
import { answerList, answerWrites, crmCompany, holds, recordsOf, type CrmRow } from './records'

/** The after-sales areas: two large ones, each with its own. */
export const areas: CrmRow[] = [
  { asAreaId: 'A1', asAreaName: '山西大区', superAsAreaId: '-' },
  { asAreaId: 'A2', asAreaName: '西部大区', superAsAreaId: '-' },
  { asAreaId: 'A11', asAreaName: '晋北区域', superAsAreaId: 'A1' },
  { asAreaId: 'A12', asAreaName: '晋中区域', superAsAreaId: 'A1' },
  { asAreaId: 'A21', asAreaName: '蒙西区域', superAsAreaId: 'A2' },
  { asAreaId: 'A22', asAreaName: '陕北区域', superAsAreaId: 'A2' },
]

/**
 * A larger number is an earlier moment, so dates that follow each other need falling numbers.
 */
const at10 = (days: number) => `${daysAgo(days)} 10:00:00`

/**
 * Builds four tables that hang together: mines first, then the services at them, and from the same
 * list the devices and faces. The helpers below derive ids and names from the positions at and
 * nth, so rows of different tables refer to each other without a lookup.
 */
function makeMines(demo: Demo) {
  const known = recordsOf(demo).customers.rows
  // Takes the ERP customers whose name appears among the mines of a trade customer.
  const mines = erpCustomers
    .filter(({ customerName }) => trade.some(({ mines }) => mines.includes(customerName)))
    .map(({ cdeptCode, customerName, customerCode, areaName }, at, { length }): CrmRow => {
      // The CRM records need a customer with the same customerCode for each of these mines;
      // without one, reading customerId below throws.
      const customer = known.find(row => row.customerCode === customerCode)!
      return {
        coalmineId: cdeptCode,
        coalmineName: customerName,
        // Nobody has said yet who looks after the newest one.
        asAreaName: at < length - 1 ? areaName : null,
        asAreaId: areas.find(({ asAreaName }) => asAreaName === areaName)!.asAreaId,
        customerId: customer.customerId,
        customerName: customer.customerName,
      }
    })

  // The newest mine has neither been delivered anything nor opened a face.
  const served = mines.slice(0, -1).flatMap((mine, at) => {
    // Takes the first contract of the mine's customer. There has to be one, or the destructuring
    // throws.
    const { contractNo, constructionNos } = contracts.find(({ customer }) => customer.name === mine.customerName)!
    // Mines at 0, 3, 6 and so on get two sets, the others one.
    return [0, 1].slice(0, at % 3 ? 1 : 2).map(nth => ({ mine, at, nth, contractNo, orderId: constructionNos[0] }))
  })
  // The fourth mine's second set (at 3, nth 1) gives 'S402' as service and 'F402' as face. Devices
  // add a digit for their kind, as in 'D4021'.
  const idOf = (letter: string, { at, nth }: { at: number; nth: number }) => `${letter}${at + 1}0${nth + 1}`
  const placeOf = ({ mine: { coalmineId, coalmineName } }: (typeof served)[number]) => ({ coalmineId, coalmineName })
  // Spread into services, devices and faces alike, so all three carry the asServiceId by which
  // ofMine filters.
  const serviceOf = (one: (typeof served)[number]) => ({
    asServiceId: idOf('S', one),
    serviceName: `${one.mine.coalmineName}${['首套', '二期'][one.nth]}支架服务`,
  })
  // The figure goes from 8000 to 12000 in five steps: at 3, nth 1 gives 'ZY12000/25/50D'.
  const modelOf = ({ at, nth }: { at: number; nth: number }) => `ZY${8000 + ((at + nth) % 5) * 1000}/25/50D`
  // At 3, nth 1 gives '6102'. Devices and faces both use it, so their workfieldName agrees.
  const faceOf = ({ at, nth }: { at: number; nth: number }) => `${3 + at}10${1 + nth}`

  // Two numbers are kept for each mine, so a mine with one service leaves a gap: the first has 1
  // and 2, the second has 3, the third 5. projectNo stays undefined if the customer has no
  // project.
  const services = served.map((one): CrmRow => ({
    ...serviceOf(one),
    ...placeOf(one),
    compId: crmCompany,
    customerId: one.mine.customerId,
    customerName: one.mine.customerName,
    contractNo: one.contractNo,
    serviceNo: `FW26${String(one.at * 2 + one.nth + 1).padStart(4, '0')}`,
    projectNo: recordsOf(demo).projects.rows.find(({ customerId }) => customerId === one.mine.customerId)?.projectNo,
    asWorkName: '澜栖公司',
    asEmployeeName: ['苏工程', '潘工程'][one.at % 2],
    asType: ['01', '02'][one.nth],
  }))

  // Two devices for each service, with four numbers kept for a mine: at 3, nth 1, kind 1 gives 12
  // + 2 + 1 + 1, 'SB00016'. The second kind has ZT in its model and no orderId. The dates of a
  // second set lie 120 days after those of the first, and they keep their order because the same
  // 120 is taken off each.
  const devices = served.flatMap(one =>
    ['液压支架', '端头支架'].map((deviceName, kind): CrmRow => ({
      asDevicedocId: `${idOf('D', one)}${kind + 1}`,
      ...serviceOf(one),
      ...placeOf(one),
      compId: crmCompany,
      deviceNo: `SB${String(one.at * 4 + one.nth * 2 + kind + 1).padStart(5, '0')}`,
      deviceName,
      deviceModel: kind ? modelOf(one).replace('ZY', 'ZT') : modelOf(one),
      workfieldName: `${faceOf(one)}工作面`,
      deviceLength: kind ? 6 : 120 + one.at * 8,
      levelFaDate: at10(520 - one.nth * 120),
      putintoDate: at10(505 - one.nth * 120),
      lastPutintoDate: at10(480 - one.nth * 120),
      deviceClass1: '01',
      deviceClass2: ['01', '02'][kind],
      contractCode: one.contractNo,
      archivesPeople: '葛审核',
      archivesDate: at10(470 - one.nth * 120),
      tryProductionDate: at10(440 - one.nth * 120),
      expireDate: at10(75 - one.nth * 120),
      asEmployeeName: ['苏工程', '潘工程'][one.at % 2],
      asWorkName: '澜栖公司',
      notes: null,
      orderId: kind ? null : one.orderId,
    })),
  )

  // One face for each service. The times follow those of the devices: testExploitTime is the same
  // moment as their tryProductionDate. Values that turn on at % 2 alternate from mine to mine, so
  // that both filled and null machines occur.
  const faces = served.map((one): CrmRow => ({
    workfieldId: idOf('F', one),
    workfieldCode: faceOf(one),
    workfieldName: `${faceOf(one)}工作面`,
    ...placeOf(one),
    ...serviceOf(one),
    compId: crmCompany,
    miningHeight: '4.2',
    miningGoto: String(1500 + one.at * 110),
    miningLong: 180 + one.at * 15,
    miningAngle: '6',
    miningThickness: '4.5',
    miningHardness: 'f=3',
    emulsionType: ['ME20-5', 'HFAE15-5'][one.at % 2],
    emulsionVender: ['北川化工', '长河润滑'][one.at % 2],
    emulsionRefractiveIndex: '2.2',
    emulsionConcentration: ['3.5', '5'][one.at % 2],
    bracketModel: modelOf(one),
    workingFaceUseAmount: 116 + one.at * 8,
    descentTime: at10(460 - one.nth * 120),
    lastDescentTime: at10(450 - one.nth * 120),
    testExploitTime: at10(440 - one.nth * 120),
    completeExploitTime: null,
    acoal: String(86 + one.at * 23),
    tjWidth: String(900 + one.at * 130),
    cutNumAvg: 9,
    cutNumMax: 14,
    cutNumSum: 2860 + one.at * 90,
    dayOutput: 1.1,
    dayOutputMax: 1.6,
    miningMachine: one.at % 2 ? null : '采煤机',
    miningMachineFactory: '长河机械',
    miningMachineGrade: 'MG900/2300',
    scraperMachine: one.at % 2 ? null : '刮板机',
    scraperMachineFactory: '北川重工',
    scraperMachineGrade: 'SGZ1000/2000',
    createDate: at10(440 - one.nth * 120),
  }))

  // The second argument names the field by which find() looks up a row.
  return {
    mines: collection(mines, 'coalmineId'),
    services: collection(services, 'asServiceId'),
    devices: collection(devices, 'asDevicedocId'),
    faces: collection(faces, 'workfieldId'),
  }
}
export const minesOf = ofServer(makeMines)

export default function mines(demo: Demo) {
  const { mines, services, devices, faces } = minesOf(demo)
  // The device codes here are those that makeMines writes into deviceClass1 and deviceClass2; a
  // new code there needs its meaning here.
  demo.crmDictionary('order_class', { '01': '新购', '02': '大修' })
  demo.crmDictionary('device_class1', { '01': '支护设备' })
  demo.crmDictionary('device_class2', { '01': '中部支架', '02': '端头支架' })

  demo.crm('POST /crm-service/findCrmCustomerCoalmineAreaList', call =>
    answerList(
      call,
      mines.rows.filter(row => holds(row, call.data.coalmineName, 'coalmineName')),
    ),
  )
  // One lookup for three tables: the rows of a mine, narrowed to one service if the call names it.
  // The three names are looked up at each call and replace those in the row, so a changed customer
  // or service shows at once. An id that is not found leaves its name undefined.
  const ofMine = (operation: string, { rows }: Collection<CrmRow>) =>
    demo.crm(`POST /crm-service/${operation}`, ({ data: { coalmineId, asServiceId } }) =>
      crmOk(
        rows
          .filter(row => row.coalmineId === coalmineId && (!asServiceId || row.asServiceId === asServiceId))
          // Writes bring the ids alone.
          .map(row => ({
            ...row,
            coalmineName: mines.find(coalmineId)?.coalmineName,
            serviceName: services.find(row.asServiceId)?.serviceName,
            customerName: recordsOf(demo).customers.find(row.customerId)?.customerName,
          })),
      ),
    )
  ofMine('findCrmAsServiceDocAppList', services)
  ofMine('findCrmAsDevicedocAppList', devices)
  ofMine('findCrmAsCoalmineWorkfieldList', faces)

  // Services can be added and modified, faces also removed. Devices are not among these and have
  // the single handler below.
  answerWrites(demo, services, { add: 'addBatchCrmAsServiceDoc', modify: 'modifyBatchCrmAsServiceDoc' })
  answerWrites(demo, faces, {
    add: 'addBatchCrmAsCoalmineWorkfield',
    modify: 'modifyBatchCrmAsCoalmineWorkfield',
    remove: 'delLogicBatchCrmAsWorkfield',
  })
  // The id is checked before the save, so an unknown device gets a fault. void drops what save
  // returns, and the answer carries no row.
  demo.crm('POST /crm-service/modifyCrmAsDevicedoc', ({ data }) =>
    devices.find(data.asDevicedocId) ? crmOk(void devices.save(data)) : crmFault('设备档案不存在'),
  )
}
