import { createApp } from 'vue'
import documentView from './documentView.vue'
import { openLayer } from './pages/stack'

/** Covers the whole app with a PDF document until the user closes it. Fails when it is closed without having opened. */
export const showPdf = (file: string, name: string) =>
  new Promise<void>((resolve, reject) => {
    const ground = document.createElement('div')
    document.body.append(ground)
    const close = () => {
      closeLayer()
      view.unmount()
      ground.remove()
      URL.revokeObjectURL(file)
      reject(new Error('closed'))
    }
    const closeLayer = openLayer(close)
    const view = createApp(documentView, { file, name, onOpened: resolve, onClose: close })
    view.mount(ground)
  })
