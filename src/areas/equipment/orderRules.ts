// Who may do what with a repair order.
import { isCode, RepairStatus, type EquipmentStaff, type RepairOrder } from './records'

export type OrderButton = '撤销' | '接单' | '延期' | '暂停' | '继续' | '转单' | '备件申购' | '完成'

/** The page that works on an order, and the small one. */
export type OrderPage = 'work' | 'small'

/** What somebody is to an order. */
type Part = 'reporter' | 'acceptor' | 'director' | 'maintainer' | 'anybody'

const offers: Record<OrderPage, [RepairStatus, Part, OrderButton[]][]> = {
  work: [
    [RepairStatus.waiting, 'reporter', ['撤销']],
    [RepairStatus.waiting, 'director', ['撤销', '接单', '转单']],
    [RepairStatus.waiting, 'maintainer', ['接单']],
    [RepairStatus.repairing, 'anybody', ['暂停', '继续', '备件申购']],
    [RepairStatus.repairing, 'acceptor', ['延期', '完成']],
    [RepairStatus.repairing, 'director', ['撤销']],
  ],
  small: [
    [RepairStatus.waiting, 'reporter', ['撤销']],
    [RepairStatus.waiting, 'director', ['接单', '延期']],
    [RepairStatus.waiting, 'maintainer', ['接单']],
    [RepairStatus.repairing, 'acceptor', ['延期']],
    [RepairStatus.repairing, 'director', ['撤销']],
  ],
}
const inOrder: OrderButton[] = ['撤销', '接单', '延期', '暂停', '继续', '转单', '备件申购', '完成']

export interface Viewer extends Pick<EquipmentStaff, 'roleCode'> {
  employeeNo?: string
}

function partsOf(order: RepairOrder, { employeeNo, roleCode }: Viewer): Part[] {
  const isThis = (other?: string) => !!employeeNo && String(other) === String(employeeNo)
  const parts: [Part, boolean][] = [
    ['anybody', true],
    ['reporter', isThis(order.repairEmployeeNo)],
    ['acceptor', isThis(order.acceptEmployeeNo)],
    ['director', roleCode === 'wxzr'],
    ['maintainer', !!roleCode?.includes('maintainer')],
  ]
  return parts.filter(([, holds]) => holds).map(([part]) => part)
}

/** The buttons under an order, in their order on the page. */
export function buttonsOf(page: OrderPage, order: RepairOrder, viewer: Viewer, isStopped?: boolean): OrderButton[] {
  const parts = partsOf(order, viewer)
  const offered = offers[page]
    .filter(([status, part]) => isCode(order.repairStatus, status) && parts.includes(part))
    .flatMap(([, , buttons]) => buttons)
  const fits: Partial<Record<OrderButton, boolean>> = {
    // Neither while nobody knows whether the repair rests.
    暂停: isStopped === false,
    继续: isStopped === true,
    // In repair an order is delayed once.
    延期: !order.delayReason || isCode(order.repairStatus, RepairStatus.waiting),
  }
  return inOrder.filter(button => offered.includes(button) && (fits[button] ?? true))
}

/** What takes the repair further. */
export const isMain = (button: OrderButton) => ['接单', '继续', '完成'].includes(button)
