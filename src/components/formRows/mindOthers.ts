import { toValue, watch, type MaybeRefOrGetter } from 'vue'
import { modal } from '@/platform/messages'
import type { FormRow } from './formRows.vue'
import type { Form } from './useForm'

type Fields = Record<string, any>

/** Ids and codes are the same as number and as text; null, missing and empty are all empty. So it is within lists. */
const plain = (_: string, part: unknown) => (part && typeof part === 'object' ? part : String(part ?? '') || undefined)
const textOf = (value: unknown) =>
  value && typeof value === 'object' ? JSON.stringify(value, plain) : String(value ?? '')

/** As the field shows it. */
function shown({ options, titleOf }: FormRow, data: object, value: any): string {
  const choices = typeof options === 'function' ? options(data) : options
  const chosen = choices?.find(choice => textOf(choice.value) === textOf(value))
  if (chosen) return chosen.title
  if (value && titleOf) return titleOf(value)
  return Array.isArray(value) ? `${value.length}项` : textOf(value) || '空'
}

/** On a slow line the record isn't waited for any longer, and the form goes as it is. */
const PATIENCE = 10_000

/**
 * Fills a form with a stored `record` as soon as that is there; a new one has none. `filled` makes the fields. When the record
 * comes anew, what the user hasn't touched follows it. `useAction(save, mindOthers(...))` has it come anew before it saves, by
 * `source.refresh`, and asks the user where somebody else has changed the same field.
 */
export function mindOthers<Data extends object, Row extends object>(
  form: Form<Data>,
  rows: MaybeRefOrGetter<readonly FormRow<any>[]>,
  source: { refresh(always?: boolean): unknown },
  record: () => Row | undefined,
  filled: (record: Row) => Partial<Data>,
) {
  const data = form.data as Fields
  let before: Row | undefined
  /** What the form has sent. After a lost answer the record may hold that. */
  let sent: Fields = {}
  /** What both have changed, as it stands now. */
  let others: Fields = {}

  function follow(row?: Row) {
    if (!row) return
    const now: Fields = filled(row)
    const then: Fields = before ? filled(before) : data
    for (const [key, value] of Object.entries(now)) {
      const isSame = (fields: Fields) => textOf(fields[key]) === textOf(value)
      if (before && (isSame(then) || isSame(sent))) continue
      if (textOf(data[key]) === textOf(then[key])) data[key] = value
      else others[key] = value
    }
    before = row
  }
  watch(record, follow, { immediate: true, flush: 'sync' })

  async function look() {
    if (!form.valid()) return ''
    await Promise.race([source.refresh(true), new Promise(done => setTimeout(done, PATIENCE))])
    const lines = toValue(rows).flatMap(row => {
      const key = row.key ?? ''
      if (row.fixed || !(key in others) || textOf(others[key]) === textOf(data[key])) return []
      return `${row.label.replace(/[:：]$/, '')}：${shown(row, data, others[key])}`
    })
    others = {}
    if (lines.length && !(await ask(lines))) return ''
    sent = Object.fromEntries(Object.entries(data).map(([key, value]) => [key, textOf(value)]))
  }
  return () => (before ? look() : undefined)
}

const ask = (lines: string[]) =>
  modal({
    title: '您改过的内容，他人刚改为',
    content: lines.join('\n'),
    cancelText: '返回核对',
    confirmText: '保存我的',
  })
