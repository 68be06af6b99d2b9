import { toNumber } from '@/common/numbers'
import type { ApprovalField, ApprovalHeader, FixedRows } from './records'

export interface FieldRow {
  name: string
  field: string
  value: unknown
  /** Its colour asks for attention. */
  striking?: boolean
}

/** The lines of a detail: a field of the header each, or a text of its own. */
export function fieldRows(header: ApprovalHeader, fields: ApprovalField[], dearer?: FixedRows['dearer']): FieldRow[] {
  const price = (name?: string) => (fields.some(({ field }) => field === name) ? toNumber(header[name!]) : NaN)
  const isDearer = price(dearer?.[0]) > price(dearer?.[1])
  return fields.map(({ name, field, isedit }) => {
    const value = isedit === 'F' ? field : header[field]
    return {
      name,
      field,
      value: typeof value === 'string' && isedit !== 'F' ? value.replaceAll('\n', '<br/>') : value,
      striking: isDearer && field === dearer![0],
    }
  })
}

/** A heading with its names in braces replaced by the record's fields. */
export const fill = (template: string, record: Record<string, unknown>) =>
  template.replace(/\{(.+?)\}/g, (_, name) => String(record[name] ?? ''))
