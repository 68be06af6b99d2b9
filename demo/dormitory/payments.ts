// Bills and who has paid them. The payment app tells of a payment; the phone only asks for the order of a bill.
import type { PaymentRecord } from '../../src/areas/dormitory/payments'
import { byCompany, collection, now, ok, refuse, Reply, status, type Call, type Demo } from '../kit'
import { escape, outsidePage } from '../outside'

export interface Bill extends PaymentRecord {
  billNo: string
  state: 'open' | 'paid'
}

/** What can be paid for. */
export interface Business {
  payType: string
  name: string
  /** Why nothing can be paid, or what the ERP adds to the record. */
  create(call: Call, record: PaymentRecord): string | Partial<Bill>
  /** Why an open bill can't be paid any more. */
  closed?(call: Call, bill: Bill): string | undefined
  paid?(call: Call, bill: Bill): void
}

const channels = { '1': '微信支付', '2': '支付宝' } as Record<string, string>

export function payments(demo: Demo) {
  const businesses: Business[] = []
  const bills = byCompany(() => collection<Bill>([], 'billNo', 'state'))
  /** What payment apps were asked to pay, by bill. */
  const orders = new Map<string, { bill: Bill; pay(): void }>()
  let last = 2700100

  function sell(business: Business) {
    const { payType, name, create } = business
    businesses.push(business)
    demo.on(
      'insertBapuAppPaymentHistory',
      call => {
        const record = call.data as PaymentRecord
        const added = create(call, record)
        if (typeof added === 'string') return refuse(added)
        const bill: Bill = {
          ...record,
          billNo: record.billNo || `${++last}`,
          state: 'open',
          paytypename: name,
          ...added,
        }
        if (bill.state === 'paid') settle(bill)
        return ok.bean(bills(call).save(bill))
      },
      { when: ({ data }) => data.payType === payType },
    )
  }

  const settle = (bill: Bill, paymentType = bill.paymentType ?? '') =>
    Object.assign(bill, {
      state: 'paid',
      paymentType,
      paymentTypeName: channels[paymentType] ?? '现金',
      paymentDate: now(),
    })

  /** An open bill, for which a payment app is asked. */
  function order(call: Call, paymentType: string): Bill | undefined {
    const bill = bills(call).find(call.data.billNo)
    const business = businesses.find(one => one.payType === bill?.payType)
    if (bill?.state !== 'open' || business?.closed?.(call, bill)) return
    const pay = () => {
      if (bill.state !== 'open' || business?.closed?.(call, bill)) return
      settle(bill, paymentType)
      business?.paid?.(call, bill)
    }
    orders.set(bill.billNo, { bill, pay })
    return bill
  }
  demo.on('alipay', call => {
    const bill = order(call, '2')
    return bill
      ? status(200, `out_trade_no=${bill.billNo}&total_amount=${bill.paymentMoney}&sign=a%2Bb%3D`)
      : refuse('该单据无法支付')
  })
  demo.on('wxpay', call => {
    const bill = order(call, '1')
    return bill ? { prepayid: bill.billNo, noncestr: 'n0', sign: 'c+d=' } : refuse('该单据无法支付')
  })

  demo.on('getAll_order', call => {
    const concerns = ({ userCode, draweeNo, state }: Bill) =>
      state === 'paid' && [userCode, draweeNo].includes(call.data.userCode)
    return ok.beans(bills(call).rows.filter(concerns))
  })

  // A payment app for phones without one.
  demo.page('/payment-app/', () => {
    const open = [...orders.values()].filter(({ bill }) => bill.state === 'open')
    const parts = open.map(
      ({ bill: { billNo, paytypename = '', paymentMoney = '', userName = '' } }) =>
        `<form method="post" action="/payment-app/pay"><p>${[paytypename, userName, `￥${paymentMoney}`].map(escape).join('<br>')}
<input type="hidden" name="billNo" value="${billNo}"></p><p><button>付款</button></p></form>`,
    )
    return outsidePage('支付应用', parts.join('') || '<p>没有待付款的订单</p>')
  })
  demo.route('POST /outside/payment-app/pay', ({ data }) => {
    orders.get(data.billNo)?.pay()
    return new Reply('', 'text/plain', 303, { location: '/payment-app/' })
  })
  demo.openPage(
    'payment-app.html',
    call => new Reply('', 'text/plain', 302, { location: demo.outside(call, '/payment-app/') }),
  )
  return { bills, sell }
}

export type PayDesk = ReturnType<typeof payments>
