/*
 * Answers the searches behind selection fields with short lists cut from the shared people and
 * contracts. Nothing is changed here: each handler filters, renames the fields to what its request
 * expects and replies with beans. Free text is matched by holds throughout, while departments and
 * contract numbers must be equal.
 */
import { ok, unitName, type Demo } from './kit'
import { contracts } from './trade'

/**
 * A missing search text turns into an empty one, which every text contains, so nothing is filtered
 * out.
 */
const holds = (text: string, part: unknown) => text.includes(String(part ?? ''))

/** Lists from which several areas choose: colleagues, construction numbers, contracts and their invoices. */
export default function pickers(demo: Demo) {
  const colleagues = (deptNo: unknown, text: unknown) =>
    demo.people.filter(
      person => (!deptNo || person.deptNo === deptNo) && holds(`${person.employeeNo} ${person.name}`, text),
    )

  // People without a work area get their department as workName, since unitName finds nothing for
  // an empty id.
  demo.on('getUserList', ({ data }) =>
    ok.beans(
      colleagues(data.deptNo, data.empName).map(({ employeeNo, name, deptNo, workAreaId }) => ({
        userId: employeeNo,
        userName: name,
        deptNo,
        deptName: unitName(deptNo),
        workId: workAreaId,
        workName: unitName(workAreaId) || unitName(deptNo),
      })),
    ),
  )
  // Whoever keeps machines running, wherever the machine stands.
  demo.on('WB_repair_queryWXemplyee', ({ data }) =>
    ok.beans(
      colleagues('', data.empName)
        .filter(({ job }) => ['维修工', '维修主任'].includes(job))
        .map(({ employeeNo, name, deptNo }) => ({ USERNAME: employeeNo, NAME: name, workDesc: unitName(deptNo) })),
    ),
  )

  // Both numbers are joined before the search, so typing a contract number finds all its
  // construction numbers.
  demo.on('eqmcheckGetInfo', ({ data: { orderId, sDate, eDate } }) =>
    ok.beans(
      contracts
        .filter(({ day }) => day >= sDate && day <= eDate)
        .flatMap(({ contractNo, constructionNos }) => constructionNos.map(code => ({ code, desc: contractNo })))
        .filter(({ code, desc }) => holds(`${code} ${desc}`, orderId)),
    ),
  )
  demo.on('eqmcheckGetStatus', ({ data }) =>
    ok.beans(
      contracts
        .map(({ contractNo, customer }) => ({ code: contractNo, customername: customer.name }))
        .filter(({ code, customername }) => holds(`${code} ${customername}`, data.contractNo)),
    ),
  )
  // An unknown number gives undefined, which both handlers below turn into an empty list.
  const contract = (contractNo: unknown) => contracts.find(one => one.contractNo === contractNo)
  demo.on('eqmcheckGetRizhi', ({ data }) => {
    const found = contract(data.contractNo)
    return ok.beans(found ? [{ code: found.customer.code, desc: found.customer.name }] : [])
  })
  demo.on('eqmcheckGetEqmList', ({ data }) =>
    ok.beans((contract(data.contractNo)?.invoices ?? []).map(code => ({ code, desc: code }))),
  )
}
