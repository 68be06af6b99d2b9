import { expect, findLine, said, test, top } from '../house'
import { back } from '../steps'
import { openButton } from './steps'

test('unread messages are counted, and read when they were opened', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, '我的消息')
  const checks = top(page).getByRole('button', { name: '点检信息' })
  await expect(checks).toHaveText(/\d/)
  const count = Number((await checks.innerText()).match(/\d+/)![0])
  await checks.click()
  const unread = top(page).getByText('未读')
  await expect(unread).toHaveCount(count)
  await top(page)
    .locator('article')
    .filter({ has: page.getByText('未读') })
    .first()
    .click()
  await expect(top(page).getByText('点检详情')).toBeVisible()
  await expect(top(page).getByText('未完成')).toBeVisible()
  await back(page)
  await expect(unread).toHaveCount(count - 1)
  expect(house.calls('WB_msg_updateMsg')).toHaveLength(1)
  await back(page)
  await expect(checks).toHaveText(count > 1 ? new RegExp(`^${count - 1}\\D`) : /^\D/)
})

test('the switch for push messages goes back when the server refuses', async ({ house, page }) => {
  await house.login(page)
  house.fault('WB_check_getEmployee', { status: 502, times: 1 })
  await openButton(house, page, '我的消息', '消息配置')
  const push = top(page).getByRole('switch')
  await expect(said(page)).toHaveText('请求失败')
  // As when the phone finds its line again.
  await findLine(page)
  await expect(push).toBeChecked()
  house.fault('WB_msg_config', { refuse: '服务器忙', times: 1 })
  await push.click()
  await expect(said(page)).toHaveText('服务器忙')
  await expect(push).toBeChecked()
  await push.click()
  await expect(said(page)).toHaveText('消息推送已关闭')
  await back(page)
  await top(page).getByText('消息配置').click()
  await expect(push).not.toBeChecked()
  expect(house.calls('WB_msg_config').at(-1)!.data).toEqual({ noPush: '1', employeeNo: '100002' })
  // Changed without an answer, it shows what the server holds.
  house.fault('WB_msg_config', { lose: true, times: 1 })
  await push.click()
  await expect(said(page)).toHaveText('网络连接失败')
  await expect(push).toBeChecked()
})

test('a notice is shown formatted, and nothing in it runs', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, '看板')
  const content =
    '<p>周六<b>停电</b></p><img src=x onerror="ran=1"><script>ran=1</script><a href="javascript:ran=1">查看</a>'
  const bean = { title: '停电检修通知', createTime: '2027-01-01 10:00:00', content }
  house.fault('WB_notice_detail', { reply: { returnCode: 0, bean } })
  await top(page).getByText('停电检修通知').first().click()
  await expect(top(page).locator('b')).toHaveText('停电')
  await top(page).getByText('查看').click()
  expect(await page.evaluate(() => 'ran' in globalThis)).toBe(false)
  expect(house.calls('WB_notice_detail')[0].query.id).toMatch(/^\d+$/)
})
