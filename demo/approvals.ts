/*
 * Keeps a list of approval items for each company and answers the ERP calls that list, show and
 * decide them. The list starts with sample subjects, and other areas add to it through submit. The
 * waiting people of an item drive everything: the first of them sees it in the list and the count
 * and may decide, approval removes that person, and refusal empties the list. The trail grows by
 * one step with each decision and feeds the list of approved items. After a decision the sending
 * area is told first, then the next person.
 */
import { layouts } from '../src/areas/approval/layouts'
import type { ApprovalField, ApprovalHeader, ApprovalListRow, AuditStep } from '../src/areas/approval/records'
import { approve } from '../src/common/btnConfig/approve'
import { everyday, subjects, type Subject } from './approvalItems'
import {
  byCompany,
  daysAgo,
  NOT_YOURS,
  file,
  now,
  ofServer,
  ok,
  paged,
  refuse,
  status,
  unitName,
  units,
  type Call,
  type Demo,
  type Person,
} from './kit'
import { pdf } from './pdf'
import { png } from './png'

/**
 * The row serves the lists and the header the detail page; both are filled from the same values
 * and must agree on number and bill.
 */
interface Item {
  code: string
  row: ApprovalListRow
  header: ApprovalHeader
  fields: ApprovalField[]
  /**
   * The first entry is the submission itself, so decisions begin at index 1; code that looks for
   * decisions skips the first.
   */
  trail: { by: string; step: AuditStep }[]
  /** Who has still to decide, the next one first. */
  waiting: string[]
  /**
   * The employee number of the applicant.
   */
  by: string
  decided?: Submission['decided']
}

// Who decides first and who after them, by company.
const chains: Record<string, [first: string, second: string]> = {
  '100': ['100105', '100106'],
  '105': ['105105', '105104'],
  '125': ['125103', '100106'],
}

/** Those with whom things wait at the start. */
export const approvers = ['100001', '100002', ...Object.values(chains).map(([first]) => first)]

/** Something that another area sends in; it hears of each decision. */
interface Submission extends Subject {
  /**
   * Identifies the matter: sending the same bill again before any decision replaces the item.
   */
  bill: string
  by: string
  /**
   * Called at each decision. A refusal ends the item, so isLast is then true even if others had
   * still to decide.
   */
  decided(passed: boolean, isLast: boolean): void
}

const waitingRoom = (demo: Demo) => {
  // Builds an item from a subject. A bill number marks something sent in by another area, which is
  // dated today and keeps its number; samples get a number made from their code.
  function makeItem(subject: Subject, number: number, by: Person, waiting: string[], bill?: string): Item {
    const { code, text, amount, left } = subject
    // Negative days lie ahead: 7 left gives the date a week from today. The test is for undefined,
    // so 0 still gives a deadline.
    const deadline = left === undefined ? undefined : daysAgo(-left)
    // Samples spread over nine days: number 10 is dated one day ago.
    const date = daysAgo(bill ? 0 : number % 9)
    // Without a title of its own the process takes the text before the colon: 借款：零星工具采购 gives 借款.
    const title = approve[code]?.title ?? text.split('：')[0]
    // The special values come last and so may replace a general one. A JK sample with number 3
    // gets the bill JK27003.
    const header: ApprovalHeader = {
      PROCESS_TITLE: title,
      PROCESS_DETAIL: amount ? `${text}，${amount} 元` : text,
      DEPT_NAME: unitName(by.deptNo),
      EMP_NAME: by.name,
      PROCESS_DATE: date,
      AID: String(number),
      BILL: bill ?? `${code}${String(27000 + number)}`,
      AMOUNT: amount,
      DEADLINE: deadline,
      REMARK: `${text}。\n请领导审批。`,
      ...special[code]?.header,
    }
    // Each field names a key of the header, from which its value is read; the flow line below
    // carries its text directly and has 'F' instead.
    const field = (name: string, field: string): ApprovalField => ({ name, field, isedit: 'T' })
    return {
      code,
      by: by.employeeNo,
      header,
      row: {
        AID: number,
        DEPT_NAME: header.DEPT_NAME!,
        PROCESS_DETAIL: header.PROCESS_DETAIL!,
        EMP_NAME: by.name,
        PROCESS_DATE: date,
        BILL_NO: String(header.BILL),
        LINE_NO: '1',
        LEVEL_NO: code === 'SBDB' && number % 2 ? '30' : '10',
        WAGE_EMPNO: by.deptNo,
        SUM_APPLY: amount ?? '0',
        ORG_NO: by.company,
        ORG_DEPT: by.deptNo,
        ORIID: `O${number}`,
      },
      fields: [
        field('单据编号', 'BILL'),
        ...(amount ? [field('申请金额', 'AMOUNT')] : []),
        ...(deadline ? [field('要求完成日期', 'DEADLINE')] : []),
        ...(special[code]?.fields ?? []),
        field('备注', 'REMARK'),
        { name: '审批流程', field: amount ? '两级审批' : '部门审批后报分管领导', isedit: 'F' },
      ],
      trail: [
        {
          by: by.employeeNo,
          step: {
            EMP_NAME: by.name,
            AUDIT_ID: 'Y',
            AUDIT_NOTE: '提交申请',
            AUDIT_DATE: bill ? now() : date + ' 08:30:00',
          },
        },
      ],
      waiting,
    }
  }

  // A company without a chain of its own uses that of company 100.
  const chainOf = (company: string) => chains[company] ?? chains['100']
  const items = byCompany(company => {
    const [first, second] = chainOf(company)
    const clerk = demo.person('100002')!
    // The two who decide are left out, so they do not apply for what they decide on.
    const others = demo.people.filter(one => one.company === company && ![first, second].includes(one.employeeNo))
    // Runs on across the three piles of a company, so that no AID occurs twice in its list.
    let number = 0
    // Three people get a pile in each company: two fixed ones and the first of its chain.
    return ['100001', '100002', first].flatMap(employeeNo => {
      const approver = demo.person(employeeNo)!
      const own = employeeNo === '100002' ? subjects.filter(({ code }) => everyday.includes(code)) : subjects
      // What the ordinary employee has started lies with the company's first approver.
      return own.map((subject, at) => {
        // An approver who is among the others is taken out, so nobody decides on a request of his
        // own. The remainder matches the shortened list; where nobody was taken out, the last
        // person is simply not used. At least two others are needed.
        const by =
          employeeNo === first && at % 5 === 0
            ? clerk
            : others.filter(one => one !== approver)[at % (others.length - 1)]
        return makeItem(subject, ++number, by, [employeeNo, second])
      })
    })
  })

  // With nobody left waiting there is no message, so callers need not check for the end.
  function tell({ waiting: [next], header }: Item) {
    if (next)
      demo.notify(next, { title: '待审批：' + header.PROCESS_TITLE, messageContent: String(header.PROCESS_DETAIL) })
  }

  /** Sends something in, or changes what nobody has decided on yet. */
  function submit(call: Call, { bill, by, decided, ...subject }: Submission) {
    const all = items(call)
    // Matches only while the submission is the sole step. Once somebody has decided, the same bill
    // becomes a new item.
    const known = all.find(({ row, trail, waiting }) => row.BILL_NO === bill && waiting.length && trail.length === 1)
    // The sender is taken out of the chain: if the first approver sends something in, it goes
    // straight to the second.
    const waiting = chainOf(call.company.companyCode).filter(employeeNo => employeeNo !== by)
    // A replaced item keeps its number. A new one gets the length plus one, which stays unique as
    // long as items are never removed from the list.
    const number = Number(known?.row.AID ?? all.length + 1)
    const item = { ...makeItem(subject, number, demo.person(by)!, waiting, bill), decided }
    // Written into the existing object, so the item keeps its place and the approver gets no
    // second message.
    if (known) Object.assign(known, item)
    else {
      // The newest goes to the front.
      all.unshift(item)
      tell(item)
    }
  }
  return { items, submit, tell }
}
export const approvalsOf = ofServer(waitingRoom)

/** The ERP's approvals: every decision moves an item on to the next person, or ends it. */
export default function approvals(demo: Demo) {
  const { items, tell } = approvalsOf(demo)
  const name = (employeeNo: string) => demo.person(employeeNo)?.name ?? ''

  // The AID decides when it is given; otherwise bill and process must both match, since the bill
  // alone does not tell the process.
  const find = (call: Call) =>
    items(call).find(({ row, code }) =>
      call.data.aid
        ? String(row.AID) === call.data.aid
        : row.BILL_NO === call.data.billNo && code === call.data.processCode,
    )

  // Lists

  demo.on('getUnApprovedList', call => {
    const { processCode, empNo } = call.data
    // Only the next in line sees the item; the second approver gets it after the first has agreed.
    const mine = items(call).filter(({ code, waiting }) => code === processCode && waiting[0] === empNo)
    return ok.beans(paged(mine, call).map(({ row }) => row))
  })
  demo.on('getApprovedList', call => {
    const { processCode, empNo } = call.data
    // Skips the submission, so applicants do not find their own requests among those they
    // approved.
    const mine = items(call).filter(
      ({ code, trail }) => code === processCode && trail.slice(1).some(({ by }) => by === empNo),
    )
    return ok.beans(paged(mine, call).map(({ row }) => row))
  })
  demo.on('query_unapprove', call => {
    // Finished items drop out because nobody waits any more.
    const mine = items(call).filter(({ by, waiting }) => by === call.data.empNo && waiting.length)
    return ok.beans(
      paged(mine, call).map(({ code, row, header }) => ({
        PROCESS_NAME: header.PROCESS_TITLE,
        PROCESS_DATE: row.PROCESS_DATE,
        BILL_NO: row.BILL_NO,
        LINE_NO: row.LINE_NO,
        PROCESS_CODE: code,
      })),
    )
  })
  demo.countApprovals((employeeNo, call) => {
    const counts: Record<string, number> = {}
    // Uses the same condition as the list of open items, so that number and list agree.
    for (const { code, waiting } of items(call)) if (waiting[0] === employeeNo) counts[code] = (counts[code] ?? 0) + 1
    return counts
  })

  // An item

  function detail(call: Call) {
    const item = find(call)
    if (!item) return refuse('单据不存在')
    const { header, fields, trail, waiting } = item
    // Those still to decide follow the trail as steps with 'N', which shows the whole way of the
    // item.
    const steps = waiting.map(employeeNo => ({ EMP_NAME: name(employeeNo), AUDIT_ID: 'N', AUDIT_NOTE: '' }))
    // The link needs the full address with the host the call came to, because it is handed on as
    // text inside the page.
    const root = `http://${call.headers.host}${demo.settings.baseUrl}attachment/get?fileName=`
    // Stays undefined for a process without files, and the attachment field is then left out.
    const files = special[item.code]?.files?.map(
      file => `<a href="javascript:void(0)" onclick="downFile('${root}${file}','${file}')">${file}</a>`,
    )
    return ok({
      bean: { ...header, FILES: files?.join('<br/>') },
      object: files ? [...fields, { name: '附件', field: 'FILES', isedit: 'T' }] : fields,
      beans: [...trail.map(({ step }) => step), ...steps],
    })
  }
  demo.on('getUnApprovedDetail', detail)
  demo.on('getApprovedDetail', detail)

  // Some processes need units to choose from instead of lines: transfers get the third level,
  // quality cases the second level of the caller's company, found by the beginning of the unit
  // number. The rest get sample lines.
  demo.on('getprocessDetailChild', call => {
    const { processCode } = call.data
    if (processCode === 'SBDB')
      return ok.beans(
        units.filter(unit => unit.deptLevel === '3').map(unit => ({ BODY_NO: unit.deptId, BODY_NAME: unit.deptName })),
      )
    if (processCode === 'CEM_QUA' || processCode === 'CEM_QUA1')
      return ok.beans(
        units
          .filter(unit => unit.deptLevel === '2' && unit.deptId.startsWith(call.company.companyCode || '100'))
          .map(unit => ({ DEPT_NO: unit.deptId, DEPT_NAME: unit.deptName })),
      )
    return ok.beans(lines(processCode))
  })

  // Decisions

  function decide(call: Call, allowed: string[]) {
    const { aid, billNo, auditId, auditNote } = call.data
    const by = call.caller?.employeeNo ?? ''
    const item = find(call)
    // Here both numbers are required, although the search itself is content with one of them. The
    // allowed letters differ by call, so an approval cannot arrive through the call for refusals.
    if (!item || !aid || !billNo || !allowed.includes(auditId)) return refuse('参数错误')
    // Also the administrator decides but once: a second tap must not stand for the next person.
    const isOver = !item.waiting.length || item.trail.slice(1).some(step => step.by === by)
    // Whoever is not next is refused either way; isOver only chooses between the message that it
    // is done and the one that it is not theirs.
    if (item.waiting[0] !== by) return refuse(isOver ? '该事项已审批，请刷新列表' : NOT_YOURS)
    const step = { EMP_NAME: name(by), AUDIT_ID: auditId, AUDIT_NOTE: auditNote, AUDIT_DATE: now() }
    item.trail.push({ by, step })
    // The list is shortened before the two calls below, which rely on it. With two waiting, a
    // first 'Y' leaves one, reports (true, false) and notifies that person; a second reports
    // (true, true) and notifies nobody. 'F' or 'R' empties the list at once.
    item.waiting = auditId === 'Y' ? item.waiting.slice(1) : []
    item.decided?.(auditId === 'Y', !item.waiting.length)
    tell(item)
    return ok({ returnMessage: auditId === 'Y' ? '审批成功' : auditId === 'R' ? '已退回' : '已驳回' })
  }
  demo.on('updateAuditType', call => decide(call, ['Y']))
  demo.on('updateAuditTypeDis', call => decide(call, ['F', 'R']))

  // What single processes ask beside

  const reviewers = units.filter(unit => ['10005', '10503', '12503'].includes(unit.deptId))
  demo.on('getDeptForWI', () => ok.beans(reviewers.map(unit => ({ deptNoWi: unit.deptId, deptNameWi: unit.deptName }))))
  demo.on('getEmpForWIByDeptNo', ({ data }) =>
    ok.beans(
      demo.people
        .filter(person => person.deptNo === data.deptNoWi)
        .map(person => ({ empNoWi: person.employeeNo, empNameWi: person.name })),
    ),
  )
  demo.on('getTcList2', ({ data }) => {
    if (!data.orderIdP) return refuse('参数错误')
    // Each string is taken apart by position into five flags, and a space is a value too: 'YN NN'
    // gives the third flag a blank.
    const flags = ['YYYYN', 'YYYNN', 'YN NN', 'YYYYY', 'NN  N']
    return ok.beans(
      flags.map(([processFlag, bomFlag, replace1Flag, replace2Flag, putId], index) => ({
        productNo: `${data.orderIdP}-${index + 1}`,
        processFlag,
        bomFlag,
        replace1Flag,
        replace2Flag,
        putId,
      })),
    )
  })
  // Two answers to one transfer number: the first is confirmed and has approvals, the second is
  // unconfirmed with an empty list, so the page can show both cases.
  demo.on('SHGL_cylb_getDetailByTransNo', ({ data }) =>
    ok.beans(
      ['电镀工区', '装配工区'].map((deptName, index) => ({
        billNo: `FK2700${index + 1}`,
        transNo: data.transNo,
        deptName,
        empName: index ? '杨整改' : '曹装配',
        verifyId: index ? '未确认' : '已确认',
        resultProcess: '起泡件 11 件全部退镀重镀。\n前处理槽液已更换，首件检验合格后恢复生产。',
        resultDate: daysAgo(2),
        APPROVE_LIST: index
          ? []
          : [
              {
                approveStatus: '通过',
                deptName: '液压分厂',
                name: '秦厂长',
                auditDate: daysAgo(1),
                auditNote: '同意处理方案',
              },
              { approveStatus: '待审', deptName: '安全环保部', name: '许审批', auditDate: '', auditNote: '' },
            ],
      })),
    ),
  )

  demo.route(`GET ${demo.settings.baseUrl}attachment/get`, ({ query }) => {
    // The name comes encoded twice; the first layer is off already.
    const fileName = decodeURIComponent(String(query.fileName ?? ''))
    // Only names listed with a process are served; others end with 404 before anything is drawn.
    if (!allFiles.includes(fileName)) return status(404, '文件不存在')
    // The content is made on the spot: a ruled sheet for pictures, otherwise a PDF that carries
    // its own name without the ending.
    return fileName.endsWith('.png')
      ? file(
          png(480, 320, (x, y) => (y % 40 < 2 || x % 120 < 2 ? [120, 130, 145] : [250, 248, 240])),
          'image/png',
          fileName,
        )
      : file(pdf([fileName.replace('.pdf', ''), '禾杉岭集团', '本文件为演示附件']), 'application/pdf', fileName)
  })
}

/**
 * What a process adds to the general item. A field listed here needs its value in the header under
 * the same key.
 */
interface Special {
  header?: Record<string, unknown>
  fields?: ApprovalField[]
  files?: string[]
}

const special: Record<string, Special> = {
  JK: { files: ['借款说明 (第1版).pdf', '现场照片.png'] },
  PUR_ORDER: {
    header: { PRICE_PUR: '1280.00', LASTPURPRICE: '960.00', QTY: 400 },
    fields: [
      { name: '本次单价', field: 'PRICE_PUR' },
      { name: '上次单价', field: 'LASTPURPRICE' },
      { name: '数量', field: 'QTY' },
    ],
  },
  ZJCS: { header: { MEASURE_ID: 'CS2700318' }, fields: [{ name: '测算单', field: 'MEASURE_ID' }] },
  CEM_QUA1: { header: { TRANS_NO: 'CD270116' } },
  PLAN_LIST: { header: { ORDER_ID_P: 'ZY12000-27A' } },
  XSHT: {
    header: {
      TERMS:
        '<table><tr><th>节点</th><th>比例</th></tr><tr><td>预付</td><td>30%</td></tr><tr><td>发货前</td><td>60%</td></tr><tr><td>质保</td><td>10%</td></tr></table>',
    },
    fields: [{ name: '付款条件', field: 'TERMS' }],
    files: ['合同正文.pdf'],
  },
}
/**
 * Collected from the processes, so a file added there can be downloaded without a further entry.
 */
const allFiles = Object.values(special).flatMap(({ files = [] }) => files)

// The lines of an item: a value for every field of its layout, made from what the field is called.
const samples: [label: RegExp, values: (string | number)[]][] = [
  [/^年份/, Array(3).fill(daysAgo(30).slice(0, 4))],
  [/^月份/, Array(3).fill(daysAgo(30).slice(5, 7))],
  [/税率|率%|允差|支付比例/, ['13%', '13%', '9%']],
  [/日期|时间|交货期/, [daysAgo(-20), daysAgo(-35), daysAgo(-50)]],
  [/金额|总价|费用|工资|税额|税金|合计|小计|岗薪|补助/, ['12800.50', 9600, '1,240.00']],
  [/价|成本|费率|扣款|增减/, ['128.50', 96, '1240.00']],
  [/数|重量|单重|总重|工时|时长|里程|运距|分值|得分|期限|吨|计划分配/, [12, 8, 60]],
  [/序号|行号|施工/, ['10', '20', '30']],
  [/姓名|人$|员工$/, ['陈车工', '曹装配', '王整改']],
  [/部门|工区/, ['机加工厂', '液压分厂', '仓储部']],
  [/单位$/, ['件', '根', '吨']],
  [/名称|物料$|产品|内容|明细/, ['活塞杆', '导向套', '高压胶管总成 DN25（含两端接头及护套）']],
  [/规格|材质|型号/, ['φ230×2100', '27SiMn', '45#']],
  [/备注|说明|事由|原因|描述/, ['', '按图纸技术要求执行', '赶制出口订单']],
]

/**
 * Makes up to three lines for a process from its layout, so a new field in a layout gets a value
 * without a change here.
 */
function lines(code: string): Record<string, unknown>[] {
  // Looks at own keys only, so a code such as toString does not find something inherited.
  const layout = Object.hasOwn(layouts, code) ? layouts[code] : undefined
  // Fixed lines, because the prices must fit together: each unit price exceeds its limit, as 365.5
  // does 310. Random samples would not keep that.
  if (code === 'GET_DETAIL')
    return [
      { ITEM_NO: 'M-20731', NOTE: '斯特封 230', LIMIT_PRICE: 310, UNIT_PRICE: 365.5 },
      { ITEM_NO: 'M-20744', NOTE: '导向环 230', LIMIT_PRICE: 88, UNIT_PRICE: 97 },
    ]
  if (!layout) return []
  // Takes the fields out of the heading text: 单号：{BILL_NO} gives the label 单号 and the field
  // BILL_NO. A field without a label is treated as a name.
  const headed = [...(layout.heading ?? '').matchAll(/([^{}，,\s：:]*)[：:]?\{(.+?)\}/g)].map(([, label, field]) => [
    label || '名称',
    field,
  ])
  // One process has a single line, which then opens by itself.
  return [0, 1, 2].slice(0, code === 'HTBGSX' ? 1 : 3).map(at =>
    Object.fromEntries(
      [...headed, ...layout.content].map(([label, field]) => {
        // The first pattern that fits wins, so the order of the samples matters: 总价 is caught by
        // the row of amounts before the row for 价 is tried.
        const found = samples.find(([pattern]) => pattern.test(label))
        // Without a fitting pattern the value comes from the field name: ITEM_NO gives IT-27001 in
        // the first line.
        return [field, found ? found[1][at] : `${field.slice(0, 2)}-27${String(at + 1).padStart(3, '0')}`]
      }),
    ),
  )
}
