import { computed, reactive } from 'vue'
import type { FormRow } from '@/components/formRows/formRows.vue'
import { useForm, type Check } from '@/components/formRows/useForm'
import { useList } from '@/components/formRows/useList'
import { photosOf } from '@/components/photoStrip/photoStrip.vue'
import { isAnswered } from '@/http/outcome'
import { bare, request, type EhsReply } from '@/http/request'
import { kinds, type HiddenDangerRow, type HiddenDangerType } from './records'

/** A record with its photos taken apart. */
export interface ShownRecord extends HiddenDangerRow {
  beforeImgSts: string[]
  aImgSts: string[]
}

/** Photos travel as texts joined by ","; some servers break their lines. */
const photos = (joined = '') => photosOf(joined.replace(/[\r\n]/g, ''))

/** A record always has a state; without one the reply holds none. */
function readRecord(reply: EhsReply) {
  const record = bare<HiddenDangerRow>(reply)
  // Some servers send the kind as a number.
  if (record.levelType) record.levelType = `${record.levelType}` as HiddenDangerType
  return isAnswered(reply) && record.status !== undefined ? [record] : undefined
}

/**
 * The record with the given id, and what the user adds to it. The fields that `added` names belong to the user: the
 * record's own values go there only through `came`.
 */
export function useRecord<Added extends object>(
  added: () => Added,
  checks: readonly Check<ShownRecord & Added>[] = [],
) {
  const empty = (): ShownRecord => ({ id: '', status: '', beforeImgSts: [], aImgSts: [] })
  const form = useForm(() => ({ ...empty(), ...added() }) as ShownRecord & Added, checks)
  const source = useList(readRecord)

  return reactive({
    form,
    source,
    word: computed(() => (form.data.status === '' ? '' : (kinds[form.data.levelType!] ?? kinds[4]).word)),
    load: (id: string, came?: (record: HiddenDangerRow) => void) =>
      source.load(
        () => request('ehsHiddenTroubleAccountGetDangerById', { id }),
        ([record], refreshed) => {
          const usersOwn = Object.keys(added())
          const fields = Object.entries(record).filter(([field]) => !usersOwn.includes(field))
          Object.assign(form.data, Object.fromEntries(fields), {
            beforeImgSts: photos(record.beforeImgStr),
            aImgSts: photos(record.aImg),
          })
          if (!refreshed) came?.(record)
        },
      ),
  })
}

type Row = FormRow<ShownRecord>

/** A row that is only read. */
export const shown = <Key extends string>(label: string, key: Key, more: Omit<FormRow, 'label' | 'key'> = {}) => ({
  label,
  key,
  fixed: true,
  ...more,
})

/** What the rectifier reported, as far as there is anything. */
export const rectified: Row[] = [
  shown('实际整改日期', 'realityRectifyTime', { when: data => data.realityRectifyTime }),
  shown('整改措施', 'rectificationMeasures', { when: data => data.rectificationMeasures }),
  shown('整改后图片', 'aImgSts', { as: 'photos', when: data => data.aImgSts.length }),
]
