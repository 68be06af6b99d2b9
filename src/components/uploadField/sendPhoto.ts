import { failureText, isTaken } from '@/http/outcome'
import type { ErpReply } from '@/http/reply'
import { sendFilesTo } from '@/http/sendFiles'

/**
 * For `uploadField`: sends a photo to an address of the ERP, and `nameIn` finds in the answer what it is called there:
 *
 *     const send = (photo: Blob) => sendPhoto(`${appConfig.baseUrl}gate/photo`, photo, reply => reply.object?.[0])
 */
export async function sendPhoto(
  url: string,
  photo: Blob,
  nameIn: (reply: ErpReply) => string | undefined,
  fields?: Record<string, string>,
): Promise<string> {
  const reply = await sendFilesTo(url, { files: [{ name: 'file', file: photo }], fields, adds: photo })
  const name = isTaken(reply) && nameIn(reply)
  if (!name) throw failureText(reply, '上传失败')
  return name
}
