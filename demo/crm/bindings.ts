// People of the mines who act for a customer.
import { collection, crmFault, crmOk, mayDecide, momentAgo, NOT_YOURS, type Demo } from '../kit'
import { customers } from '../trade'
import { answerList, crmCompany, holds, type CrmRow } from './records'

/**
 * A name goes to the row at its index modulo eight, and the company, mine, department and job by
 * moduli of their own.
 */
const names = ['田机电', '石综采', '丁调度', '贾队长', '路技术', '江机修', '童综掘', '颜库管']

export default function bindings(demo: Demo) {
  const known = collection(
    Array.from({ length: 22 }, (_, at): CrmRow => {
      const { code, name, mines } = customers[at % customers.length]
      // Indexes 0 to 4 are in state '0' and have no updateTime. Of the rest, 8, 12, 16 and 20
      // divide by four and get '2', the others '1'.
      return {
        id: String(2200 - at),
        compId: crmCompany,
        state: at < 5 ? '0' : at % 4 ? '1' : '2',
        cid: code,
        customerName: name,
        coalmineName: mines[at % mines.length],
        name: names[at % names.length],
        deptName: ['机电科', '综采队', '调度室'][at % 3],
        job: ['科长', '队长', '调度员'][at % 3],
        phone: `1390357${1300 + at * 7}`,
        createTime: momentAgo(at * 2, '08:40:00'),
        updateTime: at < 5 ? null : momentAgo(at * 2 - 1, '10:05:00'),
      }
    }),
    'id',
  )
  demo.crm('POST /crm-service/findCrmAsEvpl', (call, user) => {
    const { state, queryParameters } = call.data
    // Rows in state '0' are left out for a user who may not decide on bindings, so such a user
    // gets an empty selection and no fault.
    const wanted = known.rows.filter(
      row =>
        row.state === state &&
        (state !== '0' || mayDecide(user, 'crmBinding')) &&
        holds(row, queryParameters, 'customerName', 'coalmineName', 'name'),
    )
    return answerList(call, wanted)
  })
  demo.crm('POST /crm-service/modifyCrmAsEvpl', ({ data: { id, state, auditId, auditTime } }, user) => {
    if (!mayDecide(user, 'crmBinding')) return crmFault(NOT_YOURS)
    const binding = known.find(id)
    // An unknown id and a repeated decision get the same fault, so a second tap changes nothing.
    if (!binding || binding.state === state) return crmFault('该绑定已审核')
    return crmOk(known.save({ id, state, auditId, auditTime, updateTime: auditTime }).id)
  })
  // Counts the same rows that the list shows for state '0', under the same right. The name is the
  // menuId of the entry in menu.ts.
  demo.count('bindAudit', employeeNo =>
    mayDecide(demo.person(employeeNo), 'crmBinding') ? known.rows.filter(({ state }) => state === '0').length : 0,
  )
}
