import { BarcodeDetector, prepareZXingModule, purgeZXingModule } from 'barcode-detector/ponyfill'
import { createApp } from 'vue'
import readerWasm from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { openLayer } from './pages/stack'
import type { ScanOptions } from './scanner'
import scannerView from './scannerView.vue'

let reader: Promise<unknown> | undefined
/** The library would fetch its WebAssembly from a public address, wait for ever, and keep a try that failed. */
const loadReader = () =>
  (reader ??= fetch(readerWasm, { signal: AbortSignal.timeout(180_000) })
    .then(file => file.arrayBuffer())
    .then(wasmBinary => prepareZXingModule({ overrides: { wasmBinary }, fireImmediately: true }))
    .catch(error => {
      purgeZXingModule()
      setTimeout(() => (reader = undefined), 1000)
      throw error
    }))

/** Covers the whole app with the camera's picture until a code is read or the user cancels. */
export async function openScanner(options: ScanOptions): Promise<string> {
  // Starts while the camera still opens; each picture waits for it.
  loadReader().catch(() => undefined)
  let detector: BarcodeDetector | undefined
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
        read: async (picture: HTMLVideoElement | Blob) => {
          await loadReader()
          // Made before, it would fetch the library's own.
          detector ??= new BarcodeDetector(options.qrOnly ? { formats: ['qr_code'] } : undefined)
          return (await detector.detect(picture))[0]?.rawValue ?? ''
        },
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
