import type { Page } from '@playwright/test'
import { openButton } from '../ehs/forms'
import { expect, top, type House } from '../house'

export const FIRST = '安全培训'
export const SECOND = '安全培训（液压）'

export const button = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name, exact: true })
export const card = (page: Page, name: string) => top(page).getByRole('article').filter({ hasText: name })
export const tab = (page: Page, name: string) => top(page).getByRole('tab', { name, exact: true })

/** An entry of the training home, through the button of either company group. */
export async function openEntry(house: House, page: Page, group: string, entry: string) {
  await openButton(house, page, group, '培训考试')
  await button(page, entry).click()
  await expect(top(page)).not.toHaveAttribute('data-route', 'pages/train/home')
}
