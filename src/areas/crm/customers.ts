import { crmRows } from './choices'
import { http, type CrmPage } from './http'
import type { CrmCustomer } from './records'
import { crmUrls } from './urls'

/** The first hundred customers for a text. */
export async function findCustomers(text: string) {
  const reply = await http.post<CrmPage<CrmCustomer> | undefined>(crmUrls.business.findCustomerList, {
    deleteFlag: '0',
    pageFlag: '1',
    pageNum: 1,
    pageSize: 100,
    ...(text && { queryCriteria: text }),
  })
  return crmRows({ ...reply, data: reply.data?.list })
}

/**
 * Makes a form's row the search for the `customer` in its data. A record that is changed brings its own, whose further fields
 * the row looks up by its name: the customer with the same id is taken. Only where that one is gone it is another one, if
 * possible of the same name.
 */
export function customerSearch(data: () => { customer?: CrmCustomer }) {
  async function find(text: string) {
    const { customer } = data()
    const found = await findCustomers(text)
    // The user may have chosen another one meanwhile.
    if (found && text && text === customer?.customerName.trim() && data().customer === customer)
      data().customer =
        found.find(({ customerId }) => customerId === customer.customerId) ??
        found.find(({ customerName }) => customerName === customer.customerName) ??
        found[0]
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
