// What the page of a bid shows. It words some codes in another way than the form.
import { crmUtil } from '@/areas/crm/util'
import type { InfoRow } from '@/components/infoRows/infoRows.vue'
import type { CrmBid, CrmPriceMeasure } from './records'
import { tendererName } from './tenderers'

type Word = (value: any) => unknown

const row = (label: string, key: string, word: Word = value => value): InfoRow<CrmBid> => ({
  label,
  value: bid => word(bid[key]),
})
const long = (label: string, key: string): InfoRow<CrmBid> => ({ label, value: key, as: 'long' })

const means =
  (dictionary: string): Word =>
  code =>
    code && crmUtil.dict2Name(dictionary, code)

/** What codes are called, and every other value. */
const words =
  (titles: Record<string, string>, other = '未知'): Word =>
  value =>
    titles[String(value)] ?? other
/** The same for yes and no; an empty field means no. */
const flag = (no: string, yes: string) => words({ '': no, 0: no, 1: yes })

const measured = flag('未测算', '已测算')
const projectName: Word = id => id && crmUtil.queryProjectNameById(id)

const basic = [
  row('客户', 'customerName'),
  row('招标单位', 'customerZdShortname'),
  row('项目名称', 'crmProjectId', projectName),
  row('使用单位', 'customerZdName'),
  row('招标编号', 'bidNo'),
  row('招标时间', 'bidDate'),
  row('交货期', 'jhDate'),
  row('设计单位', 'designName', tendererName),
  row('单据编号', 'billNo'),
  row('付款方式', 'payType'),
  row('是否测算', 'csFlag', measured),
  row('测算进度', 'meaProgressFlag', words({ 1: '进行中', 2: '已完成' }, '未开始')),
  row('报价状态', 'offerStatus', words({ 1: '已报价' }, '未报价')),
  row('重量', 'weightSum'),
  row('投标保证金', 'tbBzj'),
  row('主要配置', 'baseConfig'),
  row('预计参标厂家', 'tenderId'),
  row('项目参与人员', 'prjMember'),
  row('企业性质', 'dwType', means('enterprise_type')),
  row('负责销售部门', 'crmDeptId', crmUtil.querySaleDeptNameByCode),
  row('负责销售员', 'salesEmpId', crmUtil.queryEmpNameByCode),
]

const application = [
  row('市场属性', 'market', means('market')),
  row('电控指定', 'dkZd'),
  row('辅阀指定', 'ffZd'),
  row('胶管指定', 'jgZd'),
  row('密封指定', 'mfZd'),
  row('随机备件', 'sjBj'),
  long('结构、特殊工艺要求', 'tsGy'),
  row('投标确认', 'confirm', flag('未确认', '已确认')),
  row('煤安证', 'maz', flag('无', '有')),
  long('该公司上次招议标报价及中标单位情况', 'lastInfo'),
  long('信息跟踪与项目简介', 'briefInfo'),
  long('设计跟进情况', 'followInfo'),
  long('招标方关键人物及接触情况简介', 'keyInfo'),
  long('竞争对手活动情况', 'competeInfo'),
  long('预测中标厂家及原因', 'biderGuess'),
  row('回款难易度', 'hkInfo', means('hk_info')),
  long('罚款条款', 'fkInfo'),
  row('运输方式、是否含卸车费', 'fyInfo'),
  long('项目建议', 'proJecInfo'),
]

const process = [
  row('确认标志', 'statusId', words({ 0: '未确认', 1: '已确认' })),
  row('完结标志', 'endId', words({ 0: '未完结', 1: '已完结' })),
  row('中标厂家', 'biDerId', tendererName),
  row('建议吨单价', 'suggestPrice'),
  row('中标候选人', 'biderCandidateId'),
  row('中标候选人金额', 'biderCandidatePrice'),
  row('招标时间', 'bidDate'),
  row('交货期', 'jhDate'),
  row('设计单位', 'designName', tendererName),
  row('付款方式', 'payType'),
  row('是否测算', 'csFlag', measured),
  row('投标类型', 'tenderType', means('tender_type')),
  row('招标状态', 'bidStatus', means('zb_status')),
  row('报价含电控', 'dkFlag', flag('不含', '含')),
  row('标书返回', 'bidReturn', flag('不返回', '返回')),
  row('一次风险标志', 'ycFxFlag', flag('非一次风险', '一次风险')),
  row('一次风险得分', 'ycFxScore'),
  row('是否中标', 'bidFlag', words({ 0: '待开标', 1: '中标', 2: '失标' })),
  row('未中标原因', 'unbidNotes'),
  row('备注', 'notes'),
  row('测算吨单价', 'unitPrice'),
  row('中标价', 'priceBid'),
  row('中标吨单价', 'priceWeight'),
  row('采高分类', 'cgFl', means('cgfl')),
  row('宣标日期', 'openDate'),
  row('招标申请', 'zbFlag', words({ 0: '否', 1: '是' })),
  row('招标类型', 'zbType', means('zb_type')),
  row('中高端分类', 'zgdFl', means('zgdfl')),
  row('支架结构', 'zjJg', means('zjjg')),
  row('技术负责人', 'techEmpId'),
]

/** In the order of the form's sections, which count from 1. */
export const bidSections = [
  { title: '基本信息', rows: basic },
  { title: '申请信息', rows: application },
  { title: '过程信息', rows: process },
]

export const measureRows: InfoRow<CrmPriceMeasure>[] = [
  { label: '测算开始时间', value: 'auditDate' },
  { label: '市场部发起时间', value: 'applyDate' },
  { label: '研究院审核时间', value: 'approveTime' },
  { label: '液压审核时间', value: 'faDate' },
  { label: '仓储审核时间', value: 'zjDate' },
  { label: '质量部审核时间', value: 'xsDate' },
  { label: '支架型号', value: 'zjxh' },
]
