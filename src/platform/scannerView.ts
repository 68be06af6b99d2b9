import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import { createApp } from 'vue'
import readerWasm from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { openLayer } from './pages/stack'
import type { ScanOptions } from './scanner'
import scannerView from './scannerView.vue'

// The library would fetch its WebAssembly from a public address.
// Loading starts at once, while the camera still opens.
prepareZXingModule({ overrides: { locateFile: () => readerWasm }, fireImmediately: true })

/** Covers the whole app with the camera's picture until a code is read or the user cancels. */
export async function openScanner(options: ScanOptions): Promise<string> {
  const detector = new BarcodeDetector(options.qrOnly ? { formats: ['qr_code'] } : undefined)
  const ground = document.createElement('div')
  document.body.append(ground)
  let closeLayer = () => {}
  let view: ReturnType<typeof createApp> | undefined
  try {
    return await new Promise<string>((resolve, reject) => {
      const cancel = () => reject(new Error('cancel'))
      closeLayer = openLayer(cancel)
      view = createApp(scannerView, {
        ...options,
        read: async (picture: HTMLVideoElement | Blob) => (await detector.detect(picture))[0]?.rawValue ?? '',
        onFound: resolve,
        onCancel: cancel,
      })
      view.mount(ground)
    })
  } finally {
    closeLayer()
    view?.unmount()
    ground.remove()
  }
}
