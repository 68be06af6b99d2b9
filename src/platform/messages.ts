// Short messages and the platform's own dialogs. Texts are always drawn as text.
import 'vant/es/overlay/index.css'
import 'vant/es/popup/index.css'
import 'vant/es/loading/index.css'
import 'vant/es/toast/index.css'
import 'vant/es/button/index.css'
import 'vant/es/dialog/index.css'
import { closeDialog, closeToast, showDialog, showLoadingToast, showToast } from 'vant'
import { openLayer } from './pages/stack'

let loadingShown = false

const mark = (path: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="36" height="36" viewBox="0 0 24 24" fill="none" stroke="#fff" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"><circle cx="12" cy="12" r="10"/><path d="${path}"/></svg>`,
  )}`
const marks = { done: mark('m7.5 12.5 3 3 6-7'), warning: mark('M12 7v6M12 16.5v.1') }

export function toast(text: unknown, duration = 2000, icon?: keyof typeof marks) {
  const message = text === undefined || text === null ? '' : String(text)
  if (!message) return
  loadingShown = false
  showToast({
    message,
    duration: Math.max(duration, message.length * 60),
    wordBreak: 'break-word',
    icon: icon && marks[icon],
  })
}

export function showLoading(text = '', mask = false) {
  loadingShown = true
  showLoadingToast({ message: text, forbidClick: mask, duration: 0 })
}

/** Leaves a message alone that has taken the indicator's place. */
export function hideLoading() {
  if (loadingShown) closeToast()
  loadingShown = false
}

export interface ModalOptions {
  title?: string
  content?: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
}

let previous: Promise<unknown> = Promise.resolve()

/** The platform's modal dialog, one after the other: true when confirmed. A step back cancels it if it can be cancelled. */
export function modal(options: ModalOptions): Promise<boolean> {
  const answer = previous.then(() => showModal(options))
  previous = answer
  return answer
}

function showModal({ title, content, showCancel = true, confirmText = '确定', cancelText = '取消' }: ModalOptions) {
  return new Promise<boolean>(resolve => {
    const settle = (confirmed: boolean) => {
      closeLayer()
      resolve(confirmed)
    }
    const closeLayer = openLayer(() => {
      if (!showCancel) return
      closeDialog()
      settle(false)
    })
    showDialog({
      title,
      message: content,
      showCancelButton: showCancel,
      confirmButtonText: confirmText,
      cancelButtonText: cancelText,
      closeOnPopstate: false,
    }).then(
      () => settle(true),
      () => settle(false),
    )
  })
}
