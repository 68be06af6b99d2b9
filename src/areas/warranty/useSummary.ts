import { reactive, ref, shallowRef, watch } from 'vue'
import { useCrmList } from '@/areas/crm/useCrmList'
import { log } from '@/common/log'
import { useForm, type Form } from '@/components/formRows/useForm'
import { findAreas, type CrmAsArea } from './areas'

/**
 * A list across the after-sales areas, with a filter that begins as `start()`. What is chosen there counts from the next page
 * on; until an area is, a manager sees the own one. `first` is asked for before the list, which does without it.
 */
export function useSummary<Row, Filter extends object>(
  url: string,
  start: () => Filter,
  body: (filter: Filter) => object,
  first: () => Promise<unknown> = async () => {},
) {
  const form = useForm(() => ({ areaId: '', ...start() }))
  const areas = shallowRef<CrmAsArea[]>([])
  async function findChoices() {
    const [found] = await Promise.all([findAreas(), first().catch(log.warn)])
    areas.value = found.areas
    return found.own
  }
  let own: string | undefined

  const list = useCrmList<Row>(url, async () => {
    own ??= await findChoices()
    return { ...body(form.data as Filter), areaId: form.data.areaId || own }
  })

  const filtering = ref(false)
  // They may not have come at first.
  watch(filtering, opened => void (opened && !areas.value.length && findChoices()))
  const search = () => {
    filtering.value = false
    list.restart()
  }
  const clear = () => {
    form.reset()
    search()
  }
  const buttons = [
    { name: '确定', run: search },
    { name: '清空', run: clear, plain: true },
    { name: '取消', run: () => (filtering.value = false), plain: true },
  ]
  /** The filter's row for the area. */
  const areaRow = () => ({
    label: '区域：',
    key: 'areaId' as const,
    as: 'choice' as const,
    options: () => areas.value.map(({ asAreaName, asAreaId }) => ({ title: asAreaName, value: asAreaId })),
  })
  return { list, form, areas, areaRow, filter: reactive({ filtering, buttons }) }
}
export type Summary<Row> = Pick<ReturnType<typeof useSummary<Row, object>>, 'list' | 'filter'> & { form: Form }
