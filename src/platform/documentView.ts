import { createApp } from 'vue'
import documentView from './documentView.vue'
import { openLayer } from './pages/stack'

/** Covers the whole app with a PDF document until the user closes it. */
export function showPdf(file: string, name: string) {
  const ground = document.createElement('div')
  document.body.append(ground)
  const close = () => {
    closeLayer()
    view.unmount()
    ground.remove()
    URL.revokeObjectURL(file)
  }
  const closeLayer = openLayer(close)
  const view = createApp(documentView, { file, name, onClose: close })
  view.mount(ground)
}
