/*
 * Answers the calls behind the home tab: the greeting, news columns, the person's record, the
 * signed handbook and logins on a PC. Notices and handbook are built once when the module loads,
 * while subscriptions, read marks and signatures live in the closure of the mounting function, so
 * each Demo starts without them. News runs in order: a list gives the document ids, asking for a
 * document's address marks it as read, and the page at that address shows the same notice.
 */
import { newsColumns } from '../src/areas/home/newsColumns'
import { collection, momentAgo, file, ok, page, refuse, unitName, type Demo } from './kit'
import { outsidePage } from './outside'
import { pdf, type PdfLine } from './pdf'
import { qrCode, qrCodes } from './qr'

// What each column of the OA system writes about: the department, then its notices.
const news: Record<string, [dept: string, titles: string]> = {
  jtgstz: [
    '集团办公室',
    '关于开展“安全生产月”活动的通知|关于调整夏季作息时间的通知|关于做好防汛抗旱工作的通知|关于组织职工健康体检的通知|关于规范公务用车管理的通知|关于开展办公用品集中采购的通知|关于做好节假日值班工作的通知|关于启用新版移动办公系统的通知|关于开展合理化建议征集活动的通知|关于做好年度档案归档工作的通知|关于加强厂区门禁管理的通知|关于职工食堂延长供餐时间的通知',
  ],
  gstz: [
    '综合管理部',
    '厂区东门道路施工，请绕行西门|本周六上午8:00至12:00停水检修|职工宿舍空调集中清洗安排|班车线路调整公告|通勤卡年审公告|图书室新书上架公告|篮球赛报名公告',
  ],
  zxgw: [
    '集团办公室',
    '关于印发《合同管理办法（修订）》的通知|关于印发《差旅费管理办法》的通知|关于成立精益管理推进小组的决定|关于表彰年度先进集体和先进个人的决定|关于印发《网络安全管理规定》的通知|关于机构调整的通知',
  ],
  hyjy: [
    '集团办公室',
    '总经理办公会会议纪要（第12期）|安全生产例会会议纪要|经营分析会会议纪要|总经理办公会会议纪要（第11期）|设备管理专题会会议纪要|年度预算专题会会议纪要',
  ],
  dbcbxx: [
    '督查室',
    '二季度重点工作督办清单|机加工厂技改项目进度催办|应收账款清收督办通报|安全隐患整改逾期催办|信息系统等级保护整改督办',
  ],
  jyzd: [
    '精益办',
    '早读：什么是“七大浪费”|早读：5S不是大扫除|早读：一个流与批量生产|早读：看得见的管理|早读：五个为什么|早读：标准作业三要素|早读：快速换模的故事',
  ],
  xxhzl: [
    '信息管理部',
    '移动办公使用技巧：语音填报巡检|谨防钓鱼邮件，守护信息安全|ERP系统六月升级内容说明|如何用手机查看生产报表',
  ],
  rczp: ['人力资源部', '数控车工招聘公告（8人）|电气工程师内部竞聘公告|安全管理员招聘公告|优秀实习生留用公示'],
  zxsw: [
    '集团办公室',
    '市应急管理局关于开展专项检查的通知|省工信厅关于申报智能工厂的通知|市总工会关于评选工匠人才的通知',
  ],
  schyjy: [
    '生产管理部',
    '生产调度会会议纪要（周一）|液压支架交付协调会纪要|月度生产计划平衡会纪要|外协件质量协调会纪要',
  ],
  glkb: ['运营管理部', '五月份经营指标完成情况|各单位成本对标看板|重点项目里程碑看板'],
  bgt: ['质量管理部', '质量月报：一次交检合格率98.6%|焊缝返修率分析与改进|供应商质量问题通报|QC小组成果发布会安排'],
  jyglzl: ['精益办', '电镀工区物流路线优化案例|改善提案五月优秀案例|看板拉动试点总结|设备自主维护手册发布'],
  scxxpt: ['生产管理部', '今日生产快报|本周投产计划发布|关键工序产能预警|夜班生产情况通报'],
  aqhb: ['安全环保部', '高温天气作业安全提示|危险废物规范管理要求|有限空间作业事故警示|一季度环境监测结果公示'],
  dqxx: ['党群工作部', '主题党日活动安排|基层党支部换届选举公告|“七一”表彰大会通知|职工技能竞赛开幕'],
  dqsj: ['党群工作部', '党员先锋岗：攻关焊接变形难题|志愿服务队走进社区|青年突击队完成抢修任务'],
}

interface Notice {
  docId: string
  type: string
  title: string
  deptName: string
  sendTime: string
}

/**
 * Each id in newsColumns needs an entry in `news`; a missing one makes the destructuring throw
 * while the module loads. The type is the column's getOAType, not its id, because getListByTopicId
 * filters by that.
 */
const notices: Notice[] = newsColumns.flatMap(({ id, getOAType }) => {
  const [deptName, titles] = news[id]
  // The position decides id and time: the third title (at = 2) gets a docId ending in "-3" and
  // momentAgo(4, '15:20:00'). The hour falls from 17 to 9 and begins again at 17 with the tenth
  // title.
  return titles.split('|').map((title, at) => ({
    docId: `${getOAType}-${at + 1}`,
    type: getOAType,
    title,
    deptName,
    sendTime: momentAgo(at * 2, `${String(17 - (at % 9)).padStart(2, '0')}:20:00`),
  }))
})

/**
 * The first string of a chapter is its heading; the others are numbered from 1 in each chapter.
 * Only the first chapter (at = 0) gets the book's title and an empty line before it.
 */
const handbook: PdfLine[][] = [
  [
    '第一章 总则',
    '本手册适用于集团及各子公司的全体员工。',
    '员工应当认真阅读并遵守本手册的各项规定。',
    '本手册由人力资源部负责解释。',
  ],
  [
    '第二章 考勤与休假',
    '员工应当按时上下班，通过移动办公系统打卡。',
    '请假须提前在系统中提交申请，经批准后方可休假。',
    '加班由部门负责人安排，并在系统中登记。',
  ],
  [
    '第三章 安全',
    '进入生产区域必须正确佩戴劳动防护用品。',
    '发现隐患应当立即上报，紧急情况下有权停止作业并撤离。',
    '严禁酒后上岗，严禁无证操作特种设备。',
  ],
  ['第四章 信息与保密', '账号仅限本人使用，不得转借他人。', '未经批准，不得对外提供公司的图纸、价格和客户资料。'],
].map(([title, ...lines], at) => [
  ...(at ? [] : [{ text: '禾杉岭集团员工手册', size: 32 }, { text: '' }]),
  { text: title, size: 24 },
  ...lines.map((text, line) => ({ text: `${line + 1}. ${text}`, size: 18 })),
])

/** The home tab, the pages around the signed-in person, and logins on other devices that a phone confirms. */
export default function home(demo: Demo) {
  // Joined straight to file names and paths below, so it has to end in a slash.
  const { baseUrl } = demo.settings

  demo.on('getTips', ({ data }) => {
    const person = demo.person(data.empNo)
    // Counts in UTC+8 whatever zone the server runs in: 20:00 UTC gives 28 % 24 = 4, which is
    // still night.
    const hour = (new Date().getUTCHours() + 8) % 24
    const time = hour < 5 ? '夜深了' : hour < 11 ? '早上好' : hour < 13 ? '中午好' : hour < 18 ? '下午好' : '晚上好'
    return person ? ok.object({ TIPS: `${person.name}，${time}！` }) : refuse('员工号不存在')
  })

  // News

  const subscribed = new Map<string, string[]>()
  // Holds "employee docId" pairs. A mark shows in the list only if approverId, under which it is
  // set, equals the empNo that asks for the list.
  const seen = new Set<string>()
  // The default column stands in only for people who never saved a choice; a saved empty list
  // stays empty.
  demo.on('getColumnList', ({ data }) =>
    ok.beans((subscribed.get(String(data.userId)) ?? ['aqhb']).map(columnId => ({ userId: data.userId, columnId }))),
  )
  demo.on('insertAppHomeColumn', ({ data }) => {
    const keys = String(data.columnId ?? '')
      .split(',')
      .filter(Boolean)
    // One unknown or fixed column refuses the whole request before anything is stored. Otherwise
    // the keys replace the earlier choice, they don't add to it.
    if (!demo.person(data.userId) || keys.some(key => !newsColumns.some(({ id, fixed }) => id === key && !fixed)))
      return refuse('参数错误')
    subscribed.set(String(data.userId), keys)
    return ok({ returnMessage: '订阅成功' })
  })
  const published = collection(notices, 'docId')
  demo.on('getListByTopicId', call => {
    const { rows } = published.page(call, ({ type }) => type === call.data.getOAType)
    // isRead differs from person to person, so it goes on a copy and the shared notice stays as it
    // is.
    return ok.beans(rows.map(notice => ({ ...notice, isRead: seen.has(`${call.data.empNo} ${notice.docId}`) })))
  })
  demo.on('getOpenOAptDocUrl', call => {
    if (!published.find(call.data.id)) return refuse('公文不存在')
    // Set after the check, so an unknown id leaves no mark, and set when the address is asked for,
    // whether or not the page is then opened.
    seen.add(`${call.data.approverId} ${call.data.id}`)
    return ok.object(demo.outside(call, `/oa/doc?id=${encodeURIComponent(call.data.id)}&user=${call.data.approverId}`))
  })
  demo.page('/oa/doc', ({ query }) => {
    const notice = published.find(query.id)
    return notice
      ? outsidePage(
          notice.title,
          `<p>${notice.deptName}　${notice.sendTime}</p><p>各单位、各部门：</p><p>现将有关事项通知如下，请遵照执行。</p>`,
        )
      : outsidePage('公文不存在', '')
  })

  // The person's own record

  demo.on('getMyDetailInfo', ({ data }) => {
    const person = demo.person(data.empNo)
    if (!person) return refuse('员工号不存在')
    // The missing details are derived from the employee number, so they stay the same on each
    // call. 100002 gives an even seed (男), a remainder of 0 by 3 (大专, 助理工程师) and the birth date
    // 19820715.
    const seed = Number(person.employeeNo)
    // The day stops at 28 so that it exists in every month, February included.
    const born = `${1970 + (seed % 30)}${String(1 + (seed % 12)).padStart(2, '0')}${String(1 + (seed % 28)).padStart(2, '0')}`
    return ok.object({
      NAME: person.name,
      EMPLOYEE_NO: person.employeeNo,
      SEX: seed % 2 ? '女' : '男',
      DEPT_NAME: unitName(person.deptNo),
      WORK_AREA: unitName(person.workAreaId),
      HES_NOTE: person.job,
      RECORD: ['大专', '本科', '硕士'][seed % 3],
      RANK_TITLE: ['助理工程师', '工程师', '高级工程师'][seed % 3],
      OFFICE_TEL: person.officeTel,
      CARD_NUMBER: `000000${born}000X`,
    })
  })

  // The staff handbook: signed for once, with a picture that is one

  const signatures = new Map<string, Buffer[]>()
  demo.on('getBookCount', ({ data }) => ({
    returnCode: '200',
    returnMessage: '',
    object: signatures.get(String(data.employeeNo))?.length ?? 0,
  }))
  demo.on('empBookSign', ({ data }) => {
    // Without a match the picture is undefined and the buffer empty, so the check below refuses it
    // instead of an exception ending the call.
    const [, picture] = /^data:image\/png;base64,(.+)$/.exec(decodeURIComponent(String(data.sig))) ?? []
    const bytes = Buffer.from(picture ?? '', 'base64')
    // A PNG file has these three letters in its bytes 1 to 3, after one leading byte, so other
    // data under a PNG label is refused.
    if (!demo.person(data.employeeNo) || bytes.toString('latin1', 1, 4) !== 'PNG') return refuse('签名无效', '500')
    // Appends to the person's earlier signatures, which raises the number that getBookCount
    // returns by one.
    signatures.set(String(data.employeeNo), [...(signatures.get(String(data.employeeNo)) ?? []), bytes])
    return { returnCode: '200', returnMessage: '签名成功' }
  })
  demo.route(`GET ${baseUrl}member-book-v2.pdf`, () => file(pdf(...handbook), 'application/pdf'))

  // Logins on a PC. The page shows the codes to scan; a confirmation must name the employee.

  const welcome = ok({ returnMessage: '登录成功' })
  demo.on('scanLoginOa', ({ data }) =>
    data.loginkey && demo.person(data.employeeNo) ? welcome : refuse('二维码已失效'),
  )
  demo.route(`GET ${baseUrl}applogin/erp`, ({ query }) => {
    // Without openParam the parsed object is empty, so mc is undefined and the call ends in the
    // ordinary refusal.
    const { mc, employeeNo } = JSON.parse(decodeURIComponent(String(query.openParam ?? '{}')))
    return query.key && mc === 'ERP' && demo.person(employeeNo) ? welcome : refuse('二维码已失效')
  })

  // The ERP code leads back to the applogin/erp route above, under the host name by which this
  // page was reached; its key arrives there as query.key. The other two lead to the outside pages.
  demo.openPage('pc-login.html', call => {
    const codes = {
      OA系统: demo.outside(call, '/oa/login?loginkey=demo-key'),
      ERP系统: `http://${call.headers.host}${baseUrl}applogin/erp?key=demo-key`,
      HR培训: demo.outside(call, '/training/pc'),
    }
    return page(outsidePage('扫码登录', qrCodes(codes)))
  })
  // Uses route with the /outside prefix written out, because demo.page would wrap the image as a
  // page.
  demo.route('GET /outside/app-static/site_qrcode.png', call =>
    file(qrCode(demo.outside(call, '/app-download/'), 10), 'image/png'),
  )
}
