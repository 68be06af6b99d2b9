import { collection, daysAgo, ok, pageOf, type Demo } from '../kit'
import { customers } from '../trade'

const coded = (names: string[]) => names.map((desc, at) => ({ code: String(at + 1).padStart(2, '0'), desc }))
const named = (names: string[]) => names.map(name => ({ code: name, desc: name }))

const loans = Array.from({ length: 34 }, (_, at) => {
  const closed = at % 4 === 3
  const money = 50_000 + (at % 5) * 30_000
  return {
    BILL_NO: `JK26${String(1200 - at * 3).padStart(5, '0')}`,
    BILL_DATE: daysAgo(at * 9 + 4),
    BILL_TYPE: at % 6 ? '投标保证金' : '履约保证金',
    CUSTOMER_NAME: at === 5 ? null : customers[at % 5].name,
    MONEYS: money,
    RE_MONEY_A: closed ? money : at === 1 ? 50_000 : 0,
    BID_DATE: daysAgo(at * 9),
    BID_DATE1: closed ? daysAgo(at * 9 - 2) : '',
    SECTION: `ZB-2026-${300 - at}`,
    FIN_BID: closed ? 'Y' : 'N',
    FIN_BID_EMP_NAME: closed ? '冯会计' : '',
    FIN_BID_EMP: closed ? '100108' : '',
    FIN_BID_DATE: closed ? daysAgo(at * 9 - 3) : '',
    BID_FLAG: at % 4 === 2 ? 'N' : '',
    AGREE_FLAG: at % 6 ? 'N' : 'Y',
    BID_MONEY: closed ? 1200.5 : '',
    auditDate: daysAgo(at * 9 + 3),
  }
})

/** The second loan came back in many small parts. */
const repaymentsOf = (loan: (typeof loans)[number]) => {
  const parts = loan === loans[1] ? 25 : loan.RE_MONEY_A ? 2 : 0
  return Array.from({ length: parts }, (_, at) => ({
    BILL_NO: loan.BILL_NO,
    LINE_NO: String(at + 1),
    // Some figures come as texts.
    RE_MONEY: at % 2 ? String(Number(loan.RE_MONEY_A) / parts) : Number(loan.RE_MONEY_A) / parts,
    RE_DATE: daysAgo(at + 1),
    RE_DATE1: daysAgo(at),
    RE_EMP: '125104',
    FIN_RE: loan.FIN_BID === 'Y' || at > 2 ? 'Y' : 'N',
    FIN_EMP_NAME: loan.FIN_BID === 'Y' || at > 2 ? '冯会计' : '',
    FIN_RE_DATE: loan.FIN_BID_DATE,
    FIN_BID_DATE: loan.FIN_BID_DATE,
  }))
}

/** Money lent for bids: what came back of it, and what a new loan needs to know. */
export default function bidBonds(demo: Demo) {
  const all = collection(loans, 'BILL_NO')
  demo.on('getBidConList', call => {
    const { sDate = '', eDate = '9999' } = call.data
    return ok(pageOf(all, call, ({ BILL_DATE }) => BILL_DATE >= sDate && BILL_DATE <= eDate))
  })
  demo.on('workorderGetBidConSubList', ({ data }) => {
    const loan = all.find(data.billNo)
    return ok.beans(loan ? repaymentsOf(loan) : [])
  })

  demo.on('personloanGetAccountMethodList', () => ok.beans(coded(['电汇', '银行承兑汇票', '现金'])))
  demo.on('personloanGetYinhangInfo', () => ok.beans(coded(['工商银行', '农业银行', '建设银行', '交通银行'])))
  demo.on('personloanGetProvinceInfo', () => ok.beans(named(['河南省', '山西省', '陕西省'])))
  demo.on('personloanGetBusinessNumberList', () =>
    ok.beans([
      { code: 'CC2612031', desc: 'CC2612031 云岭一矿投标' },
      { code: 'CC2612044', desc: 'CC2612044 北川煤矿技术交流' },
    ]),
  )
  demo.on('personloanGetCanLoanMoney', () => ok.bean({ count: 200_000 }))
  demo.on('personloanGetPersonInfo', ({ data }) => {
    const person = demo.person(data.empNo)
    // Newcomers haven't told their account yet.
    if (!person || person.job === '新员工') return ok.bean([])
    return ok.bean({
      NAME: person.name,
      DEPOSIT_BANK_NAME: '工商银行中原路支行',
      DEPOSIT_ACCOUNTS: `6222021702${person.employeeNo}88`,
      DEPOSIT_BANK_TYPE: '01',
      DEPOSIT_PROVINCE: '河南省',
      DEPOSIT_CITY: '郑州市',
    })
  })
}
