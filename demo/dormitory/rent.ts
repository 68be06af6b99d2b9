// Who lives where, and until when it is paid.
import type { DormTenancy } from '../../src/areas/dormitory/rent'
import { byCompany, collection, daysAgo, ok, unitName, type Demo } from '../kit'
import type { PayDesk } from './payments'

const residents = [
  ['100002', '3-302', '2', '150'],
  ['100109', '3-305', '1', '120'],
  ['100110', '3-305', '2', '120'],
  ['105110', '5-118', '1', '150'],
]

export function rent(demo: Demo, desk: PayDesk) {
  const tenancies = byCompany(() =>
    collection<DormTenancy>(
      residents.map(([userId, roomNo, bedNumber, realRent], at) => {
        const { name, deptNo } = demo.person(userId)!
        return {
          userId,
          userName: name,
          fileno: `D${2601 + at}`,
          deptname: unitName(deptNo),
          deptNo,
          roomNo,
          bedNumber,
          realRent,
          leasetermStart: daysAgo(-5 - at),
          billNo: '',
        }
      }),
      'userId',
    ),
  )
  demo.on('getEmpInfo', call => ok.bean(tenancies(call).find(call.data.userCode) ?? null))
  demo.on('getuserName', ({ data }) => {
    const payer = demo.person(data.userCode)
    return ok.bean(payer ? { userName: payer.name, userId: payer.employeeNo } : null)
  })

  desk.sell({
    payType: '1',
    name: '房租',
    create(call, { userCode, leasetermStart, paymentMoney }) {
      const tenancy = tenancies(call).find(userCode)
      if (!tenancy) return '未查询到住宿信息'
      if (tenancy.leasetermStart !== leasetermStart) return '该月房租已缴纳'
      return tenancy.realRent === paymentMoney ? {} : '房租金额有误'
    },
    closed: (call, { userCode, leasetermStart }) =>
      tenancies(call).find(userCode)?.leasetermStart === leasetermStart ? undefined : '该月房租已缴纳',
    paid(call, { userCode, leasetermEnd = '' }) {
      tenancies(call).find(userCode)!.leasetermStart = leasetermEnd
    },
  })
  return tenancies
}
