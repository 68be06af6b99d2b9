// Failures of which the client that met them has told the user itself. Whoever catches one says no more, and nobody has to.
import { toast } from './messages'

const told = new Set<unknown>()

/** Shows why something failed, and fails. */
export function failAloud(text: string, reason: unknown): never {
  toast(text, 3000)
  told.add(reason)
  setTimeout(() => told.delete(reason), 10_000)
  throw reason
}

export const isTold = (reason: unknown) => told.has(reason)

globalThis.addEventListener?.('unhandledrejection', event => {
  if (isTold(event.reason)) event.preventDefault()
})
