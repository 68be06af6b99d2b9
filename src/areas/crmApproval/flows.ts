// What waits for the user's approval in the CRM. Three processes are alike but for what stands here.
import { crmConfig } from '@/areas/crm/config'
import { http, refusal } from '@/areas/crm/http'
import { linesOf } from '@/areas/crm/lines'
import { crmUrls } from '@/areas/crm/urls'
import { crmUtil } from '@/areas/crm/util'
import { navBack, navTo, route } from '@/common/nav'
import type { InfoRow } from '@/components/infoRows/infoRows.vue'
import { toast } from '@/platform/messages'

/** A list of what waits, and in its second tab of what was decided. */
export interface ApprovalList<Row> {
  title: string
  url: string
  /** What it asks for beside the company and the page. */
  fields(asked: { text: string; tab: number }): object
  heading: keyof Row & string
  sender: keyof Row & string
  /** The address of the page that decides. */
  detail(row: Row, tab: number): string
}

export interface CrmApprovalAction {
  /** "02" passes, "01" doesn't; "0" takes a decision back. */
  approveFlag: string
  compId: string
  empId?: string
  nodeId: string
  orderId: string
  remark: string
  messageId?: string
  parm1?: string
}

export interface CrmApprovalTask {
  id: string
  nodeId: string
  /** The construction number. */
  orderId: string
  customerName: string
  taskName: string
  createDate: string
  applyEmpName: string
  status: string
  departmentFlag?: string
  [field: string]: any
}

export interface ApprovalFlow extends ApprovalList<CrmApprovalTask> {
  detailTitle: string
  rows: InfoRow<CrmApprovalTask>[]
  approveUrl: string
  /** How a decision names its task. */
  order(task: CrmApprovalTask): Pick<CrmApprovalAction, 'orderId' | 'parm1'>
  /** Whether it can be decided. `taskStatus` says from which tab it was opened. */
  waits(task: CrmApprovalTask, taskStatus?: string): boolean
  /** A task that can't be decided has a button that leads back. */
  leadsBack?: boolean
  /** Where a decision leads. */
  next(): void
}

const verdicts = [
  { name: '审批通过', approveFlag: '02', remark: '通过' },
  { name: '审批不通过', approveFlag: '01', remark: '不通过' },
] as const
export type Verdict = (typeof verdicts)[number]

export const verdictButtons = (decide: (verdict: Verdict) => unknown) =>
  verdicts.map(verdict => ({
    name: verdict.name,
    run: () => decide(verdict),
    danger: verdict.approveFlag === '01',
  }))

/** Sends a decision and confirms it; or tells why the server didn't take it. The first one that it took counts. */
export async function approve(url: string, { name, ...verdict }: Verdict, task: Partial<CrmApprovalAction>) {
  const action = { ...verdict, compId: crmConfig.compId, ...task }
  const failure = refusal(await http.post(url, [action]))
  if (failure) return `审批失败：${failure}`
  toast(name, 3000)
}

const { business } = crmUrls
const lines = linesOf<CrmApprovalTask>
const page = (folder: string, name = folder) => `/pages/crm/business/${folder}/${name}`
const own = () => ({ approvalEmpId: crmUtil.getUserInfo().userId })
const statusName = (code: string) => crmUtil.dict2Name('supplement_status', code) || code

export const productPlans: ApprovalFlow = {
  title: '产品计划补充(含变更)审批',
  url: business.findCrmUserCorrespondenceApproval,
  fields: ({ text, tab }) => ({ ...own(), queryCriteria: text, taskStatus: String(tab) }),
  heading: 'customerName',
  sender: 'applyEmpName',
  detail: (approvalInfo, taskStatus) =>
    route(page('userCorrespondenceApproval', 'userCorrespondenceApprovalDetail'), { approvalInfo, taskStatus }),
  detailTitle: '审批详情',
  rows: lines([
    ['用户', 'customerName'],
    ['施工号', 'orderId'],
    ['型号', 'itemModel'],
    ['交货期', 'deliveryDate'],
    ['状态', 'status', statusName],
    ['申请人', 'applyEmpName'],
    ['主要内容', 'mainNote'],
    ['办理情况', 'handleNote'],
  ]),
  approveUrl: business.approvalCrmUserCorrespondence,
  order: ({ id }) => ({ orderId: id }),
  waits: ({ status }) => statusName(status) !== '审批通过',
  leadsBack: true,
  next: () => navTo(page('userCorrespondenceApproval')),
}

export const spareParts: ApprovalFlow = {
  title: '随机备件计划下发审批',
  url: business.findCrmRandomSparePartApproval,
  fields: ({ text, tab }) => ({ ...own(), queryCriteria: text, taskStatus: tab }),
  heading: 'taskName',
  sender: 'applyEmpName',
  detail: (approvalInfo, taskStatus) =>
    route(page('randomSparePartApproval', 'randomSparePartApprovalDetail'), { approvalInfo, taskStatus }),
  detailTitle: '随机备件计划下发审批详情',
  rows: lines([
    ['客户名称', 'customerName'],
    ['合同号', 'contractId'],
    ['附件', 'itemModel'],
    ['施工号', 'orderId'],
    ['支架型号', 'brackerType'],
    ['支架数量', 'brackerNum'],
    ['主管开发人员', 'manageEmpName'],
    ['审核状态', 'auditStatus'],
  ]),
  approveUrl: business.approvalCrmRandomSparePart,
  order: ({ id }) => ({ orderId: id }),
  waits: (_, taskStatus) => taskStatus === '0',
  next: () => navBack(),
}

export const supplements: ApprovalFlow = {
  title: '补制件申请单审批',
  url: business.findCrmAsSupplementApprovalList,
  fields: ({ text, tab }) => ({ ...own(), queryCode: '90', queryCriteria: text, taskStatus: String(tab) }),
  heading: 'taskName',
  sender: 'applyEmpName',
  detail: (approvalInfo, taskStatus) =>
    route(page('supplementApproval', 'supplementApprovalDetail'), { approvalInfo, taskStatus }),
  detailTitle: '补制件申请单审批详情',
  rows: lines([
    ['用户', 'customerName'],
    ['施工号', 'orderId'],
    ['型号', 'itemModel'],
    ['到矿日期', 'arriveMineDate'],
    ['状态', 'status'],
    ['申请人', 'applyEmpName'],
    ['申请原因', 'applyNote'],
    ['补制内容', 'supplementNote'],
    ['办理情况', 'createDate'],
  ]),
  approveUrl: business.approvalCrmAsSupplement,
  order: ({ orderId, departmentFlag }) => ({ orderId, parm1: departmentFlag }),
  waits: () => true,
  next: () => navTo(page('supplementApproval')),
}
