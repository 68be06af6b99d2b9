// The customers' side: with the code of their order they confirm that the engineer has come, and later rate the service.
import { moves, stateText, type WarrantyBill } from '../../src/areas/afterSales/orders'
import { now, Reply, type Call, type Collection, type Demo } from '../kit'
import { requestsOf } from '../crm/warranty/state'
import { escape, outsidePage } from '../outside'

/**
 * The text goes in as it is, so callers pass fixed labels and never input.
 */
const button = (text: string) => `<p><button>${text}</button></p>`
const form = (action: string, id: string, fields: string) =>
  `<form method="post" action="${action}"><input type="hidden" name="id" value="${escape(id)}">${fields}</form>`

/**
 * Offers 5 down to 1, the same whole numbers that the rating route accepts.
 */
const rating = `<p><label>评分 <select name="score">${[5, 4, 3, 2, 1].map(score => `<option>${score}</option>`).join('')}</select></label></p>
<p><textarea name="words" rows="3" placeholder="评价内容" aria-label="评价内容"></textarea></p>${button('提交评价')}`

/**
 * Builds the part of the page for one order, where the state decides which form follows the lines.
 * State 2 offers the arrival button, a state above 4 without a score offers the rating, and the
 * rest show at most the score given.
 */
function orderPart(order: WarrantyBill) {
  const { warrantyBillId: id, bracketType, AFTERSALEPERSONNAME = '', state, score } = order
  const texts = [id, order.CUSTOMERNAME, bracketType, AFTERSALEPERSONNAME, stateText('all', state)]
  // Missing values are dropped before escaping, so an order without an engineer leaves no blank
  // line.
  const lines = `<p>${texts.filter(Boolean).map(escape).join('<br>')}</p>`
  if (state === 2) return lines + form('/mine/arrival', id, button('确认工程师已到场'))
  if (state > 4 && !score) return lines + form('/mine/rating', id, rating)
  return lines + (score ? `<p>已评价：${score}分</p>` : '')
}

/** The CRM's requests have codes of their own. */
function requestPart({ warrantyBillId, warrantyBillCode, coalmineName, asEmpName, state }: Record<string, any>) {
  // States are two-digit strings here, not numbers as in the orders, so '02' must not be compared
  // with 2.
  const lines = `<p>${[warrantyBillCode, coalmineName, asEmpName].filter(Boolean).map(escape).join('<br>')}</p>`
  if (state === '02') return lines + form('/mine/arrival', warrantyBillId, button('确认工程师已到场'))
  return lines + (state === '04' ? '<p>已到场</p>' : '')
}

export function mine(demo: Demo, orders: Collection<WarrantyBill>) {
  const requests = requestsOf(demo).bills
  demo.page('/mine/', ({ query }) => {
    const id = String(query.id ?? '').trim()
    const order = orders.find(id)
    const request = requests.find(id)
    // An order wins over a request with the same id; the request is looked at only when there is
    // no such order.
    const known = (order && orderPart(order)) ?? (request && requestPart(request))
    const ask = `<form><p><label>报修单编号 <input name="id" value="${escape(id)}" required></label> <button>查询</button></p></form>`
    // With an empty id the last part is an empty string, so the first visit shows the form without
    // the message.
    return outsidePage('我的报修', ask + (known ?? (id && '<p>报修单不存在</p>')))
  })
  // 303 makes the browser fetch the page with GET, so reloading it does not post the form again.
  const back = ({ data }: Call) =>
    new Reply('', 'text/plain', 303, { location: `/mine/?id=${encodeURIComponent(data.id)}` })

  demo.route('POST /outside/mine/arrival', call => {
    // The id may belong to either collection, so both are tried. An order goes from the mine's
    // starting states to 4, a request from '02' to '04', and the page then shows whatever state
    // resulted.
    orders.move(call.data.id, moves.mine.from, 4)
    const request = requests.find(call.data.id)
    if (request?.state === '02') request.state = '04'
    return back(call)
  })
  demo.route('POST /outside/mine/rating', call => {
    const order = orders.find(call.data.id)
    const score = Number(call.data.score)
    // A score of 0 means not yet rated, so a second post leaves the first rating alone. A missing
    // score becomes NaN and matches none of the five numbers.
    if (order && order.state > 4 && !order.score && [1, 2, 3, 4, 5].includes(score))
      Object.assign(order, { score, evaluationContent: String(call.data.words ?? ''), evaluationTime: now() })
    return back(call)
  })

  // The pages stand on a port of their own; this address is easier to remember.
  demo.openPage('mine.html', call => new Reply('', 'text/plain', 302, { location: demo.outside(call, '/mine/') }))
}
