/*
 * Registers handlers that answer the report screens from sample rows, which are mostly built once
 * when the module loads and then filtered, renamed and dated per call. The general report and its
 * detail view share one piece of state, the start date each person last asked with, so the report
 * call has to come first for the detail to match it. The receipt and receivable lists share the
 * office filter and a test in which an empty value or % lets everything through. The last block
 * serves inspection figures, with departments chosen by server name.
 */
import { byCompany, dayAfter, file, ok, refuse, status, unitName, type Demo } from './kit'
import { png } from './png'
import { reportRows } from './reportRows'
import * as trade from './trade'

/** A quoted list ('A','B') as values; nothing when the text is anything else. */
export function readQuoted(text: unknown): string[] | undefined {
  // The whole text has to match before anything is extracted, so a half-valid list gives undefined
  // rather than its good part. A missing value becomes the text undefined and fails too.
  if (!/^'(?:[^']|'')*'(?:,'(?:[^']|'')*')*$/.test(String(text))) return
  // Doubled quotes are collapsed only after the values are cut out; done earlier, a quote inside a
  // value would look like its end. 'C1','Int''l' gives C1 and Int'l.
  return [...String(text).matchAll(/'((?:[^']|'')*)'/g)].map(([, value]) => value.replaceAll("''", "'"))
}

/** What the lists of the sales reports begin with. */
const everything = { desc: '全部', code: '%' }
/**
 * The position makes the code, here Q1 to Q3, so reordering the names changes their codes.
 */
const areas = ['华北', '西北', '华东'].map((desc, at) => ({ desc, code: `Q${at + 1}` }))
const offices = ['销售一处', '销售二处', "国际处(Int'l)"].map((desc, at) => ({ desc, code: `C${at + 1}` }))
/**
 * office is an index into offices, so reordering that list moves these people to other offices.
 */
const salespeople = [
  { desc: '魏销售', code: '125104', office: 0 },
  { desc: '蒋北方', code: '125111', office: 0 },
  { desc: '沈西北', code: '125112', office: 1 },
  { desc: '韩华东', code: '125113', office: 1 },
  { desc: '杨海外', code: '125114', office: 2 },
]
const moneyTypes = ['货款', '质保金', '服务费'].map((desc, at) => ({ desc, code: `H${at + 1}` }))
const customers = trade.customers.map(({ name }) => name)

/**
 * Each customer gets 2 to 4 receipts, and two at a time share a day: indexes 0 and 1 fall on the
 * start date, 2 and 3 a day later. Amounts are text; customer 1 with index 1 gives 131 + 47.25 +
 * 12.3456 = 190.5956.
 */
const receipts = customers.flatMap((shortName, customer) =>
  Array.from({ length: 2 + (customer % 3) }, (_, index) => ({
    shortName,
    after: Math.floor(index / 2),
    person: salespeople[customer % salespeople.length],
    moneyType: moneyTypes[(customer + index) % 3],
    bank: String((customer + index) % 2),
    bbMoneys: (customer * 131 + index * 47.25 + 12.3456).toFixed(4),
  })),
)

/**
 * Customers at even positions get the first, third and fifth salesperson, those at odd positions
 * the second and fourth. The inner index counts after the filter, so customer 0 gets 18.20, 93.70
 * and 169.20.
 */
const receivables = customers.flatMap((shortName, customer) =>
  salespeople
    .filter((_, index) => (index + customer) % 2 === 0)
    .map((person, index) => ({
      shortName,
      areaName: areas[customer % 3].desc,
      person,
      AMT: (customer * 320 + index * 75.5 + 18.2).toFixed(2),
    })),
)

/**
 * Several columns are five-element arrays read by index, so a sixth customer would get undefined
 * there. Quantities and weights deliver numbers, text, zero and null alike.
 */
const bids = customers.map((BIDER_NAME, index) => ({
  EMP_NO: index < 3 ? '魏销售' : '沈西北',
  BIDER_NAME,
  // Not every bid names its user yet.
  USER_NAME: ['长河三矿', '长河三矿', '', '长河三矿', '东源斜井'][index],
  GRADE: index % 2 ? 'ZY12000/28/64Dnextline端头架 ZYT12000/25/50' : 'ZF15000/25/42',
  QTY: [126, 126, 80, '45', 0][index],
  WEIGHT_SUM: [4536.125, 4100, 2480.5, '1305.25', null][index],
  JH_DATE: '合同生效后90天',
  PAY_TYPE: '3-3-3-1',
  TENDER_IN: '甲重工、乙机械、丙装备',
  DESIGN_NAME: index % 2 ? '北方煤炭设计院' : '矿方自行设计',
}))

/**
 * getzjcs and getzjcsTj read these columns by position. The null of 液压系统 is passed on by the first
 * and left out by the second.
 */
const measured = [
  ['顶梁', 8.52, 11_250.5, 9800, 8672.57],
  ['掩护梁', 6.318, 10_980, 9650, 8539.82],
  ['前后连杆', 3.07, 12_400.25, 10_120, 8955.75],
  ['底座', 9.844, 11_020, 9720, 8601.77],
  ['立柱', 5.2, 18_650.75, 14_300, 12_654.87],
  ['千斤顶', 1.96, 19_870, 14_900, 13_185.84],
  ['液压系统', 0.85, null, 21_000, 18_584.07],
] as const

/**
 * Each text needs exactly three parts with single spaces between them, because ZCMX_getData splits
 * it into note, material and grade.
 */
const materials: Record<string, string[]> = {
  '0101': ['钢板 Q690 δ30', '钢板 Q550 δ25', '钢板 Q345B δ16'],
  '0102': ['圆钢 27SiMn Φ120', '圆钢 45# Φ80', '圆钢 42CrMo Φ150'],
  '0103': ['钢管 27SiMn Φ325×32', '钢管 20# Φ108×8'],
  '0105': ['焊丝 ER50-6 Φ1.2', '焊条 J507 Φ4.0'],
}

const ehsDepartments = {
  ehs1: [
    ['10005', '机加工厂', 48, 6, '车工工区 铣工工区'],
    ['10002', '安全环保部', 12, 0, '安全科 环保科'],
    ['12503', '仓储部', 20, 3, '原料库 成品库'],
  ],
  ehs2: [
    ['10503', '液压分厂', 36, 9, '装配工区 电镀工区'],
    ['10502', '设备部', 15, 0, '维修一班 维修二班'],
  ],
} as const

/** A drawn photo of a workpiece, so that pictures differ. */
const photo = (name: string) => {
  // The name is folded into a number from 0 to 996, so the same name draws the same picture each
  // time.
  const seed = [...name].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 997, 0)
  return png(240, 160, (x, y) => {
    // The workpiece is centred in the picture; its half height lies between 34 and 53, depending
    // on the seed.
    const inside = Math.abs(x - 120) < 70 && Math.abs(y - 80) < 34 + (seed % 20)
    return inside ? [90 + (seed % 90), 110, 130] : [222, 228, 234 - (seed % 30)]
  })
}

/** The reports of the query tab. */
export default function reports(demo: Demo) {
  const inner = demo.settings.reportImgInnerUrl

  /** Since when each person has asked: the record behind a row tells the same days. */
  const since = new Map<string, string>()
  demo.on('report', ({ data }) => {
    if (!demo.person(data.empNo)) return refuse('没有查询权限')
    // Stored only after the permission check; a later report of the same person replaces the date.
    since.set(data.empNo, data.startDate)
    return ok.beans(reportRows(data.reportCode, data.startDate))
  })
  demo.on('reportDetail', ({ data, headers }) => {
    // The rows are built again instead of being kept, so they need the date of the person's last
    // report. The fixed date applies when there was none.
    const start = since.get(data.empNo) ?? '2026-01-01'
    const row = reportRows(data.reportCode, start).find(({ 主键: key }) => key === data.keyVals)
    if (!row) return ok()
    const { 主键: key, ...fields } = row
    // The pictures get the outer path, which answers 404 below, so they load only once the inner
    // path is put in its place. The src is the folder followed by a bracketed list of three names,
    // not one address.
    const folder = `http://${headers.host}${demo.settings.reportImgOuterUrl}`
    return ok.bean({
      ...fields,
      编码: key,
      说明: '按合同约定分三批发运。\n第一批已到矿验收，第二批在途。\n第三批待排产。',
      付款计划:
        '<table><tr><th>期次</th><th>比例</th><th>金额(万元)</th></tr><tr><td>预付款</td><td>30%</td><td>360.00</td></tr><tr><td>到货款</td><td>60%</td><td>720.00</td></tr><tr><td>质保金</td><td>10%</td><td class="tip">120.00</td></tr></table>',
      现场照片: `<img src='${folder}["${key}-1.png","${key}-2.png","${key}-3.png"]'>`,
    })
  })
  // Phones in the demo stand inside the group's network: the outer picture server doesn't answer them.
  demo.route(`GET ${demo.settings.reportImgOuterUrl}{name}`, () => status(404))
  demo.route(`GET ${inner}{name}`, ({ params }) => file(photo(params.name), 'image/png'))

  // Dates follow the requested start: bids 0 and 1 fall 3 days after it, 2 and 3 fall 7 days
  // after, and bid 4 falls 11 days after.
  demo.on('eqmcheckGetZb', ({ data }) =>
    ok.beans(
      bids.map((bid, index) => ({
        ...bid,
        BID_DATE: dayAfter(data.sDate, 3 + 4 * Math.floor(index / 2)),
        INPUT_DATE: dayAfter(data.sDate, -10),
      })),
    ),
  )
  demo.on('getMyPostInfo', ({ data }) =>
    ok.beans(
      data.empNo === '100002'
        ? [
            ['液压分厂', '生产', '装配钳工', '岗位调整', '2024-03-01'],
            ['机加工厂', '生产', '车工', '新入职', '2019-07-15'],
          ].map(([DEPT_NAME, POST_KIND, WORK_CLASSES, CHANGE_WHY_IN, ALTER_TIME]) => ({
            DEPT_NAME,
            POST_KIND,
            WORK_CLASSES,
            CHANGE_WHY_IN,
            ALTER_TIME,
          }))
        : [],
    ),
  )

  // The rows are written in descending order of medals, and nothing sorts them later, so a new
  // unit has to be put in its place.
  const ranking = byCompany(() => [
    { deptNo: '10005', deptName: '机加工厂', goldmedal: 128, people: 64 },
    { deptNo: '10503', deptName: '液压分厂', goldmedal: 97, people: 52 },
    { deptNo: '10502', deptName: '设备部', goldmedal: 61, people: 18 },
    { deptNo: '12503', deptName: '仓储部', goldmedal: 34, people: 12 },
    { deptNo: '10001', deptName: '信息部', goldmedal: 20, people: 9 },
  ])
  demo.on('getDeptSort', call => ok.beans(ranking(call)))
  demo.on('RSRJ_getDept', call =>
    ok.beans(
      ranking(call)
        .filter(({ deptName }) => deptName.includes(call.data.deptName ?? ''))
        .map(({ deptNo, deptName }) => ({ deptNo, DEPT_NAME: deptName })),
    ),
  )
  // An empty dept means all units. LV is people plus 30, capped at 100: 64 people give 94%.
  demo.on('RSRJ_getData', call =>
    ok.beans(
      ranking(call)
        .filter(({ deptName }) => !call.data.dept || deptName === call.data.dept)
        .map(({ deptName, goldmedal, people }) => ({
          DEPT_NAME: deptName,
          GSS: goldmedal * 2,
          GOLDMEDAL: goldmedal,
          CANYU: people,
          LV: `${Math.min(100, people + 30)}%`,
        })),
    ),
  )
  demo.on('GRJZTJ_getFL', () => ok.beans(['安全', '质量', '效率'].map((TAGS, at) => ({ TAGS, FL: `F${at + 1}` }))))
  demo.on('GRJZTJ_getData', ({ data }) => {
    // Without its trailing %, the number serves as a prefix: 105% finds units 10502 and 10503, and
    // % alone finds everybody.
    const wanted = String(data.deptNo).replace(/%$/, '')
    // Positions count after the filter, so each selection starts again at 30 medals. EMP_NO
    // carries a figure that falls with the position here, not the person's number.
    return ok.beans(
      demo.people
        .filter(({ deptNo }) => deptNo.startsWith(wanted))
        .map(({ name, deptNo }, index) => ({
          EMP_NAME: name,
          ROW1: index + 1,
          DEPT_NAME: unitName(deptNo),
          GOLDMEDAL: Math.max(1, 30 - index),
          EMP_NO: Math.max(2, 64 - 2 * index),
        })),
    )
  })
  demo.on('ZCMX_getData', ({ data }) =>
    ok.beans(
      (materials[data.itemClass] ?? []).map((text, index) => {
        // The second item of class 0101 becomes 01011002 with quantity 25.
        const [note, material, grade] = text.split(' ')
        return { itemNo: `${data.itemClass}${1001 + index}`, note, material, grade, qty: (index + 1) * 12.5 }
      }),
    ),
  )

  // hs is cb times 1.13, so 10980 gives 12407.4; a null cb stays null because && stops before the
  // multiplication.
  demo.on('getzjcs', ({ data }) =>
    data.measureId
      ? ok.beans(
          measured.map(([grade, netweight, cb, lastprice, bhs], index) => ({
            XUHAO: index + 1,
            grade,
            netweight,
            cb,
            lastprice,
            bhs,
            hs: cb && Number((cb * 1.13).toFixed(2)),
          })),
        )
      : refuse('缺少测算编号'),
  )
  // Rows without cb are dropped before multiplying. 顶梁 gives 8.52 × 11250.5 = 95854.26, rounded to
  // 95854.
  demo.on('getzjcsTj', () =>
    ok.beans(measured.filter(([, , cb]) => cb).map(([GRADE, weight, cb]) => ({ GRADE, CB: Math.round(weight * cb!) }))),
  )

  demo.on('KHHK_getMoneyType', () => ok.beans(moneyTypes))
  demo.on('YSZK_getArea', () => ok.beans([everything, ...areas]))
  demo.on('getChuList', () => ok.beans(offices))
  demo.on('getSaleorList', ({ data }) => {
    // Offices arrive here by name, whereas inOffices compares codes. No list at all means every
    // office; a malformed one is refused.
    const wanted = data.chu === undefined ? offices.map(({ desc }) => desc) : readQuoted(data.chu)
    if (!wanted) return refuse('处别参数错误')
    const wantedPeople = salespeople.filter(({ office }) => wanted.includes(offices[office].desc))
    return ok.beans([everything, ...wantedPeople.map(({ desc, code }) => ({ desc, code }))])
  })
  // Gives a test for a person, or undefined when the text is no quoted list, which the callers
  // turn into a refusal.
  const inOffices = (chu: unknown) => {
    const codes = chu === undefined ? offices.map(({ code }) => code) : readQuoted(chu)
    return codes && ((person: { office: number }) => codes.includes(offices[person.office].code))
  }
  const fits = (wanted: unknown, value: string) => !wanted || wanted === '%' || wanted === value
  demo.on('KHHK_getList', ({ data }) => {
    const mine = inOffices(data.chu)
    if (!mine) return refuse('处别参数错误')
    const rows = receipts.filter(
      ({ person, moneyType, bank }) =>
        mine(person) &&
        fits(data.saleor, person.code) &&
        fits(data.directionType, moneyType.code) &&
        fits(data.bankId, bank),
    )
    // The Set keeps the order of first appearance, so receipts are grouped by customer, and each
    // group ends in a 小计 row. A customer without a matching receipt gets no subtotal either.
    return ok.beans(
      [...new Set(rows.map(({ shortName }) => shortName))].flatMap(name => {
        // These amounts are text and have to pass through Number before adding, or + would join
        // them. Rounding to four decimals removes floating-point residue from the sum.
        const own = rows.filter(({ shortName }) => shortName === name)
        return [
          ...own.map(({ shortName, after, person, moneyType, bbMoneys }) => ({
            shortName,
            billDate: dayAfter(data.startBillDate, after),
            chu: offices[person.office].desc,
            saleor: person.desc,
            directionName: moneyType.desc,
            bbMoneys,
          })),
          {
            shortName: '小计',
            billDate: '',
            chu: '',
            directionName: '',
            bbMoneys: Number(own.reduce((sum, { bbMoneys }) => sum + Number(bbMoneys), 0).toFixed(4)),
          },
        ]
      }),
    )
  })
  demo.on('YSZK_getList', ({ data }) => {
    const mine = inOffices(data.chu)
    if (!mine) return refuse('处别参数错误')
    return ok.beans(
      receivables
        .filter(
          ({ person, areaName }) => mine(person) && fits(data.saleor, person.code) && fits(data.areaCode, areaName),
        )
        .map(({ shortName, areaName, person, AMT }) => ({ shortName, areaName, saleName: person.desc, AMT })),
    )
  })

  demo.ehs(server => {
    const departments = ehsDepartments[server.name]
    // The cover is the share of tasks that aren't overdue: 48 tasks with 6 overdue give 0.875.
    // Without tasks it is null, which avoids dividing by zero.
    const taskRow = (deptId: string, deptName: string, tasks: number, overdue: number) => ({
      deptId,
      deptName,
      countTaskCount: tasks,
      countTaskNum: overdue,
      countTaskCover: tasks ? (tasks - overdue) / tasks : null,
    })
    server.on('ehsInspectionLogTaskTable', () =>
      departments.map(([id, name, tasks, overdue]) => taskRow(id, name, tasks, overdue)),
    )
    server.on('ehsInspectionLogTaskDownTable', ({ params }) => {
      // An unknown department falls back to the defaults. Splitting the empty parts text yields
      // one empty string, which the filter drops, so the answer is an empty list.
      const [, , tasks = 0, overdue = 0, parts = ''] = departments.find(([id]) => id === params.deptId) ?? []
      // The first part takes all overdue tasks and what a third, rounded up, leaves: 20 tasks
      // become 13 and 7. The sum matches the department only while it has exactly two parts.
      return parts
        .split(' ')
        .filter(Boolean)
        .map((name, index) =>
          taskRow(
            `${params.deptId}0${index + 1}`,
            name,
            index ? Math.ceil(tasks / 3) : tasks - Math.ceil(tasks / 3),
            index ? 0 : overdue,
          ),
        )
    })
  })
}
