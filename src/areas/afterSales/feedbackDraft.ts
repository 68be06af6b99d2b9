// What was typed into a new feedback; one draft per phone, whichever order it was written for.
import { storage } from '@/platform/storage'
import { noCustomer, noReport, type Feedback } from './feedback'

const KEY = 'qozerp_fkd_cache'
const reportKeys = Object.keys(noReport())
const customerKeys = Object.keys(noCustomer())

const part = (typed: object, keys: string[]) =>
  Object.fromEntries(Object.entries(typed).filter(([key]) => keys.includes(key)))

export function readDraft(): Partial<Feedback> {
  const draft = storage.get<{ data?: object; customer?: object }>(KEY)
  return draft?.data ? { ...part(draft.data, reportKeys), ...part(draft.customer ?? {}, customerKeys) } : {}
}

export const writeDraft = (typed: Partial<Feedback>) =>
  storage.set(KEY, { data: part(typed, reportKeys), customer: part(typed, customerKeys) })

export const dropDraft = () => storage.remove(KEY)
