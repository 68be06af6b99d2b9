/*
 * Plays the invoice service of the demo: a photo comes in, a reading of it is chosen by the
 * picture's proportions, and the corrected record is then saved, listed, opened or deleted.
 * Uploaded pictures wait in one map under a generated file name, and that name ties the steps
 * together, since a new record is refused unless its invoiceImgName is in the map. The upload
 * therefore has to come before the first save. Seeded records and readings draw on the same sample
 * details.
 */
import { recognised, savedFields, invoiceTypes, type Details } from '../../src/areas/office/invoiceTypes'
import type { InvoiceRecord } from '../../src/areas/office/storedInvoice'
import { byCompany, collection, momentAgo, file, now, ok, refuse, status, type Demo } from '../kit'
import { png } from '../png'

type Invoice = InvoiceRecord & { empNo: string } & Record<string, string>

const vat = {
  code: '041002600104',
  number: '08612450',
  date: '2026年12月18日',
  total: '1130.00',
  pretax_amount: '1000.00',
  tax: '130.00',
  invoice_taxRate: '13',
  buyer: '集团公司',
  buyer_tax_id: '91410100MA00000000',
  service_name: '*通用设备*千分尺',
  seller: '中州量具有限公司',
  seller_tax_id: '91410100MA11111111',
}
const flight = { from: '郑州', to: '西安', flight_number: 'CZ3985', seat: 'Y', date: '2026-12-12', time: '09:25' }

/** What is read on a photo depends on its shape: width by height up to this, the code, and what stands there. */
const shapes: [ratio: number, code: string, details: Details][] = [
  [0.6, '10103', { ...vat, total: '86.00', service_name: '餐饮服务' }],
  [0.7, '10102', vat],
  [
    0.8,
    '10500',
    {
      code: '141002612345',
      number: '20731558',
      date: '2026-12-20',
      time_geton: '08:12',
      time_getoff: '08:41',
      total: '23.50',
    },
  ],
  [1.01, '10900', {}],
  [1.4, '10100', vat],
  [
    1.6,
    '10503',
    {
      station_geton: '郑州东站',
      station_getoff: '西安北站',
      train_number: 'G2003',
      seat: '二等座',
      date: '2026年12月15日',
      time: '07:46',
      total: '239.00',
      name: '张伟',
      number: 'D065231',
    },
  ],
  [
    1.9,
    '10506',
    {
      user_name: '张伟',
      user_id: '410100********1234',
      flights: [flight],
      fare: '760.00',
      caac_development_fund: 'CN 50.00',
      fuel_surcharge: 'YQ 30.00',
      tax: '',
      total: '840.00',
      insurance: 'CNY 20.00',
      number: '7842165430987',
    },
  ],
  [3, '10200', { code: '141001900231', number: '00561872', total: '50.00', province: '河南省', city: '郑州市' }],
]

/** Width and height stand in the frame's head (marker C0 or C2). */
function shapeOf(jpeg: Uint8Array): number | undefined {
  // The view takes over byteOffset and byteLength because the array may be a window on a larger
  // buffer; without them the numbers would be read from the wrong place.
  const bytes = new DataView(jpeg.buffer, jpeg.byteOffset, jpeg.byteLength)
  // Walks from segment to segment, starting behind the two-byte start marker. A segment's length
  // counts its own two bytes but not the marker, hence the extra 2: a segment at 2 with length 16
  // leads to 20.
  for (let at = 2; at + 9 < jpeg.length; at += 2 + bytes.getUint16(at + 2)) {
    if (jpeg[at] !== 0xff) return
    // Height stands before width in the frame, so 800 wide by 1000 high is 800 / 1000 = 0.8.
    if ([0xc0, 0xc2].includes(jpeg[at + 1])) return bytes.getUint16(at + 7) / bytes.getUint16(at + 5)
  }
}

/** A slip of paper with lines on it. */
const paper = png(120, 90, (x, y) =>
  x < 6 || y < 6 || x > 113 || y > 83
    ? [214, 219, 226]
    : y % 12 > 9 && x > 14 && x < 100
      ? [176, 186, 198]
      : [252, 250, 244],
)

/**
 * The number of days also decides the state: 0 is a photo of today, still unused, and 32 is one
 * from an earlier month, already used.
 */
const stored = (id: string, empNo: string, code: string, days: number, details: Details) => {
  const kind = invoiceTypes[code]
  // The saved fields are spread first so that the record's own id, owner and type names win over
  // them.
  return {
    ...savedFields(kind, recognised(kind, details)),
    id,
    empNo,
    invoiceTypeCode: kind.shortType,
    invoiceName: kind.name,
    invoiceImgName: `fp${id}.png`,
    if_employ: days ? '已使用' : '未使用',
    photoDate: momentAgo(days, '10:24:00'),
  } as Invoice
}

/** Invoices that employees photographed: read from the photo, corrected, and kept for their claims. */
export default function invoices(demo: Demo) {
  // The code has to stand in the table of shapes. 10101 does not, which is why that record gets
  // its details directly.
  const details = (code: string) => shapes.find(shape => shape[1] === code)![2]
  // Ids join the employee's position and a digit, 01 to 03 and 11 to 13, so they stay unique
  // across both employees.
  const all = byCompany(() =>
    collection(
      ['100002', '125104'].flatMap((empNo, at) => [
        stored(`${at}1`, empNo, '10101', 0, vat),
        stored(`${at}2`, empNo, '10503', 0, details('10503')),
        stored(`${at}3`, empNo, '10500', 32, details('10500')),
      ]),
      'id',
    ),
  )
  const photos = new Map<string, Uint8Array>()
  demo.route(`GET ${demo.settings.invoiceUrl}{name}`, ({ params: { name } }) => {
    const photo = photos.get(name)
    if (photo) return file(photo, 'image/jpeg')
    // Seeded records name pictures such as fp01.png that nobody uploaded; they all get the drawn
    // slip.
    return /^fp\d+\.png$/.test(name) ? file(paper, 'image/png') : status(404)
  })

  demo.route(`POST ${demo.settings.baseUrl}pxmOcr/invoiceOcr`, ({ files }) => {
    const photo = files.find(({ field }) => field === 'uploadkey_1')
    if (!photo) return refuse('没有收到图片')
    // The count of photos keeps two uploads in the same millisecond apart.
    const fileName = `${Date.now()}${photos.size}.jpg`
    photos.set(fileName, photo.bytes)
    const shape = shapeOf(photo.bytes)
    // The table must stay sorted by ratio, as the first limit that is not exceeded wins: 0.75
    // passes over 0.6 and 0.7 and takes 0.8, code 10500. Unreadable pictures and those wider than
    // 3 find nothing.
    const found = shapes.find(([ratio]) => shape && shape <= ratio)
    const identify_results = found && [{ type: found[1], details: found[2] }]
    const result = found ? { result: 1, response: { data: { identify_results } } } : { result: 0 }
    return ok.object({ fileName, result: JSON.stringify(result) })
  })

  // The date is matched as a prefix, so 2026-12 takes in each photoDate that begins so; a missing
  // one becomes the text "undefined".
  demo.on('invoice_pxm_getList', call =>
    ok.beans(
      all(call).rows.filter(
        ({ empNo, photoDate }) => empNo === call.data.empNo && photoDate.startsWith(String(call.data.selectDate)),
      ),
    ),
  )
  demo.on('invoice_pxm_getDetail', call => {
    const found = all(call).find(call.data.id)
    return ok.beans(found ? [found] : [])
  })
  demo.on('invoice_pxm_save', call => {
    const { id, invoiceImgName } = call.data
    // A correction needs an existing record, a new invoice needs an uploaded photo.
    if (id ? !all(call).find(id) : !photos.has(invoiceImgName)) return refuse('发票不存在')
    all(call).save(id ? call.data : { ...(call.data as Invoice), if_employ: '未使用', photoDate: now() })
    return ok()
  })
  demo.on('invoice_pxm_delete', call => (all(call).remove(call.data.id) ? ok() : refuse('发票不存在', '-1')))
}
