import { byCompany, now, ok, pageOf, collection, refuse, type Demo } from '../kit'

interface Goods {
  id: string
  itemNo: string
  note: string
  grade: string
  qty: number
  unit: string
  comm: string
  /** What the gate received, once it did. */
  received?: { qty: number; notes: string; by: string; at: string }
}

interface Entry {
  id: string
  carNo: string
  typeNo: string
  supplier: string
  carrier: string
  fromPlace: string
  toPlace: string
  comm: string
  goods: Goods[]
}

const kinds: [note: string, grade: string, unit: string, qty: number][] = [
  ['中厚钢板', 'Q690 / 30mm', '吨', 12.5],
  ['无缝钢管', '27SiMn / 245×25', '根', 40],
  ['密封圈', 'φ230 聚氨酯', '件', 500],
  ['高压胶管', 'DN25 / 3000mm', '根', 120],
  ['立柱活塞杆（镀铬，随车附质保书和探伤报告）', 'φ210', '件', 16],
  ['销轴', '40Cr / φ80', '件', 64],
  ['乳化液浓缩液', 'HFAS-30', '桶', 24],
]

const goodsOf = (bill: number, count: number): Goods[] =>
  Array.from({ length: count }, (_, at) => {
    const [note, grade, unit, qty] = kinds[(bill + at) % kinds.length]
    const id = String(bill * 100 + at + 1)
    return { id, itemNo: `WL${4100 + Number(id)}`, note, grade, unit, qty, comm: at % 4 === 2 ? '随车带合格证' : '' }
  })

const entries = (): Entry[] =>
  [3, 13, 1].map((count, at) => ({
    id: `RC26000${at + 1}`,
    carNo: ['豫A·6H218', '晋B·92K07', '陕C·3T556'][at],
    typeNo: ['采购入厂', '委外返回', '客退入厂'][at],
    supplier: ['中州钢材贸易有限公司', '北川热处理厂', '禾丰矿业'][at],
    carrier: ['顺程物流', '自提', '长河运输'][at],
    fromPlace: ['郑州', '大同', '宝鸡'][at],
    toPlace: ['原料库', '半成品库', '售后库'][at],
    comm: at ? '' : '到厂先过磅',
    goods: goodsOf(at + 1, count),
  }))

/** Goods that come by vehicle: looked up by the number of their papers, and received on site. */
export default function gate(demo: Demo) {
  const papers = byCompany(entries)
  // Without a number the newest are meant.
  const find = (all: Entry[], pId: unknown) => (pId ? all.find(({ id }) => id === pId) : all[0])

  demo.on('RCSQ_query', call => {
    const found = find(papers(call), call.data.pId)
    if (!found) return ok({ object: null, beans: [] })
    const { goods, supplier: supplyCode, carrier: transSupply, ...head } = found
    const beans = goods.map(({ received, note, ...line }) => ({
      ...line,
      note,
      noteDesc: note,
      fromPlace: head.fromPlace,
      toPlace: head.toPlace,
      rateDiff: line.unit === '吨' ? 0.3 : 0,
      realFlag: line.unit === '吨' ? '是' : '否',
      stockNo: head.toPlace,
      acceptDept: '仓储部',
      getFlag: received ? '已接收' : '未接收',
      getQty: received?.qty ?? '',
      getNotes: received?.notes ?? '',
    }))
    return ok({ object: { ...head, supplyCode, transSupply, selfType: '无', printId: '是' }, beans })
  })

  demo.on('XCJS_query', call => {
    const found = find(papers(call), call.data.pId)
    if (!found) return ok({ object: null, beans: [] })
    const { id, carNo, typeNo, supplier, carrier, fromPlace, toPlace, comm, goods } = found
    const waiting = collection(
      goods.filter(({ received }) => !received),
      'id',
    )
    const object = {
      ID: id,
      CAR_NO: carNo,
      TYPE_NAME: typeNo,
      SUPPLY_NAME: supplier,
      TRANS_SUPPLY: carrier,
      FROM_PLACE: fromPlace,
      TO_PLACE: toPlace,
      COMM: comm,
    }
    const shown = (line: Goods) => ({
      ID: line.id,
      NOTE: line.note,
      QTY: line.qty,
      UNIT_NOTE: line.unit,
      COMM: line.comm,
      ITEM_NO: line.itemNo,
      GRADE: line.grade,
      GET_FLAG: '未接收',
      GET_QTY: '',
      GET_NOTES: '',
      GRAPH_NO: `T-${line.itemNo}`,
      FROM_PLACE: fromPlace,
      TO_PLACE: toPlace,
      RATE_DIFF: line.unit === '吨' ? 0.3 : 0,
      STOCK_NOTE: toPlace,
      EMP_NAME: '',
      GET_DATE: '',
    })
    return ok({ object, ...pageOf(waiting, call, undefined, shown) })
  })

  demo.on('XCJS_submit', call => {
    const goods = papers(call).flatMap(entry => entry.goods)
    const receipts = String(call.data.idqtys)
      .split(',')
      .map(entry => {
        const pieces = entry.split('.')
        const line = goods.find(({ id }) => id === pieces[0])
        return { line, qty: Number(pieces.slice(1, -1).join('.')), notes: pieces.at(-1)! }
      })
    if (receipts.some(({ line, qty }) => !line || !(qty > 0 && qty <= line.qty))) return refuse('接收数据有误')
    if (receipts.some(({ line }) => line!.received)) return refuse('物料已接收，请重新查询')
    for (const { line, qty, notes } of receipts)
      line!.received = { qty, notes, by: String(call.data.getEmp), at: now() }
    return ok()
  })
}
