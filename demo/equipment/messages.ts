/*
 * Answers the calls for personal messages and for the notice board. Messages live in the shared
 * equipment state, where a status of 1 counts as unread and 2 as read. The notices are built once
 * at registration and are the same for all callers.
 */
import { momentAgo, ok, pageOf, refuse, type Call, type Demo } from '../kit'
import type { Equipment } from './state'

/**
 * The contents are HTML. These four are repeated in turn to fill a board of twelve.
 */
const notices: [title: string, content: string][] = [
  [
    '设备润滑周安排',
    '<p>本周各工区按下表<b>补加润滑油</b>：</p><table><tr><th>工区</th><th>时间</th></tr><tr><td>装配工区</td><td>周二</td></tr><tr><td>电镀工区</td><td>周四</td></tr></table>',
  ],
  ['停电检修通知', '<p>周六 <span style="color:#d3301f">8:00 至 12:00</span> 二跨停电检修，请提前停机。</p>'],
  ['点检标准更新', '<p>起重机增加“防脱扣完好”一项。</p><ul><li>每班检查</li><li>发现损坏立即停用</li></ul>'],
  ['上月设备故障通报', '<h3>故障前三位</h3><ol><li>密封漏油</li><li>限位失效</li><li>轴承磨损</li></ol>'],
]

/** What the people at the machines are told: their message boxes, and the notice board. */
export function messages(demo: Demo, equipment: (call: Call) => Equipment) {
  // Counts unread messages by type. A type without any is missing from the answer instead of being
  // listed with 0.
  demo.on('WB_msg_getBadge', call => {
    const counts = new Map<number, number>()
    for (const { type, recepeEmp, status } of equipment(call).messages.rows)
      if (recepeEmp === call.data.employeeNo && status === 1) counts.set(type, (counts.get(type) ?? 0) + 1)
    return ok.beans([...counts].map(([type, countMessage]) => ({ type, countMessage })))
  })
  // Unread messages of all types together, thus the sum of what `WB_msg_getBadge` returns for the
  // same person.
  demo.count(
    'WDXX',
    (employeeNo, call) =>
      equipment(call).messages.rows.filter(one => one.recepeEmp === employeeNo && one.status === 1).length,
  )
  // Without a type the whole box is listed, read messages included.
  demo.on('WB_msg_getList', call => {
    const { type, recepeEmp } = call.data
    return ok(
      pageOf(
        equipment(call).messages,
        call,
        message => message.recepeEmp === recepeEmp && (type === undefined || String(message.type) === type),
      ),
    )
  })
  // Reading a message again changes nothing, so repeated calls are harmless.
  demo.on('WB_msg_updateMsg', call => {
    const message = equipment(call).messages.find(call.data.id)
    if (!message) return refuse('消息不存在')
    message.status = 2
    return ok()
  })
  // Only '1' mutes; any other value, or none, turns the messages on again.
  demo.on('WB_msg_config', call => {
    const { staff, mute } = equipment(call)
    const { employeeNo, noPush } = call.data
    if (!staff(employeeNo)) return refuse('未找到该员工的设备管理信息')
    mute(employeeNo, noPush === '1')
    return ok()
  })

  // Ids fall as the notices get older: entry 0 has id 600 and is one day old, entry 11 has 589 and
  // is 78 days old.
  const board = Array.from({ length: 12 }, (_, at) => {
    const [title, content] = notices[at % notices.length]
    return { id: String(600 - at), title, content, createTime: momentAgo(at * 7 + 1, '10:00:00') }
  })
  // Pages count from 1. With a limit of 5, page 2 takes entries 5 to 9, and `totalPages` is 3 for
  // the twelve notices. The contents are left out and come with `WB_notice_detail`.
  demo.on('WB_notice_getList', ({ data }) => {
    const page = Number(data.pageNumber)
    const rows = board.slice((page - 1) * data.limit, page * data.limit).map(row => ({ ...row, content: undefined }))
    return ok.beans(rows, { currentPage: page, totalPages: Math.ceil(board.length / data.limit) })
  })
  // The id is read from the query string here, not from the data.
  demo.on('WB_notice_detail', ({ query }) => {
    const notice = board.find(({ id }) => id === query.id)
    return notice ? ok.bean(notice) : refuse('公告不存在')
  })
}
