// What the demo CRM keeps, the same for all its areas. The company is the login's, whatever a call names.
import {
  collection,
  crmFault,
  crmOk,
  daysAgo,
  momentAgo,
  now,
  ofServer,
  paged,
  type Call,
  type Collection,
  type Demo,
} from '../kit'
import { customers } from '../trade'

/** A record as the CRM holds it: fields that nobody filled are null. */
export type CrmRow = Record<string, any>

/**
 * Three numbers, because each customer gets three contacts and the contact at index nth belongs to
 * salespeople[nth]. Projects take turns between the first two, by at % 2.
 */
const salespeople = ['125104', '125107', '125108']
export const salesDept = '12502'
/** Everybody's company in the CRM. */
export const crmCompany = '901'

/**
 * The trade customers come first and keep their order, which makeProjects relies on when it reads
 * both lists with one index. An entry without a code becomes a customer with customerCode null and
 * '0' in checkFlag and customerStatus. Ids count from C501, so the row at index 6 names the first
 * row as its superCustomerId.
 */
const makeCustomers = () =>
  [
    ...customers.map(({ code, name }) => ({ code, name })),
    { code: 'K1006', name: '东源煤矿 A&B井 100% 控股#2' },
    { code: 'K1007', name: '云岭煤业集团有限责任公司长河分公司' },
    { code: '', name: '西岭矿业（筹建）' },
  ].map(({ code, name }, at): CrmRow => {
    // The text before the first of these words is the short name, so 'X集团Y分公司' gives 'X'. A name
    // with none of them stays whole.
    const [short] = name.split(/集团|能源|矿业|煤电|煤矿/)
    return {
      customerId: `C${501 + at}`,
      compId: crmCompany,
      customerName: name,
      customerShortname: short,
      customerCode: code || null,
      saleAreaid: ['1', '2', '3'][at % 3],
      enterpriseType: ['01', '02', '03'][at % 3],
      superCustomerId: at === 6 ? 'C501' : null,
      officeAddress: `${short}大厦${at + 3}层`,
      countryRegion: at === 2 ? null : '0',
      province: ['山西省', '陕西省', '内蒙古自治区'][at % 3],
      city: ['太原市', '榆林市', '鄂尔多斯市'][at % 3],
      checkFlag: code ? '1' : '0',
      checkNote: code ? '资料齐全' : '缺营业执照',
      creditNo: code && `9114000011${2200 + at}4X`,
      ownershipStructure: at % 2 ? '民营' : '国有控股',
      enterprisesSizeNumber: `大型，${(at + 2) * 800}人`,
      customerLevel: ['A', 'B', 'C'][at % 3],
      customerStatus: code ? '1' : '0',
      infoSources: ['01', '02'][at % 2],
      lockStatus: null,
      lastVisitDate: daysAgo(6 + at * 5),
      lastComeVisitDate: null,
      registeredAddress: `${short}工业园1号`,
      establishmentDate: `${1998 + at}-05-18`,
      registeredCapital: `${(at + 1) * 5000}万元`,
      detailedAddress: `${['山西省太原市', '陕西省榆林市', '内蒙古鄂尔多斯市'][at % 3]}${short}镇`,
      enterpriseBackground: null,
      businessScope: '煤炭开采、洗选与销售',
      depositBank: '工商银行矿区支行',
      bankAccount: `0502120${90000 + at * 31}`,
      taxpayerNo: code && `9114000011${2200 + at}4X`,
      telephone: `0351-60${12000 + at * 7}`,
      address: `${short}工业园1号`,
      deleteFlag: '0',
    }
  })

/**
 * Gives the first seven customers three contacts each: the customer at index 2 gets 801 + 2 * 3 =
 * 807 to 809. The seven given names are read with the customer's index, so a longer slice needs
 * more names.
 */
const makeLinkmen = (known: CrmRow[]) =>
  known.slice(0, 7).flatMap(({ customerId, customerName }, at) =>
    ['高', '林', '罗'].map((family, nth): CrmRow => ({
      crmLinkmanId: String(801 + at * 3 + nth),
      compId: crmCompany,
      linkmanName: family + ['建国', '晓燕', '志强', '文博', '秀英', '海涛', '雪梅'][at],
      customerId,
      customerName,
      nation: '01',
      sex: ['0', '1', null][nth],
      mobileNo: nth === 2 ? null : `1390351${4000 + at * 10 + nth}`,
      department: ['机电科', '供应科', '矿办'][nth],
      duties: ['科长', '采购员', null][nth],
      ageGroup: ['02', '01', '03'][nth],
      age: null,
      personProperties: ['01', '02', '03'][nth],
      birthday: null,
      interests: nth ? null : '钓鱼',
      createEmpId: salespeople[nth],
      salesEmpId: salespeople[nth],
      crmDeptId: salesDept,
    })),
  )

export const stages: Record<string, string[]> = {
  '01': ['信息收集', '方案交流', '招标准备', '投标', '合同签订'],
  '02': ['信息收集', '商务谈判', '合同签订'],
}
/**
 * The place in the list makes the number: pattern '01' at index 2 gives 1 * 10 + 2 + 1 = 13, and
 * '02' begins at 21. Reordering a list in stages changes what the ids stored in projects mean, and
 * an eleventh stage of '01' would collide with the first of '02'.
 */
export const stageId = (pattern: string, at: number) => Number(pattern) * 10 + at + 1

const makeProjects = (known: CrmRow[]) =>
  Array.from({ length: 54 }, (_, at): CrmRow => {
    // The same index must mean the same customer here and in the trade list below, or a project
    // would name another customer's mine.
    const customer = known[at % 5]
    const { mines } = customers[at % 5]
    // Every fourth project is '02', whose list has three stages; at % 3 in prjStageId therefore
    // fits both patterns.
    const operationPattern = at % 4 ? '01' : '02'
    // Changes after every five projects, so one round of the five customers shares a product, and
    // project 30 starts again with the first.
    const what = ['综采支架', '刮板输送机', '电液控制系统', '支架大修', '端头支架', '乳化液泵站'][
      Math.floor(at / 5) % 6
    ]
    // Numbers fall as age grows: index 0 is 3054 with XM260054, index 53 is 3001 with XM260001.
    // The rows thus stand newest first without sorting.
    return {
      crmProjectId: String(3054 - at),
      compId: crmCompany,
      projectNo: `XM26${String(54 - at).padStart(4, '0')}`,
      projectName: `${mines[at % mines.length]}${what}项目`,
      customerId: customer.customerId,
      customerName: customer.customerName,
      customerCode: customer.customerCode,
      superCustomerId: customer.superCustomerId,
      detailedAddress: customer.detailedAddress,
      operationPattern,
      prjStageId: stageId(operationPattern, at % 3),
      productType: ['01', '02', '03'][at % 3],
      mineType: ['01', '02'][at % 2],
      bracketModel: `ZY${8000 + (at % 6) * 1000}/25/50D`,
      amountDemand: 800 + at * 35,
      weight: 28.5,
      qtyDemand: 40 + (at % 5) * 20,
      totalWeight: Math.round(28.5 * (40 + (at % 5) * 20)),
      result: null,
      biddingDate: `${daysAgo(at - 60)} 08:00:00`,
      deliveryDate: `${daysAgo(at - 200)} 08:00:00`,
      projectForm: ['01', '02'][at % 2],
      projectStatus: ['01', '02', '03'][at % 3],
      followUp: '已与机电科交流一次',
      notes: at % 7 ? null : '配件按图号报价',
      confirmFlag: String(at % 3),
      salesEmpId: salespeople[at % 2],
      crmDeptId: salesDept,
      createEmpId: salespeople[at % 2],
      createDate: momentAgo(at * 2, '09:30:00'),
      deleteFlag: '0',
    }
  })

function makeRecords() {
  // Customers have to be built first, since contacts and projects copy their ids and names. A name
  // changed later doesn't reach those copies.
  const known = collection(makeCustomers(), 'customerId')
  return {
    customers: known,
    linkmen: collection(makeLinkmen(known.rows), 'crmLinkmanId'),
    projects: collection(makeProjects(known.rows), 'crmProjectId'),
  }
}

/**
 * Areas get the records through this and not from makeRecords, which builds new rows at each call.
 */
export const recordsOf = ofServer(makeRecords)

/** Answers a list: the page that was asked for, or all rows for a picker. "90" leaves out what is older than 90 days. */
export function answerList(call: Call, rows: CrmRow[]) {
  const { pageFlag, pageNum, pageSize, queryCode } = call.data
  // Dates are compared as text, which works because they begin with the year. Rows without a
  // createDate, such as the customers and contacts made above, stay in.
  const recent = queryCode === '90' ? rows.filter(row => !row.createDate || row.createDate >= daysAgo(90)) : rows
  // The two answers differ in shape: a picker gets the bare array, a page gets an object with list
  // and hasNextPage.
  if (pageFlag !== '1') return crmOk(recent)
  // With 54 rows and pages of 20, page 2 has a next one (40 < 54) and page 3 has none (60 < 54
  // fails).
  return crmOk({ list: paged(recent, call), hasNextPage: pageNum * pageSize < recent.length })
}

/** Whether one of the fields holds the text that is searched for. */
export const holds = (row: CrmRow, text: string | undefined, ...fields: string[]) =>
  !text || fields.some(field => String(row[field] ?? '').includes(text))

/**
 * Each name is the last part of a path under /crm-service/. One that is left out gets no route.
 */
interface Writes {
  add?: string
  modify?: string
  remove?: string
  /** What the server itself writes into a new record. */
  born?: (record: CrmRow) => CrmRow
}

/** Most writes of the CRM bring a list of one record. What a change doesn't name stays as it was. */
export function answerWrites(demo: Demo, records: Collection<CrmRow>, { add, modify, remove, born }: Writes) {
  const on = (operation: string | undefined, write: (record: CrmRow) => unknown) => {
    if (!operation) return
    demo.crm(`POST /crm-service/${operation}`, ({ data }) =>
      Array.isArray(data) && data.length === 1 ? write(data[0]) : crmFault('参数应为一条记录的列表'),
    )
  }
  const gone = crmFault('该记录不存在或已删除')
  const isKnown = (record: CrmRow) => records.find(record[records.key])
  // The order of the spreads decides who wins: company and creation time replace what the caller
  // sent, and the fields of born replace both. The answer is the new record's id.
  on(add, record =>
    crmOk(records.save({ ...record, compId: crmCompany, createDate: now(), ...born?.(record) })[records.key]),
  )
  // The id is checked first because save serves new records as well. A change answers without
  // data, unlike an addition.
  on(modify, record => (isKnown(record) ? crmOk(void records.save({ ...record, compId: crmCompany })) : gone))
  on(remove, record => (records.remove(record[records.key]) ? crmOk() : gone))
}
