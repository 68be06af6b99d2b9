// Short messages, the sign that something is under way, and the platform's own dialogs: over every page, drawn by
// `messageHost.vue`. Texts are always drawn as text.
import { shallowReactive } from 'vue'
import { openLayer } from './pages/stack'

export interface ModalOptions {
  title?: string
  content?: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
}

interface Messages {
  /** The user has tapped since, so another one may take its place when it `isRead`. */
  message?: { key: number; text: string; icon?: 'done' | 'warning'; isRead?: boolean }
  waiting?: { text: string; mask: boolean }
  question?: ModalOptions & { answer(confirmed: boolean): void }
}

export const messages = shallowReactive({} as Messages)

let count = 0
let timer: ReturnType<typeof setTimeout> | undefined

export function toast(text: unknown, duration = 2000, icon?: 'done' | 'warning') {
  const message = text === undefined || text === null ? '' : String(text)
  if (!message) return
  // What failed or ended with a message is no longer under way.
  hideLoading()
  clearTimeout(timer)
  messages.message = { key: ++count, text: message, icon }
  timer = setTimeout(() => (messages.message = undefined), Math.max(duration, message.length * 60))
}

export const clearMessage = () => void (messages.message = undefined)

/** What a list has to say: it doesn't take the place of what the user's last tap led to. */
export function remark(text: unknown) {
  if (messages.message && !messages.message.isRead) return hideLoading()
  toast(text)
  if (messages.message) messages.message.isRead = true
}
for (const event of ['click', 'keydown'])
  globalThis.addEventListener?.(event, () => messages.message && (messages.message.isRead = true), true)

export const showLoading = (text = '', mask = false) => void (messages.waiting = { text, mask })
export const hideLoading = () => void (messages.waiting = undefined)

let previous: Promise<unknown> = Promise.resolve()

/** The platform's modal dialog, one after the other: true when confirmed. A step back cancels it if it can be cancelled. */
export function modal(options: ModalOptions): Promise<boolean> {
  const answer = previous.then(() => ask(options))
  previous = answer
  return answer
}

const ask = (options: ModalOptions) =>
  new Promise<boolean>(resolve => {
    const answer = (confirmed: boolean) => {
      closeLayer()
      messages.question = undefined
      resolve(confirmed)
    }
    const closeLayer = openLayer(() => options.showCancel !== false && answer(false))
    messages.question = { ...options, answer }
  })
