// Every named server call of the app, as "METHOD path body type by field adds". A piece {name} of a path is taken from the options
// of the call, {} stands for the options themselves. Without a body type the block's own holds. Nested values go
// under names like "a[b]" in a "form", and as one text each in a "flat" one. Paths are appended to the root as they stand, so
// a leading slash is sent doubled. The field or piece after "by" holds the caller's own number: with any other our server
// refuses the call. What ends with "adds" always files something new or decides; where a call may correct as well,
// its screen says what it does.
// The table is loaded apart from the first screen; the demo servers read it too, so nothing here needs a browser.

const erp = {
  login: 'POST applogin/login',
  insertPhoneInfo: 'GET applogin/insertPhoneInfo by userId',
  resetPwd: 'POST applogin/updatePassByTel',
  oneKeyLogin: 'POST applogin/officeTellogin json',
  scanLoginOa: 'POST /applogin/jcoa by employeeNo',
  queryMenusTree: 'POST app/menu/queryMenusTree by userId',
  report: 'POST report/getReportListInfo by empNo',
  reportDetail: 'POST report/getReportDetailInfo by empNo',
  query_unapprove: 'GET report/getUnApproveListInfoList by empNo',
  paybillbefore: 'POST applogin/paybillBefore by empNo',
  getMyMonthSalary: 'POST myinfo/getMyMonthSalary by empNo',
  getzjcs: 'POST eqmcheck/getZjcs',
  getzjcsTj: 'POST eqmcheck/getTongji',
  getColumnList: 'POST app/column/getColumnList by userId',
  insertAppHomeColumn: 'POST app/column/insertAppHomeColumn by userId',
  getListByTopicId: 'POST notice/getListByTopicId by empNo',
  getTips: 'GET myinfo/getTips by empNo',
  getOpenOAptDocUrl: 'GET bapuOAMessage/getOpenOAptDocUrl by approverId',
  getUserPhoto: 'POST myinfo/getAppVersionInfo by empNo',
  getApproveBadge: 'GET app/push/getuNNumByEmpAndCode by empNo',
  getMyTodoBadge: 'POST app/push/message/getISNotRead by acceptId',
  badge_service: 'GET app/push/getuNNumByEmpAndCodeService by empNo',
  badgezx_service: 'GET app/push/getuNNumByEmpAndCodezxService by empNo',
  badge_sh: 'GET app/information/getPushCount by empNo',
  badge_ehs: 'GET app/push/queryEHSCode by empNo',
  bidManage: 'POST bidManage/getList by empNo',
  bidManage_detail: 'POST bidManage/getDetailsById by empNo',
  bidManage_approve: 'POST bidManage/approveOperation by empNo adds',
  getNewVersion: 'GET appversion/getNewVersion',
  getprocessDetailChild: 'POST processinfo/getprocessDetailChild',
  getTcList2: 'POST processinfo/getTcList',
  getMyDetailInfo: 'POST myinfo/getMyDetailInfo by empNo',
  getMyPostInfo: 'POST myinfo/getMyPostInfo by empNo',
  rydt_getRydt: 'GET rydt/getRydt',
  rydt_getPhoto: 'GET rydt/getPhoto',
  rydt_getByEmpNo: 'GET rydt/getByEmpNo by empNo',
  rydt_getCount: 'GET rydt/getCount',
  YXGS_getGoodList: 'GET myImprove/getGoodList',
  YXGS_getNewList: 'GET myImprove/getNewList',
  WDDB_getList: 'GET myBacklog/getList by empNo',
  WDDB_alreadyAudit: 'GET myBacklog/alreadyAudit by empNo',
  RSRJ_getData: 'GET rawData/getDeptDataList',
  RSRJ_getDept: 'GET leanhead/getDeptList',
  getUserList: 'GET leandetail/getUserList',
  GRJZTJ_getData: 'GET myJz/getList',
  GRJZTJ_getFL: 'GET myJz/getFL',
  YSSJB_getList: 'GET rawData/getList',
  YSSJB_leanheadType: 'GET leanhead/getLeanType',
  YSSJB_leanketiType: 'GET leanketi/getLeanType',
  BACX_getList: 'GET rawData/getBAList',
  BACX_getDetailById: 'GET leanketi/getByBAId',
  BACX_getMemberById: 'GET leandetail/getLeanDetailList',
  BACX_getGenEmp: 'GET leanhead/getUserMes',
  BACX_getLeanType: 'GET leanketi/getLeanType',
  WDGS_getData: 'GET myImprove/getList',
  JPDH_getSurPlusList: 'GET duihuan/getSurPlusList by empNo',
  JPDH_getDuiHuanList: 'GET duihuan/getDuiHuanList by empNo',
  JPDH_getGiftList: 'GET duihuan/getGiftList',
  JPDH_updateMedal: 'GET duihuan/updateMedal by empNo adds',
  ZCMX_getData: 'POST otherinquire/getHalfDetail',
  ZCKC_getListData: 'POST otherinquire/getThreePrincipalInfo',
  ZCKC_getChartData: 'POST otherinquire/getHalfInfo',
  BASP_getData: 'GET myBacklog/getBAList by empNo',
  YSZK_getList: 'GET yingshou/getYingShouList',
  YSZK_getArea: 'GET yingshou/getAreaCodeList',
  getChuList: 'GET yingshou/getChuList',
  getSaleorList: 'GET yingshou/getSaleorList',
  KHHK_getMoneyType: 'GET huikuan/getMoneyTypeList',
  KHHK_getList: 'GET huikuan/getHuiKuanList',
  JYYW_getLeanType: 'GET leanhead/getLeanType',
  JYYW_getUserMes: 'GET leanhead/getUserMes',
  JYYW_leanheadSequencesID: 'GET leanhead/getSequencesID',
  JYYW_leanketiSequencesID: 'GET leanketi/getSequencesID',
  JYYW_leanketiSubmit: 'GET leanketi/saveKeti',
  JYYW_addLeanketiSequencesID: 'GET leanketi/getSequencesReportedID',
  JYYW_getProjectName: 'GET leanketi/getProjectName',
  JYYW_leanketiUsers: 'GET leanketi/queryUser',
  JYYW_leanketiSaveUserList: 'GET leanketi/saveUserList adds',
  JYYW_leanheadDraftData: 'GET leanhead/getById',
  JYYW_leanketiDraftData: 'GET leanketi/getById',
  JYYW_getLeanUsers: 'GET leandetail/getLeanDetailList',
  JYYW_insertleanDetail: 'GET leandetail/insertleanDetail',
  JYYW_deleteleanDetail: 'GET leandetail/deleteleanDetail',
  JYYW_getDraftList: 'GET myDraft/getList by empNo',
  JYYW_deleteDraft_KT: 'GET leanketi/deleteleanProject',
  JYYW_deleteDraft_GX: 'GET leanhead/deleteleanHead',
  JYYW_SP_getScoreData: 'GET myBacklog/queryScoreList',
  JYYW_SP_getMedalNum: 'GET myBacklog/queryMedal',
  JYYW_SP_reject: 'GET myBacklog/reject by empNo adds',
  JYYW_SP_pass: 'GET myBacklog/taSave by empNo adds',
  JYYW_SP_getLevel: 'GET myBacklog/getLevel by empNo',
  JYYW_SP_getScore: 'GET leanketi/getScore by empNo',
  JYYW_SP_okMes: 'GET myBacklog/okMes by empNo adds',
  JYYW_SP_ktReject: 'GET myBacklog/ktReject by empNo adds',
  XCJS_query: 'GET door/getUnDoorList',
  XCJS_submit: 'GET door/updateDoorInfo by getEmp',
  RCSQ_query: 'GET door/getDoorInfo',
  CGJH_getPlanList: 'GET cgjh/getAllBuyPlan2',
  CGJH_getPlanDetail: 'GET cgjh/getByBPId',
  CGJH_stgetById: 'GET cgjh/stgetById',
  CGJH_getSupplierList: 'GET cgjh/getAllSupplier2',
  CGJH_getSupplierDetail: 'GET cgjh/getBySupplierId',
  invoice_pxm_getList: 'POST pxmOcr/getList by empNo',
  invoice_pxm_getDetail: 'POST pxmOcr/getDetailById',
  invoice_pxm_save: 'POST pxmOcr/insertOcrMessage',
  invoice_pxm_delete: 'POST pxmOcr/deleteInvoice',
  SHGL_customer_getList: 'POST app/customer/getList',
  SHGL_customer_getDetail: 'GET app/customer/getById',
  SHGL_customer_edit: 'POST app/customer/updateCustomerInfo',
  SHGL_customer_add: 'POST app/customer/insertCustomerInfo adds',
  SHGL_getCustomerList: 'POST app/customer/getERPCustomer',
  SHGL_cylb_getList: 'POST app/warrantyBill/getList',
  SHGL_cylb_getById: 'POST app/warrantyBill/getById',
  SHGL_cylb_getTimeNode: 'POST app/warrantyBill/getTimeNode',
  SHGL_cylb_queryInfoByTransNo: 'POST app/ExceptionInfo/queryInfoByTransNo',
  SHGL_cylb_getDetailByTransNo: 'POST app/feedbackTableVindicate/getDetailByTransNo',
  SHGL_queryAttachment: 'POST app/ExceptionInfo/queryAttachment',
  SHGL_xylb_submit: 'POST app/warrantyBill/updateWarrantyBill adds',
  SHGL_getExceptionInfoList: 'GET app/ExceptionInfo/getList',
  SHGL_ycfk_saveVerify: 'GET app/ExceptionInfo/saveVerify',
  SHGL_ycfk_add: 'POST app/ExceptionInfo/insertExceptionInfo by userCode',
  getBackFactoryTimeByEId: 'POST app/factoryReset/getBackFactoryTimeByEId',
  SHGL_fcxx_submit: 'POST app/factoryReset/addFactoryTime',
  SHGL_fcxx_delete: 'POST app/factoryReset/deleteTime',
  SHGL_ycfk_update: 'POST app/ExceptionInfo/updateExceptionInfo by userCode',
  SHGL_ycfk_deleteImg: 'POST app/ExceptionInfo/deleteImg',
  SHGL_ycfk_getUnFeedBackOfAll: 'GET app/warrantyBill/getUnFeedBackOfAll by afterSalePersonId',
  SHGL_ycfk_getCustomer: 'GET app/customer/getAll',
  yhfksh_updateAudit: 'POST app/ExceptionInfo/updateAudit by userCode adds',
  SHGL_xysjtj_getData: 'GET app/warrantyBill/responseTimeStatistics',
  SHGL_wtlxtj_getData: 'GET app/ExceptionInfo/getQuestionTypeStatistics',
  SHGLXCJJ_getData: 'GET app/warrantyBill/getAppXcjjWBillMsg',
  SHGL_JDWH_getData: 'GET app/feedbackTableVindicate/getList by empNo',
  SHGL_JDWH_getById: 'POST app/feedbackTableVindicate/getById',
  SHGL_JDWH_submit: 'POST app/feedbackTableVindicate/updateFeedbackTableVindicate',
  SHGL_JDWH_oldList_getData: 'GET app/ExceptionInfo/queryAllOldOrder',
  WB_check_getList: 'GET product/checkrecord/getList by employeeNo',
  WB_check_selectfc: 'GET product/checkrecord/selectfc',
  WB_check_getLists: 'GET product/checkrecord/getLists by employeeNo',
  WB_check_getInfoByMachine: 'GET produce/eqpt/getInfoByMachine',
  WB_check_addRecord: 'POST product/checkrecord/insertProductCheckRecord flat',
  WB_check_saveRepair: 'POST produce/repair/saveRepair flat',
  WB_check_addException: 'POST product/excep/insertProductExceptionItem flat',
  WB_check_addResult: 'POST product/checkresult/insertCheckedResult flat',
  WB_check_checkComplete: 'POST product/checkrecord/updateProductCheckRecord flat',
  WB_check_getById: 'POST product/checkrecord/getById flat by employeeNo',
  WB_check_getEmployee: 'GET product/workmanage/getEmployee by employeeNo',
  WB_excep_getList: 'GET product/excep/getList by employeeNo',
  WB_excep_getById: 'POST product/excep/getById',
  WB_excep_update: 'POST product/excep/updateProductExceptionItem adds',
  WB_excep_updateSupervise: 'POST product/excep/updateSupervise by temEmployeeNo',
  WB_excepCheck_getExcepList: 'POST product/checkrecord/getExcepCheckList',
  WB_excepCheck_msgPush: 'GET product/checkrecord/msgPush by temEmployeeNo',
  WB_repair_getByMachineId: 'GET produce/eqpt/getByMachineId',
  WB_repair_submit: 'POST produce/repair/saveRepair',
  WB_repair_mylist: 'POST produce/repair/mylist by repairEmployeeNo',
  WB_repair_delete: 'POST produce/repair/delRepairRecord',
  WB_repair_detail: 'POST produce/repair/getById',
  WB_repair_stop_list: 'POST produce/repairStop/getList',
  WB_repair_stop: 'POST produce/repairStop/stopRecord',
  WB_repair_continue_stop: 'POST produce/repairStop/continueRecord',
  WB_repair_last_stop: 'POST produce/repairStop/getLastStopList',
  WB_repair_update: 'POST produce/repair/updateRepair',
  WB_repair_queryWXemplyee: 'GET produce/repair/queryWXemplyee',
  WB_notice_getList: 'GET product/notice/getList by employeeNo',
  YYCP_query: 'POST contract/getYyCgjhByConstruction',
  prodWeight_query: 'POST app/prodWeight/get json',
  prodWeight_update: 'POST app/prodWeight/update json',
  WB_notice_detail: 'POST product/notice/getById?id={infoId}',
  WB_excep_getList1: 'GET product/excep/getList1',
  WB_msg_getBadge: 'GET produce/message/countNoMessageNum by employeeNo',
  WB_msg_getList: 'POST produce/message/getList by recepeEmp',
  WB_msg_updateMsg: 'POST produce/message/updateProductNoticeMessage',
  WB_msg_config: 'POST product/workmanage/noPush by employeeNo',
  zlyh_list: 'POST danger/getList',
  zlyh_getFindList: 'POST danger/getFindList by applicant',
  getZjcyByEmpNo: 'GET appzjcy/getZjcyByEmpNo by empno',
  insertBapuAppZjcy: 'POST appzjcy/insertBapuAppZjcy by empno',
  getDeptSort: 'GET rydt/getDept',
  getUnApprovedList: 'POST processinfo/getUnApprovedList by empNo',
  getApprovedList: 'POST processinfo/getApprovedList by empNo',
  updateAuditType: 'POST processinfo/updateAuditType by empNo',
  updateAuditTypeDis: 'POST processinfo/updateAuditTypeDis by empNo',
  getUnApprovedDetail: 'POST processinfo/getUnApprovedDetail by empNo',
  getApprovedDetail: 'POST processinfo/getApprovedDetail by empNo',
  getListByShenhe: 'POST app/information/getList',
  getShenheDetail: 'POST app/information/getById',
  getListByBaoxiu: 'POST /app/warrantyBill/getList',
  getBidConList: 'POST /workorder/getBidConList by empNo',
  updateBidConInfo: 'POST workorder/updateBidConInfo',
  workorderGetBidConSubList: 'POST workorder/getBidConSubList',
  workorderInsertBidConInfo: 'POST workorder/insertBidConInfo',
  getwarrantyBillById: 'POST app/warrantyBill/getById',
  get_GCS_info: 'POST app/aftersaleuserDistri/getList',
  submitWarrant: 'POST app/warrantyBill/responseWarrantyBill',
  submitRepon: 'POST app/information/updateInformation by auditId adds',
  getYybxshList: 'POST /app/warrantyBill/getList',
  getUserInfo: 'GET app/CustomerHistory/getAll',
  getWarningInfo: 'GET app/warrantyBill/getAll',
  getfcfyDetailById: 'GET app/ExceptionInfo/getById',
  getFcTimes: 'GET app/factoryReset/getFcTimes',
  getUnCheckoutConfirm: 'GET refundHistory/getUnCheckoutConfirm',
  getEmpInfo: 'GET paymentHistory/getEmpInfo',
  insertBapuAppPaymentHistory: 'GET paymentHistory/insertBapuAppPaymentHistory adds',
  alipay: 'GET alipay/pay2',
  wxpay: 'GET wxpayController/appPay',
  getuserName: 'GET paymentHistory/getuserName by userCode',
  getCheckoutRefund: 'GET refundHistory/getCheckoutRefund',
  insertBapuAppRefundHistory: 'GET refundHistory/insertBapuAppRefundHistory',
  getByUserCode: 'GET refundHistory/getByUserCode',
  insertSxyjAudit: 'GET refundHistory/insertSxyjAudit',
  getUnCheckInConfirm: 'GET paymentHistory/getUnCheckInConfirm',
  qr_rz: 'GET paymentHistory/insertBapuAppPaymentHistory adds',
  getCheckInRegister: 'GET paymentHistory/getCheckInRegister',
  getCheckInById: 'GET paymentHistory/getCheckInById',
  insertDormRegister: 'GET paymentHistory/insertDormRegister adds',
  rzdj_selectInfo: 'GET paymentHistory/selectInfo',
  getAll_order: 'GET paymentHistory/getAll by userCode',
  getcrkfk: 'GET paymentHistory/getcrkfk by userCode',
  getcfcrk: 'GET paymentHistory/getcfcrk by userCode',
  subMit_crk: 'GET paymentHistory/insertBapuAppPaymentHistory adds',
  getBankType: 'GET refundHistory/getBankType',
  getProvince: 'GET refundHistory/getProvince',
  getCarRefund: 'GET refundHistory/getCarRefund by userCode',
  insertCrkRefundHistory: 'GET refundHistory/insertCrkRefundHistory adds',
  getBomInfo: 'GET otherinquire/getBomInfo',
  getItemInfo: 'GET otherinquire/getItemInfo',
  ins_getList: 'GET product/inspection/getList by employeeNo',
  ins_dclgetList: 'GET product/inspection/dclgetList by employeeNo',
  ins_getById: 'POST product/inspection/getById by employeeNo',
  updateProductInspection: 'POST product/inspection/updateProductInspection adds',
  getInfoByMachine: 'GET produce/eqpt/getInfoByMachine',
  insertProductInspection: 'POST product/inspection/insertProductInspection',
  pro_getList: 'GET product/inspection/getList by employeeNo',
  deleteProductInspection: 'POST product/inspection/deleteProductInspection',
  productInspectionUpdateChange: 'POST product/inspection/updateChange by changeUserId',
  msgPush: 'GET product/inspection/msgPush',
  getByMachineId: 'GET produce/repair/getByMachineId',
  queryOldRecordsByMachineId: 'POST produce/repair/queryOldRecordsByMachineId',
  get_repairById: 'POST produce/repair/getById',
  inspectionTop: 'GET product/inspection/inspectionTop',
  getAllNoTree: 'POST product/workmanage/getAllNoTree',
  getBX_SER: 'GET produce/repair/getNoComplete',
  queryOldRecords: 'GET produce/repair/queryOldRecords',
  getEmployee: 'POST product/workmanage/getEmployee by employeeNo',
  delRepairRecord: 'POST produce/repair/delRepairRecord',
  updateRepair: 'POST produce/repair/updateRepair',
  getNoComplete: 'GET product/inspection/getNoComplete',
  getExcepCheckList: 'POST product/checkrecord/getExcepCheckList',
  repairList: 'GET produce/repair/repairList',
  checkrecordmsgPush: 'POST product/checkrecord/msgPush by temEmployeeNo',
  superviseRepairRecord: 'POST produce/repair/superviseRepairRecord',
  eqmcheckUpdateDate: 'POST eqmcheck/updateDate by entryPerson',
  eqmcheckGetInfo: 'POST eqmcheck/getInfo',
  eqmcheckGetInfo1: 'POST eqmcheck/getInfo1',
  eqmcheckUpdateInvoice: 'POST eqmcheck/updateInvoice by entryPerson',
  eqmcheckGetStatus: 'POST eqmcheck/getStatus',
  eqmcheckGetRizhi: 'POST eqmcheck/getRizhi',
  eqmcheckGetEqmList: 'POST eqmcheck/getEqmList',
  eqmcheckGetInvoiceList: 'POST eqmcheck/getInvoiceList',
  eqmcheckGetAttachments: 'POST app/affixUploadInfo/getAttachments',
  eqmcheckDeleteAttachments: 'POST app/affixUploadInfo/deleteAttachments',
  getTcList: 'POST uftcwh/getList',
  getTcDetail: 'POST uftcwh/getById',
  getGwcList: 'POST uftcwh/getGwcList by dcrygh',
  insertGwc: 'POST uftcwh/insertGwc by dcrygh adds',
  deleteGwc: 'POST uftcwh/deleteGwc',
  insertGwcDd: 'POST uftcwh/insertGwcDd adds',
  insertDd: 'POST uftcwh/insertDd by dcrygh adds',
  deleteDd: 'POST uftcwh/deleteDd',
  updateGwcsl: 'POST uftcwh/updateGwcsl',
  getOrderList: 'POST uftcwh/getOrderList by dcrygh',
  orderZf: 'POST uftcwh/orderZf adds',
  insertBapuUfFkb: 'POST uftcwh/insertBapuUfFkb by ygh adds',
  getQjBaseInfo: 'POST qj/getQjBaseInfo by applicant',
  getQjList: 'POST qj/getList by applicant',
  getTotalDays: 'POST qj/getTotal by applicant',
  getIsSubmit: 'POST qj/getIsSubmit by applicant',
  insertbapuLeave: 'POST qj/insertbapuLeave by applicant adds',
  updatebapuLeave: 'POST qj/updatebapuLeave by applicant',
  sendErpDelAnnex: 'POST qj/sendErpDelAnnex',
  getZcCountList: 'POST report/getZcCountList',
  getZzCountList: 'POST report/getZzCountList',
  getStock: 'POST stock/getStock',
  getAllNum: 'POST stock/getAllNum',
  getStatisticInformation: 'POST ufygcgxxcx/getStatisticInformation by ygh',
  getCarDispatchList: 'POST drivingrecord/getList by empNo',
  addCarDispatchRecord: 'POST drivingrecord/insertqozDqDrivingRecord by empNo adds',
  editCarDispatchRecord: 'POST drivingrecord/updateqozDqDrivingRecord by empNo',
  getCarCheckList: 'POST carcheck/getList by empNo',
  getCheckList: 'POST carcheckitem/getList',
  editCarCheck: 'POST carcheck/updateqozDqCarcheckHead by empNo',
  addCarCheck: 'POST carcheck/insertqozDqCarcheckHead by empNo adds',
  getCheckAll: 'POST carcheck/getAll',
  getRecordAll: 'POST drivingrecord/getAll',
  getCarList: 'POST carinfo/getList',
  insertQozDqCarinfo: 'POST carinfo/insertQozDqCarinfo',
  updateQozDqCarinfo: 'POST carinfo/updateQozDqCarinfo',
  deleteQozDqCarinfo: 'POST carinfo/deleteQozDqCarinfo',
  eqmcheckDoUpload2: 'POST eqmcheck/doUpload2',
  personloanGetCurrentUnitList: 'POST personloan/getCurrentUnitList',
  personloanGetAccountMethodList: 'POST personloan/getAccountMethodList',
  personloanGetBusinessNumberList: 'POST personloan/getBusinessNumberList',
  personloanGetCanLoanMoney: 'POST personloan/getCanLoanMoney by empNo',
  personloanGetPersonInfo: 'POST personloan/getPersonInfo by empNo',
  personloanInsertPersonLoan: 'POST personloan/insertPersonLoan',
  personloanGetYinhangInfo: 'POST personloan/getYinhangInfo',
  personloanGetProvinceInfo: 'POST personloan/getProvinceInfo',
  eqmcheckGetZb: 'POST eqmcheck/getZb',
  salecontractBeginAudit: 'POST salecontractBeginAudit',
  salecontractDeletebaPuSaleContractInfo: 'POST salecontract/deletebaPuSaleContractInfo',
  salecontractgetList: 'POST salecontract/getList by contractCreateuser',
  getPeriodList: 'POST eqmcheck/getPeriod',
  getPatternList: 'POST eqmcheck/getFangan',
  getExamineeList: 'POST eqmcheck/getKaohe by empNo',
  updateScore: 'POST eqmcheck/updateScore by empNo',
  getSysFeeControl: 'POST appApply/getSysFeeControl',
  getSysFeeApply: 'POST appApply/getSysFeeApply by submitNo',
  insertSysFeeApply: 'POST appApply/insertSysFeeApply by submitNo adds',
  planGetmaintenance2: 'POST product/plan/getmaintenance2 form utf-8 by employeeNo',
  planGetmaintenance3: 'POST product/plan/getmaintenance3 form utf-8',
  planUpdateProductMaintenancePlan: 'POST product/plan/updateProductMaintenancePlan form utf-8',
  maintResultGetById: 'POST product/maintResult/getById form utf-8 by employeeNo',
  maintenanceGetById: 'POST product/maintenance/getById form utf-8',
  maintResultInsertProductMaintResult: 'POST product/maintResult/insertProductMaintResult form utf-8 adds',
  maintResultUpdateProductMaintResult: 'POST product/maintResult/updateProductMaintResult form utf-8',
  maintResultUpdatePlanEnd: 'POST product/maintResult/updatePlanEnd form utf-8',
  grplanGetList: 'POST product/plan/grgetList form utf-8',
  planGetList: 'POST product/plan/getList form utf-8 by employeeNo',
  planUpdateProductMaintenancePlanEvaluate: 'POST product/plan/updateProductMaintenancePlanEvaluate form utf-8 adds',
  planUpdatePrecisePlanEnd: 'POST product/plan/updatePrecisePlanEnd form utf-8 adds',
  planGetmaintenance: 'POST product/plan/getmaintenance form utf-8',
  workmanageGetEmployee: 'POST product/workmanage/getEmployee form utf-8 by employeeNo',
  applyInsertPlanExchange: 'POST product/apply/insertPlanExchange form utf-8 by employeeNo adds',
  planGetById: 'POST product/plan/getById form utf-8',
  applyQueryList: 'POST product/apply/queryList form; by employeeNo',
  applyGetDetail: 'GET product/apply/getById form;',
  applyApprovalPass: 'GET product/apply/updateProductPlanExchange form; by employeeNo',
  applyApprovalReject: 'GET product/apply/deleteProductPlanExchange form; by employeeNo',
  getByParam: 'POST produce/part/getByParam json',
  WxParamAdd: 'GET produce/subscri/insertnew',
  WxParamList: 'GET produce/subscri/wuliaoList',
  WxSubmitSubscribe: 'GET produce/subscri/audit adds',
  WxSubmitUpdate: 'GET produce/subscri/updatenew',
  WxSubmitchangeBJ: 'GET produce/subscri/changeBJ',
  WxParamDle: 'GET produce/subscri/deletenew',
  getApply: 'GET produce/subscri/repairList',
  BjAudit: 'GET produce/subscri/audit adds',
  JJB_JB: 'GET produce/shift/insertShiftRecord by employeeNo',
  JJB_CHAXUN: 'GET produce/shift/queryRecentlyShiftByMachineId by employeeNo',
  getDeptForWI: 'POST processinfo/getDeptForWI',
  getEmpForWIByDeptNo: 'POST processinfo/getEmpForWIByDeptNo',
  getPushMessageOfOwner: 'POST app/push/message/getPushMessageOfOwner by acceptId',
  getMessageNum: 'POST app/push/message/getMessageNum by acceptId',
  readPushMessage: 'POST app/push/message/readPushMessage',
  getPersonInfo: 'POST empBook/getPersonInfo by employeeNo',
  empBookSign: 'POST empBook/insertBook by employeeNo',
  getBookCount: 'POST empBook/getBookCount by employeeNo',
} as const

/** The EHS server in use at the moment of the call. */
const ehs = {
  LYB_addMessage: 'POST /app/ehs/ehsAppLiuyan/add json utf-8 adds',
  riskTableList: 'POST app/ehs/ehsRisk/riskTableList/{userId} by userId',
  getNewDeptSelectData: 'GET app/ehsDictionaryInterface/getNewDeptSelectData/{userId} by userId',
  getComlist: 'GET app/ehsDictionaryInterface/getcomlist/{userId} by userId',
  getahbDeptSelectData: 'GET app/ehsDictionaryInterface/getahbDeptSelectData/{comid}',
  selectParentAndChildById: 'GET app/ehsDictionaryInterface/selectParentAndChildById/{userId} by userId',
  selectRiskClassify: 'POST app/ehs/ehsRisk/selectRiskClassify',
  get_list: 'POST app/ehs/ehsRisk/list json utf-8',
  getUpdateRiskMsgById: 'GET app/ehs/ehsRisk/getUpdateRiskMsgById',
  selectApprovalLogByRiskId: 'GET app/ehs/ehsRisk/selectApprovalLogByRiskId/{id}',
  approvalRisk: 'POST app/ehs/ehsRisk/approvalRisk json utf-8 by realityApproval adds',
  TaskTable: 'POST /app/ehs/ehsRisk/TaskTable/{userId} by userId',
  TaskDownTable: 'POST /app/ehs/ehsRisk/TaskDownTable/{deptId}',
  ehsOccuHealth: 'GET app/ehsOccuHealth/list',
  selectById: 'GET app/ehsOccuHealth/selectById form utf-8',
  getInspectionLogTaskList:
    'GET app/ehs/ehsInspectionLog/getInspectionLogTaskList/{userId}/{type}/{rowStart}/{rowEnd} by userId',
  waitList: 'GET app/ehsSpecialEquipment/waitList/{userId}/{type}/{rowStart}/{rowEnd} by userId',
  queryMyLogNum: 'GET app/ehs/ehsInspectionLog/queryMyLogNum/{userId} by userId',
  queryMyLogNum2: 'GET app/ehsSpecialEquipment/queryMyLogNum/{userId} by userId',
  getDeptSelectData: 'GET app/ehs/ehsInspectionLog/getDeptSelectData/{id}',
  queryManagerUser: 'GET app/ehs/ehsInspectionLog/queryManagerUser/{id}/{deptId}',
  inspectionTransfer: 'GET app/ehs/ehsInspectionLog/inspectionTransfer form utf-8 adds',
  selectImage: 'GET app/ehs/ehsInspectionLog/selectImage/{riskTaskId}',
  insertImage: 'POST app/ehs/ehsInspectionLog/insertImage form utf-8 adds',
  getNowUserInspectionLogMsgByRiskId:
    'GET app/ehs/ehsInspectionLog/getNowUserInspectionLogMsgByRiskId by inspectionUserId',
  getByRiskId: 'GET /app/ehsSpecialEquipment/getContentById',
  getEhsHiddenDangerLevellist: 'GET app/ehsDictionaryInterface/getEhsHiddenDangerLevellist form utf-8',
  selectAcceptorNames: 'POST app/ehsHiddenTroubleAccount/selectAcceptorNames',
  getEhsPunishStandardlist: 'GET app/ehsDictionaryInterface/getEhsPunishStandardlist form utf-8',
  partyTheThird: 'GET app/highRiskRecord/partyTheThird form utf-8',
  setUserIdDeptByEmpNo: 'GET app/ehsHiddenTroubleAccount/setUserIdDeptByEmpNo/{userNo}',
  setUserIdDeptByEmpNoOrName: 'GET app/ehsHiddenTroubleAccount/setUserIdDeptByEmpNoOrName/{userId}/{companyId}',
  spotCheckMsg: 'POST app/ehs/ehsInspectionLog/spotCheckMsg form utf-8 adds',
  spotCheckMsg1: 'POST app/ehsSpecialEquipment/result form utf-8',
  spotCheckMsgNew: 'POST app/ehs/ehsInspectionLog/spotCheckMsgNew form utf-8 adds',
  cancelTask: 'POST app/ehs/ehsInspectionLog/cancelTask/{id}',
  selectAcceptorName: 'POST app/ehsHiddenTroubleAccount/selectAcceptorName form utf-8',
  getYHDJ: 'POST app/ehsDictionaryInterface/getEhsHiddenDangerLevellist form utf-8',
  getEhsRiskDangerTypelist: 'POST app/ehsDictionaryInterface/getEhsRiskDangerTypelist form utf-8',
  getCLFS: 'POST app/ehsDictionaryInterface/getEhsPunishStandardlist form utf-8',
  subMitaddSave: 'POST app/ehsHiddenTroubleAccount/addSave form utf-8 adds',
  subMitaddSaveNew: 'POST app/ehsHiddenTroubleAccount/addSaveNew json utf-8 adds',
  troubleTabCount: 'POST app/ehsHiddenTroubleAccount/tabList form utf-8 by loginUserId',
  getEhsHiddenDangerClass: 'POST app/ehsDictionaryInterface/getEhsHiddenDangerClass form utf-8',
  applylist: 'GET app/ehs/ehsInspectionLog/applylist form utf-8 by applyUserId',
  getEhsBreakRulesClass: 'POST app/ehsDictionaryInterface/getEhsBreakRulesClass form utf-8',
  getEhsHdBreakTypeList: 'POST app/ehsHdBreakType/list form utf-8',
  ehsHiddenTroubleAccountFindHiddenList: 'POST app/ehsHiddenTroubleAccount/findHiddenList by findUser',
  ehsHiddenTroubleAccountTroubleList: 'POST app/ehsHiddenTroubleAccount/troubleList',
  ehsHiddenTroubleAccountTroubleNewList: 'POST app/ehsHiddenTroubleAccount/troubleNewList by loginUserId',
  ehsHiddenTroubleAccountGetDangerById: 'POST app/ehsHiddenTroubleAccount/getDangerById',
  ehsInspectionLogTaskTable: 'POST /app/ehs/ehsInspectionLog/TaskTable/{userId} by userId',
  ehsInspectionLogTaskDownTable: 'POST /app/ehs/ehsInspectionLog/TaskDownTable/{deptId}',
  ehsInspectionLogSelectUser: 'GET app/ehs/ehsInspectionLog/selectUser/{userId}/{loginUserId} by userId',
  ehsInspectionLogUpdateLogTaskDate:
    'GET app/ehs/ehsInspectionLog/updateLogTaskDate/{userId}/{day}/{a1} by userId adds',
  ehsInspectionLogQueryRecordList: 'GET app/ehs/ehsInspectionLog/queryRecordList/{rowStart}/{rowEnd}',
  ehsInspectionLogUpdateTaskDate: 'GET /app/ehs/ehsInspectionLog/updateTaskDate/{userId}/{day} by userId adds',
  ehsInspectionLogGetAuditList:
    'GET app/ehs/ehsInspectionLog/getAuditList/{userId}/{type}/{rowStart}/{rowEnd} by userId',
  ehsInspectionLogAuditConsent: 'GET app/ehs/ehsInspectionLog/auditConsent/{userId}/{auditId} by userId',
  ehsInspectionLogRefuse: 'GET app/ehs/ehsInspectionLog/refuse/{userId}/{auditId}/{rejectCause} by userId',
  ehsDictionaryInterfaceGetehsOperationTypeList: 'POST app/ehsDictionaryInterface/getehsOperationTypeList',
  ehsEquipmentInspectionList: 'POST app/ehsEquipmentInspection/list',
  ehsEquipmentInspectionGetquipmentById: 'GET app/ehsEquipmentInspection/getquipmentById',
  ehsRiskTableDeptList: 'POST app/ehs/ehsRisk/TableDeptList/{userId} by userId',
  ehsRiskHiddenTableList: 'POST app/ehs/ehsRisk/hiddenTableList/{userId} by userId',
  ehsRiskRiskTableList: 'POST app/ehs/ehsRisk/RiskTableList/{userId} by userId',
  ehsInspectionLoGqueryRecordAudit: 'POST app/ehs/ehsInspectionLog/queryRecordAudit by userId',
  ehsInspectionLogApply: 'POST app/ehs/ehsInspectionLog/apply/{id}',
  ehsInspectionLogReject: 'POST app/ehs/ehsInspectionLog/reject/{id}',
  ehsApplicationExtensionList: 'POST app/ehsApplicationExtension/list by userId',
  ehsApplicationExtensionRemove: 'GET app/ehsApplicationExtension/remove',
  ehsApplicationExtensionEdit: 'GET app/ehsApplicationExtension/edit',
  ehsRiskHiddenList: 'POST app/ehs/ehsRisk/hiddenList/{userId} by userId',
  ehsHiddenTroubleAccountTroubleListByDeptId: 'POST app/ehsHiddenTroubleAccount/troubleListByDeptId json utf-8',
  ehsHiddenTroubleAccountSelectCurrentDeptByUser: 'GET app/ehsHiddenTroubleAccount/selectCurrentDeptByUser/{id}',
  ehsInspectionLogQueryManagerUser: 'POST app/ehsHiddenTroubleAccount/queryManagerUser/{id}/{deptId}/{isSelectSelf}',
  ehsHiddenTroubleAccountEdit: 'POST app/ehsHiddenTroubleAccount/edit json utf-8 adds',
  ehsHiddenTroubleAccountEditNew: 'POST app/ehsHiddenTroubleAccount/editNew json utf-8 adds',
  ehsExaminationPaperAdd: 'POST app/ehsExaminationPaper/add',
  ehsHiddenTroubleAccountGetPrincipal: 'POST app/ehsHiddenTroubleAccount/getPrincipal form utf-8',
  ehsHiddenTroubleAccountupdateHiddenDangerById:
    'POST app/ehsHiddenTroubleAccount/updateHiddenDangerById form utf-8 adds',
  ehsApplicationExtensionAdd: 'POST app/ehsApplicationExtension/add form utf-8 adds',
  ehsHiddenTroubleAccountQuerySafeUserByHiddenId:
    'POST app/ehsHiddenTroubleAccount/querySafeUserByHiddenId/{id} flat utf-8',
  selectHiddenDangerInfoById: 'POST app/ehsHiddenTroubleAccount/selectHiddenDangerInfoById flat utf-8',
  ehsHiddenTroubleAccountApply: 'POST app/ehsHiddenTroubleAccount/apply form utf-8 adds',
  userRecord_user: 'POST app/teAppCredit/getMyDetailInfo/{id} form; by id',
  getBase_info: 'GET ehs/ehsSpecialEquipment/list?userId={id} form; by userId',
} as const

/** The same, without the company query string. */
const ehsPlain = {
  teThreeLevelQueryTodo: 'POST app/ehs/teThreeLevel/queryTodo/{userId} form; by userId',
  teThreeLevelRecordaddSave: 'POST app/ehs/teThreelevelRecord/addSave form;',
  queryThreeLevelType: 'POST app/ehs/teThreeLevel/queryThreeLevelType form;',
  queryThreeLevelRecordById: 'POST app/ehs/teThreelevelRecord/queryThreeLevelRecordById form;',
  queryThreeLevelRecordByIdLevel: 'POST app/ehs/teThreelevelRecord/queryThreeLevelRecordByIdLevel form;',
  queryThreeLevelUserListByLoginUserId:
    'POST app/ehs/teThreeLevelUser/queryThreeLevelUserListByLoginUserId form; by loginUserId',
  queryThreeLevelUserById: 'POST app/ehs/teThreeLevelUser/queryThreeLevelUserById form;',
  queryMyThreeLevelUser: 'POST app/ehs/teThreeLevelUser/list form; by userId',
  teThreeLevelUseraddSave: 'POST app/ehs/teThreeLevelUser/addSave form; adds',
  teThreeLevelUserEndUser: 'POST app/ehs/teThreeLevelUser/endUser form; adds',
  teThreeLevelUseraddRemove: 'POST app/ehs/teThreeLevelUser/remove form;',
  getehsDeptList: 'GET app/system/ehsDept/list form;',
  getUserByDeptId: 'GET app/system/ehsUser/getUserByDeptId form;',
  teThreeLevelUseraddEdit: 'POST app/ehs/teThreeLevelUser/edit form;',
  selectType: 'GET app/highRiskRecord/selectType json utf-8',
  submit_apply: 'POST app/highRiskRecord/apply json utf-8 by employeeno adds',
  get_jianhu: 'GET /app/highRiskRecord/partyTheThird json utf-8',
  queryUserDept: 'POST app/ehsHiddenTroubleAccount/queryUserDept/{selectId} json utf-8',
  addhighRiskImg: 'POST app/highRiskRecord/addhighRiskImg form utf-8',
  gwzy_taskList: 'POST app/highRiskRecord/highRiskList json utf-8 by userId',
  gethighRiskData: 'POST app/highRiskRecord/gethighRiskData/{id} json utf-8',
  queryManagerDept: 'GET app/highRiskRecord/queryManagerDept/{deptId} json utf-8',
  RecordqueryManagerUser: 'GET app/highRiskRecord/queryManagerUser/{id}/{deptId} json utf-8',
  RecordselectImage: 'GET app/highRiskRecord/selectImage/{highriskLogId} json utf-8',
  highRiskRecord_img: 'POST app/highRiskRecord/insertImage form utf-8 adds',
  spotHighRiskCheckMsg: 'POST app/ehs/ehsInspectionLog/spotHighRiskCheckMsg form utf-8 adds',
  getInspectionLogContentMessageByTaskId:
    'POST app/highRiskRecord/getInspectionLogContentMessageByTaskId/{highriskLogId} json utf-8',
  gwzy_initdeptLevel: 'GET app/highRiskRecord/initdeptLevel/{userId} by userId',
  gwzy_getHighriskById: 'GET app/highRiskRecord/getHighriskById',
  updateHighRiskToVoid: 'POST app/highRiskRecord/toVoid adds',
  gwzy_initSelect: 'GET app/highRiskRecord/applicationForHighRiskOperation/{userId} by userId',
  get_height_list: 'GET app/highRiskRecord/list by confirmingPerson',
  get_height_ListToBeVoided: 'GET app/highRiskRecord/ListToBeVoided/{}',
  selectWorkAcceptorName: 'GET app/ehsHiddenTroubleAccount/selectWorkAcceptorName',
  selectAnDeptUser: 'POST app/ehsHiddenTroubleAccount/selectAnDeptUser',
  selectDeptUser: 'GET app/highRiskRecord/selectDeptUser/{}',
  selectAcceptorDeptUser: 'POST app/ehsHiddenTroubleAccount/selectAcceptorDeptUser',
  updateHighRisk: 'POST app/highRiskRecord/updateHighRisk adds',
  selectMaxFlowNumById: 'POST app/highRiskRecord/selectMaxFlowNumById',
  gwzy_submitApply: 'POST app/highRiskRecord/saveEhsHighriskOperation form utf-8 adds',
  gwzy_addhighRiskImg: 'POST app/highRiskRecord/addhighRiskImg',
  gwzy_initSelect11111: 'GET app/highRiskRecord/applicationForHighRiskOperation',
  gwzy_initSel11ect: 'GET app/highRiskRecord/applicationForHighRiskOperation',
  gwzy_initSe1111lect: 'GET app/highRiskRecord/applicationForHighRiskOperation',
  gwzy_initS111elect: 'GET app/highRiskRecord/applicationForHighRiskOperation',
  gwzy_queryMyLogNum: 'GET app/highRiskRecord/queryMyLogNum/{userId} by userId',
  gwzy_getInspectionLogTaskList:
    'GET app/highRiskRecord/getInspectionLogTaskList/{userId}/{type}/{rowStart}/{rowEnd} by userId',
  gwzy_cancelTask: 'GET app/ehs/ehsInspectionLog/cancelTask/{Id}',
} as const

/** The first EHS server, whichever is in use, unless the caller names another by `baseUrl`. */
const ehsFirst = {
  LYB_detail: 'GET app/ehs/ehsAppLiuyan/LybDetail',
  LYB_removeMessage: 'GET /app/ehs/ehsAppLiuyan/remove',
  LYB_pushMessage: 'POST app/ehs/ehsAppLiuyanTuisong/add adds',
  LYB_selectTNameByIds: 'POST app/ehs/ehsAppLiuyan/selectTNameById',
  LYB_getDeptSelectData: 'GET app/ehsDictionaryInterface/getNewDeptSelectData',
  LYB_selectJName: 'GET app/ehs/ehsAppLiuyan/selectJName',
  LYB_getList: 'GET app/ehs/ehsAppLiuyan/list by userId',
  LYB_To_Message_list: 'GET app/ehs/ehsAppLiuyan/tolist by userId',
  LYB_To_Message_info: 'GET app/ehs/ehsAppLiuyan/view',
  getFaultTypeList: 'GET app/productFaultType/list',
  getUserByParentDeptId: 'GET app/system/ehsUser/getUserByParentDeptId',
} as const

const train = {
  train_myTrain_list: 'GET app/teTrain/getMyTrainPlanList by trainUserId',
  train_myTrain_types: 'GET app/teTrain/getAllTrainType',
  train_myTrain_detail: 'GET app/teTrain/getDetailById/{trainId}/{userId} by userId',
  train_myTrain_edit: 'POST app/teUserTrainDetail/edit by userId',
  train_myTrain_getQuestions: 'POST app/teChapterQuestion/getChapterQuestionByChapterId/{chapterId}',
  train_myTrain_finish: 'POST app/teTrain/creditsAndPreiodHandle/{id} by userNumber',
  train_myTrain_startStudy: 'GET app/teUserTrainDetail/addOrUpdateUserTrainMsg by userId',
  kaoshi_list: 'GET app/teAchievement/list by userCode',
  exam_getQuestion: 'GET app/teQuestion/list',
  exam_getQuestionByDetail: 'GET app/teQuestion/listByDetail by createPerson',
  exam_saveAnswer: 'GET app/teAnswerDetail/saveAnswer by userCode',
  exam_editAnswer: 'GET app/teAnswerDetail/editAnswer by userCode',
  exam_showAnswer: 'GET app/teAnswerDetail/showAnswer by userCode',
  exam_handIn: 'GET app/teAnswerDetail/handIn by userCode adds',
  jifen_list: 'GET app/teAppCredit/list by userNumber',
  getUserCreditByUserNumber: 'POST app/teAppCredit/getUserCreditByUserNumber by userNumber',
} as const

const aux = {
  sendAppMes: 'POST smsInterface/sendAppMes default',
  sendSmsPassword: 'POST smsInterface/sendFindPassMes default',
  MAZ_query: 'POST qozInterface/getMazInfo json',
  insertQddk: 'POST qozweb/qddk/insertQddk json by empNo',
  getQddk: 'POST qozweb/qddk/getQddk json by empNo',
} as const

const ipLookup = { getIp: 'GET json/?lang=zh-CN default' } as const

const mapService = { getAddress: 'GET v3/geocode/regeo default' } as const

const distribution = { pgyerGetAppBuilds: 'POST apiv2/app/builds' } as const

/** Addresses of outside systems' pages, by the menu code of the system. */
const integrations: Record<string, string> = {
  crm: 'bapucrm/getCrmUrl',
  ZHZJPT: 'bapuZHZJSystem/getZHZJPTUrl',
  YKTPT: 'bapuYktTerrace/getYktPTUrl',
  YKTZHSD: 'bapuYktTerrace/getYktZhsdUrl',
  YKTPTFK: 'bapuYktTerrace/getYktPTFKUrl',
  YKTHYGL: 'bapuYktTerrace/getYktHYGLUrl',
  YKTWDHY: 'bapuYktTerrace/getYktWDHYUrl',
  OAPT: 'bapuOAMessage/getOAPTUrl',
  OAGWPT: 'bapuOAMessage/getOAGWPTUrl',
  CLPT: 'bapuAppTravel/getTravelOnBusinessUrl',
  mes: 'bapumes/getMesUrl',
  FKPT: 'bapuAppTravel/getFKUrl',
  HRPT: 'bapuAppTravel/getHRPTUrl',
  HRJLR: 'bapuAppTravel/getHRJLRUrl',
  HRPX: 'bapuAppTravel/getHRPXUrl',
  ZHGC: 'bapuAppTravel/getYYSFUrl',
  HRTTQ: 'bapuAppTravel/getHRTTQUrl',
  HRZMSQ: 'bapuAppTravel/getHRZMSQUrl',
  HRGRDA: 'bapuAppTravel/getHRGRDAUrl',
  HRWYLZ: 'bapuAppTravel/getHRWYLZUrl',
  HRWSMSG: 'bapuAppTravel/getHRWSMSGUrl',
  HRJBSQ: 'bapuAppTravel/getHRJBSQUrl',
  HRQJSQ: 'bapuAppTravel/getHRQJSQUrl',
  HRXJ: 'bapuAppTravel/getHRXJUrl',
  HRGZCX: 'bapuAppTravel/getHRGZCXUrl',
  HRRXCX: 'bapuAppTravel/getHRRXCXUrl',
  HRKQCX: 'bapuAppTravel/getHRKQCXUrl',
  HRWYTJ: 'bapuAppTravel/getHRWYTJUrl',
  HRWYBK: 'bapuAppTravel/getHRWYBKUrl',
  HRCCSQ: 'bapuAppTravel/getHRCCSQUrl',
  HRSRZMSQ: 'bapuAppTravel/getHRSRZMSQUrl',
  HRQJQR: 'bapuAppTravel/getHRQJQRUrl',
}

/** Approvals of outside systems, with the fields that name the caller; whoever calls gives the address. */
const relayed = {
  'bapuOAMessage/getList': 'approverId',
  'bapuOAMessage/getOpenOAptApproverUrl': 'approverId',
  'bapuOAMessage/batchApprove': 'approverId',
  'bapuAppTravel/getList': 'approverId',
  'bapuAppTravel/batchApprove': 'approverId',
  'bapuAppTravel/getFkList': 'approverId',
  'bapuAppTravel/batchFkApprove': 'approverId,approver,operator',
  'bapuAppTravel/getCrmList': 'approverId',
  'bapuAppTravel/getScmList': 'approverId',
  'bapuZHZJSystem/getList': 'approverId',
}

const FORM = 'application/x-www-form-urlencoded'

const contentTypes: Record<string, string> = {
  form: FORM,
  'form;': FORM + ';',
  'form utf-8': FORM + '; charset=utf-8',
  flat: FORM,
  'flat utf-8': FORM + '; charset=utf-8',
  json: 'application/json',
  'json utf-8': 'application/json; charset=utf-8',
  default: 'application/json; charset=UTF-8',
}

/** The setting that holds a server's root. */
export type RootKey =
  | 'baseUrl'
  | 'ehsBaseUrl'
  | 'ehsBaseUrl_qoz'
  | 'trainBaseUrl'
  | 'auxBaseUrl'
  | 'ipBaseUrl'
  | 'mapBaseUrl'
  | 'distBaseUrl'

interface Block {
  root: RootKey
  /** false: the company query string is left off. */
  company?: false
  body?: string
  calls: Record<string, string>
}

const blocks: Block[] = [
  { root: 'baseUrl', calls: erp },
  { root: 'ehsBaseUrl', calls: ehs },
  { root: 'ehsBaseUrl', company: false, calls: ehsPlain },
  { root: 'ehsBaseUrl_qoz', calls: ehsFirst },
  { root: 'trainBaseUrl', company: false, body: 'form;', calls: train },
  { root: 'auxBaseUrl', calls: aux },
  { root: 'ipBaseUrl', calls: ipLookup },
  { root: 'mapBaseUrl', company: false, calls: mapService },
  { root: 'distBaseUrl', calls: distribution },
]

export type ErpName = keyof typeof erp | 'getIntegrationUrl'
export type EhsName = keyof typeof ehs | keyof typeof ehsPlain | keyof typeof ehsFirst | 'gwzy_queryManagerUser'
export type TrainName = keyof typeof train
export type AuxName = keyof typeof aux
export type OutsideName = keyof typeof ipLookup | keyof typeof mapService | keyof typeof distribution
/** Calls whose address is given by the caller. */
export type CallerName = 'customRequest' | 'approveIntegration' | 'CUSTOM'
export type EndpointName = ErpName | EhsName | TrainName | AuxName | OutsideName | CallerName

type Calls<Table> = Table[keyof Table]
type PiecesOf<Call> = Call extends `${string}{${infer Piece}}${infer Rest}` ? Piece | PiecesOf<Rest> : never
/** What the address of some call is made of. */
export type Piece =
  | PiecesOf<
      Calls<typeof erp> | Calls<typeof ehs> | Calls<typeof ehsPlain> | Calls<typeof ehsFirst> | Calls<typeof train>
    >
  | ('method' | 'url' | 'contentType' | 'notCompany')

export interface UrlEntry {
  method: string
  /** Relative to the root, or absolute. */
  url: string
  contentType: string
  /** A form whose nested values go as one text each, not under names like "a[b]". */
  flat?: boolean
  root: RootKey
  /** A root given by the caller, in place of `root`. */
  baseUrl?: string
  /** Whether the company query string is appended. */
  company: boolean
  /** The field or piece that names the caller. */
  by?: string
  /** It always files something new or decides. */
  adds?: boolean
}

const erpForm = { method: 'GET', contentType: FORM, root: 'baseUrl', company: true } as const

const userFieldOf = (path: string) => (path.startsWith('bapuYktTerrace/') ? 'empNo' : 'toUserId')

/** The calls whose address is more than a path with pieces. */
const special: Record<string, (options: any) => UrlEntry | undefined> = {
  customRequest: ({ method, url, contentType }) => ({
    ...erpForm,
    method: method || 'GET',
    url,
    contentType: contentType || FORM,
  }),
  approveIntegration: ({ url, contentType }) => ({
    ...erpForm,
    method: 'POST',
    url,
    contentType: contentType || FORM,
  }),
  CUSTOM: ({ method = 'GET', url, contentType = FORM, baseUrl, notCompany }) => ({
    ...erpForm,
    method,
    url,
    contentType,
    baseUrl,
    company: !notCompany,
  }),
  getIntegrationUrl({ type, userId }) {
    if (!Object.hasOwn(integrations, type)) return
    const path = integrations[type]
    return { ...erpForm, url: `${path}?${userFieldOf(path)}=${encodeURIComponent(userId)}` }
  },
  gwzy_queryManagerUser: ({ type, id }) => ({
    ...erpForm,
    method: 'POST',
    url: `app/ehsHiddenTroubleAccount/${type == 2 ? 'queryUserDept' : 'queryUser'}/${encodeURIComponent(id)}`,
    root: 'ehsBaseUrl',
    company: false,
  }),
}

function read(block: Block, call: string): UrlEntry {
  const parts = /^(\S+) (\S+)(?: (?!by |adds$)(.+?))?(?: by (\S+))?( adds)?$/.exec(call)!
  const [, method, url, body = block.body ?? 'form', by, adds] = parts
  const { root, company = true } = block
  return {
    method,
    url,
    contentType: contentTypes[body],
    flat: body.startsWith('flat'),
    root,
    company,
    by,
    adds: !!adds,
  }
}

/** No server takes a path with line breaks or backslashes, which a reason may have that somebody typed. */
const inPath = (value: unknown) => encodeURIComponent(String(value ?? '').replace(/[\\\p{Cc}]+/gu, ' '))

/** How a named call is made with these options, or nothing when there is no such call. */
export function endpoint(name: string, options: any = {}): UrlEntry | undefined {
  if (Object.hasOwn(special, name)) return special[name](options)
  const block = blocks.find(({ calls }) => Object.hasOwn(calls, name))
  if (!block) return
  const found = read(block, block.calls[name])
  found.url = found.url.replace(/\{(\w*)\}/g, (_, piece) => inPath(piece ? options[piece] : options))
  if (name === 'login') found.company = false
  if (options.baseUrl) found.baseUrl = options.baseUrl
  return found
}

/** All calls with a path of their own, the pieces still in braces; a name with several paths comes several times. */
export function endpointTemplates(): (UrlEntry & { name: EndpointName })[] {
  const plain = blocks.flatMap(block =>
    Object.entries(block.calls).map(([name, call]) => ({ name: name as EndpointName, ...read(block, call) })),
  )
  return [
    ...plain.map(one => (one.name === 'login' ? { ...one, company: false } : one)),
    ...Object.values(integrations).map(url => ({
      ...erpForm,
      name: 'getIntegrationUrl' as const,
      url,
      by: userFieldOf(url),
    })),
    ...Object.entries(relayed).map(([url, by]) => ({
      ...special.approveIntegration({ url })!,
      name: 'approveIntegration' as const,
      by,
    })),
    ...['queryUserDept', 'queryUser'].map(path => ({
      ...special.gwzy_queryManagerUser({})!,
      name: 'gwzy_queryManagerUser' as const,
      url: `app/ehsHiddenTroubleAccount/${path}/{id}`,
    })),
  ]
}
