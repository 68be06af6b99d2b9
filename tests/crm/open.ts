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

export const isAt = (page: Page, route: string) =>
  expect(top(page)).toHaveAttribute('data-route', new RegExp(`^${route}`))

export const tap = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true }).click()

/** A line of a record's page. */
export const line = (page: Page, label: string) =>
  top(page)
    .locator('dl > div')
    .filter({ has: page.getByText(label, { exact: true }) })
    .locator('dd')

export const cards = (page: Page) => top(page).locator('article')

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
