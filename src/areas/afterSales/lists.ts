// The lists of the after-sales service by the codes under which the menu opens them.
import { getApp } from '@/App'
import { navTo, prevPage, route } from '@/common/nav'
import type { CardButton } from '@/components/cardButtons/cardButtons.vue'
import type { FilterItem, FilterResult } from '@/components/filtrate/filtrate.vue'
import type { InfoRow } from '@/components/infoRows/infoRows.vue'
import { request, type ErpReply } from '@/http/request'
import type { AfterSalesCustomer } from './customers'
import type { AbnormalFeedbackRow } from './feedback'
import { feedbackRows, openFeedback } from './feedbackRows'
import { joined, stateChoices, stateText, stateTone, type WarrantyBill } from './orders'
import type { AbnormalProcessingSheet } from './processingSheet.vue'

export interface AfterSalesListConfig<Row extends object = any> {
  pageTitle: string
  /** Asks for a page. The answers of the filter are empty until it is used. */
  load(page: { limit: number; pageNumber: number }, filter: FilterResult): Promise<ErpReply<Row>>
  filterList: FilterItem[]
  rows: InfoRow<Row>[]
  operations?: CardButton<Row>[]
  open?(record: Row): void
  /** Hands the record to the screen below, which then comes back; false when that one takes none. */
  pick?(record: Row): Promise<boolean>
  add?(): void
  /** Sent right from the card, after a question. */
  change?: {
    name: string
    when(record: Row): boolean
    question: string
    send(record: Row): Promise<ErpReply>
  }
}

const folder = '/pages/business/service/shouHou'

const toCustomer = (type: 'look' | 'edit' | 'add', id?: string) =>
  navTo(route(`${folder}/customer/customer-detail`, { type, id }))

export const khlb: AfterSalesListConfig<AfterSalesCustomer> = {
  pageTitle: '客户列表',
  load: (page, { name = '' }) => request('SHGL_customer_getList', { ...page, name }),
  filterList: [{ type: 'input', title: '客户姓名', key: 'name' }],
  rows: [
    { label: '区域名称：', value: 'areaName' },
    { label: '客户名称：', value: 'customerName' },
    { label: '数量：', value: 'num' },
    { label: '维护日期：', value: 'updateTime' },
  ],
  operations: [{ name: '编辑', open: ({ cid }) => toCustomer('edit', cid) }],
  open: ({ cid }) => toCustomer('look', cid),
  add: () => toCustomer('add'),
}

// Repair orders

const searchOf = (plac: string): FilterItem => ({ type: 'input', title: '搜索', plac, key: 'fuzzyQuery' })
const orderFilter: FilterItem[] = [
  searchOf('客户姓名/支架型号'),
  { type: 'select', title: '筛选条件', key: 'state', data: stateChoices },
]

const orderRows = (
  list: Parameters<typeof stateText>[0],
  { department }: { department?: boolean } = {},
): InfoRow<WarrantyBill>[] => [
  { label: '区域名称：', value: 'areaName' },
  { label: '客户名称：', value: 'CUSTOMERNAME' },
  ...(department ? [{ label: '响应部门：', value: 'responseCompanyName' } as const] : []),
  { label: '支架型号：', value: 'bracketType' },
  {
    label: '处理状态：',
    value: ({ state }) => stateText(list, state),
    as: 'tag',
    tone: ({ state }) => stateTone(state),
  },
  { label: '报修人：', value: ({ ADDUSERNAME, ADDUSERTEL }) => joined(' ', ADDUSERNAME, ADDUSERTEL) },
  { label: '报修时间：', value: 'addTime' },
]

const xylb: AfterSalesListConfig<WarrantyBill> = {
  pageTitle: '响应列表',
  load: (page, { fuzzyQuery = '', state = '' }) =>
    request('SHGL_cylb_getList', {
      ...page,
      afterSalePersonId: getApp().getGlobalData().userId,
      fuzzyQuery,
      state,
    }),
  filterList: orderFilter,
  rows: orderRows('response'),
  open: ({ warrantyBillId: wId }) => navTo(route(`${folder}/response-detail`, { wId, isYY: 1 })),
}

const cylbAll: AfterSalesListConfig<WarrantyBill> = {
  pageTitle: '反馈单(全部)',
  load: (page, { fuzzyQuery = '', state = '' }) => request('SHGL_cylb_getList', { ...page, fuzzyQuery, state }),
  filterList: orderFilter,
  rows: orderRows('all'),
  open: ({ warrantyBillId: infoId, transNo = '' }) =>
    navTo(route(`${folder}/feedback/feedback-detail`, { code: 'cylbAll', infoId, transNo })),
}

const SHGLXCJJ: AfterSalesListConfig<WarrantyBill> = {
  pageTitle: '现场解决列表',
  load: (page, { fuzzyQuery = '' }) =>
    request('SHGLXCJJ_getData', { ...page, fuzzyQuery, state: 5, isSceneOfSolve: 1 }),
  filterList: [searchOf('请输入支架型号')],
  rows: orderRows('response', { department: true }),
  open: ({ warrantyBillId: wId }) => navTo(route(`${folder}/xcjj-detail`, { wId })),
}

// Quality feedbacks

const toEdit = ({ EID: eid, transNo }: AbnormalFeedbackRow, audStatus?: 'M') =>
  openFeedback({ type: 'edit', eid, transNo, audStatus })

const ycfk: AfterSalesListConfig<AbnormalFeedbackRow> = {
  pageTitle: '异常列表',
  load: (page, { fuzzyQuery = '' }) => request('SHGL_getExceptionInfoList', { ...page, fuzzyQuery }),
  filterList: [searchOf('客户姓名|支架型号|负责人')],
  rows: [
    { label: '区域名称：', value: 'areaName' },
    { label: '客户名称：', value: 'CUSTOMER_NAME' },
    { label: '支架型号：', value: 'BRACKET_TYPE' },
    { label: '负责人：', value: 'NAME' },
    { label: '传递单号：', value: 'transNo' },
  ],
  operations: [
    { name: '修改', when: ({ AUD_STATUS }) => AUD_STATUS === 'U', open: record => toEdit(record) },
    {
      name: '返厂',
      when: ({ AUD_STATUS, STATE }) => AUD_STATUS === 'Y' && Number(STATE) === 1,
      open: ({ WARRANTY_BILL_ID: wId, EID: eId }) => navTo(route(`${folder}/abnormal/add-backFactory`, { wId, eId })),
    },
  ],
  change: {
    name: '提交审核',
    when: ({ AUD_STATUS }) => AUD_STATUS === 'U',
    question: '提交之后无法再进行修改，您确定提交审核？',
    send: ({ EID: eid, WARRANTY_BILL_ID: wId }) => request('SHGL_ycfk_saveVerify', { eid, wId, audStatus: 'M' }),
  },
  open: ({ EID: eid }) => openFeedback({ type: 'look', eid }),
  add: () => openFeedback({ type: 'add' }),
}

const transNoFilter: FilterItem = { type: 'input', title: '传递单号', plac: '请输入传递单号', key: 'transNo' }

const QUJL: AfterSalesListConfig<AbnormalFeedbackRow> = {
  pageTitle: '异常反馈审核列表',
  load: (page, { fuzzyQuery = '', transNo = '' }) =>
    request('SHGL_getExceptionInfoList', {
      ...page,
      fuzzyQuery,
      transNo,
      audStatus: 'M',
      userCode: getApp().getGlobalData().userId,
    }),
  filterList: [searchOf('客户姓名/支架型号'), transNoFilter],
  rows: feedbackRows,
  operations: [{ name: '修改', when: ({ AUD_STATUS }) => AUD_STATUS === 'M', open: record => toEdit(record, 'M') }],
  open: ({ EID: eid, afterSalePersionId }) => openFeedback({ type: 'approval', eid, afterSalePersionId, isManage: 1 }),
}

// Processing sheets, and the old feedbacks that they may belong to

const JDWH: AfterSalesListConfig<AbnormalProcessingSheet> = {
  pageTitle: '反馈单列表',
  load: (page, filter) => request('SHGL_JDWH_getData', { ...page, empNo: getApp().getGlobalData().userId, ...filter }),
  filterList: [
    transNoFilter,
    { type: 'input', title: '处理人姓名', plac: '请输入处理人姓名', key: 'empName' },
    { type: 'input', title: '执行部门', plac: '请输入执行部门', key: 'deptName' },
    { type: 'date', title: '生成时间', resultKey: 'dateGen' },
  ],
  rows: [
    { label: '单据号：', value: 'billNo' },
    { label: '传递单号：', value: 'transNo' },
    { label: '信息处理人姓名：', value: 'empName' },
    { label: '执行部门：', value: 'deptName' },
    { label: '生成日期：', value: 'dateGen' },
  ],
  operations: [
    { name: '修改', open: ({ billNo }) => navTo(route(`${folder}/old-feedback/update-feedback`, { billNo })) },
    { name: '详情', open: ({ transNo }) => navTo(route(`${folder}/old-feedback/detail`, { transNo })) },
  ],
}

const old: AfterSalesListConfig<AbnormalFeedbackRow> = {
  pageTitle: '旧单列表',
  load: (page, { transNo = '', customerNameStr = '', startTime = '' }) =>
    request('SHGL_JDWH_oldList_getData', { ...page, transNo, customerNameStr, startTime }),
  filterList: [
    transNoFilter,
    { type: 'input', title: '客户名称', plac: '请输入客户名称', key: 'customerNameStr' },
    { type: 'date', title: '生成时间', resultKey: 'startTime' },
  ],
  rows: [
    { label: '区域名称：', value: 'areaName' },
    { label: '客户名称：', value: 'CUSTOMER_NAME' },
    { label: '支架型号：', value: 'BRACKET_TYPE' },
    { label: '传递单号：', value: 'transNo' },
    { label: '生成日期：', value: 'createTime' },
  ],
  async pick({ EID, CUSTOMER_NAME: customerName, transNo }) {
    const below = prevPage()
    if (!below?.autorefresh) return false
    await below.autorefresh({ EID, customerName, transNo })
    return true
  },
}

export const afterSalesLists: Record<string, AfterSalesListConfig | undefined> = {
  khlb,
  xylb,
  cylbAll,
  SHGLXCJJ,
  ycfk,
  QUJL,
  JDWH,
  old,
}
