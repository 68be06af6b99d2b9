import type { FormRow } from '@/components/formRows/formRows.vue'
import { useForm, type Check } from '@/components/formRows/useForm'
import { useList } from '@/components/formRows/useList'
import { appConfig } from '@/common/config'
import { photosOf } from '@/components/photoStrip/photoStrip.vue'
import { recordIn } from '@/http/outcome'
import { request } from '@/http/request'
import type { WarrantyBill } from './orders'

/** Where a stored picture can be seen. */
const pictureAddress = (name: string) => appConfig.repairImgUrl + name.split('/').map(encodeURIComponent).join('/')

export interface Shown {
  order: WarrantyBill
  pictures: string[]
}

/** A row that tells something of the order. */
export const told = (
  label: string,
  value: (order: WarrantyBill) => unknown,
  when?: (order: WarrantyBill) => unknown,
): FormRow<Shown> => ({ label, value: ({ order }) => value(order), when: when && (({ order }) => when(order)) })

/** A repair order from the server, and what the user adds to it. */
export function useOrder<Added extends object>(
  warrantyBillId: string,
  added: () => Added,
  checks?: readonly Check<Shown & Added>[],
) {
  const form = useForm<Shown & Added>(() => ({ order: {} as WarrantyBill, pictures: [], ...added() }), checks)
  const source = useList<WarrantyBill>(recordIn('object'))
  const load = (came?: (order: WarrantyBill) => void) =>
    source.load(
      () => request('SHGL_cylb_getById', { warrantyBillId }),
      ([order]) => {
        const pictures = photosOf(order.attachmentInformation).map(pictureAddress)
        Object.assign(form.data, { order, pictures })
        came?.(order)
      },
    )
  return { form, source, load }
}
