// What had been reported before the server started, so that every list has something to show.
import { daysAgo, momentAgo } from '../days'
import { png } from '../png'
import { isViolation, type Danger, type EhsState } from './state'

const shades = [
  [206, 120, 40],
  [70, 110, 160],
  [96, 140, 96],
  [150, 96, 96],
] as const

/** A floor, a wall and a machine, in colours of its own; drawn once for all servers. */
const photos: string[] = []
const photo = (seed: number) => (photos[seed] ??= draw(seed))
function draw(seed: number) {
  const [red, green, blue] = shades[seed % shades.length]
  return png(240, 180, (x, y) => {
    if (y > 130) return (x + y) % 40 < 20 && y > 160 ? [236, 190, 40] : [150, 154, 160]
    const machine = x > 60 + seed * 6 && x < 170 && y > 50
    return machine ? [red, green, blue] : [222 - y / 4, 226 - y / 4, 230 - y / 4]
  }).toString('base64')
}

// unit, finder, rectifier, state, days ago, days to mend it, place of the name in the catalogue, what was seen
type Row = [
  string,
  string,
  string,
  number,
  number,
  number,
  [kind: '1' | '2' | '3', chapter: number, name: number],
  string,
]

const first: Row[] = [
  ['1000501', '100109', '100102', 1, 1, 3, ['1', 0, 0], '三号车床主轴防护罩的两颗螺栓脱落，运转时晃动。'],
  ['100050101', '100103', '100102', 1, 6, 2, ['1', 1, 1], '砂轮机电缆外皮磨破，铜线可见，旁边就是过道。'],
  ['1000502', '100109', '100104', 1, 2, 5, ['1', 2, 1], '铣工工区东侧消防通道堆放毛坯件。'],
  ['1000501', '100002', '100102', 2, 4, 3, ['1', 4, 0], '车间门口地面积水，叉车经过时打滑。'],
  ['10005', '100103', '100104', 2, 3, 2, ['2', 0, 0], '外来人员进入机加工厂未戴安全帽。'],
  ['1000502', '100109', '', 6, 0, 7, ['1', 3, 0], '五吨行车钢丝绳一个捻距内断丝超过十根。'],
  ['1000501', '100103', '', 6, 0, 2, ['1', 1, 3], '配电箱前堆了两桶油漆。'],
  ['100050102', '100002', '', 7, 5, 1, ['1', 4, 1], '车工二班工具柜旁的灯管不亮。'],
  ['10005', '100109', '100104', 3, 9, 3, ['1', 2, 0], '机加工厂北门灭火器压力指针在红区。'],
  ['1000501', '100104', '100102', 3, 12, 2, ['3', 1, 0], '废油桶放在露天，没有托盘。'],
  ['1000502', '100103', '100109', 3, 15, 1, ['2', 2, 1], '操作铣床时看手机。'],
  ['10002', '100101', '100101', 5, 8, 1, ['1', 1, 0], '配电箱门虚掩，经查当时正在检修。'],
]
const second: Row[] = [
  ['1050301', '105110', '105102', 1, 1, 3, ['1', 0, 0], '二号试验台高压胶管鼓包，加压时渗油。'],
  ['1050302', '105110', '105104', 1, 5, 2, ['1', 2, 0], '电镀工区消火栓被周转箱挡住。'],
  ['105030101', '100002', '105102', 2, 3, 2, ['1', 3, 0], '装配一班通道堆放缸筒。'],
  ['1050301', '105110', '', 6, 0, 2, ['1', 1, 0], '控制柜门没有关。'],
  ['1050301', '105103', '', 7, 4, 1, ['2', 1, 0], '打磨时没有戴护目镜。'],
  ['10503', '105110', '105104', 3, 10, 3, ['3', 0, 0], '废液压油洒在地沟边。'],
]

export function past(state: EhsState) {
  const rows = state.second ? second : first
  // The newest stands first, so it is saved last.
  for (const [at, row] of [...rows].reverse().entries()) {
    const [deptId, findUser, rectifier, status, ago, days, [kind, chapter, place], hiddenDangerContent] = row
    const name = state.catalogue(kind)[chapter].children[place]
    const [companyId, factoryId = '', workAreaId = '', groupId = ''] = state.pathOf(deptId)
    const acceptorId = state.officers(deptId)[0].userId
    const violation = isViolation(kind)
    const rectified = status === 2 || status === 3
    const danger = state.dangers.save({
      status,
      hiddenDangerType: kind,
      hiddenDangerName: name.text,
      hiddenDangerContent,
      hiddenDangerLevelId: name.hdLiveId,
      punishStandardId: '',
      companyId,
      factoryId,
      workAreaId,
      groupId,
      deptId,
      acceptorId,
      findUser,
      findTime: momentAgo(ago, '08:20:00'),
      rectifyTime: `${daysAgo(ago - days)} 08:20:00`,
      beforeImgStr: [photo(at), photo(at + 1)].join(),
      history: [],
      ...(violation
        ? { breakRulesClass: name.parentId, deptType: '1', breakUserId: state.tables.offender, breakDeptId: factoryId }
        : { hiddenDangerClass: name.parentId, changeDay: days }),
      ...(rectifier && { principalId: rectifier, ...(!violation && { hiddenDangerPrincipalId: rectifier }) }),
      ...(status === 7 && { reject: '现场核实后未发现该问题，请补充照片。' }),
      ...(rectified && {
        aImg: photo(at + 2),
        rectificationMeasures: '已处理完毕，并向当班人员交底。',
        realityRectifyTime: momentAgo(ago - 1, '15:20:00'),
      }),
    } satisfies Partial<Danger>)

    const step = (who: string, data1: string, days: number, time: string) => ({
      userName: state.nameOf(who),
      data1,
      approvalDate: momentAgo(days, time),
    })
    danger.history = [
      step(findUser, violation ? '违章录入' : '隐患录入', ago, '08:20:00'),
      ...(status === 6 ? [] : [step(acceptorId, { 7: '驳回', 5: '误报取消' }[status] ?? '确认', ago, '10:20:00')]),
      ...(rectified ? [step(rectifier, '整改', ago - 1, '15:20:00')] : []),
      ...(status === 3 ? [step(acceptorId, '整改合格', ago - 1, '16:20:00')] : []),
    ]
  }
}
