export interface PushMessage {
  id: string
  title: string
  /** HTML. */
  messageContent: string
  /** "yyyy-MM-dd hh:mm:ss" */
  launchTime?: string
  isRead: string
  /** "2" has a target. */
  systemType: string
  systemCode: string
  messageUrl?: string
  /** "MM-dd hh:mm" */
  dayTime?: string
}

export interface PushMessageGroup {
  /** "yyyy-MM" */
  yearMonth: string
  items: PushMessage[]
}

/** The groups with a further page of messages: a month that goes on there stays one group. */
export function addByMonth(groups: PushMessageGroup[], page: PushMessage[]): PushMessageGroup[] {
  const months = new Map<string, PushMessage[]>()
  for (const message of page) {
    const { launchTime = '' } = message
    const month = launchTime.slice(0, 7)
    months.set(month, [...(months.get(month) ?? []), { ...message, dayTime: launchTime.slice(5, 16) }])
  }
  const added = [...months].map(([yearMonth, items]) => ({ yearMonth, items }))
  const last = groups.at(-1)
  if (!last || last.yearMonth !== added[0]?.yearMonth) return [...groups, ...added]
  return [...groups.slice(0, -1), { ...last, items: [...last.items, ...added[0].items] }, ...added.slice(1)]
}
