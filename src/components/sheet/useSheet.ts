import { reactive, ref, shallowRef } from 'vue'

/**
 * A sheet to fill in for a record, or for a new one. `fill` begins anew when what was entered has been taken over or cancelled
 * (`done`), or when the sheet opens for another record; closed by a step back or a tap beside it, it keeps what was entered.
 */
export function useSheet<Record extends object>(fill: (record?: Record) => void, idOf: (record: Record) => unknown) {
  const record = shallowRef<Record>()
  let begun: { id: unknown } | undefined
  const sheet = reactive({
    open: ref(false),
    /** None for a new one. */
    record,
    show(chosen?: Record) {
      const id = chosen && idOf(chosen)
      if (!begun || begun.id !== id) fill(chosen)
      begun = { id }
      record.value = chosen
      sheet.open = true
    },
    done() {
      begun = undefined
      sheet.open = false
    },
  })
  return sheet
}
