import { appConfig } from '@/common/config'
import { append } from '@/common/body'
import { bareBase64 } from '@/components/photoStrip/photoStrip.vue'
import { storage } from '@/platform/storage'
import { upload } from '@/platform/transfer'

const asFile = (photo: string) =>
  new Blob([Uint8Array.from(atob(bareBase64(photo)), letter => letter.charCodeAt(0))], {
    type: /^data:([^;,]+)/.exec(photo)?.[1] ?? 'image/jpeg',
  })

/** Stores pictures (data URLs) with a transfer number; tells what went wrong. */
export async function sendPictures(photos: readonly string[], fields: Record<string, string>): Promise<string | void> {
  const url = append(`${appConfig.baseUrl}app/ExceptionInfo/doUpload`, storage.get<string>('qozerp_companyInfo') ?? '')
  const files = photos.map((photo, at) => ({ name: String(at), file: asFile(photo) }))
  const { status } = await upload({ url, files, fields }).catch(() => ({ status: 0 }))
  if (status !== 200) return '上传失败~'
}
