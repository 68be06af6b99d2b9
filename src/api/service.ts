import { appConfig } from '@/common/config'
import { withQuery } from '@/http/body'

/** Hands the reply body on. */
export const getResultInterceptor = <Body>(body: Body) => body

/** A plain client of the ERP server, without company query string: a failed call fails to its caller. */
export const baseReq = {
  async get(path: string, params: object = {}) {
    const response = await fetch(withQuery(appConfig.baseUrl + path, params))
    if (!response.ok) throw new Error(`${path}: ${response.status}`)
    return getResultInterceptor(await response.json())
  },
}

export const getFaultList = async (params: object) => (await baseReq.get('produce/repair/repairList', params)).beans
