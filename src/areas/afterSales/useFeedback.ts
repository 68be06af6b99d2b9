import { keepRecord, settled } from '@/components/action/changes'
import { useForm, type Check } from '@/components/formRows/useForm'
import { useList } from '@/components/formRows/useList'
import { recordOf, rowsOf } from '@/http/outcome'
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

const reportKeys = Object.keys(noReport()) as (keyof AbnormalFeedback)[]
export const customerKeys = Object.keys(noCustomer()) as (keyof FeedbackCustomerBlock)[]

/** What there is of some fields; the others stay as they are. */
export const given = <Data extends object>(data: Data, keys: readonly (keyof Data)[]) =>
  Object.fromEntries(keys.filter(key => data[key] != null && data[key] !== '').map(key => [key, data[key]]))

/** A feedback from the server, with its customer, its pictures and the repair orders that name its support. */
export function useFeedback(checks: readonly Check<Feedback>[] = [], tell?: (text: string) => unknown) {
  const form = useForm(start, checks, tell)
  const { data } = form
  const record = useList<AbnormalFeedback & { transNo: string; audStatus?: FeedbackStatus }>(recordOf)
  keepRecord(record.refresh)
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

  async function load(eid: string, came?: (transNo: string) => void) {
    await settled(eid)
    record.load(
      () => request('getfcfyDetailById', { eid }),
      ([found], refreshed) => {
        // How far it has come is of interest then; the rest may have been corrected here.
        if (refreshed) return
        Object.assign(data, only(found, reportKeys), { itemS: found.itemS ?? [], imgs: found.imgs ?? [] })
        came?.(found.transNo)
      },
    )
    customer.load(
      () => request('getUserInfo', { eid }),
      ([found = noCustomer()]) =>
        Object.assign(data, only(found, customerKeys), { emulsionConcentration: found.emulsionConcentration || '0' }),
    )
    loadPictures(eid)
    orders.load(() => request('getWarningInfo'))
  }
  return { form, record, customer, pictures, orders, load, loadPictures }
}

/** The engineer's own orders that have no feedback yet. */
export const openOrders = (reply: ErpReply<WarrantyBill>) => rowsOf(reply)?.filter(({ bracketType }) => bracketType)
