/*
 * Runs a canteen: the menu by day, a cart, orders, payment from a card, the card's top-up page,
 * and feedback with photos. A meal reaches an order directly or through the cart, and `fault`
 * checks it on both ways before `order` stores it as unpaid; `orderZf` later takes the money.
 * Carts and orders are kept per company, while card balances, photos and opinions are shared by
 * all companies. Everything lives in memory.
 */
import type { CartLine, MealOrder, MealOrderLine } from '../../src/areas/canteen/meals'
import { formatDate, inDays } from '../../src/common/date'
import { byCompany, collection, momentAgo, file, now, ok, refuse, Reply, status, type Call, type Demo } from '../kit'
import { escape, outsidePage } from '../outside'
import { mealPicture, meals } from './meals'

interface Line extends CartLine {
  dcrygh: string
}
interface Order extends MealOrder {
  dcrygh: string
}

const dayOf = (days: number) => formatDate(inDays(days), 'yyyy/M/d')
/**
 * Ids arrive as text or as numbers, so they are compared as text.
 */
const mealOf = (id: unknown) => meals.find(meal => meal.id === String(id))
/** As the phone multiplies. */
const amount = (tcid: unknown, sl: unknown) => String(Number(sl) * Number(mealOf(tcid)?.dj))
/**
 * A day in this format is read as local midnight. Today has therefore already begun and does not
 * count as ahead; tomorrow is the earliest day that can be ordered.
 */
const isAhead = (day: string) => new Date(day) > new Date()

/** The set meals of the canteen; they are paid from the employee's card. */
export default function canteen(demo: Demo) {
  // Built at a company's first call. The third cart line is for today, so ordering it is refused,
  // and the order D2602 has a meal three days ahead, so it can still be paid.
  const state = byCompany(() => ({
    cart: collection<Line>(
      [
        { id: '1', gwcdh: 'G2601', tcid: '1', xfrq: dayOf(1), sl: '2', je: '25' },
        { id: '2', gwcdh: 'G2602', tcid: '2', xfrq: dayOf(2), sl: '1', je: '8' },
        { id: '3', gwcdh: 'G2603', tcid: '3', xfrq: dayOf(0), sl: '1', je: '4.1' },
      ].map(line => ({ ...line, dcrygh: '100002' })),
      'gwcdh',
    ),
    orders: collection<Order>(
      [
        past('D2603', 0, '待支付', [['2', 0, 1]]),
        past('D2602', 2, '失败', [['6', -3, 1]]),
        past('D2601', 4, '成功', [
          ['1', 3, 1],
          ['7', 3, 2],
        ]),
        past('D2600', 20, '成功', [['4', 19, 1]]),
      ],
      'ddh',
      'zfzt',
    ),
  }))
  /** Yuan on the employees' cards. */
  const cards = new Map([
    ['100002', 200],
    ['100124', 0],
  ])
  // An employee without an entry starts with 50 yuan; the map gets an entry when money is first
  // taken or added.
  const balance = (employeeNo: string) => cards.get(employeeNo) ?? 50

  demo.on('getTcList', ({ data }) => {
    // The phone sends month and day without a year. Looking through today and the next seven days
    // finds the full date and with it the weekday; any other day gives an empty list.
    const day = Array.from({ length: 8 }, (_, days) => inDays(days)).find(date => formatDate(date, 'M/d') === data.yxq)
    const offered = meals.filter(({ days }) => day && days.includes(String(day.getDay())))
    return ok.beans(offered)
  })
  demo.on('getTcDetail', ({ data }) => (mealOf(data.id) ? ok.object(mealOf(data.id)) : refuse('套餐已下架')))
  demo.route(`GET ${demo.settings.mealImgHost}/jeecg-boot/sys/common/static/{name}`, ({ params }) => {
    const picture = mealPicture(params.name)
    return picture ? file(picture, 'image/svg+xml') : status(404)
  })

  /** What is wrong with what somebody wants to eat. */
  function fault({ tcid, xfrq, sl, je }: Partial<MealOrderLine>) {
    if (!mealOf(tcid)) return '套餐已下架'
    if (!isAhead(String(xfrq))) return '已过订餐时间'
    // Written as a negation so that text that is no number is refused as well. Amounts are
    // compared as text: two meals at 12.5 must come as "25", and "25.0" would fail.
    if (!(Number(sl) > 0) || amount(tcid, sl) !== String(je)) return '数量或金额有误'
  }
  function order(call: Call, dcrygh: string, orderdetail: MealOrderLine[]) {
    const je = String(orderdetail.reduce((sum, line) => sum + Number(line.je), 0))
    // The count of orders is added to the clock so that two orders within one millisecond get
    // different numbers.
    const ddh = `D${Date.now()}${state(call).orders.rows.length}`
    state(call).orders.save({ ddh, dcrygh, ddsj: now(), zfzt: '待支付', je, orderdetail })
    return ok.bean({ ddh })
  }
  // Copies just the fields of an order line, so that the cart's own number and owner do not get
  // into the order.
  const lineOf = ({ tcid, xfrq, sl, je }: Record<string, any>): MealOrderLine => ({ id: `${tcid}`, tcid, xfrq, sl, je })

  demo.on('insertDd', call => {
    const wrong = fault(call.data)
    return wrong ? refuse(wrong) : order(call, call.data.dcrygh, [lineOf(call.data)])
  })
  demo.on('insertGwc', call => {
    const wrong = fault(call.data)
    if (wrong) return refuse(wrong)
    const { cart } = state(call)
    const id = `${Date.now()}${cart.rows.length}`
    // The new id stands after the spread because `lineOf` sets the meal's id there, which would be
    // the same for two lines with one meal.
    cart.save({ ...lineOf(call.data), id, gwcdh: `G${id}`, dcrygh: call.data.dcrygh })
    return ok()
  })
  demo.on('getGwcList', call =>
    ok.beans(state(call).cart.rows.filter(({ dcrygh }) => dcrygh === String(call.data.dcrygh))),
  )
  demo.on('updateGwcsl', call => {
    const { gwcdh, sl, je } = call.data
    const line = state(call).cart.find(gwcdh)
    if (!line) return refuse('购物车中没有该套餐')
    // Twenty portions still pass. The date is not looked at here; `insertGwcDd` checks it when the
    // line is ordered.
    if (Number(sl) > 20) return refuse('每份套餐最多订20份')
    if (amount(line.tcid, sl) !== String(je)) return refuse('数量或金额有误')
    Object.assign(line, { sl, je })
    return ok()
  })
  demo.on('deleteGwc', call => (state(call).cart.remove(call.data.gwcdh) ? ok() : refuse('购物车中没有该套餐')))
  demo.on('insertGwcDd', call => {
    const { cart } = state(call)
    const numbers = String(call.data.gwcdhs).split(',')
    const lines = numbers.flatMap(number => cart.find(number) ?? [])
    // Fewer lines than numbers means that one of them has left the cart, and then nothing is
    // ordered.
    if (!lines.length || lines.length < numbers.length) return refuse('购物车中没有该套餐')
    const wrong = lines.map(fault).find(Boolean)
    if (wrong) return refuse(wrong)
    // The cart is emptied only after all lines have passed, so a refusal leaves it whole. G2601
    // and G2602 together become one order of 25 + 8 = 33 yuan.
    for (const number of numbers) cart.remove(number)
    return order(call, lines[0].dcrygh, lines.map(lineOf))
  })

  demo.on('getOrderList', call => {
    const { dcrygh, startDate, endDate } = call.data
    // Both ends count. Cutting the time off lets an order placed during the last day pass the
    // comparison of texts.
    const within = ({ ddsj }: Order) => ddsj.slice(0, 10) >= startDate && ddsj.slice(0, 10) <= endDate
    return ok.beans(state(call).orders.rows.filter(order => order.dcrygh === String(dcrygh) && within(order)))
  })
  demo.on('deleteDd', call => {
    const { orders } = state(call)
    if (orders.find(call.data.ddh)?.zfzt === '成功') return refuse('订单已支付，不能删除')
    return orders.remove(call.data.ddh) ? ok() : refuse('订单不存在')
  })
  demo.on('orderZf', call => {
    const order = state(call).orders.find(call.data.ddh)
    if (!order || order.zfzt === '成功') return refuse(order ? '订单已支付' : '订单不存在')
    // The days are checked again because an order may have waited unpaid until its meal was due.
    if (!order.orderdetail.every(({ xfrq }) => isAhead(xfrq))) return refuse('已过订餐时间')
    const rest = balance(order.dcrygh) - Number(order.je)
    // Exactly 0 left is enough. For D2602, 200 - 13 leaves 187 on the card; the balance and the
    // state change only after all checks.
    if (rest < 0) return refuse('余额不足', '5')
    cards.set(order.dcrygh, rest)
    order.zfzt = '成功'
    return ok()
  })

  // The card platform, where the card gets new money.
  demo.page('/system/YktPT', ({ query }) => {
    const user = String(query.user)
    const field = `<input type="hidden" name="user" value="${escape(user)}">`
    return outsidePage(
      '一卡通平台',
      `<p>${escape(demo.person(user)?.name ?? '')}：余额￥${balance(user)}</p>
<form method="post" action="/system/YktPT/top-up">${field}<button>充值100元</button></form>`,
    )
  })
  demo.route('POST /outside/system/YktPT/top-up', ({ data }) => {
    cards.set(data.user, balance(data.user) + 100)
    const location = `/system/YktPT?user=${encodeURIComponent(data.user)}`
    // Status 303 makes the browser fetch the page with GET, so reloading it does not add another
    // 100 yuan.
    return new Reply('', 'text/plain', 303, { location })
  })

  const photos = new Map<string, Uint8Array>()
  demo.route(`POST ${demo.settings.baseUrl}uftcwh/uploadFkbTp`, ({ files: [photo] }) => {
    if (!photo?.type.startsWith('image/') || photo.field !== 'file') return refuse('请上传图片')
    // The first photo becomes FK1.jpg. The route below puts the same FK in front of `no` to find
    // it again.
    const name = `FK${photos.size + 1}.jpg`
    photos.set(name, photo.bytes)
    return ok.object([name])
  })
  demo.route(`GET ${demo.settings.repairImgUrl}FK{no}`, ({ params }) => {
    const photo = photos.get(`FK${params.no}`)
    return photo ? file(photo, 'image/jpeg') : status(404)
  })
  // An opinion sent without an id gets 1001, the next one 1002, as the collection counts.
  const opinions = collection<{ id: string }>([], 'id')
  demo.on('insertBapuUfFkb', ({ data }) => {
    if (!demo.person(data.ygh)) return refuse('员工不存在')
    opinions.save(data)
    return ok()
  })
}

type PastLine = [tcid: string, daysAgo: number, sl: number]
/**
 * Builds an order of employee 100002. The second number of a line counts days back, so -3 is a
 * meal three days ahead; the line amounts come from `amount` and add up to the total, for D2601
 * 12.5 + 7 = 19.5.
 */
function past(ddh: string, days: number, zfzt: string, lines: PastLine[]): Order {
  const orderdetail = lines.map(([tcid, ago, sl], at) => ({
    id: String(at + 1),
    tcid,
    xfrq: dayOf(-ago),
    sl: String(sl),
    je: amount(tcid, sl),
  }))
  const je = String(orderdetail.reduce((sum, line) => sum + Number(line.je), 0))
  return { ddh, dcrygh: '100002', ddsj: momentAgo(days, '09:12:30'), zfzt, je, orderdetail }
}
