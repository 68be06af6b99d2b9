import { crmConfig } from '@/areas/crm/config'
import { handed } from '@/areas/crm/handed'
import { crmUtil } from '@/areas/crm/util'
import type { Form } from '@/components/formRows/useForm'
import { onLoad } from '@/platform/pages'
import type { BidPart } from './records'
import { useBidSave } from './useBidSave'

interface PartForm {
  form: Form
  /** Under which the route hands over the part that is changed. */
  name: 'product' | 'bidoffer'
  add: string
  modify: string
  /** Fills the form when it opens, for a new part without one. */
  start(old?: BidPart): void
  /** What the form's fields come to. */
  fields(): object
}

/** The form for a part of a bid. Its saving says which bid it belongs to and who has written it. */
export function useBidPart({ form, name, add, modify, start, fields }: PartForm) {
  const { userId, cname } = crmUtil.getUserInfo()
  let old: BidPart | undefined
  let bid = { prjBidId: '', billNo: '' }
  const record = () => ({
    ...fields(),
    ...(old
      ? { id: old.id, compId: old.compId, prjBidId: old.prjBidId, billNo: old.billNo, updateEmpId: userId }
      : { compId: crmConfig.compId, ...bid, createEmpId: userId, createEmpName: cname }),
  })

  onLoad(({ prjBidId = '', billNo = '', ...query }) => {
    if (query[name]) old = handed<BidPart>(query[name])
    bid = { prjBidId, billNo }
    start(old)
  })

  return useBidSave(form, () => (old ? [modify, record()] : [add, record(), true]))
}
