import type { Page } from '@playwright/test'
import { expect, top, type House } from '../house'

/** Opens an entry of the CRM's business menu; its name also holds how much waits there. */
export async function openEntry(page: Page, name: string) {
  // Long names break into two lines.
  const broken = [...name.replace(/[()]/g, '.')].join('\\s*')
  await top(page)
    .locator('.menuButton')
    .filter({ hasText: new RegExp(`^\\d*\\s*${broken}\\s*\\d*$`) })
    .click()
  await expect(top(page)).not.toHaveAttribute('data-route', /business\/index$/)
}

export async function enter(house: House, page: Page, employeeNo: string, entry: string) {
  await house.login(page, employeeNo)
  await house.enterCrm(page)
  await openEntry(page, entry)
}

export const tab = (page: Page, name: string) => top(page).getByRole('tab', { name, exact: true })
export const card = (page: Page, text: string | RegExp) => top(page).getByRole('article').filter({ hasText: text })
export const section = (page: Page, title: string) =>
  top(page)
    .locator('section.card')
    .filter({ has: page.getByRole('heading', { name: title, exact: true }) })
/** A sheet that lies over the page. */
export const sheet = (page: Page) => top(page).getByRole('dialog')
