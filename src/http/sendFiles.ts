import { append } from '@/common/body'
import { appConfig } from '@/common/config'
import { log } from '@/common/log'
import { storage } from '@/platform/storage'
import { upload, type UploadTask } from '@/platform/transfer'
import { noReply, parsed, toReply, type ErpReply } from './reply'

type Content = Omit<UploadTask, 'url'>

/** Sends files and fields together to a path of the ERP, with the user's company. Like `request` it never rejects. */
export const sendFiles = <Row = any>(path: string, content: Content) =>
  sendFilesTo<Row>(append(appConfig.baseUrl + path, storage.get<string>('qozerp_companyInfo') ?? ''), content)

/** The same to a whole address, which takes no company. */
export async function sendFilesTo<Row = any>(url: string, content: Content): Promise<ErpReply<Row>> {
  try {
    const { status, text } = await upload({ ...content, url })
    return toReply(parsed(text), { _state: status <= 200 ? 1 : 0, _errMsg: '', _code: status }, text)
  } catch (error) {
    log.error(error)
    return noReply(error)
  }
}
