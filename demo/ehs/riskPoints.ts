// The risk points of both company groups, with what has to be checked at each, and the special equipment.
import { defaultSettings } from '../../src/common/settings'

/** What is checked, why, how likely, how often and how grave (L, E, C). */
type Check = [scope: string, standard: string, harm: string, scores: [number, number, number]]

interface Family {
  /** Of several machines each gets its number. */
  name: string
  /**
   * Left out it counts as 1. tasks.ts looks up 22号车床 and 4号液压试验台 by name and uses the result
   * unchecked, so a smaller count there makes it throw.
   */
  count?: number
  /**
   * Picks the row in `measures` and the id in classId, so a new kind needs an entry in both.
   */
  kind: '设备设施' | '作业活动' | '作业场所' | '危险源'
  unit: string
  chargePerson: string
  /** 1 major to 4 low. */
  grade: 1 | 2 | 3 | 4
  /**
   * With several machines this is a prefix: CC-03 becomes CC-0301 for the first lathe and CC-0322
   * for the last. A single one keeps it as it stands, and left out it gives an empty assetsNo.
   */
  assets?: string
  /**
   * The place in this array ends up in riskContentId, so a check put in between shifts the ids of
   * those after it.
   */
  checks: Check[]
}

const lathe: Check[] = [
  ['传动部位', '防护罩齐全、牢固，运转时不松动', '卷入、机械伤害', [3, 6, 3]],
  ['电气部分', '急停按钮灵敏，接地线完好', '触电', [1, 6, 7]],
]
/** As much as there is to check at a crane. */
const craneParts = {
  重物坠落:
    '钢丝绳：断丝、磨损不超标，绳端固定可靠；卷筒：无裂纹，钢丝绳排列整齐；滑轮：无破损，绳不跳槽；吊钩：防脱装置完好，无裂纹；钩口：开口度不超标；吊钩螺母：防松可靠；起升制动器：动作可靠，不溜钩；制动衬垫：磨损不超标；减速机：无渗漏、异响；联轴器：螺栓紧固；起重量限制器：有效',
  '冲顶、碰撞':
    '上升限位：动作可靠；大车限位：动作可靠；小车限位：动作可靠；缓冲器：完好；止挡：在轨道两端焊接牢固；大车：运行平稳，不啃轨；小车：运行平稳，不卡滞；车轮：踏面无剥落；运行制动：平稳，不打滑；轨道压板：螺栓紧固',
  触电: '紧急断电开关：有效；接地线：完好；滑触线：无松动，指示灯亮；控制箱：门关好，箱内无积灰；电缆：无破损；操作按钮：标志清楚，动作灵敏；照明：完好',
  '坍塌、跌落': '主梁：无明显下挠；焊缝：无开裂；走台：无杂物、油污；栏杆：牢固；梯子：无松动',
  物体打击:
    '起重量标牌：清楚；声光报警：正常；吊索具：挂牌存放，无报废件；吊运通道：畅通，无人停留；操作规程：张贴在现场；点检记录：齐全；司机：持证上岗',
}
/**
 * The key of each group becomes the harm, and its text is cut at every full-width semicolon into
 * single checks, 40 in all. 钩口：开口度不超标 under 重物坠落 gives ['钩口', '开口度不超标', '重物坠落', [1, 6, 15]].
 */
const crane = Object.entries(craneParts).flatMap(([harm, parts]) =>
  parts.split('；').map((part): Check => {
    // Needs exactly one full-width colon in each part: text after a second one would be dropped,
    // and without one the standard would be undefined.
    const [scope, standard] = part.split('：')
    return [scope, standard, harm, [1, 6, 15]]
  }),
)

/**
 * The order decides the codes: the lathes take FX1001 to FX1022, the crane FX1023, the emergency
 * store FX1027. An entry added anywhere but at the end, or a changed count, renumbers all that
 * follow.
 */
const firstFamilies: Family[] = [
  {
    name: '车床',
    count: 22,
    kind: '设备设施',
    unit: '100050101',
    chargePerson: '100102',
    grade: 3,
    assets: 'CC-03',
    checks: lathe,
  },
  {
    name: '五吨行车',
    kind: '设备设施',
    unit: '1000502',
    chargePerson: '100110',
    grade: 2,
    assets: 'QZ-0105',
    checks: crane,
  },
  {
    name: '高处检修作业',
    kind: '作业活动',
    unit: '1000501',
    chargePerson: '100113',
    grade: 1,
    checks: [
      ['个体防护', '安全带高挂低用，安全帽系好下颏带', '高处坠落', [3, 3, 15]],
      ['现场监护', '监护人在场，作业区域拉警戒线', '物体打击', [1, 3, 15]],
    ],
  },
  {
    name: '油料库',
    kind: '作业场所',
    unit: '10005',
    chargePerson: '100104',
    grade: 1,
    checks: [
      ['湿度>80% & 温度#1', '温湿度计读数在规定范围内，记录完整', '火灾、爆炸', [1, 6, 15]],
      ['消防器材', '灭火器压力正常，取用通道畅通', '火灾扩大', [1, 6, 7]],
    ],
  },
  {
    name: '危废暂存间',
    kind: '危险源',
    unit: '10005',
    chargePerson: '100104',
    grade: 2,
    checks: [['废油桶', '加盖并放在托盘内，标签清楚', '泄漏、污染土壤', [3, 3, 7]]],
  },
  {
    name: '应急物资库',
    kind: '作业场所',
    unit: '10002',
    chargePerson: '100101',
    grade: 4,
    checks: [['防护用品', '数量与台账一致，均在有效期内', '救援延误', [1, 2, 7]]],
  },
]

const secondFamilies: Family[] = [
  {
    name: '液压试验台',
    count: 4,
    kind: '设备设施',
    unit: '105030101',
    chargePerson: '105102',
    grade: 2,
    assets: 'SY-02',
    checks: [
      ['高压胶管', '无老化、鼓包、渗漏，接头紧固', '高压油喷射', [3, 6, 7]],
      ['防护板', '加压前关闭，观察窗完好', '物体打击', [1, 6, 15]],
    ],
  },
  {
    name: '带压检修作业',
    kind: '作业活动',
    unit: '1050301',
    chargePerson: '105113',
    grade: 1,
    checks: [
      ['泄压', '拆卸前压力表回零，阀门挂牌', '高压油喷射', [3, 3, 15]],
      ['个体防护', '戴护目镜和防护手套', '眼部伤害', [3, 3, 7]],
    ],
  },
  {
    name: '电镀槽区',
    kind: '作业场所',
    unit: '1050302',
    chargePerson: '105114',
    grade: 1,
    checks: [
      ['通风', '槽边抽风运行，无明显酸雾', '中毒、灼伤', [3, 6, 7]],
      ['洗眼器', '出水正常，周围无杂物', '灼伤加重', [1, 6, 7]],
    ],
  },
  {
    name: '废液压油存放点',
    kind: '危险源',
    unit: '10503',
    chargePerson: '105104',
    grade: 3,
    checks: [['油桶', '加盖并放在托盘内，标签清楚', '泄漏、火灾', [1, 3, 7]]],
  },
]

/**
 * Read by position in riskPointsOf: technical, management, training, protection, emergency. Every
 * risk point of a kind shares the same five texts, in each of its checks.
 */
const measures = {
  设备设施: ['安装联锁和防护装置', '开机前点检，定期保养', '上岗前操作培训', '防护眼镜、工作服', '按下急停，切断电源'],
  作业活动: [
    '设置警戒区和生命线',
    '办理作业许可，专人监护',
    '作业前安全交底',
    '安全带、安全帽',
    '停止作业，拨打急救电话',
  ],
  作业场所: ['安装通风和报警装置', '每日巡查并记录', '进入前安全告知', '防静电服、手套', '撤离人员，启动应急预案'],
  危险源: ['防渗托盘和围堰', '出入库登记，双人双锁', '危险废物管理培训', '防护手套、口罩', '用吸附棉围堵，上报环保员'],
}

/** Risk points are classified by these; hazard sources are recognised by an id that the phones know. */
const classId = (second: boolean) => ({
  设备设施: second ? '5R1' : '1R1',
  作业活动: second ? '5R2' : '1R2',
  作业场所: second ? '5R3' : '1R3',
  危险源: defaultSettings.hazardSourceClassificationId,
})

export type RiskPoint = ReturnType<typeof riskPointsOf>[number]

/**
 * Gives the ids that riskPointsOf writes into riskClassifityId, so both must go on using classId.
 * The groups differ in three of them (1R1 against 5R1), while hazard sources have the configured
 * id in both.
 */
export const classificationsOf = (second: boolean) =>
  Object.entries(classId(second)).map(([riskDangerTypeName, riskDangerTypeId]) => ({
    riskDangerTypeId,
    riskDangerTypeName,
  }))

/** All risk points of a company group; their codes hold the `riskId`. */
export function riskPointsOf(second: boolean) {
  // Runs on through all families instead of starting anew in each, which keeps the codes unique.
  // Being local, it gives the same codes on every call.
  let number = 0
  return (second ? secondFamilies : firstFamilies).flatMap(family => {
    const { name, count = 1, kind, checks, assets = '' } = family
    return Array.from({ length: count }, (_, at) => {
      // Counted up before use, so the first code is FX1001, or FX5001 in the second group.
      // tasks.ts finds a scanned risk point by this code.
      const riskId = `FX${second ? 5 : 1}${String(++number).padStart(3, '0')}`
      const [technicalInsuranceMeasures, managementMeasure, train, safeguardProcedures, emergencyMeasures] =
        measures[kind]
      // `number` is already counted up here: the first risk point gets 'ABCD'[1] and 1 + 1, so
      // B2区, and the fourth A5区. The areas repeat after twelve. `at` starts at 0 in each family,
      // hence the + 1 in names and asset numbers.
      return {
        riskId,
        riskName: count > 1 ? `${at + 1}号${name}` : name,
        kind,
        riskClassifityId: classId(second)[kind],
        unit: family.unit,
        chargePerson: family.chargePerson,
        riskGrade: family.grade,
        safety: `${'ABCD'[number % 4]}${1 + (number % 6)}区`,
        assetsNo: assets && count > 1 ? `${assets}${String(at + 1).padStart(2, '0')}` : assets,
        contents: checks.map(([riskInfluenceScope, riskContent, riskHazardousFactors, scores], place) => ({
          riskContentId: `${riskId}-${place + 1}`,
          riskInfluenceScope,
          riskContent,
          riskHazardousFactors,
          lScore: scores[0],
          eScore: scores[1],
          cScore: scores[2],
          technicalInsuranceMeasures,
          managementMeasure,
          train,
          safeguardProcedures,
          emergencyMeasures,
        })),
      }
    })
  })
}

/**
 * tasks.ts takes out `unit` and `checks` and shows the rest as a record of strings, so further
 * fields have to be strings too.
 */
export interface Equipment {
  equipmentName: string
  registrationNumber: string
  usePlace: string
  unit: string
  checks: string[]
}

/**
 * Each piece becomes two tasks in tasks.ts, one for the rectifier and one for the ordinary
 * employee, with one item per check.
 */
export const equipmentOf = (second: boolean): Equipment[] =>
  second
    ? [
        {
          equipmentName: '储气罐',
          registrationNumber: '容17晋A00512',
          usePlace: '空压站',
          unit: '1050301',
          checks: ['安全阀铅封完好，在校验有效期内', '压力表指示正常'],
        },
        {
          equipmentName: '电动叉车',
          registrationNumber: '车11晋A20876',
          usePlace: '装配工区',
          unit: '1050301',
          checks: ['制动、转向灵敏', '喇叭、倒车灯完好', '货叉无裂纹'],
        },
      ]
    : [
        {
          equipmentName: '蒸汽锅炉',
          registrationNumber: '锅10晋A00087',
          usePlace: '锅炉房',
          unit: '10005',
          checks: ['水位计清晰，水位正常', '安全阀铅封完好，在校验有效期内'],
        },
        {
          equipmentName: '载货电梯',
          registrationNumber: '梯12晋A03321',
          usePlace: '机加工厂北楼',
          unit: '1000502',
          checks: ['层门联锁可靠', '轿厢内应急电话畅通'],
        },
      ]

/** High-risk work under way, and what its inspectors look at. */
export const worksOf = (second: boolean) => [
  { highRiskCode: second ? 'GW-Y-0012' : 'GW-J-0031', unit: second ? '1050302' : '1000501' },
  { highRiskCode: second ? 'GW-Y-0013' : 'GW-J-0032', unit: second ? '1050301' : '1000502' },
]
/**
 * Shared by all the works above; tasks.ts makes new items from these texts for each task, so
 * results don't mix.
 */
export const workChecks = ['监护人在场，佩戴标识', '安全带高挂低用', '灭火器摆放到位，动火点无可燃物']
