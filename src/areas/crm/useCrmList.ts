import { reactive, watch } from 'vue'
import { usePagedList, type PagedList } from '@/components/recordList/usePagedList'
import { crmConfig } from './config'
import { handsOver } from './handed'
import { crmRows, http, type CrmPage, type CrmReply } from './http'

export interface CrmList<Row> extends PagedList<Row> {
  /** What stands in the search field, confirmed or not, and which tab is open. Both count for the next page. */
  asked: { text: string; tab: number }
}

/** The rows of a page; it fails with the CRM's words when they didn't come. */
export const rowsOfPage = <Row>(reply: CrmReply<CrmPage<Row>>): Row[] => crmRows({ ...reply, data: reply.data?.list })

/**
 * A list of the CRM; `fields` says what it asks for beside the company and the page, or nothing where the user has no rows.
 * `tab` is open first.
 */
export function useCrmList<Row>(
  url: string | ((asked: { tab: number }) => string),
  fields: (asked: { text: string; tab: number; pageNum: number }) => object | Promise<object | undefined>,
  tab = 0,
): CrmList<Row> {
  const asked = reactive({ text: '', tab })
  async function ask(now: typeof asked, pageNum: number, pageSize = crmConfig.pageSize) {
    const wanted = await fields({ ...now, pageNum })
    if (!wanted) return { code: '000000', message: '', data: { list: [] as Row[], hasNextPage: false } }
    const sent = { compId: crmConfig.compId, pageFlag: '1', pageNum, pageSize, ...wanted }
    return http.post<CrmPage<Row>>(typeof url === 'string' ? url : url(now), sent)
  }
  /** How each page was asked for: it comes anew by that, whatever was typed since. */
  const given: (typeof asked)[] = []
  const pages = usePagedList<Row, CrmReply<CrmPage<Row>>>({
    load(pageNum) {
      if (!given[pageNum] || pages.busy !== 'again') given[pageNum] = { ...asked }
      return ask(given[pageNum], pageNum)
    },
    rows: rowsOfPage,
    end: ({ data }) => !data?.hasNextPage,
  })
  /** Newer ones may have moved a row to the next page, and a correction may have changed what was searched for. */
  async function others() {
    await pages.more(true)
    const { text, tab } = given[1]
    return text ? rowsOfPage(await ask({ text: '', tab }, 1, 100)) : pages.rows
  }
  handsOver(Object.assign(pages, { others }))
  return Object.assign(pages, { asked })
}

/** For a list that shows everything again as soon as its search is emptied. */
export const restartWhenEmptied = ({ asked, restart }: CrmList<any>) =>
  watch(
    () => !asked.text,
    empty => void (empty && restart()),
  )
