/*
 * Answers the CRM's money reports out of one list of invented deals, built when figures() runs and
 * not changed afterwards. A call goes through asked(), which narrows the list to a market and an
 * end date and offers the deals by how many years back they lie. The handlers then sum these by
 * month, office, buyer or another key with grouped() and byMonth(), and give the rows the field
 * names of their report. The amounts come from wave(), not from chance, so reports over the same
 * deals agree with each other and stay the same after a restart on the same day.
 */
import { formatDate } from '../../src/common/date'
import { sumOf } from '../../src/common/numbers'
import { crmOk, type Call, type Demo } from '../kit'
import { customers } from '../trade'
import { crmCompany } from './records'

/** The sales offices of both markets. */
export const offices = ['一', '二', '三', '四', '五', '六', '七']
  .map((no, at) => ({
    crmDeptId: `1210${at + 1}`,
    crmDeptName: `市场营销部${no}处`,
    manageIdName: ['高长河', '林云岭', '罗北川', '沈禾丰', '唐东源', '韩西岭', '曹南山'][at],
    market: '121',
  }))
  .concat(
    ['国际一部', '国际二部'].map((crmDeptName, at) => ({
      crmDeptId: `1330${at + 1}`,
      crmDeptName,
      manageIdName: ['邓远洋', '彭海外'][at],
      market: '133',
    })),
  )

/**
 * A deal belongs to the area at its number modulo the length of this list, so adding an area moves
 * deals between areas.
 */
const areas = '榆林 鄂尔多斯 晋城 长治 太原 大同 济宁 淮南 平顶山 陕西 银川 乌鲁木齐 徐州 西安市 毕节'.split(' ')
/**
 * The codes are counted here from K1001 by position and are not those of the trade customers. A
 * name put in the middle shifts the codes after it.
 */
const buyers = [...customers.map(({ name }) => name), '青峰煤业有限公司', '永安矿业集团', '瑞源煤电有限责任公司']
  .concat(['盘石能源化工股份有限公司', '白桦林煤矿', '清河矿业', '双井煤业', '红柳滩能源开发有限公司'])
  .map((name, at) => ({ code: `K${1001 + at}`, name }))
const sellers = ['魏销售', '俞销售', '任经理', '江平', '孟春', '白露', '夏至', '秋实', '冬青', '方圆', '尚进', '易行']
const products = ['中间支架', '端头支架', '过渡支架', '刮板输送机', '电液控制系统']
/**
 * findContractBackMoney sends its rows in this order.
 */
const payTypes = ['预付款', '进度款', '到货款', '质保金']
/**
 * Null is a category too: its deals are sent with an empty directionDesc. The length has to match
 * the modulo 5 in findReceiptByEverywhere.
 */
const categories = ['直接回款', '承兑汇票', '抵账', '保理', null]

interface Deal {
  year: number
  month: number
  /** "yyyyMMdd" */
  day: string
  /**
   * A number that no other deal has. The handlers take it modulo the length of a list to give the
   * deal its area, buyer, seller or product.
   */
  at: number
  office: (typeof offices)[number]
  /** All money is in units of 10,000 yuan. */
  ordered: number
  bid: number
  received: number
  tons: number
}

/** Always the same figure between 0 and 1 for a number. */
const wave = (number: number) => Math.abs(Math.sin(number * 12.9898) * 43758.5453) % 1
/**
 * toFixed gives text, so it is turned back into a number: 12.345678 becomes 12.35, and 12.50
 * becomes 12.5.
 */
const cents = (money: number) => Number(money.toFixed(2))

/** Three deals in each month of five years for each office, up to today. */
function makeDeals(): Deal[] {
  // Taken once, so the list does not grow while the server runs on into a new month.
  const today = formatDate(new Date(), 'yyyyMMdd')
  const thisYear = Number(today.slice(0, 4))
  // The list runs office by office and, within an office, from the oldest month to the newest;
  // byMonth() and findCrmBackMoneyZk rely on that. The 180 are 5 years of 12 months with 3 deals.
  // Index 100 gives year 100 / 36 = 2 after the first, and month 33 % 12 + 1 = 10.
  const deals = offices.flatMap((office, which) =>
    Array.from({ length: 180 }, (_, at): Deal => {
      const year = thisYear - 4 + Math.floor(at / 36)
      const month = (Math.floor(at / 3) % 12) + 1
      // A base of 40 to 340 that grows with time, by almost half at the last index, and is halved
      // for market 133.
      const ordered = cents((40 + 300 * wave(at * 9 + which)) * (1 + at / 360) * (office.market === '133' ? 0.5 : 1))
      // Bids come to between 0.9 and 1.4 times the order and receipts to between 0.6 and 1.1
      // times, so a deal may bring in more than was ordered.
      return {
        year,
        month,
        day: `${year}${String(month).padStart(2, '0')}01`,
        at: at * 9 + which,
        office,
        ordered,
        bid: cents(ordered * (0.9 + wave(at) / 2)),
        received: cents(ordered * (0.6 + wave(at + which) / 2)),
        tons: Math.round(ordered / 1.9),
      }
    }),
  )
  // Text of equal width in yyyyMMdd compares like dates. Deals lie on the first, so the current
  // month is in from its first day.
  return deals.filter(({ day }) => day <= today)
}

type Money = 'ordered' | 'bid' | 'received'
/**
 * A whole of zero gives '0%' instead of a division by zero; otherwise there are two decimals, as
 * in '50.00%'.
 */
const percent = (part: number, whole: number) => `${whole ? ((100 * part) / whole).toFixed(2) : 0}%`
const monthText = (month: number) => String(month).padStart(2, '0')

/** The sums of rows that have one key in common, in the order in which the keys appear. */
function grouped<Key>(deals: readonly Deal[], keyOf: (deal: Deal) => Key, field: Money) {
  // A Set compares objects by identity. Offices and buyers work as keys because the deals lead to
  // the very elements of those lists, not to copies.
  const keys = [...new Set(deals.map(keyOf))]
  return keys.map(key => ({
    key,
    own: deals.filter(deal => keyOf(deal) === key),
    sum: cents(
      sumOf(
        deals.filter(deal => keyOf(deal) === key),
        field,
      ),
    ),
  }))
}

/**
 * Months come out in ascending order without a sort, because the first office in the list already
 * runs through them in time.
 */
const byMonth = (deals: readonly Deal[], field: Money) =>
  grouped(deals, ({ year, month }) => `${year}${monthText(month)}`, field).map(({ key, sum }) => ({
    year: key.slice(0, 4),
    month: key.slice(4),
    yearmonth: key,
    monthBbMoneys: sum,
  }))

/** What the CRM makes of orders and payments: the cockpit and the reports. */
export default function figures(demo: Demo) {
  const deals = makeDeals()
  /** What an office is to bring in a year, and all of them at home. */
  const target = 9000
  // The seven offices of market 121 together: 7 × 9000 = 63000.
  const targetOfAll = 7 * target

  /** Those that a call is about: its market, up to its last day or month. */
  function asked({ data }: Call) {
    // A call that names no market gets the home one, '121'.
    const market = data.departmentId ?? data.dept ?? '121'
    // The end may be a year, a month or a day, as the deal's day is cut to the same length before
    // comparing: '202406' lets in 20240601 and keeps out 20240701. Without an end, '9999' lets
    // everything in.
    const end = String(data.endYearMonth ?? data.yearMonth ?? '9999')
    const year = Number(end.slice(0, 4)) || new Date().getFullYear()
    const own = deals.filter(({ office, day }) => office.market === market && day.slice(0, end.length) <= end)
    // Picks deals by years back from the end's year, 0 being that year itself. The year is capped
    // at the current one, or the default 9999 would match no deal. The order of the arguments has
    // no effect on the order of the result.
    const of = (...back: number[]) =>
      own.filter(deal => back.includes(Math.min(year, new Date().getFullYear()) - deal.year))
    // An end without a month gives Number('') = 0, which no deal's month equals.
    return { own, of, month: Number(end.slice(4, 6)) }
  }
  type Asked = ReturnType<typeof asked>
  // Registers a handler that gets its deals from asked() afresh at each call, and wraps what it
  // makes in crmOk.
  const answer = (operation: string, make: (found: Asked, call: Call) => unknown) =>
    demo.crm(`POST /crm-service/${operation}`, call => crmOk(make(asked(call), call)))

  demo.crm('POST /base-service/findSyssetup', () => crmOk([{ compId: crmCompany, configParameter: '1' }]))

  answer('findContractheadMap', ({ of }) =>
    grouped(of(0), ({ at }) => at % areas.length, 'ordered')
      .sort((one, other) => other.sum - one.sum)
      .map(({ key, sum }) => ({ areaCode: String(key), areaCodeDesc: areas[key], monthBbMoneys: sum })),
  )
  answer('findSumMoneyCurrent', ({ of, month }) => {
    // The month's sums are taken from the year's deals, so they are part of the year's sums. With
    // 31500 ordered in the year, the completion rate is 31500 / 63000, '50.00%'.
    const year = of(0)
    const now = year.filter(deal => deal.month === month)
    const [ordered, received, won] = (['ordered', 'received', 'bid'] as const).map(field => cents(sumOf(year, field)))
    return {
      contractMoneyThisMonth: cents(sumOf(now, 'ordered')),
      contractMoneyThisYear: ordered,
      completionRateContractMoney: percent(ordered, targetOfAll),
      returnMoneyThisMonth: cents(sumOf(now, 'received')),
      returnMoneyThisYear: received,
      completionRateReturnMoney: percent(received, targetOfAll),
      successMoneyThisMonth: cents(sumOf(now, 'bid')),
      winningRateThisMonth: '41.67%',
      successMoneyThisYear: won,
      winningRateThisYear: '38.20%',
    }
  })
  answer('findAparMoney', ({ of }) => [{ backMoney: cents(sumOf(of(0, 1), 'ordered') * 0.3), planBackMoney: 862.5 }])
  // The outer own is the market up to the end date, over all its years; the inner one is the deals
  // of a single year.
  answer('getMoneys', ({ own }) =>
    grouped(own, ({ year }) => year, 'ordered').map(({ key, own, sum }) => ({
      yyear: key,
      contractMoney: sum,
      returnMoney: cents(sumOf(own, 'received')),
    })),
  )
  answer('findContractRanking', ({ of }) =>
    grouped(of(0), ({ at }) => buyers[at % buyers.length], 'ordered').map(({ key, sum }) => ({
      customerCode: key.code,
      customerName: key.name,
      yearBbMoneys: sum,
    })),
  )
  // The key is the seller's index, which gives both name and code: index 3 becomes '125113'.
  answer('findRankingReturnMoney', ({ of }) =>
    grouped(of(0), ({ at }) => at % sellers.length, 'received').map(({ key, sum }) => ({
      userCode: `1251${10 + key}`,
      userName: sellers[key],
      yearBbMoneys: sum,
    })),
  )
  // Works on the home market whatever market the call names, and goes back to the full list
  // instead of using asked(). The call has to bring endYearMonth as text, since slice is called on
  // it.
  const twoYears = (call: Call, field: Money) => {
    const year = Number(call.data.endYearMonth.slice(0, 4))
    // Last year comes whole.
    const home = deals.filter(deal => deal.office.market === '121')
    const wanted = home.filter(
      deal => deal.year === year - 1 || (deal.year === year && deal.day <= call.data.endYearMonth),
    )
    return byMonth(wanted, field)
  }
  answer('findCrmRptContracthead', (_, call) => ({
    crmRptContractHead: twoYears(call, 'ordered'),
    crmRpt: twoYears(call, 'bid'),
  }))
  answer('findRptReturnMoney', (_, call) => twoYears(call, 'received'))

  // Takes the field first and returns the function that answer() needs, so one body serves both
  // orders and receipts. The rate is against one office's target: 4500 of 9000 is '50.00%'.
  const byOffice = (field: Money) => (found: Asked) =>
    grouped(found.of(0), ({ office }) => office, field).map(({ key, sum }) => ({
      departmentId: key.crmDeptId,
      departmentName: key.crmDeptName,
      yearBbMoneys: sum,
      completeRate: percent(sum, target),
    }))
  answer('findContractRankingByDept', byOffice('ordered'))
  answer('findRankingReturnMoneyByDept', byOffice('received'))
  // The share rises by two points from one office to the next: the third has 0.18 + 2 / 50 = 0.22,
  // shown as '22.00%'.
  answer('findProjectContraMoney', ({ of }) =>
    grouped(of(0), ({ office }) => office, 'ordered').map(({ key, sum }, at) => ({
      departmentName: key.crmDeptName,
      manageIdName: key.manageIdName,
      sumDhFjz: cents(sum * (0.18 + at / 50)),
      percentage: percent(0.18 + at / 50, 1),
      sumContractMoney: sum,
    })),
  )
  answer('findMoneyAndRateForMonthlyIndicator2', ({ of }, { data }) => {
    const done = cents(sumOf(of(0), data.statType === '40' ? 'received' : 'ordered'))
    // The names below are matched by position, so the order of these keys counts. Leading zeros
    // keep them in the order written; a key such as '1' would be an integer index and jump to the
    // front.
    const companies = { '001': 1, '00101': 0.7, '0010101': 0.45, '0010102': 0.25, '00102': 0.3, '002': 0.4 }
    const names = ['煤机板块', '液压支架公司', '综采支架分厂', '端头支架分厂', '刮板输送机公司', '贸易板块']
    // The part weighs target and result alike, so it drops out of the rate. With 31500 done, the
    // third row has 31500 × 0.95 / 63000 = '47.50%'.
    return Object.entries(companies).map(([rptTreeId, part], at) => ({
      rptTreeId,
      rptTreeName: names[at],
      yszMoney: Math.round(targetOfAll * part),
      wceMoney: cents(done * part * (1 - at / 40)),
      wclRate: percent(done * (1 - at / 40), targetOfAll),
    }))
  })

  answer('findReturnMoneys', ({ of }) => byMonth(of(2, 1, 0), 'received'))
  // The key is six characters of year and month plus one digit for the category: '2024063' is June
  // 2024, category 3. The digit is read at position 6, so there is room for ten categories at
  // most.
  answer('findReceiptByEverywhere', ({ of }) =>
    grouped(of(2, 1, 0), ({ year, month, at }) => `${year}${monthText(month)}${at % 5}`, 'received').map(
      ({ key, sum }) => ({
        year: key.slice(0, 4),
        month: key.slice(4, 6),
        directionDesc: categories[Number(key[6])],
        monthBbMoneys: sum,
      }),
    ),
  )
  // An office has 3 × 12 = 36 deals in a full year, oldest first, so the first 36 are last year's
  // and the rest this year's. This holds as long as the list contains the year before.
  answer('findCrmBackMoneyZk', ({ of }) =>
    grouped(of(1, 0), ({ office }) => office, 'received').map(({ own }) => ({
      lastMoney: cents(sumOf(own.slice(0, 36), 'received')),
      nowMoney: cents(sumOf(own.slice(36), 'received')),
    })),
  )
  // The four shares add up to 1, so the periods split the year's receipts. The sums are sent as
  // text.
  answer('findCrmBackMoneyZq', ({ of }) => {
    const received = sumOf(of(0), 'received')
    return ['1-2年', '1年以内', '2-3年', '3年以上'].map((periodZq, at) => ({
      periodZq,
      sumMoney: String(cents(received * [0.22, 0.61, 0.11, 0.06][at])),
    }))
  })
  const targets = (field: Money) => (found: Asked) => {
    // Both years are also summed up to today's month, so that last year's part can be set against
    // the current one.
    const month = new Date().getMonth() + 1
    return grouped(found.of(1, 0), ({ office, year }) => `${year}${office.crmDeptName}`, field).map(
      ({ key, own, sum }) => ({
        departmentName: key.slice(4),
        year: key.slice(0, 4),
        moneys: target,
        yearBbMoneys: sum,
        yearBbMoneysPeriod: cents(
          sumOf(
            own.filter(deal => deal.month <= month),
            field,
          ),
        ),
      }),
    )
  }
  answer('findReturnMoneysByDept', targets('received'))
  answer('findContractOrderByDept', targets('ordered'))

  /** What each office is still owed, in four classes, and the total as the last row. */
  const owed = (parts: number[]) => (found: Asked) => {
    // The position in parts is the number of years back: the first part is taken of this year's
    // orders, the fourth of those three years ago. Offices without a deal in the market get no
    // row.
    const rows = [...new Set(found.own.map(({ office }) => office))].map(({ crmDeptName, crmDeptId }) => {
      const own = (back: number) => found.of(back).filter(({ office }) => office.crmDeptId === crmDeptId)
      const [totalOne, totalTwo, totalThree, totalFour] = parts.map((part, back) =>
        cents(sumOf(own(back), 'ordered') * part),
      )
      return { crmDeptName, totalOne, totalTwo, totalThree, totalFour }
    })
    // Adds up the rounded figures of the rows, so the last row agrees with what stands above it.
    const total = (field: 'totalOne' | 'totalTwo' | 'totalThree' | 'totalFour') => cents(sumOf(rows, field))
    const [totalOne, totalTwo, totalThree, totalFour] = (
      ['totalOne', 'totalTwo', 'totalThree', 'totalFour'] as const
    ).map(total)
    return [...rows, { crmDeptName: '合计', totalOne, totalTwo, totalThree, totalFour }]
  }
  demo.crm('POST /crm-service/findAccRecList', call => crmOk(owed([0.4, 0.15, 0.08, 0.05])(asked(call))))
  demo.crm('POST /crm-service/findAccRecListByPeriod', call => crmOk(owed([0.01, 0.02, 0.04, 0.03])(asked(call))))
  // A base that climbs by 60 a month plus a third of the month's orders: the eleventh month with
  // 1500 ordered gives 9000 + 600 + 500 = 10100.
  answer('findAccRecListByCockpitLast', ({ of }) =>
    byMonth(of(2, 1, 0), 'ordered').map(({ yearmonth, monthBbMoneys }, at) => ({
      yearMonth: yearmonth,
      sumMoney: cents(9000 + at * 60 + monthBbMoneys / 3),
    })),
  )
  answer('findContractOrderMoney', ({ of }) => byMonth(of(2, 1, 0), 'ordered'))
  // Times 10000 turns the sum into yuan, then it is divided by tons. As tons are ordered / 1.9,
  // this gives about 19000, and wave() adds up to 900 to set products and years apart.
  answer('findContractTonUnitPrice', ({ of }) =>
    grouped(of(2, 1, 0), ({ year, at }) => `${year}${at % products.length}`, 'ordered').map(({ key, own, sum }) => ({
      year: key.slice(0, 4),
      productpositonDesc: products[Number(key[4])],
      unitprice: Math.round((sum * 10000) / sumOf(own, 'tons') + 900 * wave(Number(key))),
    })),
  )
  answer('findContractBackMoney', ({ of }) => {
    // Sorted by index to follow payTypes, as grouped() goes by first appearance. own[0] exists
    // because a group is made from at least one deal.
    const rows = (back: number) =>
      grouped(of(back), ({ at }) => at % payTypes.length, 'ordered')
        .sort((one, other) => one.key - other.key)
        .map(({ key, own, sum }) => ({ year: String(own[0].year), typeParent: payTypes[key], monthBbMoneys: sum }))
    return { contractBackMoneyLast: rows(1), contractBackMoneyNow: rows(0) }
  })
}
