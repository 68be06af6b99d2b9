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
