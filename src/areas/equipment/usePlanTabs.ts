import { usePagedTabs } from '@/components/recordList/usePagedTabs'
import { failureText, rowsOf } from '@/http/outcome'
import type { ErpReply } from '@/http/request'
import { noAnswer, PlanProgress } from './maintenance'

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
/** Plans or their items by progress, of all machines or of the one that was searched for. */
export function usePlanTabs<Row>(
  load: (asked: PlanAsked) => Promise<ErpReply<Row>>,
  isSame: (one: Row, other: Row) => boolean,
  nothing?: string,
) {
  let machineId = ''
  const lists = usePagedTabs<Row, ErpReply<Row>>(tabs.length, tab => ({
    load: pageNumber => load({ completeProgress: tabs[tab].completeProgress, machineId, pageNumber, limit: 10 }),
    rows: rowsOf,
    isSame,
    nothing,
    end: 'short page',
    endText: '没有更多了!',
    failure: reply => failureText(reply, noAnswer),
  }))
  return Object.assign(lists, {
    titles: tabs.map(({ title }) => title),
    search(no: string) {
      machineId = no
      lists.restart()
    },
  })
}
