import { computed, reactive, ref } from 'vue'
import { whenChanged } from '@/components/action/changes'
import { pagedList, type PagedList } from '@/components/recordList/usePagedList'
import { failureText } from '@/http/outcome'
import type { ErpReply } from '@/http/request'
import { onReachBottom } from '@/platform/pages'
import { newRows, noAnswer, PlanProgress } from './maintenance'

const tabs = [
  { title: '未保养', completeProgress: PlanProgress.waiting },
  { title: '保养中', completeProgress: PlanProgress.begun },
  { title: '待确认', completeProgress: PlanProgress.finished },
  { title: '已完成', completeProgress: PlanProgress.done },
]

interface PlanAsked {
  completeProgress: PlanProgress
  machineId: string
  pageNumber: number
  limit: number
}
interface Page<Row> {
  pageNumber: number
  reply: ErpReply<Row>
}

/** Plans or their items by progress, of all machines or of the one that was searched for: `show(0)` begins. */
export function usePlanTabs<Row>(
  load: (asked: PlanAsked) => Promise<ErpReply<Row>>,
  isSame: (one: Row, other: Row) => boolean,
) {
  const current = ref(0)
  let machineId = ''
  /** Tabs that show what was asked for last. */
  const fresh = new Set<number>()

  const lists: PagedList<Row>[] = tabs.map(({ completeProgress }, tab) =>
    pagedList<Row, Page<Row>>({
      load: async pageNumber => ({
        pageNumber,
        reply: await load({ completeProgress, machineId, pageNumber, limit: 10 }),
      }),
      rows: ({ pageNumber, reply }) => newRows(reply, pageNumber === 1 ? [] : lists[tab].rows, isSame),
      end: 'short page',
      endText: '没有更多了!',
      failure: ({ reply }) => failureText(reply, noAnswer),
    }),
  )
  const list = computed(() => lists[current.value])
  onReachBottom(() => list.value.more())

  function show(tab: number) {
    current.value = tab
    if (fresh.has(tab) && lists[tab].rows.length) return
    fresh.add(tab)
    return lists[tab].restart()
  }
  function restart() {
    fresh.clear()
    return show(current.value)
  }
  function search(no: string) {
    machineId = no
    return restart()
  }
  whenChanged(restart)

  return reactive({ titles: tabs.map(({ title }) => title), current, list, show, search })
}
