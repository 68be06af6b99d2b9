import { fillForm } from '@/components/formRows/fillForm'
import { useForm, type Check } from '@/components/formRows/useForm'
import { useList } from '@/components/formRows/useList'
import { recordIn, rowsOf } from '@/http/outcome'
import { request, type ErpReply } from '@/http/request'
import {
  noCustomer,
  noReport,
  only,
  type Feedback,
  type FeedbackCustomerBlock,
  type FeedbackAttachment,
  type AbnormalFeedback,
  type FeedbackStatus,
} from './feedback'
import type { WarrantyBill } from './orders'

const start = () => ({
  ...noReport(),
  ...noCustomer(),
  attachments: [] as FeedbackAttachment[],
  /** Not sent yet. */
  photos: [] as string[],
  /** What the reviewer says of it. */
  isOld: '',
})
export type FeedbackForm = ReturnType<typeof start>

export const reportKeys = Object.keys(noReport()) as (keyof AbnormalFeedback)[]
export const customerKeys = Object.keys(noCustomer()) as (keyof FeedbackCustomerBlock)[]

/** What there is of some fields; the others stay as they are. */
export const given = <Data extends object>(data: Data, keys: readonly (keyof Data)[]) =>
  Object.fromEntries(keys.filter(key => data[key] != null && data[key] !== '').map(key => [key, data[key]]))

/** A feedback from the server, with its customer, its pictures and the repair orders that name its support. */
export function useFeedback(checks: readonly Check<Feedback>[] = [], tell?: (text: string) => unknown) {
  const form = useForm(start, checks, tell)
  const { data } = form
  const record = useList<AbnormalFeedback & { transNo: string; audStatus?: FeedbackStatus }>(recordIn('bean'))
  fillForm(
    form,
    () => record.rows[0],
    found => ({ ...only(found, reportKeys), itemS: found.itemS ?? [], imgs: found.imgs ?? [] }),
  )
  const customer = useList<FeedbackCustomerBlock & { CDEPT_NAME?: string }>()
  const pictures = useList<FeedbackAttachment>()
  const orders = useList<WarrantyBill>()

  const loadPictures = (eid: string) =>
    pictures.load(
      () => request('SHGL_queryAttachment', { eid }),
      found => {
        data.attachments = found
          .filter(({ imgageUrl }) => imgageUrl)
          .map(one => ({ ...one, imgageUrl: one.imgageUrl.replace(/[\r\n]/g, '') }))
      },
    )

  function load(eid: string, came?: (transNo: string) => void) {
    record.load(
      () => request('getfcfyDetailById', { eid }),
      ([found], refreshed) => refreshed || came?.(found.transNo),
    )
    customer.load(
      () => request('getUserInfo', { eid }),
      ([found = noCustomer()]) => {
        const known = { ...only(found, customerKeys), emulsionConcentration: found.emulsionConcentration || '0' }
        // What was entered while it was missing stays.
        Object.assign(data, known, given(data, customerKeys))
      },
    )
    loadPictures(eid)
    orders.load(() => request('getWarningInfo'))
  }
  return { form, record, customer, pictures, orders, load, loadPictures }
}

/** The engineer's own orders that have no feedback yet. */
export const openOrders = (reply: ErpReply<WarrantyBill>) => rowsOf(reply)?.filter(({ bracketType }) => bracketType)
