/*
 * Keeps the hand-overs and take-overs of machines per company, starting with none. One handler
 * finds a hand-over that is still open, the other stores a new record. A take-over names its
 * hand-over in onDutyId, and that link alone marks it as answered; the older record isn't changed.
 */
import { byCompany, collection, now, ok, type Demo } from './kit'
import { equipmentOf } from './equipment/state'

interface Shift {
  id: string
  machineId: string
  /** 1 handed over, 2 taken over, 3 and 4 the same entered late. */
  shiftStatus: number
  /** The hand-over that a take-over answers. */
  onDutyId?: string
  createDate: string
}

const answer = (code: number, msg: string) => ({ code, msg })

/** Machines go from one shift to the next. */
export default function shifts(demo: Demo) {
  const equipment = equipmentOf(demo)
  const records = byCompany(() => collection<Shift>([], 'id'))

  demo.on('JJB_CHAXUN', call => {
    const { machineId, shiftStatus } = call.data
    const { rows } = records(call)
    const taken = new Set(rows.map(({ onDutyId }) => onDutyId))
    const last = rows.find(row => row.machineId === machineId && String(row.shiftStatus) === shiftStatus)
    // If the record found has been answered, the result is null; no further record is tried.
    return ok.object(last && !taken.has(last.id) ? last : null)
  })
  demo.on('JJB_JB', call => {
    const { data } = call
    const { rows } = records(call)
    if (!equipment(call).machine(data.machineId)) return answer(500, '：没有该资产编号的设备')
    // A plain hand-over has no onDutyId and skips this check.
    if (data.onDutyId && rows.some(({ onDutyId }) => onDutyId === data.onDutyId)) return answer(500, '：该设备已被接班')
    const codes = ['equipmentStatus', 'clearStatus', 'lubricationStatus', 'exceptionStatus', 'shiftStatus']
    // Calls are stored with numeric codes, which is why the lookup compares shiftStatus as text.
    const numbers = Object.fromEntries(codes.map(name => [name, Number(data[name])]))
    records(call).save({ ...data, ...numbers, createDate: now() })
    return answer(0, '操作成功')
  })
}
