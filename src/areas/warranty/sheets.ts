// The sheets on which engineers report what is wrong at a mine, and what should be done.
import { linesOf, meaning, yesNo } from '@/areas/crm/lines'
import { crmUtil } from '@/areas/crm/util'

export interface CrmRepairTrans {
  id: string
  transNo: string
  /** The request that it answers. */
  asRepairOrderId: string
  compId: string
  problemLevel?: string
  /** What should be done: "01" parts are called back, "02" repair on site, "03" parts are made anew. */
  solution?: string
  /** "0" not sent in yet, "9" done; between them it is approved and handled. */
  repairTransStatus?: string
  /** "0" once nobody may change it any more. */
  modifyFlag?: string
  [field: string]: any
}

export const isSent = ({ repairTransStatus }: CrmRepairTrans) => repairTransStatus !== '0'
export const statusOf = ({ repairTransStatus }: CrmRepairTrans) =>
  repairTransStatus ? crmUtil.dict2Name('repair_trans_status', repairTransStatus) : ''
/** Such a sheet isn't sent in without a list of parts. */
export const needsParts = (solution?: string) => solution === '01' || solution === '03'

/** Three screens show a sheet, and two fields are called otherwise on each. */
const sheetLines = (measure: string, analysisRemark: string, measureRemark: string) =>
  linesOf<CrmRepairTrans>([
    ['反馈单号', 'transNo'],
    ['现场解决', 'isSceneOfSolve', yesNo],
    ['问题等级', 'problemLevel'],
    ['问题类型', 'problemType', meaning('repair_problem_type')],
    ['缺陷等级', 'defectGrade', meaning('defect_grade')],
    ['问题支架数量', 'bracketQty'],
    ['损坏零件数量', 'partQty'],
    ['问题描述', 'description'],
    ['调研情况', 'researchSituation'],
    ['原因分析', 'analysisOfCauses', meaning('repair_cause')],
    [analysisRemark, 'proposal'],
    [measure, 'solution', meaning('repair_state')],
    [measureRemark, 'solutionRemark'],
    ['商务影响', 'businessImpact'],
    ['反馈单状态', 'repairTransStatus', meaning('repair_trans_status')],
  ])
export const ownSheetLines = sheetLines('建议措施', '原因分析备注', '建议措施备注')
export const approvedSheetLines = sheetLines('解决措施', '分析备注', '措施备注')
export const handledSheetLines = linesOf<CrmRepairTrans>([
  ['问题类型', 'problemType', meaning('repair_problem_type')],
  ['问题等级', 'problemLevel'],
  ['原因分析', 'analysisOfCauses', meaning('repair_cause')],
  ['建议措施', 'solution', meaning('repair_state')],
  ['问题支架数量', 'bracketQty'],
  ['损坏零件数量', 'partQty'],
  ['问题描述', 'description'],
  ['调研情况', 'researchSituation'],
  ['原因分析备注', 'proposal'],
  ['建议措施备注', 'solutionRemark'],
  ['商务影响', 'businessImpact'],
])

/** What belongs to a type of problem, by its name. */
export const typeScopes: Record<string, string> = {
  结构件: '各类结构件及其焊缝（含柱窝）、挂块',
  立柱: '立柱及其子件、附件，（镀层和油漆除外）',
  千斤顶: '各类千斤顶及其子件、附件，（镀层和油漆除外）',
  阀及电控: '主阀、辅阀、控制器系统、显示器系统等',
  镀层: '立柱、千斤顶的表面（含内孔）的覆层、激光熔覆层、镀锌层等',
  管路件: '胶管、接头、弯头、直通、三通、多通块、U型卡、压力表等',
  连接件: '连接头、销轴、导杆、弹簧、螺栓螺母、保护链、立柱压块、挡板、阀板、阀架等',
  油漆: '支架所有部件的油漆',
  其他: '反光条、柱窝填充物、立柱保护套、胶管护套、工装工具及与支架本身无关的零部件',
}

/** Which problems are grave, ordinary or slight. */
export const levels = [
  {
    code: 'A',
    name: '重大(A)',
    text: [
      '1、单一客户在同一时间阶段、同一部位、同一问题出现，造成批量性损坏超过一定数量的定为重大质量问题，具体分类如下：',
      '（1）结构件类：顶梁、掩梁、尾梁、连杆、底座、伸缩梁、护帮板、侧护板、推杆等拼焊件出现焊缝开裂、母材撕裂、断裂、变形等情况，同一时间阶段、同一部位、同一问题10架以上；',
      '（2）铰接部位及连接销轴：支架各铰接部位在工况条件正常条件下出现铰接孔拉变形、挡轴板开裂销轴外传、连接销轴断裂等情况；同一时间阶段、同一部位、同一问题出现20件（剪切销出现50件）以上；',
      '（3）千斤顶类：立柱、推移千斤顶及各执行千斤顶在液压系统、工作介质正常条件下出现缸口漏液、串液、导向套退丝、缸体开裂、活柱变形弯曲、连接固定部位拉裂、进回液及安全阀连接座焊缝漏液或脱落、推移位移传感器等损坏的情况，同一时间阶段、同一执行千斤顶、同一问题10件以上；',
      '（4）控制系统：自动化系统、电控系统和主辅阀等在液压系统、工作介质正常条件下出现窜液、漏液、安全额定压力不开启或开启不封闭等无法正常工作情况，同一时间阶段、同一类型、同一问题出现20件以上；',
      '（5）胶管类：支架所有胶管在液压系统压力正常、回路畅通的情况下出现脱头、针孔漏液、爆裂、磨损等情况，同一时间阶段、同一位置型号胶管、同一问题出现20件以上；',
      '（6）其他类：由于设计问题造成的干涉、别卡及相关批量性问题；',
      '（7）客户以传真或其他方式，向我公司投诉的问题。',
      '2、未到达上述标准的常规异常质量问题出现如下情况同样视为重大质量问题：',
      '（1）逾期20天的常规性质量问题未及时解决；',
      '（2）支架安装件、不安装件、随机备件、服务备件因为延时到矿，影响客户正常生产运行的；',
      '（3）由非正常工况条件引起的，批量性支架损坏问题。',
    ],
  },
  {
    code: 'B',
    name: '一般(B)',
    text: ['液压支架主要零部件（如结构件、千斤顶、控制系统、胶管等）的损坏数量未达到重大质量问题标准的个性化问题。'],
  },
  {
    code: 'C',
    name: '轻微(C)',
    text: ['液压支架非主要零部件的质量问题。例如反光条、U型卡、胶管护套、立柱护套、管接头、螺栓螺母锈蚀等。'],
  },
]
