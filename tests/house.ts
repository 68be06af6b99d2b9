import { fileURLToPath } from 'node:url'
import { test as base, expect, type BrowserContext, type Page } from '@playwright/test'
import type { Rollup } from 'vite'
import { makeDemo } from '../demo/index'
import type { Demo, Fault } from '../demo/kit'
import type { EndpointName } from '../demo/endpoints'
import { startServer, type RunningServer } from '../server/app'
import { route } from '../src/platform/pages/address'

export { expect }

/** The page in view. */
export const top = (page: Page) => page.locator('.page--top')
/** The message in view. */
export const said = (page: Page) => page.locator('.message')
/** The next message, whatever is still in view. */
export async function saidNext(page: Page) {
  const message = page.locator('.message:not([data-old])')
  await message.evaluateAll(all => all.forEach(old => (old.dataset.old = '')))
  return message.first()
}
/** The platform's own dialog; those of the house stand in their page. */
export const asked = (page: Page) => page.locator('.question')

/** Leaves a page that is sending something: the first step back only says so. */
export async function leaveAnyway(page: Page) {
  await page.goBack()
  await expect(said(page)).toHaveText('正在提交，请稍候')
  await page.goBack()
}

/** To the phone's clock. */
export const passTwoMinutes = (page: Page) =>
  page.evaluate(() => {
    const { now } = Date
    Date.now = () => now() + 120_000
  })

/** The phone was put aside, and is looked at again. */
export const wake = (page: Page) => page.evaluate(() => void document.dispatchEvent(new Event('visibilitychange')))
/** The phone learns that it has a line again. */
export const findLine = (page: Page) => page.evaluate(() => void dispatchEvent(new Event('online')))

type CompanyName = '集团公司' | '液压电控' | '供销公司'

/** A fresh server with the demo companies, one per journey. */
export class House {
  /** Everything that the app wrote to the console. */
  readonly console: string[] = []
  /** Errors that nobody caught; a journey that expects one empties this before it ends. */
  readonly errors: string[] = []

  constructor(
    readonly demo: Demo,
    private server: RunningServer,
  ) {}

  get url() {
    return this.server.url
  }
  /** Where the pages of outside systems stand. */
  get outside() {
    return this.server.outside
  }
  get sms() {
    return this.demo.sms
  }

  /** The received calls of an endpoint, oldest first; a path ("/crm/...") finds calls outside the endpoint table. */
  calls = (name: EndpointName | `/${string}`) => this.demo.calls(name)

  /** Makes calls fail or answer late; `{}` heals them. */
  fault = (name: EndpointName | `/${string}`, fault: Fault) => this.demo.fault(name, fault)

  /** Cuts the phone off, and brings the same server back with its data. */
  async stop() {
    await this.server.close()
  }
  async restart() {
    this.server = await startServer({ ...options, port: Number(new URL(this.url).port), demo: this.demo })
  }

  /** Starts the app on the phone of somebody who has logged in before: it goes to the home tab by itself. */
  async login(page: Page, employeeNo = '100002', { company = '集团公司' as CompanyName } = {}) {
    const blank = `${this.url}/blank`
    await page.route(blank, route => route.fulfill({ contentType: 'text/html', body: '' }))
    await page.goto(blank)
    await page.unroute(blank)
    // By itself the app logs in to the first company. For another one it waits for the person's own tap.
    const byItself = company === '集团公司'
    await page.evaluate(`${await phoneScript()}; phone.rememberPerson('${employeeNo}', ${byItself})`)
    await page.goto(this.url, { waitUntil: 'commit' })
    if (!byItself) {
      await expect(said(page)).toContainText('请阅读并勾选')
      await page.getByRole('combobox').selectOption(company)
      await page.getByRole('checkbox').check()
      await page.getByRole('button', { name: '登 录' }).click()
    }
    await expect(this.tab(page, '首页')).toHaveAttribute('aria-current', 'page')
  }

  /** Enters the CRM as the person who is logged in, and ends on the first page that it grants them. */
  async enterCrm(page: Page) {
    await this.tab(page, '审批').click()
    await top(page).getByRole('button', { name: 'CRM', exact: true }).click()
    await expect(top(page)).toHaveAttribute('data-route', /^pages\/crm\//)
  }

  /** A button of the tab bar. */
  tab = (page: Page, text: string) => page.getByRole('navigation').getByRole('button', { name: text })

  /** Opens a page to which no tap leads yet. */
  async open(page: Page, path: string, query: Record<string, unknown> = {}) {
    const app = await page.waitForFunction(() => (document.querySelector('#app') as any)?.__vue_app__)
    await app.evaluate((app, url) => app.config.globalProperties.navTo(url), route(path, query))
  }
}

let script: Promise<string> | undefined
const phoneScript = () => (script ??= bundle('phone'))

/** A module of this folder as a script that a page can run; what it exports lies under its name. */
async function bundle(name: string) {
  const { build } = await import('vite')
  const [{ output }] = (await build({
    configFile: false,
    logLevel: 'error',
    publicDir: false,
    define: { 'process.env.NODE_ENV': '"production"' },
    resolve: { alias: { '@': fileURLToPath(new URL('../src', import.meta.url)) } },
    build: {
      write: false,
      lib: { entry: fileURLToPath(new URL(`${name}.ts`, import.meta.url)), formats: ['iife'], name },
    },
  })) as Rollup.RollupOutput[]
  return output[0].code
}

const options = { port: 0, dist: process.env.DIST_DIR }

/**
 * A journey taps faster than people do, and has no patience with a broken line. Its browser knows no more than the oldest that
 * the build serves, Chrome 111 and Safari 16.4.
 */
function prepare() {
  globalThis.qozPhone = { taps: { together: 0 }, line: { patience: 0 } }
  const known: [object, string][] = [
    [URL, 'canParse parse'],
    [Promise, 'withResolvers try'],
    [Object, 'groupBy'],
    [Map, 'groupBy'],
    [Array, 'fromAsync'],
    [AbortSignal, 'any'],
    [Set.prototype, 'union intersection difference symmetricDifference isSubsetOf isSupersetOf isDisjointFrom'],
    [
      Object.getPrototypeOf(Object.getPrototypeOf([].values())),
      'map filter take drop flatMap reduce toArray forEach some every find',
    ],
  ]
  // Wheels that turn have the browser draw without end: a tenth of all its work.
  const still = new CSSStyleSheet()
  still.replaceSync(`.spin, .page__wait, .waiting b, .opening { animation-play-state: paused !important }
    .page__wait { opacity: 1 !important }`)
  document.adoptedStyleSheets = [still]
  for (const [owner, names] of known) for (const name of names.split(' ')) delete (owner as any)[name]
}

interface Fixtures {
  house: House
  /**
   * Plays a phone: what the function returns replaces single abilities before start-up, as a native shell does. It runs
   * in the page, so all it needs comes as its argument: `await phone(() => ({ runtime: { platform: 'android' } }))`.
   */
  phone: <Given>(abilities: (given: Given) => Record<string, object>, given?: Given) => Promise<void>
  /** Logs somebody else in, on a phone of their own, so that several are at work at once. */
  phoneOf: (employeeNo: string, company?: CompanyName) => Promise<Page>
}

export const test = base.extend<Fixtures>({
  house: async ({ page }, use) => {
    const demo = makeDemo()
    const server = await startServer({ ...options, demo })
    const house = new House(demo, server)
    await page.context().addInitScript(prepare)
    page.on('console', message => {
      house.console.push(message.text())
      if (message.text().includes('Content Security Policy')) house.errors.push(message.text())
    })
    page.on('pageerror', error => house.errors.push(error.stack || `${error.name}: ${error.message}`))
    await use(house)
    await page.close()
    await house.stop()
    expect(house.errors, 'errors that the app left uncaught').toEqual([])
  },
  phone: async ({ page }, use) => {
    await use(async (abilities, given) => {
      const text = `(${abilities})(${JSON.stringify(given)})`
      await page.addInitScript(`globalThis.qozPhone = { ...globalThis.qozPhone, ...${text} }`)
    })
  },
  phoneOf: async ({ house, browser }, use) => {
    const contexts: BrowserContext[] = []
    await use(async (employeeNo, company = '集团公司') => {
      const context = await browser.newContext()
      contexts.push(context)
      await context.addInitScript(prepare)
      const page = await context.newPage()
      page.on('pageerror', error => house.errors.push(error.stack ?? String(error)))
      await house.login(page, employeeNo, { company })
      return page
    })
    await Promise.all(contexts.map(context => context.close()))
  },
})
