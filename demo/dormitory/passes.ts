// Passes that let employees' cars onto the works' ground, against a deposit.
import { ok, refuse, unitName, type Call, type Demo } from '../kit'
import type { Bill, PayDesk } from './payments'
import { cardOf, idOf, type RefundDesk } from './refunds'

const named = (names: string[]) => names.map((value, at) => ({ key: at + 1, value }))

export function passes(demo: Demo, desk: PayDesk, refunds: RefundDesk) {
  /** The pass that somebody has asked for and not given back. */
  const passOf = (call: Call, userCode = call.data.userCode) =>
    desk
      .bills(call)
      .rows.find(bill => bill.payType === '6' && bill.userCode === userCode && !refunds.isFiled(call, bill.billNo))

  demo.on('getcfcrk', call => {
    const person = demo.person(call.data.userCode)
    if (!person || passOf(call)) return refuse('您已申请过车辆出入卡')
    const { name: userName, employeeNo: userCode, deptNo } = person
    return ok.object({ userName, userCode, company: unitName(deptNo), deptNo, idcard: idOf(userCode) })
  })
  desk.sell({
    payType: '6',
    name: '车辆出入卡',
    create: (call, { userCode, color }) =>
      passOf(call, userCode)
        ? '您已申请过车辆出入卡'
        : color === '黑色'
          ? { qty: '2', paymentMoney: '300' }
          : { qty: '1', paymentMoney: '200' },
  })
  demo.on('getcrkfk', call => ok.beans([passOf(call)].filter(bill => bill?.state === 'open')))

  demo.on('getBankType', () => ok.beans(named(['工商银行', '农业银行', '建设银行'])))
  demo.on('getProvince', () => ok.beans(named(['河南省', '山西省', '陕西省'])))
  const basisOf = ({ userCode = '', userName, deptNo = '', ...bill }: Bill) => ({
    userCode,
    userName,
    deptName: unitName(deptNo),
    deptCode: deptNo,
    paymentDate: bill.paymentDate,
    refundAmount: bill.paymentMoney,
    CARNO: bill.carno,
    telephone: bill.linkmanTel,
    paymentId: bill.billNo,
    idNumber: bill.idcard,
    paymentType: bill.paymentType,
    orderNubmer: cardOf(userCode),
    depositBankName: '禾杉岭支行',
    depositBankType: '3',
    depositProvince: '山西省',
    depositCity: '',
  })
  demo.on('getCarRefund', call => {
    const pass = passOf(call)
    return pass?.state === 'paid' ? ok.object(basisOf(pass)) : refuse('没有可以退的车辆出入卡')
  })
  demo.on('insertCrkRefundHistory', refunds.file)
}
