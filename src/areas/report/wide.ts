// The three wide sales reports. Each opened page gets a record of its own, with the choices of its panel.
import { quotedList, sumOf, toFourDecimals } from '@/common/numbers'
import { initDateData, type DateRange } from '@/common/util'
import { mergeRuns } from '@/components/cellTable/cells'
import type { FilterItem, FilterPanel, FilterResult, WorkingItem } from '@/components/filtrate/items'
import { bidFields } from './codes'
import { loadRows, readerCustomData, type Fields, type ReportTable } from './table'

export interface WideTableConfig {
  pageTitle: string
  /** The table fills the page's width, without a frame. */
  isScroll?: true
  /** The table's width, in units of a page 750 wide; without it all columns fit the page. */
  scrollWidth?: number
  /** The total row is written in red. */
  redTotal?: true
  /** A failed reload leaves nothing of the earlier table. */
  clears?: true
  /** Nothing when the panel's lists can't be loaded. */
  filtrateList(): FilterItem[] | Promise<FilterItem[] | undefined>
  filtrateEnd(result: FilterResult): void
  getData(): Promise<ReportTable | undefined>
}

interface Choice {
  desc: string
  code: string
}
const ANY: Choice = { desc: '全部', code: '%' }

const dialog = (selectType: string, title: string): FilterItem => ({
  type: 'selectDialog',
  selectType,
  title,
  titleKey: 'desc',
  initData: ANY,
})
const area = () => dialog('area', '区域')
const saleor = () => dialog('saleor', '销售员')

/** The salespeople on offer are those of the chosen departments. */
const chu = (): FilterItem => ({
  ...dialog('chubie', '处别'),
  initData: undefined,
  isMutiple: true,
  selectCallBack(chosen: Choice[], item: WorkingItem, panel: FilterPanel) {
    panel.selectDialogsaleor.initData(quotedList(chosen.map(({ desc }) => desc)))
    if (!chosen.length) item.data = [ANY]
    const salesperson = panel.dataList.find(({ selectType }) => selectType === 'saleor')
    if (salesperson) salesperson.data = ANY
  },
})

const state = (): FilterItem => ({
  type: 'select',
  key: 'state',
  title: '筛选条件',
  data: [
    { title: '全部', value: '%' },
    { title: '财务未确认', value: '0' },
    { title: '财务已确认', value: '1' },
  ],
})

/** The chosen departments as a parameter, which is left out when all are meant. */
function chuOf({ chubie }: FilterResult): { chu?: string } {
  const codes = Array.isArray(chubie) ? chubie.map(({ code }: Choice) => code) : []
  return codes.length && codes[0] !== ANY.code ? { chu: quotedList(codes) } : {}
}

function plain(rows: readonly object[], fields: Fields): ReportTable {
  const { columns, rows: cells } = readerCustomData(rows, fields)
  return { columns: columns.map(column => ({ ...column, align: 'center', width: 120 })), rows: cells }
}

function merged(rows: readonly object[], fields: Fields) {
  const table = plain(rows, fields)
  mergeRuns(table.rows)
  return table
}

interface ReceiptRow {
  shortName: string
  billDate: string
  chu?: string
  saleor?: string
  directionName: string
  bbMoneys: number | string
}

interface BidRow {
  GRADE?: unknown
  QTY?: number | string
  WEIGHT_SUM?: number | string
}

const reports: Record<string, () => WideTableConfig> = {
  KHHK() {
    let parms = {}
    return {
      pageTitle: '客户回款查询',
      isScroll: true,
      redTotal: true,
      clears: true,
      async filtrateList() {
        const dates = initDateData(1)!
        parms = { startBillDate: dates.startTime, endBillDate: dates.endTime, directionType: '', bankId: '' }
        const types = await loadRows<Choice>('KHHK_getMoneyType', {})
        if (!types) return
        const moneyType: FilterItem = {
          type: 'select',
          key: 'moneyType',
          title: '回款类型',
          data: types.map(({ desc, code }) => ({ title: desc, value: code })),
        }
        return [{ type: 'range', initTime: dates }, chu(), saleor(), moneyType, state()]
      },
      filtrateEnd(result) {
        const salesperson = result.saleor?.code
        parms = {
          startBillDate: result.startTime,
          endBillDate: result.endTime,
          directionType: result.moneyType,
          bankId: result.state,
          ...(salesperson && salesperson !== ANY.code && { saleor: salesperson }),
          ...chuOf(result),
        }
      },
      async getData() {
        const rows = await loadRows<ReceiptRow>('KHHK_getList', parms)
        if (!rows) return
        const single = rows.filter(({ shortName }) => shortName !== '小计')
        const total = {
          shortName: '合计',
          billDate: '-',
          chuSaleor: '',
          directionName: '-',
          bbMoneys: toFourDecimals(sumOf(single, 'bbMoneys')),
        }
        const full = rows.map(row => ({
          ...row,
          chuSaleor: (row.chu || '-') + (row.saleor ? `<br/>${row.saleor}` : ''),
        }))
        return merged(
          [total, ...full],
          [
            ['客户名称', 'shortName'],
            ['单据日期', 'billDate'],
            ['处别<br/>销售员', 'chuSaleor'],
            ['回款类型', 'directionName'],
            ['回款金额<br/>(万元)', 'bbMoneys'],
          ],
        )
      },
    }
  },

  YSZK() {
    let parms: Record<string, string> = { saleor: '', areaCode: '' }
    return {
      pageTitle: '应收账款查询',
      filtrateList: () => [area(), chu(), saleor()],
      filtrateEnd(result) {
        const place: string = result.area?.desc
        parms = {
          saleor: result.saleor?.code ?? '',
          areaCode: place === ANY.desc ? ANY.code : place,
          ...chuOf(result),
        }
      },
      async getData() {
        const rows = await loadRows<{ AMT: number | string }>('YSZK_getList', parms)
        if (!rows) return
        const total = { shortName: '合计', AMT: toFourDecimals(sumOf(rows, 'AMT')) }
        return plain(
          [total, ...rows],
          [
            ['客户名称', 'shortName'],
            ['区域', 'areaName'],
            ['销售员', 'saleName'],
            ['应收账款(万元)', 'AMT'],
          ],
        )
      },
    }
  },

  ZBAP() {
    let dates: DateRange
    const fields = bidFields.slice(0, 11)
    return {
      pageTitle: '待投标安排表',
      isScroll: true,
      scrollWidth: 2400,
      redTotal: true,
      filtrateList() {
        dates = initDateData(3)!
        return [{ type: 'range', initTime: dates }]
      },
      filtrateEnd: ({ startTime, endTime }) => (dates = { startTime, endTime }),
      async getData() {
        const rows = await loadRows<BidRow>('eqmcheckGetZb', { sDate: dates.startTime, eDate: dates.endTime })
        if (!rows) return
        const total = {
          ...Object.fromEntries(fields.map(([, field]) => [field, '--'])),
          EMP_NO: '合计',
          QTY: toFourDecimals(sumOf(rows, 'QTY')),
          WEIGHT_SUM: toFourDecimals(sumOf(rows, 'WEIGHT_SUM')),
        }
        const readable = rows.map(row => ({
          ...row,
          GRADE: typeof row.GRADE === 'string' ? row.GRADE.replaceAll('nextline', '<br />') : row.GRADE,
        }))
        const table = merged([total, ...readable], fields)
        Object.assign(
          table.columns.find(({ title }) => title === '架型')!,
          { width: 320, align: 'left' },
        )
        return table
      },
    }
  },
}

export const wideReport = (code: string): WideTableConfig | undefined =>
  Object.hasOwn(reports, code) ? reports[code]() : undefined
