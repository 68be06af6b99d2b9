import { reactive, ref } from 'vue'
import { useCrmList } from '@/areas/crm/useCrmList'
import { useForm, type Form } from '@/components/formRows/useForm'
import { choiceOf, useList } from '@/components/formRows/useList'
import { findAreas, type CrmAsArea } from './areas'

/**
 * A list across the after-sales areas, with a filter that begins as `start()`. What is chosen there counts from the next page
 * on; until an area is, a manager sees the own one.
 */
export function useSummary<Row, Filter extends object>(
  url: string,
  start: () => Filter,
  body: (filter: Filter) => object,
) {
  const form = useForm(() => ({ areaId: '', ...start() }))
  let own = ''
  const areas = useList((found: Awaited<ReturnType<typeof findAreas>>): CrmAsArea[] => {
    own = found.own
    return found.areas
  })
  const asked = areas.load(findAreas)

  /** The list goes on as it began, also where the areas came later. */
  let begun = ''
  const list = useCrmList<Row>(url, async ({ pageNum }) => {
    await asked
    if (pageNum === 1) begun = own
    return { ...body(form.data as Filter), areaId: form.data.areaId || begun }
  })

  const filtering = ref(false)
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
    ...choiceOf(areas, ({ asAreaName, asAreaId }) => ({ title: asAreaName, value: asAreaId })),
  })
  return { list, form, areas, areaRow, filter: reactive({ filtering, buttons }) }
}
export type Summary<Row> = Pick<ReturnType<typeof useSummary<Row, object>>, 'list' | 'areas' | 'filter'> & {
  form: Form
}
