import { toCells, type Cell, type Column } from '@/components/cellTable/cells'
import { took } from '@/http/outcome'
import { request, type ErpReply } from '@/http/request'
import type { EndpointName } from '@/http/urls'
import { toast } from '@/platform/messages'

export interface ReportTable {
  columns: Column[]
  rows: Cell[][]
  /** Why there is nothing to see. */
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

/** The rows of an ERP endpoint; without success nothing, and the reason is shown. */
export async function loadRows<Row extends object>(name: EndpointName, params: object): Promise<Row[] | undefined> {
  const reply: ErpReply<Row> = await request(name, params)
  if (took.erp(reply)) return reply.beans ?? []
  toast(reply._errMsg || '加载失败')
}
