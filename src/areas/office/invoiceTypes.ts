// The kinds of invoice by the code of the recognition: what each shows and saves, and where a recognition has it.

export type Details = Record<string, any>
type Look = 'day' | 'minute' | 'amount' | 'hidden'

export interface InvoiceFormRow {
  title: string
  /** Its name in a stored invoice. */
  key: string
  /** A detail of the recognition as it is, or a text made from several. */
  from: string | ((details: Details) => string)
  /** A date, the amount that counts, or saved without being shown. */
  look?: Look
}

export interface InvoiceType {
  name: string
  /** By which a stored invoice finds its kind again. */
  shortType: string
  fields: readonly InvoiceFormRow[]
}

type Row = [title: string, key: string, from: InvoiceFormRow['from'], look?: Look]

const text = (value: unknown) => String(value ?? '')
const yuan = (name: string) => (details: Details) => `¥${text(details[name])}`
const flight = (name: string) => (details: Details) => text(details.flights?.[0]?.[name])

const vat: Row[] = [
  ['发票代码', 'invoice_code', 'code'],
  ['发票号码', 'invoice_number', 'number'],
  ['开票日期', 'invoiceDate', 'date', 'day'],
  ['总金额', 'invoiceMoney', yuan('total'), 'amount'],
  ['不含税额', 'invoice_price_list', yuan('pretax_amount')],
  ['税额', 'invoice_tax_total', yuan('tax')],
  ['税率', 'invoice_taxRate', details => `${text(details.invoice_taxRate)}%`],
  ['购买方名称', 'invoice_payer_name', 'buyer'],
  ['购买方纳税人识别号', 'invoice_rate_payer_id', 'buyer_tax_id'],
  ['货物或应税劳务、服务名称', 'invoice_service_name', 'service_name'],
  ['销售方名称', 'invoice_seller_name', 'seller'],
  ['销售方纳税人识别号', 'invoice_seller_id', 'seller_tax_id'],
]
const rollTicket: Row[] = [
  ['发票代码', 'invoice_code', 'code'],
  ['发票号码', 'invoice_number', 'number'],
  ['销售方名称', 'invoice_seller_name', 'seller'],
  ['销售方纳税人识别号', 'invoice_seller_id', 'seller_tax_id'],
  ['开票日期', 'invoiceDate', 'date', 'day'],
  ['购买方名称', 'invoice_payer_name', 'buyer'],
  ['购买方纳税人识别号', 'invoice_rate_payer_id', 'buyer_tax_id'],
  ['项目', 'invoice_service_name', 'service_name'],
  ['合计金额', 'invoiceMoney', yuan('total'), 'amount'],
]
const fixedAmount: Row[] = [
  ['发票代码', 'invoice_code', 'code'],
  ['发票号码', 'invoice_number', 'number'],
  ['金额', 'invoiceMoney', yuan('total'), 'amount'],
  ['所在地址', 'deInvoice_location', ({ province, city }) => text(province) + text(city)],
]
const taxi: Row[] = [
  ['发票代码', 'invoice_code', 'code'],
  ['发票号码', 'invoice_number', 'number'],
  ['日期', 'invoiceDate', 'date', 'day'],
  [
    '上下车时间',
    'taxiReceipt_up_below_time',
    ({ time_geton, time_getoff }) => `${text(time_geton)}-${text(time_getoff)}`,
  ],
  ['金额', 'invoiceMoney', yuan('total'), 'amount'],
]
const train: Row[] = [
  ['出发地', 'starting_station', 'station_geton'],
  ['目的地', 'destination_station', 'station_getoff'],
  ['车次', 'train_num', 'train_number'],
  ['座位等级', 'seat_category', 'seat'],
  ['出发日期', 'trainTicket_go_date', ({ date, time }) => text(date) + text(time), 'minute'],
  ['金额', 'invoiceMoney', yuan('total'), 'amount'],
  ['乘客姓名', 'trainTicket_passenger_name', 'name'],
  ['发票号码', 'invoice_number', 'number', 'hidden'],
]
const air: Row[] = [
  ['姓名', 'fjp_user_name', 'user_name'],
  ['身份证号', 'fjp_user_id', 'user_id'],
  ['出发地', 'fjp_from', flight('from')],
  ['目的地', 'fjp_to', flight('to')],
  ['航班号', 'fjp_flight_number', flight('flight_number')],
  ['座位等级', 'fjp_seat', flight('seat')],
  ['日期', 'fjp_date', flight('date'), 'day'],
  ['时间', 'fjp_time', flight('time')],
  ['票价', 'fjp_fare', yuan('fare')],
  ['民航发展基金', 'fjp_caac_development_fund', 'caac_development_fund'],
  ['燃油附加费', 'fjp_fuel_surcharge', 'fuel_surcharge'],
  ['其他税费', 'fjp_tax', 'tax'],
  ['合计', 'invoiceMoney', yuan('total'), 'amount'],
  // The currency stands before it, as letters.
  ['保险费', 'fjp_insurance', ({ insurance }) => text(insurance).replace(/[a-z\s]/gi, '') || '0'],
  ['电子客票号码', 'invoice_number', 'number'],
]

const type = (name: string, shortType: string, rows: Row[]): InvoiceType => ({
  name,
  shortType,
  fields: rows.map(([title, key, from, look]) => ({ title, key, from, look })),
})

export const invoiceTypes: Readonly<Record<string, InvoiceType>> = {
  10100: type('增值税专用发票', 'zzsInvoice', vat),
  10101: type('增值税普通发票', 'zzsInvoice', vat),
  10102: type('增值税电子普通发票', 'zzsInvoice', vat),
  10103: type('增值税普通发票(卷票)', 'zzsjpInvoice', rollTicket),
  10200: type('定额发票', 'deInvoice', fixedAmount),
  10500: type('出租车发票', 'czcInvoice', taxi),
  10503: type('火车票', 'hcInvoice', train),
  10506: type('航空运输电子客票行程单', 'hkysInvoice', air),
}

export const storedType = (shortType: string) =>
  Object.values(invoiceTypes).find(known => known.shortType === shortType)

/** What a recognition has of a kind's fields. */
export const recognised = ({ fields }: InvoiceType, details: Details): Record<string, unknown> =>
  Object.fromEntries(fields.map(({ key, from }) => [key, typeof from === 'string' ? details[from] : from(details)]))

/** What is saved of a kind's fields: rates without their sign, and never an amount without a figure. */
export function savedFields({ fields }: InvoiceType, values: Record<string, unknown>): Record<string, string> {
  const saved = Object.fromEntries(fields.map(({ key }) => [key, text(values[key])]))
  if ('invoice_taxRate' in saved) saved.invoice_taxRate = saved.invoice_taxRate.replace(/%.*$/s, '')
  if (['', '¥', '￥'].includes(saved.invoiceMoney)) saved.invoiceMoney = '¥0.00'
  return saved
}

/** How wide a text is, in Chinese characters. */
export const widthOf = (value: unknown) =>
  [...text(value)].reduce((width, letter) => width + (letter.charCodeAt(0) > 255 ? 1 : 0.5), 0)
