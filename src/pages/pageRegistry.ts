// Every screen of the app with its window options, in the order of the app's page list. The page host draws title bars
// and the tab bar from it; it is loaded apart from the first screen.

export interface TitleBarButton {
  /**
   * Either words, as in filter, or a single character meant for the font at fontSrc, as in scan.
   */
  text: string
  color: string
  /**
   * filter gives a pressed colour and scan leaves the key out, so a reader has to cope with
   * undefined.
   */
  colorPressed?: string
  /**
   * The one value the type admits. A button on the other side needs the type widened first, and
   * whatever draws the bar has to know the new value.
   */
  float: 'right'
  /**
   * A CSS length with its unit, not a bare number, like titleSize of the bar itself.
   */
  fontSize: string
  /**
   * Needed when text is a character of an icon font; a button with plain words leaves it out.
   */
  fontSrc?: string
}

/**
 * Built by entry for rows whose top names a look in bars: colours and size come from the look, the
 * text from the row. Such a route carries its title here and has no navigationBarTitleText, so
 * code that wants a screen's title has to look in both places.
 */
export interface TitleBar {
  backgroundColor: string
  titleColor: string
  /**
   * Required, but it may be empty: entry falls back to '' when a styled row gives no title.
   */
  titleText: string
  titleSize: string
  /**
   * Left out, not empty, when the row names no button. A row has room for one button, so entry
   * never puts in more than one.
   */
  buttons?: TitleBarButton[]
}

/**
 * A view that a page asks for on top of itself through its window options. train-detail is the one
 * row that does so, with checkAlert.
 */
export interface OverlayView {
  id: string
  /**
   * Written like a row's path, without a leading slash, but check-alert has no row of its own, so
   * windowOf returns {} for this address.
   */
  path: string
  type: 'popup'
  /**
   * The key is zindex in lower case, not the zIndex of a DOM style object, so this object can't be
   * handed over unchanged as an element's style and still set the stacking order.
   */
  style: { position: string; background: string; zindex: number }
}

/**
 * What one screen sets for itself. An absent key says only that the row didn't set it: nothing in
 * this module merges globalStyle in, so the reader of these options has to apply the global
 * defaults. A row passes some keys directly in its fourth element, while entry derives
 * navigationStyle, titleBar and navigationBarTitleText from the second and third.
 */
export interface WindowOptions {
  /**
   * entry fills this from the row's title for custom and none tops as well as plain ones, so
   * pages/index/index has both titleBar false and the title 首页. Styled bars keep their text in
   * titleBar.titleText instead.
   */
  navigationBarTitleText?: string
  /**
   * Belongs to the standard bar; a styled bar has its colour in titleBar.backgroundColor. Rows
   * without a standard bar may carry it too, as approve-menu (custom) and pages/index/index (none)
   * do.
   */
  navigationBarBackgroundColor?: string
  /**
   * Typed as any string, though the rows and globalStyle use just 'white'.
   */
  navigationBarTextStyle?: string
  /** The page draws its own top area. */
  navigationStyle?: 'custom'
  /** false: no title bar at all; absent: the standard one in the global colours. */
  titleBar?: false | TitleBar
  /**
   * Set by one row, approve-list; elsewhere the key is absent rather than false.
   */
  enablePullDownRefresh?: boolean
  /**
   * Set for login, loginVerify, phoneVerify and register, and absent from the other rows.
   */
  disableScroll?: boolean
  /**
   * Written as false by pages/index/index alone, so false and absent have to be told apart; a
   * truthiness test would treat both alike.
   */
  bounce?: boolean
  /**
   * Not to be confused with titleBar.backgroundColor, which belongs to the bar. userinfo alone
   * sets it, to '#F9F9F9' against the global '#F9F9F8'.
   */
  backgroundColor?: string
  /**
   * entry copies a row's options one level deep, so the registry holds the row's own array and the
   * checkAlert object itself, not copies.
   */
  overlayViews?: OverlayView[]
}

/**
 * One row after entry has worked on it. A list of these may hold the same path more than once; the
 * repeats are folded later, in routeTable.
 */
export interface PageEntry {
  /**
   * No leading slash, and it may carry a query, as plan?code=czg-by does, so it is an address
   * rather than a file name.
   */
  path: string
  /**
   * An object made for this entry alone. routeTable passes on the same reference, so a change made
   * through one shows in the other.
   */
  style: WindowOptions
}

/**
 * A page entry turned into a route: one for each distinct path, in the order in which the paths
 * first appear in the page list.
 */
export interface RouteEntry {
  /**
   * Starts with '/', unlike PageEntry.path and TabBarItem.pagePath, so compare them only after
   * cutting or adding the slash, as the tests do with slice(1).
   */
  path: string
  /** Going back from an isQuit route leaves the app. */
  meta: { isQuit?: true; isTabBar?: true }
  /**
   * The options of the last page entry with this path, without the global defaults.
   */
  window: WindowOptions
}

/**
 * A tab points to its screen by path alone. That path has to equal a row's path to the letter, or
 * no route gets the isTabBar flag for it and the test on leaving the app fails.
 */
export interface TabBarItem {
  pagePath: string
  /**
   * Relative, without a leading slash, whereas the font path in scan begins with one. Code that
   * builds an image address from it has to allow for the difference.
   */
  iconPath: string
  /**
   * The same name with _on before the extension, so each icon name given to tab needs two image
   * files.
   */
  selectedIconPath: string
  text: string
}

/**
 * One object shared by all rows that name it. entry wraps it in a new array but doesn't copy it,
 * so a change at run time would alter the button on each of those screens.
 */
const filter: TitleBarButton = {
  text: '筛选',
  color: '#FFFFFF',
  colorPressed: '#eee',
  float: 'right',
  fontSize: '14px',
}
/**
 * The text is a code point from Unicode's private use area, which has no standard shape, so it
 * means something only together with the font in fontSrc. Change the two together.
 */
const scan: TitleBarButton = {
  text: '\ue64b',
  color: '#FFFFFF',
  float: 'right',
  fontSize: '24px',
  fontSrc: '/static/img/iconfont.ttf',
}
/**
 * Has to stand above rows, which reads it while the module loads, as do filter and scan. A const
 * declared below the table would throw a ReferenceError on import.
 */
const checkAlert: OverlayView = {
  id: 'alert',
  path: 'pages/train/train/check-alert',
  type: 'popup',
  style: { position: 'absolute', background: 'transparent', zindex: 9999 },
}

/**
 * The looks a row can pick by name, complete except for the text. Top takes its names from these
 * keys, and entry tests against the same object, so a new look is usable in rows as soon as it is
 * added here. It needs all three values, as TitleBar requires them, and it must not be called
 * custom, none or plain, which entry treats in their own way.
 */
const bars = {
  bar: { backgroundColor: '#0070ce', titleColor: '#FFFFFF', titleSize: '16px' },
  white: { backgroundColor: '#FFFFFF', titleColor: '#222222', titleSize: '16px' },
  light: { backgroundColor: '#FFF', titleColor: '#000000', titleSize: '20px' },
}

/** custom: the page draws its own top; none: no bar; plain: the standard bar; the others name a style of `bars`. */
type Top = 'custom' | 'none' | 'plain' | keyof typeof bars
/**
 * Elements count by position, so a row that has options but no title must still pass '' in third
 * place, as userinfo does; entry then sets no title. The shortest row has two elements:
 * ['pages/crm/report/index', 'custom'] becomes { path: 'pages/crm/report/index', style: {
 * navigationStyle: 'custom' } }. titleSize and button are allowed only here, not in WindowOptions,
 * because entry moves them into titleBar.
 */
type Row = [
  path: string,
  top: Top,
  title?: string,
  more?: WindowOptions & { titleSize?: string; button?: TitleBarButton },
]

// prettier-ignore
const rows: Row[] = [
  ['pages/user/login', 'none', '登录', { disableScroll: true }],
  ['pages/crm/controlCabin/controlCabin', 'custom'],
  ['pages/user/loginVerify', 'plain', '登录验证', { disableScroll: true }],
  ['pages/user/phoneVerify', 'plain', '手机号验证', { disableScroll: true }],
  ['pages/user/register', 'none', '注册', { disableScroll: true }],
  ['pages/index/index', 'none', '首页', { navigationBarBackgroundColor: '#3388ff', bounce: false }],
  ['pages/index/temp_jsc', 'plain', '驾驶舱', { navigationBarBackgroundColor: '#3388ff' }],
  ['pages/business/service/service-menu', 'custom', '业务', { navigationBarBackgroundColor: '#3388ff' }],
  ['pages/business/approve/approve-menu', 'custom', '', { navigationBarBackgroundColor: '#FE5786', navigationBarTextStyle: 'white' }],
  ['pages/business/approve/approve-list-integration', 'custom', '', { navigationBarBackgroundColor: '#FE5786', navigationBarTextStyle: 'white' }],
  ['pages/business/approve/custom/BidManage-list', 'custom'],
  ['pages/business/approve/custom/BidManage-detail', 'custom'],
  ['pages/business/approve/custom/backlog-list', 'custom'],
  ['pages/business/approve/custom/putOnRecords-list', 'custom'],
  ['pages/business/approve/custom/tclist', 'custom'],
  ['pages/business/approve/approve-list', 'custom', '', { enablePullDownRefresh: true }],
  ['pages/business/approve/approve-detail', 'custom'],
  ['pages/business/approve/approve-detail-data', 'custom'],
  ['pages/business/approve/custom/exception-quality-detail', 'custom'],
  ['pages/business/query/query-menu', 'custom', '', { navigationBarBackgroundColor: '#FE5786', navigationBarTextStyle: 'white' }],
  ['pages/business/query/report', 'custom'],
  ['pages/business/query/rw_report', 'custom'],
  ['pages/business/query/rank', 'custom'],
  ['pages/business/query/report-detail', 'custom'],
  ['pages/business/query/custom/report-zjcs', 'custom'],
  ['pages/business/query/custom/report-bacx', 'custom'],
  ['pages/business/query/custom/principalMaterialsInfo', 'custom'],
  ['pages/business/query/custom/storehouse', 'custom'],
  ['pages/business/query/custom/device', 'custom'],
  ['pages/business/query/custom/honorHalls', 'custom'],
  ['pages/business/query/custom/rawDataTable', 'custom'],
  ['pages/business/query/custom/tab-Improve', 'custom'],
  ['pages/business/query/custom/unapprove', 'custom'],
  ['pages/business/query/custom/unapprove-detail', 'custom'],
  ['pages/business/query/custom/paybillbefore', 'custom'],
  ['pages/business/query/stock/stock', 'custom'],
  ['pages/business/query/custom/gift', 'custom'],
  ['pages/business/query/custom/gift-info', 'custom'],
  ['pages/business/query/custom/paybill', 'custom'],
  ['pages/business/query/custom/bom_info', 'custom'],
  ['pages/business/query/custom/bom_sub', 'bar', '物料选择', { titleSize: '20px', button: scan }],
  ['pages/business/query/custom/horizontalScroll', 'custom'],
  ['pages/business/query/hr/workTitle', 'custom'],
  ['pages/business/query/hr/allEmployee', 'custom'],
  ['pages/business/query/hr/myPassword', 'custom'],
  ['pages/business/query/hr/clockIn', 'custom'],
  ['pages/business/query/hr/gpsIn', 'custom'],
  ['pages/webView/webView', 'plain', '跳转中', { navigationBarBackgroundColor: '#0070ce' }],
  ['pages/user/user', 'custom', '个人中心'],
  ['pages/user/todoList', 'custom'],
  ['pages/user/newsSubscribe', 'custom'],
  ['pages/mine/handbook', 'light', '员工手册'],
  ['pages/mine/subscription', 'light', '首页订阅'],
  ['pages/mine/contact', 'none'],
  ['pages/mine/support', 'light', '技术支持'],
  ['pages/mine/download', 'none'],
  ['pages/mine/about_app', 'none'],
  ['pages/user/userinfo', 'none', '', { backgroundColor: '#F9F9F9' }],
  ['pages/business/service/diancan/tclist', 'custom'],
  ['pages/business/service/diancan/tcdetail', 'custom'],
  ['pages/business/service/diancan/dcCart', 'custom'],
  ['pages/business/service/diancan/dcOrder', 'custom'],
  ['pages/business/service/diancan/dcPay', 'custom'],
  ['pages/business/service/diancan/feedback', 'custom'],
  ['pages/business/service/askLeave/askLeave', 'custom'],
  ['pages/business/service/askLeave/leaveList', 'custom'],
  ['pages/business/service/JJBXD/JJBXD', 'custom'],
  ['pages/user/scanCode', 'custom'],
  ['pages/business/service/accessDoor/XCJS', 'custom'],
  ['pages/business/service/accessDoor/RCSQ', 'custom'],
  ['pages/business/service/shouHou/afterSale-list-page', 'custom'],
  ['pages/business/service/shouHou/afterSale-detail', 'custom'],
  ['pages/business/service/shouHou/customer/customer-list', 'custom'],
  ['pages/business/service/shouHou/customer/customer-detail', 'custom'],
  ['pages/business/service/shouHou/feedback/feedback-list-abc', 'custom'],
  ['pages/business/service/shouHou/feedback/feedback-detail', 'custom'],
  ['pages/business/service/shouHou/response-detail', 'custom'],
  ['pages/business/service/shouHou/abnormal/add-backFactory', 'custom'],
  ['pages/business/service/shouHou/abnormal/abnormal-detail', 'custom'],
  ['pages/business/service/shouHou/abnormal/abnormal-approval', 'custom'],
  ['pages/business/service/shouHou/statistics', 'custom'],
  ['pages/business/service/shouHou/xcjj-detail', 'custom'],
  ['pages/business/service/shouHou/old-feedback/detail', 'custom'],
  ['pages/business/service/shouHou/old-feedback/update-feedback', 'custom'],
  ['pages/business/service/shouHou/old-feedback/old-list', 'custom'],
  ['pages/business/service/shouHou/shenHe_list', 'bar', '绑定审核列表', { button: filter }],
  ['pages/business/service/shouHou/shenHeDetail', 'bar', '绑定详细信息'],
  ['pages/business/service/shouHou/baoxiu_list', 'bar', '报修审核列表', { button: filter }],
  ['pages/business/service/shouHou/shenHeBaoxiuDetail', 'bar', '审核报修信息'],
  ['pages/business/service/shouHou/shouhouGCS', 'bar', '选择售后工程师'],
  ['pages/business/service/JYYW/leanhead-detail', 'custom'],
  ['pages/business/service/JYYW/my-draft', 'custom'],
  ['pages/business/service/purchase/purchasePlan', 'custom'],
  ['pages/business/service/manyRowDetail', 'custom'],
  ['pages/business/service/invoice/invoice', 'custom'],
  ['pages/business/service/invoice/invoiceDetail', 'custom'],
  ['pages/business/service/shouHou/yybxsh/yybxsh_list', 'bar', '报修审核列表(液压)', { button: filter }],
  ['pages/business/service/shouHou/yybxsh/yybxshDetail', 'bar', '审核报修信息(液压)'],
  ['pages/business/service/shouHou/fcfy/fcfy_list', 'bar', '返厂发运列表', { button: filter }],
  ['pages/business/service/shouHou/fcfy/fcfyDetail', 'custom'],
  ['pages/business/service/shouHou/fcfy/addFyInfo', 'custom'],
  ['pages/business/service/xianjin/bktk_caiwu/bktk_caiwu', 'none'],
  ['pages/business/service/xianjin/bktk_caiwu/bktk_caiwuDetail', 'bar', '退款确认详情'],
  ['pages/business/service/xianjin/sushe_yw/sushe_yw', 'bar', '宿舍业务'],
  ['pages/business/service/xianjin/sushe_yw/fzxj', 'bar', '房租续交'],
  ['pages/business/service/xianjin/sushe_yw/pay', 'none'],
  ['pages/business/service/xianjin/sushe_yw/fzdj', 'bar', '房租代缴'],
  ['pages/business/service/xianjin/sushe_yw/erp_yjtk', 'bar', '移动ERP缴纳宿舍押金退款'],
  ['pages/business/service/xianjin/sushe_yw/xj_tk', 'bar', '原现金缴纳宿舍押金退款'],
  ['pages/business/service/xianjin/susheYw_dt/susheYw_db', 'bar', '宿舍业务代办'],
  ['pages/business/service/xianjin/susheYw_dt/erpYjtk_db', 'bar', '移动ERP缴纳宿舍押金退款'],
  ['pages/business/service/xianjin/susheYw_dt/yxjtk_db', 'bar', '原现金缴纳宿舍押金退款'],
  ['pages/business/service/xianjin/xygRz_qr/xygRz_qr', 'none'],
  ['pages/business/service/xianjin/xygRz_qr/xrz_qr', 'bar', '新入住员工确认'],
  ['pages/business/service/xianjin/xrz_dj/xrz_dj', 'none'],
  ['pages/business/service/xianjin/xrz_dj/xrzDj_qr', 'bar', '入住登记'],
  ['pages/business/service/xianjin/zfcx/jfcx', 'none'],
  ['pages/business/service/xianjin/car_yw/carBusiness', 'bar', '车辆业务'],
  ['pages/business/service/xianjin/car_yw/carPay_qr', 'bar', '车辆出入卡支付确认'],
  ['pages/business/service/xianjin/car_yw/car_sq', 'bar', '车辆出入卡申请'],
  ['pages/business/service/xianjin/car_yw/car_tk', 'bar', '车辆输入卡退卡申请'],
  ['pages/business/service/fengxian/fxtz', 'none'],
  ['pages/business/service/fengxian/fx_list', 'bar', '风险列表', { button: filter }],
  ['pages/business/service/fengxian/fx_detail', 'bar', '风险详情'],
  ['pages/business/service/fengxian/fxfgl/fxd_tj', 'none'],
  ['pages/business/service/fengxian/fxfgl/fxtj_detail1', 'none'],
  ['pages/business/service/fengxian/fxfgl/fxtj_detail2', 'none'],
  ['pages/business/service/fengxian/fxsh/fxsh_list', 'bar', '风险审核列表', { button: filter }],
  ['pages/business/service/fengxian/fxsh/fxsh_detail', 'bar', '风险详情'],
  ['pages/business/service/renyuan/rytz_ywzx', 'bar', '人员台账业务中心'],
  ['pages/business/service/renyuan/zyjk/zyjk_list', 'bar', '职业健康人员信息列表'],
  ['pages/business/service/renyuan/zyjk/zyjk_detail', 'bar', '查看职业健康人员信息'],
  ['pages/business/service/renyuan/tzsb/tzsb_list', 'bar', '特种设备作业人员信息列表'],
  ['pages/business/service/tzsb_xj/xj_list', 'bar', '任务清单'],
  ['pages/business/service/tzsb_xj/xj_detail', 'none'],
  ['pages/business/service/tzsb_xj/tzsb_dj', 'bar', '安全生产检查明细'],
  ['pages/business/service/wdxjrw/rw_qingdan/rw_list', 'bar', '任务清单'],
  ['pages/business/service/wdxjrw/rw_qingdan/rw_list_qoz', 'bar', '任务清单'],
  ['pages/business/service/wdxjrw/rw_qingdan/rw_detail', 'bar', '巡检任务详情'],
  ['pages/business/service/wdxjrw/rw_qingdan/xjzy', 'bar', '巡检转移'],
  ['pages/business/service/wdxjrw/rw_qingdan/xj_detail', 'none'],
  ['pages/business/service/wdxjrw/rw_qingdan/xj_detail_qoz', 'none'],
  ['pages/business/service/wdxjrw/rw_qingdan/jcmx', 'bar', '安全生产检查明细'],
  ['pages/business/service/wdxjrw/rw_qingdan/jcmx_qoz', 'bar', '安全生产检查明细'],
  ['pages/business/service/smxj/xjym', 'bar', '巡检页面'],
  ['pages/business/service/YHLR/yhlr', 'bar', '隐患录入'],
  ['pages/business/service/YHLR/yhlr_hb_qoz', 'custom'],
  ['pages/business/service/YHLR/yhlr_qoz', 'bar', '隐患录入'],
  ['pages/business/service/WZLR/wzlr', 'bar', '违章录入'],
  ['pages/business/service/WZLR/wzlr_qoz', 'bar', '违章录入'],
  ['pages/business/service/WEIBAO/XUNJIAN/xj_proList', 'bar', '巡检问题列表'],
  ['pages/business/service/WEIBAO/XUNJIAN/xj_detail', 'bar', '巡检详情'],
  ['pages/business/service/WEIBAO/XUNJIAN_GL/xj_gl', 'bar', '巡检'],
  ['pages/business/service/WEIBAO/XUNJIAN_GL/xj_ym', 'bar', '巡检'],
  ['pages/business/service/WEIBAO/XUNJIAN_GL/xj_list', 'bar', '我提交的巡检'],
  ['pages/business/service/WEIBAO/XUNJIAN_GL/xjgl_detail', 'bar', '巡检详情'],
  ['pages/business/service/WEIBAO/XUNJIAN_GL/xj_change', 'custom'],
  ['pages/business/service/SBDA/shebei_info', 'bar', '设备信息'],
  ['pages/business/service/SBDA/jiben_info', 'bar', '基本信息'],
  ['pages/business/service/SBDA/gz_info', 'bar', '故障信息'],
  ['pages/business/service/WEIBAO/SHUJU_CX/baoyang', 'bar', '保养'],
  ['pages/business/service/WEIBAO/SHUJU_CX/jhby_tj', 'bar', '计划保养统计', { button: filter }],
  ['pages/business/service/WEIBAO/SHUJU_CX/dj_tj', 'bar', '点检统计', { button: filter }],
  ['pages/business/service/WEIBAO/SHUJU_CX/gz_tj', 'bar', '故障统计', { button: filter }],
  ['pages/business/service/WEIBAO/SHUJU_CX/xj_rank', 'bar', '巡检排行', { button: filter }],
  ['pages/business/service/WEIBAO/SHUJU_CX/bx_cx', 'bar', '报修查询', { button: filter }],
  ['pages/business/service/WEIBAO/SHUJU_CX/xj_cx', 'bar', '巡检查询', { button: filter }],
  ['pages/business/service/WEIBAO/SHUJU_CX/dj_cx', 'bar', '点检', { button: filter }],
  ['pages/business/service/WEIBAO/SHUJU_CX/jhby_cx', 'bar', '计划保养查询', { button: filter }],
  ['pages/business/service/WEIBAO/SHUJU_CX/bx_cxDetail', 'bar', '详情'],
  ['pages/business/service/WEIBAO/SHUJU_CX/xj_cxDetail', 'bar', '巡检详情'],
  ['pages/business/service/WEIBAO/WEIXIU/weixiu_list', 'bar', '报修'],
  ['pages/business/service/WEIBAO/WEIXIU/weixiu_detail', 'bar', '详情'],
  ['pages/business/service/hiddenDanger/yinhuan_list', 'none'],
  ['pages/business/service/XSGL/bidcon', 'custom'],
  ['pages/business/my/dateinput', 'custom'],
  ['pages/business/my/eqmcheck', 'custom'],
  ['pages/business/service/jiekuan/jiekuan', 'custom'],
  ['pages/business/service/XSGL/bidcon-sub', 'custom'],
  ['pages/business/service/saleContract/saleContract', 'custom'],
  ['pages/business/service/hiddenDanger/my-trouble-list', 'custom'],
  ['pages/business/service/hiddenDanger/my-trouble-list_qoz', 'custom'],
  ['pages/crm/report/index', 'custom'],
  ['pages/crm/business/index', 'custom'],
  ['pages/crm/business/marketInfo/marketInfo', 'custom'],
  ['pages/crm/business/bid/bid', 'custom'],
  ['pages/crm/business/bid/bidDetail', 'custom'],
  ['pages/crm/business/bid/addReturnMoneyDetail', 'custom'],
  ['pages/crm/business/bid/productDetail', 'custom'],
  ['pages/crm/business/bid/productAdd', 'custom'],
  ['pages/crm/business/bid/bidOfferDetail', 'custom'],
  ['pages/crm/business/bid/bidOfferAdd', 'custom'],
  ['pages/crm/business/bid/returnMoney', 'custom'],
  ['pages/crm/business/bid/borrowMoney', 'custom'],
  ['pages/crm/business/payVisit/payVisit', 'custom'],
  ['pages/crm/business/payVisit/payVisitDetail', 'custom'],
  ['pages/crm/business/payVisit/payVisitAdd', 'custom'],
  ['pages/crm/business/prodShipping/prodShipping', 'custom'],
  ['pages/crm/business/prodShipping/prodShippingDetail', 'custom'],
  ['pages/crm/business/prodShipping/prodShippingAdd', 'custom'],
  ['pages/crm/business/prodShipping/shippingProductDetail', 'custom'],
  ['pages/crm/business/prodShipping/shippingProductAdd', 'custom'],
  ['pages/crm/business/prodShippingApprove/prodShippingApprove', 'custom'],
  ['pages/crm/business/prodShippingApprove/prodShippingApproveDetail', 'custom'],
  ['pages/crm/business/prodShippingApprove/shippingApproveProductDetail', 'custom'],
  ['pages/crm/business/supplementApproval/supplementApproval', 'custom'],
  ['pages/crm/business/supplementApproval/supplementApprovalDetail', 'custom'],
  ['pages/crm/business/userCorrespondenceApproval/userCorrespondenceApproval', 'custom'],
  ['pages/crm/business/userCorrespondenceApproval/userCorrespondenceApprovalDetail', 'custom'],
  ['pages/crm/business/randomSparePartApproval/randomSparePartApproval', 'custom'],
  ['pages/crm/business/randomSparePartApproval/randomSparePartApprovalDetail', 'custom'],
  ['pages/crm/business/crmRiskAssessTwo/crmRiskAssessTwo', 'custom'],
  ['pages/crm/business/crmRiskAssessTwo/crmRiskAssessTwoDetail', 'custom'],
  ['pages/crm/business/crmRiskAssessTwo/crmRiskAssessTwoDetailInfo', 'custom'],
  ['pages/crm/business/bid/bidAdd', 'custom'],
  ['pages/crm/business/customer/customer', 'custom'],
  ['pages/crm/business/customer/customerDetail', 'custom'],
  ['pages/crm/business/customer/customerAdd', 'custom'],
  ['pages/crm/business/linkman/linkman', 'custom'],
  ['pages/crm/business/linkman/linkmanDetail', 'custom'],
  ['pages/crm/business/linkman/linkmanEdit', 'custom'],
  ['pages/crm/business/servDoc/servDoc', 'custom'],
  ['pages/crm/business/servDoc/coalDetail', 'custom'],
  ['pages/crm/business/servDoc/workFieldDetail', 'custom'],
  ['pages/crm/business/servDoc/workFieldAdd', 'custom'],
  ['pages/crm/business/servDoc/servDocDetail', 'custom'],
  ['pages/crm/business/servDoc/servDocAdd', 'custom'],
  ['pages/crm/business/servDoc/devDocDetail', 'custom'],
  ['pages/crm/business/servDoc/devDocEdit', 'custom'],
  ['pages/crm/business/warranties/warranties', 'custom'],
  ['pages/crm/business/repairs/repairs', 'custom'],
  ['pages/crm/business/warranty/warranty', 'custom'],
  ['pages/crm/business/warranty/warrantyDetail', 'custom'],
  ['pages/crm/business/warranty/warrantyEdit', 'custom'],
  ['pages/crm/business/warranty/repairDetail', 'custom'],
  ['pages/crm/business/warranty/repairEdit', 'custom'],
  ['pages/crm/business/warrantyAudit/warrantyAudit', 'custom'],
  ['pages/crm/business/warrantyAudit/warrantyAuditDetail', 'custom'],
  ['pages/crm/business/repairAudit/repairAudit', 'custom'],
  ['pages/crm/business/repairAudit/repairAuditDetail', 'custom'],
  ['pages/crm/business/bindAudit/bindAudit', 'custom'],
  ['pages/crm/business/bindAudit/bindAuditDetail', 'custom'],
  ['pages/crm/business/recallList/recallList', 'custom'],
  ['pages/crm/business/recallList/recallDetail', 'custom'],
  ['pages/crm/business/repairDeal/repairDeal', 'custom'],
  ['pages/crm/business/repairDeal/repairDealDetail', 'custom'],
  ['pages/crm/business/repairLog/repairLog', 'custom'],
  ['pages/crm/salary/index', 'custom'],
  ['pages/business/service/hiddenDanger/dangrectinfor', 'bar', '隐患整改确认'],
  ['pages/business/service/hiddenDanger/dangrectinfor_qoz', 'bar', '隐患整改确认'],
  ['pages/business/service/hiddenDanger/my-trouble-list-apply', 'bar', '隐患申诉'],
  ['pages/business/service/hiddenDanger/shouldChangeDangrectinfor', 'bar', '隐患整改'],
  ['pages/business/service/hiddenDanger/shouldChangeDangrectinfor_qoz', 'bar', '隐患整改'],
  ['pages/business/service/hiddenDanger/taskPostponed', 'custom'],
  ['pages/business/service/hiddenDanger/holiday-record-list', 'custom'],
  ['pages/business/service/hiddenDanger/dangrectDetail', 'bar', '隐患明细'],
  ['pages/business/service/hiddenDanger/holidays', 'custom'],
  ['pages/business/service/hiddenDanger/transferAudit-list', 'custom'],
  ['pages/business/service/hiddenDanger/specialOperation', 'custom'],
  ['pages/business/service/hiddenDanger/specialDetail', 'custom'],
  ['pages/business/service/hiddenDanger/statisticalTable', 'custom'],
  ['pages/business/service/hiddenDanger/trouble-list', 'custom'],
  ['pages/business/service/hiddenDanger/trouble-list_qoz', 'custom'],
  ['pages/business/service/hiddenDanger/Hidden-danger-extension-application', 'custom'],
  ['pages/business/service/hiddenDanger/searchHiddenDangerList', 'custom'],
  ['pages/business/service/hiddenDanger/deptTransferList', 'custom'],
  ['pages/business/service/hiddenDanger/dangerTransfer', 'bar', '隐患转移'],
  ['pages/business/service/hiddenDanger/dangerTransfer_qoz', 'bar', '隐患转移'],
  ['pages/business/service/hiddenDanger/applicationForExtension', 'bar', '申请延期'],
  ['pages/business/service/GWZY/GWZY_SQ/GWZY_SQ', 'bar', '高危作业申请'],
  ['pages/business/service/GWZY/wdgwzy/wdgwzy', 'bar', '我的高危作业'],
  ['pages/business/service/GWZY/GWZY_SP/GWZY_SPLIST', 'bar', '许可证审批'],
  ['pages/business/service/GWZY/GWZY_SP/sp_detail', 'bar', '许可证审批详情'],
  ['pages/business/service/GWZY/GWZY_SP/sp_edit', 'bar', '许可证审核'],
  ['pages/business/service/GWZY/task-list', 'custom'],
  ['pages/business/service/GWZY/task-list-detail', 'custom'],
  ['pages/business/service/GWZY/apply', 'custom'],
  ['pages/business/service/danger/finddanger-list', 'custom'],
  ['pages/business/service/danger/handledanger-list', 'custom'],
  ['pages/business/service/danger/chargedanger-list', 'custom'],
  ['pages/business/service/danger/danger-list', 'custom'],
  ['pages/business/service/danger/detail', 'custom'],
  ['pages/business/service/equipment/menu', 'custom'],
  ['pages/business/service/equipment/check/excep-check', 'custom'],
  ['pages/business/service/equipment/check/check', 'custom'],
  ['pages/business/service/equipment/check/check-list', 'custom'],
  ['pages/business/service/equipment/check/detail', 'custom'],
  ['pages/business/service/equipment/exception/check-excep-list', 'custom'],
  ['pages/business/service/equipment/exception/check-excep-detail', 'custom'],
  ['pages/business/service/equipment/exception/excep-list', 'custom'],
  ['pages/business/service/equipment/exception/same-list', 'custom'],
  ['pages/business/service/equipment/repair/repair', 'custom'],
  ['pages/business/service/equipment/repair/repair-list', 'custom'],
  ['pages/business/service/equipment/repair/detail', 'custom'],
  ['pages/business/service/equipment/repair/change', 'custom'],
  ['pages/business/service/equipment/repair/fault_detail', 'custom'],
  ['pages/business/service/equipment/repair/complete', 'custom'],
  ['pages/business/service/equipment/notice/notice-list', 'custom'],
  ['pages/business/service/equipment/notice/notice-detail', 'custom'],
  ['pages/business/query/custom/YYCP', 'custom'],
  ['pages/business/query/custom/MAZ', 'custom'],
  ['pages/business/query/custom/prod-weight', 'custom'],
  ['pages/business/service/equipment/msg/msg', 'custom'],
  ['pages/business/service/equipment/msg/msg-config', 'custom'],
  ['pages/business/service/maintain/plan', 'bar', '保养'],
  ['pages/business/service/maintain/plan?code=czg-by', 'bar', '保养'],
  ['pages/business/service/maintain/precise-list', 'custom'],
  ['pages/business/service/maintain/period-list', 'custom'],
  ['pages/business/service/maintain/period-main-detail', 'bar', '详情'],
  ['pages/business/service/maintain/main-detail', 'bar', '详情'],
  ['pages/business/service/maintain/plan-m', 'bar', '保养(厂长)'],
  ['pages/business/service/maintain/period-query-plan', 'custom'],
  ['pages/business/service/maintain/precise-query-plan', 'custom'],
  ['pages/business/service/maintain/period-plan-detail-list', 'custom'],
  ['pages/business/service/maintain/period-main-detail-m', 'bar', '详情'],
  ['pages/business/service/maintain/plan-detail-list', 'custom'],
  ['pages/business/service/maintain/main-detail-m', 'custom'],
  ['pages/business/service/maintain/plan-m-l', 'bar', '保养'],
  ['pages/business/service/maintain/plan-m-a', 'bar', '保养'],
  ['pages/business/service/maintain/apply', 'custom'],
  ['pages/business/service/maintain/apply-detail', 'custom'],
  ['pages/business/service/maintain/apply-confirm', 'custom'],
  ['pages/business/service/maintain/apply-list', 'custom'],
  ['pages/train/home', 'custom'],
  ['pages/train/train/my-train-plan', 'white', '培训计划'],
  ['pages/train/train/train-detail', 'white', '在线学习', { overlayViews: [checkAlert] }],
  ['pages/train/exam/exam-list', 'bar', '我的考试', { button: filter }],
  ['pages/train/exam/exam', 'white', '在线考试'],
  ['pages/train/exam/error-question', 'white', '答题详情'],
  ['pages/train/integral/integral-list', 'bar', '我的积分'],
  ['pages/train/threeLevel/threeLevel_list', 'custom'],
  ['pages/train/threeLevel/threeLevel_record', 'custom'],
  ['pages/train/threeLevel/threeLevel_user_add', 'bar', '考生信息'],
  ['pages/train/threeLevel/threeLevel_user_end', 'bar', '完结信息'],
  ['pages/train/threeLevel/myThreeLevel_type', 'bar', '我的安全教育培训记录'],
  ['pages/train/record/user-record', 'custom'],
  ['pages/train/message-board/push-message', 'custom'],
  ['pages/train/message-board/details-message', 'custom'],
  ['pages/train/message-board/add-message', 'custom'],
  ['pages/train/message-board/up-message', 'custom'],
  ['pages/train/message-board/message', 'custom'],
  ['pages/crm/business/marketInfo/marketDetail', 'custom'],
  ['pages/crm/business/marketInfo/marketAdd', 'custom'],
  ['pages/business/service/GUZHANG/fault_list', 'bar', '故障单'],
  ['pages/business/service/GUZHANG/fault_detail', 'bar', '详情'],
  ['pages/business/service/GUZHANG/fault_lq', 'bar', '详情'],
  ['pages/business/service/LQ_BEIJIAN/bj_list', 'bar', '备件领取'],
  ['pages/business/service/LQ_BEIJIAN/bj_detail', 'bar', '领取详情'],
  ['pages/business/service/GUZHANG/select_replacement', 'plain', '选择备件', { navigationBarBackgroundColor: '#086FCA' }],
  ['pages/business/service/replacementConsume/replacementConsumeList', 'plain', '备件申请单'],
  ['pages/business/service/replacementConsume/replacementConsumeDetail', 'plain', '备件申请详情'],
  ['pages/business/service/GUZHANG/fault_detailChild', 'custom'],
  ['pages/business/service/replacementOutInputStorage/replacementOutInputStorageList', 'plain', '备件出入库'],
  ['pages/business/service/replacementOutInputStorage/replacementOutInputStorageDetail', 'plain', '出入库详情'],
  ['pages/business/service/repacementSubscrib/repacementSubscribList', 'plain', '备件申购列表'],
  ['pages/business/service/repacementSubscrib/repacementSubscribDetail', 'plain', '申购详情'],
  ['pages/business/service/GWZY/inspectionHighRiskLog-list', 'bar', '任务清单'],
  ['pages/business/service/GWZY/GWZY_XQ/gwzy_detail', 'bar', '巡检任务详情'],
  ['pages/business/service/GWZY/GWZY_XQ/gwzy_zy', 'bar', '巡检转移'],
  ['pages/business/service/GWZY/GWZY_DJ/gwzy_dj', 'custom'],
  ['pages/business/service/GWZY/GWZY_DJ/gwzy_jcmx', 'bar', '安全检查'],
  ['pages/business/service/GWZY/highRiskinspectionAssigned', 'bar', '巡检任务详情'],
  ['pages/train/threeLevel/myThreeLevel', 'bar', '我的培训记录'],
  ['pages/train/threeLevel/myThreeLevel_zhuangang', 'bar', '我的培训记录'],
  ['pages/train/threeLevel/myThreeLevel_fugang', 'bar', '我的培训记录'],
  ['pages/business/service/dangqun/carCheck', 'custom'],
  ['pages/business/service/dangqun/carCheckEdit', 'custom'],
  ['pages/business/service/dangqun/carCheckAll', 'custom'],
  ['pages/business/service/dangqun/carDispatch', 'custom'],
  ['pages/business/service/dangqun/carDispatchAll', 'custom'],
  ['pages/business/service/dangqun/carDispatchEdit', 'custom'],
  ['pages/business/service/dangqun/carManage', 'custom'],
  ['pages/business/service/zgkh/zgkh', 'custom'],
  ['pages/business/service/jjb/offduty', 'custom'],
  ['pages/business/service/jjb/onduty', 'custom'],
  ['pages/business/service/jjb/hand_offduty', 'custom'],
  ['pages/business/service/jjb/hand_onduty', 'custom'],]

// The page list names these again; a later entry's options win, the first one's place stays.
const again: Row[] = [
  ...Array.from({ length: 6 }, (): Row => ['pages/business/service/XSGL/bidcon', 'custom']),
  ['pages/business/query/custom/tab-Improve', 'custom'],
  ['pages/crm/business/bid/bid', 'custom'],
  ['pages/business/service/hiddenDanger/transferAudit-list', 'custom'],
  ['pages/business/service/maintain/plan', 'bar', '保养'],
  ['pages/business/service/maintain/precise-list', 'custom'],
  ['pages/business/service/maintain/period-list', 'custom'],
  ['pages/business/service/maintain/plan-m', 'bar', '保养(厂长)'],
  ['pages/business/service/maintain/period-query-plan', 'custom'],
  ['pages/business/service/maintain/precise-query-plan', 'custom'],
]

/**
 * Turns a row into a page entry. The rest pattern gathers the remaining options into a new object,
 * so the assignments below never write back into the row. Taking titleSize and button out by name
 * keeps them from leaking into the window options; with a top that isn't a look in bars they are
 * dropped without a message. The defaults cover rows that stop after two or three elements:
 * without = {} the destructuring would throw for a missing fourth one.
 */
function entry([path, top, title = '', { titleSize, button, ...style } = {}]: Row): PageEntry {
  // This sets just the marker. A title given along with custom is still stored further down, so
  // service-menu ends up with navigationStyle 'custom' and navigationBarTitleText 业务.
  if (top === 'custom') style.navigationStyle = 'custom'
  // Compare with === false when reading this: a plain top leaves titleBar undefined, and a
  // truthiness test would take a page without a bar for one with the standard bar.
  if (top === 'none') style.titleBar = false
  // custom, none and plain aren't keys of bars, so they go to the else branch, where a non-empty
  // title becomes navigationBarTitleText and an empty one adds nothing.
  if (top in bars) {
    // The in test doesn't narrow top for the type checker, hence the cast. It holds only inside
    // this branch; outside it, look could be undefined.
    const look = bars[top as keyof typeof bars]
    // The spread makes a new object, so the shared look stays as it is. titleSize has to come
    // after the spread, or the look's value would win. bom_sub, for example, takes its colours
    // from bar but replaces '16px' with its own '20px'; shenHe_list passes no size and keeps
    // '16px'.
    style.titleBar = { ...look, titleText: title, titleSize: titleSize ?? look.titleSize }
    // Works only after the assignment above, which creates the object and also narrows titleBar
    // from false | TitleBar to TitleBar for the type checker.
    if (button) style.titleBar.buttons = [button]
  } else if (title) style.navigationBarTitleText = title
  // The path goes out exactly as written in the row, including any query; the leading slash is
  // added later, in routeTable.
  return { path, style }
}

/**
 * Derives both image paths from one short name: 'home' gives static/img/btn-icon/tab_icon_home.png
 * and static/img/btn-icon/tab_icon_home_on.png. It is a const, so it has to be defined before
 * pageRegistry, which calls it while the module loads.
 */
const tab = (text: string, pagePath: string, icon: string): TabBarItem => ({
  pagePath,
  iconPath: `static/img/btn-icon/tab_icon_${icon}.png`,
  selectedIconPath: `static/img/btn-icon/tab_icon_${icon}_on.png`,
  text,
})

/**
 * The raw registry from which the exports below are derived. pages keeps the repeated entries,
 * with again after rows, and both orders matter: the first entry becomes the entry page, and the
 * last one for a path supplies its options. entry runs here during import and reads bars, so bars
 * has to be initialised above. globalStyle isn't copied into the entries; loginVerify, for
 * instance, holds only disableScroll and its title.
 */
export const pageRegistry = {
  pages: [...rows, ...again].map(entry),
  globalStyle: {
    pageOrientation: 'portrait',
    navigationBarTextStyle: 'white',
    navigationBarTitleText: '移动办公',
    navigationBarBackgroundColor: '#007AFF',
    backgroundColor: '#F9F9F8',
    backgroundColorTop: '#F4F5F6',
    backgroundColorBottom: '#F4F5F6',
  },
  tabBar: {
    color: '#444',
    selectedColor: '#0971d2',
    backgroundColor: '#F9F9F8',
    iconWidth: '20px',
    fontSize: '11px',
    list: [
      tab('首页', 'pages/index/index', 'home'),
      tab('查询', 'pages/business/query/query-menu', 'jsc'),
      tab('审批', 'pages/business/approve/approve-menu', 'sp'),
      tab('业务', 'pages/business/service/service-menu', 'yw'),
      tab('我的', 'pages/user/user', 'user'),
    ],
  },
  subPackages: [],
}

/**
 * The same object as in the registry, not a copy; appShellConfig hands out this reference too.
 */
export const tabBar = pageRegistry.tabBar

/**
 * The entry page is whichever row stands first, at present pages/user/login. Putting another row
 * at the top changes this path, the isQuit flag in routeTable and the value in appShellConfig all
 * at once.
 */
const entryPagePath = pageRegistry.pages[0].path
/**
 * Holds paths without the leading slash, so routeTable has to test the bare path before it adds
 * one.
 */
const tabPaths = new Set(tabBar.list.map(item => item.pagePath))

/**
 * Passing the entries through a Map folds repeated paths: setting a key that exists replaces its
 * value but leaves its position, so plan keeps its place among rows and takes its options from
 * again. The key is the whole path with its query, which leaves plan and plan?code=czg-by as two
 * routes. A false && spread adds no key, so login gets { isQuit: true }, a tab gets both flags and
 * other routes get {}. as const keeps the type true, which meta demands, instead of boolean.
 */
export const routeTable: RouteEntry[] = [...new Map(pageRegistry.pages.map(page => [page.path, page.style]))].map(
  ([path, window]) => ({
    path: '/' + path,
    meta: {
      ...((path === entryPagePath || tabPaths.has(path)) && { isQuit: true as const }),
      ...(tabPaths.has(path) && { isTabBar: true as const }),
    },
    window,
  }),
)

/**
 * Gathers the registry's data under the names used for the app's settings. pages is taken from the
 * registry, not from routeTable, so it has no leading slashes and still holds the repeats: bidcon
 * occurs seven times, once from rows and six times from again. Take routeTable where each path may
 * occur once. window and tabBar are the registry's own objects, so changing them here changes them
 * there.
 */
export const appShellConfig = {
  pages: pageRegistry.pages.map(page => page.path),
  window: pageRegistry.globalStyle,
  tabBar,
  darkmode: false,
  splashscreen: { alwaysShowBeforeRender: true, autoclose: false },
  appname: 'QOZ移动平台',
  entryPagePath,
  networkTimeout: { request: 60000, connectSocket: 60000, uploadFile: 60000, downloadFile: 60000 },
}

/**
 * Built once, at import, so a route added to routeTable later wouldn't be found by windowOf. The
 * paths are already unique, so no route displaces another.
 */
const byPath = new Map(routeTable.map(route => [route.path, route]))

/** What a route sets itself, by its address with or without the leading "/" and a query. */
export function windowOf(address: string): WindowOptions {
  // The keys of byPath begin with '/', so 'pages/train/exam/exam?id=1' has to become
  // '/pages/train/exam/exam?id=1' first. An empty address becomes '/', which has no route and ends
  // in {}.
  const path = address.startsWith('/') ? address : '/' + address
  // The full address is tried first because a row may include a query: plan?code=czg-by finds its
  // own row, and cutting the query first would make that row unreachable. exam?id=1 has no such
  // row and falls back to exam, and so does plan with any other query to plan. An unknown address
  // gives a new empty object, never undefined. A known one gives the table's own object, so a
  // caller that wants to change it has to copy it.
  return (byPath.get(path) ?? byPath.get(path.split('?')[0]))?.window ?? {}
}
