import { ability } from './ability'

/** How the phone's own number service reports a failure. */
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

const refuse = (): Promise<never> => Promise.reject({ code: -1, message: '浏览器不支持本机号码登录' } satisfies OneKeyError)

/** Login by the SIM card's number: only a phone's own shell can do it. */
export const oneKeyLogin = ability('oneKeyLogin', {
  preLogin: (): Promise<void> => refuse(),
  /** Shows the authorisation view and gives the service's authorisation. */
  login: (_view: { icon: string; otherWays: boolean; termsTicked: boolean }): Promise<unknown> => refuse(),
  /** Closes the authorisation view. */
  close(): void {},
  callCloud: (_name: string, _data: unknown): Promise<PhoneNumberReply> => refuse(),
})
