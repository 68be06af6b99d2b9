// Deposits, and those that are on their way back to a bank card.
import { DEPOSIT } from '../../src/areas/dormitory/checkIns'
import type { CashDepositRecord, ErpDepositInfo, RefundRecord } from '../../src/areas/dormitory/refunds'
import { approvalsOf } from '../approvals'
import { byCompany, collection, daysAgo, mayDecide, ok, refuse, unitName, type Call, type Demo } from '../kit'
import type { PayDesk } from './payments'

export const idOf = (employeeNo: string) => `1401051990${employeeNo}27`.padEnd(18, '1').slice(0, 18)
export const cardOf = (employeeNo: string) => `6222020502${employeeNo}336`

/** The approval that each kind of refund needs. */
const processes: Record<string, [code: string, name: string]> = {
  1: ['CHECK_OUT', '宿舍押金退款'],
  3: ['DOOR_CARUNINOUT', '车辆出入卡退款'],
  4: ['CHECK_OUT2', '宿舍押金退款'],
}

export function refunds(demo: Demo, desk: PayDesk) {
  const approvals = approvalsOf(demo)
  const filed = byCompany(() => collection<RefundRecord & { id: string }>([], 'id'))
  const isFiled = (call: Call, paymentId: string) => filed(call).rows.some(refund => refund.paymentId === paymentId)

  function depositOf(userCode: string, checkIn: string, paymentId: string): ErpDepositInfo {
    const { name, deptNo } = demo.person(userCode)!
    return {
      userName: name,
      userCode,
      deptName: unitName(deptNo),
      deptCode: deptNo,
      refundAmount: DEPOSIT,
      idNumber: idOf(userCode),
      orderNubmer: cardOf(userCode),
      checkIn,
      paymentId,
      paymentType: '2',
    }
  }
  const paidInApp = ['100002', '100109'].map((one, at) => depositOf(one, daysAgo(400 + at), `${2600301 + at}`))
  const paidInCash = ['100110', '105110'].map((userCode, at): CashDepositRecord => {
    const { name, deptNo, officeTel } = demo.person(userCode)!
    return {
      id: `${71 + at}`,
      paymentId: `X${2100 + at}`,
      userCode,
      userName: name,
      deptName: unitName(deptNo),
      roomNo: '3-305',
      bedNo: `${at + 1}`,
      idCard: idOf(userCode),
      rzDate: daysAgo(1500 + at),
      telephone: officeTel,
      yhNumber: cardOf(userCode),
      bank: '工商银行禾杉岭支行',
      beFrom: '历史押金',
      confirmState: '1',
    }
  })

  demo.on('getCheckoutRefund', call => {
    const { userCode } = call.data
    const movedIn = desk.bills(call).rows.find(bill => bill.payType === '2' && bill.userCode === userCode)
    const deposit = movedIn
      ? depositOf(userCode, movedIn.leasetermStart!, movedIn.billNo)
      : paidInApp.find(one => one.userCode === userCode)
    if (!deposit || isFiled(call, deposit.paymentId)) return refuse('没有可退的宿舍押金')
    return ok.object(deposit)
  })
  demo.on('getByUserCode', call => {
    const deposit = paidInCash.find(({ userCode }) => userCode === call.data.userCode)
    if (!deposit || isFiled(call, deposit.paymentId) || isFiled(call, deposit.id)) return refuse('未查询到现金押金信息')
    return ok.bean(deposit)
  })

  const file = (call: Call) => {
    const refund = call.data as RefundRecord
    if (isFiled(call, refund.paymentId!)) return refuse('该押金已申请退款')
    const { id } = filed(call).save(refund)
    const { userCode: by = '', userName, refundAmount: amount, refundType, refundReason } = refund
    const [code, name] = processes[refundType] ?? []
    if (code)
      approvals.submit(call, {
        ...{
          code,
          by,
          amount,
          bill: `TK${id}`,
          text: [`${name}：${userName}`, refundReason].filter(Boolean).join('，'),
        },
        // What was refused can be asked for again.
        decided(passed) {
          if (!passed) filed(call).remove(id)
        },
      })
    return ok({ returnMessage: '退款申请已提交，请等待审批' })
  }
  demo.on('insertBapuAppRefundHistory', file)
  demo.on('insertSxyjAudit', file)

  // Cards are reissued elsewhere; their refunds only wait here for the finance department.
  demo.on('getUnCheckoutConfirm', ({ caller }) =>
    ok.beans(
      (mayDecide(caller, 'cardRefund') ? ['100102', '100110'] : []).map((userCode, at) => {
        const { name: userName, deptNo: deptCode } = demo.person(userCode)!
        const person = { userName, deptName: unitName(deptCode), deptCode }
        return { ...person, addOne: at + 1, refundAmount: '20', refundTypeIpt: '补卡退款', billNo: `BK26${31 + at}` }
      }),
    ),
  )
  return { file, isFiled }
}

export type RefundDesk = ReturnType<typeof refunds>
