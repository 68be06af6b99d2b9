import { append } from '@/common/body'
import { appConfig } from '@/common/config'
import { log } from '@/common/log'
import { storage } from '@/platform/storage'
import { upload, type UploadTask } from '@/platform/transfer'
import { once } from './outcome'
import { noReply, replyOf, type ErpReply } from './reply'

type Content = Omit<UploadTask, 'url' | 'once'> & { adds?: boolean | string | Blob }

/** Sends files and fields together to a path of the ERP, with the user's company. Like `request` it never rejects. */
export const sendFiles = <Row = any>(path: string, content: Content) =>
  sendFilesTo<Row>(append(appConfig.baseUrl + path, storage.get<string>('qozerp_companyInfo') ?? ''), content)

/** The same to a whole address, which takes no company. */
export async function sendFilesTo<Row = any>(url: string, { adds, ...content }: Content): Promise<ErpReply<Row>> {
  try {
    return replyOf(await upload({ ...content, url, once: once(url, adds) }))
  } catch (error) {
    log.error(error)
    return noReply(error)
  }
}
