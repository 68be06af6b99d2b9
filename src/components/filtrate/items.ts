// The conditions of the filter panel: what each kind starts with and what it adds to the result.
import type { Choice } from '@/components/choiceField/choiceField.vue'
import { noUnit, none } from '@/components/qozUserSelectDialog/units'
import type { EhsDept } from '@/components/qozUserSelectDialog/units'
import { chinaTime, formatDate, inDays } from '@/common/date'
import type { DateRange } from '@/common/util'
import { words } from '@/common/words'

export type FilterOption = Choice
export type FilterResult = Record<string, any>

export type FilterKind =
  | 'input'
  | 'range'
  | 'date'
  | 'rangeMonth'
  | 'select'
  | 'selectDialog'
  | 'selectDept'
  | 'selectUser'
  | 'selectSGH'
  | 'selectHTH_KH'
  | 'selectTZSB'
  | 'selectTZSB_type'
  | 'selectYHTZ'

/** One condition as a screen describes it; which fields count depends on the kind. */
export interface FilterItem {
  type: FilterKind
  title?: string
  subtitle?: string
  key?: string
  resultKey?: string
  value?: string
  plac?: string
  /** A range for "range", a day for "date". */
  initTime?: DateRange | string
  data?: FilterOption[]
  isMutiple?: boolean
  titleKey?: string
  selectType?: string
  deptDataKey?: string
  initData?: any
  ListStatus?: FilterOption[]
  selectCallBack?(value: any, item: WorkingItem, panel: FilterPanel): void
  /** Screens may keep fields of their own here; the panel doesn't read them. */
  [more: string]: any
}

/** What `selectCallBack` may reach: the working items, and each dialog as "selectDialog" + its type. */
export interface FilterPanel {
  dataList: WorkingItem[]
  [dialog: `selectDialog${string}`]: any
}

/** A condition with its present values. */
export interface WorkingItem {
  type: FilterKind
  title: string
  key: string
  [value: string]: any
}

/** The month so far and tomorrow. */
export const usualRange = (today = chinaTime()): DateRange => ({
  startTime: formatDate(today, 'yyyy-MM-01'),
  endTime: formatDate(inDays(1, today)),
})

const units = () => ({
  depts: [] as EhsDept[],
  listCompany: [none()],
  listFactory: [none()],
  curCompany: noUnit(),
  curFactory: noUnit(),
})

/** The fields of each kind beside title and key. */
const starts: Record<FilterKind, (config: FilterItem, today: Date) => Record<string, any>> = {
  input: ({ title = '输入框', plac = '请输入', value = '', key = 'input' }) => ({ title, plac, value, key }),
  range({ initTime }, today) {
    const { startTime, endTime } = (initTime as DateRange | undefined) || usualRange(today)
    return { title: '起止日期', start: startTime, end: endTime, mayBeEmpty: !startTime }
  },
  date: ({ title = '时间', initTime = '', resultKey = 'date' }) => ({ title, value: initTime, key: resultKey }),
  rangeMonth: (_, today) => ({ title: '统计日期', start: formatDate(today, 'yyyy-MM') }),
  select: ({ data = [], key = 'selsct' }) => ({ data, key, current: undefined }),
  selectDialog: ({ isMutiple = false, titleKey = 'key', selectType = 'selsct', initData = {}, selectCallBack }) => ({
    isMutiple,
    titleKey,
    selectType,
    key: selectType,
    data: initData,
    selectCallBack,
  }),
  selectDept: ({ key = 'dept', deptDataKey = 'DEPT_NAME' }) => ({
    key,
    deptDataKey,
    data: { deptNo: '', DEPT_NAME: '全部' },
  }),
  selectUser: ({ key = 'userId', deptDataKey = 'userId' }) => ({ key, deptDataKey, data: {} }),
  selectSGH: ({ title = '施工号', subtitle = '合同号', key = 'sgh' }) => ({
    title,
    subtitle,
    key,
    data: { code: '', desc: '' },
  }),
  selectHTH_KH: ({ title = '合同号', subtitle = '客户', key = 'sgh' }) => ({
    title,
    subtitle,
    key,
    data: { code: '', customername: '' },
  }),
  selectTZSB: ({ key = 'selectTZSB' }) => ({ key, ...units() }),
  selectTZSB_type: ({ key = 'selectTZSB_type', ListStatus = [] }) => ({
    key,
    listType: [none()],
    listSubType: [none()],
    ListStatus,
    curType: noUnit(),
    curSubType: noUnit(),
    curStatus: noUnit(),
  }),
  selectYHTZ: ({ key = 'selectYHTZ', ListStatus = [] }) => ({
    key,
    ...units(),
    listWorkArea: [none()],
    listGroup: [none()],
    ListStatus,
    curWorkArea: noUnit(),
    curGroup: noUnit(),
    curStatus: noUnit(),
    hdName: '',
  }),
}

export const makeItem = (config: FilterItem, today = chinaTime()): WorkingItem => ({
  title: config.title ?? '',
  key: '',
  ...starts[config.type](config, today),
  type: config.type,
})

/** The present option of a "select": the first one until another is chosen. */
export const currentOption = (item: WorkingItem): FilterOption | undefined => item.current ?? item.data[0]

/** What the item adds to the result. */
export function valuesOf(item: WorkingItem, loginUserId: string): FilterResult {
  switch (item.type) {
    case 'input':
    case 'date':
      return { [item.key]: item.value }
    case 'range':
      return { startTime: item.start, endTime: item.end }
    case 'rangeMonth':
      return { startTime: item.start }
    case 'select':
      return { [item.key]: currentOption(item)?.value ?? '' }
    case 'selectDialog':
    case 'selectSGH':
    case 'selectHTH_KH':
      return { [item.key]: item.data }
    case 'selectDept':
    case 'selectUser':
      return { [item.key]: item.data[item.deptDataKey] ?? '' }
    case 'selectTZSB':
      return { [item.key]: { loginUserId, companyId: item.curCompany.value, factoryId: item.curFactory.value } }
    case 'selectTZSB_type':
      return {
        [item.key]: {
          specialEquipmentType: item.curType.value,
          specialEquipmentSonType: item.curSubType.value,
          status: item.curStatus.value,
        },
      }
    case 'selectYHTZ':
      return {
        [item.key]: {
          name: item.hdName,
          companyId: item.curCompany.value,
          factoryId: item.curFactory.value,
          workAreaId: item.curWorkArea.value,
          groupId: item.curGroup.value,
          status: item.curStatus.value,
        },
      }
  }
}

/** The chosen row or rows of a dialog in words. */
export function chosenText(item: WorkingItem): string {
  const { data } = item
  switch (item.type) {
    case 'selectDept':
      return data.DEPT_NAME
    case 'selectUser':
      return data.userId ? words`${data.userId}(${data.userName})` : ''
    case 'selectDialog': {
      if (!item.isMutiple) return data?.[item.titleKey] ?? ''
      const rows: any[] = Array.isArray(data) ? data : [data]
      return rows
        .filter(row => row?.[item.titleKey])
        .map(row => `'${row[item.titleKey]}'`)
        .join(',')
    }
    default:
      return data.code
  }
}
