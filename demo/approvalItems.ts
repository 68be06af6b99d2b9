// What waits for approval in the demo companies: a line per process with its subject, amount and days left.

export interface Subject {
  /**
   * The key by which the approvals find the title, the extra fields and the layout of the lines.
   * It is not unique: JK and SBDB occur several times, and each occurrence becomes an item of its
   * own.
   */
  code: string
  /**
   * The part before the full-width colon serves as the title when the process has none of its own,
   * so a new text should begin with a short name and that colon.
   */
  text: string
  amount?: string
  /** Days from today. */
  left?: number
}

/**
 * Where days follow without an amount, undefined must hold the third place, as in the row for
 * PLAN_LIST. Amounts are plain decimal text without separators, since they are shown as written
 * with 元 after them. The order counts too: the position decides who applies for the item, and the
 * two SBDB rows stand together so that their running numbers are one odd and one even.
 */
const rows: [code: string, text: string, amount?: string, left?: number][] = [
  ['JK', '借款：赴云岭一矿安装调试备用金', '12600.00', 19],
  ['JK', '借款：产品展会搭建及物料运输备用金', '38000.00', 14],
  ['JK', '借款：零星工具采购', '860.00', 30],
  ['JK', '借款：班组安全活动备用金', '1500.00', 35],
  ['BX', '报销：太原至神木出差，交通、住宿及市内交通费合计三人四天，含高速过路费', '3260.50'],
  ['TRIP_TRANS', '出差：赴北川煤矿处理液压支架漏液，往返四天', '2400.00', 7],
  ['CHECK_TRANS', '资金支付：十二月钢材款第二批', '1286400.00', 9],
  ['ZJ_JELIMIT', '费用追加：年度设备检定', '45000.00'],
  ['ACCOUNT_BUDGET', '资金计划：机加工厂一月', '320000.00'],
  ['BAPU_LEAVE', '请假：陈车工，年休假三天', undefined, 5],
  ['BC', '班次：铣工工区改为四班三运转'],
  ['JB', '加班：装配工区赶制出口支架', '950.00', 8],
  ['JBF', '加班费：装配工区十二月', '18240.00'],
  ['WAGE_GZ1', '工资：机加工厂十二月，共 46 人', '386420.30'],
  ['PUR_ORDER', '采购单：DN25 高压胶管总成 400 根', '512000.00', 24],
  ['BB', '采购合同：27SiMn 无缝钢管 60 吨', '414000.00', 40],
  ['GET_DETAIL', '超价采购：进口密封件', '76300.00'],
  ['SUPPLY_BG', '供应商变更：华北密封件厂开户行'],
  ['ITEM_CODE', '物料号申请：快换接头 DN32 共 6 项'],
  ['PLAN_LIST', '计划单：ZY12000 掩护式支架 30 架', undefined, 59],
  ['BUY_FOLD', '折点付款：三季度轴承款提前支付', '230000.00', 11],
  ['BUY_PAYBILL', '开口合同付款计划：一月', '640000.00', 27],
  ['BUY_RULE', '付款规则：标准件供应商票到 60 天'],
  ['ZQZY', '债权转移：北川能源应收款保理', '2150000.00'],
  ['BAPU_HMD', '灰名单票据：银行承兑汇票 3 张', '300000.00'],
  ['XSHT', '销售合同：ZY9000 支架 12 架', '5280000.00', 104],
  ['HTSX', '合同生效：禾丰矿业配件年度供货', '1960000.00'],
  ['HTBGSX', '合同变更生效：交货地点'],
  ['CONTRACT_BG', '合同录入变更：数量由 12 架改为 14 架', '6160000.00'],
  ['CONTRACT_SIGN', '合同签订：刮板输送机大修', '830000.00', 17],
  ['HT', '合同评审：支架租赁，租期 18 个月', '3600000.00', 15],
  ['CONTRACT_BG_OTHER', '合同变更：付款方式改为电汇'],
  ['CON_ALTER', '合同关键信息变更：客户名称'],
  ['BAPU_SALE', '销售收入报告单：废旧钢屑 18 吨', '37800.00'],
  ['PRICE_SHEET', '报价单：立柱大修 24 根', '268000.00'],
  ['TCFQ', '投产发起：出口支架首批 6 架', undefined, 29],
  ['TBSH', '招标：数控卧式车床 2 台', '1700000.00'],
  ['ZJCS', '支架测算：ZY12000/28/64D', '438600.00'],
  ['FXPG_YC', '风险评价：新客户首单预付款 30%'],
  ['BAPU_BAOHAN', '保函：投标保函', '200000.00', 10],
  ['DESIGN_AUDIT', '指定申请：进口电液控制器'],
  ['INVOICE_HEAD_JJ', '基建发票：二号厂房屋面防水', '96500.00'],
  ['SBDB', '设备调拨：C6140 车床由机加工厂调出'],
  ['SBDB', '设备调拨：叉车调往仓储部'],
  ['WSC_ITEMREP', '代料：40Cr 代 45 号钢，活塞杆 80 件'],
  ['DEPT_RATION_ADD', '非定额指标追加：切削液', '9800.00'],
  ['ADD_CL', '补料：缸筒锯切报废补 2 件', '3120.00'],
  ['W4', '委外合同变更：镀铬单价调整', '58000.00'],
  ['WWHTQP', '委外合同：导向套半精加工 300 件', '87000.00', 21],
  ['WSC_INOUT1', '委外发票超价：热处理', '14200.00'],
  ['WLHSJ', '外揽活：齿轮箱体镗孔'],
  ['CEM_QUA', '异常质量（传递单）：立柱缸筒内壁划伤'],
  ['CEM_QUA1', '异常质量（反馈单）：电镀层起泡 11 件'],
  ['CPZLZL', '产品质量验收：质量部'],
  ['CPZLSC', '产品质量验收：ZY9000 是否外验'],
  ['ZLYSZL', '产品质量验收：外验接收'],
  ['ZLYSZG', '产品质量验收：护帮板间隙是否整改'],
  ['FYHT', '发运合同：太原至榆林，支架 6 架', '42600.00', 13],
  ['FYDSH', '发运单：配件 3 车', '9300.00'],
  ['AUDIT_TRANS', '运输审结：十二月第四周', '66120.00'],
  ['PACK_BILL', '发运申请：禾丰矿业配件', '183000.00', 8],
  ['TRANSPORT_AUDIT', '运输评审：公路与铁路比价', '128000.00'],
  ['GXGSHTPS', '供销合同评审：标准件', '75000.00'],
  ['MAT_OUT', '入场申请单：自带焊机 2 台'],
  ['FZSQ', '返棠申请：返修支架底座'],
  ['L_DOOR_WL', '物流车辆入场：晋A·D2207'],
]

/**
 * Gives the columns names. A missing amount or deadline stays undefined, which later means that
 * the item shows no such field; 0 days would be a deadline today.
 */
export const subjects: Subject[] = rows.map(([code, text, amount, left]) => ({ code, text, amount, left }))

/** Of these an ordinary employee has some to decide. */
export const everyday =
  'JK BX TRIP_TRANS BAPU_LEAVE JB PUR_ORDER HT XSHT SUPPLY_BG GET_DETAIL SBDB WSC_ITEMREP CEM_QUA CEM_QUA1 CPZLSC PLAN_LIST'.split(
    ' ',
  )
