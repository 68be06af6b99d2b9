import type { Page } from '@playwright/test'
import { expect, top, type House } from '../house'
import { button, openButton } from '../steps'

export const FIRST = '安全培训'
export const SECOND = '安全培训（液压）'

/** An entry of the training home, through the button of either company group. */
export async function openEntry(house: House, page: Page, group: string, entry: string) {
  await openButton(house, page, group, '培训考试')
  await button(page, entry).click()
  await expect(top(page)).not.toHaveAttribute('data-route', 'pages/train/home')
}
