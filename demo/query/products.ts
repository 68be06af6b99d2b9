import { auxOk, collection, dayAfter, daysAgo, ok, refuse, type Demo } from '../kit'
import { contracts } from '../trade'

const grades = ['ZY12000/28/64D', 'ZF15000/25/42', 'ZYT8000/20/40']

const products = () =>
  contracts.flatMap(({ constructionNos, customer }, contract) =>
    constructionNos.map((orderId, at) => ({
      id: contract * 10 + at + 1,
      orderId,
      graghNo: `ZJ${2600 + contract * 3 + at}-00`,
      netWeight: 28_400 + contract * 310 + at * 95,
      note: `液压支架 ${grades[at]}`,
      qtyZ: 40 + contract * 6,
      customerName: customer.name,
      deptName: '质量部',
      realWeight: contract % 3 ? 28_390 + contract * 305 : 0,
    })),
  )

const parts = [
  ['立柱', 'Φ400/Φ290', 2],
  ['推移千斤顶', 'Φ200/Φ140', 1],
  ['平衡千斤顶', 'Φ230/Φ160', 1],
  ['液控单向阀', 'FDY400/50', 4],
] as const

const models = [
  ['ZY8000/20/40D', '掩护式', 8000, 20, 40],
  ['ZY10000/26/55D', '掩护式', 10_000, 26, 55],
  ['ZF15000/25/42', '放顶煤', 15_000, 25, 42],
  ['ZYT6500/18/37', '端头支架', 6500, 18, 37],
  ['ZZ4000/17/35', '支撑掩护式', 4000, 17, 35],
] as const

/** What becomes of the products of a construction number: their weight, purchases and certificates. */
export default function productQueries(demo: Demo) {
  const weights = collection(products(), 'id')
  demo.on('prodWeight_query', ({ data: { orderId, drawing } }) => {
    const found = weights.rows.filter(row => row.graghNo.includes(drawing ?? ''))
    // What the app asks for at first are the newest.
    return ok.beans(orderId === '1111' ? found.slice(0, 4) : found.filter(row => row.orderId.includes(orderId)))
  })
  demo.on('prodWeight_update', ({ data: { id, realWeight } }) => {
    const product = weights.find(id)
    if (!product || !Number.isInteger(realWeight)) return refuse('重量必须为整数')
    product.realWeight = realWeight
    return ok({ returnMessage: '' })
  })

  demo.on('YYCP_query', ({ data }) => {
    const contract = contracts.find(({ constructionNos }) => constructionNos.includes(data.construction))
    if (!contract) return ok.beans([])
    const bought = contract.day < daysAgo(30)
    const count = 40
    return ok.beans(
      parts.map(([note, grade, each], at) => ({
        itemNo: `W90${at + 1}`,
        note,
        grade,
        graphNo: `T90${at + 1}`,
        unit: '件',
        workId: '装配工区',
        xqrq: dayAfter(contract.day, 45),
        material: at ? '27SiMn' : '30CrMnSi',
        orderNo: `GD${data.construction.slice(2)}0${at + 1}`,
        deptName: '液压分厂',
        companyCode: '105',
        itemClass: '液压件',
        qtyPur: bought ? count * each : 0,
        qtyReq: count * each,
        qtyGet: bought && !at ? count : 0,
        purNo: bought ? `CG${data.construction.slice(2)}0${at + 1}` : '',
        isTech: '是',
        isSal: '是',
        contractNo: contract.contractNo,
        saleNo: `XD${data.construction.slice(2)}`,
        saleLineNo: at + 1,
        qtyReceive: bought ? count * each : 0,
        deptReq: '液压分厂',
        isPur: bought ? '是' : '否',
        isReceive: bought ? '是' : '否',
        statusId: bought ? '已下达' : '待下达',
        isPack: bought ? '是' : '否',
        qtyDeliver: 0,
        llzt: bought && !at ? '已领料' : '未领料',
        cgzt: bought ? '执行中' : '未生成',
        notes: '',
      })),
    )
  })

  demo.on('MAZ_query', ({ data: { zggdStart, zggdEnd, zlStart, zlEnd } }) =>
    auxOk(
      models
        .filter(([, , zl, , zggd]) => zggd >= zggdStart && zggd <= zggdEnd && zl >= zlStart && zl <= zlEnd)
        .map(([zjxh, jx, zl, zdgd, zggd], at) => ({
          zjxh,
          xs: '通过',
          jx,
          zl,
          zdgd,
          zggd,
          dyk: zjxh.endsWith('D') ? '是' : '否',
          lastname: '云质量',
          mazh: `MEA26${String(at * 17 + 103).padStart(4, '0')}`,
          syms: at % 2 ? '免试' : '试验',
          qzsj: daysAgo(400 + at * 60),
          sxsj: at === 4 ? undefined : daysAgo(at * 60 - 1400),
          lrsj: daysAgo(395 + at * 60),
        })),
    ),
  )
}
