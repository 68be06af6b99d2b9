// The application object: the signed-in user, the dots of the tabs, and the app's own update.
import { shallowReactive } from 'vue'
import { appConfig } from '@/common/config'
import { log } from '@/common/log'
import { reachable } from '@/http/forwarded'
import { request } from '@/http/request'
import { call } from '@/platform/call'
import { modal, toast } from '@/platform/messages'
import { setTabDot } from '@/platform/pages'
import { runtime, ownAddress } from '@/platform/runtime'
import { secure } from '@/platform/storage'
import { download } from '@/platform/transfer'

/** The user record of the ERP login, as the server sends it. */
export interface LoginUser {
  employeeNo: string
  name: string
  password?: string
  deptNo: string
  officeTel: string
  companyCode: string
  factoryId: string
  /** The unit that the CRM counts the employee's records to. */
  workId?: string
  /** The fence of the position check-in: kind, centre, inner radius, place name, outer radius. */
  dkType?: string
  dkJd?: string
  dkWd?: string
  dkBj?: string
  dkAddress?: string
  dkWj?: string
}

export type CompanyType = 'JT' | 'YYDK' | 'GXGS'

/** What a login tells about its user. Lies in protected storage, password included. */
export interface LoginIdentity {
  user: Partial<LoginUser>
  /** The employee number. */
  userId: string
  companyType: CompanyType | ''
  isAdmin: boolean
  cname: string
  /** The employee number again. */
  username: string
  password: string
  deptNo: string
}

export interface SessionUser extends LoginIdentity {
  isUpdate: boolean
  versionData?: Partial<ServiceBuild & AppVersionRecord>
  isMyTodo: boolean
  isMyTodoCnt: number
}

export interface ApproveBadgeRow {
  auditTypeCode: string
  NUM: number
}

/** What `getApproveBadge` gives when the server didn't answer: counts that are shown stay. */
export const unanswered: ApproveBadgeRow[] = []

/** A build of the app-distribution service. */
export interface ServiceBuild {
  buildHaveNewVersion: boolean
  buildVersion: string
  buildUpdateDescription: string
  downloadURL: string
  buildFileSize: number | string
}

export interface NewVersionInfo {
  versionName: string
  versionDescribe: string
  data: ServiceBuild
}

/** The ERP server's own record of the newest version. */
export interface AppVersionRecord {
  versionCode: number
  platform: string
  apkAddress: string
  appsize: number
  versionName: string
  versionDescribe: string
  /** The update may not be declined. */
  update: boolean
}

const SNAPSHOT = 'qozerp_saveGlobalData'
const TAB_APPROVE = 2
const TAB_MINE = 4
const USUAL_PACKAGE_SIZE = 25_917_294
const UPDATE_FAILED = '更新失败,请到我的-下载安装页面重新下载'

const globalData: SessionUser = shallowReactive<SessionUser>({
  user: {},
  userId: '',
  companyType: '',
  isAdmin: false,
  isUpdate: false,
  versionData: undefined,
  isMyTodo: false,
  isMyTodoCnt: 0,
  cname: '',
  username: '',
  password: '',
  deptNo: '',
})

const alert = (content: string) => modal({ content, showCancel: false })

const app = {
  globalData,

  getGlobalData(): SessionUser {
    if (!globalData.userId) app.checkLogin()
    return globalData
  },

  /** Keeps the record in protected storage and signs its user in; in memory no password stays. */
  setGlobalData(record: Partial<LoginIdentity>, skipSnapshot = false) {
    if (!skipSnapshot) secure.set(SNAPSHOT, record)
    const identity = { ...record }
    delete identity.password
    if (identity.user) {
      identity.user = { ...identity.user }
      delete identity.user.password
    }
    // What waited for the last person is nothing to the next.
    if (identity.userId !== globalData.userId) for (const tab of [TAB_APPROVE, TAB_MINE]) app.setTabBarBadge(tab, false)
    Object.assign(globalData, { isMyTodo: false, isMyTodoCnt: 0 }, identity)
  },

  /** Only a development build skips the login page. */
  checkLogin() {
    if (appConfig.env !== 'dev') return
    const snapshot = secure.get<LoginIdentity>(SNAPSHOT)
    if (snapshot) app.setGlobalData(snapshot, true)
  },

  setTabBarBadge(index: number, show: unknown) {
    setTabDot(index, !!show)
  },

  async getApproveBadge(): Promise<ApproveBadgeRow[]> {
    const { userId } = globalData
    const reply = await request<ApproveBadgeRow>('getApproveBadge', { empNo: userId })
    if (userId !== globalData.userId) return unanswered
    const rows = reply._state ? (reply.beans ?? []) : unanswered
    app.setTabBarBadge(TAB_APPROVE, rows.length)
    return rows
  },

  /** Only ever lights the dot; the home and mine tabs put it out. */
  async getMyTodoBadge() {
    const { userId } = globalData
    const reply = await request<{ count: number }>('getMyTodoBadge', { acceptId: userId, isRead: '0' })
    log.info('我的待办：', reply)
    const count = Number(reply.bean?.count)
    if (!(count > 0) || userId !== globalData.userId) return
    app.setTabBarBadge(TAB_MINE, true)
    globalData.isMyTodo = true
    globalData.isMyTodoCnt = count
  },

  async initBadge() {
    app.getApproveBadge()
    await app.getAppVersionInfo()
    await app.getMyTodoBadge()
  },

  /** The phone's public address; the login waits a second for it at most. */
  getIp(): Promise<string | undefined> {
    return new Promise(resolve => {
      const timer = setTimeout(() => {
        log.error('放弃获取ip')
        resolve('')
      }, 1000)
      request<{ query: string }>('getIp').then(reply => {
        clearTimeout(timer)
        resolve(reply.query)
      })
    })
  },

  /** Repeated, because a page that is just opening sets its own style. */
  setStatusBar(style = 'dark') {
    log.info('=======setStatusBar======')
    runtime.setStatusBarStyle(style)
    for (const delay of [10, 20]) setTimeout(() => runtime.setStatusBarStyle(style), delay)
  },

  getCurrentVersion: async () => runtime.versionName,

  async getVersionCode(): Promise<number> {
    if (appConfig.testVersionCode) return appConfig.testVersionCode
    log.info('从APP内部获取的版本号：', runtime.versionCode)
    return runtime.versionCode
  },

  /** A call of the app-distribution service; fails when the service can't be reached. */
  async pgyApiRequest(address: string, data: Record<string, string>) {
    const headers = { 'Content-type': 'application/x-www-form-urlencoded' }
    const sent = { method: 'POST', headers, body: new URLSearchParams(data).toString() }
    const { text, ...answer } = await call(address, sent)
    return { ...answer, body: JSON.parse(text) }
  },

  async checkIsHaveNewVersion(): Promise<NewVersionInfo | false> {
    if (!runtime.isApp) return false
    const { body } = await app.pgyApiRequest(appConfig.distBaseUrl + 'apiv2/app/check', {
      _api_key: appConfig.apiKey,
      appKey: appConfig.appKey,
      buildVersion: await app.getCurrentVersion(),
    })
    const data: ServiceBuild = body.data
    globalData.versionData = data
    if (data.buildHaveNewVersion !== true) return false
    newVersionFound()
    return { versionName: data.buildVersion, versionDescribe: data.buildUpdateDescription, data }
  },

  async getAppVersionInfo() {
    if (globalData.versionData) return globalData.versionData
    const reply = await request<AppVersionRecord>('getNewVersion', { platform: appConfig.platform })
    const record = reply._state ? reply.object : undefined
    if (!record) return
    globalData.versionData = record
    if (Number(record.versionCode) > (await app.getVersionCode())) newVersionFound()
    return record
  },

  /** Installs a build of the distribution service. */
  doUpdate: (build: ServiceBuild) =>
    install(appConfig.platform, {
      android: () => app.downLoad(build.downloadURL, build.buildFileSize),
      ios: () => runtime.openAddress(build.downloadURL),
    }),

  /** Installs the version that the ERP server names. */
  async execUpdate(info: AppVersionRecord, ask: boolean) {
    if (ask) {
      const wanted = await modal({
        title: '有新版本' + info.versionName,
        content: info.versionDescribe,
        confirmText: '立即更新',
        showCancel: info.update !== true,
      })
      if (!wanted) return
    }
    await install(info.platform, {
      android: () => app.downLoad(info.apkAddress, info.appsize),
      async ios() {
        const keys = { _api_key: appConfig.apiKey, appKey: appConfig.appKeyIos }
        const reply = await request<{ data: { list: { buildKey: string }[] } }>('pgyerGetAppBuilds', keys)
        const build = reply._state ? reply.data?.list?.[0] : undefined
        if (!build) return toast('请求失败')
        const manifest = appConfig.distBaseUrl + 'app/plist/' + encodeURIComponent(build.buildKey)
        await runtime.installManifest(ownAddress(manifest))
      },
    })
  },

  /** Takes a package only over https (or from this very machine, as in the demo) and only whole. */
  async downLoad(address: string, size?: number | string) {
    const source = new URL(ownAddress(address))
    const local = ['localhost', '127.0.0.1'].includes(source.hostname)
    if (source.protocol !== 'https:' && !local) throw new Error('安装包地址不安全')
    const announced = Number(size) || 0
    const waiting = runtime.showWaiting(framed('开始下载...'))
    const result = await download({
      url: reachable(source.href),
      timeout: 0,
      isOurs: true,
      onProgress(received) {
        const percent = Math.floor((100 * received) / (announced || USUAL_PACKAGE_SIZE))
        waiting.setTitle(framed(`已下载${Math.min(percent, 100)}%`))
      },
    })
      .catch(() => undefined)
      .finally(() => waiting.close())
    if (result?.status !== 200) {
      await alert('下载失败！')
      return runtime.quit()
    }
    if (announced && result.file.size !== announced) throw new Error('安装包大小与公布的不符')
    await runtime.installPackage(result.file).then(
      () => log.info('安装成功'),
      error => log.error('安装失败', error),
    )
  },
}

function newVersionFound() {
  if (!runtime.isApp) return
  app.setTabBarBadge(TAB_MINE, true)
  globalData.isUpdate = true
}

const framed = (text: string) => `　　 ${text} 　　`

async function install(platform: string, ways: { android(): Promise<unknown>; ios(): Promise<unknown> }) {
  log.info('download================')
  if (!runtime.isApp) return toast('非App无需升级')
  if (platform !== 'android' && platform !== 'ios') return toast('该平台无法更新')
  try {
    await ways[platform]()
  } catch (error) {
    log.error(error)
    await alert(UPDATE_FAILED)
  }
}

export const getApp = () => app
