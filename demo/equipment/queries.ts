/*
 * Answers lookups about a company's machines: its factories and work areas, the repair orders on
 * them, one machine's master data and its finished repairs. The handlers only read the shared
 * equipment state, so orders changed elsewhere show up here at once. Pictures are blanked wherever
 * orders are handed out.
 */
import { ok, pageOf, unitName, type Call, type Demo } from '../kit'
import { workDescOf } from './machines'
import type { Equipment } from './state'

/** What everybody may look up about machines. */
export function queries(demo: Demo, equipment: (call: Call) => Equipment) {
  // Factories, or the work areas of one.
  demo.on('getAllNoTree', call => {
    const { machines } = equipment(call)
    const { parentId, workLevel } = call.data
    const ids =
      workLevel === '1'
        ? machines.map(({ factoryId }) => factoryId)
        : machines.filter(({ factoryId }) => factoryId === parentId).map(({ workId }) => workId)
    // Many machines share a unit, so the Set reduces their ids to one each, in order of first
    // appearance. A unit without machines does not appear.
    return ok.beans([...new Set(ids)].map(id => ({ id, workDesc: unitName(id), parentId, workLevel })))
  })

  demo.on('getBX_SER', call => {
    const { orders, machine } = equipment(call)
    const { factoryId, workId, machineId } = call.data
    return ok(
      pageOf(
        orders,
        call,
        order => {
          const found = machine(order.machineId)!
          return (
            (!machineId || order.machineId === machineId) &&
            (!factoryId || found.factoryId === factoryId) &&
            (!workId || found.workId === workId)
          )
        },
        order => ({ ...order, repairImgStr: undefined, str01: machine(order.machineId)!.place }),
      ),
    )
  })

  demo.on('getByMachineId', call => {
    const found = equipment(call).machine(call.data.machineId)
    // An unknown machine gives an empty list instead of a refusal.
    if (!found) return ok.beans([])
    // Most values are the same for all machines; the others come from the machine, and USE_STATUS
    // is '0' if it has check items, '5' if it has none.
    const row = {
      EQUIPMENT_DESC: found.equipmentDesc,
      MODEL_CODE: '生产设备',
      DATE_IN: '2019-06-18',
      DEPT_NAME: `${unitName(found.factoryId)} ${workDescOf(found)}`,
      STR01: found.place,
      FR_PERIOD: '是',
      GROUP_ID: 'A类',
      LABLE: `CC-${found.machineId}`,
      MADE_FACTRY: '第二机床厂',
      MANAGER_TEAM: found.modelCode,
      OPERATE_TEAM: '7.5kW',
      REPAIR_TEAM: '2.4t',
      SR_PERIOD: '否',
      USE_STATUS: found.items.length ? '0' : '5',
      PLAN_ID: '完好',
      DEPT_YESNO: '在册',
      STR05: '是',
    }
    return ok.beans([row])
  })
  demo.on('queryOldRecordsByMachineId', call =>
    ok.beans(
      equipment(call)
        .orders.rows.filter(({ machineId, repairStatus }) => machineId === call.data.machineId && repairStatus === 3)
        .map(order => ({ ...order, repairImgStr: undefined })),
    ),
  )
}
