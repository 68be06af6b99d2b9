import { ability } from './ability'
import { previewImages } from './images'

const { saveDocument, openDocument } = ability('documents', {
  /** Keeps a file on the phone for good. */
  async saveDocument(file: Blob, name: string): Promise<void> {
    const link = document.createElement('a')
    link.href = URL.createObjectURL(file)
    link.download = name
    link.click()
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  },

  /** Shows a saved file. A browser offers what it has saved itself; pictures open at once. */
  async openDocument(file: Blob, name: string): Promise<void> {
    if (/\.(png|jpe?g|gif|webp|bmp)$/i.test(name)) await previewImages([URL.createObjectURL(file)])
  },
})

export { saveDocument, openDocument }
