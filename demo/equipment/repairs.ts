/*
 * Takes repair orders from the report through acceptance to completion, and records the pauses in
 * between. An order waits at status 1, is in repair at 2 once somebody accepts it, and ends at 3;
 * moves name the status they start from, so a late or repeated request is refused. Orders and
 * pauses live in the shared equipment state, which also delivers the messages to directors,
 * holders and reporters.
 */
import { mayDecide, NOT_YOURS, now, ok, pageOf, refuse, type Call, type Demo, type Person } from '../kit'
import { arePictures } from '../ehs/state'
import { faultName, faultTypes } from './faultTypes'
import type { Equipment, RepairOrder } from './state'

/**
 * Slashes make Date read the moment as local time in a form that engines widely accept. The result
 * is rounded: 90 seconds give 2 minutes.
 */
const minutesSince = (moment: string) => Math.round((Date.now() - +new Date(moment.replaceAll('-', '/'))) / 60_000)

/** Repair orders from the report to their end. */
export function repairs(demo: Demo, equipment: (call: Call) => Equipment) {
  // An order whose machine cannot be found is still shown, just without description and place.
  const shown = ({ machine }: Equipment, order: RepairOrder) => ({
    ...order,
    repairImgStr: undefined,
    EQUIPMENT_DESC: machine(order.machineId)?.equipmentDesc,
    STR01: machine(order.machineId)?.place,
    str01: machine(order.machineId)?.place,
    FAULT_NAME: faultName(order.faultSubType),
  })

  demo.on('WB_repair_submit', call => {
    const { machine, orders, nameOf, directors, tell } = equipment(call)
    const { machineId, repairEmployeeNo, repairDesc, repairImgStr, faultType, faultSubType = '' } = call.data
    if (!machine(machineId)) return refuse('资产编号不存在')
    if (!['1', '2'].includes(faultType) || !nameOf(repairEmployeeNo)) return refuse('报修信息不完整')
    if (faultSubType && !faultTypes.some(({ id }) => id === faultSubType)) return refuse('故障类型不存在')
    if (repairImgStr && !arePictures(repairImgStr)) return refuse('图片无法识别')
    const { id } = orders.save({
      machineId,
      repairEmployeeNo,
      repairEmployeeName: nameOf(repairEmployeeNo),
      repairDesc,
      repairImgStr,
      faultType,
      faultSubType,
      repairStatus: 1,
      repairDate: now(),
    })
    // The message carries the new order's id, so the order has to be saved first.
    for (const director of directors()) tell(director, 2, '设备报修', `${machineId}报修，请安排维修`, id)
    return ok()
  })

  const list = (call: Call, fits: (order: RepairOrder) => unknown) => {
    const state = equipment(call)
    const { repairStatus } = call.data
    return ok({
      object: now(),
      ...pageOf(
        state.orders,
        call,
        order => (!repairStatus || String(order.repairStatus) === repairStatus) && !!fits(order),
        order => shown(state, order),
      ),
    })
  }
  demo.on('WB_repair_mylist', call => list(call, order => order.repairEmployeeNo === call.data.repairEmployeeNo))

  /** Directors look after all orders, maintainers after those that nobody else has. */
  const concerns =
    (person?: Person) =>
    ({ acceptEmployeeNo }: RepairOrder) =>
      mayDecide(person, 'repairs') || mayDecide(person, acceptEmployeeNo || 'newRepair')
  // An order with a holder is tested against that holder's number, one without against
  // 'newRepair'. Once an order is accepted or passed on, it therefore leaves the lists of the
  // other maintainers, while those who may decide 'repairs' keep seeing it.
  demo.on('repairList', call => list(call, concerns(call.caller)))

  demo.on('WB_repair_detail', call => {
    const state = equipment(call)
    const order = state.orders.find(call.data.id)
    return order ? ok.object(shown(state, order)) : ok()
  })

  // Earlier orders of the same machine.
  demo.on('queryOldRecords', call => {
    const state = equipment(call)
    const order = state.orders.find(call.data.id)
    // For an unknown id, order is undefined and no machineId equals that, so the list is empty.
    // The test of order.id is reached only after a match, when order exists.
    const old = state.orders.rows.filter(
      ({ id, machineId, repairStatus }) => machineId === order?.machineId && id !== order.id && repairStatus === 3,
    )
    return ok.beans(old.map(one => shown(state, one)))
  })

  // A pause is open as long as it has no continueTime. WB_repair_stop refuses a second one, so an
  // order has at most one open pause.
  const openStop = ({ stops }: Equipment, repairId: unknown) =>
    stops.rows.find(stop => stop.repairId === String(repairId) && !stop.continueTime)
  // Closes the order's open pause in place and returns it, or returns undefined if there is none.
  // A pause begun 45 minutes ago gets a stopDuration of 45.
  const endStop = (state: Equipment, repairId: unknown) => {
    const stop = openStop(state, repairId)
    if (stop) Object.assign(stop, { continueTime: now(), stopDuration: minutesSince(stop.stopTime) })
    return stop
  }

  demo.on('WB_repair_update', call => {
    const state = equipment(call)
    const { orders, staff, nameOf, tell } = state
    const { id, repairStatus, acceptEmployeeNo, delayReason } = call.data
    const order = orders.find(id)
    if (!order) return refuse('报修单不存在')
    // Whoever comes second learns that.
    const isTaken = acceptEmployeeNo && order.repairStatus !== 1
    if (!isTaken && !concerns(call.caller)(order)) return refuse(NOT_YOURS)
    if (repairStatus === '3') {
      if (!order.acceptEmployeeNo) return refuse('报修单还没有人接单')
      const { analysisType, analysisReason, handleDesc, repairEmplys, sparePartsLoss } = call.data
      // Whoever finishes the repair may correct the fault type; an empty value keeps the reported
      // one.
      const faultSubType = call.data.faultSubType || order.faultSubType
      const end = { analysisType, analysisReason, handleDesc, repairEmplys, sparePartsLoss, faultSubType }
      if (!orders.move(id, [2], 3, { ...end, acceptEndDate: now() })) return refuse('报修单不在维修中')
      // Comes after the move, so that a refused completion leaves a running pause alone.
      endStop(state, id)
      tell(order.repairEmployeeNo, 2, '维修完成', `${order.machineId}已修好`, id)
      return ok()
    }
    if (acceptEmployeeNo) {
      // The role is empty for jobs outside the roles table, and staff gives nothing for somebody
      // who is not among the company's people; both are refused.
      if (!staff(acceptEmployeeNo)?.roleCode) return refuse('该员工不是维修人员')
      const holder = { acceptEmployeeNo, acceptEmployeeName: nameOf(acceptEmployeeNo) }
      const taken = repairStatus === '2'
      // With repairStatus '2' the order goes from 1 to 2 and gets its start date. Otherwise it
      // goes from 1 to 1: only the holder changes, who is told and still has to accept it.
      const moved = orders.move(id, [1], taken ? 2 : 1, taken ? { ...holder, acceptStartDate: now() } : holder)
      if (!moved) return refuse('报修单已被接单')
      if (!taken) tell(acceptEmployeeNo, 2, '维修转单', `${order.machineId}的报修转给了您`, id)
      return ok()
    }
    // An empty reason counts as given and replaces the earlier one; only a missing field or a
    // finished order is refused.
    if (delayReason === undefined || order.repairStatus === 3) return refuse('报修单已完成')
    order.delayReason = delayReason
    return ok()
  })

  demo.on('WB_repair_delete', call => {
    const { orders } = equipment(call)
    const order = orders.find(call.data.id)
    if (!order) return refuse('报修单不存在')
    if (!['repairs', order.repairEmployeeNo].some(what => mayDecide(call.caller, what))) return refuse(NOT_YOURS)
    orders.remove(order.id)
    return ok({ returnMessage: '删除成功' })
  })
  demo.on('superviseRepairRecord', call => {
    const { orders, directors, tell } = equipment(call)
    const order = orders.find(call.data.id)
    if (!order) return refuse('报修单不存在')
    // Once there is a holder, only that person is reminded; before that, all directors are.
    for (const employeeNo of order.acceptEmployeeNo ? [order.acceptEmployeeNo] : directors())
      tell(employeeNo, 2, '维修督办', `请尽快处理${order.machineId}的报修`, order.id)
    return ok()
  })

  demo.on('WB_repair_stop', call => {
    const state = equipment(call)
    const { repairId } = call.data
    // An unknown order gives undefined here and is refused like one that is not in repair.
    if (state.orders.find(repairId)?.repairStatus !== 2) return refuse('报修单不在维修中')
    if (openStop(state, repairId)) return refuse('维修已暂停')
    state.stops.save({ repairId, stopTime: now() })
    return ok()
  })
  demo.on('WB_repair_continue_stop', call => {
    const state = equipment(call)
    const stop = state.stops.find(call.data.id)
    return stop && endStop(state, stop.repairId) === stop ? ok() : refuse('维修未暂停')
  })
  demo.on('WB_repair_last_stop', call => ok({ object: openStop(equipment(call), call.data.repairId) }))
  demo.on('WB_repair_stop_list', call =>
    ok.beans(equipment(call).stops.rows.filter(({ repairId }) => repairId === call.data.repairId)),
  )

  const own = (employeeNo: string) => (order: RepairOrder) =>
    order.repairStatus !== 3 && order.repairEmployeeNo === employeeNo
  demo.count('czg-BX', (employeeNo, call) => equipment(call).orders.rows.filter(own(employeeNo)).length)
  // Uses the person being counted for, not the caller, with the same test as repairList but
  // without finished orders.
  demo.count('gly-WXG', (employeeNo, call) => {
    const isTheirs = concerns(demo.person(employeeNo))
    return equipment(call).orders.rows.filter(order => order.repairStatus !== 3 && isTheirs(order)).length
  })
}
