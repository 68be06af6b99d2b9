import { bareBase64 } from '@/components/photoStrip/photoStrip.vue'
import { isTaken } from '@/http/outcome'
import { sendFiles } from '@/http/sendFiles'

const asFile = (photo: string) =>
  new Blob([Uint8Array.from(atob(bareBase64(photo)), letter => letter.charCodeAt(0))], {
    type: /^data:([^;,]+)/.exec(photo)?.[1] ?? 'image/jpeg',
  })

/** Stores pictures (data URLs) with a transfer number; tells what went wrong. */
export async function sendPictures(photos: readonly string[], fields: Record<string, string>): Promise<string | void> {
  const files = photos.map((photo, at) => ({ name: String(at), file: asFile(photo) }))
  const reply = await sendFiles('app/ExceptionInfo/doUpload', { files, fields })
  if (!isTaken(reply)) return '上传失败~'
}
