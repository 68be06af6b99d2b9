/** A part of a product, at some level below it. */
export interface BomLine {
  CH: number | string
  ITEM_NO: string
  SUB_ITEM: string
  [field: string]: unknown
}
export interface MaterialStockRow {
  ITEM_NO: string
  NOTE: string
  [field: string]: unknown
}

/** What the material picker hands to `pickMaterial` of the page below; empty texts when nothing was chosen. */
export interface BomItemPick {
  bomItemNo: string
  bomNote: string
}
export const NO_PICK: BomItemPick = { bomItemNo: '', bomNote: '' }
