// What the app itself asks of the servers, however its address is spelled: approving, paying, deleting.
import { isAmbiguous, plainPath } from '../common/paths'
import { endpointTemplates } from './urls'

/** The table has none of these, mostly as files go up there. */
const others = [
  'jtcrm/vBapuCrmSalMcontTz/pushJgcs',
  'app/ExceptionInfo/doUpload',
  'app/affixUploadInfo/uploadAttachments',
  'leanhead/saveProposal',
  'leanhead/updateleanHead',
  'leanketi/saveKetirReport',
  'leanketi/updateleanProject',
  'pxmOcr/invoiceOcr',
  'qj/sendErpAnnex',
  'uftcwh/uploadFkbTp',
]

/** The first piece in braces that names the caller is caught. Servers may also overlook an ending like ".json". */
function patternOf(url: string, by?: string) {
  const path = url.split('?')[0].replace(/^\/?/, '/')
  return new RegExp(path.replace(/\{(\w*)\}/g, (_, piece) => (piece === by ? '([^/]*)' : '[^/]*')) + '(?!\\w)', 'i')
}

export const ownCalls = [
  ...endpointTemplates().map(({ url, by }) => ({ by, path: patternOf(url, by) })),
  ...others.map(url => ({ by: undefined, path: patternOf(url) })),
]

export function isOwnCall(address: string) {
  const plain = plainPath(address)
  return isAmbiguous(address) || ownCalls.some(({ path }) => path.test(plain))
}
