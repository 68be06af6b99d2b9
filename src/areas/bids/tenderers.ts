import { caches } from '@/areas/crm/caches'
import { crmUtil } from '@/areas/crm/util'
import { store } from '@/store'
import type { CrmTenderCustomer } from './records'

/** Makes a form's row the search among the companies that take part in tenders. */
export const tendererSearch = (fits: (company: CrmTenderCustomer) => boolean = () => true) => ({
  as: 'search' as const,
  find: async (text: string) => {
    const known = caches.get<CrmTenderCustomer>('baseTenderCustomer') ?? (await store.getBaseTenderCustomerList())
    return known.filter(company => fits(company) && company.customerName?.includes(text))
  },
  titleOf: ({ customerName }: CrmTenderCustomer) => customerName,
})

export const tendererName = (id: unknown) => id && crmUtil.queryBaseTenderCustomerNameById(id)
