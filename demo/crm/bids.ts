/*
 * Serves the bids of the sales department with their products, rival offers, loans and audit
 * steps, and follows the measuring of their prices. The past is generated from the projects: bids
 * first, then products, offers and measurements, which take their keys from the bids. Later calls
 * change these collections in memory. Adding a product starts a measurement, urging moves it on
 * station by station, and the last station writes the price into the bid. Loans and repayments are
 * not stored but worked out from the bid at each call.
 */
import { auxOk, auxRefuse, collection, crmOk, daysAgo, now, paged, type Demo } from '../kit'
import { answerWrites, crmCompany, holds, recordsOf, salesDept, type CrmRow } from './records'

const dictionaries: Record<string, Record<string, string>> = {
  market: { '01': '国内煤炭', '02': '国内非煤', '03': '国际' },
  hk_info: { '01': '容易', '02': '一般', '03': '困难' },
  tender_type: { '01': '公开招标', '02': '邀请招标', '03': '竞争性谈判' },
  zb_status: { '01': '已报名', '02': '已投标', '03': '已开标', '04': '已流标' },
  cgfl: { '01': '薄煤层', '02': '中厚煤层', '03': '大采高' },
  zb_type: { '01': '新购', '02': '大修', '03': '配件' },
  zgdfl: { '01': '高端', '02': '中端' },
  zjjg: { '01': '两柱掩护式', '02': '四柱支撑掩护式' },
  MaterielUnit: { '01': '架', '02': '台', '03': '套', '04': '件' },
  crmRectype: { '01': '投标保证金退回', '02': '转履约保证金', '03': '抵扣中标服务费' },
}

/**
 * The position gives the id, T1 to T6. Offers and `biDerId` refer to these ids, so a new one
 * belongs at the end.
 */
const tenderers = [
  ['衡岭矿山装备有限公司', 'N'],
  ['泰川重型机械有限公司', 'N'],
  ['QOZ液压支架制造公司', 'N'],
  ['北原支架集团', 'N'],
  ['衡岭煤炭设计研究院', 'Y'],
  ['西部矿山工程设计院', 'Y'],
].map(([customerName, designFlag], at) => ({ tenderCustomerId: `T${at + 1}`, customerName, designFlag }))

const classes = [
  { productClassId: 'P1', productClassName: '液压支架', productUnit: '01' },
  { productClassId: 'P2', productClassName: '刮板输送机', productUnit: '02' },
  { productClassId: 'P3', productClassName: '电液控制系统', productUnit: '03' },
  { productClassId: 'P4', productClassName: '乳化液', productUnit: '09' },
]

/** The stations of a measurement, in their order. */
const stations = ['auditDate', 'applyDate', 'approveTime', 'faDate', 'zjDate', 'xsDate']

/** What a bid has beside its first data; null until somebody fills it. */
const blank = Object.fromEntries(
  [
    'designName baseConfig tenderId prjMember dwType market dkZd ffZd jgZd mfZd sjBj tsGy confirm maz lastInfo briefInfo',
    'followInfo keyInfo competeInfo biderGuess hkInfo fkInfo fyInfo proJecInfo statusId endId biDerId biderCandidateId',
    'biderCandidatePrice tenderType bidStatus dkFlag bidReturn ycFxFlag bidFlag unbidNotes notes priceBid cgFl openDate',
    'zbFlag zbType zgdFl zjJg techEmpId meaProgressFlag offerStatus',
  ]
    .join(' ')
    .split(' ')
    .map(field => [field, null]),
)

/**
 * Ids count down from 7050 while the days go further back, so the newest bid stands first. None of
 * these bids has a `createDate`; later code takes its absence as the mark of a bid of the past.
 */
const makeBids = (projects: CrmRow[]) =>
  projects.slice(0, 50).map((project, at): CrmRow => {
    // What is older than the list looks back stands at the end.
    const day = daysAgo(at < 46 ? 1 + Math.floor(at * 1.7) : 60 + at)
    // Pairs of bids share a progress: 0 and 1 are being measured, 2 and 3 have not begun, 4 and 5
    // are done, then it repeats. Check flag, unit price, offer status and approval below all
    // follow from it.
    const progress = [1, 0, 2][Math.floor(at / 2) % 3]
    return {
      prjBidId: String(7050 - at),
      compId: crmCompany,
      billNo: `CRM-TB${day.replaceAll('-', '')}${String(at + 1).padStart(4, '0')}`,
      customerId: project.customerId,
      customerName: at === 4 ? null : project.customerName,
      customerZdId: project.customerId,
      customerZdName: project.projectName.slice(0, 4),
      crmProjectId: project.crmProjectId,
      bidNo: `ZB-2026-${String(300 - at)}`,
      bidDate: day,
      inputDate: day,
      jhDate: '合同签订后90天',
      designName: at % 2 ? null : 'T5',
      payType: '预付30%，到货60%，质保金10%',
      csFlag: progress === 2 ? '1' : progress ? '0' : null,
      baseConfig: project.bracketModel,
      tenderId: '衡岭、泰川、北原',
      prjMember: '魏销售、潘工程',
      dwType: '01',
      market: '01',
      dkZd: '与支架同一厂家',
      tsGy: '立柱镀层为双层；\n结构件焊后整体退火',
      confirm: '',
      maz: '1',
      lastInfo: '去年同矿一套，衡岭以每吨1.32万元中标',
      hkInfo: '02',
      statusId: null,
      endId: '0',
      biDerId: at % 6 ? null : 'T3',
      tenderType: '01',
      bidStatus: '02',
      bidFlag: '0',
      dkFlag: '1',
      weightSum: project.totalWeight,
      tbBzj: 800000,
      suggestPrice: 0,
      unitPrice: progress === 2 ? 13200 : 0,
      priceWeight: 0,
      ycFxScore: 0,
      areaCode: '1',
      meaProgressFlag: progress ? String(progress) : null,
      offerStatus: progress === 2 ? '1' : null,
      salesEmpId: project.salesEmpId,
      createEmpId: project.salesEmpId,
      crmDeptId: salesDept,
      approvalFlag: progress === 2 ? '1' : '0',
      deleteFlag: '0',
      status: '0',
    }
  })

/** What belongs to a bid of the past. */
const belonging = ({ prjBidId, billNo }: CrmRow) => ({ compId: crmCompany, prjBidId, billNo })

/**
 * Ten times the bid's id leaves room for the products: bid 7050 gets 70500 and 70501, bid 7049
 * starts at 70490.
 */
const makeProducts = (bids: CrmRow[]) =>
  bids.flatMap((bid, at) =>
    [
      { productClassId: 'P1', productName: '中部支架', grade: bid.baseConfig, qty: '120', weight: '28.5' },
      { productClassId: 'P1', productName: at % 3 ? '端头支架' : null, grade: 'ZYT12000', qty: '6', weight: '34' },
    ].map((product, nth): CrmRow => ({
      id: String(bid.prjBidId * 10 + nth),
      ...belonging(bid),
      ...product,
      actQuoAmount: null,
      calTonUnitPrice: null,
      obtainDate: bid.bidDate,
      productDesc: null,
      productUnit: '01',
    })),
  )

/**
 * Two rivals per bid, T1 and T2. The ids are built as for products, which does no harm because
 * offers are a collection of their own.
 */
const makeOffers = (bids: CrmRow[]) =>
  bids.flatMap(bid =>
    ['T1', 'T2'].map((tenderIn, nth): CrmRow => ({
      id: String(bid.prjBidId * 10 + nth),
      ...belonging(bid),
      tenderIn,
      priceFirst: `${4680 + nth * 55}万元`,
      priceFinal: `${4590 + nth * 40}万元`,
      priceWeight: null,
      priceBid: null,
      priceOther: null,
      bidFlag: nth ? 'N' : null,
      openDate: bid.bidDate,
    })),
  )

/** Two loans for a bid that was won, and for every third one of the past. */
const loansOf = (bid?: CrmRow) =>
  !bid || (bid.bidFlag !== '1' && (bid.createDate || bid.prjBidId % 3))
    ? []
    : [0, 1].map(nth => ({
        number: `JK${bid.prjBidId}${nth + 1}`,
        customerName: bid.customerName,
        money: nth ? 300000 : 800000,
        back: nth ? 300000 : 500000,
        use: nth ? '中标服务费' : '投标保证金',
      }))

/**
 * Goes by the last digit of the loan number, which `loansOf` sets to 1 or 2. The sums have to
 * match `back` there: 300000 + 200000 for the first loan, 300000 for the second.
 */
function repaymentsOf(billId: string): CrmRow[] {
  const known = { reMaintainDate: daysAgo(3), reEmpId: 'crm125104' }
  // Spread after `known`, and only into a repayment that has been confirmed.
  const confirmed = { finRe: 'Y', confirmFlag: '2', confirmEmpId: '125108', confirmDate: daysAgo(2) }
  return billId.endsWith('1')
    ? [
        {
          id: `${billId}-1`,
          recTypeName: '投标保证金退回',
          reMoney: 300000,
          reDate: daysAgo(9),
          ...known,
          ...confirmed,
        },
        { id: `${billId}-2`, recTypeName: '转履约保证金', reMoney: 200000, reDate: daysAgo(4), ...known, finRe: 'R' },
      ]
    : [
        {
          id: `${billId}-1`,
          recTypeName: '抵扣中标服务费',
          reMoney: 300000,
          reDate: daysAgo(5),
          ...known,
          confirmFlag: '',
        },
      ]
}

/** Bids with their products, rivals and loans, and the office that measures their prices. */
export default function bids(demo: Demo) {
  const { customers, projects } = recordsOf(demo)
  for (const [name, meanings] of Object.entries(dictionaries)) demo.crmDictionary(name, meanings)
  // Has to come before products, offers and measurements, since all three are made from these
  // rows.
  const known = collection(makeBids(projects.rows), 'prjBidId')
  const products = collection(makeProducts(known.rows), 'id')
  const offers = collection(makeOffers(known.rows), 'id')

  // Registers a query whose whole answer is a list; paging is left to calls that register
  // themselves.
  const find = (operation: string, rows: (data: Record<string, any>) => object[]) =>
    demo.crm(`POST /crm-service/${operation}`, ({ data }) => crmOk(rows(data)))

  find('findCrmBaseTenderCustomer', () => tenderers)
  find('findCrmProductClassList', () => classes)
  // Somebody's customers are those of their projects.
  find('findMyCustomerList', ({ employeeId, queryCriteria }) =>
    customers.rows.filter(
      row =>
        holds(row, queryCriteria, 'customerName') &&
        projects.rows.some(one => one.salesEmpId === employeeId && one.customerId === row.customerId),
    ),
  )

  demo.crm('POST /crm-service/findCrmProjectBid', call => {
    const { employeeId, queryCriteria, startDate, endDate, pageNum, pageSize } = call.data
    // A salesperson sees their own bids; any other job sees them all.
    const seesAll = demo.person(employeeId)?.job !== '销售员'
    // A bid is often filed before the day of its tender.
    const isBetween = (entered: string) => entered >= startDate && entered.slice(0, 10) <= endDate
    const wanted = known.rows.filter(
      row =>
        (seesAll || row.salesEmpId === employeeId) &&
        isBetween(row.createDate ?? row.inputDate) &&
        holds(row, queryCriteria, 'bidNo', 'customerName', 'customerZdName'),
    )
    // The blank fields come first, so a row's own values win and whatever it lacks is sent as
    // null.
    const list = paged(wanted, call).map(row => ({
      ...blank,
      ...row,
      customerZdShortname: customers.find(row.customerZdId)?.customerShortname,
    }))
    // With 50 matches and pages of 20, page 2 gives 40 < 50 and there is more; page 3 gives 60 and
    // there is not.
    return crmOk({ list, hasNextPage: pageNum * pageSize < wanted.length })
  })
  // No operation for removal is given, and `bidOf` relies on that: a measurement finds its bid by
  // `billNo`.
  answerWrites(demo, known, { add: 'addCrmProjectBid', modify: 'modifyCrmProjectBid' })

  // Takes a collection and returns the query for it. The ids are compared strictly, and those of
  // the past are texts.
  const ofBid =
    ({ rows }: { rows: CrmRow[] }) =>
    ({ prjBidId }: Record<string, any>) =>
      rows.filter(row => row.prjBidId === prjBidId)
  find('findProjectBidItemList', ofBid(products))
  find('findProjectBidOfferList', ofBid(offers))
  // `born` ties a new product to the start of the price measurement.
  answerWrites(demo, products, {
    add: 'addBatchProjectBidItem',
    modify: 'modifyBatchProjectBidItem',
    remove: 'delBatchProjectBidItem',
    born: startMeasuring,
  })
  answerWrites(demo, offers, {
    add: 'addBatchProjectBidOffer',
    modify: 'modifyBatchProjectBidOffer',
    remove: 'delBatchProjectBidOffer',
  })

  find('findAuditList', ({ varParm1 }) => {
    const bid = known.rows.find(({ billNo }) => billNo === varParm1)
    return ['125107', '125108', '100106'].map((employeeNo, at) => {
      const { name, job } = demo.person(employeeNo)!
      // A bid created since the start has no approvals. One of the past has all three when its
      // flag is 1, otherwise the first alone.
      const passed = !bid?.createDate && (bid?.approvalFlag === '1' || at < 1)
      return {
        id: `${varParm1}-${at}`,
        auditId: passed ? 'Y' : null,
        auditName: passed ? name : null,
        auditNote: passed ? '同意投标' : null,
        empName: name,
        deptName: job,
      }
    })
  })

  // Bid 7050 is divisible by three, so it has the loans JK70501, with 800000 - 500000 = 300000
  // still out, and JK70502, with nothing left to return.
  find('findCrmInterfaceBapuBidConList', ({ prjBidId }) =>
    loansOf(known.find(prjBidId)).map(({ number, customerName, money, back, use }) => ({
      billId: number,
      customerName,
      deptName: '销售部',
      billDate: daysAgo(30),
      billType: use,
      bidMoney: 21000,
      unbackMoney: money - back,
      reMoneyA: back,
      perbondMoney: 200000,
    })),
  )
  // `billId` is the loan number that the list above sends.
  find('findCrmInterfaceBapuBidConDetailList', ({ billId }) => repaymentsOf(billId))
  find('findCrmSubclauseBillAndUpdate', ({ prjBidId }) =>
    loansOf(known.find(prjBidId)).map(({ number, customerName, money }, at) => ({
      billNo: number,
      customerName,
      moneys: money,
      accountBank: at ? '建设银行城南支行' : '工商银行矿区支行',
      acceptMan: at ? '华诚招标代理有限公司' : customerName,
      accountNo: `0502120900${at}4417`,
      unionBankNumber: `10216100${at}238`,
    })),
  )

  // A price is measured once there is a product. Each time that the office is urged, the measurement gets one station further.
  const measures = collection(
    known.rows
      .filter(bid => bid.meaProgressFlag)
      .map((bid): CrmRow => {
        // A running measurement has four of the six stations behind it, so urging it twice
        // finishes it.
        const passed = bid.meaProgressFlag === '2' ? stations : stations.slice(0, 4)
        return {
          bh: `CS${bid.prjBidId}`,
          bidId: bid.billNo,
          zjxh: bid.baseConfig,
          ...Object.fromEntries(passed.map(station => [station, `${bid.bidDate} 14:20:00`])),
        }
      }),
    'bh',
  )
  const bidOf = (measure: CrmRow) => known.rows.find(({ billNo }) => billNo === measure.bidId)!

  // Handed to `answerWrites` further up, which works because function declarations are hoisted. It
  // uses `measures`, a constant set only later, so it must not run before the setup has finished.
  function startMeasuring({ prjBidId, grade }: CrmRow) {
    const bid = known.find(prjBidId)
    // The flag lets the first product alone start a measurement; later ones leave it as it is. The
    // new one has just its first station, so five more are to come.
    if (bid && !bid.meaProgressFlag) {
      bid.meaProgressFlag = '1'
      measures.save({ bh: `CS${prjBidId}`, bidId: bid.billNo, zjxh: grade, auditDate: now() })
    }
    return {}
  }

  find('findPriceMeasureProgress', ({ bidId }) => measures.rows.filter(measure => measure.bidId === bidId))

  demo.route(
    `GET ${demo.settings.priceMeasureRoot}/jeecg-boot/jtcrm/vBapuCrmSalMcontTz/pushJgcs`,
    ({ data: { csbh, empNo } }) => {
      const measure = measures.find(csbh)
      if (!measure || !demo.person(empNo)) return auxRefuse('：测算单不存在')
      // The first station without a time, in the order of the list; that order is thus the course
      // of a measurement.
      const next = stations.find(station => !measure[station])
      if (!next) return auxRefuse('：测算已完成')
      measure[next] = now()
      // The last station gives the bid the same flags and unit price that a measured bid of the
      // past has.
      if (next === stations.at(-1))
        Object.assign(bidOf(measure), { meaProgressFlag: '2', csFlag: '1', unitPrice: 13200 })
      return auxOk()
    },
  )
}
