import { expect, test } from 'vitest'
import { appShellConfig, pageRegistry, routeTable, windowOf } from './pageRegistry'

test('the page list gives one route per path, in order', () => {
  expect(appShellConfig.pages).toHaveLength(392)
  expect(routeTable).toHaveLength(377)
  expect(routeTable[305].path).toBe('/pages/business/service/maintain/plan?code=czg-by')
  expect(routeTable[376].path).toBe('/pages/business/service/jjb/hand_onduty')

  const count = (test: (window: ReturnType<typeof windowOf>) => unknown) =>
    routeTable.filter(route => test(route.window)).length
  expect(count(w => w.navigationStyle)).toBe(232)
  expect(count(w => w.titleBar === false)).toBe(20)
  expect(count(w => w.titleBar)).toBe(114)
  expect(count(w => w.titleBar && w.titleBar.buttons)).toBe(16)
  expect(count(w => w.navigationBarTitleText)).toBe(16)
  expect(count(w => w.navigationBarBackgroundColor)).toBe(8)
  expect(count(w => w.disableScroll)).toBe(4)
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
