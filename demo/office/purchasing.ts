/*
 * Answers requests for purchase plans and for registered suppliers. Both go through one loop that
 * gives each its own collection, a list filtered by state and paged, and a detail found by id.
 * Plans come from the construction numbers of the contracts, suppliers from the fixed lists below.
 */
import { collection, daysAgo, momentAgo, ok, pageOf, type Demo } from '../kit'
import { contracts } from '../trade'

/**
 * The three lists belong together by position, and a type is the position plus one: "1" is
 * kinds[0].
 */
const kinds = ['钢材', '密封件', '胶管总成', '锻件', '标准件']
const makers = ['中州钢材贸易有限公司', '北川密封技术有限公司', '长河胶管厂', '东源锻造股份有限公司', '顺程标准件商行']
const people = ['耿建国', '尤小兰', '廖志强', '焦文静', '裴立新']

/**
 * Each fourth plan has no type yet and carries a typeName instead. The first is due 45 days ahead,
 * as 0 * 2 - 45 is negative.
 */
const plans = () =>
  contracts
    .flatMap(({ constructionNos }) => constructionNos)
    .map((teamNum, at) => ({
      id: String(at + 1),
      teamNum,
      supplierName: kinds[at % 5],
      supplierType: at % 4 === 3 ? '' : String((at % 5) + 1),
      typeName: at % 4 === 3 ? '待分类物料' : '',
      createTime: momentAgo(at * 2, '09:30:00'),
      deliverTime: daysAgo(at * 2 - 45),
      state: at % 3 ? 0 : 1,
      COMPANY: makers[at % 5],
      SNAME: people[at % 5],
    }))

/**
 * Two rows a company: the second one gets ids 3 and 4.
 */
const suppliers = () =>
  makers.flatMap((company, at) =>
    ['', '（二部）'].map((part, index) => ({
      id: String(at * 2 + index + 1),
      name: people[at],
      phone: `1390000${String(at * 2 + index).padStart(4, '0')}`,
      email: `sales${at * 2 + index}@example.com`,
      company: company + part,
      supplierName: kinds[at],
      supplierType: String(at + 1),
      createTime: momentAgo(at * 9 + index, '14:05:00'),
      state: (at + index) % 3,
    })),
  )

/** Plans that suppliers got, and the suppliers who registered. */
export default function purchasing(demo: Demo) {
  for (const [list, detail, rows] of [
    ['CGJH_getPlanList', 'CGJH_getPlanDetail', plans()],
    ['CGJH_getSupplierList', 'CGJH_getSupplierDetail', suppliers()],
  ] as const) {
    const all = collection<{ id: string; state: number }>([...rows], 'id')
    demo.on(list, call => ok(pageOf(all, call, ({ state }) => state === Number(call.data.state))))
    demo.on(detail, ({ data }) => ok.object(all.find(data.id) ?? null))
  }
  demo.on('CGJH_stgetById', ({ data: { id } }) => ok.object({ id, name: kinds[Number(id) - 1] }))
}
