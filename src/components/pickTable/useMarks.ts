import { shallowRef } from 'vue'

export interface Markable {
  checked?: boolean
  [field: string]: any
}

/** A tap marks a row. With a single choice the row tapped before loses its mark, so one always stays marked. */
export function useMarks<Row extends Markable>(isSingle: () => boolean) {
  const lastClickItem = shallowRef<Row>()
  function clickItem(row: Row) {
    if (isSingle() && lastClickItem.value) lastClickItem.value.checked = false
    row.checked = !row.checked
    lastClickItem.value = row
  }
  return { lastClickItem, clickItem }
}
