import { reactive, shallowRef } from 'vue'
import { toast } from '@/platform/messages'

/** What must hold before the form is sent, and what is said when it doesn't. */
export type Check<Data> = [holds: (data: Data) => unknown, message: string]

/** The message of the first check that fails. */
export const firstFault = <Data>(data: Data, checks: readonly Check<Data>[]) =>
  checks.find(([holds]) => !holds(data))?.[1]

export interface Form<Data extends object = any> {
  data: Data
  set<Key extends keyof Data>(key: Key, value: Data[Key]): void
  /** The form began without it, so it may be taken out again. */
  isOptional(key: keyof Data): boolean
  /** Why a field's photos can't go along yet, and what brings them into view; without a reason they can. */
  wait(show: () => void, why?: string): void
  /** Says what is wrong first, if anything is, and brings its field into view. */
  valid(): boolean
  /** That field: the one that the failed check read last. */
  readonly wrong: { key: string } | undefined
  reset(): void
}

/** What a form holds, beginning with `start()`, and what must hold before it is sent: `if (!form.valid()) return`. */
export function useForm<Data extends object>(
  start: () => Data,
  checks: readonly Check<Data>[] = [],
  tell: (text: string) => void = toast,
): Form<Data> {
  const first = start()
  const data = reactive(start()) as Data
  const wrong = shallowRef<{ key: string }>()
  const waits = new Map<() => void, string>()
  return {
    data,
    get wrong() {
      return wrong.value
    },
    set(key, value) {
      data[key] = value
    },
    isOptional: key => !first[key],
    wait(show, why) {
      if (why) waits.set(show, why)
      else waits.delete(show)
    },
    valid() {
      for (const [show, why] of waits) {
        toast(why)
        wrong.value = { key: '' }
        show()
        return false
      }
      let key = ''
      const read = new Proxy(data, { get: (_, name) => data[(key = String(name)) as keyof Data] })
      const fault = firstFault(read, checks)
      if (fault === undefined) return true
      tell(fault)
      wrong.value = { key }
      return false
    },
    reset() {
      Object.assign(data, start())
    },
  }
}
