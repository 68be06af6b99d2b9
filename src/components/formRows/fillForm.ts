import { watch } from 'vue'
import type { Form } from './useForm'

/**
 * Fills a form with a stored `record` when that comes, and again when it comes anew. Once the user has changed one of the fields,
 * all of them are theirs.
 */
export function fillForm<Data extends object, Row extends object>(
  { data }: Form<Data>,
  record: () => Row | undefined,
  fieldsOf: (record: Row) => Partial<Data>,
) {
  let fields: Partial<Data> = {}
  const shown = () => JSON.stringify(Object.keys(fields).map(key => data[key as keyof Data]))
  let filled = shown()
  watch(
    record,
    row => {
      if (!row || shown() !== filled) return
      fields = fieldsOf(row)
      Object.assign(data, fields)
      filled = shown()
    },
    { immediate: true, flush: 'sync' },
  )
}
