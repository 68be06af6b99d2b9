// New employees who move in: the office confirms, which files their payment, and then gives them a bed.
import type { CheckInApplication, DormRegistration } from '../../src/areas/dormitory/checkIns'
import {
  byCompany,
  collection,
  daysAgo,
  mayDecide,
  NOT_YOURS,
  ok,
  refuse,
  unitName,
  type Call,
  type Demo,
} from '../kit'
import type { PayDesk } from './payments'
import { idOf } from './refunds'
import type { rent } from './rent'

type Application = CheckInApplication & { state: 'new' | 'confirmed' | 'registered' }

export function checkIns(demo: Demo, desk: PayDesk, tenancies: ReturnType<typeof rent>) {
  const applications = byCompany(() =>
    collection<Application>(
      ['100114', '105121'].map((EMPLOYEE_NO, at) => {
        const { name, deptNo, officeTel } = demo.person(EMPLOYEE_NO)!
        return {
          REQ_NO: `RZ26${101 + at}`,
          EMPLOYEE_NO,
          NAME: name,
          DEPT_NAME: unitName(deptNo),
          DEPT_NO: deptNo,
          DATE_WORK: daysAgo(6),
          DATE_REQ: daysAgo(2),
          DATE_START: daysAgo(0),
          DATE_END: daysAgo(-90),
          PAY_MONEY: '950',
          fileno: `D${2701 + at}`,
          deptnote: unitName(deptNo),
          CARD_NUMBER: idOf(EMPLOYEE_NO),
          SEX: '0',
          OFFICE_TEL: officeTel,
          MARRIAGE_STATUS: 'N',
          CONTACTS: '家人',
          RELATION_TEL: '13900000000',
          isNew: 'Y',
          state: 'new',
        }
      }),
      'REQ_NO',
      'state',
    ),
  )
  const beds = byCompany(() =>
    ['3-306', '3-307'].flatMap(ROOMNO => ['1', '2'].map(BEDNUMBER => ({ ROOMNO, BEDNUMBER }))),
  )

  /** The applications in a state, for those who take them further. */
  const waiting = (call: Call, state: Application['state']) =>
    mayDecide(call.caller, 'dormitory') ? applications(call).rows.filter(one => one.state === state) : []
  demo.on('getUnCheckInConfirm', call => ok.beans(waiting(call, 'new')))
  desk.sell({
    payType: '2',
    name: '新入住押金',
    create(call, { billNo }) {
      if (!mayDecide(call.caller, 'dormitory')) return NOT_YOURS
      return applications(call).move(billNo, ['new'], 'confirmed') ? { state: 'paid' } : '该申请已确认'
    },
  })
  demo.on('getCheckInRegister', call =>
    ok.beans(
      waiting(call, 'confirmed').map(
        ({ REQ_NO, EMPLOYEE_NO, NAME, DEPT_NAME, DEPT_NO, PAY_MONEY, DATE_START, DATE_END }) => ({
          billNo: REQ_NO,
          userCode: EMPLOYEE_NO,
          userName: NAME,
          DEPT_NAME,
          DEPT_NO,
          payMoney: PAY_MONEY,
          dateStart: DATE_START,
          dateEnd: DATE_END,
          paymentStateName: '已支付',
        }),
      ),
    ),
  )
  demo.on('getCheckInById', call => ok.bean(applications(call).find(call.data.billNo) ?? null))
  const isFree = (call: Call, room: string, bed: string) =>
    !tenancies(call).rows.some(({ roomNo, bedNumber }) => roomNo === room && bedNumber === bed)
  demo.on('rzdj_selectInfo', call =>
    ok.beans(beds(call).filter(({ ROOMNO, BEDNUMBER }) => isFree(call, ROOMNO, BEDNUMBER))),
  )
  demo.decision('dormitory', 'insertDormRegister', call => {
    const sent = call.data as DormRegistration
    if (!sent.roomno || !sent.bednumber) return refuse('请选择房间号和床位号')
    if (!isFree(call, sent.roomno, sent.bednumber)) return refuse('该床位已入住')
    if (!applications(call).move(sent.billNo, ['confirmed'], 'registered')) return refuse('该申请已登记')
    tenancies(call).save({
      userId: sent.userid,
      userName: sent.username,
      fileno: sent.fileno,
      deptname: sent.deptnote,
      deptNo: sent.deptno,
      roomNo: sent.roomno,
      bedNumber: sent.bednumber,
      realRent: '150',
      leasetermStart: sent.datelimite,
    })
    return ok()
  })
}
