// The kinds of messages that the equipment staff get, by the code of their box.
interface MessageKind {
  /** As the server counts and lists them. */
  type: number
  /** The button that opens the box, and the box itself. */
  button: string
  title: string
}

export const messageKinds: Record<string, MessageKind> = {
  check: { type: 0, button: '点检信息', title: '未点检记录' },
  inspection: { type: 1, button: '巡检信息', title: '巡检问题列表' },
  repair: { type: 2, button: '报修信息', title: '报修' },
  precise: { type: 3, button: '计划保养信息', title: '计划保养' },
  period: { type: 4, button: '定期保养信息', title: '定期保养' },
  shift: { type: 7, button: '未交接班信息', title: '未交接列表' },
}

export interface EquipmentMessage {
  id: string
  msgTitle: string
  msgContent: string
  createDate?: string
  /** 1 unread, 2 read. */
  status: number
  /** The record that it is about. */
  objId: string
}
