// The ways between the screens that a record passes on its way to the acceptance.
import { isSecondEhsServer } from '@/common/config'
import { navBack, navTo, redirectTo, route } from '@/common/nav'
import { stack } from '@/platform/pages/stack'
import type { RowButton } from './dangerCards.vue'
import { isIn, type HiddenDangerRow } from './records'

export const page = (name: string) => `/pages/business/service/hiddenDanger/${name}`
/** Each server's records need its own handling pages, whatever list they were opened from. */
const handling = (name: string) => page(isSecondEhsServer() ? name : `${name}_qoz`)

type Row = Pick<HiddenDangerRow, 'id'>

export const toDetail = ({ id }: Row) => navTo(route(page('dangrectDetail'), { Id: id, type: 2 }))
const rectify = ({ id }: Row) => navTo(route(handling('shouldChangeDangrectinfor'), { Id: id }))
const confirm = ({ id }: Row) => navTo(route(handling('dangrectinfor'), { Id: id }))
const apply = ({ id }: Row) => navTo(route(page('my-trouble-list-apply'), { Id: id }))

/** The list takes the place of what was sent. Where it lies below already, the user goes back to it. */
function toList(name: string, query = {}) {
  const steps = [...stack.value].reverse().findIndex(one => page(name) === `/${one.route}`)
  if (steps > 0) navBack(steps)
  else redirectTo(route(page(name), query))
}
export const toFound = () => toList('my-trouble-list')
export const toInCharge = (list: 'trouble-list' | 'trouble-list_qoz' = 'trouble-list') =>
  toList(list, { name: '我负责的隐患' })

/** What can be done with the records in one's charge. */
export const inCharge: RowButton[] = [
  { name: '详情', open: toDetail },
  { name: '整改', when: isIn(1), open: rectify },
  { name: '确认', when: isIn(2, 6, 7, 8), open: confirm },
]

/** What can be done with the records that one found; the server says whether the user may accept them. */
export const found = (mayAccept: () => boolean): RowButton[] => [
  { name: '查看', open: toDetail },
  { name: '整改', when: row => isIn(1)(row) && `${row.findUser}` === `${row.principalId}`, open: rectify },
  { name: '确认', when: row => isIn(2)(row) && mayAccept(), open: confirm },
  { name: '上诉', when: isIn(7), open: apply },
]
