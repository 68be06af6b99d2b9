/*
 * Checks the route table against the screen files on disk and against the tab bar, so that a
 * screen, a row or a tab added on its own fails here, and then checks the titles found by address.
 */
import { expect, test } from 'vitest'
import { pageRegistry, routeTable, windowOf } from './pageRegistry'

/** Nothing leads to it. */
const unused = ['afterSale-detail', 'old-feedback/old-list'].map(page => `pages/business/service/shouHou/${page}`)

test('every screen has a row, and every row a screen', () => {
  const screens = Object.keys(import.meta.glob('./**/*.vue')).map(file => file.replace(/^\.(.*)\.vue$/, 'pages$1'))
  // The set folds plan and plan?code=czg-by into one, as both belong to the same screen file.
  const rows = new Set(routeTable.map(({ path }) => path.slice(1).split('?')[0]))
  expect([...rows].sort()).toEqual([...screens, ...unused].sort())
})

test('going back from the login page and the tabs leaves the app', () => {
  const quit = routeTable.filter(route => route.meta.isQuit).map(route => route.path.slice(1))
  expect(quit.sort()).toEqual(['pages/user/login', ...pageRegistry.tabBar.list.map(item => item.pagePath)].sort())
  expect(routeTable[0].meta).toEqual({ isQuit: true })
})

test.each([
  ['/pages/business/service/maintain/plan-m', '保养(厂长)'],
  ['/pages/business/service/maintain/plan?code=czg-by', '保养'],
  ['pages/train/exam/exam?id=1', '在线考试'],
])('%s is titled %s', (address, titleText) => {
  expect(windowOf(address).titleBar).toMatchObject({ titleText })
})
