/*
 * Serves sales contracts, the checks of delivered goods, the posting dates of invoices and the
 * scans attached to a bill. Rows are derived from the shared contracts, while changes go into
 * collections and maps that live as long as this demo. Deliveries and posting dates are fetched
 * through the call, whereas contracts and scans are one set for every call. A scan's address is
 * its key from upload through listing to deletion.
 */
import { byCompany, collection, daysAgo, file, ok, pageOf, refuse, status, type Demo } from '../kit'
import { contracts } from '../trade'

const products = ['ZY12000/28/62D 中部支架', 'ZYG12000/28/62D 过渡支架', '乳化液泵站']

/**
 * Keeps the order of the contracts, because the invoice list takes signed[at] and contracts[at] as
 * the same contract.
 */
const signed = contracts.map(({ contractNo, customer, day, constructionNos }, at) => ({
  contractName: `${customer.mines[0]}${products[at % 3]}采购合同`,
  contractType: '产品销售',
  contractDraft: at % 2 ? '我方' : '对方',
  contractNum: contractNo,
  contractNum2: `${customer.code}-${at + 1}`,
  contractDate: day,
  contractRelationsys: constructionNos.join('、'),
  contractBz: '人民币',
  contractAmount: (at + 1) * 1_860_000,
  contractLx: '收入',
  contractQydate: day,
  contractSxdate: day,
  contractJsdate: daysAgo(-365),
  contractAbout: '',
  weCompany: '供销公司',
  wePhone: '0371-60000000',
  weAddr: '郑州市中原路1号',
  otherCompany: customer.name,
  otherPhone: '',
  otherAddr: customer.mines.join('、'),
  contractRemark: at % 3 ? '' : '质保金百分之十',
  contractDetail: '供货范围、验收标准和付款方式见附件；到矿后由双方共同验收，安装调试合格后签字确认。',
}))

/**
 * One row for each construction number. Each third contract, beginning with the first, is already
 * checked; the others have null there. The second number of the first contract gets debugid TS01.
 */
const deliveries = () =>
  contracts.flatMap(({ contractNo, customer, day, constructionNos }, at) =>
    constructionNos.map((orderId, index) => ({
      orderId,
      contractNo,
      day,
      dateput: day,
      xddate: day,
      qtynum: String(20 + at * 5),
      note: products[index % 3],
      customer: customer.name,
      effectdate: day,
      checkdate: at % 3 ? null : day,
      checknum: at % 3 ? null : String(20 + at * 5),
      debugdate: null as string | null,
      queren: '0',
      debugid: `TS${at}${index}`,
      auditDate: day,
    })),
  )

/** Sales contracts, what was delivered of them, and when their invoices were posted. */
export default function sales(demo: Demo) {
  const all = collection(signed, 'contractNum')
  demo.on('salecontractgetList', call => {
    const { startDate, endDate } = call.data
    // Dates are compared as text, which follows time only while both sides are written year first
    // and equally long. Both ends count, and a missing end lets nothing through.
    return ok(pageOf(all, call, ({ contractDate }) => contractDate >= startDate && contractDate <= endDate))
  })

  const delivered = byCompany(() => collection(deliveries(), 'debugid'))
  demo.on('eqmcheckGetInfo1', call => {
    const { orderId, sDate, eDate } = call.data
    // An empty orderId means all orders, but the two dates are needed.
    const found = delivered(call).rows.filter(
      one => (!orderId || one.orderId === orderId) && one.day >= sDate && one.day <= eDate,
    )
    return ok.beans(found)
  })
  demo.on('eqmcheckUpdateDate', call => {
    // Here invoiceNo carries the debugid of a delivery, not the number of an invoice.
    const { invoiceNo: debugid, checkDate: checkdate, checkNum: checknum, debugDate: debugdate, queRen } = call.data
    if (!delivered(call).find(debugid)) return refuse('记录不存在')
    delivered(call).save({ debugid, checkdate, checknum, debugdate, queren: queRen })
    return ok()
  })

  // Posting dates by invoice number; a number without an entry is shown with an empty auditDate.
  const posted = byCompany(() => new Map<string, string>())
  demo.on('eqmcheckGetInvoiceList', call => {
    const { invoiceNo } = call.data
    // An invoice belongs to the first contract that names it, and its lines repeat that contract's
    // sums: for the first one 1860000 in MONEY_SUM and half of it, 930000, in MONEY_FP.
    const at = contracts.findIndex(({ invoices }) => invoices.includes(invoiceNo))
    if (at < 0) return ok.beans([])
    // One invoice names every support by itself.
    const lines = Array.from({ length: at === 1 ? 23 : 2 }, (_, index) => ({
      ZJ_MODEL: products[index % 3],
      ZJ_NUM: String(10 + index),
      ZJ_SUM: '45',
      MONEY_SUM: String(signed[at].contractAmount),
      DATE_INVOICE: contracts[at].day,
      MONEY_FP: String(signed[at].contractAmount / 2),
      REAL_INVOICE: invoiceNo,
      auditDate: posted(call).get(invoiceNo) ?? '',
    }))
    return ok.beans(lines)
  })
  demo.on('eqmcheckUpdateInvoice', call => {
    const { invoiceNo, gzDate } = call.data
    if (!contracts.some(({ invoices }) => invoices.includes(invoiceNo))) return refuse('请先选择发票')
    posted(call).set(invoiceNo, gzDate)
    return ok()
  })

  // The key is the whole address, so the download puts root back in front of the name.
  const scans = new Map<string, { bytes: Uint8Array; type: string; billNo: string }>()
  const root = `${demo.settings.baseUrl}affix/`
  demo.route(`GET ${root}{name}`, ({ params }) => {
    const scan = scans.get(root + params.name)
    return scan ? file(scan.bytes, scan.type) : status(404)
  })
  demo.route(`POST ${demo.settings.baseUrl}app/affixUploadInfo/uploadAttachments`, ({ data, files: [scan] }) => {
    if (!scan || data.type !== 'dw_jj_affix' || !data.billNo) return refuse('上传失败')
    const url = `${root}${scans.size + 1}-${data.billNo}.jpg`
    scans.set(url, { bytes: scan.bytes, type: scan.type, billNo: data.billNo })
    // The address travels in returnMessage, and the page hands the same text back to delete the
    // scan.
    return { returnCode: '0', returnMessage: url }
  })
  // Ties the attachment list to this one billType; the deletion needs no such condition, as the
  // address alone names the scan.
  const ours = { when: ({ data }: { data: Record<string, unknown> }) => data.billType === 'dw_jj_affix' }
  demo.on(
    'eqmcheckGetAttachments',
    ({ data }) => ok.beans([...scans].filter(([, { billNo }]) => billNo === data.billNo).map(([url]) => ({ url }))),
    ours,
  )
  demo.on('eqmcheckDeleteAttachments', ({ data }) => (scans.delete(data.url) ? ok() : refuse('图片不存在')))
}
