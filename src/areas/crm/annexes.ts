// Files that the CRM keeps for its records. They go up as soon as they are chosen, so a new record needs its reserved id first.
import { ownName, upload } from '@/platform/transfer'
import { crmConfig } from './config'
import { asReply, endLogin, http, isOver, logInAgain, onceInCrm, refusal, storedCrmToken, type CrmReply } from './http'
import { crmUploadUrl, crmUrls } from './urls'
import { crmUtil } from './util'

export interface CrmAnnex {
  id: string
  fileName: string
  /** By this the CRM knows the file. */
  filePath: string
  /** Where it can be seen or downloaded. */
  ossFilePath: string
}

export interface AnnexOwner {
  /** The record's, or the one reserved for it. */
  id: string
  /** Photos of a visit, attachments of a feedback sheet. */
  type: '9' | '11'
  compId?: string
}

/** Files something under a record. `refusal(reply)` tells whether the CRM took it; its data is the file's path. */
export async function addAnnex(
  file: Blob,
  { id, type, compId = crmConfig.compId }: AnnexOwner,
  onProgress?: (percent: number) => void,
): Promise<CrmReply<string>> {
  if (!id) throw new Error('no record to file it under')
  const before = storedCrmToken()
  if (!before || isOver(before)) await logInAgain()
  const login = storedCrmToken()!
  const { status, text } = await upload({
    url: crmUploadUrl,
    files: [{ name: 'file', file, fileName: type === '9' ? ownName('photo', file) : undefined }],
    fields: { id, type, compId, empUpdate: crmUtil.getUserInfo().userId ?? '' },
    headers: { Authorization: login.crmToken },
    // Ten megabytes over a mine's connection.
    timeout: 600_000,
    once: onceInCrm(crmUploadUrl, file),
    onProgress,
  })
  if (status === 401) endLogin(login)
  const reply = asReply(JSON.parse(text))
  return status === 200 ? reply : { ...reply, code: `${status}` }
}

export const findAnnexes = (id: string, compId = crmConfig.compId) =>
  http.post<CrmAnnex[] | undefined>(crmUrls.business.findAnnexWithOssPathList, { compId, id })

/** Gives the reason when the file stays. */
export const deleteAnnex = async (filePath: string) =>
  refusal(await http.post(crmUrls.business.delAnnex, [{ filePath }]))
