import type { EquipmentPick } from '@/components/equipmentSelectNo/equipmentSelectNo.vue'
import { usePagedTabs } from '@/components/recordList/usePagedTabs'
import { rowsOf } from '@/http/outcome'
import type { ErpReply } from '@/http/request'

interface PageAsked {
  pageNumber: number
  limit: number
}

/** Tabs with a list each under an asset-number box. */
export function useMachineLists<Row>(
  count: number,
  load: (pick: EquipmentPick, tab: number, page: PageAsked) => Promise<ErpReply<Row>>,
) {
  let pick: EquipmentPick = { no: '' }
  const tabs = usePagedTabs<Row>(count, tab => ({
    load: pageNumber => load(pick, tab, { pageNumber, limit: 10 }),
    rows: rowsOf,
    end: 'counted pages',
  }))
  return Object.assign(tabs, {
    selectOk(chosen: EquipmentPick) {
      pick = chosen
      tabs.restart()
    },
  })
}

export type MachineLists<Row> = ReturnType<typeof useMachineLists<Row>>
