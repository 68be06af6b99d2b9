// What happened to the machines before the server started.
import { momentAgo } from '../kit'
import { faultId, faultTypes } from './faultTypes'
import type { Machine } from './machines'
import type { CheckException, CheckResult, EquipmentMessage, MessageType, RepairOrder, SpotCheck } from './state'

type NameOf = (employeeNo: string) => string

/**
 * A short form of an order, with ages in days instead of dates; `pastOrders` expands it.
 */
interface Repair {
  machineId: string
  reporter: string
  days: number
  desc: string
  fault: string
  /** Who took it, and after how many days it was done. */
  maintainer?: string
  /**
   * Can be 0, for a repair finished on the day it was reported. It has to be compared with
   * undefined, not tested for truth.
   */
  done?: number
  delay?: string
  /**
   * Goes together with `done`, from which the end date is worked out. In `parts` wide commas
   * separate names, models and amounts, and plain commas the single parts: '轴承,润滑脂，6206,2号锂基，2,1'
   * is two parts with two models and the amounts 2 and 1.
   */
  analysis?: [type: string, reason: string, measures: string, parts: string]
}

const repairs: Repair[] = [
  { machineId: 'B-001', reporter: '100002', days: 1, desc: '二号回路保压时压力下降', fault: '压力不足' },
  { machineId: 'A-002', reporter: '100109', days: 1, desc: '主轴启动后报警', fault: '程序报警' },
  {
    machineId: 'B-101',
    reporter: '105115',
    days: 3,
    desc: '行车走到三号槽停住\r\n复位后又能走一段',
    fault: '限位失效',
    maintainer: '105106',
    delay: '等限位开关到货',
  },
  { machineId: 'B-003', reporter: '105102', days: 2, desc: '油泵声音大', fault: '油泵异响', maintainer: '105111' },
  {
    machineId: 'B-001',
    reporter: '100002',
    days: 24,
    desc: '操纵阀接头漏油',
    fault: '密封漏油',
    maintainer: '105106',
    done: 1,
    analysis: ['1', '密封圈老化', '更换密封圈，紧固接头', 'O形圈，20×2.4，4'],
  },
  {
    machineId: 'A-001',
    reporter: '100102',
    days: 40,
    desc: '进给时有异响',
    fault: '轴承磨损',
    maintainer: '105111',
    done: 2,
    analysis: ['2', '润滑不足', '更换轴承，加注润滑油', '轴承,润滑脂，6206,2号锂基，2,1'],
  },
  {
    machineId: 'B-001',
    reporter: '105110',
    days: 66,
    desc: '急停按钮按下后不复位',
    fault: '按钮失灵',
    maintainer: '105111',
    done: 0,
    analysis: ['3', '按钮被工具砸坏', '更换按钮，加装护罩', '急停按钮，LA38，1'],
  },
]

/**
 * Drops the machines that aren't in the given list and expands the rest. Ids are given after that,
 * so they run from 7000 downwards without gaps.
 */
export const pastOrders = (machines: Machine[], nameOf: NameOf): RepairOrder[] =>
  repairs
    .filter(({ machineId }) => machines.some(machine => machine.machineId === machineId))
    .map(({ machineId, reporter, days, desc, fault, maintainer, done, delay, analysis }, at) => {
      // The id of the single fault, while `faultType` below gets the 1 or 2 of its node. '压力不足' is
      // the second fault of the second category, so it has id 202 and type 1. A fault must be in
      // `faultTypes`, or the lookup below throws.
      const faultSubType = faultId(fault)
      // The status follows from what is filled in: 3 with `done`, 2 with only a maintainer, 1 with
      // neither. A repair reported 24 days ago and done after 1 ended 23 days ago.
      return {
        id: String(7000 - at),
        machineId,
        repairEmployeeNo: reporter,
        repairEmployeeName: nameOf(reporter),
        repairDate: momentAgo(days, '08:15:00'),
        repairDesc: desc,
        repairImgStr: '',
        faultType: String(faultTypes.find(({ id }) => id === faultSubType)!.faultSubType),
        faultSubType,
        repairStatus: done !== undefined ? 3 : maintainer ? 2 : 1,
        ...(maintainer && {
          acceptEmployeeNo: maintainer,
          acceptEmployeeName: nameOf(maintainer),
          acceptStartDate: momentAgo(days, '09:30:00'),
        }),
        ...(delay && { delayReason: delay }),
        ...(analysis && {
          acceptEndDate: momentAgo(days - done!, '15:40:00'),
          analysisType: analysis[0],
          analysisReason: analysis[1],
          handleDesc: analysis[2],
          repairEmplys: nameOf(maintainer!),
          sparePartsLoss: analysis[3],
        }),
      }
    })

/** What checks of the last days have found, at the second item of a machine. */
const found: [
  machineId: string,
  days: number,
  finder: string,
  mode: string,
  type: string,
  text: string,
  handled?: 1,
][] = [
  ['B-001', 2, '100002', '1', '2', '泵站接头渗油，已擦净'],
  ['A-101', 1, '100110', '3', '1', '空转时有轻微异响'],
  ['B-002', 1, '105110', '3', '2', '钢丝绳有两处断丝'],
  ['B-001', 3, '100002', '1', '1', '胶管鼓包，已更换', 1],
]
/**
 * Depends on the place in `found`, which is why `pastExceptions` filters only after numbering.
 * `pastChecks` uses the same function, so both sides arrive at the same id.
 */
const exceptionId = (at: number) => String(9000 - at)

export const pastExceptions = (machines: Machine[]): CheckException[] =>
  found
    .map(([machineId, , finder, processMode, exceptionType, exceptionContent, handled], at): CheckException => ({
      id: exceptionId(at),
      machineId,
      finder,
      processMode,
      exceptionType,
      exceptionContent,
      itemStatus: handled ?? 0,
    }))
    .filter(one => machines.some(({ machineId }) => machineId === one.machineId))

/** Every machine in use was checked by its keeper on the last days, but for a few; today's checks wait. */
export function pastChecks(machines: Machine[], nameOf: NameOf): SpotCheck[] {
  // Machines without items get no checks at all, A-003 for one.
  const used = machines.filter(({ items }) => items.length)
  // Today comes first and older days follow. `WB_check_addRecord` relies on this, as it takes the
  // first check of a machine for today's.
  return [0, 1, 2, 3].flatMap(days =>
    used.map(({ machineId, keeper, items }, at): SpotCheck => {
      // The place of a finding for this machine on this day, or -1. A day with a finding is never
      // a missed one.
      const exception = found.findIndex(([id, day]) => id === machineId && day === days)
      // Spreads the misses: the machine at place 1 misses day 3, at place 2 day 2, at place 3 day
      // 1, and at place 0 none.
      const missed = days > 0 && exception < 0 && (days + at) % 4 === 0
      // Today's checks have no results, missed ones have only their first item, and the others
      // have all. A finding goes to the item at index 1, so its machine needs at least two items.
      const results = items
        .slice(0, days === 0 ? 0 : missed ? 1 : undefined)
        .map(({ id }, item): [string, CheckResult] => [
          id,
          exception >= 0 && item === 1
            ? { equipmentStatus: 2, exceptionId: exceptionId(exception) }
            : { equipmentStatus: 1 },
        ])
      // The place and the day make up the id: place 2 on day 1 gives 7898. Ids stay distinct as
      // long as there are fewer than 100 machines.
      return {
        id: String(8000 - days * 100 - at),
        machineId,
        createDate: momentAgo(days, '00:05:00'),
        employeeNo: keeper,
        employeeName: nameOf(keeper),
        checkStatus: days === 0 ? 1 : missed ? 4 : 3,
        results: Object.fromEntries(results),
      }
    }),
  )
}

/** The ordinary employee's box. */
export function pastMessages(checks: SpotCheck[]): EquipmentMessage[] {
  // Status 4 is set by `pastChecks` alone in this module, so its output is what has to be passed
  // in.
  const missed = checks.filter(({ checkStatus }) => checkStatus === 4)
  const about = (type: MessageType, msgTitle: string, msgContent: string, objId = '') => ({
    type,
    msgTitle,
    msgContent,
    objId,
  })
  // The place in this list decides id, age and status. The first message is 5000, a day old and
  // unread, the second 4999, two days old and read, and so on in turn.
  return [
    ...missed.map(({ machineId, id }) => about(0, '未按时点检', `${machineId}没有按时点检，请说明原因`, id)),
    about(2, '维修完成', 'B-001已修好'),
    about(4, '定期保养提醒', 'B-001本月的定期保养还没有完成'),
  ].map((message, at) => ({
    ...message,
    id: String(5000 - at),
    recepeEmp: '100002',
    createDate: momentAgo(at + 1, '07:30:00'),
    status: at % 2 ? 2 : 1,
  }))
}
