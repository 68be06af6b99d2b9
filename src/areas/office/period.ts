import { inYears } from '@/common/date'
import { initDateData } from '@/common/util'
import type { FilterItem, FilterResult } from '@/components/filtrate/filtrate.vue'

/** The filter of what was sold: by construction number, within a period. */
export const soldFilter = (): FilterItem[] => [
  { type: 'selectSGH' },
  { type: 'range', title: '时间', initTime: initDateData(2) },
]
export const asSold = ({ sgh, startTime, endTime }: FilterResult) => ({
  orderId: sgh.code as string,
  contractNo: sgh.desc as string,
  sDate: startTime as string,
  eDate: endTime as string,
})
/** The year so far, whatever was sold. */
export const thisYear = () => asSold({ sgh: { code: '', desc: '' }, ...initDateData(2) })

/** The days that can be entered for contracts and loans. */
export const days = () => ({ min: inYears(-60), max: inYears(2) })

/** For what the server can't take yet. */
export const NOT_YET = '功能升级中'
