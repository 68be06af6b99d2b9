import { ok, paged, type Demo } from '../kit'

const grades = ['ZY12000/28/64D', 'ZF15000/25/42', 'ZYT8000/20/40']
const assemblies = ['顶梁', '掩护梁', '底座', '立柱', '推移千斤顶']
const pieces = ['主筋板 Q690', '盖板 Q550', '耳座 ZG30', '销轴 42CrMo']

interface Material {
  ITEM_NO: string
  NOTE: string
  GRADE: string
  GRAPH_NO: string
  UNIT: string
}
interface Line {
  level: number
  parent: Material
  child: Material
  count: number
}

const materials: Material[] = []
const lines: Line[] = []
function material(ITEM_NO: string, NOTE: string, GRADE: string, UNIT = '件') {
  const made = { ITEM_NO, NOTE, GRADE, GRAPH_NO: `T${ITEM_NO.slice(1)}`, UNIT }
  materials.push(made)
  return made
}

// A support, its assemblies, and what these are welded from.
for (const [at, grade] of grades.entries()) {
  const support = material(`W${at + 1}0000`, '液压支架', grade, '架')
  for (const [index, name] of assemblies.entries()) {
    const assembly = material(`W${at + 1}0${index + 1}00`, name, grade)
    lines.push({ level: 1, parent: support, child: assembly, count: index > 2 ? 2 : 1 })
    for (const [piece, note] of pieces.entries()) {
      const child = material(`W${at + 1}0${index + 1}0${piece + 1}`, note, grade)
      lines.push({ level: 2, parent: assembly, child, count: piece + 1 })
    }
  }
}

/** What lies below a material: each part, followed by its own. */
function below(itemNo: string, level = 1): (Line & { depth: number })[] {
  return lines
    .filter(({ parent }) => parent.ITEM_NO === itemNo)
    .flatMap(line => [{ ...line, depth: level }, ...below(line.child.ITEM_NO, level + 1)])
}

const holds = (text: string, part: unknown) => text.includes(String(part ?? ''))

/** Materials, and what they are made of. */
export default function bills(demo: Demo) {
  demo.on('getItemInfo', call => {
    const { itemNo, note, grade, graphNo } = call.data
    const found = materials.filter(
      one =>
        holds(one.ITEM_NO, itemNo) && holds(one.NOTE, note) && holds(one.GRADE, grade) && holds(one.GRAPH_NO, graphNo),
    )
    return ok.beans(
      paged(found, call).map((one, at) => ({
        ...one,
        KCL: 4 + at * 3,
        UNIT_PRICE: (120 + at * 35.5).toFixed(2),
        GET_ID: one.UNIT === '架' ? '自制' : '外协',
        STOCK_LIST: '半成品库,成品库',
      })),
    )
  })
  demo.on('getBomInfo', call => {
    const { itemNo, levelNo } = call.data
    const all = itemNo ? below(itemNo) : lines.map(line => ({ ...line, depth: line.level }))
    const found = all.filter(({ depth }) => !levelNo || depth <= Number(levelNo))
    return ok.beans(
      paged(found, call).map(({ depth, parent, child, count }) => ({
        CH: depth,
        SUB_ITEM: child.ITEM_NO,
        ITEM_NOTE: child.NOTE,
        listType: depth === 1 ? '领' : '',
        LIST_TYPE: depth === 1 ? '领料' : '不领料',
        QTY_PER: count,
        UNIT: child.UNIT,
        SCRAP_PCT: depth === 1 ? 0 : 0.02,
        GET_ID: depth === 1 ? '自制' : '外协',
        auditType: 'Y',
        AUDIT_TYPE: '已审核',
        COMMENTS: '',
        ITEM_NO: parent.ITEM_NO,
        ITEM_PLMID: `P${parent.ITEM_NO.slice(1)}`,
        SUBITEM_PLMID: `P${child.ITEM_NO.slice(1)}`,
      })),
    )
  })
}
