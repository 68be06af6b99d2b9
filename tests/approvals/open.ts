import type { Page } from '@playwright/test'
import { top } from '../house'

/** Opens a page as a button of a menu would. */
export async function open(page: Page, path: string, query: Record<string, string> = {}) {
  const url = `/pages/business/${path}?${new URLSearchParams(query).toString().replaceAll('+', '%20')}`
  await page.evaluate(url => {
    ;(document.querySelector('#app') as any).__vue_app__.config.globalProperties.navTo(url)
  }, url)
}

/** The items of a process, and then one of them. */
export const openList = (page: Page, serviceId: string) => open(page, 'approve/approve-list', { serviceId, title: '' })
export async function openItem(page: Page, serviceId: string, text: string | RegExp = /./) {
  await openList(page, serviceId)
  await top(page).getByRole('article').filter({ hasText: text }).first().click()
  await top(page).getByText('审批意见', { exact: true }).waitFor()
}
export const button = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true })
