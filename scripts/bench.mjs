// `npm run bench`: what the first screen costs and when it can be read, how fast a tap opens a screen, whether memory stays
// where it was.
import { findChromium } from './chromium.mjs'
import { install, installChromium, startApp } from './setup.mjs'

await install()
installChromium()
const { chromium, devices } = await import('@playwright/test')

const app = await startApp()
const browser = await chromium.launch({ executablePath: findChromium({ camera: true }) })

const newPage = async () => {
  const { viewport, userAgent } = devices['Pixel 5']
  const context = await browser.newContext({ viewport, userAgent, hasTouch: true, isMobile: true, locale: 'zh-CN' })
  const page = await context.newPage()
  return { page, cdp: await context.newCDPSession(page) }
}

/** The drawn login page of index.html is locked: it can be read, not used. */
const loginButton = page => page.locator('.page:not([inert])').getByRole('button', { name: '登 录' })

function report(name, value, unit, limit) {
  const verdict = value <= limit ? 'ok' : 'OVER THE LIMIT'
  console.log(`${name.padEnd(58)} ${value.toFixed(1).padStart(8)} ${unit}   at most ${limit}   ${verdict}`)
}

/** Script, style and page that arrive until the login can be used; what loads later is not the first screen's. */
async function firstScreen() {
  const { page, cdp } = await newPage()
  const needed = new Set()
  let bytes = 0
  let shown = false
  await cdp.send('Network.enable')
  cdp.on('Network.requestWillBeSent', ({ requestId, type }) => {
    if (!shown && ['Document', 'Script', 'Stylesheet', 'Font', 'Other'].includes(type)) needed.add(requestId)
  })
  cdp.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (needed.has(requestId)) bytes += encodedDataLength
  })
  await page.goto(app.url, { waitUntil: 'commit' })
  await loginButton(page).waitFor()
  shown = true
  await page.waitForLoadState('networkidle')
  await page.context().close()
  return bytes / 1024
}

/** From the address to the painted form, in several fresh starts. */
async function loginForm() {
  const times = []
  for (let start = 0; start < 9; start++) {
    const { page, cdp } = await newPage()
    await page.addInitScript(() => {
      // A browser that is watched reads the whole script again when something is refused while it starts.
      globalThis.qozPhone = { oneKeyLogin: { preLogin: async () => {} } }
    })
    await cdp.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    // The browser is still busy with closing the start before and with opening an empty page.
    await page.waitForTimeout(1500)
    await page.goto(app.url)
    await page.waitForTimeout(500)
    // The form is the first content of all.
    times.push(await page.evaluate(() => performance.getEntriesByName('first-contentful-paint')[0].startTime))
    await page.context().close()
  }
  return median(times)
}

/** Runs in the page: taps and waits until the heading of the opened screen has been painted. */
const tap = ({ link, title }) =>
  new Promise(done => {
    const find = (selector, text) =>
      [...document.querySelectorAll(selector)].find(one => one.textContent.trim() === text && one.checkVisibility())
    const started = performance.now()
    find('a, button, [role=button], [role=link]', link).click()
    const look = () => {
      if (find('h1', title)) setTimeout(() => done(performance.now() - started))
      else requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
  })

const way = { link: '忘记密码', title: '手机号验证' }

async function back(page) {
  await page.goBack()
  await page.waitForFunction(
    title => ![...document.querySelectorAll('h1')].some(one => one.textContent.trim() === title),
    way.title,
  )
}

const median = numbers => numbers.sort((a, b) => a - b)[numbers.length >> 1]

/** The first opening also fetches the screen's code, so it is measured in several fresh starts. */
async function openings() {
  const firstTimes = []
  const laterTimes = []
  for (let start = 0; start < 5; start++) {
    const { page, cdp } = await newPage()
    await page.goto(app.url)
    await loginButton(page).waitFor()
    await page.waitForLoadState('networkidle')
    await cdp.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    firstTimes.push(await page.evaluate(tap, way))
    for (let round = 0; round < 3; round++) {
      await back(page)
      laterTimes.push(await page.evaluate(tap, way))
    }
    await page.context().close()
  }
  return { first: median(firstTimes), later: median(laterTimes) }
}

/** Runs in the page: opens the tab of a menu and waits until its first buttons have been painted. */
const openMenu = () =>
  new Promise(done => {
    const started = performance.now()
    const tabs = [...document.querySelectorAll('.tab-bar button')]
    tabs.find(tab => tab.textContent.trim() === '业务').click()
    const look = () => {
      if (document.querySelector('.page--top .buttons button')) setTimeout(() => done(performance.now() - started))
      else requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
  })

/** The longest menu, at the first opening of its tab after a login; its code is there from the login before. */
async function menu() {
  const { page, cdp } = await newPage()
  const times = []
  await page.goto(app.url)
  for (let round = 0; round < 6; round++) {
    await logIn(page)
    await cdp.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    times.push(await page.evaluate(openMenu))
    await cdp.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    await page.getByRole('navigation').getByRole('button', { name: '我的' }).click()
    await page.getByRole('button', { name: '退出登录' }).click()
    await page.getByRole('button', { name: '确定' }).click()
  }
  await page.context().close()
  return median(times.slice(1))
}

async function memory() {
  const { page, cdp } = await newPage()
  await page.goto(app.url)
  await loginButton(page).waitFor()
  await cdp.send('Performance.enable')
  const openAndClose = async times => {
    for (let round = 0; round < times; round++) {
      await page.evaluate(tap, way)
      await back(page)
    }
    await page.waitForTimeout(1000)
    await cdp.send('HeapProfiler.collectGarbage')
    const { metrics } = await cdp.send('Performance.getMetrics')
    const value = name => metrics.find(metric => metric.name === name).value
    return { heap: value('JSHeapUsedSize') / 1024, nodes: value('Nodes') }
  }
  const before = await openAndClose(20)
  const after = await openAndClose(200)
  await page.context().close()
  return { heap: after.heap - before.heap, nodes: after.nodes - before.nodes }
}

/** Runs in the page: opens a report and waits until its loading layer has gone and its rows have been painted. */
const openReport = title =>
  new Promise(done => {
    const started = performance.now()
    const buttons = [...document.querySelectorAll('.page--top button')]
    buttons.find(button => button.textContent.trim() === title).click()
    const look = () => {
      const page = document.querySelector('.page--top[data-route$="query/report"]')
      if (page?.querySelector('td[data-row]') && !page.querySelector('.loading'))
        setTimeout(() => done(performance.now() - started))
      else requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
  })

/**
 * Runs in the page, until told to stop: how much of the table's view lacks rows. The finger moves what the frame before
 * had drawn, so that is what one sees until the next frame.
 */
function watchRows() {
  const box = document.querySelector('.page--top .cellTable .scroll')
  let last = performance.now()
  let before
  let time = 0
  let missing = 0
  let going = true
  const next = now => {
    const from = box.scrollTop
    const to = from + box.clientHeight
    if (before) {
      const seen = Math.max(0, Math.min(to, before.to) - Math.max(from, before.from))
      missing += (1 - seen / box.clientHeight) * (now - last)
      time += now - last
    }
    const places = [...box.querySelectorAll('td[data-row]')].map(cell => cell.parentElement.getBoundingClientRect())
    const above = box.getBoundingClientRect().top - from
    const head = box.querySelector('thead').offsetHeight
    before = { from: places[0].top - above - head, to: places.at(-1).bottom - above }
    last = now
    if (going) requestAnimationFrame(next)
  }
  requestAnimationFrame(next)
  window.missingRows = () => {
    going = false
    return (100 * missing) / time
  }
}

async function logIn(page) {
  await page.getByPlaceholder('请输入您的员工号').fill('100001')
  await page.getByPlaceholder('请输入您的密码').fill('demo1234')
  await page.getByRole('checkbox').check()
  await loginButton(page).click()
  await page.getByRole('navigation').waitFor()
  await page.waitForLoadState('networkidle')
}

/** The sales ledger of the demo has 2,000 rows of 12 columns. */
async function longTable() {
  const { page, cdp } = await newPage()
  await page.goto(app.url)
  await logIn(page)
  await page.getByRole('navigation').getByRole('button', { name: '查询' }).click()
  await page.getByRole('button', { name: '销售明细帐查询' }).waitFor()
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const times = []
  for (let round = 0; round < 5; round++) {
    times.push(await page.evaluate(openReport, '销售明细帐查询'))
    if (round < 4) await page.goBack()
    await page.waitForTimeout(500)
  }
  await page.evaluate(watchRows)
  for (const [xDistance, yDistance] of [
    [0, -12_000],
    [-800, 0],
    [0, 12_000],
  ])
    await cdp.send('Input.synthesizeScrollGesture', { x: 200, y: 500, xDistance, yDistance, speed: 3000 })
  const missing = await page.evaluate(() => window.missingRows())
  await page.context().close()
  return { first: times[0], later: median(times.slice(1)), missing }
}

try {
  report('First screen over the wire', await firstScreen(), 'KB', 100)
  report('Login form can be read, processor slowed 4 times', await loginForm(), 'ms', 300)
  const { first, later } = await openings()
  report('Tap to open a screen, processor slowed 4 times: first', first, 'ms', 150)
  report('                                       later', later, 'ms', 150)
  report('First buttons of the longest menu, slowed 4 times', await menu(), 'ms', 150)
  const table = await longTable()
  report('Table of 2,000 rows by 12 columns, slowed 4 times: first', table.first, 'ms', 1000)
  report('                                       later', table.later, 'ms', 1000)
  report('Scrolling through it at 3,000 pixels a second, rows missing', table.missing, '% ', 5)
  const growth = await memory()
  report('Heap growth over 200 opened and closed screens', growth.heap, 'KB', 500)
  report('Nodes left by them', growth.nodes, '  ', 50)
} finally {
  await browser.close()
  app.stop()
}
