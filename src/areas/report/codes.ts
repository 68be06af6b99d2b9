// The reports that need more than the report endpoint and a range of dates.
import { reactive } from 'vue'
import { getApp } from '@/App'
import { formatDate, inDays } from '@/common/date'
import { sumOf, toFxedmTwo } from '@/common/numbers'
import { initDateData, type DateRange } from '@/common/util'
import { mergeColumn, type MergedCell } from '@/components/cellTable/cells'
import type { FilterItem, FilterOption, FilterResult } from '@/components/filtrate/items'
import { request } from '@/http/request'
import type { EndpointName } from '@/http/urls'
import { toast } from '@/platform/messages'
import { KEY, loadRows, readerCustomData, type Fields, type ReportTable } from './table'

export interface ReportCodeConfig {
  /** The dates of the first load and of the panel's first opening; without them the month so far and tomorrow. */
  dates?: DateRange
  notFiltrate?: true
  showDateRange?: true
  /** An empty table is shown as it is. */
  mayBeEmpty?: true
  /** The panel's items, given the one for the dates. */
  filtrateList?(date: FilterItem): FilterItem[]
  filtrateEnd?(result: FilterResult): void
  /** Loads the table elsewhere; nothing when that failed, which it has said itself. */
  getData?(dates: DateRange): Promise<ReportTable | undefined>
  /** Changes the rows of the report endpoint. */
  disposeData?(rows: MergedCell[][]): MergedCell[][]
}

const options = (...pairs: [title: string, value: string][]): FilterOption[] =>
  pairs.map(([title, value]) => ({ title, value }))

const fromErp =
  (name: EndpointName, params: (dates: DateRange) => object, fields: Fields) => async (dates: DateRange) => {
    const rows = await loadRows(name, params(dates))
    return rows && readerCustomData(rows, fields)
  }

export const bidFields: Fields = [
  ['责任人', 'EMP_NO'],
  ['招标单位', 'BIDER_NAME'],
  ['使用单位', 'USER_NAME'],
  ['招标日期', 'BID_DATE'],
  ['架型', 'GRADE'],
  ['总数量', 'QTY'],
  ['总重(吨)', 'WEIGHT_SUM'],
  ['交货期', 'JH_DATE'],
  ['付款方式', 'PAY_TYPE'],
  ['预参标厂家', 'TENDER_IN'],
  ['设计单位', 'DESIGN_NAME'],
  ['申请日期', 'INPUT_DATE'],
]

interface TaskRow {
  deptId?: string
  deptName: string
  countTaskCount: number
  countTaskNum: number
  countTaskCover: number | string
}

const taskFields: Fields = [
  ['部门', 'deptName'],
  ['任务总数', 'countTaskCount'],
  ['逾期数量', 'countTaskNum'],
  ['完成率', 'countTaskCover'],
]

function taskTable(rows: TaskRow[] | undefined, fields: Fields) {
  if (!rows) return
  const [tasks, overdue] = [sumOf(rows, 'countTaskCount'), sumOf(rows, 'countTaskNum')]
  const total = { deptId: '', deptName: '合计', countTaskCount: tasks, countTaskNum: overdue }
  return readerCustomData(
    [...rows, { ...total, countTaskCover: (tasks - overdue) / tasks }].map(row => ({
      ...row,
      countTaskCover: toFxedmTwo(row.countTaskCover),
    })),
    fields,
  )
}

export async function getTaskStatistics(dates: DateRange) {
  const { userId } = getApp().getGlobalData()
  const rows = await loadRows<TaskRow>('ehsInspectionLogTaskTable', dates, { userId })
  return taskTable(rows, [[KEY, 'deptId'], ...taskFields])
}

const noNumber = (value: unknown) => value == null || value === '' || isNaN(Number(value))

/** Each opened report gets a record of its own, which keeps what its panel chose. */
const codes: Record<string, (query: Record<string, string>) => ReportCodeConfig> = {
  HTCX() {
    let isAll = false
    return {
      filtrateList: date => [
        date,
        {
          type: 'select',
          title: '筛选条件',
          key: 'HTCX_select',
          data: options(['全部', '全部'], ['未完结', '未完结']),
        },
      ],
      filtrateEnd: result => (isAll = result.HTCX_select === '全部'),
      disposeData: rows =>
        isAll
          ? rows
          : rows.filter(({ 3: due, 4: done }) => {
              if (noNumber(due?.data) || noNumber(done?.data)) return true
              return Number(done.data) !== Number(due.data)
            }),
    }
  },

  KQCX: () => ({
    notFiltrate: true,
    dates: { startTime: formatDate(inDays(-7)), endTime: formatDate(inDays(1)) },
    disposeData(rows) {
      mergeColumn(rows)
      return rows
    },
  }),

  ZBAP: () => ({
    dates: initDateData(),
    getData: fromErp('eqmcheckGetZb', ({ startTime, endTime }) => ({ sDate: startTime, eDate: endTime }), bidFields),
  }),

  GWBD: () => ({
    notFiltrate: true,
    mayBeEmpty: true,
    getData: fromErp('getMyPostInfo', () => ({ empNo: getApp().getGlobalData().userId }), [
      ['部门', 'DEPT_NAME'],
      ['岗位类别', 'POST_KIND'],
      ['工种', 'WORK_CLASSES'],
      ['变动原因', 'CHANGE_WHY_IN'],
      ['变动时间', 'ALTER_TIME'],
    ]),
  }),

  RSRJ() {
    let dept = ''
    return {
      dates: initDateData(),
      filtrateList: date => [date, { type: 'selectDept', title: '部门列表' }],
      filtrateEnd: result => (dept = result.dept === '全部' ? '' : result.dept),
      getData: fromErp(
        'RSRJ_getData',
        ({ startTime, endTime }) => ({ pageNumber: 1, limit: 10, parm: startTime, parm1: endTime, dept }),
        [
          ['部门', 'DEPT_NAME'],
          ['改善数', 'GSS'],
          ['奖章数', 'GOLDMEDAL'],
          ['参与人数', 'CANYU'],
          ['参与率', 'LV'],
        ],
      ),
    }
  },

  GRJZTJ() {
    let dept = ''
    let fl = ''
    // Its classes arrive while the page is in use.
    const classes = reactive(options(['全部', '']))
    const loadClasses = async () => {
      const reply = await request<{ TAGS: string; FL: string }>('GRJZTJ_getFL')
      if (!reply._state) toast(reply._errMsg || '加载失败')
      classes.push(...(reply.beans ?? []).map(({ TAGS, FL }) => ({ title: TAGS, value: FL })))
    }
    return {
      dates: initDateData(),
      filtrateList(date) {
        loadClasses()
        return [
          { type: 'selectDept', title: '部门名称', deptDataKey: 'deptNo' },
          { type: 'select', title: '分类', key: 'select', data: classes },
          date,
        ]
      },
      filtrateEnd(result) {
        dept = result.dept
        fl = result.select
      },
      getData: fromErp(
        'GRJZTJ_getData',
        ({ startTime, endTime }) => ({ deptNo: dept + '%', startDate: startTime, endDate: endTime, fl: fl + '%' }),
        [
          ['员工姓名', 'EMP_NAME'],
          ['名次', 'ROW1'],
          ['部门名称', 'DEPT_NAME'],
          ['奖章数', 'GOLDMEDAL'],
          ['改善数量', 'EMP_NO'],
        ],
      ),
    }
  },

  ZCMX() {
    let type = '0102'
    return {
      filtrateList: () => [
        {
          type: 'select',
          title: '物料大类',
          key: 'select',
          data: options(['0101钢板', '0101'], ['0102圆钢', '0102'], ['0103钢管', '0103'], ['0105焊材', '0105']),
        },
      ],
      filtrateEnd: result => (type = result.select),
      getData: fromErp('ZCMX_getData', () => ({ itemClass: type }), [
        ['物料号', 'itemNo'],
        ['物料名称', 'note'],
        ['材质', 'material'],
        ['规格', 'grade'],
        ['库存量', 'qty'],
      ]),
    }
  },

  WFXYH: () => ({
    showDateRange: true,
    dates: initDateData(1),
    async getData(dates) {
      const params = { ...dates, findUser: getApp().getGlobalData().userId }
      const rows = await loadRows<Record<string, unknown>>('ehsHiddenTroubleAccountFindHiddenList', params)
      if (!rows) return
      const sums = { goods: sumOf(rows, 'goods'), disease: sumOf(rows, 'disease'), total: sumOf(rows, 'total') }
      return readerCustomData(
        [...rows, { deptName: '合计', ...sums }],
        [
          [KEY, 'deptId'],
          ['部门', 'deptName'],
          ['物患', 'goods'],
          ['违章', 'disease'],
          ['合计', 'total'],
        ],
      )
    },
  }),

  RWTJ: () => ({ showDateRange: true, dates: initDateData(1), getData: getTaskStatistics }),

  TaskDownTable: ({ deptId = '0', Sdate, Edate }) => ({
    dates: { startTime: Sdate, endTime: Edate },
    getData: async dates => taskTable(await loadRows('ehsInspectionLogTaskDownTable', dates, { deptId }), taskFields),
  }),
}

export const reportConfig = (query: Record<string, string>): ReportCodeConfig =>
  Object.hasOwn(codes, query.code) ? codes[query.code](query) : {}
