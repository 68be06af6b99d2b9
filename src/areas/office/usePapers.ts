import { shallowReactive } from 'vue'
import { usePagedList, type PagedListOptions } from '@/components/recordList/usePagedList'
import { failureText, isSuccess } from '@/http/outcome'
import type { ErpReply } from '@/http/request'

/** Goods that came by vehicle, found by the number of their papers: what the papers say, and a line for each kind of goods. */
export function usePapers<Head extends object, Line extends object>(
  ask: (pId: string, pageNumber: number) => Promise<ErpReply>,
  end: PagedListOptions<Line, ErpReply>['end'],
  lineOf: (bean: any) => Line,
) {
  let asked = ''
  const papers = shallowReactive({
    /** Empty while they are looked up anew, none when there are none. */
    head: undefined as Partial<Head> | undefined,
    /** The server has answered. */
    known: false,
    async query(number: string) {
      if (lines.busy === 'all') return
      asked = number
      await papers.again()
    },
    again() {
      papers.known = false
      papers.head &&= {}
      return lines.restart()
    },
  })
  const lines = usePagedList<Line, ErpReply>({
    async load(pageNumber) {
      const reply = await ask(asked, pageNumber)
      if (pageNumber === 1 && isSuccess(reply)) Object.assign(papers, { head: reply.object ?? undefined, known: true })
      return reply
    },
    rows: reply => (isSuccess(reply) ? (reply.object ? (reply.beans ?? []) : []).map(lineOf) : undefined),
    failure: reply => failureText(reply),
    end,
    wait: true,
    filledIn: true,
  })
  return Object.assign(papers, { lines })
}
