import { append } from '@/common/body'
import { appConfig } from '@/common/config'
import { log } from '@/common/log'
import { storage } from '@/platform/storage'
import { upload, type UploadTask } from '@/platform/transfer'
import { noReply, parsed, toReply, type ErpReply } from './reply'

/** Sends files and fields together to an address of the ERP. Like `request` it never rejects. */
export async function sendFiles<Row = any>(path: string, task: Omit<UploadTask, 'url'>): Promise<ErpReply<Row>> {
  const url = append(appConfig.baseUrl + path, storage.get<string>('qozerp_companyInfo') ?? '')
  try {
    const { status, text } = await upload({ ...task, url })
    return toReply(parsed(text), { _state: status <= 200 ? 1 : 0, _errMsg: '', _code: status }, text)
  } catch (error) {
    log.error(error)
    return noReply(error)
  }
}
