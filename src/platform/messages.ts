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

export function toast(text: unknown, duration = 2000) {
  const message = text === undefined || text === null ? '' : String(text)
  if (!message) return
  loadingShown = false
  showToast({ message, duration: Math.max(duration, message.length * 60), wordBreak: 'break-word' })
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
