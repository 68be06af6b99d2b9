// One opened report: its filter, its table, and where its rows lead.
import { computed, ref, shallowRef } from 'vue'
import { isSecondEhsServer } from '@/common/config'
import { navTo, route } from '@/common/nav'
import type { DateRange } from '@/common/util'
import type { MergedCell } from '@/components/cellTable/cells'
import { usualRange, type FilterItem, type FilterResult } from '@/components/filtrate/items'
import { onLoad, usePage } from '@/platform/pages'
import { reportConfig, type ReportCodeConfig } from './codes'
import { KEY, reportByCode, type ReportTable } from './table'

export function useReport() {
  const { setTitle } = usePage()
  const code = ref('')
  const title = ref('查询')
  const config = shallowRef<ReportCodeConfig>({})
  const dates: DateRange = { startTime: '', endTime: '' }
  /** The dates of what is shown. */
  const queryDate = ref<DateRange>({ startTime: '', endTime: '' })
  const filtrateList = shallowRef<FilterItem[]>([])
  const showFiltrate = ref(false)
  const loading = ref(false)
  const table = shallowRef<ReportTable>()

  const failed = computed(() => !table.value || !!table.value.said)
  /** What stands in the place of the missing rows. */
  const emptyText = computed(() => {
    if (loading.value) return ''
    if (failed.value) return table.value?.said ?? '加载失败'
    return table.value!.rows.length || config.value.mayBeEmpty ? '' : '暂无数据'
  })

  onLoad(query => {
    code.value = query.code ?? ''
    title.value = query.name ?? ''
    setTitle(title.value)
    config.value = reportConfig(query)
    Object.assign(dates, config.value.dates)
    const { notFiltrate, filtrateList: items } = config.value
    const date: FilterItem = { type: 'range', initTime: config.value.dates }
    if (!notFiltrate) filtrateList.value = items?.(date) ?? [date]
    greet()
  })

  async function loadReport(dates: DateRange): Promise<ReportTable> {
    table.value = { columns: [], rows: [] }
    const loaded = await reportByCode(code.value, dates)
    const { disposeData } = config.value
    return disposeData && loaded.rows.length ? { ...loaded, rows: disposeData(loaded.rows) } : loaded
  }

  /** Loads the table; a load that fails leaves the earlier one with its dates. */
  async function greet(load = config.value.getData ?? loadReport) {
    if (!dates.startTime) Object.assign(dates, usualRange())
    const asked = { ...dates }
    loading.value = true
    const loaded = await load(asked)
    loading.value = false
    if (!loaded) return false
    table.value = loaded
    queryDate.value = asked
    return true
  }

  function filtrateEnd(result: FilterResult) {
    if ('startTime' in result) Object.assign(dates, { startTime: result.startTime, endTime: result.endTime })
    config.value.filtrateEnd?.(result)
    return greet()
  }

  /** The screen behind a row, if there is one. */
  function behind(row: MergedCell[]): string | undefined {
    if (code.value === 'ZLBYHTZ') return route('/pages/business/service/danger/danger-list', { key: row[0].data })
    const valueOf = (column: string) => row[table.value!.columns.findIndex(({ title }) => title === column)]?.data
    const key = valueOf(KEY)
    if (key === undefined || key === null || key === '') return
    const { startTime, endTime } = queryDate.value
    const named = { key, code: code.value, codeName: title.value }
    switch (code.value) {
      case 'ZNBJCX':
        return route('/pages/business/query/custom/report-zjcs', { ...named, codeName: valueOf('煤矿') })
      case 'WFXYH': {
        const list = `/pages/business/service/hiddenDanger/my-trouble-list${isSecondEhsServer() ? '' : '_qoz'}`
        return route(list, { ...named, startTime, endTime })
      }
      case 'RWTJ': {
        const query = { code: 'TaskDownTable', name: '部门任务统计表', deptId: key, Edate: endTime, Sdate: startTime }
        return route('/pages/business/query/report', query)
      }
      default:
        return route('/pages/business/query/report-detail', named)
    }
  }

  function queryBJ(row: MergedCell[]) {
    const address = behind(row)
    if (address) navTo(address)
  }

  return {
    title,
    config,
    dates,
    queryDate,
    filtrateList,
    showFiltrate,
    loading,
    table,
    failed,
    emptyText,
    greet,
    filtrateEnd,
    behind,
    queryBJ,
  }
}
