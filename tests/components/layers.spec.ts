import { FIRST } from '../ehs/forms'
import { choose } from '../fields'
import { expect, said, test, top } from '../house'
import { openButton } from '../steps'

test('a step back answers a dialog with no, and closes a list of choices without leaving the form', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await house.tab(page, '我的').click()
  await page.getByText('退出登录').click()
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toContainText('确认退出登录吗?')
  await page.goBack()
  await expect(dialog).toBeHidden()
  await expect(house.tab(page, '我的')).toHaveAttribute('aria-current', 'page')

  await house.tab(page, '业务').click()
  await page.getByText('隐患录入', { exact: true }).first().click()
  const form = page.locator('.page--top')
  await form.getByPlaceholder('请填写隐患描述').fill('油管漏油')
  await form.getByRole('button', { name: '整改天数：' }).click()
  await expect(form.getByRole('listbox')).toBeVisible()
  await page.goBack()
  await expect(form.getByRole('listbox')).toBeHidden()
  await choose(page, '整改天数', '3')
  await expect(form.getByPlaceholder('请填写隐患描述')).toHaveValue('油管漏油')

  const field = form.getByRole('button', { name: '整改天数：' })
  await field.press('Enter')
  await expect(form.getByRole('listbox')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(form.getByRole('listbox')).toBeHidden()
  await expect(field).toBeFocused()
})

test('on a phone turned sideways the scanner’s words stand above its buttons', async ({ house, page }) => {
  await page.setViewportSize({ width: 844, height: 390 })
  await house.login(page)
  await house.tab(page, '我的').click()
  await page.getByRole('button', { name: '扫码登录' }).click()
  const scanner = page.getByRole('dialog', { name: '扫码' })
  const words = (await scanner.getByRole('status').boundingBox())!
  const button = (await scanner.getByRole('button', { name: '取消' }).boundingBox())!
  expect(words.y + words.height).toBeLessThanOrEqual(button.y)
})

test('a double tap on a record opens it and decides nothing there', async ({ house, page, phone }) => {
  await page.setViewportSize({ width: 390, height: 640 })
  // So long that even a busy machine is fast enough.
  await phone(() => ({ taps: { together: 60_000 } }))
  await house.login(page, '100001')
  await house.open(page, '/pages/business/approve/approve-list', { title: '借款', serviceId: 'JK' })
  const last = (await top(page).getByRole('article').last().boundingBox())!
  const at = [300, last.y + last.height - 15] as const
  await page.mouse.click(...at)
  const agree = top(page).getByRole('button', { name: '同意', exact: true })
  const button = (await agree.boundingBox())!
  expect(button.y).toBeLessThan(at[1])
  await page.mouse.click(...at)
  await agree.click({ position: { x: 10, y: 10 } })
  await expect(said(page)).toHaveText('审批成功')
  expect(house.calls('updateAuditType')).toHaveLength(1)
})

test('a double tap on the last choice chooses it and nothing else', async ({ house, page, phone }) => {
  await phone(() => ({ taps: { together: 60_000 } }))
  await house.login(page, '100001')
  await openButton(house, page, FIRST, '隐患录入')
  const field = top(page).getByRole('button', { name: /^整改天数：/ })
  const twice = async (x: number, y: number) => {
    await page.touchscreen.tap(x, y)
    await page.touchscreen.tap(x, y)
  }
  const middle = async (of: typeof field) => {
    const box = (await of.boundingBox())!
    return [box.x + box.width / 2, box.y + box.height / 2] as const
  }
  await field.evaluate(button => button.scrollIntoView({ block: 'center' }))
  await twice(...(await middle(field)))
  const last = top(page).getByRole('option').last()
  await last.hover()
  const place = await middle(last)
  const send = await middle(top(page).getByRole('button', { name: '提交' }))
  expect(Math.abs(place[1] - send[1])).toBeLessThan(24)
  await twice(...place)
  await expect(top(page).getByRole('listbox')).toBeHidden()
  await expect(field).not.toHaveText('请选择')
  expect(await said(page).count()).toBe(0)
})

test('a list of choices opens where the present one stands', async ({ house, page }) => {
  await house.login(page, '100001')
  await openButton(house, page, FIRST, '隐患录入')
  await choose(page, '整改天数', '14')
  await top(page)
    .getByRole('button', { name: /^整改天数：/ })
    .click()
  await expect(top(page).getByRole('option', { selected: true })).toBeInViewport()
})

test('of thousands of choices only those near the view are drawn, and each can be reached', async ({ house, page }) => {
  await house.login(page, '100001')
  const officers = Array.from({ length: 3000 }, (_, at) => ({
    deptName: '车间',
    acceptorName: `${at}号`,
    acceptorId: at,
  }))
  house.fault('selectAcceptorName', { reply: officers })
  await openButton(house, page, FIRST, '隐患录入')
  const field = top(page).getByRole('button', { name: /^安全员：/ })
  const options = top(page).getByRole('option')
  await field.click()
  await expect(options.first()).toHaveText('(车间)0号')
  expect(await options.count()).toBeLessThan(100)
  const list = top(page).getByRole('dialog').locator('.scroll')
  await list.evaluate(box => box.scrollTo(0, box.scrollHeight))
  await options.filter({ hasText: '2999号' }).click()
  await expect(field).toHaveText('(车间)2999号')
  // It opens where the present choice stands.
  await field.click()
  await expect(top(page).getByRole('option', { selected: true })).toBeInViewport()
  await list.evaluate(box => box.scrollBy(0, -1200))
  await expect(options.filter({ hasText: '2975号' })).toBeInViewport()
  expect(await options.count()).toBeLessThan(100)
})
