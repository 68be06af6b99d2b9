import { bareBase64 } from '@/components/photoStrip/photoStrip.vue'
import { isTaken } from '@/http/outcome'
import { sendFiles } from '@/http/sendFiles'

const asFile = (photo: string) =>
  new Blob([Uint8Array.from(atob(bareBase64(photo)), letter => letter.charCodeAt(0))], {
    type: /^data:([^;,]+)/.exec(photo)?.[1] ?? 'image/jpeg',
  })

/** Stores a form's photos (data URLs) with the transfer number `eid`, each once; tells what went wrong. */
export async function sendPictures(
  data: { photos: string[] },
  fields: { eid: string; [name: string]: string },
): Promise<string | void> {
  const files = data.photos.map((photo, at) => ({ name: String(at), file: asFile(photo) }))
  const reply = await sendFiles('app/ExceptionInfo/doUpload', { files, fields, adds: fields.eid })
  if (!isTaken(reply)) return '上传失败~'
  data.photos = []
}
