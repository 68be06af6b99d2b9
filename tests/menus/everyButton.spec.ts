import { approve } from '../../src/common/btnConfig/approve'
import { query } from '../../src/common/btnConfig/query'
import { reports } from '../../src/common/btnConfig/reports'
import { safety } from '../../src/common/btnConfig/safety'
import { service } from '../../src/common/btnConfig/service'
import type { ButtonRow } from '../../src/common/btnConfig/types'
import { expect, test, type House } from '../house'

const scanned = 'A&B=1%#+矿'

/** Where a tap leads: a route, the start of an outside address, or a message. */
function goal(row: ButtonRow, code: string, house: House, usual: string): string {
  if (code === 'crm') return 'pages/crm/controlCabin/controlCabin'
  if (code === 'HRSPLB') return `${house.outside}/mbos/page/loadPage?`
  if (row.outside)
    return reports[code] ? `${house.outside}/webroot/decision/view/${reports[code].kind}?` : `${house.outside}/system/`
  if (row.run === 'toBidManage') return 'pages/business/approve/custom/BidManage-list'
  if (row.run === 'toApproveListIntegration') return 'pages/business/approve/approve-list-integration'
  if (row.run === 'toPayslip') return 'pages/business/query/custom/paybillbefore'
  if (row.run === 'scanInspectionClick') return 'pages/business/service/smxj/xjym'
  return row.to?.slice(1) ?? usual
}

const goals = {
  审批: (house: House) =>
    Object.entries(approve).map(([code, row]) => [code, goal(row, code, house, 'pages/business/approve/approve-list')]),
  查询: (house: House) =>
    Object.entries(query).map(([code, row]) => [
      code,
      code === 'BMPM' ? 'pages/business/query/rank' : goal(row, code, house, 'pages/business/query/report'),
    ]),
  业务: (house: House) => {
    const noWay = '页面暂时无法跳转！'
    const to = (code: string, row: ButtonRow) => [code, goal(row, code, house, noWay)]
    return [
      ...Object.entries(service).map(([code, row]) => to(code, row)),
      ...Object.entries(safety).flatMap(([code, row]) => [
        to(code, row),
        to(code + 'UX', row.second ? { ...row, ...row.second } : row),
      ]),
    ]
  },
}

for (const [tab, goalsOf] of Object.entries(goals))
  test(`every button of the tab ${tab} leads where it should`, async ({ page, house, phone }) => {
    test.setTimeout(180_000)
    await phone(text => ({ scanner: { scanCode: async () => text } }), scanned)
    await page.clock.install()
    await house.login(page, '100001')
    const expected = goalsOf(house)
    const buttoninfo = expected.map(([butCode]) => ({ id: butCode, butCode, butName: butCode }))
    house.fault('queryMenusTree', {
      reply: { returnCode: '0', beans: [{ children: [{ menuName: '全部', buttoninfo }] }] },
    })
    await house.tab(page, tab).click()
    await expect(page.locator('.page--top .buttons button')).toHaveCount(expected.length)

    // Messages stay for a while; between two of them the clock is put on.
    await page.exposeFunction('later', () => page.clock.fastForward(10_000))
    const reached = await page.evaluate(async () => {
      const top = () => document.querySelector<HTMLElement>('.page--top')!
      const menu = top().dataset.route
      const message = () => {
        const toast = document.querySelector<HTMLElement>('.message')
        // One that begins with a name is about a page that was left.
        return toast?.checkVisibility() && !toast.innerText.includes('：') && toast.innerText
      }
      const until = async <Found>(look: () => Found, most = 1000) => {
        let found = look()
        for (let tries = 0; !found && tries < most; tries++) {
          await new Promise(done => setTimeout(done, 5))
          found = look()
        }
        return found
      }

      const found: unknown[] = []
      for (const button of top().querySelectorAll<HTMLElement>('.buttons button')) {
        button.click()
        const where = await until(() => {
          const { route } = top().dataset
          if (route === 'pages/webView/webView') return top().querySelector('iframe')?.src
          return route === menu ? message() : route
        })
        found.push(where)
        if (top().dataset.route !== menu) {
          // Where a page asks something at once, the first step back answers it.
          do history.back()
          while (!(await until(() => top().dataset.route === menu, 200)))
        }
        if (message()) {
          await (globalThis as any).later()
          await until(() => !message())
        }
      }
      return found
    })

    const ways = expected.map(([code, way], at) => [code, way, reached[at]])
    // Of an outside address only the start is known here.
    const fits = (way: string, where: string) =>
      where === way || (way.startsWith(house.outside) && where.startsWith(way))
    expect(ways.filter(([, way, where]) => !fits(way as string, String(where)))).toEqual([])
  })
