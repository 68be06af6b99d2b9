import { momentAgo, ok, pageOf, type Demo, type PushMessage } from './kit'

const examples: [title: string, content: string, target?: Partial<PushMessage>][] = [
  ['安全培训提醒', '请于本周五前完成<b>三级安全教育</b>培训。'],
  ['平台公告', '移动办公系统使用说明已更新。', { systemType: '2', messageUrl: '/notice/guide.html' }],
  ['设备报修异常', '机加工厂有<b>2</b>台设备报修超过24小时。', { systemType: '2', systemCode: 'EQUIPMENT_EXCEPTION' }],
  ['班次变动通知', '您下周的班次调整为<b>白班</b>，请留意。'],
  ['质量问题待处理', '电镀工区提交了质量问题，请到OA平台处理。', { systemType: '2', systemCode: 'ZLWT' }],
]

/** Push messages: areas send them with `demo.notify`, the to-do list shows them and marks them read. */
export default function messages(demo: Demo) {
  // The ordinary employee's last two months: the latest ones are unread.
  for (let day = 57; day >= 0; day -= 3) {
    const [title, messageContent, target] = examples[(day / 3) % examples.length]
    demo.notify('100002', {
      title,
      messageContent,
      launchTime: momentAgo(day, '09:30:00'),
      isRead: day > 6 ? '1' : '0',
      ...target,
    })
  }

  const unread = (acceptId: unknown) =>
    demo.messages.rows.filter(message => message.acceptId === acceptId && message.isRead === '0').length

  demo.on('getMyTodoBadge', ({ data }) => ok.bean({ count: unread(data.acceptId) }))
  demo.on('getMessageNum', ({ data }) => ok.bean({ num: unread(data.acceptId) }))
  demo.on('getPushMessageOfOwner', call => {
    const shown = (row: PushMessage) => ({
      ...row,
      messageUrl: row.messageUrl?.startsWith('/') ? demo.outside(call, row.messageUrl) : row.messageUrl,
    })
    return ok(pageOf(demo.messages, call, message => message.acceptId === call.data.acceptId, shown))
  })
  demo.on('readPushMessage', ({ data }) => {
    for (const id of String(data.id).split(',')) {
      const message = demo.messages.find(id)
      if (message) message.isRead = '1'
    }
    return ok()
  })
}
