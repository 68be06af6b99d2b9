import { reactive } from 'vue'
import { toast } from '@/platform/messages'

/** What must hold before the form is sent, and what is said when it doesn't. */
export type Check<Data> = [holds: (data: Data) => unknown, message: string]

/** The message of the first check that fails. */
export const firstFault = <Data>(data: Data, checks: readonly Check<Data>[]) =>
  checks.find(([holds]) => !holds(data))?.[1]

export interface Form<Data extends object = any> {
  data: Data
  set<Key extends keyof Data>(key: Key, value: Data[Key]): void
  /** Photos are being made ready: until they are, the form isn't. */
  wait(now: boolean): void
  /** Says what is wrong first, if anything is. */
  valid(): boolean
  reset(): void
}

/** What a form holds, beginning with `start()`, and what must hold before it is sent: `if (!form.valid()) return`. */
export function useForm<Data extends object>(start: () => Data, checks: readonly Check<Data>[] = []): Form<Data> {
  const data = reactive(start()) as Data
  let waiting = false
  return {
    data,
    set(key, value) {
      data[key] = value
    },
    wait(now) {
      waiting = now
    },
    valid() {
      const fault = waiting ? '照片处理中，请稍候' : firstFault(data, checks)
      if (fault !== undefined) toast(fault)
      return fault === undefined
    },
    reset() {
      Object.assign(data, start())
    },
  }
}
