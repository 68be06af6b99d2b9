// The machines of all companies with what is checked at each before a shift.
import { unitName, units } from '../kit'

export interface Machine {
  /** The asset number. */
  machineId: string
  equipmentDesc: string
  modelCode: string
  /** Where it stands. */
  place: string
  factoryId: string
  workId: string
  /** Who answers for it; nobody for some. */
  keeper: string
  items: CheckItem[]
}

export interface CheckItem {
  id: string
  position: string
  checkingStandard: string
  /** 0: needs no photo when it is in order. */
  noPic: 0 | 1
}

type Item = [position: string, checkingStandard: string, noPic?: 1]

const checks: Record<string, Item[]> = {
  lathe: [
    ['主轴箱', '油位在油标中线以上'],
    ['主轴箱', '空转两分钟无异响'],
    ['导轨', '导轨面清洁，无划伤'],
    ['导轨', '润滑油路畅通'],
    ['电气柜', '柜门关严，指示灯正常', 1],
    ['电气柜', '急停按钮按下后断电'],
  ],
  hydraulic: [
    ['泵站', '油位、油温正常'],
    ['泵站', '接头和胶管不漏油'],
    ['操作台', '压力表在检定期内', 1],
    ['防护罩', '防护罩完好，联锁有效'],
  ],
  crane: [
    ['吊钩', '防脱扣完好'],
    ['钢丝绳', '无断丝，排列整齐', 1],
    ['限位', '上升限位动作可靠'],
  ],
  plating: [
    ['整流柜', '风机运转正常'],
    ['镀槽', '液位在标线以内', 1],
    ['镀槽', '排风正常'],
  ],
  // Out of use, so nobody has to check it.
  none: [],
}

// Asset number, name, model, place, work area, keeper, what is checked.
const rows: [string, string, string, string, string, string, keyof typeof checks][] = [
  ['A-001', '普通车床', 'CA6140', '一跨东侧', '1000501', '100102', 'lathe'],
  ['A-002', '数控车床', 'CK6150', '一跨西侧', '1000501', '100109', 'lathe'],
  ['A-003', '摇臂钻床', 'Z3050', '一跨库房', '1000501', '', 'none'],
  ['A-101', '立式铣床', 'X5032', '二跨东侧', '1000502', '100110', 'lathe'],
  ['A-102', '立式加工中心', 'VMC850', '二跨西侧', '1000502', '100110', 'lathe'],
  ['B-001', '液压支架试验台', 'YST-500', '装配车间南门', '1050301', '100002', 'hydraulic'],
  ['B-002', '桥式起重机', 'QD10-22.5', '装配车间中跨', '1050301', '105110', 'crane'],
  ['B-003', '千斤顶拆装机', 'CZJ-320', '装配车间北侧', '1050301', '105102', 'hydraulic'],
  ['B-101', '镀铬生产线', 'DG-12', '电镀车间', '1050302', '105115', 'plating'],
  ['B-102', '备用整流电源', 'GGDF-3000', '电镀车间配电室', '1050302', '', 'plating'],
  ['C-001', '电动叉车', 'CPD30', '原料库', '1250301', '125105', 'crane'],
]

export const allMachines: Machine[] = rows.map(
  ([machineId, equipmentDesc, modelCode, place, workId, keeper, kind], row) => ({
    machineId,
    equipmentDesc,
    modelCode,
    place,
    factoryId: units.find(({ deptId }) => deptId === workId)!.parentId,
    workId,
    keeper,
    items: checks[kind].map(([position, checkingStandard, noPic], at): CheckItem => ({
      id: String((row + 1) * 100 + at + 1),
      position,
      checkingStandard,
      noPic: noPic ?? 0,
    })),
  }),
)

export const workDescOf = ({ workId }: Machine) => unitName(workId)
