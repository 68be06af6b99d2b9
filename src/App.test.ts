import { beforeEach, expect, test, vi } from 'vitest'

const phone = vi.hoisted(() => ({
  installed: [] as Blob[],
  asked: '',
  quit: vi.fn(),
  answer: { status: 200, file: new Blob(['package']) },
  said: [] as string[],
  calls: {} as Record<string, any>,
}))

vi.hoisted(() => {
  Object.assign(globalThis, { location: new URL('https://phone.example/') })
  globalThis.qozPhone = {
    runtime: {
      platform: 'android',
      isApp: true,
      versionCode: 5,
      quit: phone.quit,
      installPackage: async (file: Blob) => void phone.installed.push(file),
      showWaiting: (title: string) => {
        phone.said.push(title.trim())
        return { setTitle: (next: string) => phone.said.push(next.trim()), close() {} }
      },
    },
  }
})
vi.mock('@/platform/transfer', () => ({
  async download({ url, onProgress }: { url: string; onProgress(received: number): void }) {
    phone.asked = url
    onProgress(4)
    return phone.answer
  },
}))
vi.mock('@/platform/messages', () => ({
  toast: (text: string) => phone.said.push(text),
  modal: async ({ content }: { content: string }) => !!phone.said.push(content),
}))
vi.mock('@/common/log', () => ({ log: { info() {}, warn() {}, error() {} } }))
vi.mock('@/http/request', () => ({
  request: async (name: string) => phone.calls[name] ?? { _state: 0 },
}))

const { getApp } = await import('./App')
const { appConfig } = await import('@/common/config')
const { secure } = await import('@/platform/storage')
const { tabDots } = await import('@/platform/pages')
const app = getApp()

beforeEach(() => {
  phone.installed = []
  phone.said = []
  phone.calls = {}
  phone.quit.mockClear()
  phone.answer = { status: 200, file: new Blob(['package']) }
  app.globalData.versionData = undefined
  app.globalData.isUpdate = false
})

test('the password stays in protected storage, out of the signed-in user', () => {
  const user = { employeeNo: '1', name: '张伟', password: 'secret' }
  app.setGlobalData({ userId: '1', password: 'secret', user })
  expect(secure.get('qozerp_saveGlobalData')).toEqual({ userId: '1', password: 'secret', user })
  expect(app.globalData).toMatchObject({ userId: '1', user: { name: '张伟' } })
  expect(JSON.stringify(app.globalData)).not.toContain('secret')
})

const failed = '更新失败,请到我的-下载安装页面重新下载'

test.each([
  ['a whole package', 'https://apps.example/a.apk', 7, 200, 1, '已下载57%'],
  ['a package of unknown length', 'https://apps.example/a.apk', '', 200, 1, '已下载0%'],
  ['a cut package', 'https://apps.example/a.apk', '9', 200, 0, failed],
  ['a package sent in the clear', 'http://apps.example/a.apk', 7, 200, 0, failed],
  ['a refused download', 'https://apps.example/a.apk', 7, 404, 0, '下载失败！'],
])('%s', async (_, downloadURL, buildFileSize, status, installed, said) => {
  phone.answer.status = status
  await app.doUpdate({
    downloadURL,
    buildFileSize,
    buildHaveNewVersion: true,
    buildVersion: '2',
    buildUpdateDescription: '',
  })
  expect(phone.installed).toHaveLength(installed)
  expect(phone.said.at(-1)).toBe(said)
  expect(phone.quit).toHaveBeenCalledTimes(status === 200 ? 0 : 1)
})

test('a package of a server that ours forwards to comes through ours, if its own address is safe', async () => {
  appConfig.forwarded = { 'https://dist.example/': '/dist/', 'http://old.example/': '/others/0/' }
  await app.downLoad('https://dist.example/install/7?key=1')
  expect(phone.asked).toBe('/dist/install/7?key=1')
  await expect(app.downLoad('http://old.example/a.apk')).rejects.toThrow('安装包地址不安全')
})

test('a newer version of the ERP server lights the dot of the mine tab, once asked for', async () => {
  phone.calls.getNewVersion = { _state: 1, object: { versionCode: '5' } }
  await app.getAppVersionInfo()
  expect([app.globalData.isUpdate, tabDots[4]]).toEqual([false, false])
  phone.calls.getNewVersion = { _state: 1, object: { versionCode: '6' } }
  expect(await app.getAppVersionInfo()).toEqual({ versionCode: '5' })
  app.globalData.versionData = undefined
  await app.getAppVersionInfo()
  expect([app.globalData.isUpdate, tabDots[4]]).toEqual([true, true])
})

test('the dot of the approvals follows the list, that of the messages is only ever lit', async () => {
  const rows = [{ auditTypeCode: 'A', NUM: 2 }]
  phone.calls.getApproveBadge = { _state: 1, beans: rows }
  expect(await app.getApproveBadge()).toEqual(rows)
  expect(tabDots[2]).toBe(true)
  phone.calls.getApproveBadge = { _state: 0 }
  expect(await app.getApproveBadge()).toEqual([])
  expect(tabDots[2]).toBe(false)

  phone.calls.getMyTodoBadge = { _state: 1, bean: { count: 3 } }
  await app.getMyTodoBadge()
  phone.calls.getMyTodoBadge = { _state: 1, bean: { count: 0 } }
  await app.getMyTodoBadge()
  expect([app.globalData.isMyTodoCnt, tabDots[4]]).toEqual([3, true])
})

test('the login waits a second for the public address', async () => {
  vi.useFakeTimers()
  phone.calls.getIp = new Promise(() => {})
  const slow = app.getIp()
  await vi.advanceTimersByTimeAsync(1000)
  expect(await slow).toBe('')
  phone.calls.getIp = { query: '203.0.113.10' }
  expect(await app.getIp()).toBe('203.0.113.10')
  vi.useRealTimers()
})
