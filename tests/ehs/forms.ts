import type { Page } from '@playwright/test'
import { png } from '../../demo/png'
import { choose } from '../fields'
import { expect, top, type House } from '../house'

export const FIRST = '隐患与违章'
export const SECOND = '隐患与违章（液压）'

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

export const shows = (page: Page, field: string, value: string) =>
  expect(top(page).getByRole('button', { name: `${field}：${value}`, exact: true })).toBeVisible()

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

export const submit = (page: Page) => top(page).getByRole('button', { name: '提交' }).click()

export const ROUNDS = '风险与巡检'
export const SECOND_ROUNDS = '风险与巡检（液压）'

/** A card of the list in view. */
export const card = (page: Page, name: string) => top(page).getByRole('article').filter({ hasText: name })

export const describe = (page: Page, text: string) => top(page).getByPlaceholder('请填写隐患描述').fill(text)

export async function nameFromCatalogue(page: Page, chapter: string, name: string) {
  await top(page)
    .getByRole('button', { name: /^请选择..名称：/ })
    .click()
  await top(page).getByRole('button', { name: chapter, exact: true }).click()
  await top(page).getByRole('button', { name, exact: true }).click()
}

/** Everything that the first server's form asks for. */
export async function fillDanger(page: Page) {
  await nameFromCatalogue(page, '电气安全', '配电箱前堆放杂物')
  await describe(page, '配电箱前堆了两桶油漆')
  await choose(page, '安全员', /李安全/)
  await addPhotos(page, [picture(1)])
  await choose(page, '整改天数', '2')
}
