import type { Form } from '@/components/formRows/useForm'
import { useList } from '@/components/formRows/useList'
import { isSuccess } from '@/http/outcome'
import { request, type ErpReply } from '@/http/request'
import { newProblem, noCustomer, type FeedbackCustomerBlock } from './feedback'
import { dropDraft, readDraft, sendingDraft, writeDraft } from './feedbackDraft'
import type { WarrantyBill } from './orders'
import { customerKeys, given, openOrders, type FeedbackForm } from './useFeedback'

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
    if (drafting) writeDraft(typed)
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
      Object.assign(typed, { ...readDraft(typed), ...typed })
      Object.assign(data, typed)
      drafting = true
      takeOrder((rows.find(order => order.warrantyBillId === warrantyBillId) ?? rows[0]).warrantyBillId)
    },
  )

  /** While it is on its way no other feedback begins with its text, and once it was taken none does. */
  async function filing<Reply extends ErpReply>(answer: Promise<Reply>): Promise<Reply> {
    const reply = await sendingDraft(typed, answer)
    if (isSuccess(reply)) {
      drafting = false
      dropDraft(typed)
    }
    return reply
  }
  return { orders, customer, takeOrder, filing }
}
