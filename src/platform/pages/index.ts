export * from './hooks'
export { back, openPage, reLaunch, redirectTo, rowsMoved, stepBack, switchTab, tabDots, topPage } from './stack'
export type { OpenOptions, PageEntry } from './stack'
export { route } from './address'

import { stack, tabDots, type PageEntry } from './stack'

export const setTabDot = (index: number, shown: boolean) => {
  tabDots[index] = shown
}

/** The published side of the open pages, the first page first; null where a screen is still loading. */
export const openPages = (): { route: string; page: any }[] => stack.value.map(({ route, page }) => ({ route, page }))

/** What lies below a page; none below the first. */
export const pageBelow = (entry: PageEntry): PageEntry | undefined => stack.value[stack.value.indexOf(entry) - 1]

/** The page below the top one, as it publishes itself. */
export const prevPage = (): any => stack.value.at(-2)?.page ?? undefined
