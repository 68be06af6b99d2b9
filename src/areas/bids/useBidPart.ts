import { crmConfig } from '@/areas/crm/config'
import { handed, sameFields } from '@/areas/crm/handed'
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
  /** Prepares the form when it opens for a new part. */
  start(): void
  /** What a part fills the form with, beside the fields of the same name. */
  filled?(old: BidPart): object
  /** What the form's fields come to. */
  fields(): object
}

/** The form for a part of a bid. Its saving says which bid it belongs to and who has written it. */
export function useBidPart({ form, name, add, modify, start, filled, fields }: PartForm) {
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
    bid = { prjBidId, billNo }
    if (!query[name]) return start()
    old = handed<BidPart>(query[name])
    Object.assign(form.data, sameFields(form.data, old), filled?.(old))
  })
  return useBidSave(form, () => [old ? modify : add, record()])
}
