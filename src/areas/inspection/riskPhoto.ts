// The site photo of a risk point's task. The first company group's server gets it as text; photos of the second group are
// stored as files, also on the first group's server, and their own server learns the name.
import { appConfig, isSecondEhsServer } from '@/common/config'
import { bareBase64 } from '@/components/photoStrip/photoStrip.vue'
import { failureText, isTaken } from '@/http/outcome'
import { bare, replyOf } from '@/http/reply'
import { request } from '@/http/request'
import { toDataUrl } from '@/platform/images'
import { toast } from '@/platform/messages'
import { upload } from '@/platform/transfer'

/** Stored files aren't sent again when only their name didn't arrive. */
const names = new WeakMap<Blob, string>()

/** Stores a photo as a file; tells what went wrong. */
async function store(photo: Blob): Promise<string | void> {
  const url = `${appConfig.ehsBaseUrl_qoz}app/ehsHiddenTroubleAccount/onloadCheckFile`
  const answer = await upload({ url, files: [{ name: 'files0', file: photo }] })
  if (answer.status !== 200) return `提交失败：${answer.status}`
  const reply = replyOf(answer)
  const { beforeImgName } = bare<{ beforeImgName?: string }>(reply)
  if (!beforeImgName) return failureText(reply)
  names.set(photo, beforeImgName)
}

export async function keepRiskPhoto(inspectionLogId: string, photo: Blob): Promise<string | void> {
  const asFile = isSecondEhsServer()
  const failure = asFile && !names.has(photo) && (await store(photo))
  if (failure) return failure
  const checkImgStr = asFile ? names.get(photo) : bareBase64(await toDataUrl(photo))
  const reply = await request('insertImage', { inspectionLogId, checkImgStr })
  if (!isTaken(reply)) return failureText(reply)
  if (asFile) toast('提交成功')
}
