/*
 * Serves bid documents that pass along a chain of approvers, and answers the calls that count,
 * list, show and decide them. The bids are built once when the exported function runs and are kept
 * in memory, where a decision changes them in place. `next` finds the open step of a bid; the
 * counts, the list and the approval all go by it, so they agree after a decision.
 */
import { daysAgo, momentAgo, file, now, ok, refuse, status, unitName, type Demo } from './kit'
import { pdf } from './pdf'

interface Bid {
  id: string
  flow: string
  text: string
  file: string
  steps: { employeeNo: string; AUDIT_NOTE: string; AUDIT_DATE: string }[]
}

const subjects: [flow: string, text: string, file: string][] = [
  ['zbsp', '数控卧式车床采购招标公告', '招标公告.pdf'],
  ['zbsp', '二号厂房屋面防水工程招标公告', ''],
  ['zbwj', '液压胶管年度框架采购立项', '立项报告.pdf'],
  ['dbsp', '钢材物流运输服务定标', '评标报告.pdf'],
  ['lxsp', '支架电液控制系统中标通知', '中标通知书.pdf'],
]

/** Bid management: each item waits for a person of its own and then for the managing director. */
export default function bids(demo: Demo) {
  // Three second approvers times five subjects make fifteen bids; pile 2 and position 4 give the
  // id ZB25. The first step is dated already, so a fresh bid waits for the person of its pile.
  const bids: Bid[] = ['100001', '100002', '100105'].flatMap((employeeNo, pile) =>
    subjects.map(([flow, text, file], at) => ({
      id: `ZB${pile}${at + 1}`,
      flow,
      text,
      file,
      steps: [
        { employeeNo: '125102', AUDIT_NOTE: '提交', AUDIT_DATE: momentAgo(4, '09:20:00') },
        { employeeNo, AUDIT_NOTE: '', AUDIT_DATE: '' },
        { employeeNo: '100106', AUDIT_NOTE: '', AUDIT_DATE: '' },
      ],
    })),
  )
  // A step is open while it has no date, and undefined means that the bid is finished. The order
  // of the array is therefore the order of approval.
  const next = (bid: Bid) => bid.steps.find(step => !step.AUDIT_DATE)
  const person = (employeeNo: string) => {
    const { deptNo, name } = demo.person(employeeNo)!
    return { DEPT_NAME: unitName(deptNo), EMP_NAME: name }
  }

  demo.countApprovals(employeeNo => {
    const counts: Record<string, number> = {}
    // At the start 100001 gets 2 for zbsp and 1 for each of the other three flows.
    for (const bid of bids) if (next(bid)?.employeeNo === employeeNo) counts[bid.flow] = (counts[bid.flow] ?? 0) + 1
    return counts
  })

  demo.on('bidManage', ({ data }) =>
    ok.object(
      bids
        .filter(bid => bid.flow === data.splx && next(bid)?.employeeNo === data.empNo)
        .map(bid => ({ ID: bid.id, PROCESS_DETAI: bid.text, ...person('125102'), PROCESS_DATE: daysAgo(4) })),
    ),
  )

  demo.route(`GET ${demo.settings.baseUrl}bidManage/file/{name}`, ({ params, query }) =>
    query.kind === 'pdf'
      ? file(pdf([params.name.replace('.pdf', ''), '采购部']), 'application/pdf', params.name)
      : status(404, '文件不存在'),
  )

  demo.on('bidManage_detail', ({ data, headers }) => {
    const bid = bids.find(({ id }) => id === data.id)
    if (!bid) return refuse('单据不存在')
    const root = bid.flow === 'zbwj' ? '' : `http://${headers.host}${demo.settings.baseUrl}`
    const address = `${root}bidManage/file/${encodeURIComponent(bid.file)}?id=${bid.id}&amp;kind=pdf`
    const link = bid.file && `<p>附件：<a href="${address}">${bid.file}</a></p>`
    return ok.object({
      mx: `<h3>${bid.text}</h3><p>预算：1,700,000.00 元</p><p>截止日期：${daysAgo(-19)}</p>${link}`,
      spl: bid.steps.map(({ employeeNo, ...step }) => ({ ...person(employeeNo), ...step })),
    })
  })

  demo.on('bidManage_approve', ({ data, caller }) => {
    const bid = bids.find(({ id, flow }) => id === data.id && flow === data.splx)
    const step = bid && next(bid)
    // The caller is compared with the open step, so a second tap fails here: the first one has
    // already dated that step.
    if (!step || step.employeeNo !== caller?.employeeNo || !['y', 'n'].includes(data.auditId))
      return refuse('该事项已审批')
    step.AUDIT_NOTE = data.auditNote
    step.AUDIT_DATE = now()
    // A refusal cuts off the later steps; otherwise `next` would pass the refused bid on to the
    // managing director.
    if (data.auditId === 'n') bid.steps.length = bid.steps.indexOf(step) + 1
    return ok.object({ id: data.id })
  })
}
