import type { Page } from '@playwright/test'
import { expect, top, type House } from '../house'

export const business = '/crm/api/crm-service/'

/** Logs in and enters the CRM. A salesperson comes to the business menu, a manager to the cockpit. */
export async function enterCrm(house: House, page: Page, employeeNo = '125104') {
  await house.login(page, employeeNo, { company: '供销公司' })
  await house.enterCrm(page)
}

/** The sales manager, who also approves. */
export const manager = '125108'
export async function enterAsManager(house: House, page: Page) {
  await enterCrm(house, page, manager)
  await top(page).getByRole('navigation').getByRole('button', { name: '业务' }).click()
}

/** Opens an entry of the business menu; its name also holds how much waits there. */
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

export const section = (page: Page, title: string) =>
  top(page)
    .locator('section.card')
    .filter({ has: page.getByRole('heading', { name: title, exact: true }) })

/** Types into a search picker, and taps what it found. */
export async function pick(page: Page, label: string, text: string, found = text) {
  await top(page)
    .getByRole('button', { name: new RegExp(`^${label}：`) })
    .click()
  await top(page).getByRole('searchbox').fill(text)
  await top(page)
    .getByRole('option', { name: new RegExp(`^${found}( |$)`) })
    .click()
}

/** The last record that a call brought; most bring a list of one. */
export const written = (house: House, operation: string) => {
  const { data } = house.calls(`${business}${operation}`).at(-1)!
  expect(data).toHaveLength(1)
  return data[0] as Record<string, unknown>
}

/** What lies in the phone's plain storage. */
export const stored = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<string[]>((done, fail) => {
        const opened = indexedDB.open('qozerp-plain')
        opened.onerror = fail
        opened.onsuccess = () => {
          const keys = opened.result.transaction('values').objectStore('values').getAllKeys()
          keys.onsuccess = () => done(keys.result as string[])
        }
      }),
  )
