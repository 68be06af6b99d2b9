import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import { createApp } from 'vue'
import readerWasm from 'zxing-wasm/reader/zxing_reader.wasm?url'
import type { ScanOptions } from './scanner'
import scannerView from './scannerView.vue'

// The library would fetch its WebAssembly from a public address.
prepareZXingModule({ overrides: { locateFile: () => readerWasm } })

/** Covers the whole app with the camera's picture until a code is read or the user cancels. */
export function openScanner(options: ScanOptions): Promise<string> {
  const detector = new BarcodeDetector(options.qrOnly ? { formats: ['qr_code'] } : undefined)
  const ground = document.createElement('div')
  document.body.append(ground)
  return new Promise<string>((resolve, reject) => {
    createApp(scannerView, {
      album: options.album,
      read: async (picture: HTMLVideoElement | Blob) => (await detector.detect(picture))[0]?.rawValue ?? '',
      onFound: resolve,
      onCancel: () => reject(new Error('cancel')),
    }).mount(ground)
  }).finally(() => close(ground))
}

function close(ground: HTMLElement & { __vue_app__?: { unmount(): void } }) {
  ground.__vue_app__?.unmount()
  ground.remove()
}
