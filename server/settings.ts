import { defaultSettings, type AppSettings } from '../src/common/settings'
import { mounts, type ServerName } from './mounts'

/** Set like the app's own settings, but they never reach a phone. */
export const hiddenSettings = {
  /** Word agreed with the CRM server, part of the proof of its login. */
  crmAppWord: 'qozcrm',
  /**
   * Where files stand beside the folders that other settings name, separated by blanks: folders with a slash at their end,
   * else single addresses. Relative ones begin at `baseUrl`.
   */
  filePlaces: '',
  /** "log": calls that name a colleague as their caller are named in the log only, not refused. */
  otherNumbers: 'refuse',
}

export type ServerSettings = AppSettings & typeof hiddenSettings

export const serverSettings: ServerSettings = { ...defaultSettings, ...hiddenSettings }

/** `smsSuffix` is set by APP_SMS_SUFFIX, `ehsBaseUrl_ux` by APP_EHS_BASE_URL_UX. */
const variableOf = (name: string) => 'APP_' + name.replace(/[A-Z]/g, letter => '_' + letter).toUpperCase()

const isAddress = (text: string) => /^https?:\/\//.test(text) && URL.canParse(text)

export function readSettings(env: Record<string, string | undefined>) {
  const settings: Record<string, string | number> = {}
  for (const [name, value] of Object.entries(serverSettings)) {
    const set = env[variableOf(name)]
    if (set) settings[name] = typeof value === 'number' ? Number(set) : set
  }
  const upstreams: Partial<Record<ServerName, string>> = {}
  for (const [name, { setting }] of Object.entries(mounts)) {
    const address = env[setting]
    if (!address) continue
    if (!isAddress(address)) throw new Error(`${setting} must be an http or https address`)
    upstreams[name as ServerName] = address
  }
  const others = env.OTHER_URLS?.split(/\s+/).filter(Boolean) ?? []
  if (!others.every(isAddress)) throw new Error('OTHER_URLS must be http or https addresses')
  const behindHttps = /^(1|true|yes|on)$/i.test(env.BEHIND_HTTPS ?? '')
  return { behindHttps, others, settings: settings as Partial<ServerSettings>, upstreams }
}
