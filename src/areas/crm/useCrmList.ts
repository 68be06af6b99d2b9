import { reactive, watch } from 'vue'
import { usePagedList, type PagedList } from '@/components/recordList/usePagedList'
import { crmConfig } from './config'
import { handsOver } from './handed'
import { crmRows, http, type CrmPage, type CrmReply } from './http'

export interface CrmList<Row> extends PagedList<Row> {
  /** What stands in the search field, confirmed or not, and which tab is open. Both count for the next page. */
  asked: { text: string; tab: number }
}

/** Asks for a page of a list, with the fields that say which. */
export function askPage<Row>(url: string, fields: object, pageNum = 1) {
  const { compId, pageSize } = crmConfig
  return http.post<CrmPage<Row>>(url, { compId, pageFlag: '1', pageNum, pageSize, ...fields })
}

/** The rows of a page; it fails with the CRM's words when they didn't come. */
export const rowsOfPage = <Row>(reply: CrmReply<CrmPage<Row>>): Row[] => crmRows({ ...reply, data: reply.data?.list })
/** Asks for the first of them. */
export const askRows = async <Row>(url: string, fields: object) => rowsOfPage(await askPage<Row>(url, fields))

/** More are never asked for to find a single record. */
const MOST_PAGES = 20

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
  async function load(pageNum: number, text = asked.text): Promise<CrmReply<CrmPage<Row>>> {
    const now = { ...asked, text }
    const wanted = await fields({ ...now, pageNum })
    if (!wanted) return { code: '000000', message: '', data: { list: [], hasNextPage: false } }
    return askPage<Row>(typeof url === 'string' ? url : url(now), wanted, pageNum)
  }
  const pages = usePagedList<Row, CrmReply<CrmPage<Row>>>({
    load: pageNum => load(pageNum),
    rows: rowsOfPage,
    end: ({ data }) => !data?.hasNextPage,
  })
  async function pageWith(isIt: (row: any) => boolean, text: string) {
    for (let pageNum = 1; pageNum <= MOST_PAGES; pageNum++) {
      const reply = await load(pageNum, text)
      const rows = rowsOfPage(reply) as object[]
      if (rows.some(isIt) || !reply.data?.hasNextPage) return rows
    }
  }
  handsOver(
    async isIt => {
      // It mostly stands where it stood.
      const stood = pages.rows.findIndex(isIt)
      const there = stood < 0 ? [] : (rowsOfPage(await load(Math.floor(stood / crmConfig.pageSize) + 1)) as object[])
      if (there.some(isIt)) return there
      const found = asked.text ? await pageWith(isIt, asked.text) : []
      // A correction may have taken it out of what the user searches for.
      return found?.some(isIt) ? found : pageWith(isIt, '')
    },
    () => pages.old,
  )
  return Object.assign(pages, { asked })
}

/** For a list that shows everything again as soon as its search is emptied. */
export const restartWhenEmptied = ({ asked, restart }: CrmList<any>) =>
  watch(
    () => !asked.text,
    empty => void (empty && restart()),
  )
