import { leaveTypes, mayChange, type LeaveFile, type LeaveRecord } from '../src/areas/leave/records'
import { byCompany, collection, daysAgo, file, ok, pageOf, refuse, status, unitName, type Call, type Demo } from './kit'
import { approvalsOf } from './approvals'
import { png } from './png'

const HALF_DAY = 12 * 60 * 60 * 1000
const ANNUAL_LEAVE = leaveTypes.findIndex(({ name }) => name === '年休假')

/** Half days, as they are counted; none for a leave that ends before it begins. */
const daysOf = ({ startTime, endTime }: Pick<LeaveRecord, 'startTime' | 'endTime'>) =>
  Math.max(0, Math.round((+new Date(endTime) - +new Date(startTime)) / HALF_DAY) / 2)

const note = png(240, 320, (x, y) => (y % 32 < 2 && x > 24 && x < 216 ? [120, 130, 145] : [250, 248, 240]))

type Seed = [type1: number, daysAgo: number, total: number, remark: string, status: string, auditCount: number]
const earlier: Seed[] = [
  [1, -20, 1.5, '复查', 'N', 1],
  [0, 6, 1, 'A&B 100%#1', 'F', 2],
  [7, 30, 2, '回家探亲', 'Y', 3],
  ...Array.from({ length: 11 }, (_, at): Seed => [[10, 13, 12][at % 3], 45 + 20 * at, 1, '工作安排', 'Y', 3]),
]

/** Requests for leave, which go to the approval centre. */
export default function leave(demo: Demo) {
  const approvals = approvalsOf(demo)
  const leaves = byCompany(() =>
    collection<LeaveRecord>(
      earlier.map(([type1, ago, total, remark, state, auditCount], at) => ({
        billNo: `QJ26${100 - at}`,
        applicant: '100002',
        deptNo: '10503',
        type1,
        startTime: `${daysAgo(ago)} 08:00:00`,
        endTime: `${daysAgo(ago - Math.floor(total))} ${total % 1 ? '20' : '08'}:00:00`,
        total,
        remark,
        status: state,
        auditCount,
      })),
      'billNo',
    ),
  )
  const papers = collection<LeaveFile & { billNo: string; bytes?: Uint8Array }>(
    [{ id: '900', billNo: 'QJ2699', fileUrl: `${demo.settings.leaveAnnexUrl}qjAnnex/900` }],
    'id',
  )
  const annualLeave = (call: Call, applicant: string, corrected?: string) => {
    const others = leaves(call).rows.filter(({ billNo }) => billNo !== corrected)
    const taken = others.filter(
      row => row.applicant === applicant && Number(row.type1) === ANNUAL_LEAVE && row.status !== 'F',
    )
    return taken.reduce((left, { total }) => left - Number(total), applicant === '100002' ? 7 : 5)
  }

  demo.on('getQjList', call => {
    const shown = (row: LeaveRecord) => ({ ...row, files: papers.rows.filter(({ billNo }) => billNo === row.billNo) })
    return ok(pageOf(leaves(call), call, ({ applicant }) => applicant === String(call.data.applicant), shown))
  })
  let last = 2700
  demo.on('getQjBaseInfo', call => {
    const person = demo.person(call.data.applicant)
    if (!person) return refuse('员工不存在')
    const { deptNo, workAreaId: workId, employeeNo } = person
    const holidays = annualLeave(call, employeeNo)
    return ok.object({ billNo: `QJ${++last}`, deptNo, workId, orgName: unitName(deptNo) + unitName(workId), holidays })
  })
  // A request that may still be changed stands in nobody's way, least of all in its own.
  demo.on('getIsSubmit', call => {
    const { applicant, startTime, endTime } = call.data
    const overlaps = leaves(call).rows.filter(
      row => row.applicant === applicant && !mayChange(row) && row.startTime < endTime && row.endTime > startTime,
    )
    return ok.object({ count: overlaps.length })
  })
  demo.on('getTotalDays', ({ data }) => ok.object({ total: daysOf(data as LeaveRecord) }))

  function fault(call: Call) {
    const { billNo, applicant, type1, total, remark, qjIunderstand } = call.data
    if (qjIunderstand !== '0' || !remark || !leaveTypes[type1]) return '请假单填写不完整'
    if (Number(total) !== daysOf(call.data as LeaveRecord)) return '请假天数有误'
    const left = annualLeave(call, applicant, billNo)
    if (Number(type1) === ANNUAL_LEAVE && Number(total) > left) return `年休假仅剩余${left}天`
  }
  const kept = ({ billNo, applicant, deptNo, type1, startTime, endTime, total, remark }: Record<string, any>) =>
    ({ billNo, applicant, deptNo, type1, startTime, endTime, total, remark, status: 'N', auditCount: 0 }) as LeaveRecord
  function submit(call: Call) {
    const leave = leaves(call).save(kept(call.data))
    const { billNo: bill, applicant: by, type1, total, remark } = leave
    const period = [leave.startTime, leave.endTime].map(moment => moment.slice(5, 16)).join('至')
    const text = `请假：${demo.person(by)!.name}，${leaveTypes[Number(type1)].name}${total}天，${remark}，${period}`
    approvals.submit(call, {
      ...{ code: 'BAPU_LEAVE', bill, by, text },
      decided(passed, isLast) {
        leave.auditCount = Number(leave.auditCount) + 1
        if (!passed) leave.status = 'F'
        else if (isLast) leave.status = 'Y'
      },
    })
    return ok()
  }
  demo.on('insertbapuLeave', call => {
    const wrong = leaves(call).find(call.data.billNo) ? '该单据号已提交' : fault(call)
    return wrong ? refuse(wrong) : submit(call)
  })
  demo.on('updatebapuLeave', call => {
    const known = leaves(call).find(call.data.billNo)
    const wrong = known && mayChange(known) ? fault(call) : '该请假单已审批，不能修改'
    return wrong ? refuse(wrong) : submit(call)
  })

  demo.route(`POST ${demo.settings.leaveAnnexUrl}qj/sendErpAnnex`, ({ data, files: [photo] }) => {
    const { billNo, applicant } = data
    if (!billNo || !applicant || !photo) return refuse('缺少单据号')
    const paper = papers.save({ billNo, bytes: photo.bytes })
    paper.fileUrl = `${demo.settings.leaveAnnexUrl}qjAnnex/${paper.id}`
    return ok.object([{ id: paper.id, file: paper.fileUrl }])
  })
  demo.on('sendErpDelAnnex', ({ data }) => (papers.remove(data.id) ? ok() : refuse('附件不存在')))
  demo.route(`GET ${demo.settings.leaveAnnexUrl}qjAnnex/{id}`, ({ params }) => {
    const paper = papers.find(params.id)
    return paper ? file(paper.bytes ?? note, 'image/png') : status(404)
  })
}
