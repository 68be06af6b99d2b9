/*
 * Handles maintenance plans, the results submitted for their items, and requests to swap the dates
 * of two plans. The three collections are made for a company on its first call and then kept, so
 * later calls see earlier changes. A periodic plan is begun and ended by calls of its own, while a
 * planned one advances as results are saved. Both then wait in progress 4 for a decision: either
 * kind can be accepted, but only a planned one can be sent back. An exchange touches only periodic
 * plans that haven't begun.
 */
import { arePictures } from '../ehs/state'
import {
  byCompany,
  collection,
  daysAgo,
  mayDecide,
  momentAgo,
  NOT_YOURS,
  now,
  ok,
  pageOf,
  refuse,
  type Call,
  type Demo,
} from '../kit'
import { png } from '../png'
import { workDescOf, type Machine } from './machines'
import type { Equipment } from './state'

/**
 * A plan carries its own items; results are kept apart and refer to it by `planId`.
 */
interface Plan {
  id: string
  machineId: string
  /** 1 planned, 2 periodic. */
  type: 1 | 2
  planDate: string
  beginDate?: string
  endDate?: string
  /** 1 waiting, 2 begun, 3 failed, 4 finished, 5 done. */
  completeProgress: 1 | 2 | 3 | 4 | 5
  items: Schedule[]
  planFraction?: string
  planEvealute?: string
  failRemark?: string
}

/**
 * An item of a plan. Its id begins with that of the plan, so it is unique across plans.
 */
interface Schedule {
  id: string
  position: string
  maintenanceStandard: string
}

/**
 * Work submitted for one item, tied to it by `planId` and `scheduleId` together.
 */
interface Result {
  id: string
  planId: string
  scheduleId: string
  employeeNo: string
  maintenanceAlway: string
  participant: string
  resultPic: string
  statePic?: string
  /** 2 submitted, 3 failed, 5 done. */
  status: 2 | 3 | 5
  failRemark?: string
}

/**
 * A request to swap the dates of two periodic plans. The machines are noted with it, but the dates
 * are read from the plans only on approval.
 */
interface Exchange {
  id: string
  planId: string
  bePlanId: string
  machineId: string
  beMachineId: string
  employeeNo: string
  employeeName: string
  applyReason: string
  createDate: string
  /** 0 waiting, 1 approved, 2 rejected. */
  flag: 0 | 1 | 2
  fczgReason?: string
}

/**
 * One drawn picture that serves as the photo of all past results.
 */
const photo = png(320, 200, (x, y) => [90, 120 + (x % 70), 130 + (y % 50)]).toString('base64')

const greasing = Array.from({ length: 12 }, (_, at) => [String(at + 1), `第${at + 1}号油嘴加注润滑脂`] as const)
const pump = [
  ['泵站', '清洗吸油滤芯'],
  ['泵站', '化验液压油，必要时更换'],
  ['操作台', '校验压力表'],
] as const
const spindle = [
  ['主轴', '测量主轴跳动'],
  ['电气柜', '清扫散热风扇'],
] as const

/** With how many items have been submitted. */
const past: [string, Plan['type'], number, Plan['completeProgress'], readonly (readonly [string, string])[], number][] =
  [
    ['B-001', 2, -3, 1, pump, 0],
    ['B-001', 1, -5, 1, pump.slice(1), 0],
    ['A-001', 2, 1, 2, greasing, 12],
    ['A-101', 2, 0, 2, spindle, 2],
    ['A-102', 2, 0, 2, spindle, 2],
    ['A-002', 1, 2, 2, spindle, 1],
    ['B-001', 1, 30, 5, pump.slice(2), 1],
    ['B-003', 2, -1, 1, pump, 0],
    ['B-002', 2, 1, 4, pump, 3],
    ['B-101', 1, 1, 4, pump, 3],
    ['B-102', 2, -8, 1, spindle.slice(1), 0],
  ]

/**
 * Builds plans and results for all machines first and picks the plans of the given ones at the
 * end. Ids are therefore the same for every company, and plan 2998 can be counted on below.
 */
function pastPlans(machines: Machine[]) {
  const results: Result[] = []
  const plans = past.map(([machineId, type, days, completeProgress, items, submitted], at): Plan => {
    const id = String(3000 - at)
    // Two digits are added to the id of the plan: the first item of 3000 is 300010, the twelfth of
    // 2998 is 299821. Starting from 10 keeps the length equal for up to 90 items.
    const schedules = items.map(([position, maintenanceStandard], item) => ({
      id: `${id}${item + 10}`,
      position,
      maintenanceStandard,
    }))
    // Only the first `submitted` items get a result; the others are still open.
    for (const { id: scheduleId } of schedules.slice(0, submitted))
      results.push({
        id: String(4000 + results.length),
        planId: id,
        scheduleId,
        employeeNo: machines.find(machine => machine.machineId === machineId)?.keeper ?? '',
        maintenanceAlway: '按标准保养',
        participant: '当班人员',
        resultPic: photo,
        status: completeProgress === 5 ? 5 : 2,
      })
    // Dates match the progress: a begin date from 2 on, an end date from 4 on. Negative days lie
    // ahead, so -3 is a plan due in three days.
    return {
      id,
      machineId,
      type,
      planDate: `${daysAgo(days)} 00:00:00`,
      completeProgress,
      items: schedules,
      ...(completeProgress > 1 && { beginDate: momentAgo(days, '08:00:00') }),
      ...(completeProgress > 3 && { endDate: momentAgo(days, '16:00:00') }),
    }
  })
  // One nozzle was forgotten.
  const last = results.findLast(({ planId }) => planId === '2998')!
  // Plan 2998 stays in progress 2 with one failed result, so it can't be ended until that item is
  // submitted again.
  Object.assign(last, { status: 3, failRemark: '油嘴没有擦净，照片看不清' })
  return { plans: plans.filter(({ machineId }) => machines.some(one => one.machineId === machineId)), results }
}

/** Maintenance of machines by plan, item by item. */
export function maintenance(demo: Demo, equipment: (call: Call) => Equipment) {
  // Starts as an empty holder for each company, because the plans depend on its machines and those
  // are known only with a call.
  const states = byCompany(() => ({ made: undefined as ReturnType<typeof make> | undefined }))
  function make(call: Call) {
    const { plans, results } = pastPlans(equipment(call).machines)
    return {
      plans: collection(plans, 'id', 'completeProgress'),
      results: collection(results, 'id'),
      exchanges: collection<Exchange>([], 'id', 'flag'),
    }
  }
  // The first call fills the holder, and later ones get the same collections. Calling `make`
  // directly would lose what has been changed.
  const plansOf = (call: Call) => (states(call).made ??= make(call))

  /** Of several results of an item the newest counts. */
  const resultOf = ({ results }: ReturnType<typeof make>, planId: string, scheduleId: string) =>
    results.rows.find(result => result.planId === planId && result.scheduleId === scheduleId)

  // A plan belongs to the keeper of its machine, who isn't necessarily the one who submits its
  // results.
  const isOwn =
    ({ machine }: Equipment, employeeNo: string) =>
    ({ machineId }: Plan) =>
      machine(machineId)!.keeper === employeeNo

  // Turns a plan into one row for each item. The row id joins both ids, as in 3000-300010, and
  // `status` is that of the result, undefined while nothing has been submitted.
  const itemsOf = (call: Call, plan: Plan) =>
    plan.items.map(({ id: scheduleId, position, maintenanceStandard }) => {
      const result = resultOf(plansOf(call), plan.id, scheduleId)
      return {
        ...plan,
        id: `${plan.id}-${scheduleId}`,
        items: undefined,
        planId: plan.id,
        scheduleId,
        position,
        maintenanceStandard,
        resultId: result?.id,
        status: result?.status,
      }
    })

  // With an `id` this begins a plan, without one it lists items.
  demo.on('planGetmaintenance2', call => {
    const state = equipment(call)
    const kept = plansOf(call)
    const { id, machineId, type, completeProgress, employeeNo } = call.data
    // Only a waiting periodic plan can be begun here. A planned one is refused, since `save`
    // begins it with its first result.
    if (id)
      return kept.plans.find(id)?.type === 2 && kept.plans.move(id, [1], 2, { beginDate: now() })
        ? ok()
        : refuse('保养计划已开始')
    const isMine = isOwn(state, employeeNo)
    // What failed is under way again.
    const isAsked = ({ completeProgress: now }: Plan) =>
      Number(completeProgress) ? String(now === 3 ? 2 : now) === completeProgress : now < 4
    // Asked for '2', the list has plans in 2 and in 3. With 0 or no progress given it has
    // everything below 4, so finished plans drop out.
    const rows = kept.plans.rows
      .filter(
        plan =>
          String(plan.type) === type && (machineId ? plan.machineId === machineId : isMine(plan)) && isAsked(plan),
      )
      .flatMap(plan => itemsOf(call, plan))
    // The rows become a collection of their own, so that a page counts items and not plans.
    return ok(pageOf(collection(rows, 'id'), call))
  })
  // Counts items of unfinished plans of both types, whether or not they have been submitted
  // already.
  demo.count('czg-by', (employeeNo, call) => {
    const isMine = isOwn(equipment(call), employeeNo)
    // Their list has each item by itself.
    return plansOf(call).plans.rows.flatMap(plan => (plan.completeProgress < 4 && isMine(plan) ? plan.items : []))
      .length
  })

  demo.on('maintenanceGetById', call => {
    const schedules = plansOf(call).plans.rows.flatMap(({ items }) => items)
    const found = schedules.find(({ id }) => id === call.data.id)
    return found ? ok.object(found) : refuse('保养项目不存在')
  })
  demo.on('maintResultGetById', call => {
    const result = plansOf(call).results.find(call.data.id)
    return result ? ok.object(result) : refuse('保养结果不存在')
  })

  // Shared by inserting and updating: without an id a new result is added, with one the known
  // result is written again.
  function save(call: Call, id?: string) {
    const kept = plansOf(call)
    const { planId, scheduleId, employeeNo, maintenanceAlway, participant, resultPicStr, statePicStr } = call.data
    const plan = kept.plans.find(planId)
    // Also refuses an unknown plan, for which there are no items to search.
    if (!plan?.items.some(item => item.id === scheduleId)) return refuse('保养项目不存在')
    // Finished and accepted plans take no more results, and a periodic one must have been begun. A
    // planned one may still be waiting or have failed, as the result itself moves it on.
    if (plan.completeProgress > 3 || (plan.type === 2 && plan.completeProgress === 1))
      return refuse('保养计划不在保养中')
    if (!maintenanceAlway || !participant) return refuse('保养信息不完整')
    if (!arePictures(resultPicStr) || (statePicStr && !arePictures(statePicStr))) return refuse('图片无法识别')
    // The status goes back to 2 and the remark is cleared, so an item that was sent back counts as
    // submitted again.
    kept.results.save({
      id,
      planId,
      scheduleId,
      employeeNo,
      maintenanceAlway,
      participant,
      resultPic: resultPicStr,
      ...(statePicStr && { statePic: statePicStr }),
      status: 2,
      failRemark: undefined,
    })
    // A planned one moves on by itself, with its first and its last item.
    if (plan.type === 1) {
      // Has to come after the saving, since it looks for the result just stored. Plan 2995 has one
      // of its two items submitted, so the other one makes it whole. After a rejection all its
      // results are at 3, and each item has to be submitted anew.
      const isWhole = plan.items.every(item => resultOf(kept, planId, item.id)?.status === 2)
      // Keeps the first begin date when a failed plan is taken up again.
      plan.beginDate ??= now()
      plan.completeProgress = isWhole ? 4 : 2
      if (isWhole) plan.endDate = now()
    }
    return ok()
  }
  demo.on('maintResultInsertProductMaintResult', call => save(call))
  // The result must already belong to the same plan and item. Otherwise an update could carry it
  // over to another item and leave its own without one.
  demo.on('maintResultUpdateProductMaintResult', call => {
    const { id, planId, scheduleId } = call.data
    const known = plansOf(call).results.find(id)
    const isSame = known?.planId === planId && known?.scheduleId === scheduleId
    return isSame ? save(call, id) : refuse('保养结果不存在')
  })

  // Ends a periodic plan, which isn't done by `save`. An item with no result, or with a failed
  // one, holds it back.
  demo.on('maintResultUpdatePlanEnd', call => {
    const kept = plansOf(call)
    const plan = kept.plans.find(call.data.id)
    if (plan?.type !== 2) return refuse('保养计划不存在')
    if (plan.items.some(item => resultOf(kept, plan.id, item.id)?.status !== 2)) return refuse('还有未保养的项目')
    return kept.plans.move(plan.id, [2], 4, { endDate: now() }) ? ok() : refuse('保养计划不在保养中')
  })

  // Managers

  /** The head of the factory decides about periodic plans, the supervisor about the others. */
  const decides = (call: Call, person = call.caller) => {
    // The counts pass in the person they are asked about; elsewhere the caller decides.
    const { machine } = equipment(call)
    return ({ type, machineId }: Plan) =>
      type === 2 ? mayDecide(person, 'periodicPlan', machine(machineId)!.factoryId) : mayDecide(person, 'plannedPlan')
  }
  // The button under which plans of each type wait for a decision; the counts further down use the
  // same codes.
  const button = { 1: 'sbzg', 2: 'fccz-by' }
  /** The director sees the plans of the own factory, the other two roles all. What waits for others isn't under one's button. */
  const concerns = (call: Call, employeeNo: string, role: string) => {
    // Plans in progress 4 under their own button are shown only to those who may decide about
    // them. In all other cases 'fccz-by' is held to the employee's factory, and other roles have
    // no limit.
    const { machine, staff } = equipment(call)
    return (plan: Plan) =>
      plan.completeProgress === 4 && role === button[plan.type]
        ? decides(call)(plan)
        : role !== 'fccz-by' || machine(plan.machineId)!.factoryId === staff(employeeNo)?.factoryId
  }
  // Repeats the progress as `status` and leaves out the items, which `planGetmaintenance` returns.
  const planRow = (call: Call, plan: Plan) => {
    const found = equipment(call).machine(plan.machineId)!
    return {
      ...plan,
      items: undefined,
      status: plan.completeProgress,
      workId: found.workId,
      factoryId: found.factoryId,
      workDesc: workDescOf(found),
      modelDesc: found.modelCode,
    }
  }
  demo.on('planGetById', call => {
    const plan = plansOf(call).plans.find(call.data.id)
    return plan ? ok.object(planRow(call, plan)) : ok()
  })
  // An `id` overrides the other filters and gives a page with that plan alone. Without one, type
  // and progress must both be given, or nothing matches.
  demo.on('planGetList', call => {
    const { id, completeProgress, machineId, type, employeeNo, btnCode } = call.data
    if (id)
      return ok(
        pageOf(
          plansOf(call).plans,
          call,
          plan => plan.id === id,
          plan => planRow(call, plan),
        ),
      )
    const isTheirs = concerns(call, employeeNo, btnCode)
    return ok(
      pageOf(
        plansOf(call).plans,
        call,
        plan =>
          String(plan.type) === type &&
          String(plan.completeProgress) === completeProgress &&
          (!machineId || plan.machineId === machineId) &&
          isTheirs(plan),
        plan => planRow(call, plan),
      ),
    )
  })
  // Items without a result are reported with status 1 here, whereas `planGetmaintenance2` leaves
  // their status undefined.
  demo.on('planGetmaintenance', call => {
    const plan = plansOf(call).plans.find(call.data.id)
    return plan
      ? ok.beans(itemsOf(call, plan).map(item => ({ ...item, status: item.status ?? 1 })))
      : refuse('保养计划不存在')
  })
  // Each button counts the plans of its type that wait for this person's decision.
  for (const [code, type] of [
    ['fccz-by', 2],
    ['sbzg', 1],
  ] as const)
    demo.count(code, (employeeNo, call) => {
      const person = demo.person(employeeNo)
      const { plans, exchanges } = plansOf(call)
      const isTheirs = decides(call, person)
      const waiting = plans.rows.filter(plan => plan.type === type && plan.completeProgress === 4 && isTheirs(plan))
      // Open exchange requests are added under 'sbzg' alone, and only for someone who may decide
      // about them.
      const asked =
        code === 'sbzg' && mayDecide(person, 'planExchange') ? exchanges.rows.filter(({ flag }) => !flag) : []
      return waiting.length + asked.length
    })

  /** The items share what becomes of their plan. */
  function decide(call: Call, type: Plan['type'], to: 3 | 5, also: Partial<Plan>) {
    // Common end of both decisions: accepts a plan with 5 or sends it back with 3.
    const { plans, results } = plansOf(call)
    const plan = plans.find(call.data.id)
    if (plan && !decides(call)(plan)) return refuse(NOT_YOURS)
    // The move stands last because it changes the plan: it must not happen for a plan of the wrong
    // type. Only progress 4 can be decided, so a second decision is refused.
    if (plan?.type !== type || !plans.move(plan.id, [4], to, also)) return refuse('保养计划不在待确认状态')
    // Passes the outcome on to all results of the plan. On acceptance `failRemark` is undefined,
    // which removes an older remark.
    for (const result of results.rows)
      if (result.planId === plan.id) Object.assign(result, { status: to, failRemark: also.failRemark })
    return ok()
  }
  // Only whole numbers without a sign pass, so '9.5', '-3' and a missing score are refused before
  // the plan is looked at.
  demo.on('planUpdateProductMaintenancePlanEvaluate', call => {
    const { planFraction, planEvealute } = call.data
    return /^\d+$/.test(planFraction) ? decide(call, 2, 5, { planFraction, planEvealute }) : refuse('评分不正确')
  })
  // For planned ones: 5 accepts, 3 sends back and needs a remark. Any other status ends in the
  // same refusal as a missing remark.
  demo.on('planUpdatePrecisePlanEnd', call => {
    const { status, failRemark } = call.data
    if (status === '5') return decide(call, 1, 5, {})
    return status === '3' && failRemark ? decide(call, 1, 3, { failRemark }) : refuse('请输入不合格意见')
  })

  // Plans that change places

  demo.on('applyInsertPlanExchange', call => {
    // Checks a request fully before saving it. The plans themselves stay unchanged until it is
    // approved.
    const { plans, exchanges } = plansOf(call)
    const { machine } = equipment(call)
    const { planId, bePlanId, employeeNo, employeeName, applyReason } = call.data
    const pair = [plans.find(planId), plans.find(bePlanId)]
    const [own, other] = pair
    // Both plans must exist, be periodic and still be waiting, since a date that has begun can't
    // be given away.
    if (!own || !other || pair.some(plan => plan!.type !== 2 || plan!.completeProgress !== 1))
      return refuse('只能调整未保养的定期计划', '-1')
    if (own === other) return refuse('请选择两台不同的设备', '-1')
    if (machine(own.machineId)!.workId !== machine(other.machineId)!.workId)
      return refuse('请选择同一个工区的设备', '-1')
    if (!applyReason) return refuse('请填写申请理由！', '-1')
    const isAsked = ({ id }: Plan) =>
      exchanges.rows.some(one => !one.flag && (one.planId === id || one.bePlanId === id))
    // A plan may be in one open request only, on either side of it; decided requests don't count.
    // Two open ones could otherwise move the same date twice.
    if (isAsked(own) || isAsked(other)) return refuse('该计划已有待批准的调整申请', '-1')
    exchanges.save({
      planId,
      bePlanId,
      machineId: own.machineId,
      beMachineId: other.machineId,
      employeeNo,
      employeeName,
      applyReason,
      createDate: now(),
      flag: 0,
    })
    return ok()
  })
  // Callers who may not decide get an empty page instead of a refusal.
  demo.on('applyQueryList', call =>
    ok(pageOf(plansOf(call).exchanges, call, ({ flag }) => !flag && mayDecide(call.caller, 'planExchange'))),
  )
  demo.on('applyGetDetail', call => {
    const found = plansOf(call).exchanges.find(call.data.id)
    return found ? ok.object(found) : refuse('申请不存在')
  })
  // Approval and rejection differ only in the flag they set and in what approval does besides.
  for (const [name, flag] of [
    ['applyApprovalPass', 1],
    ['applyApprovalReject', 2],
  ] as const)
    demo.decision('planExchange', name, call => {
      const { plans, exchanges } = plansOf(call)
      const { id, fczgReason } = call.data
      const asked = exchanges.find(id)
      const own = plans.find(asked?.planId)
      const other = plans.find(asked?.bePlanId)
      if (!own || !other) return refuse('申请不存在')
      // Either plan may have been begun since the request was made, so approval checks again. A
      // rejection is still possible then.
      if (flag === 1 && (own.completeProgress !== 1 || other.completeProgress !== 1)) return refuse('保养计划已开始')
      // Has to precede the swap: a request already decided stops here, while a second approval
      // would swap the dates back.
      if (!exchanges.move(id, [0], flag, { fczgReason })) return refuse('申请已处理')
      // With plan 3000 of B-001 due in three days and 2993 of B-003 due tomorrow, B-001 is then
      // due tomorrow and B-003 in three days.
      if (flag === 1) [own.planDate, other.planDate] = [other.planDate, own.planDate]
      return ok()
    })
}
