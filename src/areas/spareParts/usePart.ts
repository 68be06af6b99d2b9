import { ref, watch } from 'vue'
import { useForm } from '@/components/formRows/useForm'
import type { SparePart } from './requests'

/** A part as it is typed. When something is missing its fields are marked, until something is typed. */
export function usePart(start: () => SparePart = () => ({ bjname: '', bjtype: '', bjnumber: '' })) {
  const form = useForm(start)
  const marked = ref(false)
  watch(form.data, () => (marked.value = false), { flush: 'sync' })
  return {
    form,
    data: form.data,
    marked,
    isComplete() {
      const { bjname, bjnumber, bjtype } = form.data
      marked.value = [bjname, bjnumber, bjtype].some(value => !value)
      return !marked.value
    },
  }
}

export type PartForm = ReturnType<typeof usePart>
