import { toNumber } from '@/common/numbers'

/** A line of goods that waits to be received on site. */
export interface ReceiptItem {
  ID: string
  NOTE: string
  QTY: number | string
  UNIT_NOTE: string
  COMM: string
  ITEM_NO: string
  GRADE: string
  GET_FLAG: string
  GET_QTY: number | string
  GET_NOTES: string
  GRAPH_NO: string
  FROM_PLACE: string
  TO_PLACE: string
  RATE_DIFF: number | string
  STOCK_NOTE: string
  EMP_NAME: string
  GET_DATE: string
}

/** What the gate keeper makes of it. */
export type Receipt = Pick<ReceiptItem, 'ID' | 'QTY' | 'GET_QTY' | 'GET_NOTES'> & { check: boolean }

export const isWhole = ({ GET_QTY, QTY }: Pick<Receipt, 'GET_QTY' | 'QTY'>) => toNumber(GET_QTY) === toNumber(QTY)

// Commas and full stops part the lines and their pieces, so those of a note travel as their Chinese forms.
const plainNote = (note: string) => note.replaceAll(',', '，').replaceAll('.', '。')

/** The ticked lines as the server takes them ("ID.quantity.note" joined by ","), or what is wrong with the first bad one. */
export function receiptText(lines: readonly Receipt[]): { idqtys: string } | { fault: string } {
  const ticked = lines.filter(({ check }) => check)
  const entries: string[] = []
  for (const { ID, QTY, GET_QTY, GET_NOTES } of ticked) {
    const quantity = GET_QTY === '' || GET_QTY == null ? 0 : toNumber(GET_QTY)
    if (!(quantity <= toNumber(QTY))) return { fault: '接收数量应小于等于实际数量' }
    if (quantity <= 0) return { fault: '接收数量必须大于0' }
    entries.push(`${ID}.${quantity}.${plainNote(GET_NOTES ?? '')}`)
  }
  return entries.length ? { idqtys: entries.join() } : { fault: '请至少选择一条数据进行操作' }
}
