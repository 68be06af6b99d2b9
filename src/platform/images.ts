import { ability } from './ability'
import { chooseFiles } from './files'
import type { JpegOrder } from './jpegWorker'
import JpegWorker from './jpegWorker?worker&inline'
import { openLayer, topPage } from './pages/stack'

export interface PickedImage {
  file: Blob
  /** Bytes. */
  size: number
  /** An address that an `<img>` can show as long as the app runs. */
  url: string
}

export interface PickOptions {
  /** A wish: browsers let the user choose more than that. */
  count?: number
  sources?: ('album' | 'camera')[]
}

/** More bytes than these take half a minute on a slow line. */
const LARGE = 400_000
/** Pixels of the longer side. */
const LONGEST = 1600

/** The picker of a phone hands large photos on like this; that of a browser gives all that the camera took. */
async function lighter(photo: Blob) {
  if (photo.size <= LARGE) return photo
  try {
    const { width, height } = await imageInfo(photo)
    const scale = Math.min(1, LONGEST / Math.max(width, height))
    return await compressImage(photo, { width: width * scale, height: height * scale })
  } catch {
    // The screen says what it can't read.
    return photo
  }
}

const { pickImages, imageInfo, compressImage, toDataUrl, previewImages } = ability('images', {
  /** Lets the user take or choose pictures; fails when they cancel. */
  async pickImages({ count = 1, sources = ['album', 'camera'] }: PickOptions = {}): Promise<PickedImage[]> {
    const files = await chooseFiles(input => {
      input.accept = 'image/*'
      input.multiple = count > 1
      // Without `capture` phones offer both the album and the camera.
      if (!sources.includes('album')) input.setAttribute('capture', 'environment')
    })
    const photos: PickedImage[] = []
    for (const chosen of files) {
      const file = await lighter(chosen)
      photos.push({ file, size: file.size, url: URL.createObjectURL(file) })
    }
    return photos
  },

  async imageInfo(image: Blob): Promise<{ width: number; height: number }> {
    // An element reads the head only; a bitmap would unpack the whole picture.
    const element = new Image()
    element.src = URL.createObjectURL(image)
    try {
      await new Promise((resolve, reject) => {
        element.onload = resolve
        element.onerror = reject
      })
      return { width: element.naturalWidth, height: element.naturalHeight }
    } finally {
      URL.revokeObjectURL(element.src)
    }
  },

  /** A JPEG of the given size; quality is 0 to 100. */
  compressImage(image: Blob, to: { width?: number; height?: number; quality?: number } = {}): Promise<Blob> {
    const worker = new JpegWorker()
    return new Promise<Blob>((resolve, reject) => {
      worker.onmessage = ({ data }) => (data ? resolve(data) : reject(new Error('compress')))
      worker.onerror = reject
      worker.postMessage({ quality: 80, ...to, image } satisfies JpegOrder)
    }).finally(() => worker.terminate())
  },

  toDataUrl(file: Blob): Promise<string> {
    return new Promise((resolve, reject) => {
      const reader = new FileReader()
      reader.onload = () => resolve(reader.result as string)
      reader.onerror = () => reject(reader.error)
      reader.readAsDataURL(file)
    })
  },

  async previewImages(urls: string[], index = 0): Promise<void> {
    const from = topPage()
    const [{ showImagePreview }] = await Promise.all([
      import('vant/es/image-preview'),
      import('vant/es/image-preview/style'),
    ])
    // On a slow line the user may have left meanwhile.
    if (topPage() !== from) return
    const closeLayer = openLayer(() => preview?.close())
    const preview = showImagePreview({
      images: urls,
      startPosition: index,
      closeable: true,
      closeOnPopstate: false,
      onClose: closeLayer,
    })
  },
})

export { pickImages, imageInfo, compressImage, toDataUrl, previewImages }
