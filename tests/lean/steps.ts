import type { Page } from '@playwright/test'
import { expect, top, type House } from '../house'
import { openButton, picture } from '../steps'

export const menu = (house: House, page: Page, name: string) => openButton(house, page, '精益改善', name)
export const button = (page: Page, name: string | RegExp) =>
  top(page).getByRole('button', { name, exact: typeof name === 'string' })
export const tab = (page: Page, name: string) => top(page).getByRole('tab', { name }).click()
export const dialog = (page: Page) => top(page).getByRole('alertdialog')

/** Reads what the page tells, and closes it. */
export async function told(page: Page, text: string) {
  const message = dialog(page).filter({ has: page.getByText(text, { exact: true }) })
  await message.getByRole('button', { name: '确定' }).click()
  await expect(message).toBeHidden()
}

/** A line of the form, found by its label. */
export const row = (page: Page, label: string) =>
  top(page)
    .locator('.labelledRow')
    .filter({ has: page.locator('.label', { hasText: label }) })

/** The number of the record, once it is there. */
export async function numberOf(page: Page) {
  const value = row(page, '单据编号').locator('.value')
  await expect(value).not.toBeEmpty()
  return value.innerText()
}

export const fill = (page: Page, label: string, text: string) => row(page, label).getByRole('textbox').fill(text)

export async function photograph(page: Page, label: string, shade: number) {
  const chooser = page.waitForEvent('filechooser')
  await row(page, label).getByText('添加照片').click()
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: picture(shade) })
  await expect(row(page, label).getByRole('button', { name: '查看照片1' })).toBeVisible()
  await expect(row(page, label).getByRole('status')).toBeHidden()
}

/** Picks a row of the list that a field opens. */
export async function pick(page: Page, field: string, text: string) {
  await button(page, new RegExp(`^${field}：`)).click()
  const list = top(page)
    .getByRole('dialog')
    .filter({ has: page.getByRole('table') })
    .last()
  await list.getByRole('cell', { name: text, exact: true }).last().click()
  await list.getByRole('button', { name: '确认' }).click()
  await expect(top(page).getByRole('table').getByRole('radio')).toHaveCount(0)
}

export async function addMember(page: Page, who: string, weight: string) {
  await button(page, '添加人员信息').click()
  await pick(page, '员工号', who)
  await fill(page, '权重', weight)
  await confirmMember(page)
}
export const confirmMember = (page: Page) =>
  top(page).getByRole('dialog', { name: '添加人员信息' }).getByRole('button', { name: '确认' }).click()

/** Holds an element down. */
export async function hold(page: Page, text: string) {
  await top(page).getByText(text, { exact: true }).click({ delay: 700 })
}
