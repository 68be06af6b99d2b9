// The engineers' quality feedbacks: what one holds, what must hold before it is sent, and what each call sends of it.
import type { SessionUser } from '@/App'
import { chinaTime } from '@/common/date'
import type { Choice } from '@/components/choiceField/choiceField.vue'
import type { Check } from '@/components/formRows/useForm'
import { noSiteData } from './customers'

/** U written, M with the regional manager, N with the after-sales review, Y valid, F refused for good. */
export type FeedbackStatus = 'U' | 'M' | 'N' | 'Y' | 'F'

export interface FeedbackProblemItem {
  PROBLEM_TYPE: string | number
  DESCRIPTION: string
}
export const newProblem = (): FeedbackProblemItem => ({ PROBLEM_TYPE: 1, DESCRIPTION: '' })

/** What the engineer reports; all codes are those of the tables below. */
export const noReport = () => ({
  warrantyBillId: '',
  /** The order's customer: its number, its department, and its record. */
  customerNo: '',
  cdeptCode: '',
  customerId: '',
  problemLevel: '',
  runPhase: '',
  isGuaranteePeriod: '',
  state: '',
  constructionNo: '',
  defectGrade: '',
  itemS: [] as FeedbackProblemItem[],
  researchSituation: '',
  analysisOfCauses: '',
  analysisOfCausesName: '',
  solution: '',
  solutionRemark: '',
  businessImpact: '',
  proposal: '',
  isOldOrder: '',
  /** The stored pictures as the record names them. */
  imgs: [] as { FILE_NAME: string }[],
})
export type AbnormalFeedback = ReturnType<typeof noReport>

/** The customer as they were when the feedback was written. */
export const noCustomer = () => ({ cid: '', areaName: '', areaCode: '', CUSTOMER_NAME: '', ...noSiteData() })
export type FeedbackCustomerBlock = ReturnType<typeof noCustomer>

export type Feedback = AbnormalFeedback & FeedbackCustomerBlock

export interface FeedbackAttachment {
  imgageUrl: string
  /** The transfer number that it belongs to. */
  pcinfoId: string
  fileName: string
}

/** A feedback with its repair order, as the lists have it. */
export interface AbnormalFeedbackRow {
  EID: string
  transNo: string
  TRANS_NO: string
  AUD_STATUS: FeedbackStatus
  STATE: string | number
  WARRANTY_BILL_ID: string
  billNo?: string
  areaName: string
  CUSTOMER_NAME: string
  BRACKET_TYPE: string
  NAME: string
  afterSalePersonTel: string
  afterSalePersionId: string
  addUserName: string
  addUserTel: string
  ADD_TIME: string
  createTime: string
  /** How far the repair order has come. */
  wstate: string | number
}

// Codes

const numbered = (...titles: string[]): Choice[] => titles.map((title, at) => ({ title, value: String(at + 1) }))
const grades = { A: '(1)严重缺陷', B: '(2)一般缺陷', C: '(3)轻微缺陷' }

export const levels: Choice[] = Object.keys(grades).map(value => ({ title: value, value }))
export const runPhases = numbered('0~3个月', '4~6个月', '7~12个月', '质保期外')
export const warranties = numbered('是', '否')
export const feedbackStates = numbered('召回维修', '派人到现场维修', '补制配件')
export const defectGrades: Choice[] = Object.values(grades).map(title => ({ title, value: title }))
export const causes = numbered(
  '使用可靠性',
  '原材料的可靠性(含密封)',
  '设计的可靠性',
  '生产可靠性(含装配)',
  '交付可靠性(含运输)',
)
export const solutions = numbered('维修', '补制', '协调', '原因分析')
export const oldOrders: Choice[] = [
  { title: '否', value: '0' },
  { title: '是', value: '1' },
]

const [other, ...types] = [
  ['8', '其他'],
  ['1', '立柱'],
  ['2', '千斤顶'],
  ['3', '结构件'],
  ['4', '液压系统'],
  ['5', '镀层问题'],
  ['6', '连接件(连接头、销轴)'],
  ['7', '运输(损坏、丢失、缺件)'],
  ['9', '油漆'],
  ['10', '管路件(胶管、接头)'],
].map(([value, title]): Choice => ({ title, value }))
export const problemTypes = [...types, other]

/** The grade that a level stands for in a new feedback. */
export const gradeOf = (level: string) => grades[level as keyof typeof grades] ?? ''

export const statusText = (status: unknown) => ({ M: '待区域经理审核', N: '待审核', Y: '已审核' })[String(status)] ?? ''

// Checks

export const isConstructionNo = (text: string) => /^Z\d{2}-\d{3}[A-Z]/.test(text)
/** How the numbers of this year begin. */
export const constructionNoStart = (today = chinaTime()) => `Z${today.getFullYear() % 100}-`

/** Ends what tells the user to do something elsewhere first. */
export const GO_TO_CUSTOMERS = '请先到客户列表页面维护该客户信息，然后再填写反馈单！'

export const newFeedbackChecks: Check<Feedback>[] = [
  [data => data.warrantyBillId, '请选择报修单'],
  [data => data.solutionRemark, '请输入解决措施描述'],
]
export const storedFeedbackChecks: Check<Feedback>[] = [
  [data => data.CUSTOMER_NAME, `客户名称不能为空！${GO_TO_CUSTOMERS}`],
]
export const feedbackChecks: Check<Feedback>[] = [
  [data => data.problemLevel, '请选择问题等级'],
  [data => data.runPhase, '请选择运行阶段'],
  [data => data.isGuaranteePeriod, '请选择是否在质保期'],
  [data => data.state, '请选择反馈单状态'],
  [data => data.constructionNo, '请填写施工号'],
  [data => isConstructionNo(data.constructionNo), '请输入正确的施工号'],
  [data => data.defectGrade, '请选择缺陷等级'],
  [data => data.areaName, `客户区域信息不能为空！${GO_TO_CUSTOMERS}`],
  [data => data.num, '客户合同数量信息不能为空！'],
]

// What is sent

type Author = Pick<SessionUser, 'deptNo' | 'username'>

/** Some fields of a record; what is missing is empty. */
export const only = <Data extends object, Key extends keyof Data>(data: Data, keys: readonly Key[]) =>
  Object.fromEntries(keys.map(key => [key, data[key] ?? ''])) as Pick<Data, Key>

const judged = ['problemLevel', 'researchSituation', 'solution', 'businessImpact', 'proposal', 'defectGrade'] as const
const written = [
  'runPhase',
  'isGuaranteePeriod',
  'state',
  'analysisOfCauses',
  'constructionNo',
  'solutionRemark',
] as const
const siteFields = Object.keys(noSiteData()) as (keyof ReturnType<typeof noSiteData>)[]

const author = ({ deptNo, username }: Author) => ({ deptNo, userCode: username })

const savedBody = (data: Feedback, by: Author) => ({
  ...only(data, [...judged, ...written, ...siteFields]),
  analysisOfCausesName: causes.find(({ value }) => value === String(data.analysisOfCauses))?.title ?? '',
  ...author(by),
  itemS: data.itemS.map(({ PROBLEM_TYPE, DESCRIPTION }) => ({
    problemType: PROBLEM_TYPE,
    description: DESCRIPTION ?? '',
  })),
})

export const addBody = (data: Feedback, by: Author) => ({
  ...savedBody(data, by),
  ...only(data, ['customerNo', 'customerId', 'cdeptCode', 'areaName', 'areaCode', 'warrantyBillId']),
  customerNameStr: data.CUSTOMER_NAME,
  audStatus: 'U',
})

/** The regional manager corrects what waits for them ("M"). */
export const updateBody = (data: Feedback, by: Author, eid: string, audStatus?: string) => ({
  ...savedBody(data, by),
  eid,
  cid: data.cid,
  audStatus: audStatus === 'M' ? 'M' : 'N',
})

export const auditBody = (
  data: Feedback,
  by: Author,
  decision: {
    eid: string
    transNo: string
    afterSalePersionId: string
    audStatus: FeedbackStatus
    isOldOrder?: string
  },
) => ({
  ...only(data, [...judged, 'analysisOfCausesName', 'warrantyBillId']),
  customerNameStr: data.CUSTOMER_NAME,
  ...author(by),
  ...decision,
})
