import type { Page } from '@playwright/test'
import { openEntry } from '../crm/open'
import { choose } from '../fields'
import { expect, findLine, type House, said, test, top, wake } from '../house'
import { openButton } from '../steps'

// The same record is open on two phones. The first one decides; the second one is refused, sees what became of the record, and
// is offered only what can still be done.

const press = (page: Page, name: string | RegExp) =>
  top(page)
    .getByRole('button', { name, exact: typeof name === 'string' })
    .first()
    .click()
const tab = (page: Page, name: string | RegExp) => top(page).getByRole('tab', { name }).click()
const write = (page: Page, hint: string, text = '已处理') => top(page).getByPlaceholder(hint).first().fill(text)
const confirm = (page: Page) => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
const inCrm = (entry: string) => async (house: House, page: Page) => {
  await house.enterCrm(page)
  await openEntry(page, entry)
}
const asManager = (entry: string) => async (house: House, page: Page) => {
  await house.enterCrm(page)
  await top(page).getByRole('navigation').getByRole('button', { name: '业务' }).click()
  await openEntry(page, entry)
}
const afterSales = (entry: string) => (house: House, page: Page) => openButton(house, page, '售后服务', entry)

interface Case {
  who: string
  company?: '液压电控' | '供销公司'
  /** Goes to the list. */
  list: (house: House, page: Page) => Promise<unknown>
  /** What its card holds; the first one when absent. */
  item?: string
  /** Of the card, where the card itself opens nothing. */
  button?: string
  /** The tab of the record where it is decided. */
  part?: string
  first: (page: Page) => Promise<unknown>
  second: (page: Page) => Promise<unknown>
  refused: string | RegExp
  /** What can't be done any more. */
  gone: RegExp
  /** What is shown of the decision. */
  shows?: string | RegExp
}

const verdict = (name: string) => (page: Page) => press(page, name)

async function refute(page: Page) {
  await write(page, '请输入驳回原因!')
  await press(page, '驳回')
}

const cases: Record<string, Case> = {
  'a hidden danger': {
    who: '100101',
    list: async (house, page) => {
      await openButton(house, page, '隐患与违章', '我负责的隐患')
      await tab(page, /^待确认/)
    },
    button: '确认',
    first: refute,
    second: refute,
    refused: '该记录的状态已改变，请刷新后再处理',
    gone: /^(确认隐患|驳回)$/,
    shows: '被驳回',
  },
  'an after-sales review': {
    who: '100143',
    list: afterSales('报修审核'),
    first: async page => {
      await write(page, '请输入审核意见')
      await press(page, '拒绝')
    },
    second: async page => {
      await write(page, '请输入审核意见')
      await press(page, '拒绝')
    },
    refused: /./,
    gone: /^(拒绝|通过|传递)$/,
    shows: '已拒绝',
  },
  'a binding of a customer': {
    who: '100143',
    list: afterSales('绑定审核'),
    first: verdict('通过'),
    second: verdict('拒绝'),
    refused: '该申请已审核',
    gone: /^(拒绝|通过)$/,
    shows: '已通过',
  },
  'a quality feedback': {
    who: '100144',
    list: afterSales('异常反馈审核（经理）'),
    first: async page => {
      await press(page, '通过')
      await confirm(page)
    },
    second: verdict('拒绝'),
    refused: /./,
    gone: /^(拒绝|通过)$/,
  },
  'a permit': {
    who: '100102',
    list: (house, page) => openButton(house, page, '高危作业', '许可证审批'),
    button: '审批',
    first: async page => {
      await confirm(page)
      await press(page, '同意')
    },
    second: async page => {
      await confirm(page)
      await press(page, '同意')
    },
    refused: '网络连接失败，请重新尝试一下',
    gone: /^(同意|退回)$/,
  },
  'a mine’s request': {
    who: '100143',
    list: inCrm('报修审核'),
    first: async page => {
      await top(page).getByRole('radio', { name: '无效' }).check()
      await choose(page, '响应部门', '售后二部')
      await top(page).getByLabel('审批意见').fill('重复')
      await press(page, '确定')
    },
    second: async page => {
      await top(page).getByRole('radio', { name: '无效' }).check()
      await choose(page, '响应部门', '售后二部')
      await top(page).getByLabel('审批意见').fill('不在服务范围内')
      await press(page, '确定')
    },
    refused: '该报修单已审核',
    gone: /^确定$/,
    shows: '该记录已不在列表中',
  },
  'a shipping plan': {
    who: '125108',
    company: '供销公司',
    list: asManager('产品发运计划审批'),
    first: verdict('审批通过'),
    second: verdict('审批不通过'),
    refused: '审批失败：该计划已审批',
    gone: /^审批(不)?通过$/,
    shows: '该记录已不在列表中',
  },
  'a supplement to a product plan': {
    who: '125108',
    company: '供销公司',
    list: asManager('产品计划补充(含变更)审批'),
    first: verdict('审批不通过'),
    second: verdict('审批通过'),
    refused: '审批失败：该任务已审批',
    gone: /^审批(不)?通过$/,
    shows: '该记录已不在列表中',
  },
  'a plan of spare parts': {
    who: '125108',
    company: '供销公司',
    list: asManager('随机备件计划下发审批'),
    first: verdict('审批通过'),
    second: verdict('审批不通过'),
    refused: '审批失败：该任务已审批',
    gone: /^审批(不)?通过$/,
    shows: '该记录已不在列表中',
  },
  'an application for parts': {
    who: '125108',
    company: '供销公司',
    list: asManager('补制件申请单审批'),
    first: verdict('审批通过'),
    second: verdict('审批不通过'),
    refused: '审批失败：该任务已审批',
    gone: /^审批(不)?通过$/,
    shows: '该记录已不在列表中',
  },
}

/** Opens the record on both phones, and decides on the first one. Gives the second one, with its cards and what its card held. */
async function decided(house: House, phoneOf: (who: string, company?: Case['company']) => Promise<Page>, one: Case) {
  const { who, company, list, item = '', button, part, first, gone } = one
  const [quick, slow] = await Promise.all([phoneOf(who, company), phoneOf(who, company)])
  const cards = (page: Page) => top(page).getByRole('article').filter({ hasText: item })
  for (const page of [quick, slow]) {
    await list(house, page)
    await expect(cards(page).first()).toBeVisible()
  }
  const card = await cards(slow).first().innerText()
  for (const page of [quick, slow]) {
    const from = await top(page).getAttribute('data-route')
    await (
      button ? cards(page).first().getByRole('button', { name: button, exact: true }) : cards(page).first()
    ).click()
    await expect(top(page)).not.toHaveAttribute('data-route', from!)
    if (part) await tab(page, part)
  }
  await expect(top(slow).getByRole('button', { name: gone }).first()).toBeVisible()
  await first(quick)
  await expect(top(quick).getByRole('button', { name: gone })).toHaveCount(0)
  return { slow, card, cards: cards(slow) }
}

for (const [name, one] of Object.entries(cases)) {
  const { second, refused, gone, shows } = one
  test(`${name} that was decided on another phone`, async ({ house, phoneOf }) => {
    const { slow, card, cards } = await decided(house, phoneOf, one)
    await second(slow)
    await expect(said(slow).or(slow.getByRole('alertdialog'))).toContainText(refused)
    await expect(top(slow).getByRole('button', { name: gone })).toHaveCount(0)
    if (shows) await expect(top(slow)).toContainText(shows)
    await slow.goBack()
    await expect.poll(() => cards.allInnerTexts()).not.toContain(card)
  })

  test(`${name} that was decided while this phone was away, and wakes up without a line`, async ({
    house,
    phoneOf,
  }) => {
    const { slow } = await decided(house, phoneOf, one)
    const decisions = top(slow).getByRole('button', { name: gone })
    const old = top(slow).getByText('内容可能不是最新的')
    await slow.clock.setFixedTime(Date.now() + 120_000)
    await slow.route(/./, route => route.abort())
    await wake(slow)
    await expect(old).toBeVisible()
    await expect(decisions.first()).toBeVisible()
    await expect(decisions.and(slow.locator(':enabled'))).toHaveCount(0)
    await slow.unroute(/./)
    await findLine(slow)
    await expect(decisions).toHaveCount(0)
    await expect(old).toBeHidden()
  })
}
