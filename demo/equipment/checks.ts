/*
 * Registers the calls for spot checks on `demo`; a handler gets its state from `equipment(call)`
 * and answers through `ok` or `refuse`. A check runs in order: `WB_check_addRecord` opens it,
 * `WB_check_addResult` stores results item by item, and `WB_check_checkComplete` closes it once no
 * item lacks one. A finding is saved first with `WB_check_addException`, whose id the result then
 * has to name. The lists share `checksFor` and `list`, which differ by the predicate handed in.
 */
import { mayDecide, NOT_YOURS, ok, pageOf, refuse, type Call, type Demo, type Person } from '../kit'
import { arePictures } from '../ehs/state'
import { workDescOf } from './machines'
import type { CheckException, Equipment, SpotCheck } from './state'

/** Spot checks item by item, and what they find. */
export function spotChecks(demo: Demo, equipment: (call: Call) => Equipment) {
  // The short description of a machine that is merged into the rows of checks and exceptions. The
  // id has to be a known one, as the `!` takes the machine for granted.
  const about = ({ machine }: Equipment, machineId: string) => {
    // `workDescOf` wants a whole machine, so the two fields taken out here are put back for it.
    const { equipmentDesc, modelCode, ...found } = machine(machineId)!
    return { machineId, equipmentDesc, modelCode, workDesc: workDescOf({ equipmentDesc, modelCode, ...found }) }
  }
  // A filter that the call leaves out lets every machine through; when both are given, both must
  // fit.
  const inUnits = ({ machine }: Equipment, machineId: string, { factoryId, workId }: Call['data']) => {
    const found = machine(machineId)!
    return (!factoryId || found.factoryId === factoryId) && (!workId || found.workId === workId)
  }

  // Checks

  const shown = (state: Equipment, check: SpotCheck) => ({
    ...check,
    results: undefined,
    ...about(state, check.machineId),
  })
  // Lays the stored result over each item of the machine. An item without a result comes back
  // bare, without `recordId`, which is how the unchecked ones can be told apart.
  const itemsOf = ({ machine, exceptions }: Equipment, check: SpotCheck) =>
    machine(check.machineId)!.items.map(item => {
      // Results are keyed by item id, so the order in which they were entered doesn't matter.
      const result = check.results[item.id]
      const found = result?.exceptionId && exceptions.find(result.exceptionId)
      return {
        ...item,
        ...result,
        ...(result && { recordId: check.id }),
        ...(found && { exceptionContent: found.exceptionContent }),
      }
    })

  /** A machine is checked by those who work in its area. */
  const isDue = ({ machine, people }: Equipment, employeeNo: string) => {
    // Looked up once for the whole list. For an unknown number the work area is undefined, which
    // equals no machine's, so nothing is due.
    const person = people.find(one => one.employeeNo === employeeNo)
    // Statuses 1 and 2 are still open; 3 is done, and 4 is what `pastChecks` gives to missed ones.
    return ({ machineId, checkStatus }: SpotCheck) =>
      checkStatus < 3 && (person?.isAdmin || machine(machineId)!.workId === person?.workAreaId)
  }
  demo.on('WB_check_getLists', call => {
    const state = equipment(call)
    const due = isDue(state, call.data.employeeNo)
    return ok(
      pageOf(
        state.checks,
        call,
        check => !!due(check),
        check => shown(state, check),
      ),
    )
  })
  // Uses the same test as `WB_check_getLists`, so that the number and the list agree.
  demo.count('czg-ygdj', (employeeNo, call) => {
    const state = equipment(call)
    return state.checks.rows.filter(isDue(state, employeeNo)).length
  })

  // Opens today's check of a machine, or opens it again. Whoever calls last becomes its employee,
  // while results already entered stay and are returned among the beans.
  demo.on('WB_check_addRecord', call => {
    const state = equipment(call)
    const { machineId, employeeNo } = call.data
    const found = state.machine(machineId)
    if (!found || !state.nameOf(employeeNo)) return refuse('未找到该资产编号的设备')
    // The newest check is today's.
    const check = state.checks.rows.find(one => one.machineId === machineId)
    // Two refusals with codes of their own: -2 when the machine has no check at all, -1 when its
    // check is done.
    if (!check) return refuse('设备不需要点检', '-2')
    if (check.checkStatus === 3) return refuse('设备已点检', '-1')
    Object.assign(check, { checkStatus: 2, employeeNo, employeeName: state.nameOf(employeeNo) })
    return ok({ object: check.id, beans: itemsOf(state, check) })
  })

  // Takes one result of an opened check. All tests come before the only write, so a refused call
  // leaves the check as it was.
  demo.on('WB_check_addResult', call => {
    const { checks, machine, exceptions } = equipment(call)
    const { recordId, checkConfigId, equipmentStatus, exceptionId, checkPicStr } = call.data
    const check = checks.find(recordId)
    // Stays undefined for an unknown check as well as for an item of another machine, so the next
    // line covers both.
    const item = check && machine(check.machineId)!.items.find(({ id }) => id === checkConfigId)
    if (!item || check.checkStatus !== 2) return refuse('点检记录不存在')
    // A result is final: a second one for the same item is refused instead of replacing the first.
    if (check.results[item.id]) return refuse('该项已点检')
    if (checkPicStr && !arePictures(checkPicStr)) return refuse('图片无法识别')
    // Only status 1 on an item with `noPic` 0 passes without a picture. With `noPic` 1 even an
    // item in order needs one, and so do statuses 2 and 3 on any item.
    if ((equipmentStatus !== '1' || item.noPic) && !checkPicStr) return refuse('请上传图片')
    if (!['1', '2', '3'].includes(equipmentStatus)) return refuse('请选择点检结果')
    // Status 2 and a known exception must come together. Status 2 without one is refused, and so
    // is status 1 or 3 that names one.
    if ((equipmentStatus === '2') !== !!exceptions.find(exceptionId)) return refuse('异常信息不存在')
    // Kept as a number, like the results in `pastChecks`, because `isAbnormal` compares it with 1.
    check.results[item.id] = { equipmentStatus: Number(equipmentStatus), exceptionId, checkPic: checkPicStr }
    return ok()
  })

  // Serves two purposes: without `checkStatus` it only notes why the check wasn't done and leaves
  // its status alone, otherwise it closes the check.
  demo.on('WB_check_checkComplete', call => {
    const { checks, machine } = equipment(call)
    const { id, checkStatus, uncheckedReason } = call.data
    const check = checks.find(id)
    if (!check) return refuse('点检记录不存在')
    if (checkStatus === undefined) {
      check.uncheckedReason = uncheckedReason
      return ok()
    }
    if (machine(check.machineId)!.items.some(item => !check.results[item.id])) return refuse('还有未点检的项目')
    // Moves only from 2 to 3, so closing the same check twice is refused the second time.
    return checks.move(id, [2], 3) ? ok() : refuse('点检记录已结束')
  })

  // The common part of the check lists. `fits` narrows the rows further, and `show` can give them
  // another form.
  const checksFor = (call: Call, fits: (check: SpotCheck) => boolean, show = shown) => {
    const state = equipment(call)
    // Filters arrive as text, hence the conversion of the stored status to a string before
    // comparing.
    const { machineId, checkStatus } = call.data
    return ok(
      pageOf(
        state.checks,
        call,
        check =>
          (!machineId || check.machineId === machineId) &&
          (!checkStatus || String(check.checkStatus) === checkStatus) &&
          inUnits(state, check.machineId, call.data) &&
          fits(check),
        check => show(state, check),
      ),
    )
  }
  demo.on('WB_check_getList', call => checksFor(call, () => true))
  // An unknown id is answered with an empty success, not with a refusal.
  demo.on('WB_check_getById', call => {
    const state = equipment(call)
    const check = state.checks.find(call.data.id)
    return check ? ok({ object: shown(state, check), beans: itemsOf(state, check) }) : ok()
  })

  // Those that weren't done, or found something.
  const isAbnormal = ({ checkStatus, results }: SpotCheck) =>
    checkStatus !== 3 || Object.values(results).some(({ equipmentStatus }) => equipmentStatus > 1)
  // These rows carry their id as `ID`. `shown` builds a new object each time, so blanking `id`
  // doesn't touch the stored check.
  demo.on('WB_excepCheck_getExcepList', call =>
    checksFor(call, isAbnormal, (state, check) => Object.assign(shown(state, check), { id: undefined, ID: check.id })),
  )
  // Both names do the same: they remind the keeper of a machine to check it.
  for (const name of ['WB_excepCheck_msgPush', 'checkrecordmsgPush'] as const)
    demo.on(name, call => {
      const { machine, tell } = equipment(call)
      const found = machine(call.data.machineId)
      if (!found) return refuse('设备不存在')
      // Having nobody to remind is a successful answer with -1, as opposed to 1 for a message
      // sent.
      if (!found.keeper) return ok.object(-1)
      tell(found.keeper, 0, '点检督办', `请尽快点检${found.machineId}${found.equipmentDesc}`, call.data.id)
      return ok.object(1)
    })

  // Exceptions

  /** Everybody sees what they found, those in charge see all. */
  const concerns =
    (person: Person | undefined) =>
    ({ finder }: CheckException) =>
      mayDecide(person, 'machineException') || mayDecide(person, finder)
  // Filters exceptions the way `checksFor` does checks and adds the description of the machine to
  // each row.
  const list = (call: Call, fits: (exception: CheckException) => boolean) => {
    const state = equipment(call)
    const { machineId, itemStatus } = call.data
    return ok(
      pageOf(
        state.exceptions,
        call,
        exception =>
          (!machineId || exception.machineId === machineId) &&
          (!itemStatus || String(exception.itemStatus) === itemStatus) &&
          inUnits(state, exception.machineId, call.data) &&
          fits(exception),
        exception => ({ ...exception, ...about(state, exception.machineId) }),
      ),
    )
  }
  // The first list is limited by `concerns` to what the caller may see; the second shows
  // everything that passes the filters.
  demo.on('WB_excep_getList', call => list(call, concerns(call.caller)))
  demo.on('WB_excep_getList1', call => list(call, () => true))
  // Counts only unhandled exceptions, status 0. The person comes from the number asked about, not
  // from the caller.
  for (const code of ['YCLBCZG', 'exceplist'])
    demo.count(
      code,
      (employeeNo, call) =>
        equipment(call).exceptions.rows.filter(one => !one.itemStatus && concerns(demo.person(employeeNo))(one)).length,
    )

  // Saves the exception before any result refers to it. The returned id is what
  // `WB_check_addResult` expects as `exceptionId`.
  demo.on('WB_check_addException', call => {
    const { machine, exceptions, checks } = equipment(call)
    const { machineId, processMode, exceptionType, exceptionContent } = call.data
    if (!machine(machineId)) return refuse('设备不存在')
    if (!['1', '3'].includes(processMode) || !['1', '2'].includes(exceptionType)) return refuse('异常信息不完整')
    // The finder is taken from the newest check of the machine, where `WB_check_addRecord` has put
    // whoever opened it.
    const found = {
      machineId,
      processMode,
      exceptionType,
      exceptionContent,
      itemStatus: 0,
      // The call names the keeper of the machine.
      finder: checks.rows.find(check => check.machineId === machineId)?.employeeNo ?? '',
    } as const
    return ok.object(exceptions.save(found).id)
  })
  demo.on('WB_excep_getById', call => {
    const state = equipment(call)
    const exception = state.exceptions.find(call.data.id)
    return exception ? ok.object({ ...exception, ...about(state, exception.machineId) }) : ok()
  })
  // Marks an exception as handled, once: only status 0 moves to 1. An unknown id passes the test
  // of rights and is left to `move`.
  demo.on('WB_excep_update', call => {
    const { exceptions } = equipment(call)
    const exception = exceptions.find(call.data.id)
    if (exception && !concerns(call.caller)(exception)) return refuse(NOT_YOURS)
    return exceptions.move(call.data.id, [0], 1) ? ok() : refuse('异常已处理')
  })
  demo.on('WB_excep_updateSupervise', call => {
    const { exceptions, checks, tell } = equipment(call)
    const exception = exceptions.find(call.data.id)
    if (!exception) return refuse('异常不存在')
    // Looks for the check whose results name this exception, so that the message can point to it.
    // An exception that no result names yet has no such check.
    const check = checks.rows.find(({ results }) =>
      Object.values(results).some(({ exceptionId }) => exceptionId === exception.id),
    )
    tell(exception.finder, 0, '异常督办', `请尽快处理${exception.machineId}的异常`, check?.id ?? '')
    return ok()
  })
}
