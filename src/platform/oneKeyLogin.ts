import { appConfig } from '@/common/config'
import { ability } from './ability'
import { call } from './call'

/** What every member fails with. */
export interface OneKeyError {
  code: number | string
  message: string
}

/** What the cloud function makes of an authorisation. */
export interface PhoneNumberReply {
  code: number
  message?: string
  phoneNumber?: string
}

interface OneKeyLogin {
  preLogin(): Promise<void>
  /** Shows the authorisation view and gives the service's authorisation. */
  login(view: { icon: string; otherWays: boolean; termsTicked: boolean }): Promise<unknown>
  /** Closes the authorisation view. */
  close(): void
}

const unsupported = async (): Promise<never> => {
  throw { code: -1, message: '浏览器不支持本机号码登录' } satisfies OneKeyError
}

const noAnswer = { status: -1, text: '' }

/** Login by the number of the SIM card, which only a phone's own shell can read. */
export const oneKeyLogin = ability<OneKeyLogin>('oneKeyLogin', {
  preLogin: unsupported,
  login: unsupported,
  close() {},
})

/** Asks the cloud for the number that an authorisation stands for; our server gives the phone a name in its place. */
export async function callCloud(name: string, data: unknown): Promise<PhoneNumberReply> {
  const sent = { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(data) }
  const { status, text } = await call(appConfig.cloudBaseUrl + name, sent).catch(() => noAnswer)
  if (status !== 200) throw { code: status, message: '网络连接失败' } satisfies OneKeyError
  return JSON.parse(text)
}
