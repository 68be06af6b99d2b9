import { defineConfig } from '@playwright/test'
import { findChromium } from './scripts/chromium.mjs'

// The demo servers write times as the phones read them.
process.env.TZ = 'Asia/Shanghai'

export default defineConfig({
  testDir: 'tests',
  fullyParallel: true,
  workers: 6,
  retries: process.env.CI ? 1 : 0,
  timeout: 60_000,
  expect: { timeout: 10_000 },
  reporter: 'list',
  use: {
    browserName: 'chromium',
    launchOptions: { executablePath: findChromium(), args: ['--use-fake-ui-for-media-stream'] },
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    actionTimeout: 10_000,
    // Nobody waits for what slides in.
    contextOptions: { reducedMotion: 'reduce' },
    // What was done, called and said; a failed journey names the file. `--trace on` adds pictures of every step.
    trace: { mode: 'retain-on-failure', screenshots: false, snapshots: false },
    screenshot: 'only-on-failure',
  },
})
