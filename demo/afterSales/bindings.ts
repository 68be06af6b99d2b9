// People of the mines who ask to act for their customer.
import type { CustomerUserBinding } from '../../src/areas/afterSales/bindings'
import { collection, mayDecide, momentAgo, now, ok, pageOf, refuse, type Demo } from '../kit'
import { erpCustomers } from './customers'

type Binding = CustomerUserBinding & { state: 0 | 1 | 2 }

const names = ['田机电', '石综采', '丁调度', '贾队长', '路技术', '江机修', '童综掘', '颜库管']
const jobs = ['机电队长', '综采队长', '调度员']

export function bindings(demo: Demo) {
  // Rows are made by position, and the remainders let the short lists of names, jobs and customers
  // start again.
  const requests = collection<Binding>(
    Array.from({ length: 18 }, (_, at) => {
      const { areaName, customerName } = erpCustomers[at % erpCustomers.length]
      // The first four wait in state 0. Of the rest, positions 5, 10 and 15 get state 2 and the
      // others 1. Spreading a state of 0 below adds nothing, so waiting requests have no auditor.
      const state = at < 4 ? 0 : at % 5 ? 1 : 2
      return {
        id: String(900 - at),
        areaName,
        name: names[at % names.length],
        job: jobs[at % jobs.length],
        deptName: ['机电队', '综采队', '调度室'][at % jobs.length],
        phone: `1390357${String(1200 + at * 7)}`,
        CUSTOMERNAME: customerName,
        state,
        createTime: momentAgo(at * 2, '08:40:00'),
        ...(state && { auditId: '100143', AUDITORNAME: '葛审核', auditTime: momentAgo(at * 2 - 1, '10:05:00') }),
      }
    }),
    'id',
    'state',
  )
  demo.count('BDSH', employeeNo =>
    mayDecide(demo.person(employeeNo), 'minesBinding') ? requests.rows.filter(({ state }) => state === 0).length : 0,
  )

  demo.on('getListByShenhe', call => {
    const { state, fuzzyQuery = '' } = call.data
    // Waiting requests show only to those who may decide them, while decided ones show to every
    // caller. An empty query fits everything.
    const fits = (one: Binding) =>
      (state === '0' ? one.state === 0 && mayDecide(call.caller, 'minesBinding') : one.state > 0) &&
      `${one.name} ${one.CUSTOMERNAME}`.includes(fuzzyQuery)
    return ok(pageOf(requests, call, fits))
  })
  demo.on('getShenheDetail', ({ data }) => {
    const found = requests.find(data.id)
    return found ? ok.bean(found) : refuse('申请不存在')
  })
  demo.decision('minesBinding', 'submitRepon', ({ data }) => {
    const auditor = demo.person(data.auditId)
    // The state must come as text, since a number 1 is not in this list. It is turned into a
    // number only for the move.
    if (!auditor || !['1', '2'].includes(data.state)) return refuse('参数错误')
    const { employeeNo: auditId, name: AUDITORNAME } = auditor
    // Only state 0 is named as a start, so a second decision on the same request is refused and
    // the first auditor stays.
    const decided = requests.move(data.id, [0], Number(data.state), { auditId, AUDITORNAME, auditTime: now() })
    return decided ? ok({ returnMessage: '审核成功' }) : refuse('该申请已审核')
  })
}
