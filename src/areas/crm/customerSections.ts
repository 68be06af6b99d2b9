// What the CRM knows of a customer, as its page shows it and as its form asks for it.
import { crmUtil } from './util'

interface CustomerField {
  key: string
  label: string
  /** How the page words the value. */
  word?: (value: any) => unknown
  /** The label in the form, where it isn't the same with a colon. */
  inForm?: string
}

const meaning = (dictionary: string) => (code: string) => code && crmUtil.dict2Name(dictionary, code)
/** An empty flag is off; one that the server didn't send at all is unknown. */
const flag = (off: string, on: string, unknown: string) => (value: unknown) =>
  ({ '': off, 0: off, 1: on })[String(value)] ?? unknown

export const customerSections: { title: string; fields: CustomerField[] }[] = [
  {
    title: '基本信息',
    fields: [
      { key: 'customerName', label: '客户名称' },
      { key: 'customerShortname', label: '客户简称' },
      { key: 'saleAreaid', label: '所属销售区域', word: id => id && crmUtil.querySaleAreaNameById(id) },
      { key: 'enterpriseType', label: '企业性质', word: meaning('enterprise_type') },
      { key: 'superCustomerId', label: '上级单位' },
      { key: 'officeAddress', label: '办公地址' },
      { key: 'countryRegion', label: '国别区域', word: flag('国内', '国外', '未知') },
      { key: 'province', label: '省直辖市', inForm: '省/直辖市' },
      { key: 'city', label: '市区', inForm: '市/区：' },
    ],
  },
  {
    title: '其它信息',
    fields: [
      { key: 'customerCode', label: 'ERP客户编码' },
      { key: 'checkFlag', label: '校验标志', word: flag('校验不通过', '校验通过', '未校验') },
      { key: 'checkNote', label: '校验说明' },
      { key: 'creditNo', label: '统一社会信用代码' },
      { key: 'ownershipStructure', label: '股权结构' },
      { key: 'enterprisesSizeNumber', label: '企业规模和人数' },
      { key: 'customerLevel', label: '客户等级', word: meaning('customer_level') },
      { key: 'customerStatus', label: '客户状态', word: meaning('customer_status') },
      { key: 'infoSources', label: '信息来源', word: meaning('info_sources') },
      { key: 'lockStatus', label: '锁定状态', word: flag('未锁定', '锁定', '未知') },
      { key: 'lastVisitDate', label: '最近拜访日期' },
      { key: 'lastComeVisitDate', label: '最近来访日期' },
    ],
  },
  {
    title: '详细信息',
    fields: [
      { key: 'registeredAddress', label: '注册地址' },
      { key: 'establishmentDate', label: '成立时间' },
      { key: 'registeredCapital', label: '注册资金' },
      { key: 'detailedAddress', label: '详细地址' },
      { key: 'enterpriseBackground', label: '企业背景' },
      { key: 'businessScope', label: '经营范围' },
    ],
  },
  {
    title: '开票信息',
    fields: [
      { key: 'depositBank', label: '开户银行' },
      { key: 'bankAccount', label: '银行账号' },
      { key: 'taxpayerNo', label: '纳税人识别号' },
      { key: 'telephone', label: '电话', inForm: '电话' },
      { key: 'address', label: '开票地址' },
    ],
  },
]
