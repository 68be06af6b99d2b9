// The coal faces of the mines.
import { linesOf, unit, type Line } from '@/areas/crm/lines'

export interface CrmWorkfield {
  workfieldId: string
  workfieldCode: string
  workfieldName: string
  coalmineId: string
  coalmineName: string
  asServiceId: string
  serviceName: string
  compId: string
  [field: string]: any
}

interface FaceField {
  key: string
  /** As the form says it. */
  label: string
  unit?: string
  as?: 'number' | 'day'
}

const geology: FaceField[] = [
  { key: 'miningHeight', label: '采高(米)', unit: '米' },
  { key: 'miningGoto', label: '走向(米)', unit: '米' },
  { key: 'miningLong', label: '长度(米)', unit: '米', as: 'number' },
  { key: 'miningAngle', label: '倾角(度)', unit: '度' },
  { key: 'miningThickness', label: '煤层厚度(米)', unit: '米' },
  { key: 'miningHardness', label: '硬度' },
]
const emulsion: FaceField[] = [
  { key: 'emulsionType', label: '乳化液型号' },
  { key: 'emulsionVender', label: '乳化液厂家' },
  { key: 'emulsionRefractiveIndex', label: '折光系数' },
  { key: 'emulsionConcentration', label: '检测浓度(%)', unit: '%' },
]
const work: FaceField[] = [
  { key: 'bracketModel', label: '支架型号' },
  { key: 'workingFaceUseAmount', label: '工作面使用数量', unit: '架', as: 'number' },
  { key: 'descentTime', label: '首批下井时间', as: 'day' },
  { key: 'lastDescentTime', label: '末批下井时间', as: 'day' },
  { key: 'testExploitTime', label: '试采时间', as: 'day' },
  { key: 'completeExploitTime', label: '采完时间', as: 'day' },
  { key: 'acoal', label: '过煤量(万吨)', unit: '万吨' },
  { key: 'tjWidth', label: '推进长度(米)', unit: '米' },
  { key: 'cutNumAvg', label: '日均割煤刀数(刀)', unit: '刀', as: 'number' },
  { key: 'cutNumMax', label: '最高割煤刀数(刀)', unit: '刀', as: 'number' },
  { key: 'cutNumSum', label: '累计割煤刀数(刀)', unit: '刀', as: 'number' },
  { key: 'dayOutput', label: '日产量(万吨)', unit: '万吨', as: 'number' },
  { key: 'dayOutputMax', label: '最高日产量(万吨)', unit: '万吨', as: 'number' },
  { key: 'miningMachine', label: '采煤机' },
  { key: 'miningMachineFactory', label: '采煤机厂家' },
  { key: 'miningMachineGrade', label: '采煤机型号' },
  { key: 'scraperMachine', label: '刮板机' },
  { key: 'scraperMachineFactory', label: '刮板机厂家' },
  { key: 'scraperMachineGrade', label: '刮板机型号' },
]
/** In the order of the form. */
export const faceFields = [...geology, ...emulsion, ...work]

const lineOf = ({ key, label, unit: name }: FaceField): Line<CrmWorkfield> => [
  label.replace(/\(.*\)/, ''),
  key,
  name ? unit(name) : undefined,
]
const [type, maker, refraction, concentration] = emulsion

/** A face as its page shows it. */
export const faceRows = linesOf<CrmWorkfield>([
  ['工作面编号', 'workfieldCode'],
  ['工作面名称', 'workfieldName'],
  ['所属终端用户', 'coalmineName'],
  ['服务档案', 'serviceName'],
  ...[...geology, maker, type, concentration, refraction, ...work].map(lineOf),
])

/** What the form's fields come to: a number is what the typed text begins with, or nothing. */
export const faceValues = (data: Record<string, any>): Record<string, unknown> =>
  Object.fromEntries(
    faceFields.map(({ key, as }) => {
      const number = parseFloat(data[key])
      return [key, as !== 'number' ? data[key] : Number.isFinite(number) ? number : null]
    }),
  )
