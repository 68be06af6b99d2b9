// Films, documents and pictures of the courses, as the phones fetch them.
import { readFileSync } from 'node:fs'
import { Reply, status, type Demo } from '../kit'
import { pdf } from '../pdf'

/**
 * The extension decides the content type, and a name whose extension isn't listed here is answered
 * with 404.
 */
const types: Record<string, string> = { webm: 'video/webm', jpg: 'image/jpeg', pdf: 'application/pdf' }

/**
 * Functions, so that a PDF is only made when somebody first asks for it.
 */
const documents: Record<string, () => Uint8Array> = {
  'handbook.pdf': () =>
    pdf([
      { text: '员工安全手册', size: 24 },
      '一、进入厂区必须戴安全帽、穿工作服和防砸鞋。',
      '二、没有经过培训并考试合格，不得操作设备。',
      '三、检修设备必须断电、挂牌、上锁，谁挂牌谁摘牌。',
      '四、发现隐患立即上报；危及人身安全时先撤离。',
    ]),
  'lathe.pdf': () =>
    pdf([
      { text: '车床安全操作规程', size: 24 },
      '一、开机前检查卡盘、防护罩和急停按钮。',
      '二、工件必须夹紧，卡盘扳手随手取下。',
      '三、严禁戴手套操作，严禁用手清理铁屑。',
    ]),
  'weekly.pdf': () =>
    pdf([
      { text: '班组安全学习', size: 24 },
      '本周重点：班前会讲清当天的风险和措施。',
      '互相提醒：劳保用品是否穿戴齐全。',
    ]),
}

const kept = new Map<string, Uint8Array>()
/**
 * Each file is made or read once and then kept in memory. Made documents go before files on disk.
 * A file that can't be read throws before anything is kept, and the route turns that into 404.
 */
function read(name: string) {
  if (!kept.has(name))
    kept.set(name, documents[name]?.() ?? readFileSync(new URL(name.replace(/[^\w.]/g, ''), import.meta.url)))
  return kept.get(name)!
}

/** What was asked for. Players begin in the middle of a film only where a server sends parts. */
export function partOf(bytes: Uint8Array, type: string, range = '') {
  const { length } = bytes
  // A header in another form, such as one with several ranges, doesn't match and gets the whole
  // file with status 200.
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(range) ?? []
  if (!from && !to) return new Reply(bytes, type, 200, { 'accept-ranges': 'bytes' })
  // from and to are still text here, so '0' counts as given. Without from, to is a length counted
  // from the end: -2 of ten bytes starts at 8, and a length beyond the file starts at 0.
  const start = from ? Number(from) : Math.max(0, length - Number(to))
  const end = from && to ? Math.min(Number(to), length - 1) : length - 1
  // Starting at 10 in a file of ten bytes gives an end of 9, so there is nothing to send.
  if (start > end) return new Reply('', type, 416, { 'content-range': `bytes */${length}` })
  const headers = { 'accept-ranges': 'bytes', 'content-range': `bytes ${start}-${end}/${length}` }
  // The end of a range is inclusive but that of subarray isn't, hence the 1.
  return new Reply(bytes.subarray(start, end + 1), type, 206, headers)
}

export function media(demo: Demo) {
  demo.route(`GET ${demo.settings.trainResourceUrl}train/{name}`, ({ params: { name }, headers }) => {
    const type = types[name.split('.').pop()!]
    try {
      return type ? partOf(read(name), type, headers.range) : status(404)
    } catch {
      return status(404)
    }
  })
}
