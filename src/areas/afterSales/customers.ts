// The sites of the mines, as the after-sales service keeps them. All values are texts.
import type { FormRow } from '@/components/formRows/formRows.vue'

/** What is known about a site's working face, its coal and its emulsion: nothing yet. */
export const noSiteData = () => ({
  num: '',
  workingFace: '',
  workingFaceUseAmount: '',
  width: '',
  tjWidth: '',
  goTo: '',
  aCoal: '',
  emulsionVender: '',
  emulsionType: '',
  emulsionConcentration: '',
  emulsionRefractiveIndex: '',
  descentTime: '',
  testExploitTime: '',
})
export type SiteData = ReturnType<typeof noSiteData>

export interface AfterSalesCustomer extends SiteData {
  /** None before it is stored. */
  cid?: string
  areaName: string
  areaCode: string
  customerName: string
  /** The customer's number in the ERP; with the department's code it names the ERP's record. */
  customerNo: string
  cdeptCode: string
  updateTime?: string
}

/** A customer as the ERP has it. */
export interface ErpCustomer {
  areaName: string
  areaCode: string
  customerName: string
  customerCode: string
  cdeptCode: string
}

const hint = '请输入'
export const siteRows: FormRow<SiteData>[] = [
  { label: '合同数量：', key: 'num', hint, unit: '架' },
  { label: '工作面：', key: 'workingFace', hint },
  { label: '工作面使用数量：', key: 'workingFaceUseAmount', hint, unit: '架' },
  { label: '长度：', key: 'width', hint, unit: '米' },
  { label: '推进长度：', key: 'tjWidth', hint, unit: '米' },
  { label: '走向：', key: 'goTo', hint, unit: '米' },
  { label: '过煤量：', key: 'aCoal', hint, unit: '万吨' },
  { label: '乳化液厂家：', key: 'emulsionVender', hint },
  { label: '乳化液型号：', key: 'emulsionType', hint },
  { label: '乳化液检测浓度：', key: 'emulsionConcentration', hint, unit: '%' },
  { label: '乳化液折光仪系数：', key: 'emulsionRefractiveIndex', hint },
  { label: '下井时间：', key: 'descentTime', as: 'day' },
  { label: '开采时间：', key: 'testExploitTime', as: 'day' },
]

/** The same rows to be read only. */
export const readOnly = <Row extends FormRow>(rows: readonly Row[]) =>
  rows.map(row => ({ ...row, fixed: true, hint: '' }))
