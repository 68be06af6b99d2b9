import type { Locator, Page } from '@playwright/test'

/** Chooses an option of a house choice field, found by its label without the colon. */
export async function choose(page: Page | Locator, label: string, option: string | RegExp) {
  await page.getByRole('button', { name: new RegExp(`^${label}：`) }).click()
  await page.getByRole('option', { name: option, exact: typeof option === 'string' }).click()
}

/** Turns a house day field to "2027-03-05", "2027-03" or "2027-03-05 08:30". */
export async function setDay(page: Page | Locator, label: string, moment: string) {
  await page.getByRole('button', { name: `${label}：` }).click()
  const wheels = page.locator('.wheels .van-picker')
  for (const [at, half] of moment.split(' ').entries()) {
    for (const [column, part] of half.split(/[-:]/).entries()) {
      // Far values lie outside the window, where no real tap reaches them without turning the wheel.
      const values = wheels.nth(at).locator('.van-picker-column').nth(column)
      await values.getByText(part, { exact: true }).dispatchEvent('click')
    }
    if (!at && moment.includes(' ')) await page.getByRole('button', { name: '下一步' }).click()
  }
  await page.locator('.wheels').getByRole('button', { name: '确认' }).click()
}

/** Two fingers, one above the other, move apart around a place. */
export async function spreadFingers(page: Page, { x, y }: { x: number; y: number }, from = 100, to = 200) {
  const cdp = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...ys: number[]) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints: ys.map((y, id) => ({ x, y, id })) })
  await touch('touchStart', y - from / 2, y + from / 2)
  for (const part of [0.2, 0.6, 1]) {
    const half = (from + part * (to - from)) / 2
    await touch('touchMove', y - half, y + half)
  }
  await touch('touchEnd')
}
