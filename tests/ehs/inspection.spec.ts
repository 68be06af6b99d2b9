import type { Page } from '@playwright/test'
import { choose } from '../fields'
import { expect, said, test, top } from '../house'
import { card, openButton, picture, ROUNDS, SECOND_ROUNDS, submit } from './forms'

/** The scanner reads what the journey holds before it. */
const scanner = () => ({ scanner: { scanCode: async () => (globalThis as any).code } })
const hold = (page: Page, code: string) => page.evaluate(code => ((globalThis as any).code = code), code)

const route = (page: Page, name: RegExp) => expect(top(page)).toHaveAttribute('data-route', name)

async function takePhoto(page: Page) {
  const chooser = page.waitForEvent('filechooser')
  await top(page).getByRole('button', { name: '拍照' }).click()
  await (await chooser).setFiles({ name: 'site.png', mimeType: 'image/png', buffer: picture(1) })
}

test('a task handed to somebody else waits for the reviewer and can be taken back', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, ROUNDS, '我的巡检任务')
  const task = card(page, '高处检修作业')
  await task.getByRole('button', { name: '查看' }).click()
  await expect(top(page)).toContainText('未检查/未全部检查完')
  house.fault('queryManagerUser', { reply: [], times: 1 })
  await top(page).getByRole('button', { name: '巡检转移' }).click()
  await submit(page)
  await expect(said(page)).toHaveText('请选择责任人')
  await page.goBack()
  await top(page).getByRole('button', { name: '巡检转移' }).click()
  await choose(page, '责任人', '陈车工')
  house.fault('inspectionTransfer', { refuse: '接收人正在休假', times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('接收人正在休假')
  house.fault('inspectionTransfer', { lose: true, times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('网络连接失败')
  await submit(page)
  const dialog = page.locator('.van-dialog')
  await expect(dialog).toContainText("'提交成功，等待审核', '巡检转移'")
  await dialog.getByRole('button', { name: '取消' }).click()

  await expect(task).toContainText('待审核')
  await expect(task).toContainText('孙厂长')
  await expect(task).not.toContainText('巡检截止时间')
  expect(house.calls('inspectionTransfer').map(({ data }) => data.inspectionUserId)).toEqual(Array(2).fill('100109'))
  await task.getByRole('button', { name: '巡检' }).click()
  await expect(said(page)).toHaveText('正在转移审核中无法巡检')
  await task.getByRole('button', { name: '撤销' }).click()
  await expect(dialog).toContainText('您是否要撤销？')
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(task).toContainText('巡检截止时间')
  await expect(task.getByRole('button', { name: '撤销' })).toBeHidden()
})

test('the items of a task appear when the server has taken the photo of its place', async ({ house, page, phone }) => {
  await phone(scanner)
  // Scanning outlasts the moment in which a touch opens the camera.
  await page.addInitScript(() => {
    let touched = -Infinity
    addEventListener('click', () => (touched = performance.now()), true)
    const isActive = () => performance.now() - touched < 400
    Object.defineProperty(navigator, 'userActivation', {
      value: {
        get isActive() {
          return isActive()
        },
      },
    })
  })
  await house.login(page)
  await openButton(house, page, SECOND_ROUNDS, '我的巡检任务')
  const start = card(page, '电镀槽区').getByRole('button', { name: '巡检' })
  await hold(page, 'fx5006')
  await start.click()
  await expect(said(page)).toHaveText('请扫描该任务风险点二维码')
  await route(page, /rw_list$/)
  await hold(page, 'FX5006')
  await start.click()
  await route(page, /xj_detail$/)

  const stored = '/ehs1/app/ehsHiddenTroubleAccount/onloadCheckFile'
  house.fault(stored, { status: 502, times: 1 })
  await takePhoto(page)
  await expect(said(page)).toHaveText('提交失败：502')
  house.fault('insertImage', { refuse: '照片模糊', times: 1 })
  const again = top(page).getByRole('button', { name: '重新提交' })
  await again.click()
  await expect(said(page)).toHaveText('照片模糊')
  await expect(top(page).getByRole('table')).toBeHidden()
  await again.click()
  await expect(said(page)).toHaveText('提交成功')
  await expect(top(page).getByRole('img', { name: '未检查' })).toHaveCount(2)
  expect(house.calls(stored)).toHaveLength(2)
  const named = house.calls('insertImage').map(({ server, data }) => `${server} ${data.checkImgStr}`)
  expect(named).toEqual(Array(2).fill('ehs2 site-1.jpg'))

  // Once is enough; and who takes none goes back.
  await page.goBack()
  await start.click()
  await expect(top(page).getByRole('img', { name: '未检查' })).toHaveCount(2)
  await page.goBack()
  const camera = page.waitForEvent('filechooser')
  await card(page, '带压检修作业').getByRole('button', { name: '巡检' }).click()
  await camera
  await page.locator('input[type=file]').last().dispatchEvent('cancel')
  await route(page, /rw_list$/)
})
