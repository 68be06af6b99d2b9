import { appConfig } from '@/common/config'
import { withQuery } from '@/common/body'
import { call } from '@/platform/call'

/** Hands the reply body on. */
export const getResultInterceptor = <Body>(body: Body) => body

/** A plain client of the ERP server, without company query string: a failed call fails to its caller. */
export const baseReq = {
  async get(path: string, params: object = {}) {
    const { status, text } = await call(withQuery(appConfig.baseUrl + path, params))
    if (status !== 200) throw new Error(`${path}: ${status}`)
    return getResultInterceptor(JSON.parse(text))
  },
}

/** The repair orders that fit. No screen asks for them in this way at present. */
export const getFaultList = async (params: object) => (await baseReq.get('produce/repair/repairList', params)).beans
