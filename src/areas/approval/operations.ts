import type { ChildKey, FixedRows, ProcessOperation } from './records'

const standard: ChildKey[] = ['billNo', 'processCode']
const byLine: ChildKey[] = ['levelNo', 'lineNo', 'processCode']

/** What a process offers beyond a plain approval, by process code. */
export const operations: Record<string, ProcessOperation> = {
  GET_DETAIL: { text: '查看超价详情', opens: ['levelNo', 'lineNo', 'deptNo', 'billNo', 'processCode'] },
  W4: { text: '查看变更详情', opens: ['deptNo', 'billNo', 'processCode'] },
  SUPPLY_BG: { text: '查看变更详情', opens: byLine, reject: '不同意' },
  CONTRACT_BG: { text: '查看变更详情', opens: byLine, reject: '不同意' },
  ZJCS: { text: '查看测算明细', opens: ['billNo', 'levelNo', 'lineNo', 'processCode'] },
  FXPG_YC: { text: '查看打分明细', opens: byLine },
  ZQZY: { text: '查看债权转移详情', opens: byLine },
  FYDSH: { text: '查看发运单详情', opens: standard },
  MAT_OUT: { text: '查看入厂单详情', opens: standard },
  AUDIT_TRANS: { text: '查看审结单详情', opens: standard },
  WLHSJ: { text: '查看外揽活明细', opens: standard },
  BB: { text: '查看采购合同明细', opens: standard },
  XSHT: { text: '查看合同明细', opens: standard },
  FYHT: { text: '查看合同明细', opens: standard },
  HTSX: { text: '查看合同明细', opens: standard },
  WAGE_GZ1: { text: '查看工资明细', opens: standard },
  PACK_BILL: { text: '查看发运明细', opens: standard, return: '退回' },
  WSC_INOUT1: { text: '查看工单明细', opens: standard },
  HTBGSX: { text: '查看变更内容', opens: standard },
  INVOICE_HEAD_JJ: { text: '查看发票明细', opens: standard },
  JB: { text: '加班审批明细', opens: standard, reject: '不同意' },
  JBF: { text: '加班费审批明细', opens: standard, reject: '不同意' },
  TCFQ: { text: '投产确认信息明细', opens: standard, reject: '不同意' },
  PLAN_LIST: { text: '物料信息明细', opens: standard, return: '退回', reject: '不同意' },
  BAPU_SALE: { text: '查看明细', opens: standard },
  TRANSPORT_AUDIT: { text: '查看明细', opens: standard },
  GXGSHTPS: { text: '查看明细', opens: standard },
  BUY_FOLD: { text: '查看明细', opens: standard },
  WWHTQP: { text: '查看明细', opens: standard },
  BUY_PAYBILL: { text: '查看明细', opens: standard, reject: '不同意' },
  CONTRACT_BG_OTHER: { text: '查看明细', opens: standard },
  CON_ALTER: { text: '查看明细', opens: standard },
  BUY_RULE: { text: '查看明细', opens: standard },
  TBSH: { text: '查看测算明细', soon: true },
  L_DOOR_WL: { text: '查看备注图片', soon: true },
  FZSQ: { text: 'vu申请', soon: true },
  SBDB: { text: '选择调入阿米巴', choice: 'unit', when: ({ levelNo }) => Number(levelNo) === 30 },
  CEM_QUA1: { text: '选择执行部门', choice: 'departments', when: (_, pending) => pending },
  CEM_QUA: { text: '选择执行部门', choice: 'departments', when: (_, pending) => pending, reject: '不同意' },
  BAPU_LEAVE: { reject: '不同意' },
  BC: { reject: '不同意' },
  HT: { return: '退回', reject: '不同意' },
  CONTRACT_SIGN: { return: '退回', reject: '不同意' },
  ADD_CL: { reject: '不同意' },
  WSC_ITEMREP: { reject: '不同意' },
  BAPU_HMD: { reject: '不同意' },
  ACCOUNT_BUDGET: { reject: '不同意' },
  DESIGN_AUDIT: { return: '退回', reject: '不同意' },
  CHECK_TRANS: { reject: '不同意' },
  ZJ_JELIMIT: { reject: '不同意' },
  DEPT_RATION_ADD: { reject: '不同意' },
  PRICE_SHEET: { reject: '不同意' },
  BAPU_BAOHAN: { reject: '不同意' },
  CPZLZL: { reject: '不同意' },
  CPZLSC: { pass: '外检', reject: '不外检' },
  ZLYSZG: { pass: '整改', reject: '不整改' },
  ITEM_CODE: { return: '退回' },
}

const opened = 'GET_DETAIL W4 SUPPLY_BG CONTRACT_BG FYDSH MAT_OUT AUDIT_TRANS WLHSJ BB XSHT FYHT'.split(' ')

/** Those of which a person who only started the item can open the lines. */
export const startedOperations: Record<string, ProcessOperation> = Object.fromEntries(
  opened.map(code => [code, { text: operations[code].text, opens: operations[code].opens }]),
)

/** Rows that belong to a process whatever else it offers. */
export const fixedRows: Record<string, FixedRows> = {
  CEM_QUA1: {
    link: {
      text: '查看异常质量明细',
      route: '/pages/business/approve/custom/exception-quality-detail',
      query: (_, { TRANS_NO }) => ({ transNo: TRANS_NO }),
      started: true,
    },
  },
  PLAN_LIST: {
    link: {
      text: '查看投产明细',
      route: '/pages/business/approve/custom/tclist',
      query: ({ billNo, processCode }, { ORDER_ID_P }) => ({ billNo, processCode, orderIdP: ORDER_ID_P }),
    },
  },
  WSC_ITEMREP: { heatTreatment: true },
  CPZLSC: { dates: [['date_out_check', '客户到厂日期']] },
  ZLYSZL: {
    dates: [
      ['date_user_accept', '开始验收日期'],
      ['date_check_all', '完成验收日期'],
    ],
  },
  ZLYSZG: { dates: [['date_modify_out_comp', '计划完成日期']] },
  PUR_ORDER: { dearer: ['PRICE_PUR', 'LASTPURPRICE'] },
}
