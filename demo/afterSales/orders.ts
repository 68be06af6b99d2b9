// The mines' repair orders on their way: a review gives each to an engineer, who solves it at the mine.
import { moves, reviewCompanies, type ReviewCompany, type WarrantyBill } from '../../src/areas/afterSales/orders'
import {
  collection,
  file,
  mayDecide,
  momentAgo,
  NOT_YOURS,
  now,
  ok,
  pageOf,
  refuse,
  type Call,
  type Demo,
  type Person,
} from '../kit'
import { png } from '../png'
import { customers } from '../trade'
import { erpCustomers } from './customers'

/** The newest first: how many there are, who answers them, how far they have come, and with which engineer. */
const piles: [count: number, company: ReviewCompany, state: WarrantyBill['state'], engineer?: string][] = [
  [4, 'VQ', 1],
  [2, 'YY', 1],
  [1, 'YY', 0],
  [3, 'VQ', 2, '100141'],
  [2, 'VQ', 4, '100141'],
  [2, 'VQ', 2, '100142'],
  [2, 'YY', 2, '105108'],
  [1, 'YY', 4, '105117'],
  [1, 'VQ', 3],
  [22, 'VQ', 5, '100141'],
  [5, 'YY', 5, '105108'],
  [14, 'VQ', 8, '100142'],
]

/**
 * Models, problems, askers and words are picked by the order's index modulo a length, so the same
 * data comes out at each start.
 */
const models = ['ZY6400/17/35D', 'ZF8000/18/35', 'ZY10000/26/55D', 'ZYG6800/20/40']
const problems: [problem: string, solution: string][] = [
  ['立柱下腔渗液，支撑力下降。', '更换立柱下腔密封圈，保压30分钟无渗漏。'],
  ['推移千斤顶动作缓慢，移架跟不上采煤机。', '清洗推移回路过滤器，更换堵塞的操纵阀片。'],
  ['护帮板铰接销轴脱落，\n护帮板无法收回。', '补装销轴和开口销，检查其余支架的销轴。'],
  ['操纵阀内漏，支架自动降架。', '更换操纵阀阀芯，试压合格。'],
  ['侧护板变形，相邻支架间隙过大。', '现场校正侧护板，更换弹簧套筒。'],
]
const askers = ['田机电', '石综采', '丁调度', '贾队长']
const words = ['响应及时，问题当天解决。', '服务态度好。', '', '工程师经验丰富，希望备件再充足一些。']

/**
 * Keeps the ERP customers whose name is also among the mines of the trade customers, so that both
 * areas speak of the same mines.
 */
const mines = erpCustomers.filter(({ customerName }) => customers.some(({ mines }) => mines.includes(customerName)))
/** The departments of the after-sales people. */
const departments: Record<ReviewCompany, string> = { VQ: '10008', YY: '10504' }
/**
 * The reviewer entered on past orders, by the company that answers.
 */
const reviewers: Record<ReviewCompany, string> = { VQ: '100143', YY: '105109' }

/**
 * Translates a person into the field names of an order; used for the sample orders as well as for
 * a new assignment.
 */
const engineerFields = ({ employeeNo, name, officeTel }: Person) => ({
  afterSalePersonId: employeeNo,
  AFTERSALEPERSONNAME: name,
  afterSalePersonTel: officeTel,
})

/**
 * Turns the piles into single orders. The index serves as age, as part of the number and as the
 * key to the sample texts, so moving a pile changes all the orders after it.
 */
function past(demo: Demo): WarrantyBill[] {
  const person = (employeeNo: string) => demo.person(employeeNo)!
  // Repeats each pile without its count: [4, 'VQ', 1] becomes four times ['VQ', 1], at indexes 0
  // to 3.
  const all = piles.flatMap(([count, ...pile]) => Array.from({ length: count }, () => pile))
  return all.map(([company, state, engineer], at) => {
    // The last two mines get no orders. There must be more than two mines, or the remainder gives
    // no usable index.
    const { customerCode, cdeptCode, customerName, areaName } = mines[at % (mines.length - 2)]
    const [problemDescription, solveContent] = problems[at % problems.length]
    // Numbers fall as orders get older: index 0 gives BX2600800, index 7 gives BX2600793.
    const id = `BX26${String(800 - at).padStart(5, '0')}`
    // The remainders keep the digits in shape: index 4 is reported at 08:46:00. The number of
    // pictures runs from 0 to 3, so index 2 lists BX2600798-1.png and BX2600798-2.png, joined by a
    // comma.
    const order: WarrantyBill = {
      warrantyBillId: id,
      state,
      areaName,
      CUSTOMERNAME: customerName,
      customerId: customerCode,
      cdeptCode,
      bracketType: models[at % models.length],
      problemDescription,
      attachmentInformation: Array.from({ length: at % 4 }, (_, picture) => `${id}-${picture + 1}.png`).join(),
      ADDUSERNAME: askers[at % askers.length],
      ADDUSERTEL: `1390357${String(1200 + at * 7)}`,
      addTime: momentAgo(at, `0${7 + (at % 3)}:${10 + (at % 5) * 9}:00`),
      responseCompany: company,
      score: 0,
      isSceneOfSolve: '0',
    }
    // States 0 and 1 are still unreviewed. The answer falls between 10:30 and 15:30, after the
    // report, which comes before 10:00 with the same offset.
    if (state > 1) {
      const { employeeNo, name } = person(reviewers[company])
      const responseTime = momentAgo(at, `1${at % 6}:30:00`)
      Object.assign(order, { auditorId: employeeNo, AUDITORNAME: name, auditOpinion: '情况属实', responseTime })
    }
    if (engineer) Object.assign(order, engineerFields(person(engineer)))
    // Two of three solved orders are rated, so some are left to try the rating on. Index 19 has
    // remainder 3 by four and gets score 2 with the fourth text; index 18 divides by three and
    // stays unrated.
    if (state === 5) {
      Object.assign(order, { isSceneOfSolve: '1', solveContent })
      if (at % 3)
        Object.assign(order, {
          score: 5 - (at % 4),
          evaluationContent: words[at % 4],
          evaluationTime: momentAgo(at - 1, '09:00:00'),
        })
    }
    return order
  })
}

/**
 * Sets up the orders and their handlers and returns the collection, because the mine's pages and
 * the cases work on the same orders.
 */
export function repairOrders(demo: Demo) {
  const orders = collection(past(demo), 'warrantyBillId', 'state')
  // Membership goes by department number, not by the company of the person.
  const isOf = ({ deptNo }: Person, company: ReviewCompany) => deptNo === departments[company]

  // A filter that is absent or empty lets the order pass; those given must all hold.
  const isAsked = (order: WarrantyBill, { data, caller }: Call) => {
    const { state, responseCompany, afterSalePersonId, fuzzyQuery } = data
    // The engineer's name is missing before assignment, hence the optional call below.
    const texts = [order.CUSTOMERNAME, order.bracketType, order.ADDUSERNAME, order.AFTERSALEPERSONNAME]
    if (responseCompany && order.responseCompany !== responseCompany) return false
    if (afterSalePersonId && order.afterSalePersonId !== afterSalePersonId) return false
    if (fuzzyQuery && !texts.some(text => text?.includes(fuzzyQuery))) return false
    if (!state) return true
    // '-1' stands for state 2 and above. Other states are compared as text, because the request
    // carries strings and the order numbers.
    if (state === '-1') return order.state >= 2
    // What was handed over waits as well.
    if (responseCompany && state === '1') return waits(order, caller)
    return String(order.state) === state
  }
  // Asks for the right to decide by the department of the company that answers now, so a handover
  // also changes who may review.
  const decides = (person: Person | undefined, { responseCompany }: WarrantyBill) =>
    mayDecide(person, 'minesOrder', departments[responseCompany])
  // Both must hold: the company can still move the order from its present state, and the person
  // may decide for that company.
  const waits = (order: WarrantyBill, person?: Person) =>
    (moves[order.responseCompany].from as number[]).includes(order.state) && decides(person, order)
  // Shared by the lists, which differ only in the extra condition. The added names go on a copy,
  // so the stored order stays as it is.
  const list = (call: Call, fits: (order: WarrantyBill) => boolean = () => true) => {
    const shown = (order: WarrantyBill) => ({
      ...order,
      responseCompanyName: reviewCompanies[order.responseCompany],
      transNo: order.TRANSNO,
    })
    return ok(pageOf(orders, call, order => isAsked(order, call) && fits(order), shown))
  }
  demo.on('SHGL_cylb_getList', call => list(call))
  demo.on('getListByBaoxiu', call => list(call))
  // This condition is no optional filter: without the flag in the request no order matches.
  demo.on('SHGLXCJJ_getData', call => list(call, order => order.isSceneOfSolve === call.data.isSceneOfSolve))
  demo.on('SHGL_cylb_getById', ({ data }) => {
    const order = orders.find(data.warrantyBillId)
    return order ? ok.object(order) : refuse('报修单不存在')
  })
  // Counts with the same rule as the waiting list, so the badge and the list agree. The person is
  // looked up by number because no caller is at hand here.
  for (const [code, company] of [
    ['bxsh', 'VQ'],
    ['yybxsh', 'YY'],
  ] as const)
    demo.count(
      code,
      employeeNo =>
        orders.rows.filter(order => order.responseCompany === company && waits(order, demo.person(employeeNo))).length,
    )

  // The reviews

  demo.on('get_GCS_info', call => {
    const { company, fuzzyQuery = '' } = call.data
    // The search text is matched against number and name joined together, so either finds the
    // engineer; an empty text finds all of them.
    const engineers = demo.people.filter(
      person =>
        person.job === '售后工程师' &&
        (!company || isOf(person, company)) &&
        `${person.employeeNo}${person.name}`.includes(fuzzyQuery),
    )
    return ok(
      pageOf(collection(engineers, 'employeeNo'), call, undefined, ({ employeeNo, name, officeTel }) => ({
        userCode: employeeNo,
        userName: name,
        iphone: officeTel,
      })),
    )
  })

  // One call with two uses: without a state it changes the engineer, with a state it records a
  // review.
  demo.on('submitWarrant', ({ data, caller }) => {
    const order = orders.find(data.warrantyBillId)
    if (!order) return refuse('报修单不存在')
    const engineer = demo.person(data.afterSalePersonId)
    const tel = String(data.afterSalePersonTel ?? '')
    // The telephone number sent along replaces the one of the person, and becomes empty if none
    // was sent. With an unknown engineer there is nothing to assign.
    const given = engineer && { ...engineerFields(engineer), afterSalePersonTel: tel }
    const isOurs = engineer && isOf(engineer, order.responseCompany)

    // Tested for undefined and not for falsiness, because 0 is a real decision: the handover.
    if (data.state === undefined) {
      // Engineers give their own orders to each other.
      if (!decides(caller, order) && !mayDecide(caller, order.afterSalePersonId)) return refuse(NOT_YOURS)
      if (!isOurs) return refuse('请选择售后工程师')
      if (order.state > 2) return refuse('工程师已到场或报修单已处理，不能更换')
      Object.assign(order, given)
      return ok({ returnMessage: '修改成功' })
    }

    // The after-sales company names who is to answer; the hydraulics company only decides on its own.
    const from: ReviewCompany = data.responseCompany ? 'VQ' : 'YY'
    // The checks run before the move, so a refused review leaves the order untouched.
    const auditor = demo.person(data.auditorId)
    const state = Number(data.state) as WarrantyBill['state']
    // The state must be one that this company may decide on; text that is no number becomes NaN
    // and is refused here.
    if (!auditor || order.responseCompany !== from || !(moves[from].to as number[]).includes(state))
      return refuse('参数错误')
    if (!decides(caller, order)) return refuse(NOT_YOURS)
    // Only state 2 sends somebody out, so other decisions need no engineer.
    if (state === 2 && !isOurs) return refuse('请选择售后工程师')
    // The move is given the states it may start from; a failed move is answered as already
    // reviewed. The last two entries spread nothing unless their state applies: 2 adds the
    // engineer, 0 passes the order to the other company.
    const moved = orders.move(order.warrantyBillId, moves[from].from, state, {
      auditorId: auditor.employeeNo,
      AUDITORNAME: auditor.name,
      auditOpinion: data.auditOpinion ?? order.auditOpinion,
      responseTime: now(),
      ...(state === 2 && given),
      ...(state === 0 && { responseCompany: 'YY' }),
    })
    return moved ? ok({ returnMessage: state === 0 ? '传递成功' : '审核成功' }) : refuse('该报修单已审核')
  })

  // At the mine

  demo.on('SHGL_xylb_submit', ({ data, caller }) => {
    const { warrantyBillId, solveContent, isSceneOfSolve, state } = data
    // The form can only report a solution at the mine, so the flag and the state must be exactly
    // these strings.
    if (!solveContent || isSceneOfSolve !== '1' || state !== '5') return refuse('参数错误')
    // The right depends on the engineer assigned to the order, not on the department.
    if (!mayDecide(caller, orders.find(warrantyBillId)?.afterSalePersonId)) return refuse(NOT_YOURS)
    const solved = orders.move(warrantyBillId, moves.engineer.from, 5, { solveContent, isSceneOfSolve })
    return solved ? ok({ returnMessage: '提交成功' }) : refuse('该报修单已处理')
  })

  // Any picture name of an order gets the same drawing, so the attachments need no files.
  demo.route(`GET ${demo.settings.repairImgUrl}BX{}`, () => file(picture, 'image/png'))
  return orders
}

/** A support between roof and floor. */
const picture = png(480, 360, (x, y) => {
  // The remainder makes a jagged roof whose edge falls from 70 to almost 85 and starts again each
  // 90 pixels; below 310 is the floor.
  const isRoof = y < 70 + (x % 90) / 6 || y > 310
  // Two props around x 140 and 320, with a half width of 14 above y 200 and 22 from there down.
  const isProp = y > 90 && [140, 320].some(at => Math.abs(x - at) < (y < 200 ? 14 : 22))
  const isCanopy = y > 84 && y < 104 && x > 60 && x < 420
  // Rock is tested first, so it covers steel where the two overlap.
  if (isRoof) return [46, 48, 54]
  return isProp || isCanopy ? [214, 160, 44] : [112, 118, 128]
})
