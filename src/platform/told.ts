// Failures of which the client that met them has told the user itself. Whoever catches one says no more, and nobody has to.
import { toast } from './messages'

const told = new Set<unknown>()

/** Shows why something failed, and fails. */
export function failAloud(text: string, reason: unknown): never {
  told.add(reason)
  // Not at once: what was asked for in the background is hushed by whoever catches it.
  setTimeout(() => told.has(reason) && toast(text, 3000))
  setTimeout(() => told.delete(reason), 10_000)
  throw reason
}

export const isTold = (reason: unknown) => told.has(reason)
/** Nobody needs to hear of it. */
export const hush = (reason: unknown) => void told.delete(reason)

globalThis.addEventListener?.('unhandledrejection', event => {
  if (isTold(event.reason)) event.preventDefault()
})
