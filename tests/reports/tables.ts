import type { Page } from '@playwright/test'
import { top, type House } from '../house'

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

/** Taps a button of a menu tab; buttons of the second safety server come after those of the first. */
export async function tapMenu(house: House, page: Page, tab: string, name: string, at = 0) {
  await house.tab(page, tab).click()
  await top(page).getByRole('button', { name, exact: true }).nth(at).click()
}

/** The values of the last call of an endpoint. */
export const sent = (house: House, name: Parameters<House['calls']>[0]) => house.calls(name).at(-1)?.data

export const tapRow = (page: Page, text: string) =>
  top(page).locator('.cellTable').getByRole('cell', { name: text, exact: true }).first().click()

export const back = (page: Page) => top(page).getByRole('button', { name: '返回' }).click()
