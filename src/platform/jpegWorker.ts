// Draws images anew as JPEGs. Unpacking a large photo takes a phone moments in which nothing on the page would move.
export interface JpegOrder {
  image: Blob
  width?: number
  height?: number
  /** 0 to 100. */
  quality: number
}

async function draw({ image, width, height, quality }: JpegOrder) {
  const bitmap = await createImageBitmap(image)
  const canvas = new OffscreenCanvas(
    Math.max(1, Math.round(width || bitmap.width)),
    Math.max(1, Math.round(height || bitmap.height)),
  )
  const context = canvas.getContext('2d')!
  // JPEG knows no transparency: without a ground it would turn black.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
  bitmap.close()
  return canvas.convertToBlob({ type: 'image/jpeg', quality: quality / 100 })
}

onmessage = ({ data }: MessageEvent<JpegOrder>) =>
  void draw(data)
    .catch(() => undefined)
    .then(jpeg => postMessage(jpeg))
