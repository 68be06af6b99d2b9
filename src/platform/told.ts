// Failures of which the client that met them has told the user itself. Whoever catches one says no more, and nobody has to.
import { toast } from './messages'

const told = new Map<unknown, string>()

/** Shows why something failed, and fails. */
export function failAloud(text: string, reason: unknown): never {
  told.set(reason, text)
  // Not at once: what was asked for in the background is hushed by whoever catches it.
  setTimeout(() => told.has(reason) && toast(text, 3000))
  setTimeout(() => told.delete(reason), 10_000)
  throw reason
}

export const isTold = (reason: unknown) => told.has(reason)
/** Nobody needs to hear of it, or whoever asks tells it in another way. */
export function hush(reason: unknown) {
  const text = told.get(reason)
  told.delete(reason)
  return text
}

globalThis.addEventListener?.('unhandledrejection', event => {
  if (isTold(event.reason)) event.preventDefault()
})
