/** A person of a mine who acts for a customer. The server sends null for what is empty. */
export interface CrmCustomerBinding {
  id: string
  /** The place in `bindingStates`. */
  state: string
  cid: string
  customerName: string
  coalmineName: string
  name: string
  deptName: string
  job: string
  phone: string
  createTime: string
  updateTime: string
}

export const bindingStates = ['待审', '通过', '未通过']
