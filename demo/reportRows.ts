// Rows for the generic reports: each report names its columns, and the column's title says what stands in it.
import { dayAfter } from './days'
import { customers as trade } from './trade'

const customers = ['云岭煤业集团', '北川能源有限公司', '禾丰矿业', '长河煤电股份有限公司', '东源煤矿', '石门矿务局']
const mines = trade.flatMap(customer => customer.mines)
const people = ['魏销售', '陶仓管', '陈车工', '曹装配', '周审批', '何维修', '华采购']
const items = ['液压支架立柱', '推移千斤顶', '平衡千斤顶', '刮板输送机中部槽', '护帮板', '顶梁', '掩护梁', '活柱']
const grades = ['ZY12000/28/64D', 'ZF15000/25/42', 'ZYT8000/20/40', 'ZZ6400/17/35']
const departments = ['机加工厂', '液压分厂', '信息部', '安全环保部', '销售部', '设备部']

const at = <T>(list: readonly T[], index: number) => list[index % list.length]
const from = (start: string) => start || '2026-01-01'
/** From a day until now: nothing has happened on those to come. */
const daysSince = (start: string) =>
  Math.max(1, Math.ceil((Date.now() - Date.parse(`${from(start)}T00:00`)) / 86_400_000))
const day = (start: string, index: number) => dayAfter(from(start), index % daysSince(start))
/** Spread figures that are the same at every start. */
const figure = (index: number, most: number) => (index * 6_700_417 + 104_729) % most

const kinds: [title: RegExp, value: (index: number, start: string) => unknown][] = [
  [/^主键$/, index => `R${1001 + index}`],
  [/时间$/, (index, start) => `${day(start, Math.floor(index / 2))} ${index % 2 ? '17:32' : '07:58'}`],
  [/日期|期限/, (index, start) => day(start, Math.floor(index / 3))],
  [/率/, index => `${(70 + figure(index, 300) / 10).toFixed(1)}%`],
  // Each column is one row ahead of the one before it: breakfast has the second.
  [/餐补/, index => at(['8.00', '3.00', '8.00'], index)],
  [/金额|价|收入|利润|回款|成本/, index => (figure(index, 9_000_000) / 100 + 120).toFixed(2)],
  [/重量|吨/, index => (figure(index, 90_000) / 1000).toFixed(3)],
  [/数|次|分$/, index => figure(index, 240) + 1],
  [/合同号/, index => `XS2026-${String(101 + index)}`],
  [/单号|编号|图号/, index => `GD${260_100 + index}`],
  [/客户|需方|单位/, index => at(customers, index)],
  [/煤矿/, index => at(mines, index)],
  [/部门|分厂|工区/, index => at(departments, index)],
  [/架型|型号/, index => at(grades, index)],
  [/人|员|姓名/, index => at(people, index)],
  [/状态/, index => at(['进行中', '已完成', '<b>待确认</b>'], index)],
  [/物料|产品|名称|项目|课程/, index => at(items, index)],
  [/餐/, index => at(['早餐', '午餐', '晚餐'], index)],
]

const columns: Record<string, string> = {
  CBCX: '日期 餐别 餐补金额',
  KQCX: '日期 打卡时间 打卡地点编号',
  HTCX: '主键 客户 合同号 合同金额 回款金额 签订日期',
  LRDB: '项目 本年收入 上年收入 本年利润 上年利润',
  ZNBJCX: '主键 煤矿 架型 报价金额 报价日期',
  HTPSCX: '主键 合同号 客户 评审状态 评审人 评审日期',
  XSMXCX: '主键 客户 合同号 产品名称 架型 数量 重量(吨) 单价 金额 已回款 销售员 发货日期 状态',
  XSZB: '部门 指标金额 完成金额 完成率',
  XSZBAC: '部门 指标金额 完成金额 完成率',
  JYWZ: '项目 本月收入 累计收入 完成率',
  GDCX: '主键 工单编号 物料名称 计划数 完成数 分厂 交货日期',
  GSGS: '部门 改善数 参与人数 参与率',
  WDPM: '名次 姓名 奖章数',
  DLRZ: '姓名 登录时间 登录型号',
  SPRZ: '审批人 单号 审批时间 状态',
  YWSY: '项目 使用次数 使用人数',
  JSXXGX: '主键 课程名称 讲师人员 开课日期',
  TZDFTJ: '课程名称 听众人数 平均分',
  FPGZ: '主键 供货单位 发票编号 发票金额 开票日期',
  RQCX: '主键 客户 合同号 到矿日期 调试日期',
  ZLBYHTZ: '责任部门 隐患数 已整改数 整改率',
}
/** What is a part of another column, and the rate between them. Two rows of three are complete. */
const parts: [part: string, whole: string, rate?: string][] = [
  ['回款金额', '合同金额'],
  ['已回款', '金额'],
  ['完成数', '计划数'],
  ['已整改数', '隐患数', '整改率'],
  ['完成金额', '指标金额', '完成率'],
]
const usual = '主键 单号 物料名称 数量 分厂 日期 状态'
const lengths: Record<string, number> = { XSMXCX: 2000, KQCX: 16, CBCX: 30, XSZB: 6, XSZBAC: 6, ZLBYHTZ: 6, LRDB: 8 }

/** Meals and stamps of a day. */
const perDay: Record<string, number> = { KQCX: 2, CBCX: 3 }

export function reportRows(code: string, start: string): Record<string, unknown>[] {
  const fields = (Object.hasOwn(columns, code) ? columns[code] : usual).split(' ').map((title, column) => ({
    title,
    value: kinds.find(([pattern]) => pattern.test(title))?.[1] ?? (() => ''),
    // Keys, dates and numbers follow the row; other columns are mixed.
    shift: /日期|时间|主键|号/.test(title) ? 0 : column,
  }))
  const length = Math.min(lengths[code] ?? 24, (perDay[code] ?? Infinity) * daysSince(start))
  return Array.from({ length }, (_, index) => {
    const row = Object.fromEntries(fields.map(({ title, value, shift }) => [title, value(index + shift, start)]))
    if (code === 'KQCX') row['日期'] = day(start, Math.floor(index / 2))
    for (const [part, whole, rate] of parts) {
      if (!(part in row)) continue
      const all = Number(row[whole])
      const done = index % 3 ? all : all * 0.6
      row[part] = whole.endsWith('数') ? Math.round(done) : done.toFixed(2)
      if (rate) row[rate] = `${((Number(row[part]) / all) * 100).toFixed(1)}%`
    }
    return row
  })
}
