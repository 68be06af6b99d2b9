import { appConfig } from '@/common/config'
import { pushClient } from '@/platform/push'

const phoneTypes: Record<string, number> = { android: 0, ios: 1, ipad: 1, iphone: 1 }

/** How the login servers know this phone. */
export async function phoneRecord() {
  const { clientid, token } = await pushClient()
  const phoneType = phoneTypes[appConfig.platform]
  return {
    clientid,
    clientType: appConfig.brand,
    deviceToken: token,
    ...(phoneType !== undefined && { phoneType }),
  }
}
