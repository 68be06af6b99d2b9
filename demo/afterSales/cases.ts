// What became of a feedback: the sheets of the departments, the goods' way to the factory and back, days and figures.
import { causes, problemTypes } from '../../src/areas/afterSales/feedback'
import type { WarrantyBill } from '../../src/areas/afterSales/orders'
import type { AbnormalProcessingSheet } from '../../src/areas/afterSales/processingSheet.vue'
import { noReturn, type ReturnShipmentRecord } from '../../src/areas/afterSales/returns'
import {
  collection,
  dayAfter,
  daysAgo,
  mayDecide,
  ok,
  pageOf,
  refuse,
  type Call,
  type Collection,
  type Demo,
} from '../kit'
import type { StoredFeedback } from './feedbacks'

/** What an entry keeps of each field that is sent. */
const columns = {
  backTime: 'BACK_TIME',
  backDescription: 'BACK_DESCRIPTION',
  demandTime: 'DEMAND_TIME',
  forwardingTime: 'FORWARDING_TIME',
  forwardingDescription: 'FORWARDING_DESCRIPTION',
  predictTime: 'PREDICT_TIME',
}

/**
 * Takes the day from a moment that begins with "yyyy-MM-dd"; a missing moment gives an empty
 * string. Such days can be compared as text, which the filters below rely on.
 */
const dayOf = (moment = '') => moment.slice(0, 10)
const hoursBetween = (from: string, to: string) => (Date.parse(to) - Date.parse(from)) / 3_600_000

/**
 * Builds on feedbacks and orders that are filled already, since the first sheets and returns are
 * made from them right here. It also writes back: goods on their way change the state of the
 * order.
 */
export function cases(demo: Demo, orders: Collection<WarrantyBill>, feedbacks: Collection<StoredFeedback>) {
  const isValid = ({ audStatus }: StoredFeedback) => audStatus === 'Y'
  const valid = feedbacks.rows.filter(isValid)
  const feedbackOf = (transNo: unknown) => feedbacks.rows.find(one => one.transNo === transNo)

  // Gathers the text for the head of a sheet: one line per problem, then the findings and the
  // cause, with empty ones left out. A missing engineer or order gives empty text instead of an
  // error.
  const infoOf = (one: StoredFeedback) => {
    const problems = one.itemS.map(({ PROBLEM_TYPE, DESCRIPTION }) => {
      // The type may be stored as a number or as text, hence String before comparing.
      const type = problemTypes.find(({ value }) => value === String(PROBLEM_TYPE))
      return `${type?.title ?? ''}：${DESCRIPTION}`
    })
    const cause = causes.find(({ value }) => value === one.analysisOfCauses)
    const engineer = demo.person(one.engineer)
    return {
      TRANS_NO: one.transNo,
      GET_INFOR: '现场反馈',
      MAKER_INFOR: engineer?.name ?? '',
      GRADE_INFOR: one.problemLevel,
      CDEPT_NAME: one.CUSTOMER_NAME,
      DEVICE_MODEL: orders.find(one.warrantyBillId)?.bracketType ?? '',
      MAIN_INFOR: [...problems, one.researchSituation, cause?.title].filter(Boolean).join('\n'),
      transNo: one.transNo,
      deptName: '售后服务部',
      dateGen: dayOf(one.createTime),
    }
  }

  // Sheets

  const sheetsFor = ({ transNo, createTime }: StoredFeedback): AbnormalProcessingSheet[] =>
    ['质量管理部', '装配工区'].map((deptName, at) => ({
      billNo: `${transNo}-${at + 1}`,
      transNo,
      deptName,
      empName: ['云质量', '曹装配'][at],
      verifyId: '未确认',
      resultProcess: '',
      resultDate: '',
      dateGen: dayOf(createTime),
      APPROVE_LIST: [],
    }))
  // Two sheets per feedback, numbered with -1 and -2 after its transNo. The feedback list gives
  // out the number with -1 as billNo, so this numbering must stay the same in both places.
  const sheets = collection(valid.flatMap(sheetsFor), 'billNo')
  // Of each pair the first sheet is filled in and approved, while the second stays open, so both
  // cases can be seen.
  for (const sheet of sheets.rows.filter(({ deptName }) => deptName === '质量管理部'))
    Object.assign(sheet, {
      verifyId: '已确认',
      resultProcess: '同批次立柱全部复检，不合格件退镀重镀。',
      resultDate: dayAfter(sheet.dateGen!, 2),
      APPROVE_LIST: [
        {
          approveStatus: '通过',
          deptName: '售后服务部',
          name: '奚经理',
          auditDate: dayAfter(sheet.dateGen!, 3),
          auditNote: '同意',
        },
      ],
    })
  // A feedback goes to the departments when it becomes valid.
  const sent = new Set(valid)
  // Adds the sheets of feedbacks that became valid since the last call, then returns the
  // collection. Handlers must read through this function, or a feedback just passed would have no
  // sheets. The set remembers the feedback objects themselves, so it depends on their being
  // changed in place; a replaced object would get its sheets twice.
  function allSheets() {
    for (const feedback of feedbacks.rows.filter(one => isValid(one) && !sent.has(one))) {
      sheets.rows.unshift(...sheetsFor(feedback))
      sent.add(feedback)
    }
    return sheets
  }
  // The condition at the end looks for the same feedback as the answer does, and the "!" on
  // feedbackOf relies on it.
  demo.on(
    'SHGL_cylb_getDetailByTransNo',
    ({ data }) => ({
      ...ok.beans(allSheets().rows.filter(({ transNo }) => transNo === data.transNo)),
      bean: infoOf(feedbackOf(data.transNo)!),
    }),
    { when: ({ data }) => feedbackOf(data.transNo) },
  )
  demo.on('SHGL_cylb_queryInfoByTransNo', ({ data }) => {
    const one = feedbackOf(data.transNo)
    return one ? ok.bean(infoOf(one)) : refuse('反馈单不存在')
  })

  // Sheets of old feedbacks

  demo.on('SHGL_JDWH_getData', call => {
    const { transNo = '', empName = '', deptName = '', dateGen = '' } = call.data
    // The right is tested for each row, so a caller without it gets an empty list, not a refusal.
    // Text filters match parts and pass everything when left out; dateGen must be the exact day.
    return ok(
      pageOf(
        allSheets(),
        call,
        one =>
          mayDecide(call.caller, 'processingSheet') &&
          one.transNo.includes(transNo) &&
          one.empName.includes(empName) &&
          one.deptName.includes(deptName) &&
          (!dateGen || one.dateGen === dateGen),
      ),
    )
  })
  demo.on('SHGL_JDWH_getById', ({ data }) => {
    const sheet = allSheets().find(data.billNo)
    return sheet ? ok.object(sheet) : refuse('反馈单不存在')
  })
  demo.on('SHGL_JDWH_oldList_getData', call => {
    const { transNo = '', customerNameStr = '', startTime } = call.data
    // Lists feedbacks, not sheets: those marked as old, from startTime on with that day included.
    // The second function shapes a row after the filter has seen the stored feedback.
    return ok(
      pageOf(
        feedbacks,
        call,
        one =>
          one.isOldOrder === '1' &&
          one.transNo.includes(transNo) &&
          one.CUSTOMER_NAME.includes(customerNameStr) &&
          (!startTime || dayOf(one.createTime) >= startTime),
        one => ({
          EID: one.eid,
          transNo: one.transNo,
          areaName: orders.find(one.warrantyBillId)?.areaName,
          CUSTOMER_NAME: one.CUSTOMER_NAME,
          BRACKET_TYPE: orders.find(one.warrantyBillId)?.bracketType,
          createTime: one.createTime,
        }),
      ),
    )
  })
  demo.decision('processingSheet', 'SHGL_JDWH_submit', ({ data }) => {
    const { billNo, resultProcess = '', empName = '', eid } = data
    const sheet = allSheets().find(billNo)
    // An eid is optional. One that finds nothing is refused before anything is written.
    const feedback = eid ? feedbacks.find(eid) : undefined
    if (!sheet || (eid && !feedback)) return refuse('反馈单不存在')
    // With an eid the sheet moves to that feedback's transNo but keeps its own billNo. Without one
    // the last argument is undefined, which Object.assign passes over.
    Object.assign(sheet, { resultProcess, empName, resultDate: daysAgo(0) }, feedback && { transNo: feedback.transNo })
    return ok({ returnMessage: '修改成功' })
  })

  // Goods

  let lastId = 90
  // The seeds take the ids 81 and 82, below the counter's start, so the first new record gets 91.
  // The first of them has a demand time and the second none.
  const returns = collection<ReturnShipmentRecord & { eId: string }>(
    valid.slice(0, 2).map(({ eid, createTime }, at) => ({
      ID: String(81 + at),
      eId: eid,
      BACK_TIME: dayAfter(dayOf(createTime), 4),
      BACK_DESCRIPTION: '立柱2根，随货附检验单。',
      DEMAND_TIME: at ? '' : dayAfter(dayOf(createTime), 7),
      FORWARDING_TIME: '',
      FORWARDING_DESCRIPTION: '',
      PREDICT_TIME: '',
    })),
    'ID',
  )
  demo.on('getBackFactoryTimeByEId', ({ data }) => {
    // The feedback's own id comes first; without it the order leads to its feedback. If neither is
    // found, no record matches and the list is empty.
    const eid = data.eId ?? feedbacks.rows.find(one => one.warrantyBillId === data.warrantyBillId)?.eid
    return ok.beans(returns.rows.filter(({ eId }) => eId === eid))
  })

  demo.on('getFcTimes', ({ data }) => ok.beans(returns.rows.filter(({ eId }) => eId === data.eId)))

  demo.on('SHGL_fcxx_submit', ({ data }) => {
    const feedback = feedbacks.find(data.eId)
    const order = orders.find(data.warrantyBillId)
    // An unknown order fails here too, as its id is then undefined, so both exist from here on.
    if (!feedback || order?.warrantyBillId !== feedback.warrantyBillId) return refuse('反馈单不存在')
    if (feedback.audStatus !== 'Y') return refuse('该反馈单尚未审核通过，不能返厂发运')
    const items = Object.values((data.itemS ?? {}) as Record<string, Record<string, string>>)
    // An FC item needs its day of return. Any other needs a demand time only when it is new,
    // because a known record may be changed without repeating it.
    const isMissing = ({ id, backTime, demandTime, stateInsert }: Record<string, string>) =>
      stateInsert === 'FC' ? !backTime : !id && !demandTime
    // All items are checked before the first is stored, so a refusal leaves nothing half written.
    if (items.some(isMissing)) return refuse('日期不能为空')
    for (const item of items) {
      // Only fields that were sent are changed. An item with id 81 and forwardingTime alone sets
      // FORWARDING_TIME and leaves BACK_TIME as it was, while a field sent empty is emptied.
      const sent = Object.entries(columns).filter(([name]) => name in item)
      const change = Object.fromEntries(sent.map(([name, column]) => [column, item[name]]))
      const known = returns.find(item.id)
      // A record that is not known starts from the blank one, so fields that were not sent are
      // still there.
      if (known) Object.assign(known, change)
      else returns.rows.push({ ...noReturn(), ...change, ID: String(++lastId), eId: feedback.eid })
      const state = item.forwardingTime ? 7 : 6
      // State 7 is not taken back: if one item has a forwarding time and the next has none, the
      // order stays at 7 and does not fall to 6.
      if (order.state !== 7) order.state = state
    }
    return ok({ returnMessage: '提交成功' })
  })
  demo.on('SHGL_fcxx_delete', ({ data }) =>
    returns.remove(data.id) ? ok({ returnMessage: '删除成功' }) : refuse('记录不存在'),
  )

  // Days

  demo.on('SHGL_cylb_getTimeNode', ({ data }) => {
    const order = orders.find(data.warrantyBillId)
    if (!order) return refuse('报修单不存在')
    // An order without a feedback still gets an answer, with the creation time empty and no
    // department days.
    const feedback = feedbackOf(order.TRANSNO)
    return ok.object({
      claimTime: {
        claimAddTime: order.addTime,
        claimResponseTime: '报修后1小时内',
        claimAttendanceTime: '响应后48小时内',
        claimCreateTime: '到矿后24小时内',
        claimAuditDate1: '反馈后1天内',
        claimAuditDate2: '接收后1天内',
        claimDeptDate: '批示后3天内',
      },
      realityTime: {
        realityResponseTime: order.responseTime ?? '',
        realityAttendanceTime: '',
        realityCreateTime: feedback?.createTime ?? '',
        realityAuditDate1: '',
        realityAuditDate2: '',
        deptDateList: allSheets().rows.filter(sheet => sheet.resultDate && sheet.transNo === order.TRANSNO),
      },
    })
  })

  // Figures

  const within = ({ data: { startTime, endTime } }: Call, moment: string) =>
    (!startTime || dayOf(moment) >= startTime) && (!endTime || dayOf(moment) <= endTime)
  // Counts equal names in the order of their first appearance: a, b, a gives a 2 and b 1. A name
  // that never occurs is left out, not listed with 0.
  const counted = (names: string[]) => {
    const counts = new Map<string, number>()
    for (const name of names) counts.set(name, (counts.get(name) ?? 0) + 1)
    return ok.beans([...counts].map(([name, value]) => ({ name, value })))
  }
  demo.on('SHGL_xysjtj_getData', call =>
    counted(
      orders.rows
        .filter(({ addTime, responseTime }) => responseTime && within(call, addTime))
        .map(({ addTime, responseTime }) => {
          const hours = hoursBetween(addTime, responseTime!)
          // The position plus one is the limit in hours: 1.5 fails at 1 and fits at 2, so it falls
          // in the second group. Exactly 1 is still in the first, and above 3 none fits.
          return ['一小时以内', '两小时以内', '三小时以内'].find((_, at) => hours <= at + 1) ?? '超过三小时'
        }),
    ),
  )
  demo.on('SHGL_wtlxtj_getData', call =>
    counted(
      feedbacks.rows
        .filter(({ createTime }) => within(call, createTime))
        .flatMap(({ itemS }) => itemS)
        .map(({ PROBLEM_TYPE }) => problemTypes.find(({ value }) => value === String(PROBLEM_TYPE))!.title),
    ),
  )
}
