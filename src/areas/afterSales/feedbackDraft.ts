// What was typed into a new feedback; one draft per phone, whichever order it was written for.
import { storage } from '@/platform/storage'
import { noCustomer, noReport, type Feedback } from './feedback'

const KEY = 'qozerp_fkd_cache'
const reportKeys = Object.keys(noReport())
const customerKeys = Object.keys(noCustomer())

const part = (typed: object, keys: string[]) =>
  Object.fromEntries(Object.entries(typed).filter(([key]) => keys.includes(key)))

/** The feedback that the draft belongs to, and the one on its way to the server, whose text another one must not begin with. */
let owner: object | undefined
let sent: object | undefined

export function readDraft(typed: Partial<Feedback>): Partial<Feedback> {
  if (sent) return {}
  owner = typed
  const draft = storage.get<{ data?: object; customer?: object }>(KEY)
  return draft?.data ? { ...part(draft.data, reportKeys), ...part(draft.customer ?? {}, customerKeys) } : {}
}

export function writeDraft(typed: Partial<Feedback>) {
  owner = typed
  storage.set(KEY, { data: part(typed, reportKeys), customer: part(typed, customerKeys) })
}

export async function sendingDraft<Reply>(typed: Partial<Feedback>, answer: Promise<Reply>): Promise<Reply> {
  sent = typed
  try {
    return await answer
  } finally {
    if (sent === typed) sent = undefined
  }
}

/** Not the one that was begun meanwhile. */
export const dropDraft = (typed: Partial<Feedback>) => void (owner === typed && storage.remove(KEY))
