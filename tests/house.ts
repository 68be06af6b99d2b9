import { test as base, expect, type Page } from '@playwright/test'
import { makeDemo } from '../demo/index'
import type { Demo, Fault } from '../demo/kit'
import type { EndpointName } from '../demo/endpoints'
import { startServer, type RunningServer } from '../server/app'
import { route } from '../src/platform/pages/address'

export { expect }

/** The page in view. */
export const top = (page: Page) => page.locator('.page--top')
/** The message in view. */
export const said = (page: Page) => page.locator('.van-toast').filter({ visible: true })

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

  /** Logs in as a person does and ends on the home tab. */
  async login(page: Page, employeeNo = '100002', { company = '集团公司' as CompanyName, password = 'demo1234' } = {}) {
    await page.goto(this.url)
    await page.getByRole('combobox').selectOption(company)
    await page.getByPlaceholder('请输入您的员工号').fill(employeeNo)
    await page.getByPlaceholder('请输入您的密码').fill(password)
    await page.getByRole('checkbox').check()
    await page.getByRole('button', { name: '登 录' }).click()
    if (!this.demo.person(employeeNo)?.isAdmin) await this.confirmPhone(page)
    await expect(this.tab(page, '首页')).toHaveAttribute('aria-current', 'page')
  }

  /** A button of the tab bar. */
  tab = (page: Page, text: string) => page.getByRole('navigation').getByRole('button', { name: text })

  /** Opens a page to which no tap leads yet. */
  async open(page: Page, path: string, query: Record<string, unknown> = {}) {
    const app = await page.waitForFunction(() => (document.querySelector('#app') as any)?.__vue_app__)
    await app.evaluate((app, url) => app.config.globalProperties.navTo(url), route(path, query))
  }

  /** The SMS step: asks for the code, reads it where the demo keeps it, types it. */
  async confirmPhone(page: Page) {
    const before = this.sms.length
    await page.getByText('发送', { exact: true }).click()
    await expect.poll(() => this.sms.length).toBeGreaterThan(before)
    await page.getByPlaceholder('请输入验证码').fill(this.sms.at(-1)!.code)
    await page.getByText('提 交', { exact: true }).click()
  }
}

const options = { port: 0, dist: process.env.DIST_DIR }

interface Fixtures {
  house: House
  /**
   * Plays a phone: what the function returns replaces single abilities before start-up, as a native shell does. It runs
   * in the page, so all it needs comes as its argument: `await phone(() => ({ runtime: { platform: 'android' } }))`.
   */
  phone: <Given>(abilities: (given: Given) => Record<string, object>, given?: Given) => Promise<void>
}

export const test = base.extend<Fixtures>({
  house: async ({ page }, use) => {
    const demo = makeDemo()
    const server = await startServer({ ...options, demo })
    const house = new House(demo, server)
    page.on('console', message => house.console.push(message.text()))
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
})
