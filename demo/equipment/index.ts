// The ERP's machines: who looks after them, their spot checks and repairs, and what its people are told.
import { ok, page, refuse, unitName, type Demo } from '../kit'
import { outsidePage } from '../outside'
import { qrCodes } from '../qr'
import { spotChecks } from './checks'
import { faultTypes } from './faultTypes'
import { allMachines } from './machines'
import { messages } from './messages'
import { maintenance } from './plans'
import { problems } from './problems'
import { queries } from './queries'
import { repairs } from './repairs'
import { equipmentOf, machineRecord } from './state'

/** What one finds on the machines: a page to scan from. */
const codes = () =>
  qrCodes(Object.fromEntries(allMachines.map(one => [`${one.machineId} ${one.equipmentDesc}`, one.machineId])))

/**
 * Builds the accessor of the state once and hands the same one to the six modules below. What one
 * of them changes, such as a message sent by the spot checks, is therefore seen by the others.
 */
export default function equipment(demo: Demo) {
  const equipment = equipmentOf(demo)

  // Gives the same record as `WB_repair_getByMachineId`, but an unknown machine is refused with -1
  // here, while the other call answers with an empty success.
  demo.on('WB_check_getInfoByMachine', call => {
    const { machine, nameOf } = equipment(call)
    const found = machine(call.data.machineId)
    return found ? ok.object(machineRecord(found, nameOf)) : refuse('未找到该资产编号的设备', '-1')
  })
  demo.on('WB_repair_getByMachineId', call => {
    const { machine, nameOf } = equipment(call)
    const found = machine(call.data.machineId)
    return found ? ok.object(machineRecord(found, nameOf)) : ok()
  })

  // The factories that have machines, or the work areas of one.
  demo.on('WB_check_selectfc', call => {
    // The call's `workId` holds the id of a factory. With it the work areas of that factory are
    // returned, without it the factories.
    const { machines } = equipment(call)
    const { workId } = call.data
    const ids = workId
      ? machines.filter(({ factoryId }) => factoryId === workId).map(machine => machine.workId)
      : machines.map(({ factoryId }) => factoryId)
    // Several machines share a unit, as A-001 to A-003 share 1000501; the set keeps each id once,
    // in the order of the machines.
    return ok.beans([...new Set(ids)].map(id => ({ id, workDesc: unitName(id) })))
  })

  for (const name of ['WB_check_getEmployee', 'getEmployee'] as const)
    demo.on(name, call => {
      const staff = equipment(call).staff(call.data.employeeNo)
      return staff ? ok.object(staff) : refuse('未找到该员工的设备管理信息')
    })

  // Answers with a plain `code` and `rows` instead of going through `ok`, and is registered for
  // the server `ehs1`.
  demo.on('getFaultTypeList', () => ({ code: 0, rows: faultTypes }), { server: 'ehs1' })

  demo.openPage('machine-codes.html', () => page(outsidePage('设备二维码', codes())))

  spotChecks(demo, equipment)
  repairs(demo, equipment)
  problems(demo, equipment)
  maintenance(demo, equipment)
  queries(demo, equipment)
  messages(demo, equipment)
}
