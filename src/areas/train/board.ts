// The message board of the company group whose button opened it.
import { getApp } from '@/App'
import { appConfig } from '@/common/config'
import type { EhsName } from '@/http/urls'
import { request } from '@/http/request'

export interface BoardMessage {
  id: string
  /** The title. */
  biaoti: string
  content?: string
  /** Photos in Base64, joined by ",". */
  leavingMessage?: string | null
  /** The name under which the author chose to appear. */
  anonymous?: string
  /** The author's name, in lists. */
  tname?: string
  /** "1": the user has read it. */
  state?: string
  tdate?: string
  tDate?: string
}

export const me = () => getApp().getGlobalData().userId

/** The endpoint table has these calls with the first server; the board works on the one in use. */
export const onBoard = <Row>(name: Extract<EhsName, `LYB_${string}`>, data: object) =>
  request<Row>(name, data, { baseUrl: appConfig.ehsBaseUrl })
