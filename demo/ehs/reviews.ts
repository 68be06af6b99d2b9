// Who hands an inspection to somebody else, or needs more time for it, waits for a review.
import {
  collection,
  dayAfter,
  daysAgo,
  ehsOk,
  ehsRefuse,
  mayDecide,
  NOT_YOURS,
  type Call,
  type EhsServer,
} from '../kit'
import type { EhsState } from './state'
import type { Inspections, Task } from './tasks'

/**
 * A wish for later deadlines. The tasks stay untouched until ehsInspectionLogApply agrees to it.
 */
interface Extension {
  id: string
  /** 2 the own tasks by some days, 3 everybody's over a holiday. */
  applyType: 2 | 3
  applyUserId: string
  applyDate: string
  /**
   * First day from which deadlines are moved, compared as text with the day of a task's deadline.
   */
  applyStart: string
  countDay: number
  /** 1 is decided by the approver whom the settings name, 2 by `user`. */
  stata: 1 | 2
  /**
   * Empty for a holiday, whose approver is looked up by deciderOf.
   */
  user: string
  /** 1 waiting, 2 agreed, 3 refused. */
  state: number
}

export function reviews(server: EhsServer, state: EhsState, all: Inspections, holidayApprover: string) {
  const { nameOf, person, unit, pathOf } = state
  const unitName = (id?: string) => unit(id)?.deptName ?? ''

  // Hand-overs

  server.on('ehsInspectionLogGetAuditList', call => {
    const { userId, type } = call.params
    const { rows } = all.handOvers.page(call, one => one.reviewer === userId && String(one.state) === type)
    // An empty list is answered as an error code with a message, not as a list without entries.
    if (!rows.length) return { code: '-1', msg: '暂无数据' }
    const list = rows.map(({ auditId, task: id, from, to, unit: target }) => {
      const task = all.tasks.find(id)!
      // A task is about a risk point or about something else with a highRiskCode, and the list
      // shows whichever there is.
      return {
        auditId,
        riskName: task.risk?.riskName ?? task.about?.highRiskCode,
        rName: nameOf(from),
        rdeptName: unitName(task.unit),
        shiftName: nameOf(to),
        deptName: unitName(target),
        checkDeadline: task.deadline,
      }
    })
    return ehsOk({ list })
  })
  // Shared by consent (2) and refusal (3). The reviewer is checked before the state, and the move
  // is allowed from state 1 alone, so a second decision is refused and can't change the inspector
  // again.
  const decide = ({ params, caller }: Call, to: number, reason?: string) => {
    const found = all.handOvers.find(params.auditId)
    if (!found || !mayDecide(caller, found.reviewer)) return ehsRefuse(NOT_YOURS)
    if (!all.handOvers.move(params.auditId, [1], to, { reason })) return ehsRefuse('该转移已审核')
    // Until consent the task stays with its former inspector; a refusal leaves it there.
    if (to === 2) all.tasks.find(found.task)!.inspector = found.to
    return ehsOk()
  }
  server.on('ehsInspectionLogAuditConsent', call => decide(call, 2))
  server.on('ehsInspectionLogRefuse', call => decide(call, 3, call.params.rejectCause))

  // More time

  const extensions = collection<Extension>([], 'id', 'state')
  // The applicant must be known and belong to a unit, which both callers see to first. Own
  // extensions go to the head of the applicant's lowest unit, holidays to the approver from the
  // settings.
  const apply = (wanted: Pick<Extension, 'applyType' | 'applyUserId' | 'applyStart' | 'countDay'>) => {
    const ofHoliday = wanted.applyType === 3
    const user = ofHoliday ? '' : all.headOf(person(wanted.applyUserId)!.path.at(-1)!).userId
    extensions.save({ ...wanted, applyDate: daysAgo(0), stata: ofHoliday ? 1 : 2, user, state: 1 })
    return ehsOk()
  }

  server.on('ehsInspectionLogSelectUser', ({ params }) => {
    const found = person(params.userId)
    if (!found?.path.length) return { userName: '', deptName: '' }
    // Looking up somebody else gives the words for "no permission" in place of the name, but still
    // the department.
    const allowed = params.userId === params.loginUserId
    return { userName: allowed ? found.userName : '无权限', deptName: unitName(found.path[1] ?? found.path[0]) }
  })
  // Text that isn't a number becomes NaN and fails the comparison; 0 days are accepted.
  server.on('ehsInspectionLogUpdateLogTaskDate', ({ params: { userId, day, a1 } }) =>
    person(userId)?.path.length && Number(day) >= 0 && /^\d{4}-\d\d-\d\d$/.test(a1)
      ? apply({ applyType: 2, applyUserId: userId, applyStart: a1, countDay: Number(day) })
      : ehsRefuse('申请不正确'),
  )
  /** As the applicant's list tells it. */
  const stateShown: Record<number, number> = { 1: 1, 2: 2, 3: 4 }
  server.on('applylist', ({ query }) => {
    const own = extensions.rows.filter(one => one.applyUserId === query.applyUserId && one.applyType === 2)
    // The spread comes first so that the state shown replaces the stored one.
    return ehsOk.rows(
      own.map(one => ({ ...one, applyUserName: nameOf(one.applyUserId), state: stateShown[one.state] })),
    )
  })

  const holidayMakers = ['部门负责人', '安全员', '系统管理员']
  server.on('ehsInspectionLogUpdateTaskDate', ({ params, query }) => {
    const { userId, day } = params
    if (!holidayMakers.includes(person(userId)?.job ?? '')) return { code: -1, msg: '无权限' }
    // One open holiday wish per person. Once it is agreed or refused, another can be made.
    if (extensions.rows.some(one => one.applyType === 3 && one.applyUserId === userId && one.state === 1))
      return { code: -2, msg: '已申请' }
    return apply({ applyType: 3, applyUserId: userId, applyStart: query.eTime, countDay: Number(day) })
  })

  const deciderOf = ({ stata, user }: Extension) => (stata === 1 ? holidayApprover : user)
  // Shows the wishes of a department together with those that the asking person has to decide, so
  // a holiday approver also sees other departments.
  server.on('ehsInspectionLoGqueryRecordAudit', call => {
    const { type, factoryId, userId } = call.data
    const departmentOf = ({ applyUserId }: Extension) => person(applyUserId)?.path[1]
    const { rows } = extensions.page(
      call,
      one => String(one.state) === String(type) && (departmentOf(one) === factoryId || deciderOf(one) === userId),
    )
    const list = rows.map(one => ({
      ...one,
      factoryName: unitName(departmentOf(one)),
      applyUserName: nameOf(one.applyUserId),
    }))
    return ehsOk({ list })
  })
  /** An own extension moves the tasks from its first day on, a holiday those that fall into it, of the whole company. */
  function moves({ applyType, applyUserId, applyStart, countDay }: Extension, task: Task) {
    const day = task.deadline.slice(0, 10)
    // Finished tasks keep their deadline, and so do those due before the first day.
    if (task.done || day < applyStart) return false
    if (applyType === 2) return task.inspector === applyUserId
    // Both ends count: a deadline on the first day moves, and so does one on the very day that
    // dayAfter returns.
    return day <= dayAfter(applyStart, countDay) && pathOf(task.unit)[0] === person(applyUserId)!.path[0]
  }
  /** Moves a wish on, when it waits for whoever calls. */
  const decided = ({ params, caller }: Call, to: number) => {
    // Undefined stands for an unknown wish or somebody else's. The move asks for state 1, so that
    // agreeing twice doesn't shift the deadlines twice.
    const wish = extensions.find(params.id)
    return wish && mayDecide(caller, deciderOf(wish)) ? extensions.move(wish.id, [1], to) : undefined
  }
  server.on('ehsInspectionLogApply', call => {
    const agreed = decided(call, 2)
    if (!agreed) return 0
    // The tasks are picked before the first deadline changes. Just the day is replaced; whatever
    // follows the first ten characters, such as a time, is put back. With 3 days, the 10th becomes
    // the 13th at the same hour.
    for (const task of all.tasks.rows.filter(one => moves(agreed, one)))
      task.deadline = dayAfter(task.deadline.slice(0, 10), agreed.countDay) + task.deadline.slice(10)
    return 1
  })
  server.on('ehsInspectionLogReject', call => (decided(call, 3) ? 1 : 0))

  return {
    /** How many wishes for more time a person has to decide. */
    extensions: (userId: string) => extensions.rows.filter(one => one.state === 1 && deciderOf(one) === userId).length,
  }
}
