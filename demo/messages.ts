import { ok, type Demo } from './kit'

/** Push messages: areas send them with `demo.notify`, the to-do list shows them and marks them read. */
export function messages(demo: Demo) {
  demo.notify('100002', { title: '安全培训提醒', messageContent: '请于本周五前完成<b>三级安全教育</b>培训。' })
  demo.notify('100002', {
    title: '平台公告',
    messageContent: '移动办公系统使用说明已更新。',
    systemType: '2',
    messageUrl: '/notice/guide.html',
  })

  const unread = (acceptId: unknown) =>
    demo.messages.rows.filter(message => message.acceptId === acceptId && message.isRead === '0').length

  demo.on('getMyTodoBadge', ({ data }) => ok.bean({ count: unread(data.acceptId) }))
  demo.on('getMessageNum', ({ data }) => ok.bean({ num: unread(data.acceptId) }))
  demo.on('getPushMessageOfOwner', call => {
    const { rows, total } = demo.messages.page(call, message => message.acceptId === call.data.acceptId)
    const found = rows.map(row => ({
      ...row,
      messageUrl: row.messageUrl?.startsWith('/') ? demo.outside(call, row.messageUrl) : row.messageUrl,
    }))
    return ok.beans(found, {
      currentPage: Number(call.data.pageNumber),
      totalPages: Math.ceil(total / Number(call.data.limit || 15)),
    })
  })
  demo.on('readPushMessage', ({ data }) => {
    for (const id of String(data.id).split(',')) {
      const message = demo.messages.find(id)
      if (message) message.isRead = '1'
    }
    return ok()
  })
}
