// The engineers' quality feedbacks: written for an order, passed by the regional manager and then by the review.
import {
  causes,
  isConstructionNo,
  noCustomer,
  noReport,
  only,
  type Feedback,
  type AbnormalFeedbackRow,
  type FeedbackStatus,
} from '../../src/areas/afterSales/feedback'
import type { WarrantyBill } from '../../src/areas/afterSales/orders'
import {
  collection,
  daysAgo,
  file,
  mayDecide,
  momentAgo,
  NOT_YOURS,
  now,
  ok,
  pageOf,
  refuse,
  status,
  type Call,
  type Collection,
  type Demo,
  type Matter,
  type Person,
} from '../kit'
import { png } from '../png'
import type { Site } from './customers'

/**
 * What is kept beyond the form itself. engineer holds an employee number, and the pictures lie in
 * memory with their bytes.
 */
export interface StoredFeedback extends Feedback {
  eid: string
  transNo: string
  audStatus: FeedbackStatus
  engineer: string
  createTime: string
  pictures: { fileName: string; type: string; bytes: Uint8Array }[]
}

/**
 * The blank forms decide which fields exist: a field missing from both is neither taken from a
 * call nor shown in the details.
 */
const reportKeys = Object.keys(noReport()) as (keyof Feedback)[]
const customerKeys = Object.keys(noCustomer()) as (keyof Feedback)[]
/** Given by the order, or by the reviewer. */
const kept = ['warrantyBillId', 'customerNo', 'customerId', 'cdeptCode', 'isOldOrder', 'imgs', 'itemS']

/** Who decides what waits in a state, and where it can go from there. */
const decisions: Partial<Record<FeedbackStatus, { by: Matter; to: FeedbackStatus[] }>> = {
  M: { by: 'feedbackOfRegion', to: ['N', 'U'] },
  N: { by: 'feedback', to: ['Y', 'F'] },
}

/**
 * Given out by position: one U, two M, two N, one F and eight Y, then from the start again. Each
 * step of the process thus has something to show once there are enough orders.
 */
const past: FeedbackStatus[] = ['U', 'M', 'M', 'N', 'N', 'F', 'Y', 'Y', 'Y', 'Y', 'Y', 'Y', 'Y', 'Y']
const problems = ['立柱镀层起泡，活塞杆表面有锈点。', '推移千斤顶缸底焊缝渗液。', '护帮板铰接孔变形。']
const picture = png(480, 360, (x, y) => {
  // A dark wavy line around x = 240 that swings 30 pixels to either side. In the top row the sine
  // is 0 and x from 237 to 243 is dark.
  const isCrack = Math.abs(x - 240 - 30 * Math.sin(y / 23)) < 4
  return isCrack ? [60, 30, 24] : [150 + (y % 9), 152, 158]
})

/**
 * Orders and sites must be filled before this call, because the first feedbacks are made from them
 * here. The orders are also written to, both now and when a feedback is added.
 */
export function feedbacks(demo: Demo, orders: Collection<WarrantyBill>, sites: Collection<Site>) {
  const siteOf = ({ customerId, cdeptCode }: WarrantyBill) =>
    sites.rows.find(site => site.customerNo === customerId && site.cdeptCode === cdeptCode)
  // Without a site this is undefined, and spreading that adds nothing, so the blank customer
  // fields stay.
  const customerOf = (order: WarrantyBill) => {
    const site = siteOf(order)
    return site && { ...site, CDEPT_NAME: site.customerName }
  }

  let lastNo = 300
  // The first number is CD260301. Each call uses one up, so a feedback's number is fetched once
  // and then passed on.
  const nextNo = () => `CD26${String(++lastNo).padStart(4, '0')}`

  const all = collection<StoredFeedback>(
    orders.rows
      .filter(({ state }) => state === 8)
      .map((order, at) => {
        const level = 'ABC'[at % 3]
        const cause = causes[at % causes.length]
        const transNo = nextNo()
        // The order learns the number of its feedback; later the days of an order are found
        // through TRANSNO.
        Object.assign(order, { TRANSNO: transNo, APPROVALRECORD: `售后服务部 奚经理 已处理<br>${daysAgo(at * 3)}` })
        return {
          ...noReport(),
          ...noCustomer(),
          ...customerOf(order),
          CUSTOMER_NAME: order.CUSTOMERNAME,
          eid: String(700 - at),
          transNo,
          audStatus: past[at % past.length],
          engineer: order.afterSalePersonId!,
          createTime: momentAgo(at * 3, '16:20:00'),
          warrantyBillId: order.warrantyBillId,
          problemLevel: level,
          runPhase: String(1 + (at % 4)),
          isGuaranteePeriod: '1',
          state: String(1 + (at % 3)),
          constructionNo: `Z25-0${10 + at}A`,
          defectGrade: { A: '(1)严重缺陷', B: '(2)一般缺陷', C: '(3)轻微缺陷' }[level]!,
          itemS: [{ PROBLEM_TYPE: 1 + (at % 3), DESCRIPTION: problems[at % problems.length] }],
          researchSituation: '现场检查同批次支架，涉及2架，其余正常。',
          analysisOfCauses: cause.value,
          analysisOfCausesName: cause.title,
          solution: '1',
          solutionRemark: '返厂更换后重新试压。',
          isOldOrder: at % 4 === 3 ? '1' : '0',
          pictures: [{ fileName: `${transNo}-1.png`, type: 'image/png', bytes: picture }],
        }
      }),
    'eid',
    'audStatus',
  )

  // Reading

  const row = (one: StoredFeedback): AbnormalFeedbackRow => {
    // A feedback is only made from an existing order and for that order's engineer, which is what
    // the two "!" rest on.
    const order = orders.find(one.warrantyBillId)!
    const engineer = demo.person(one.engineer)!
    return {
      EID: one.eid,
      transNo: one.transNo,
      TRANS_NO: one.transNo,
      AUD_STATUS: one.audStatus,
      STATE: one.state,
      WARRANTY_BILL_ID: one.warrantyBillId,
      areaName: order.areaName,
      CUSTOMER_NAME: order.CUSTOMERNAME,
      BRACKET_TYPE: order.bracketType,
      NAME: engineer.name,
      afterSalePersonTel: engineer.officeTel,
      afterSalePersionId: engineer.employeeNo,
      addUserName: order.ADDUSERNAME,
      addUserTel: order.ADDUSERTEL,
      ADD_TIME: order.addTime,
      createTime: one.createTime,
      // The departments' sheets are numbered after it.
      ...(one.audStatus === 'Y' && { billNo: `${one.transNo}-1` }),
      wstate: order.state,
    }
  }
  // Only M and N have a decider. For the other states no matter is passed on, so callers look at
  // the state first where that counts.
  const decides = (person: Person | undefined, { audStatus }: Pick<StoredFeedback, 'audStatus'>) =>
    mayDecide(person, decisions[audStatus]?.by)
  // Asking for a waiting state, M or N, shows only what the caller may decide: someone with the
  // right for N alone gets an empty list for M. The other states, and a list without audStatus,
  // are open to all callers.
  const isAsked = (one: StoredFeedback, { data, caller }: Call) => {
    const { fuzzyQuery = '', transNo = '', audStatus, state, problemLevel, isOldOrder } = data
    const { CUSTOMER_NAME, BRACKET_TYPE, NAME, wstate } = row(one)
    return (
      `${CUSTOMER_NAME} ${BRACKET_TYPE} ${NAME}`.includes(fuzzyQuery) &&
      one.transNo.includes(transNo) &&
      (!audStatus || (one.audStatus === audStatus && (!decisions[one.audStatus] || decides(caller, one)))) &&
      (!state || String(wstate) === state) &&
      (!problemLevel || String(problemLevel).split(',').includes(one.problemLevel)) &&
      (!isOldOrder || (one.isOldOrder || '0') === isOldOrder)
    )
  }
  // The filter gets the stored feedback and the row is shaped afterwards.
  demo.on('SHGL_getExceptionInfoList', call => ok(pageOf(all, call, one => isAsked(one, call), row)))

  // Looks up the feedback named by eid and refuses if there is none, so the handlers that use it
  // start with one that exists.
  const found = (call: Call, answer: (one: StoredFeedback) => unknown) => {
    const one = all.find(call.data.eid)
    return one ? answer(one) : refuse('反馈单不存在')
  }
  demo.on('getfcfyDetailById', call =>
    found(call, one =>
      ok.bean({
        ...only(one, reportKeys),
        eid: one.eid,
        transNo: one.transNo,
        audStatus: one.audStatus,
        imgs: one.pictures.map(({ fileName }) => ({ FILE_NAME: fileName })),
      }),
    ),
  )
  demo.on('getUserInfo', call => found(call, one => ok.beans([only(one, customerKeys)])))
  demo.on('getWarningInfo', () =>
    ok.beans(orders.rows.map(({ warrantyBillId, bracketType }) => ({ warrantyBillId, bracketType }))),
  )

  const pictureRoot = `${demo.settings.baseUrl}feedback-pictures/`
  demo.on('SHGL_queryAttachment', ({ data }) => {
    // Either key will do, and an unknown one gives an empty list.
    const one = data.eid ? all.find(data.eid) : all.rows.find(({ transNo }) => transNo === data.transNo)
    return ok.beans(
      (one?.pictures ?? []).map(({ fileName }) => ({
        // The server breaks long addresses.
        imgageUrl: `${pictureRoot}\r\n${encodeURIComponent(fileName)}`,
        pcinfoId: one!.transNo,
        fileName,
      })),
    )
  })
  demo.route(`GET ${pictureRoot}{name}`, ({ params }) => {
    // The address holds only the file name, so names must differ across all feedbacks. Starting
    // each with its transNo sees to that.
    const stored = all.rows.flatMap(({ pictures }) => pictures).find(({ fileName }) => fileName === params.name)
    return stored ? file(stored.bytes, stored.type) : status(404)
  })

  // Writing

  const isOpen = ({ warrantyBillId, state }: WarrantyBill) =>
    state === 4 && !all.rows.some(one => one.warrantyBillId === warrantyBillId)
  // An order is open in state 4 as long as no feedback names it. The same test guards the adding
  // below, so what is offered here can also be written.
  demo.on('SHGL_ycfk_getUnFeedBackOfAll', ({ data }) =>
    ok.beans(orders.rows.filter(order => order.afterSalePersonId === data.afterSalePersonId && isOpen(order))),
  )
  demo.on('SHGL_ycfk_getCustomer', ({ data }) => {
    // The lookup reads just these two fields, so a partial order is enough. What the call names
    // customerNo is the order's customerId.
    const site = customerOf({ customerId: data.customerNo, cdeptCode: data.cdeptCode } as WarrantyBill)
    return ok.beans(site ? [site] : [])
  })

  // Takes the form fields that came along, except those the order or the reviewer sets. Fields not
  // sent are absent from the result and so leave stored values alone. itemS is the exception: it
  // is always rebuilt, so a change has to send the full list of problems.
  const sent = (data: Call['data']): Partial<StoredFeedback> => ({
    ...Object.fromEntries(
      [...reportKeys, ...customerKeys].filter(key => key in data && !kept.includes(key)).map(key => [key, data[key]]),
    ),
    itemS: Object.values((data.itemS ?? {}) as Record<string, Record<string, string>>).map(item => ({
      PROBLEM_TYPE: item.problemType,
      DESCRIPTION: item.description,
    })),
  })
  // Gives the refusal to return, or undefined when a level is there and the construction number
  // has the right form.
  const fault = ({ constructionNo, problemLevel }: Call['data']) =>
    problemLevel && isConstructionNo(String(constructionNo)) ? undefined : refuse('反馈单信息不完整')

  demo.on('SHGL_ycfk_add', ({ data }) => {
    const order = orders.find(data.warrantyBillId)
    // Only the engineer the order was given to can write its feedback.
    if (!order || order.afterSalePersonId !== data.userCode) return refuse('报修单不存在')
    if (!isOpen(order)) return refuse('该报修单已反馈')
    const wrong = fault(data)
    if (wrong) return wrong
    // Later entries win: blanks first, then what was sent, then what the order and the server
    // decide. Moving the sent fields further down would let a call override the values set here.
    const { eid, transNo } = all.save({
      ...noReport(),
      ...noCustomer(),
      ...sent(data),
      warrantyBillId: order.warrantyBillId,
      customerNo: order.customerId,
      cdeptCode: order.cdeptCode,
      customerId: data.customerId,
      cid: data.customerId,
      CUSTOMER_NAME: data.customerNameStr,
      transNo: nextNo(),
      audStatus: 'U',
      engineer: data.userCode,
      createTime: now(),
      pictures: [],
    })
    // State 8 closes the order to a second feedback, and TRANSNO ties the two together.
    Object.assign(order, { state: 8, TRANSNO: transNo })
    return ok.bean({ eid, transNo })
  })

  demo.on('SHGL_ycfk_update', call =>
    found(call, one => {
      // Engineers also finish what a colleague began. Whatever code comes along, a change decides nothing.
      const mayChange =
        one.audStatus === 'U'
          ? mayDecide(call.caller, 'feedbackDraft')
          : one.audStatus === 'M' && decides(call.caller, one)
      if (!mayChange) return refuse('该反馈单不能修改')
      const wrong = fault(call.data)
      if (wrong) return wrong
      // The object is changed in place. The sheets remember feedbacks by object, so it should not
      // be replaced by a copy.
      Object.assign(one, sent(call.data))
      return ok({ returnMessage: '修改成功' })
    }),
  )

  // Only U can be handed in, so a second click is refused. One that the region sent back to U can
  // be handed in again.
  demo.decision('feedbackDraft', 'SHGL_ycfk_saveVerify', ({ data }) =>
    data.audStatus === 'M' && all.move(data.eid, ['U'], 'M')
      ? ok({ returnMessage: '提交成功' })
      : refuse('该反馈单已提交'),
  )

  demo.on('yhfksh_updateAudit', call =>
    found(call, one => {
      const { audStatus, isOldOrder } = call.data
      const decision = decisions[one.audStatus]
      // The step must be allowed from the present state: N may go to Y or F, but not to U. This is
      // asked before the right, so a feedback that has moved on is reported as decided to
      // everyone.
      if (!decision?.to.includes(audStatus)) return refuse('该反馈单已审核')
      if (!decides(call.caller, one)) return refuse(NOT_YOURS)
      // The mark for old orders changes only if it was sent. With Y the departments' sheets follow
      // when they are next read.
      Object.assign(one, { audStatus, ...(isOldOrder && { isOldOrder }) })
      return ok({ returnMessage: '审核成功' })
    }),
  )

  demo.route(`POST ${demo.settings.baseUrl}app/ExceptionInfo/doUpload`, ({ data, files }) => {
    // The field called eid carries the transNo here.
    const one = all.rows.find(({ transNo }) => transNo === data.eid)
    if (!one) return status(400)
    for (const { type, bytes } of files) {
      // The name joins the number, the digits of the moment, the position and the ending from the
      // type: a second image/png ends in "-2.png". After a deletion a position can come again, and
      // then the moment keeps the names apart.
      const fileName = `${one.transNo}-${now().replace(/\D/g, '')}-${one.pictures.length + 1}.${type.split('/')[1]}`
      one.pictures.push({ fileName, type, bytes })
    }
    return ok()
  })
  demo.on('SHGL_ycfk_deleteImg', ({ data }) => {
    const one = all.rows.find(({ transNo }) => transNo === data.transNo)
    // An unknown feedback and an unknown file both give -1, so one test covers them. Past it the
    // feedback is certain to exist.
    const at = one?.pictures.findIndex(({ fileName }) => fileName === data.fileName) ?? -1
    if (at < 0) return refuse('附件不存在')
    one!.pictures.splice(at, 1)
    return ok({ returnMessage: '删除成功' })
  })

  demo.count(
    'yhfksh',
    employeeNo => all.rows.filter(one => one.audStatus === 'N' && decides(demo.person(employeeNo), one)).length,
  )
  // The collection itself is returned, not a copy, so whoever holds it sees later feedbacks and
  // decisions too.
  return all
}
