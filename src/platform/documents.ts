import { ability } from './ability'
import { imageInfo, previewImages } from './images'
import { runtime } from './runtime'

/** On a desk Firefox opens a PDF document by itself as soon as it is saved. */
const showsSaved = runtime.platform === 'web' && /Firefox/.test(globalThis.navigator?.userAgent)

const { saveDocument, openDocument } = ability('documents', {
  /** Keeps a file on the phone for good. */
  async saveDocument(file: Blob, name: string): Promise<void> {
    const link = document.createElement('a')
    link.href = URL.createObjectURL(file)
    link.download = name
    link.click()
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  },

  /**
   * Shows a saved file: pictures and PDF documents here, all others by what the browser offers for its downloads. Fails where
   * there is nothing to see.
   */
  async openDocument(file: Blob, name: string): Promise<void> {
    if (/\.(png|jpe?g|gif|webp|bmp)$/i.test(name)) {
      // Under the sender's type an SVG drawing, opened in a tab of its own, would be a page with the app's rights.
      const picture = new Blob([file], { type: 'image/png' })
      await imageInfo(picture)
      return previewImages([URL.createObjectURL(picture)])
    }
    if (!/\.pdf$/i.test(name) || showsSaved) return
    const { showPdf } = await import('./documentView')
    await showPdf(URL.createObjectURL(file), name)
  },
})

export { saveDocument, openDocument }
