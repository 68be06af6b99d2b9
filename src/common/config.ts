import { pageSettings, runtime } from '@/platform/runtime'
import { defaultSettings, type AppSettings } from './settings'

export type { AppSettings } from './settings'

const settings: AppSettings = { ...defaultSettings, ...pageSettings() }

/** The app's one settings record. */
export const appConfig = {
  ...settings,
  platform: runtime.platform,
  brand: runtime.brand,
  /** Root of the EHS server in use; only `setEhsBaseUrl` changes it. */
  ehsBaseUrl: settings.ehsBaseUrl_qoz,
  get appKey(): string {
    return this.platform === 'ios' ? settings.appKeyIos : settings.appKey
  },
}

/** Chooses between the EHS servers of the two company groups for every later EHS call. */
export function setEhsBaseUrl(kind = 'qoz') {
  if (kind === 'qoz') appConfig.ehsBaseUrl = appConfig.ehsBaseUrl_qoz
  if (kind === 'ux') appConfig.ehsBaseUrl = appConfig.ehsBaseUrl_ux
}

export const isSecondEhsServer = () =>
  appConfig.ehsBaseUrl.includes('ux') || appConfig.ehsBaseUrl === appConfig.ehsBaseUrl_ux
