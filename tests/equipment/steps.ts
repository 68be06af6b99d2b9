import type { Page } from '@playwright/test'
import { png } from '../../demo/png'
import type { EndpointName } from '../../demo/endpoints'
import { expect, top, type House } from '../house'

/** Opens a button of the business tab, then one of the small menu behind it. */
export async function openButton(house: House, page: Page, name: string, entry?: string) {
  if (!(await house.tab(page, '业务').getAttribute('aria-current'))) await house.tab(page, '业务').click()
  for (const text of entry ? [name, entry] : [name]) {
    const from = await top(page).getAttribute('data-route')
    await top(page)
      .getByRole('button', { name: new RegExp(`^\\d*\\s*${text.replace(/[()]/g, '\\$&')}$`) })
      .first()
      .click()
    await expect(top(page)).not.toHaveAttribute('data-route', from!)
  }
}

// Large enough to be made smaller where that is wanted.
export const picture = png(1200, 4, x => [40, x % 256, 90])

export async function choosePhoto(page: Page) {
  const chooser = page.waitForEvent('filechooser')
  await top(page).getByRole('button', { name: /拍照$/ }).click()
  await (await chooser).setFiles([{ name: 'photo.png', mimeType: 'image/png', buffer: picture }])
}

/** Takes a photo where the page asks for one; gives it as it was taken. */
export async function takePhoto(page: Page) {
  await choosePhoto(page)
  await expect(top(page).getByRole('button', { name: '查看照片1' })).toBeVisible()
  return picture.toString('base64')
}

/** Taps a button twice; the answer to the first tap comes after the second. */
export async function tapTwice(house: House, page: Page, name: string, call: EndpointName) {
  house.fault(call, { delay: 400, times: 1 })
  await top(page).getByRole('button', { name, exact: true }).first().dblclick()
}
