// The mines as the after-sales service knows them: those of the ERP, and what was written down about their faces.
import type { ErpCustomer } from '../../src/areas/afterSales/customers'
import { collection, daysAgo, ok, pageOf, refuse, type Demo } from '../kit'
import { customers as trade } from '../trade'

/**
 * Keyed by the customer codes of the trade data.
 */
const areas: Record<string, string> = {
  K1001: '晋北区域',
  K1002: '蒙西区域',
  K1003: '晋中区域',
  K1004: '陕北区域',
  K1005: '晋中区域',
}
/**
 * The position makes the area code: the third entry becomes Q3. Changing the order would change
 * the codes.
 */
const areaCodes = ['晋北区域', '晋中区域', '蒙西区域', '陕北区域']

/** A number and a department name one. */
export const erpCustomers: ErpCustomer[] = trade.flatMap(({ code, name, mines }) =>
  [...mines, name].map((customerName, at) => ({
    customerCode: code,
    cdeptCode: `${code}${String(at + 1).padStart(2, '0')}`,
    customerName,
    areaCode: `Q${areaCodes.indexOf(areas[code]) + 1}`,
    areaName: areas[code],
  })),
)

/** What is kept about a site, beside the day: texts as they were typed. */
const fields = [
  'areaName',
  'areaCode',
  'customerName',
  'customerNo',
  'cdeptCode',
  'num',
  'workingFace',
  'workingFaceUseAmount',
  'width',
  'tjWidth',
  'goTo',
  'aCoal',
  'emulsionVender',
  'emulsionType',
  'emulsionConcentration',
  'emulsionRefractiveIndex',
  'descentTime',
  'testExploitTime',
] as const
/**
 * The keys come from the list above, so a field added there is at once part of the type, and the
 * add and edit calls take it over.
 */
export type Site = Record<(typeof fields)[number] | 'cid' | 'updateTime', string>

/** The sites of the mines that were written down; the last two mines are still missing. */
export function customers(demo: Demo) {
  // The ERP list also holds each customer under its own name; those entries are no mines and drop
  // out here.
  const mines = erpCustomers.filter(({ customerName }) => !trade.some(({ name }) => name === customerName))
  // customerCode is taken out of the spread because a site keeps it as customerNo. The other ERP
  // fields go over unchanged.
  const sites = collection<Site>(
    mines.slice(0, -2).map(({ customerCode, ...customer }, at) => ({
      cid: String(301 + at),
      ...customer,
      customerNo: customerCode,
      num: String(120 + at * 17),
      workingFace: `${3 + at}10${1 + (at % 5)}`,
      workingFaceUseAmount: String(110 + at * 17),
      width: String(180 + at * 15),
      tjWidth: String(900 + at * 130),
      goTo: String(1500 + at * 110),
      aCoal: String(86 + at * 23),
      emulsionVender: ['北川化工', '长河润滑'][at % 2],
      emulsionType: ['ME20-5', 'HFAE15-5'][at % 2],
      emulsionConcentration: ['3.5', '5'][at % 2],
      emulsionRefractiveIndex: '2.2',
      descentTime: daysAgo(420 + at * 60),
      testExploitTime: daysAgo(390 + at * 60),
      updateTime: daysAgo(10 + at * 9),
    })),
    'cid',
  )

  // Makes a filter from the text that was typed. It asks only for customerName, so it serves sites
  // and ERP entries alike, and a missing name fits all.
  const named = (text: unknown) => (row: { customerName: string }) => row.customerName.includes(String(text ?? ''))
  demo.on('SHGL_customer_getList', call => ok(pageOf(sites, call, named(call.data.name))))
  demo.on('SHGL_customer_getDetail', ({ data }) => {
    const site = sites.find(data.cid)
    // Whoever asks for a site has its id already.
    return site ? ok.object({ ...site, cid: undefined }) : refuse('客户不存在')
  })
  const erp = collection(erpCustomers, 'cdeptCode')
  demo.on('SHGL_getCustomerList', call => ok(pageOf(erp, call, named(call.data.name))))

  // Takes the listed fields and nothing else, so neither an id nor an update time can come in with
  // the data. What is missing becomes an empty string, so an edit has to send every field or it
  // blanks the rest.
  const sent = (data: Record<string, unknown>) =>
    Object.fromEntries(fields.map(field => [field, String(data[field] ?? '')])) as Omit<Site, 'cid' | 'updateTime'>
  demo.on('SHGL_customer_add', ({ data }) => {
    // Both codes must belong to the same ERP entry; a known mine under another customer's number
    // is refused.
    if (!erpCustomers.some(one => one.customerCode === data.customerNo && one.cdeptCode === data.cdeptCode))
      return refuse('客户不存在')
    sites.save({ ...sent(data), updateTime: daysAgo(0) })
    return ok({ returnMessage: '添加成功' })
  })
  demo.on('SHGL_customer_edit', ({ data }) => {
    const site = sites.find(data.cid)
    if (!site) return refuse('客户不存在')
    // Feedbacks find their site by this pair of codes, so an edit may change everything about a
    // site but not whose it is.
    if (site.customerNo !== data.customerNo || site.cdeptCode !== data.cdeptCode) return refuse('客户不可更改')
    sites.save({ cid: site.cid, ...sent(data), updateTime: daysAgo(0) })
    return ok({ returnMessage: '修改成功' })
  })
  return sites
}
