// Which buttons the demo companies offer, as their administrators would group them: menu code, name, companies
// (group, hydraulics, supply and sales), buttons. Between them the companies hold every button that the app knows.

type Group = [code: string, name: string, companies: string, buttons: string]

export const approveGroups: Group[] = [
  ['SP_ZJ', '资金费用', '100 105 125', 'JK TRIP_TRANS BX CHECK_TRANS ZJ_JELIMIT ACCOUNT_BUDGET PROJECT_ZJJH'],
  ['SP_FK', '付款与票据', '100 125', 'BUY_RULE YQZLSP 1YQZLSP ZQZY BUDGET_ADD BUY_FOLD BAPU_HMD BUY_PAYBILL'],
  [
    'SP_RZ',
    '人力资源',
    '100 105',
    'BAPU_LEAVE BC JB JBF HES_REQ BAPU_GWBD GWBD WAGE_GZ1 WAGE_GZ2 WAGE_GZ3 BAPU_REWARD BAPU_REWARD_DEPT',
  ],
  ['SP_HQ', '宿舍与车卡', '100', 'CHECK_IN CHECK_OUT CHECK_OUT2 DOOR_CARINOUT DOOR_CARUNINOUT'],
  [
    'SP_CG',
    '采购与供应商',
    '100 125',
    'PUR_REQ PLAN_LIST PUR_ORDER BB GET_DETAIL GET_DETAIL_SS SUPPLY_APPLY SUPPLY_BG PUR_MZ WIPE_ACC',
  ],
  [
    'SP_HT',
    '销售合同',
    '100 125',
    'XSHT CONTRACT_BG CONTRACT_SIGN HTSX HTBGSX HT CONTRACT_BG_OTHER CON_ALTER BAPU_SALE PRICE_SHEET BAPU_PC TCFQ',
  ],
  ['SP_TB', '投标与风险', '100 125', 'TBSH TENDER_APP TENDER_PSJL ZJCS FXPG_YC RCFXSP BAPU_BAOHAN zbsp zbwj dbsp lxsp'],
  ['SP_ZD', '指定申请', '125', 'ZDSQXS ZDSQSJ ZDSQJC DESIGN_AUDIT ZDSQBZXS'],
  ['SP_JJ', '基建', '100', 'ORDER1 ORDER2 ORDER3 ORDER4 INVOICE_HEAD_JJ'],
  ['SP_SB', '设备与信息', '100 105', 'SBWX SBBD SBDB BD_JSJXQ BD_JSJWX BAPU_YCJR YEBLSJH YEBLSJH1 XXZXCK'],
  [
    'SP_WL',
    '物料',
    '100 105',
    'PLAN_ITEM1 PLAN_ITEM2 LDSP2 ZJLL DEPT_RATION_ADD ITEM_CODE ITEM_NOPRICE WSC_ITEMREP ITEM_REPLACE ADD_CL2 ADD_CL MU_CL CLCS PUT_SELL1 PUT_SELL2',
  ],
  [
    'SP_WW',
    '委外与工时',
    '105 125',
    'W1 W4 WWHTQP CZWW CZWW1 CZWW2 WWJH WWJH1 WWJH2 WSC_INOUT WSC_INOUT1 WSC_ADDTIME WLHGY WLHSJ DB_PRICE GSJS',
  ],
  [
    'SP_ZL',
    '质量',
    '100 105',
    'YSSQ_ZZ YSSQ_SC YSSQ_ZL YCZL1 YCZL CEM_QUA1 CEM_QUA BAPU_ZLWT CPJS CPZLZZ CPZLSZ CPZLZL CPZLSC ZLYSZL ZLYSZG ZLYSWC',
  ],
  ['SP_FY', '发运与门禁', '100 125', 'FYHT FYDSH AUDIT_TRANS PACK_BILL BAPU_JTFY MAT_OUT CMZFX CMFX FZSQ L_DOOR_WL'],
  ['SP_BH', '便函与精益', '100 105', 'BHSH BHBL WDDB BASP'],
  ['SP_JC', '其它系统的审批', '100 105 125', 'OASPLB CLSPLB FKSPLB ZHZJSPLB CRMSPLB SCMSPLB HRSPLB YKTPTFK'],
  [
    'SP_PT',
    '平台入口',
    '100 105 125',
    'crm OAPT OAGWPT CLPT FKPT HRPT HRJLR ZHGC mes ZHZJPT YKTPT YKTZHSD YKTHYGL YKTWDHY',
  ],
]

export const queryGroups: Group[] = [
  ['CX_GR', '个人', '100 105 125', 'GRXX GZSR XFMX CBCX KQCX DAKA DWDK MYSTOCK PASSWORD wdws GWBD DSGY'],
  [
    'CX_HR',
    '人事自助',
    '100 105 125',
    'HRTTQ HRQJSQ HRXJ HRQJQR HRJBSQ HRCCSQ HRWYBK HRKQCX HRGZCX HRRXCX HRZMSQ HRSRZMSQ HRGRDA HRPX HRWYTJ HRWSMSG HRWYLZ',
  ],
  ['CX_RL', '人力报表', '100', 'JXKH JXKHGR GFJXKH ZCJNTJ ZCRYTJ RCQLTJ HRKB HRYGLLB HRYGSJJHB'],
  ['CX_SC', '市场销售', '100 125', 'HTCX HTPSCX XSMXCX XSZB XSZBAC KHHK YSZK ZBAP ZNBJCX LRDB JYWZ ZJMKHBZHL ZJJYCX'],
  [
    'CX_ZJ',
    '资金财务',
    '100 125',
    'ZJGLJSC ZJBB ZJBBBYZ ZJYEHZB CLZJSYFXBQJ CLJJSYFXBQM BBDKHTTJ LCMXB JTCWBB CWSDBB MJBKKB MJBKGJZB WUVGJZB MJBKJSC MJBKCLHZ FXGLJKZB',
  ],
  [
    'CX_WL',
    '采购与物料',
    '105 125',
    'ZCKC ZCMX KFCX GXKYKC DBJGCX FJKZCX YYCP CGJGZST CGZJGK ZDSQCX WLJS SGHLYL ZLZCHK WEPF MAZCX DJBOMJT',
  ],
  [
    'CX_SG',
    '生产制造',
    '100 105',
    'GDCX XFSH ZZSH FIXTURES FIXTURES1 PTJG JQR SKXL HZJG GGJG ZZZP SBYXFX FCPBG EQUIPMENT_EXCEPTION',
  ],
  ['CX_ZL', '质量', '105', 'YCZLCX SHZLWTWH CPZLWH ZLBYHTZ'],
  ['CX_JY', '精益改善', '100 105', 'WDDB WDGS YXGS GSGS WDPM BMPM GRJZTJ RYDT JPDH JPXX BACX YSSJB RSRJ'],
  ['CX_PX', '培训与系统', '100', 'JSXXGX TZDFTJ DLRZ SPRZ YWSY homework'],
]

const safetyGroups: Group[] = [
  ['YW_AQ', '隐患与违章', '', 'YHLR WZLR HBYHLR HBWZLR WFZYH WFXYH YHTZ YHYQSH FXTJ'],
  ['YW_XJ', '风险与巡检', '', 'FXXC WDXJRW TZSBXJ XFSBXJ FXTZ FXSH XFSBX RWTJ RWYQ RWZYQR JJRYQ JJRYQSQ'],
  ['YW_GW', '高危作业', '', 'GWZYSQ WDGWZ WDGWZY WDGWZF FXSHJ GWXJRW'],
  ['YW_PX', '安全培训', '', 'SYFPXKS SYFGRDA TZSB RYTZ LYBXX'],
]

export const serviceGroups: Group[] = [
  // The supply company works on the first safety server, hydraulics on the second; the group company sees both.
  ...safetyGroups.map(([code, name, , buttons]): Group => [code, name, '100 125', buttons]),
  ...safetyGroups.map(([code, name, , buttons]): Group => [
    code + 'UX',
    name + '（液压）',
    '100 105',
    buttons.replace(/\S+/g, '$&UX'),
  ]),
  [
    'YW_SB',
    '设备维保',
    '100 105',
    'czg-ygdj excepchecklist exceplist YCLBCZG czg-BX gly-WXG czg-xj gl-xj czg-by fccz-by sbzg wxzr-by czg-shift sjcx sbda SBWBGZD WDKB WDXX',
  ],
  ['YW_BJ', '备件', '100 105', 'SBWBBJLQ SBWBBJXH SBWBBJCRK SBWBBJSG'],
  [
    'YW_SH',
    '售后服务',
    '100 105',
    'khlb bxsh yybxsh xylb BDSH ycfk yhfksh QUJL SHGLXCJJ fcfy cylbAll yxfkA yxfkB cxlb JDWH JFKDGL xysjtj wtlxtj KHDALR KHDACX',
  ],
  ['YW_XS', '销售财务', '100 125', 'TBBZ bidcon BHSQ XSYQ FPGZ FPGZWH DKTS RQCX WDFPPXM'],
  ['YW_CG', '采购与供应商', '125', 'serchplan suppliercheck ptszlpjlb auditquality'],
  ['YW_CC', '仓储与门禁', '100 125', 'xfreceive zzreceive workorder stock_count XCJS ZCQR RCSQ fzsqadd'],
  [
    'YW_ZG',
    '员工服务',
    '100 105 125',
    'ygqjdsqbk JJBXD service/jiekuan.html count/chuchai.html KSDC ZFCX carbusiness dormBusiness dormBusinessD XRZDJ XRZQR employeeCardBusiness wxCardBusiness BKTKQR XXZXTKQR',
  ],
  ['YW_JY', '精益改善', '100 105', 'JYTASB KTBA KESB WDCG'],
  ['YW_ZL', '质量隐患', '105', 'dangerinter handledanger chargedanger ZLBYHTZ'],
  ['YW_KH', '考核与讲堂', '100', 'ZGKH JSKCWH KCTPSB TZDF'],
  ['YW_CL', '车辆', '100 125', 'CLJC CLJCALL CCJL CCJLALL CLGL'],
  ['YW_YQ', '健康上报', '100', 'yqqkstatis jkdkygxx zgfx WSBRY YSBBM YQCBTJ'],
]

/** Where the companies call a button otherwise than the app. */
export const names: Record<string, string> = {
  HBYHLR: '环保隐患录入',
  HBWZLR: '环保违章录入',
  JYWZ: '经营完成情况',
  'count/chuchai.html': '出差申请',
  WSC_INOUT1: '委外发票超价审批',
  SBWBBJSG: '备件申购',
  XSZBAC: '销售指标查询(配件)',
  FIXTURES1: '供总装配套(外协)',
  YCLBCZG: '异常处理',
  sbzg: '保养(设备主管)',
  CCJLALL: '出车记录(全部)',
}
