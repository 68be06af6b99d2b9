// What an installation may set. The server writes its values into the page as JSON (`<script id="settings">`), laid over
// these defaults. Roots are paths on our own server, which forwards them; pages of outside systems are whole addresses.

export interface AppSettings {
  /** "dev" restores the signed-in user at launch. */
  env: string
  testVersionCode: number

  baseUrl: string
  invoiceUrl: string
  repairImgUrl: string
  /** Where the pictures of reports stand, for phones outside the group's network and inside it. */
  reportImgOuterUrl: string
  reportImgInnerUrl: string
  /** The same of the lean work's pictures, whose names begin with a slash. */
  leanImgUrl: string
  leanImgIntranetUrl: string
  ehsBaseUrl_qoz: string
  /** Holds "ux", which marks the second EHS server; no address of the first may. */
  ehsBaseUrl_ux: string
  trainBaseUrl: string
  trainResourceUrl: string
  auxBaseUrl: string
  ipBaseUrl: string
  /** The map service that knows the address of a position. */
  mapBaseUrl: string
  distBaseUrl: string
  /** The cloud functions of the one-key login. */
  cloudBaseUrl: string
  /** Roots of the CRM server and of its login, both without a slash at the end. */
  crmApiRoot: string
  crmLoginRoot: string
  /** Root of the office that measures the prices of bids, without a slash at the end. */
  priceMeasureRoot: string

  apiKey: string
  /** For the map service. */
  mapKey: string
  appKey: string
  appKeyIos: string
  /** Hash function and suffix agreed with the SMS service. */
  smsHash: string
  smsSuffix: string

  /** Pages of outside systems: scheme, host and port, no slash at the end. */
  companySiteRoot: string
  reportServerRoot: string
  reportAccount: string
  lowCodePageRoot: string
  crmAssessPageUrl: string
  hrTrainingSite: string
  /** Who alone decides the first stage of moving inspections over a holiday; nobody when empty. */
  holidayApproverEmpNo: string
  /** The department whose people maintain the mines' repair requests in the CRM, as `deptNo` of the signed-in user. */
  afterSalesDeptNo: string
  /** Who chooses the departments that handle a repair feedback. */
  handlingDeptApproverEmpNo: string
  /** The risk classification whose checks are about sources of danger. */
  hazardSourceClassificationId: string
  /** The telephone numbers of the department behind the app, "/" between them. */
  contactPhones: string
  /** The landline of the dormitory's office. */
  dormitoryPhone: string
  /** The server with the pictures of the canteen's meals: scheme, host and port, no slash at the end. */
  mealImgHost: string
  /** Root of the server that keeps the papers of leave requests. */
  leaveAnnexUrl: string

  /** Other servers' roots with the path under which ours forwards to them; filled in by the server. */
  forwarded?: Record<string, string>
}

/** Where a whole address stands on our own server, if that forwards to its server. */
export function throughOurs(address: string, forwarded: AppSettings['forwarded'] = {}): string | undefined {
  // Compared as browsers read addresses, so that no "..", port or upper case leads elsewhere.
  const { href } = new URL(address)
  const found = Object.entries(forwarded).find(([root]) => href.startsWith(new URL(root).href))
  return found && found[1] + href.slice(new URL(found[0]).href.length)
}

export const defaultSettings: AppSettings = {
  env: 'production',
  testVersionCode: 0,

  baseUrl: '/erp/qozweb/',
  invoiceUrl: '/erp/invoiceFolder/',
  repairImgUrl: '/erp/uploadfile/',
  reportImgOuterUrl: '/erp/reportImg/outer/',
  reportImgInnerUrl: '/erp/reportImg/inner/',
  leanImgUrl: '/erp/jy/img',
  leanImgIntranetUrl: '/erp/leanImg',
  ehsBaseUrl_qoz: '/ehs1/',
  ehsBaseUrl_ux: '/ehs2-ux/',
  trainBaseUrl: '/train/',
  trainResourceUrl: '/ehs1/profile/',
  auxBaseUrl: '/aux/jeecg-boot/',
  ipBaseUrl: '/ip/',
  mapBaseUrl: '/map/',
  distBaseUrl: '/dist/',
  cloudBaseUrl: '/cloud/',
  crmApiRoot: '/crm/api',
  crmLoginRoot: '/crmlogin/api',
  priceMeasureRoot: '/measure',

  apiKey: '0123456789abcdef0123456789abcdef',
  mapKey: 'demo',
  appKey: '11111111111111111111111111111111',
  appKeyIos: '22222222222222222222222222222222',
  smsHash: 'md5',
  smsSuffix: 'demo',

  companySiteRoot: '',
  reportServerRoot: '',
  reportAccount: 'report',
  lowCodePageRoot: '',
  crmAssessPageUrl: '',
  hrTrainingSite: '',
  holidayApproverEmpNo: '',
  afterSalesDeptNo: '10008',
  handlingDeptApproverEmpNo: '100144',
  hazardSourceClassificationId: '34d63f1c51084d10beddcacec2a6a190',
  contactPhones: '0351-5550100/0351-5550101',
  dormitoryPhone: '0351-5550123',
  mealImgHost: '/aux',
  leaveAnnexUrl: '/erp/qozweb/',
}
