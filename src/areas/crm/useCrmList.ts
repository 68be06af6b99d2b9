import { reactive } from 'vue'
import { usePagedList, type PagedList } from '@/components/recordList/usePagedList'
import { crmConfig } from './config'
import { http, type CrmPage, type CrmReply } from './http'

export interface CrmList<Row> extends PagedList<Row> {
  /** What stands in the search field, confirmed or not, and which tab is open. Both count for the next page. */
  asked: { text: string; tab: number }
}

/** A list of the CRM; `fields` says what it asks for beside the company and the page. */
export function useCrmList<Row>(
  url: string,
  fields: (asked: { text: string; tab: number; pageNum: number }) => object | Promise<object>,
): CrmList<Row> {
  const { compId, pageSize } = crmConfig
  const asked = reactive({ text: '', tab: 0 })
  const pages = usePagedList<Row, CrmReply<CrmPage<Row>>>({
    load: async pageNum => {
      const wanted = await fields({ ...asked, pageNum })
      return http.post(url, { compId, pageFlag: '1', pageNum, pageSize, ...wanted })
    },
    rows: ({ data }) => data?.list,
    end: ({ data }) => !data.hasNextPage,
  })
  return Object.assign(pages, { asked })
}
