// The message board of a safety server: employees leave messages and push them to colleagues.
import { momentAgo, collection, ehsOk, ehsRefuse, now, type EhsServer } from '../kit'
import { png } from '../png'
import { arePictures, type EhsState } from '../ehs/state'

interface Message {
  id: string
  userId: string
  biaoti: string
  content: string
  leavingMessage: string
  anonymous: string
  date: string
  /** Whom it was pushed to, and whether they have read it. */
  readers: { userId: string; read: boolean }[]
}

const photo = () =>
  png(240, 160, (x, y) => (y > 110 ? [236, 190, 40] : x > 70 && x < 170 && y > 40 ? [13, 116, 210] : [222, 228, 236]))

/**
 * Sets up one server's board. The collection is made inside the call, so a second server gets
 * messages of its own, with another author and reader to begin with.
 */
export function board(server: EhsServer, { second, people, person, nameOf }: EhsState) {
  const [author, reader] = second ? ['105101', '100001'] : ['100101', '100002']
  const messages = collection<Message>(
    [
      {
        id: '1',
        userId: author,
        biaoti: second ? '试验台加压前请先清场' : '本周吊装作业请走北门',
        content: second
          ? '二号试验台本周做耐压试验，加压期间请勿进入黄线以内。'
          : '机加工厂南门本周三、周四有吊装作业，请大家从北门进出。',
        leavingMessage: photo().toString('base64'),
        anonymous: '',
        date: momentAgo(1, '09:20:00'),
        readers: [{ userId: reader, read: false }],
      },
    ],
    'id',
  )
  // The short form for lists, without the text and the picture. The date goes out as tdate here
  // and as tDate in the full record, and the client has to be given each spelling where it stands.
  const row = ({ id, userId, biaoti, anonymous, date }: Message) => ({
    id,
    biaoti,
    anonymous,
    tname: nameOf(userId),
    tdate: date,
  })
  // Setting readers to undefined keeps the list of recipients out of the reply, since JSON leaves
  // undefined fields out.
  const record = ({ date, ...message }: Message) => ({ ...message, readers: undefined, tDate: date })

  server.on('LYB_To_Message_list', ({ data }) =>
    ehsOk.rows(
      messages.rows.flatMap(message => {
        // Messages not pushed to this employee fall out through the empty array. For reader
        // 100002, message 1 is listed with the id 1-100002.
        const reader = message.readers.find(({ userId }) => userId === data.userId)
        return reader ? [{ ...row(message), id: `${message.id}-${reader.userId}`, state: reader.read ? '1' : '0' }] : []
      }),
    ),
  )
  server.on('LYB_getList', ({ data }) =>
    ehsOk.rows(messages.rows.filter(({ userId }) => userId === data.userId).map(row)),
  )
  // Each reader gets a message under an id of their own, by which the server knows who has read it.
  server.on('LYB_To_Message_info', ({ data }) => {
    // Undoes the id made in the list above: 1-100002 gives message 1 and reader 100002. The
    // message's own id must not contain a hyphen.
    const [id, userId] = String(data.id).split('-')
    const message = messages.find(id)
    const reader = message?.readers.find(one => one.userId === userId)
    if (!message || !reader) return ehsRefuse('留言不存在')
    // Opening the message is what marks it as read, so the reader's next list shows state 1.
    reader.read = true
    return record(message)
  })
  // Authors open their messages by the plain id from LYB_getList, which leaves the readers' marks
  // alone.
  server.on('LYB_detail', ({ data }) => {
    const message = messages.find(data.id)
    return message ? record(message) : ehsRefuse('留言不存在')
  })
  server.on('LYB_selectTNameByIds', ({ data }) =>
    ehsOk.rows((messages.find(data.id)?.readers ?? []).map(({ userId }) => ({ jname: nameOf(userId) }))),
  )
  server.on('LYB_removeMessage', ({ data }) => (messages.remove(data.ids) ? ehsOk() : ehsRefuse('留言不存在')))

  server.on('LYB_addMessage', ({ data }) => {
    const { userId, biaoti, content, leavingMessage, anonymous } = data
    if (!person(userId)) return ehsRefuse('用户不存在')
    if (!arePictures(leavingMessage)) return ehsRefuse('图片不正确')
    // A new message has no readers yet, so it stands in its author's list only until
    // LYB_pushMessage names somebody.
    messages.save({ userId, biaoti, content, leavingMessage, anonymous, date: now(), readers: [] })
    return ehsOk()
  })
  // A person's path holds the units above them too, so a department also finds the people of the
  // units below it.
  server.on('LYB_selectJName', ({ data }) =>
    ehsOk.rows(
      people
        .filter(({ path }) => path.includes(String(data.deptId)))
        .map(({ userId, userName }) => ({ userId, userName })),
    ),
  )
  server.on('LYB_pushMessage', ({ data }) => {
    const message = messages.find(data.LyId)
    // Empty pieces are dropped, so an empty Jid or a trailing comma names nobody by mistake.
    const chosen = String(data.Jid).split(',').filter(Boolean)
    if (!message) return ehsRefuse('留言不存在')
    if (!chosen.length || !chosen.every(person)) return ehsRefuse('推送人不存在')
    // Those who already have the message keep their read mark. With 100002 on the list, pushing to
    // 100001,100002 adds just 100001; the push is refused only when nobody new is left.
    const fresh = chosen.filter(id => !message.readers.some(({ userId }) => userId === id))
    if (!fresh.length) return ehsRefuse('已经推送过了')
    message.readers.push(...fresh.map(userId => ({ userId, read: false })))
    return ehsOk()
  })
}
