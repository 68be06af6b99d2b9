/** A cell with markup or plain text. A hidden one is covered by the merged cell above it. */
export interface MergedCell {
  data: unknown
  hide?: boolean
  rowspan?: number
}

export interface Column {
  /** May hold line breaks. */
  title: string
  /** False for a column that only the screen reads. */
  isShow?: boolean
  /** Without it short values are centred and long texts start at the left. */
  align?: 'left' | 'center'
  /** Least width, in units of a page 750 wide. */
  width?: number
  /** The colour of its head, where colours tell columns of one kind from others. */
  ground?: string
}

export const toCells = <Row extends object>(rows: readonly Row[], fields: readonly string[]): MergedCell[][] =>
  rows.map(row => fields.map(field => ({ data: (row as Record<string, unknown>)[field] })))

function cover(anchor: MergedCell, cell: MergedCell) {
  cell.hide = true
  anchor.rowspan = (anchor.rowspan ?? 1) + 1
}

/** Equal neighbours of one column, empty ones too, become one cell. */
export function mergeColumn(rows: readonly MergedCell[][], column = 0) {
  let anchor: MergedCell | undefined
  for (const { [column]: cell } of rows) {
    if (anchor && cell.data === anchor.data) cover(anchor, cell)
    else anchor = cell
  }
}

/** Each column by itself but the last: equal neighbours become one cell. An empty text stands alone and ends the run. */
export function mergeRuns(rows: readonly MergedCell[][]) {
  const anchors: (MergedCell | undefined)[] = []
  for (const cells of rows)
    for (const [column, cell] of cells.slice(0, -1).entries()) {
      const anchor = anchors[column]
      if (cell.data === '') anchors[column] = undefined
      else if (anchor && (cell.data ?? null) === (anchor.data ?? null)) cover(anchor, cell)
      else anchors[column] = cell
    }
}

/** Rows that are drawn together, and the most where merged cells hold them together. */
const USUAL = 8
const MOST = 40

export interface Block {
  from: number
  to: number
}

/** The rows in blocks that can be drawn by themselves: no merged cell goes on into the next one if that can be helped. */
export function blocksOf(rows: readonly MergedCell[][]) {
  const blocks: Block[] = []
  for (let from = 0, to = 0; from < rows.length; from = to) {
    to = from + USUAL
    while (to < Math.min(rows.length, from + MOST) && rows[to].some(({ hide }) => hide)) to++
    blocks.push({ from, to: Math.min(to, rows.length) })
  }
  return blocks
}
