import type { Page } from '@playwright/test'
import { top } from '../house'
import { open } from '../steps'

/** The items of a process, and then one of them. */
export const openList = (page: Page, serviceId: string) => open(page, 'approve/approve-list', { serviceId, title: '' })
export async function openItem(page: Page, serviceId: string, text: string | RegExp = /./) {
  await openList(page, serviceId)
  await top(page).getByRole('article').filter({ hasText: text }).first().click()
  await top(page).getByText('审批意见', { exact: true }).waitFor()
}
