// The machines of a company, the people who keep them running, and what happens to them. All areas that deal with machines
// share it: `const equipment = equipmentOf(demo)`, then `equipment(call).orders`.
import { byCompany, collection, now, ofServer, unitName, worksIn, type Demo, type Person } from '../kit'
import { allMachines, workDescOf, type Machine } from './machines'
import { pastChecks, pastExceptions, pastMessages, pastOrders } from './past'

export interface RepairOrder {
  id: string
  machineId: string
  repairEmployeeNo: string
  repairEmployeeName: string
  repairDate: string
  repairDesc: string
  repairImgStr: string
  /** 1 mechanical, 2 electrical. */
  faultType: string
  /** A node of the fault types that the safety server keeps. */
  faultSubType: string
  /** 1 waiting, 2 in repair, 3 done. */
  repairStatus: 1 | 2 | 3
  acceptEmployeeNo?: string
  acceptEmployeeName?: string
  acceptStartDate?: string
  acceptEndDate?: string
  delayReason?: string
  analysisType?: string
  analysisReason?: string
  handleDesc?: string
  repairEmplys?: string
  sparePartsLoss?: string
}

export interface RepairStop {
  id: string
  repairId: string
  stopTime: string
  continueTime?: string
  /** Minutes. */
  stopDuration?: number
}

/** What was found at an item of a machine. */
export interface CheckResult {
  /** 1 in order, 2 an exception, 3 a repair order. */
  equipmentStatus: number
  exceptionId?: string
  checkPic?: string
}

/** The check of a machine on one day. */
export interface SpotCheck {
  id: string
  machineId: string
  createDate: string
  employeeNo: string
  employeeName: string
  /** 1 not begun, 2 begun, 3 done, 4 not done in time. */
  checkStatus: 1 | 2 | 3 | 4
  uncheckedReason?: string
  /** By the item's id. */
  results: Record<string, CheckResult>
}

export interface CheckException {
  id: string
  machineId: string
  /** 1 handled by the finder, 3 with the director's help. */
  processMode: string
  /** 1 electrical, 2 mechanical. */
  exceptionType: string
  exceptionContent: string
  /** 0 open, 1 handled. */
  itemStatus: 0 | 1
  finder: string
}

/** 0 spot check, 1 inspection, 2 repair, 3 planned and 4 periodic maintenance, 7 shift. */
export type MessageType = 0 | 1 | 2 | 3 | 4 | 7

export interface EquipmentMessage {
  id: string
  type: MessageType
  recepeEmp: string
  msgTitle: string
  msgContent: string
  createDate: string
  /** 1 unread, 2 read. */
  status: 1 | 2
  /** The record that it is about. */
  objId: string
}

const roles: Record<string, string> = { 系统管理员: 'wxzr', 维修主任: 'wxzr', 维修工: 'maintainer' }

export type Equipment = ReturnType<typeof makeEquipment>

export const equipmentOf = ofServer(demo => byCompany(code => makeEquipment(demo, code)))

function makeEquipment(demo: Demo, company: string) {
  // The group's own database has everybody's machines.
  const machines = allMachines.filter(({ workId }) => company === '100' || workId.startsWith(company))
  const machine = (id: unknown) => machines.find(({ machineId }) => machineId === String(id))
  const people = demo.people.filter(person => worksIn(person, company))
  const nameOf = (employeeNo: unknown) => demo.person(employeeNo)?.name ?? ''
  const muted = new Set<string>()
  const checks = collection(pastChecks(machines, nameOf), 'id', 'checkStatus')
  const messages = collection(pastMessages(checks.rows), 'id')

  return {
    machines,
    machine,
    people,
    nameOf,

    /** What somebody is to the machines; nothing for an unknown number. */
    staff(employeeNo: unknown) {
      const person = people.find(one => one.employeeNo === String(employeeNo))
      return (
        person && {
          employeeNo: person.employeeNo,
          employeeName: person.name,
          roleCode: roleOf(person),
          factoryId: person.deptNo,
          workId: person.workAreaId,
          noPush: muted.has(person.employeeNo) ? 1 : 0,
        }
      )
    },
    /** Switches somebody's push messages off or on. */
    mute: (employeeNo: string, off: boolean) => (off ? muted.add(employeeNo) : muted.delete(employeeNo)),
    directors: () => people.filter(person => roleOf(person) === 'wxzr').map(({ employeeNo }) => employeeNo),

    messages,
    /** Puts a message into somebody's box, and on the phone unless they don't want that. */
    tell(recepeEmp: string, type: MessageType, msgTitle: string, msgContent: string, objId: string) {
      if (!recepeEmp) return
      messages.save({ recepeEmp, type, msgTitle, msgContent, objId, createDate: now(), status: 1 })
      if (!muted.has(recepeEmp)) demo.notify(recepeEmp, { title: msgTitle, messageContent: msgContent })
    },

    orders: collection(pastOrders(machines, nameOf), 'id', 'repairStatus'),
    stops: collection<RepairStop>([], 'id'),
    checks,
    exceptions: collection(pastExceptions(machines), 'id', 'itemStatus'),
  }
}

const roleOf = ({ job }: Person) => roles[job] ?? ''

/** A machine as the server hands it out. */
export const machineRecord = (machine: Machine, nameOf: (employeeNo: string) => string) => ({
  machineId: machine.machineId,
  equipmentDesc: machine.equipmentDesc,
  modelCode: machine.modelCode,
  factoryId: machine.factoryId,
  factoryDesc: unitName(machine.factoryId),
  workId: machine.workId,
  workDesc: workDescOf(machine),
  str01: machine.place,
  employeeNo: machine.keeper,
  employeeName: nameOf(machine.keeper),
  remark: null,
})
