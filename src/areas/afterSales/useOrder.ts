import { fillForm } from '@/components/formRows/fillForm'
import type { FormRow } from '@/components/formRows/formRows.vue'
import { useForm, type Check } from '@/components/formRows/useForm'
import { useList } from '@/components/formRows/useList'
import { appConfig } from '@/common/config'
import { photosOf } from '@/components/photoStrip/photoStrip.vue'
import { recordIn } from '@/http/outcome'
import { request } from '@/http/request'
import { mayMove, type WarrantyBill } from './orders'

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
  source.load(
    () => request('SHGL_cylb_getById', { warrantyBillId }),
    ([order]) => {
      const pictures = photosOf(order.attachmentInformation).map(pictureAddress)
      Object.assign(form.data, { order, pictures })
    },
  )
  return { form, source }
}

/** An order for which an engineer goes to the mine: whether it was solved there, and how. */
export function useVisit(warrantyBillId: string) {
  const visit = useOrder(warrantyBillId, () => ({ isSolved: true, solveContent: '' }), [
    [data => data.solveContent, '请填写解决方案'],
  ])
  fillForm(
    visit.form,
    () => visit.source.rows[0],
    order => ({
      isSolved: mayMove('engineer', order) || String(order.isSceneOfSolve) === '1',
      solveContent: order.solveContent ?? '',
    }),
  )
  return visit
}
