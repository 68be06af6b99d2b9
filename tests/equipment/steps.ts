import type { Page } from '@playwright/test'
import { picture } from '../ehs/forms'
import { expect, top, type House } from '../house'

/** Opens a button of the business tab, then one of the small menu behind it. */
export async function openButton(house: House, page: Page, name: string, entry?: string) {
  if (!(await house.tab(page, '业务').getAttribute('aria-current'))) await house.tab(page, '业务').click()
  for (const text of entry ? [name, entry] : [name]) {
    const from = await top(page).getAttribute('data-route')
    await top(page)
      .getByRole('button', { name: new RegExp(`^\\d*\\s*${text}$`) })
      .first()
      .click()
    await expect(top(page)).not.toHaveAttribute('data-route', from!)
  }
}

/** Takes a photo where the page asks for one; gives it as it is sent. */
export async function takePhoto(page: Page, shade = 40) {
  const chooser = page.waitForEvent('filechooser')
  await top(page).getByRole('button', { name: /拍照$/ }).click()
  const buffer = picture(shade)
  await (await chooser).setFiles([{ name: 'photo.png', mimeType: 'image/png', buffer }])
  await expect(top(page).getByRole('button', { name: '查看照片1' })).toBeVisible()
  return buffer.toString('base64')
}

export const back = (page: Page) => top(page).getByRole('button', { name: '返回' }).click()
