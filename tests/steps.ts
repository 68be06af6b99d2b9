import type { Page } from '@playwright/test'
import { png } from '../demo/png'
import { expect, top, type House } from './house'

// The ways to a page

/** Opens a button of the business tab; both company groups have buttons of the same name. */
export async function openButton(house: House, page: Page, group: string, name: string) {
  await house.tab(page, '业务').click()
  const section = top(page)
    .locator('section')
    .filter({ has: page.getByText(group, { exact: true }) })
  // The button's own name also holds how much waits there.
  await section.getByText(name, { exact: true }).click()
  await expect(top(page)).not.toHaveAttribute('data-route', /menu/)
}

/** Taps a button of a menu tab; buttons of the second safety server come after those of the first. */
export async function tapMenu(house: House, page: Page, tab: string, name: string, at = 0) {
  await house.tab(page, tab).click()
  await top(page).getByRole('button', { name, exact: true }).nth(at).click()
}

/** Opens a page as a button of a menu would. */
export async function open(page: Page, path: string, query: Record<string, string> = {}) {
  const url = `/pages/business/${path}?${new URLSearchParams(query).toString().replaceAll('+', '%20')}`
  await page.evaluate(url => {
    ;(document.querySelector('#app') as any).__vue_app__.config.globalProperties.navTo(url)
  }, url)
}

export const isAt = (page: Page, route: string) =>
  expect(top(page)).toHaveAttribute('data-route', new RegExp(`^${route}`))

// What stands there

export const button = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name, exact: true })
export const tab = (page: Page, name: string) => top(page).getByRole('tab', { name, exact: true })
/** A sheet that lies over the page. */
export const sheet = (page: Page) => top(page).getByRole('dialog')

export const cards = (page: Page) => top(page).locator('article')
/** A card of the list in view. */
export const card = (page: Page, text: string | RegExp) => top(page).getByRole('article').filter({ hasText: text })

/** A line of a record's page. */
export const line = (page: Page, label: string) =>
  top(page)
    .locator('dl > div')
    .filter({ has: page.getByText(label, { exact: true }) })
    .locator('dd')

/** The drawn table line by line, head first: "合计 | 15", a merged cell as "部门×2". */
export const lines = (page: Page) =>
  top(page)
    .locator('.cellTable tr')
    .evaluateAll(rows =>
      (rows as HTMLTableRowElement[]).map(row =>
        [...row.cells]
          .map(cell => cell.innerText.trim().replace(/\s+/g, ' ') + (cell.rowSpan > 1 ? `×${cell.rowSpan}` : ''))
          .join(' | ')
          .replace(/ +/g, ' '),
      ),
    )

// What is done there

export const tap = (page: Page, name: string) => button(page, name).click()
/** Two quick taps, before the first has done anything. */
export const pressTwice = (page: Page, name: string) =>
  button(page, name).evaluate((button: HTMLElement) => [1, 2].forEach(() => button.click()))
export const tapRow = (page: Page, text: string) =>
  top(page).locator('.cellTable').getByRole('cell', { name: text, exact: true }).first().click()
export const submit = (page: Page) => top(page).getByRole('button', { name: '提交' }).click()
export const back = (page: Page) => top(page).getByRole('button', { name: '返回' }).click()

/** The values of the last call of an endpoint. */
export const sent = (house: House, name: Parameters<House['calls']>[0]) => house.calls(name).at(-1)?.data

// Photos

export const picture = (shade: number) => png(60, 40, (x, y) => [shade, x * 4, y * 6])
const asFile = (buffer: Buffer) => ({ name: 'photo.png', mimeType: 'image/png', buffer })

/** Pictures, or the files of large ones; `at` counts the photo fields of the page. */
export async function addPhotos(page: Page, photos: Buffer[] | string[], at = 0) {
  const chooser = page.waitForEvent('filechooser')
  await top(page).getByText('添加照片').nth(at).click()
  await (await chooser).setFiles(photos.map(photo => (typeof photo === 'string' ? photo : asFile(photo))) as string[])
}

export const sentPhotos = (photos: Buffer[]) => photos.map(photo => photo.toString('base64')).join()
export const thumbnails = (page: Page) => top(page).getByRole('button', { name: /^查看照片/ })
