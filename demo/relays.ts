import { outsidePage } from './outside'
import { approvers } from './approvals'
import { momentAgo, now, ok, refuse, type Call, type Demo } from './kit'

interface Row {
  docNumber: string
  docType: string
  taskId: string
  msgTitle: string
  msgText: string
  fromTime: string
  msgUrl: string
  auditTime?: string
  approveStatus?: string
}

interface Relay {
  code: string
  list: string
  kind: string
  subjects: string[]
  /** Where several are decided at once, and how that system names them. */
  batch?: { path: string; items: string; id: string }
}

const relays: Relay[] = [
  {
    code: 'OASPLB',
    list: 'bapuOAMessage/getList',
    kind: '公文',
    subjects: [
      '关于元旦值班安排的通知（会签）',
      '印鉴使用申请：采购合同 3 份',
      '会议纪要：一月安全生产例会',
      '用车申请：客户接待',
    ],
    batch: { path: 'bapuOAMessage/batchApprove', items: 'djjh', id: 'ddbh' },
  },
  {
    code: 'CLSPLB',
    list: 'bapuAppTravel/getList',
    kind: '差旅',
    subjects: ['太原—西安 高铁二等座 2 人', '榆次—北京 飞机经济舱 1 人', '神木 住宿 3 晚'],
    batch: { path: 'bapuAppTravel/batchApprove', items: 'djjh', id: 'ddbh' },
  },
  {
    code: 'FKSPLB',
    list: 'bapuAppTravel/getFkList',
    kind: '费用',
    subjects: ['业务招待费 1,280.00 元', '培训费 6,400.00 元', '办公用品 356.00 元'],
    batch: { path: 'bapuAppTravel/batchFkApprove', items: 'hylSp', id: 'businessCode' },
  },
  {
    code: 'ZHZJSPLB',
    list: 'bapuZHZJSystem/getList',
    kind: '付款',
    subjects: ['钢材款 860,000.00 元', '电费 213,500.00 元'],
  },
  {
    code: 'CRMSPLB',
    list: 'bapuAppTravel/getCrmList',
    kind: '商机',
    subjects: ['禾丰矿业：支架大修商机立项', '客户信用额度调整'],
  },
  {
    code: 'SCMSPLB',
    list: 'bapuAppTravel/getScmList',
    kind: '寻源',
    subjects: ['轴承年度框架协议定价', '新供应商准入考察'],
  },
]

/** Approvals of outside systems, which the ERP server relays under a path for each. */
export default function relayed(demo: Demo) {
  const root = demo.settings.baseUrl
  const forbidden = ({ caller, data }: Call) => caller?.employeeNo !== data.approverId && refuse('该用户未开通此系统')

  for (const { code, list, kind, subjects, batch } of relays) {
    const piles = new Map<string, { waiting: Row[]; decided: Row[] }>()
    /** Whoever approves has a pile of their own. */
    const pileOf = (employeeNo: string) => {
      const known = piles.get(employeeNo)
      if (known) return known
      const rows = Array.from({ length: subjects.length + 12 }, (_, at): Row => {
        const number = `${code.slice(0, 2)}${employeeNo.slice(-3)}${String(at + 1).padStart(3, '0')}`
        return {
          docNumber: number,
          docType: kind,
          taskId: `T${number}`,
          msgTitle: subjects[at % subjects.length],
          msgText: `${kind}单 ${number}，请审批`,
          fromTime: momentAgo(at, '09:12'),
          msgUrl: `/approval/${code}?doc=${number}`,
        }
      })
      const decided = rows.splice(subjects.length)
      if (!approvers.includes(employeeNo)) rows.length = decided.length = 0
      for (const row of decided) Object.assign(row, { auditTime: row.fromTime, approveStatus: '通过' })
      const pile = { waiting: rows, decided }
      piles.set(employeeNo, pile)
      return pile
    }
    demo.countApprovals(employeeNo => ({ [code]: pileOf(employeeNo).waiting.length }))

    demo.route(`POST ${root}${list}`, call => {
      const { approverId, approveStatus, limit = 10, pageNumber = 1, keyWords = '' } = call.data
      const refused = forbidden(call)
      if (refused) return refused
      const { waiting, decided } = pileOf(approverId)
      const address = (row: Row) => ({
        ...row,
        msgUrl: code === 'OASPLB' ? row.msgUrl : demo.outside(call, row.msgUrl),
      })
      if (approveStatus === '0') return ok.beans(waiting.map(address))
      const found = decided.filter(row => `${row.msgTitle}${row.msgText}`.includes(keyWords))
      return ok.beans(found.slice((pageNumber - 1) * limit, pageNumber * limit).map(address))
    })

    if (!batch) continue
    demo.route(`POST ${root}${batch.path}`, call => {
      const { approverId, spsm, spzt } = call.data
      const asked: Record<string, string>[] = call.data[batch.items] ?? []
      if (forbidden(call) || !asked.length || !spsm || !['0', '1'].includes(spzt)) return refuse('参数错误')
      const pile = pileOf(approverId)
      const ids = asked.map(item => item[batch.id])
      const done = pile.waiting.filter(row => ids.includes(row.docNumber))
      for (const row of done) Object.assign(row, { auditTime: now().slice(0, 16), approveStatus: spsm })
      pile.waiting = pile.waiting.filter(row => !done.includes(row))
      pile.decided.unshift(...done)
      return ok()
    })
  }

  // The office system opens its pages only with a ticket.
  demo.route(`POST ${root}bapuOAMessage/getOpenOAptApproverUrl`, call => {
    const { urlData, approverId } = call.data
    if (forbidden(call) || !String(urlData).startsWith('/approval/')) return refuse('参数错误')
    return ok.object(demo.outside(call, `${urlData}&ticket=${approverId}-${Date.now().toString(36)}`))
  })
  demo.page('/approval/{code}', ({ params, query }) => {
    const system = relays.find(({ code }) => code === params.code)
    const known = system && (system.code !== 'OASPLB' || query.ticket)
    return known
      ? outsidePage(`${system.kind}审批`, `<p>单据 ${String(query.doc).replace(/[^\w-]/g, '')}</p><p>状态：待审批</p>`)
      : outsidePage('请登录', '<p>登录已过期</p>')
  })
}
