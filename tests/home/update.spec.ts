import type { Page } from '@playwright/test'
import { expect, test, top } from '../house'

const dot = (page: Page) => page.getByRole('navigation').getByRole('button', { name: '我的' }).getByLabel('有新消息')

// A phone with an older build, which notes what it is told.
const oldPhone = (platform: string) => {
  const told: string[] = ((globalThis as any).told = [])
  return {
    runtime: {
      platform,
      isApp: true,
      versionName: '0.9.0',
      versionCode: 900,
      showWaiting: (title: string) => {
        told.push(title.trim())
        return { setTitle: (text: string) => told.push(text.trim()), close: () => told.push('closed') }
      },
      installPackage: async (file: Blob) => void told.push(`installed ${file.size}`),
    },
  }
}

test('an Android phone is offered the newer build once, loads and installs it', async ({ house, page, phone }) => {
  await phone(oldPhone, 'android')
  house.demo.build.buildUpdateDescription = '更快了<br/><img src="x" onerror="window.ran = 1">'
  await house.login(page, '100001')
  const offer = top(page).getByRole('alertdialog')
  await expect(offer).toContainText('有新版本1.0.0')
  await expect(dot(page)).toBeVisible()
  await offer.getByRole('button', { name: '立即更新' }).click()
  const told = () => page.evaluate(() => (globalThis as any).told as string[])
  const installed = `installed ${house.demo.build.buildFileSize}`
  await expect.poll(told).toContain(installed)
  expect((await told())[0]).toBe('开始下载...')
  expect(await told()).toContain('已下载100%')
  const checks = () => house.calls('/dist/apiv2/app/check').length
  const before = checks()
  await house.tab(page, '查询').click()
  await house.tab(page, '首页').click()
  await expect.poll(checks).toBeGreaterThan(before)
  // The offer would follow the last of the dots.
  await expect.poll(() => house.calls('getMyTodoBadge')[1]?.status).toBe(200)
  await page.waitForTimeout(300)
  await expect(offer).toBeHidden()

  await house.tab(page, '我的').click()
  await top(page).getByRole('button', { name: '关于app' }).click()
  await expect(top(page)).toContainText('最新版本 v1.0.0')
  await expect(top(page)).toContainText('当前版本 v0.9.0')
  await expect(top(page)).toContainText('更快了')
  expect(await page.evaluate(() => (window as any).ran)).toBeUndefined()
  await top(page).getByRole('button', { name: '立即更新' }).click()
  await expect.poll(async () => (await told()).filter(text => text === installed).length).toBe(2)
})

test('an iPhone only gets the dot; its about page tells the build of the store', async ({ house, page, phone }) => {
  await phone(oldPhone, 'ios')
  await house.login(page, '100001')
  await expect(dot(page)).toBeVisible()
  await expect.poll(() => house.calls('getMyTodoBadge')[0]?.status).toBe(200)
  await page.waitForTimeout(300)
  await expect(top(page).getByRole('alertdialog')).toBeHidden()
  await house.tab(page, '我的').click()
  await top(page).getByRole('button', { name: '关于app' }).click()
  await expect(top(page)).toContainText('当前版本 v2.2.24')
  await expect(top(page).getByRole('button', { name: '立即更新' })).toBeHidden()
})

test('without the update service the home tab works', async ({ house, page, phone }) => {
  await phone(oldPhone, 'android')
  house.fault('/dist/', { drop: true })
  await house.login(page, '100001')
  await expect.poll(() => house.calls('/dist/apiv2/app/check').length).toBeGreaterThan(0)
  await expect(top(page).locator('.news').getByRole('listitem')).toHaveCount(5)
  await top(page).getByRole('button', { name: '个人信息' }).click()
  await expect(top(page)).toContainText('100001')
})
