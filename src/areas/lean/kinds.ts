// What can be reported: a proposal, a topic that a group takes on, and what came of the topic. All differences are here.
import type { FormRow } from '@/components/formRows/formRows.vue'
import type { Check } from '@/components/formRows/useForm'
import type { SentPhoto } from '@/components/uploadField/uploadField.vue'
import type { ErpName } from '@/http/urls'
import { weightSum, type LeanMember } from './records'

/** The fields as they are sent, in this order. Pictures are lists of one. */
export type LeanForm = Record<string, any>

export type LeanFormRow = FormRow<LeanForm> & {
  /** Where a stored record has the value, if it isn't under the row's own key. */
  stored?: string
  /** The row holds an employee's number, and the stored record has the name here. */
  person?: string
  /** A text without line breaks, though it may be long. */
  oneLine?: true
}

/** `flow` is that of the user's work area: 0 when it has none, nothing while it isn't known. */
type LeanCheck = [holds: (form: LeanForm, flow: unknown) => unknown, message: string]

export interface LeanKind {
  sections: readonly { title?: string; rows: readonly LeanFormRow[] }[]
  /** The field that holds the category, and where the categories come from. */
  category: 'typeId' | 'taskId'
  categories: ErpName
  /** Gives a new record its number. */
  number: ErpName
  /** Gives a record that was kept or handed in. */
  stored?: ErpName
  checks: readonly LeanCheck[]
  /** Where the form goes with its pictures; a filing has none. */
  upload?: { first: string; again: string }
}

const id: LeanFormRow = { label: '单据编号', key: 'id', fixed: true }
const pictures: LeanFormRow[] = [
  { label: '改善前照片', key: 'beforeImprove', as: 'photos', required: true },
  { label: '改善后照片', key: 'afterImprove', as: 'photos', required: true },
]
const text = (label: string, key: string): LeanFormRow => ({ label, key, hint: '请输入', required: true })
const note = (label: string, key: string): LeanFormRow => ({ ...text(label, key), as: 'long', oneLine: true })
const long = (label: string, key: string, stored: string): LeanFormRow => ({ ...text(label, key), as: 'long', stored })
const person = (label: string, key: string, stored: string, name: string): LeanFormRow => ({
  label,
  key,
  stored,
  person: name,
})
const optional = (row: LeanFormRow): LeanFormRow => ({ ...row, required: false })
const required = (row: LeanFormRow): LeanFormRow => ({ ...row, required: true })

const filled = (key: string, message: string): LeanCheck => [form => form[key], message]

export const SUBMITTED = '0'
export const DRAFT = '2'

const usualChecks: LeanCheck[] = [
  [
    ({ auditId }, flow) => auditId !== SUBMITTED || String(flow) !== '0',
    '该工区没有定义扩展审批<br/>不能生成审批流程请联系系统管理员',
  ],
  [({ beforeImprove }) => beforeImprove.length, '【改善前照片】没有上传!'],
  [({ afterImprove }) => afterImprove.length, '【改善后照片】没有上传!'],
]

/** Of all that goes to approval, after those of its form. */
export const memberChecks: Check<readonly LeanMember[]>[] = [
  [members => members.length, '【参与人数】不能为空!'],
  [members => weightSum(members) === 1, '【权重之和】不等于1!'],
]

const proposal: LeanKind = {
  sections: [
    {
      rows: [
        text('提案名称', 'motionName'),
        { label: '提案类别', key: 'typeId', as: 'choice', required: true },
        pictures[0],
        note('改善前问题点', 'beforeNote'),
        pictures[1],
        note('改善过程及效果', 'afterNote'),
        { label: '所属部门', key: 'deptName', fixed: true },
        { label: '所属区域', key: 'workName', fixed: true },
        id,
      ],
    },
  ],
  category: 'typeId',
  categories: 'JYYW_getLeanType',
  number: 'JYYW_leanheadSequencesID',
  stored: 'JYYW_leanheadDraftData',
  checks: [
    filled('motionName', '【提案名称】不能为空!'),
    filled('typeId', '【提案类别】不能为空!'),
    filled('beforeNote', '【改善前问题点】不能为空!'),
    filled('afterNote', '【改善过程及效果】不能为空!'),
    ...usualChecks,
  ],
  upload: { first: 'leanhead/saveProposal', again: 'leanhead/updateleanHead' },
}

const topicCategory = { category: 'taskId', categories: 'YSSJB_leanketiType' } as const
const unit: LeanFormRow[] = [
  { label: '单位', key: 'deptName', fixed: true },
  { label: '区域', key: 'workName', fixed: true },
]

const filing: LeanKind = {
  sections: [
    {
      rows: [
        id,
        optional(text('课题名称', 'projectName')),
        { label: '类别', key: 'taskId', as: 'choice' },
        ...unit,
        optional(note('课题简介', 'note')),
        optional(note('预期目标', 'aim')),
      ],
    },
  ],
  ...topicCategory,
  number: 'JYYW_leanketiSequencesID',
  checks: [],
}

const topicReport: LeanKind = {
  sections: [
    {
      rows: [
        id,
        { label: '课题名称', key: 'projectName', required: true },
        // It comes with the topic.
        { label: '类别', key: 'taskId', fixed: true, hint: '请选择' },
        ...unit,
        ...pictures,
      ],
    },
    {
      title: 'I小组成立',
      rows: [
        required(person('组长', 'leader', 'LEADER', 'LEADNAME')),
        required(person('发起人', 'sender', 'SENDER', 'SENDNAME')),
        { label: '成立时间', key: 'foundDate', as: 'day', required: true, stored: 'FOUND_DATE' },
      ],
    },
    {
      rows: [
        long('II问题描述', 'problemNote', 'PROBLEM_NOTE'),
        long('III暂时措施', 'stepNote', 'STEP_NOTE'),
        long('IV根本原因', 'reasonNote', 'REASON_NOTE'),
        long('V永久措施', 'foreverNote', 'FOREVER_NOTE'),
        long('VI效果把握', 'effectNote', 'EFFECT_NOTE'),
      ],
    },
    {
      title: 'VI标准化',
      rows: [
        optional(long('资料输出', 'dataOut', 'DATA_OUT')),
        optional(long('改善平推', 'improveExtend', 'IMPROVE_EXTEND')),
        person('标准制定人', 'standardMaker', 'STANDARD_MAKER', 'MAKERNAME'),
        person('标准审核人', 'standardAudit', 'STANDARD_AUDIT', 'AUDITNAME'),
        person('标准教育人', 'standardTeach', 'STANDARD_TEACH', 'TEACHNAME'),
      ],
    },
  ],
  ...topicCategory,
  number: 'JYYW_addLeanketiSequencesID',
  stored: 'JYYW_leanketiDraftData',
  checks: [
    filled('projectName', '【课题名称】不能为空!'),
    filled('taskId', '【类别不能】为空!'),
    filled('deptNo', '【单位不能】为空!'),
    filled('leader', '【组长】不能为空!'),
    filled('sender', '【发起人】不能为空!'),
    filled('foundDate', '【成立时间】不能为空!'),
    filled('problemNote', '【问题描述】不能为空!'),
    filled('stepNote', '【暂时措施】不能为空!'),
    filled('reasonNote', '【根本原因】不能为空!'),
    filled('foreverNote', '【永久措施】不能为空!'),
    filled('effectNote', '【效果把握】不能为空!'),
    ...usualChecks,
  ],
  upload: { first: 'leanketi/saveKetirReport', again: 'leanketi/updateleanProject' },
}

export interface LeanMode {
  pageTitle: string
  kind: LeanKind
  /** Heads the list of members. */
  members: string
  /** Whoever approves reads only. */
  approves?: boolean
  /** Its members are those of the topic that was filed before. */
  ofTopic?: boolean
}

const members = '参与人明细'

/** What the lean form is opened for, by the code in its route. */
export const modes: Record<string, LeanMode> = {
  JYTASB: { pageTitle: '提案上报', kind: proposal, members },
  JYTASBSP: { pageTitle: '提案上报审批', kind: proposal, members, approves: true },
  KTBA: { pageTitle: '课题备案', kind: filing, members: '小组成员' },
  KESB: { pageTitle: '课题上报', kind: topicReport, members, ofTopic: true },
  KESBSP: { pageTitle: '课题上报审批', kind: topicReport, members, approves: true },
}

/** A row to read: all as text but the pictures. */
export const readOnly = ({ label, key, as, value }: LeanFormRow): LeanFormRow => ({
  label,
  key: key!,
  as: as === 'photos' ? as : undefined,
  value: as === 'photos' ? form => form[key!].map(({ url }: SentPhoto) => url) : value,
  fixed: true,
})

/** An empty form of a kind. */
export const blank = ({ sections }: LeanKind): LeanForm => ({
  draftId: '',
  auditId: '',
  ...Object.fromEntries(
    sections.flatMap(({ rows }) => rows.map(({ key, as }) => [key!, as === 'photos' ? [] : ''] as const)),
  ),
  deptNo: '',
  workId: '',
})
