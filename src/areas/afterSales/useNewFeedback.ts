import type { Form } from '@/components/formRows/useForm'
import { useList } from '@/components/formRows/useList'
import { request } from '@/http/request'
import { storage } from '@/platform/storage'
import { newProblem, noCustomer, type AbnormalFeedback, type FeedbackCustomerBlock } from './feedback'
import type { WarrantyBill } from './orders'
import { customerKeys, given, openOrders, reportKeys, type FeedbackForm } from './useFeedback'

/** The phone keeps one draft there, whichever order it was written for. */
const DRAFT = 'qozerp_fkd_cache'
interface Draft {
  data?: Partial<AbnormalFeedback>
  customer?: Partial<FeedbackCustomerBlock>
}

/**
 * A new feedback begins with one of the user's orders, and with what was typed last and never filed. From then on all that is
 * typed is the draft, until the server has it.
 */
export function useNewFeedback(form: Form<FeedbackForm>, afterSalePersonId: string, warrantyBillId?: string) {
  const { data, set } = form
  const typed: Partial<FeedbackForm> = {}
  let drafting = false
  form.set = (key, value) => {
    set(key, value)
    typed[key] = value
    if (drafting) storage.set(DRAFT, { data: given(typed, reportKeys), customer: given(typed, customerKeys) })
  }

  const orders = useList<WarrantyBill>(openOrders)
  const customer = useList<FeedbackCustomerBlock & { CDEPT_NAME: string }>()

  function takeOrder(warrantyBillId: string) {
    const { customerId: customerNo, cdeptCode } = orders.rows.find(order => order.warrantyBillId === warrantyBillId)!
    // What came with the last order's customer goes; what was typed stays.
    const own = given(typed, customerKeys)
    Object.assign(data, noCustomer(), own, { warrantyBillId, customerNo, cdeptCode, customerId: '' })
    customer.load(
      () => request('SHGL_ycfk_getCustomer', { customerNo, cdeptCode }),
      ([found]) => {
        if (!found) return
        const now = { CUSTOMER_NAME: found.CDEPT_NAME, customerId: found.cid }
        Object.assign(data, given(found, customerKeys), given(typed, customerKeys), now)
      },
    )
  }

  Object.assign(data, { itemS: [newProblem()], runPhase: '1', isGuaranteePeriod: '1', state: '1' })
  orders.load(
    () => request('SHGL_ycfk_getUnFeedBackOfAll', { afterSalePersonId }),
    rows => {
      if (!rows.length) return
      const draft = storage.get<Draft>(DRAFT)
      Object.assign(typed, { ...draft?.data, ...draft?.customer, ...typed })
      Object.assign(data, typed)
      drafting = true
      takeOrder((rows.find(order => order.warrantyBillId === warrantyBillId) ?? rows[0]).warrantyBillId)
    },
  )

  /** The server has it. */
  function filed() {
    drafting = false
    storage.remove(DRAFT)
  }
  return { orders, customer, takeOrder, filed }
}
