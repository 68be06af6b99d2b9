import { appConfig } from '@/common/config'
import { reports } from './reports'

export interface Visitor {
  userId: string
  companyCode: string
}

const percent = (text: string) =>
  encodeURIComponent(text).replace(/[!'()*~]/g, sign => '%' + sign.charCodeAt(0).toString(16).toUpperCase())

const packed = [
  (path: string) => path,
  (path: string) => path.replace(/[^\0-\x7f]+/g, encodeURIComponent),
  (path: string) => percent(path).replaceAll('%', '%25'),
]

/** The whole address of a button's report page; nothing for a button that has none. */
export function reportAddress(code: string, { userId, companyCode }: Visitor): string | undefined {
  if (!Object.hasOwn(reports, code)) return
  const { kind, path, encoding, query, fragment = '' } = reports[code]
  const values: Record<string, string> = {
    path: packed[encoding](path),
    userId: encodeURIComponent(userId),
    companyCode: encodeURIComponent(companyCode),
    account: encodeURIComponent(appConfig.reportAccount),
  }
  const filled = query.replace(/\{(\w+)\}/g, (_, name) => values[name])
  return `${appConfig.reportServerRoot}/webroot/decision/view/${kind}?${filled}${fragment}`
}
