// The repair requests of the mines.
import { day, linesOf, meaning, unit, yesNo, type Line } from '@/areas/crm/lines'
import type { CrmRepairTrans } from './sheets'

/** Reported, taken on, …, refused: the CRM's dictionary "WarrantyType" names the states. */
export interface CrmWarrantyBill {
  warrantyBillId: string
  warrantyBillCode: string
  compId: string
  state: string
  coalmineName: string
  bracketType: string
  problemDesc: string
  /** The construction number. */
  orderId?: string
  repairTransAppResponseList?: CrmRepairTrans[]
  [field: string]: any
}

export const modelOf = ({ coalmineName, bracketType }: Pick<CrmWarrantyBill, 'coalmineName' | 'bracketType'>) =>
  [coalmineName, bracketType].join(' - ')

/** Where the supports stand, and since when. */
const site: Line<CrmWarrantyBill>[] = [
  ['合同数量', 'deviceLength', unit('架')],
  ['工作面名称', 'workfieldName'],
  ['施工号', 'orderId'],
  ['工作面使用数量', 'workingUseAmount'],
  ['长度', 'miningLong', unit('米')],
  ['推进长度', 'tjWidth', unit('米')],
  ['走向', 'miningGoto', unit('米')],
  ['过煤量', 'acoal', unit('万吨')],
  ['乳化液厂家', 'emulsionVender'],
  ['乳化液型号', 'emulsionType'],
  ['乳化液检测浓度', 'emulsionConcentration', unit('%')],
  ['乳化液折光系数', 'emulsionRefractiveIndex'],
  ['首批下井时间', 'descentTime'],
  ['末批下井时间', 'lastDescentTime'],
  ['开采时间', 'testExploitTime'],
  ['发运日期', 'levelFaDate'],
  ['首批到矿日期', 'putintoDate'],
  ['末批到矿日期', 'lastPutintoDate'],
  ['质保到期时间', 'expireDate'],
  ['备注', 'comm'],
]
const use: Line<CrmWarrantyBill>[] = [
  ['运行阶段', 'runPhase', meaning('run_phase')],
  ['保质期内', 'isGuaranteePeriod', yesNo],
]
const state: Line<CrmWarrantyBill> = ['状态', 'state', meaning('WarrantyType')]

/** A request as its own page shows it. */
export const billSections = {
  request: linesOf<CrmWarrantyBill>([
    ['报修单号', 'warrantyBillCode'],
    ['区域名称', 'asAreaName'],
    ['客户名称', 'customerName'],
    ['终端用户', 'coalmineName'],
    ['支架型号', 'bracketType'],
    ['问题描述', 'problemDesc'],
    state,
  ]),
  asker: linesOf<CrmWarrantyBill>([
    ['提交人员', 'createEmpName'],
    ['职务', 'job'],
    ['联系方式', 'phone'],
    ['提交时间', 'createDate', day],
  ]),
  response: linesOf<CrmWarrantyBill>([
    ['售后工程师', 'asEmpName'],
    ['联系电话', 'asEmpTel'],
    ['响应人', 'auditEmpName'],
    ['响应时间', 'responseDate', day],
  ]),
  use: linesOf(use),
  site: linesOf<CrmWarrantyBill>([['区域名称', 'asAreaName'], ['客户名称', 'coalmineName'], ...site]),
}

const validity: Record<string, string> = {
  '01': '待审',
  ...Object.fromEntries(['02', '03', '04', '05', '06', '07', '08'].map(code => [code, '有效'])),
  '09': '无效',
}

/** To those who audit the request. */
export const auditSections = {
  request: linesOf<CrmWarrantyBill>([
    ['报修单号', 'warrantyBillCode'],
    ['区域名称', 'asAreaName'],
    ['终端用户', 'coalmineName'],
    ['产品型号', 'bracketType'],
    ['问题描述', 'problemDesc'],
    ['创建时间', 'createDate', day],
    state,
    ['创建人', 'createEmpName'],
    ['职位', 'job'],
    ['电话', 'phone'],
  ]),
  audit: linesOf<CrmWarrantyBill>([
    ['报修是否有效', 'state', code => validity[code] ?? '未知'],
    ['响应部门', 'responseCompanyName'],
    ['售后工程师', 'asEmpName'],
    ['工程师电话', 'asEmpTel'],
    ['审核意见', 'auditOpinion'],
  ]),
}

/** To those who approve a feedback on it; they call two things otherwise. */
const approvalNames: Record<string, string> = {
  workingUseAmount: '工作使用数量',
  emulsionRefractiveIndex: '折光仪系数',
}
export const approvalLines = [
  ...linesOf<CrmWarrantyBill>([
    ['报修单号', 'warrantyBillCode'],
    ['区域名称', 'asAreaName'],
    ['客户名称', 'customerName'],
  ]),
  { label: '反馈人', value: ({ asEmpName, asEmpTel }: CrmWarrantyBill) => [asEmpName, asEmpTel].join('-') },
  ...linesOf<CrmWarrantyBill>([
    ['终端用户', 'coalmineName'],
    ['支架型号', 'bracketType'],
    ['问题描述', 'problemDesc'],
    ['创建时间', 'createDate', day],
    ['响应时间', 'responseDate', day],
    state,
    ...use,
    ...site.map(([label, field, word]): Line<CrmWarrantyBill> => [approvalNames[field] ?? label, field, word]),
  ]),
]

/** To the departments that handle a feedback. */
export const handlingLines = linesOf<CrmWarrantyBill>([
  ['单号', 'warrantyBillCode'],
  ['用户', 'customerName'],
  ['终端客户', 'coalmineName'],
  ['区域', 'areaName'],
  ['反馈人', 'warrantyCreateEmpid'],
  ['填报时间', 'warrantyCreateDate', day],
  ['产品型号', 'bracketType'],
  ['设备数量', 'deviceLength', unit('架')],
  ['施工号', 'orderId'],
  ['发运日期', 'levelFaDate'],
  ['到矿日期', 'putintoDate'],
  ['下井时间', 'descentTime'],
  ['试采时间', 'testExploitTime'],
  ['质保到期时间', 'expireDate'],
  ['运行阶段', 'runPhase', code => meaning('run_phase')(code) || code],
  ['使用工作面', 'workfieldName'],
  ['使用数量', 'workingUseAmount', unit('架')],
  ['长度', 'miningLong', unit('米')],
  ['走向', 'miningGoto', unit('米')],
  ['推进长度', 'tjWidth', unit('米')],
  ['过煤量', 'acoal', unit('万吨')],
  ['乳化液厂家', 'emulsionVender'],
  ['乳化液型号', 'emulsionType'],
  ['检测浓度', 'emulsionConcentration', unit('%')],
  ['备注', 'comm'],
])
