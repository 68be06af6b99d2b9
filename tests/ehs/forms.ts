import type { Page } from '@playwright/test'
import { choose } from '../fields'
import { expect, top } from '../house'
import { addPhotos, picture } from '../steps'

export const FIRST = '隐患与违章'
export const SECOND = '隐患与违章（液压）'

export const shows = (page: Page, field: string, value: string) =>
  expect(top(page).getByRole('button', { name: `${field}：${value}`, exact: true })).toBeVisible()

export const ROUNDS = '风险与巡检'
export const SECOND_ROUNDS = '风险与巡检（液压）'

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
