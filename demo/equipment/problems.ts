/*
 * Keeps each company's problems found on machines and answers the requests that report, list,
 * rank, answer, judge, pass on, withdraw and chase them. A report starts at status 1 and goes to
 * its handler, whose answer moves it to 4; the reporter then closes it with 5 or sends it back
 * with 3, from where it can be answered again. Machines, names and messages come from the
 * equipment that belongs to the call. The collection is filled from a few sample rows when it is
 * first needed.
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

interface Problem {
  id: string
  machineId: string
  /** 1 cleaning, 2 lubrication, 3 out of order, 4 in good order. */
  feedbackType: string
  feedbackContent: string
  feedbackPicStr: string
  rectifiedLimit: string
  createEmployeeNo: string
  createDate: string
  /** 1 untouched, 2 begun, 3 rejected, 4 answered, 5 done. */
  status: 1 | 2 | 3 | 4 | 5
  resultCon?: string
  resultPicStr?: string
  processEmployeeNo?: string
  /** Whom it was given to; else it is the keeper's. */
  changeEmployeeNo?: string
}

const photo = png(320, 200, (x, y) => [120 + (y % 60), 130, 140 + (x % 80)]).toString('base64')

const past: [machineId: string, reporter: string, days: number, kind: string, text: string, status: 1 | 2 | 4 | 5][] = [
  ['B-001', '105102', 1, '2', '操作台转轴缺油，转动时有响声', 1],
  ['A-001', '100002', 1, '1', '导轨护罩下积有铁屑', 1],
  ['B-102', '100002', 2, '3', '配电室门锁损坏，关不严', 1],
  ['B-002', '100002', 3, '3', '小车行走时左右晃动', 4],
  ['B-001', '105110', 4, '1', '泵站周围有油污', 2],
  ['A-101', '100002', 12, '2', '升降丝杠润滑不足', 5],
]

/**
 * Rows whose machine the company lacks are dropped before ids are given, so ids run down from 6000
 * without gaps. The limit lies seven days after the report: a row 12 days old gets daysAgo(5), one
 * from yesterday daysAgo(-6). Rows above status 3 also carry an answer by the machine's keeper;
 * for the others the spread of false adds nothing.
 */
const pastProblems = (machines: Machine[]) =>
  past
    .filter(([machineId]) => machines.some(machine => machine.machineId === machineId))
    .map(([machineId, createEmployeeNo, days, feedbackType, feedbackContent, status], at): Problem => ({
      id: String(6000 - at),
      machineId,
      createEmployeeNo,
      feedbackType,
      feedbackContent,
      status,
      feedbackPicStr: photo,
      createDate: momentAgo(days, '10:20:00'),
      rectifiedLimit: daysAgo(days - 7),
      ...(status > 3 && {
        resultCon: '已处理，试运行正常',
        resultPicStr: photo,
        processEmployeeNo: machines.find(machine => machine.machineId === machineId)!.keeper,
      }),
    }))

/** What people find on a walk through the plant: the machine's keeper solves it, the reporter judges that. */
export function problems(demo: Demo, equipment: (call: Call) => Equipment) {
  // Starts out undefined because the sample rows depend on the machines, which need a call. The
  // first use through all fills it, and later calls get the same collection with its changes.
  const states = byCompany(() => ({ problems: undefined as ReturnType<typeof load> | undefined }))
  const load = (call: Call) => collection(pastProblems(equipment(call).machines), 'id', 'status')
  const all = (call: Call) => (states(call).problems ??= load(call))

  // An empty changeEmployeeNo counts as not passed on. The lookup may assume a machine, since
  // samples are filtered by the company's machines and a report on an unknown one is refused.
  const handlerOf = ({ machine }: Equipment, { changeEmployeeNo, machineId }: Problem) =>
    changeEmployeeNo || machine(machineId)!.keeper
  const shown = ({ machine, nameOf }: Equipment, problem: Problem) => {
    const found = machine(problem.machineId)!
    return {
      ...problem,
      workDesc: workDescOf(found),
      str01: found.place,
      factoryId: found.factoryId,
      createEmployeeName: nameOf(problem.createEmployeeNo),
      processEmployeeName: nameOf(problem.processEmployeeNo),
    }
  }
  // An empty or missing filter field lets everything through. Both picture fields are blanked in
  // the rows, so a client that wants the pictures has to ask ins_getById.
  const list = (call: Call, fits: (problem: Problem) => boolean) => {
    const state = equipment(call)
    const { machineId, factoryId, workId } = call.data
    const isAsked = (problem: Problem) => {
      const machine = state.machine(problem.machineId)!
      return (
        (!machineId || problem.machineId === machineId) &&
        (!factoryId || machine.factoryId === factoryId) &&
        (!workId || machine.workId === workId)
      )
    }
    return ok(
      pageOf(
        all(call),
        call,
        problem => isAsked(problem) && fits(problem),
        problem => ({ ...shown(state, problem), feedbackPicStr: undefined, resultPicStr: undefined }),
      ),
    )
  }
  // A missing, empty or '0' status means no filter; '4' lets only status 4 through.
  const hasStatus = ({ data }: Call, { status }: Problem) => !Number(data.status) || String(status) === data.status

  // Statuses 1 to 3 wait for the handler, so a rejected problem turns up again with whoever has to
  // answer it. The list and the count share this test.
  const isWaiting = (call: Call, employeeNo: string) => (problem: Problem) =>
    problem.status < 4 && handlerOf(equipment(call), problem) === employeeNo
  demo.on('ins_dclgetList', call => list(call, isWaiting(call, call.data.employeeNo)))
  demo.count('czg-xj', (employeeNo, call) => all(call).rows.filter(isWaiting(call, employeeNo)).length)
  demo.on('pro_getList', call =>
    list(call, problem => problem.createEmployeeNo === call.data.employeeNo && hasStatus(call, problem)),
  )
  demo.on('getNoComplete', call => list(call, problem => hasStatus(call, problem)))
  // Who has reported how much.
  demo.on('inspectionTop', call => {
    const { machine, nameOf } = equipment(call)
    const { factoryId, workId, createEmployeeNo, createDate } = call.data
    const counts = new Map<string, number>()
    for (const problem of all(call).rows) {
      const found = machine(problem.machineId)!
      // Dates are compared by their first seven characters, year and month, so any day sent in
      // createDate asks for its whole month.
      const isAsked =
        (!factoryId || found.factoryId === factoryId) &&
        (!workId || found.workId === workId) &&
        (!createEmployeeNo || problem.createEmployeeNo === createEmployeeNo) &&
        (!createDate || problem.createDate.slice(0, 7) === createDate.slice(0, 7))
      if (isAsked) counts.set(problem.createEmployeeNo, (counts.get(problem.createEmployeeNo) ?? 0) + 1)
    }
    const ranks = [...counts].map(([cEmp, countIns]) => ({ cEmp, name: nameOf(cEmp), countIns }))
    // Equal counts stay in the order in which the reporters first turned up, as the sort is
    // stable. With all six sample rows and no filter, 100002 leads with 4, and 105102 and 105110
    // have 1 each.
    return ok.beans(ranks.sort((one, other) => other.countIns - one.countIns).slice(0, 10))
  })
  demo.on('ins_getById', call => {
    const problem = all(call).find(call.data.id)
    return problem ? ok.object(shown(equipment(call), problem)) : refuse('巡检问题不存在')
  })

  demo.on('insertProductInspection', call => {
    const { machine, nameOf, tell } = equipment(call)
    const { machineId, createEmployeeNo, feedbackType, feedbackContent, feedbackPicStr, rectifiedLimit } = call.data
    const found = machine(machineId)
    if (!found || !nameOf(createEmployeeNo)) return refuse('资产编号不存在')
    if (!feedbackContent || !['1', '2', '3', '4'].includes(feedbackType)) return refuse('巡检信息不完整')
    // Type 4 has nothing to put right, so it alone needs no date.
    if (feedbackType !== '4' && !/^\d{4}-\d\d-\d\d$/.test(rectifiedLimit)) return refuse('请输入整改日期')
    if (!feedbackPicStr || !arePictures(feedbackPicStr)) return refuse('图片无法识别')
    const { id } = all(call).save({
      machineId,
      createEmployeeNo,
      feedbackType,
      feedbackContent,
      feedbackPicStr,
      rectifiedLimit,
      createDate: now(),
      status: 1,
    })
    tell(found.keeper, 1, '巡检问题', `${machineId}：${feedbackContent}`, id)
    return ok()
  })
  demo.on('updateProductInspection', call => {
    const { id, status, resultCon, resultPicStr, processEmployeeNo } = call.data
    const problem = all(call).find(id)
    if (!problem) return refuse('巡检问题不存在')
    // Status '4' is the handler's answer; any other value is a verdict on it, which belongs to the
    // reporter.
    const by = status === '4' ? handlerOf(equipment(call), problem) : problem.createEmployeeNo
    if (!mayDecide(call.caller, by)) return refuse(NOT_YOURS)
    if (status !== '4')
      return ['3', '5'].includes(status) && all(call).move(id, [4], Number(status))
        ? ok()
        : refuse('问题不在待确认状态')
    if (!resultCon || !resultPicStr || !arePictures(resultPicStr)) return refuse('处理信息不完整')
    // Accepting 3 as a starting point lets a rejected problem be answered anew; 5 is missing
    // because a closed one stays closed.
    return all(call).move(id, [1, 2, 3], 4, { resultCon, resultPicStr, processEmployeeNo })
      ? ok()
      : refuse('问题已处理')
  })

  // Gives the problem only while it is untouched and the caller may decide for its reporter.
  // Deleting and passing on both depend on it, so an unknown id, a begun problem and a stranger
  // get the same refusal.
  const open = (call: Call) => {
    const problem = all(call).find(call.data.id)
    return problem?.status === 1 && mayDecide(call.caller, problem.createEmployeeNo) ? problem : undefined
  }
  demo.on('deleteProductInspection', call =>
    open(call) && all(call).remove(call.data.id) ? ok({ returnMessage: '删除成功' }) : refuse('问题已开始处理'),
  )
  demo.on('productInspectionUpdateChange', call => {
    const { nameOf, tell } = equipment(call)
    const { changeEmployeeNo } = call.data
    const problem = open(call)
    if (!problem || !nameOf(changeEmployeeNo)) return refuse('问题已开始处理')
    // The status stays 1, so the reporter can still pass the problem on again or delete it.
    problem.changeEmployeeNo = changeEmployeeNo
    tell(changeEmployeeNo, 1, '巡检转单', `${problem.machineId}的巡检问题转给了您`, problem.id)
    return ok()
  })
  demo.on('msgPush', call => {
    const state = equipment(call)
    const problem = all(call).find(call.data.id)
    if (!problem) return refuse('巡检问题不存在')
    const handler = handlerOf(state, problem)
    if (!handler) return ok.object(-1)
    state.tell(handler, 1, '巡检督办', `请尽快处理${problem.machineId}的巡检问题`, problem.id)
    return ok.object(1)
  })
}
