import { reactive } from 'vue'
import { toast } from '@/platform/messages'

/** What must hold before the form is sent, and what is said when it doesn't. */
export type Check<Data> = [holds: (data: Data) => unknown, message: string]

/** The message of the first check that fails. */
export const firstFault = <Data>(data: Data, checks: readonly Check<Data>[]) =>
  checks.find(([holds]) => !holds(data))?.[1]

export interface Form<Data extends object = any> {
  data: Data
  /** Photos are still being made ready. */
  waiting: boolean
  set<Key extends keyof Data>(key: Key, value: Data[Key]): void
  /** Says what is wrong first, if anything is. */
  valid(): boolean
  reset(): void
}

export function useForm<Data extends object>(start: () => Data, checks: readonly Check<Data>[] = []): Form<Data> {
  const data = reactive(start()) as Data
  const form: Form<Data> = {
    data,
    waiting: false,
    set(key, value) {
      data[key] = value
    },
    valid() {
      const fault = form.waiting ? '照片处理中，请稍候' : firstFault(data, checks)
      if (fault !== undefined) toast(fault)
      return fault === undefined
    },
    reset() {
      Object.assign(data, start())
    },
  }
  return form
}
