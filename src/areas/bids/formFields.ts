// All that the form of a bid asks for, and what it sends of it. Each section is changed by itself and sends only its own.
import { dictChoice } from '@/areas/crm/choices'
import type { CrmCustomer, CrmProject } from '@/areas/crm/records'
import type { FormRow } from '@/components/formRows/formRows.vue'
import type { CrmTenderCustomer } from './records'
import { tendererSearch } from './tenderers'

export interface BidData {
  bidDate?: string
  customer?: CrmCustomer
  /** Who invites the tenders. */
  tenderer?: CrmCustomer
  project?: Pick<CrmProject, 'crmProjectId' | 'projectName'>
  /** Those that the bid had before are known by name only: an id is sent when one was chosen. */
  designer?: Partial<CrmTenderCustomer>
  winner?: Partial<CrmTenderCustomer>
  [field: string]: any
}

export type BidField = FormRow<BidData> & {
  /** What is sent in place of the field under its own name. */
  sent?: (data: BidData) => object
  /** Can be changed with the course of the tender too. */
  inProcess?: boolean
}

const text = { hint: '请输入' }
const long = { as: 'long', hint: '请输入' } as const
const day = { as: 'day' } as const
const dictRadio = (name: string) => ({ ...dictChoice(name), as: 'radio' as const })

/** The titles stand for 0, 1 and so on. */
const codes = (...titles: string[]) => ({
  as: 'radio' as const,
  options: titles.map((title, at) => ({ title, value: String(at) })),
})

/** An empty field means no; null, that nobody has said anything. */
const flag = (key: string, no: string, yes: string) => ({
  key,
  as: 'radio' as const,
  options: ({ [key]: value }: BidData) => [
    { title: no, value: value || value === null ? '0' : value },
    { title: yes, value: '1' },
  ],
})

const basic: BidField[] = [
  {
    label: '客户名称：',
    key: 'customer',
    required: true,
    // Until somebody says otherwise, the customer invites the tenders.
    changed: (customer, data) => Object.assign(data, { tenderer: customer, project: undefined }),
    sent: ({ customer }) => ({
      customerId: customer?.customerId,
      customerName: customer?.customerName,
      areaCode: customer?.saleAreaid,
    }),
  },
  {
    label: '招标单位：',
    key: 'tenderer',
    required: true,
    sent: ({ tenderer }) => ({ customerZdId: tenderer?.customerId }),
  },
  { label: '项目名称：', key: 'project', sent: ({ project }) => ({ crmProjectId: project?.crmProjectId ?? '' }) },
  { label: '使用单位：', key: 'customerZdName', ...text },
  { label: '招标编号：', key: 'bidNo', ...text },
  { label: '招标时间：', key: 'bidDate', ...day, inProcess: true },
  { label: '交货期：', key: 'jhDate', ...text, inProcess: true },
  {
    label: '设计单位：',
    key: 'designer',
    hint: '请选择设计单位名称',
    ...tendererSearch(({ designFlag }) => designFlag === 'Y'),
    sent: ({ designer }) => ({ designName: designer?.tenderCustomerId }),
    inProcess: true,
  },
  { label: '单据编号：', key: 'billNo', ...text },
  { label: '付款方式：', key: 'payType', ...long, inProcess: true },
  { label: '是否测算：', ...flag('csFlag', '未测算', '已测算'), inProcess: true },
  { label: '主要配置：', key: 'baseConfig', ...text },
  { label: '预计参标厂家：', key: 'tenderId', ...long },
  { label: '项目参与人员：', key: 'prjMember', ...text },
  { label: '企业性质：', key: 'dwType', ...dictRadio('enterprise_type') },
]

const application: BidField[] = [
  { label: '市场属性：', key: 'market', ...dictRadio('market') },
  { label: '电控指定：', key: 'dkZd', ...text },
  { label: '辅阀指定：', key: 'ffZd', ...text },
  { label: '胶管指定：', key: 'jgZd', ...text },
  { label: '密封指定：', key: 'mfZd', ...text },
  { label: '随机备件：', key: 'sjBj', ...text },
  { label: '结构、特殊工艺要求：', key: 'tsGy', ...long },
  { label: '投标确认：', ...flag('confirm', '未确认', '已确认') },
  { label: '煤安证：', ...flag('maz', '无', '有') },
  { label: '该公司上次招议标报价及中标单位情况：', key: 'lastInfo', ...long },
  { label: '信息跟踪与项目简介：', key: 'briefInfo', ...long },
  { label: '设计跟进情况：', key: 'followInfo', ...long },
  { label: '招标方关键人物及接触情况简介：', key: 'keyInfo', ...long },
  { label: '竞争对手活动情况：', key: 'competeInfo', ...long },
  { label: '预测中标厂家及原因：', key: 'biderGuess', ...long },
  { label: '回款难易度：', key: 'hkInfo', ...dictRadio('hk_info') },
  { label: '罚款条款：', key: 'fkInfo', ...long },
  { label: '运输方式、是否含卸车费：', key: 'fyInfo', ...text },
  { label: '项目建议：', key: 'proJecInfo', ...long },
]

const process: BidField[] = [
  { label: '确认标志：', key: 'statusId', ...codes('未确认', '已确认') },
  { label: '完结标志：', key: 'endId', ...codes('未完结', '已完结') },
  {
    label: '中标厂家：',
    key: 'winner',
    hint: '请选择中标厂家',
    ...tendererSearch(),
    sent: ({ winner }) => ({ biDerId: winner?.tenderCustomerId }),
  },
  { label: '建议吨单价：', key: 'suggestPrice', ...text },
  { label: '中标候选人：', key: 'biderCandidateId', ...text },
  { label: '中标候选人金额：', key: 'biderCandidatePrice', ...text },
  { label: '投标类型：', key: 'tenderType', ...dictChoice('tender_type') },
  { label: '招标状态：', key: 'bidStatus', ...dictChoice('zb_status') },
  { label: '报价含电控：', ...flag('dkFlag', '不包含', '包含') },
  { label: '标书返回：', ...flag('bidReturn', '不返回', '返回') },
  { label: '一次风险标志：', ...flag('ycFxFlag', '非一次风险', '一次风险') },
  { label: '一次风险得分：', key: 'ycFxScore', ...text },
  { label: '是否中标：', key: 'bidFlag', ...codes('待开标', '中标', '失标') },
  { label: '未中标原因：', key: 'unbidNotes', ...text },
  { label: '备注：', key: 'notes', ...text },
  { label: '测算吨单价：', key: 'unitPrice', ...text },
  { label: '中标价：', key: 'priceBid', ...text },
  { label: '中标吨单价：', key: 'priceWeight', ...text },
  { label: '采高分类：', key: 'cgFl', ...dictChoice('cgfl') },
  { label: '宣标日期：', key: 'openDate', ...day },
  { label: '招标申请：', key: 'zbFlag', ...codes('未申请', '已申请') },
  { label: '招标类型：', key: 'zbType', ...dictChoice('zb_type') },
  { label: '中高端分类：', key: 'zgdFl', ...dictChoice('zgdfl') },
  { label: '支架结构：', key: 'zjJg', ...dictChoice('zjjg') },
  { label: '技术负责人：', key: 'techEmpId', ...text },
]

/** The fields by the form's `addType`: a new bid, and the three sections of one that is changed. */
export const fieldsOf: Record<string, BidField[]> = {
  0: basic,
  1: basic,
  2: application,
  3: [...basic.filter(({ inProcess }) => inProcess), ...process],
}

/** What the fields send. The day of the tender goes with every section. */
export const sentBy = (fields: BidField[], data: BidData) =>
  Object.assign(
    { bidDate: data.bidDate },
    ...fields.map(({ key, sent }) => (sent ? sent(data) : { [key!]: data[key!] })),
  )
