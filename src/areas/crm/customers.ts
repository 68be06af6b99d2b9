import { http, type CrmPage } from './http'
import type { CrmCustomer } from './records'
import { crmUrls } from './urls'
import { rowsOfPage } from './useCrmList'

/** The first hundred customers for a text. */
export async function findCustomers(text: string) {
  const reply = await http.post<CrmPage<CrmCustomer>>(crmUrls.business.findCustomerList, {
    deleteFlag: '0',
    pageFlag: '1',
    pageNum: 1,
    pageSize: 100,
    ...(text && { queryCriteria: text }),
  })
  return rowsOfPage(reply)
}

/**
 * Makes a form's row the search for the `customer` in its data. A record that is changed brings its own, which stays until the
 * user chooses another one; only where nobody is found by its name the field is empty.
 */
export function customerSearch(data: () => { customer?: CrmCustomer }) {
  async function find(text: string) {
    const { customer } = data()
    const found = await findCustomers(text)
    // The user may have chosen another one meanwhile.
    const isStored = customer && data().customer === customer && text === customer.customerName?.trim()
    if (!found || !text || !isStored) return found
    if (!found.length) data().customer = undefined
    // Some records come with the name alone.
    else if (!customer.customerId)
      data().customer = found.find(({ customerName }) => customerName === customer.customerName) ?? customer
    return found
  }
  return {
    as: 'search' as const,
    hint: '请输入终端客户名称',
    find,
    titleOf: ({ customerName }: CrmCustomer) => customerName,
    noteOf: ({ detailedAddress }: CrmCustomer) => detailedAddress,
  }
}
