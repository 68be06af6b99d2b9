import { formatDate } from '../../src/common/date'
import { ok, refuse, type Demo } from '../kit'

const names = '原料库 辅料库 配件库 工具库 油化库 劳保库 电气库 液压件库 标准件库 半成品库 成品库 废旧物资库'.split(' ')
const parts: Record<string, string> = {
  原料库: '钢板区 钢管区 圆钢区',
  配件库: '密封件 胶管 接头 轴承',
  液压件库: '立柱 千斤顶 阀类',
  半成品库: '结构件 缸体',
  成品库: '支架 单体支柱',
}
const stores = names.map((stockName, at) => ({ id: at + 1, stockName }))

const amounts = ['start', 'get', 'put', 'adj', 'end', 'last'] as const
type Amounts = Record<(typeof amounts)[number], number>

/** What a part of a store was worth in a month, in thousands. */
function moved(store: number, part: number, month: number): Amounts {
  const start = 180 + store * 23 + part * 61 + month * 7
  const [get, put, adj] = [60 + part * 14, 48 + store * 3, month % 3 ? 0 : -2]
  const end = start + get - put + adj
  return { start, get, put, adj, end, last: store % 5 ? end + 40 - month * 9 : 0 }
}
const total = (all: Amounts[]) =>
  Object.fromEntries(amounts.map(name => [name, all.reduce((sum, one) => sum + one[name], 0)])) as Amounts

const ofStore = ({ start, get, put, adj, end, last }: Amounts) => ({
  moneyStart: start,
  moneyGet: get,
  moneyPut: put,
  moneyAdj: adj,
  moneyEnd: end,
  lastYearQty: last,
})
const ofPart = ({ start, get, put, adj, end, last }: Amounts) => ({
  MONEYSTART: start,
  MONEYGET: get,
  MONEYPUT: put,
  MONEYADJ: adj,
  MONEYEND: end,
  LAST_YEAR_QTY: last,
})

const tons = { 钢板: 21_450, 钢管: 8_920, 圆钢: 5_310 }

/** What lies in the stores, in money, and how much steel. */
export default function stock(demo: Demo) {
  demo.on('getStock', () => ok.beans(stores))
  demo.on('getAllNum', ({ data }) => {
    const wanted = String(data.parentId).split(',')
    const chosen = stores.filter(({ id }) => wanted.includes(String(id)))
    if (!chosen.length || !data.year || !data.month) return refuse('参数不全')
    const month = Number(data.month)
    const found = chosen.map(({ id, stockName }) => {
      const inside = (parts[stockName]?.split(' ') ?? []).map((NOTE, at) => ({ NOTE, amounts: moved(id, at, month) }))
      return {
        stockName,
        amounts: inside.length ? total(inside.map(one => one.amounts)) : moved(id, 0, month),
        stockInfo: inside.map(one => ({ NOTE: one.NOTE, ...ofPart(one.amounts) })),
      }
    })
    return ok.beans([
      { stockName: '总和', ...ofStore(total(found.map(one => one.amounts))), stockInfo: [] },
      ...found.map(({ stockName, stockInfo, amounts }) => ({ stockName, ...ofStore(amounts), stockInfo })),
    ])
  })

  demo.on('ZCKC_getListData', () => ok.beans(Object.entries(tons).map(([MC, QTY]) => ({ MC, QTY }))))
  demo.on('ZCKC_getChartData', () => {
    const today = new Date()
    const months = [6, 5, 4, 3, 2, 1, 0].map(ago =>
      formatDate(new Date(today.getFullYear(), today.getMonth() - ago, 1), 'yyyyMM'),
    )
    return ok.beans(
      Object.entries(tons).flatMap(([MC, now]) =>
        months.map((YUE, at) => ({ MC, YUE, QTY: at === 6 ? now : Math.round(now * (0.8 + ((at * 5) % 7) * 0.05)) })),
      ),
    )
  })
}
