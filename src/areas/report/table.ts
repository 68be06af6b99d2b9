import { getApp } from '@/App'
import type { DateRange } from '@/common/util'
import { toCells, type MergedCell, type Column } from '@/components/cellTable/cells'
import { failureText, rowsOf } from '@/http/outcome'
import { request, sentFields, type ErpReply, type RequestOptions } from '@/http/request'
import type { EndpointName } from '@/http/urls'
import { toast } from '@/platform/messages'

export interface ReportTable {
  columns: Column[]
  rows: MergedCell[][]
  /** Why it could not be loaded. */
  said?: string
}

/** The column of a row's key: never shown, and what a tap on the row passes on. */
export const KEY = '主键'

/** Titles with the field of each. */
export type Fields = readonly (readonly [title: string, field: string])[]

export const readerCustomData = (rows: readonly object[], fields: Fields): ReportTable => ({
  columns: fields.map(([title]) => ({ title, isShow: title !== KEY })),
  rows: toCells(
    rows,
    fields.map(([, field]) => field),
  ),
})

/** A report as the ERP server makes it: each row names its own columns. */
export async function reportByCode(reportCode: string, { startTime, endTime }: DateRange): Promise<ReportTable> {
  const { userId, deptNo } = getApp().getGlobalData()
  const asked = { startDate: startTime, endDate: endTime, reportCode, empNo: userId, deptNo }
  const reply: ErpReply<Record<string, unknown>> = await request('report', asked)
  const beans = rowsOf(reply)
  if (!beans?.length)
    return { columns: [], rows: [], said: beans ? undefined : failureText(reply, reply._errMsg || '加载失败') }
  const titles = sentFields(reply)
  return {
    columns: titles.map(title => ({ title, isShow: title !== KEY })),
    rows: toCells(beans, titles),
  }
}

/** The rows of an endpoint; without success nothing, and the reason is shown. */
export async function loadRows<Row extends object>(name: EndpointName, params: object, options?: RequestOptions) {
  const reply = await request<Row>(name, params, options)
  const rows = rowsOf<Row>(reply)
  if (!rows) toast(failureText(reply, reply._errMsg || '加载失败'))
  return rows
}
