// What only a whole browser has: a camera, and a screen that turns.
import { writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { encode } from 'uqr'
import { findChromium } from '../../scripts/chromium.mjs'
import { expect, test } from '../house'

const text = 'https://example.com/登录?a=1&b=50%#+x'

/** A film of one QR code, as the camera would see it. */
function film() {
  const { data, size } = encode(text, { border: 4 })
  const [width, height, scale] = [640, 480, Math.floor(480 / size)]
  const light = Buffer.alloc(width * height, 235)
  for (let y = 0; y < size * scale; y++)
    for (let x = 0; x < size * scale; x++)
      if (data[Math.floor(y / scale)][Math.floor(x / scale)]) light[y * width + x + 80] = 16
  const path = join(tmpdir(), `qr-${process.pid}.y4m`)
  const frame = Buffer.concat([Buffer.from('FRAME\n'), light, Buffer.alloc((width * height) / 2, 128)])
  writeFileSync(path, Buffer.concat([Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1 Ip C420mpeg2\n`), frame, frame]))
  return path
}

test.use({
  permissions: ['camera'],
  launchOptions: {
    executablePath: findChromium({ camera: true }),
    args: ['--use-fake-device-for-media-stream', '--use-file-for-fake-video-capture=' + film()],
  },
})

test('the camera reads a code, and its text arrives whole', async ({ house, page }) => {
  await house.login(page, '100001')
  await house.tab(page, '我的').click()
  await page.getByRole('button', { name: '扫码登录' }).click()
  const opened = () => house.console.find(line => line.includes('/pages/user/scanCode')) ?? ''
  await expect.poll(opened, { timeout: 20_000 }).toContain(encodeURIComponent(text))
})

test('an assessment page can be turned', async ({ house, page }) => {
  await page.goto(house.url)
  await house.open(page, '/pages/webView/webView', { url: house.outside + '/kh/index.html' })
  const turn = page.getByRole('button', { name: '旋转屏幕' })
  const shape = () => page.locator('iframe').evaluate(({ clientWidth, clientHeight }) => clientWidth > clientHeight)
  expect(await shape()).toBe(false)
  await turn.click()
  await expect.poll(shape).toBe(true)
  await turn.click()
  await expect.poll(shape).toBe(false)
})
