import type { Page } from '@playwright/test'
import { expect, leaveAnyway, said, test, top } from '../house'

// The services that every component has, reached as a component reaches them.
const go = (page: Page, steps: [service: string, ...args: unknown[]][]) =>
  page.evaluate(steps => {
    const services = (document.querySelector('#app') as any).__vue_app__.config.globalProperties
    for (const [service, ...args] of steps) services[service](...args)
  }, steps)
const historySteps = (page: Page) => page.evaluate(() => history.state?.steps ?? 0)

test('one page twice on the stack keeps two states, and the browser goes back as the app does', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  const reset = '/pages/user/phoneVerify'
  await go(page, [['navTo', reset]])
  await top(page).getByPlaceholder('请输入手机号').fill('13800000002')
  await go(page, [['navTo', reset]])
  await top(page).getByPlaceholder('请输入手机号').fill('13900000009')
  await page.goBack()
  await expect(top(page).getByPlaceholder('请输入手机号')).toHaveValue('13800000002')
  await top(page).getByRole('button', { name: '返回' }).click()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/index/index')
  await expect.poll(() => historySteps(page)).toBe(0)
  await page.goForward()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/index/index')
  await expect.poll(() => historySteps(page)).toBe(0)
})

test('several navigations in one step end where the last one says', async ({ house, page }) => {
  await house.login(page, '100001')
  await go(page, [
    ['navTo', '/pages/user/phoneVerify'],
    ['navBack'],
    ['navTo', '/pages/user/loginVerify?tel=1'],
    ['navTo', '/pages/user/phoneVerify'],
    ['navBack'],
  ])
  await expect(top(page)).toHaveAttribute('data-route', 'pages/user/loginVerify')
  await expect.poll(() => historySteps(page)).toBe(1)
  await page.goBack()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/index/index')
})

test('links followed inside an embedded page do not lead the app astray', async ({ house, page }) => {
  await house.login(page, '100001')
  const inside = (name: string) => `${house.outside}/anything/${name}`
  await go(page, [['navTo', `/pages/webView/webView?url=${encodeURIComponent(inside('one'))}`]])
  const frame = page.frameLocator('.page--top iframe')
  await expect(frame.locator('body')).toContainText('one')
  for (const name of ['two', 'three']) {
    await page.frames()[1].evaluate(address => location.assign(address), inside(name))
    await expect(frame.locator('body')).toContainText(name)
  }
  await top(page).getByRole('button', { name: '返回' }).click()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/index/index')
  await expect.poll(() => historySteps(page)).toBe(0)
})

test('an opened page slides over the one below, which stays in sight until then', async ({ house, page }) => {
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await house.login(page, '100001')
  const places = () =>
    page.evaluate(() =>
      [...document.querySelectorAll('.page, .tab-bar')]
        .filter(one => one.checkVisibility({ visibilityProperty: true }))
        .map(one => one.getBoundingClientRect().left),
    )
  await page.evaluate(async () => {
    ;(document.querySelector('#app') as any).__vue_app__.config.globalProperties.navTo('/pages/mine/contact')
    await new Promise(requestAnimationFrame)
    for (const animation of document.getAnimations()) {
      animation.pause()
      animation.currentTime = 50
    }
  })
  expect(await places()).toEqual([0, expect.any(Number), 0])
  expect((await places())[1]).toBeGreaterThan(0)
  await page.evaluate(() => document.getAnimations().forEach(animation => animation.play()))
  await expect.poll(places).toEqual([0])
})

test('a double tap on the arrow closes one page', async ({ house, page, phone }) => {
  await phone(() => ({ taps: { together: 60_000 } }))
  await house.login(page, '100001')
  for (const path of ['contact', 'install']) await house.open(page, `/pages/mine/${path}`)
  const arrow = (await top(page).getByRole('button', { name: '返回' }).boundingBox())!
  const tap = () => page.mouse.click(arrow.x + 10, arrow.y + 10)
  await tap()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/mine/contact')
  await tap()
  await page.waitForTimeout(300)
  await expect(top(page)).toHaveAttribute('data-route', 'pages/mine/contact')
})

test('a phone uses all of its width, also on its side; a desk window keeps the width of a phone', async ({
  browser,
  house,
}) => {
  const widthOn = async (phone: boolean) => {
    const context = await browser.newContext({
      viewport: { width: 844, height: 390 },
      hasTouch: phone,
      isMobile: phone,
    })
    const page = await context.newPage()
    await page.goto(house.url)
    const { width } = (await top(page).boundingBox())!
    await context.close()
    return width
  }
  expect([await widthOn(true), await widthOn(false)]).toEqual([844, 480])
})

test('a phone too busy to answer a step back at once keeps every page that nobody left', async ({ house, page }) => {
  await page.addInitScript(() => {
    const go = history.go.bind(history)
    history.go = steps => void setTimeout(go, 600, steps)
  })
  await house.login(page, '100001')
  await go(page, [
    ['navTo', '/pages/user/phoneVerify'],
    ['navTo', '/pages/user/loginVerify?tel=1'],
    ['navTo', '/pages/mine/contact'],
  ])
  await expect.poll(() => historySteps(page)).toBe(3)
  await top(page).getByRole('button', { name: '返回' }).click()
  await expect.poll(() => historySteps(page)).toBe(2)
  // A second answer would come by now.
  await page.waitForTimeout(1500)
  await expect(top(page)).toHaveAttribute('data-route', 'pages/user/loginVerify')
  expect(await historySteps(page)).toBe(2)
})

test('between a step back and the next tap nothing is added to the history', async ({ house, page }) => {
  // Or another step back would leave the app: Chrome takes it for a trap.
  let added = 0
  await page.exposeFunction('adds', () => void added++)
  await page.addInitScript(() => {
    const push = history.pushState.bind(history)
    history.pushState = (...entry) => {
      ;(window as any).adds()
      push(...entry)
    }
  })
  await house.login(page, '100001')
  await go(page, [['navTo', '/pages/user/newsSubscribe']])
  let answer = () => {}
  house.fault('insertAppHomeColumn', { delay: new Promise<void>(done => (answer = done)) })
  await top(page).getByRole('button', { name: '保　存' }).click()
  const before = added
  await page.goBack()
  await expect(said(page)).toHaveText('正在提交，请稍候')
  await expect.poll(() => historySteps(page)).toBe(1)
  answer()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/index/index')
  await expect.poll(() => historySteps(page)).toBe(0)
  // What comes by itself is left by a step back too.
  await go(page, [
    ['navTo', '/pages/mine/contact'],
    ['navTo', '/pages/mine/install'],
  ])
  for (const route of ['mine/contact', 'index/index']) {
    await expect.poll(() => historySteps(page)).toBe(1)
    await page.goBack()
    await expect(top(page)).toHaveAttribute('data-route', `pages/${route}`)
  }
  expect(added).toBe(before)
})

test('a screen that could not be fetched says so and comes with the network or the next try', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await page.context().setOffline(true)
  await go(page, [['navTo', '/pages/user/phoneVerify']])
  await expect(top(page)).toContainText('页面没有加载成功')
  await page.context().setOffline(false)
  await expect(top(page).getByPlaceholder('请输入手机号')).toBeVisible()
  await page.goBack()

  await page.route('**/assets/**', route => route.abort())
  await go(page, [['navTo', '/pages/mine/contact']])
  await expect(top(page)).toContainText('页面没有加载成功')
  await page.unroute('**/assets/**')
  await top(page).getByRole('button', { name: '重新加载' }).click()
  await expect(top(page)).toContainText('联系部门')
  await page.goBack()
  await expect(top(page)).toHaveAttribute('data-route', 'pages/index/index')
})

test('a screen whose line went silent can be asked for again after a minute', async ({ house, page }) => {
  // A minute takes two seconds.
  await page.addInitScript(() => {
    const { setTimeout } = window
    const short = (ms = 0) => (ms === 60_000 ? 2000 : ms)
    window.setTimeout = ((run: () => void, ms?: number) => setTimeout(run, short(ms))) as typeof setTimeout
    const { timeout } = AbortSignal
    AbortSignal.timeout = ms => timeout.call(AbortSignal, short(ms))
  })
  await house.login(page, '100001')
  await page.waitForLoadState('networkidle')
  for (const [files, route] of [
    ['**/assets/*.js', '/pages/mine/contact'],
    ['**/assets/*.css', '/pages/train/message-board/message'],
  ]) {
    await page.route(files, () => undefined)
    await go(page, [['navTo', route]])
    await expect(top(page)).toContainText('页面没有加载成功')
    await page.unroute(files)
    await top(page).getByRole('button', { name: '重新加载' }).click()
    await expect(top(page).locator('.page__scroll > :not(.page__wait, .page__note)').first()).toBeVisible()
  }
})

test('a version installed during use is told of, and a tap starts it', async ({ house, page }) => {
  await house.login(page, '100001')
  await page.route(house.url + '/', async route => {
    const reply = await route.fetch()
    await route.fulfill({ response: reply, body: (await reply.text()).replaceAll('/assets/index-', '/assets/newer-') })
  })
  await page.route('**/assets/**', route => route.fulfill({ status: 404 }))
  await go(page, [['navTo', '/pages/mine/contact']])
  const news = page.getByRole('dialog').filter({ hasText: '应用已更新' })
  await news.getByRole('button', { name: '稍后' }).click()
  await expect(top(page)).toContainText('应用已更新，请重新启动')
  await top(page).getByRole('button', { name: '重新加载' }).click()
  const restart = news.getByRole('button', { name: '重新启动' })
  await restart.waitFor()
  await page.unrouteAll()
  await restart.click()
  await expect(house.tab(page, '首页')).toHaveAttribute('aria-current', 'page')
  await expect(top(page)).toHaveAttribute('data-route', 'pages/index/index')
})

test('a first script that does not arrive can be asked for again', async ({ house, page }) => {
  await page.route('**/assets/*.js', route => route.abort())
  await page.goto(house.url)
  const again = page.getByRole('link', { name: '重新加载' })
  await expect(again).toBeVisible({ timeout: 20_000 })
  await page.unrouteAll()
  await again.click()
  await expect(page.getByRole('button', { name: '登 录' })).toBeVisible()
})

test('a message about a page that was left names it', async ({ house, page }) => {
  await house.login(page, '100001')
  await go(page, [['navTo', '/pages/user/newsSubscribe']])
  house.fault('insertAppHomeColumn', { refuse: '请稍后再试', delay: 2500 })
  await top(page).getByRole('button', { name: '保　存' }).click()
  await leaveAnyway(page)
  await expect(said(page)).toHaveText('首页订阅：请求失败')
  await expect(top(page)).toHaveAttribute('data-route', 'pages/index/index')
})

test('a message repeated gets its full time', async ({ house, page }) => {
  await house.login(page, '100001')
  await page.clock.install()
  const wait = (ms: number) => page.clock.runFor(ms)
  await go(page, [['$msg', '请选择']])
  await wait(1500)
  await go(page, [['$msg', '请选择']])
  await wait(1500)
  await expect(said(page)).toHaveText('请选择')
  await wait(600)
  await expect(said(page)).toHaveCount(0)
})
