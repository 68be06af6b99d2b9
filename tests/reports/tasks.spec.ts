import { formatDate } from '../../src/common/date'
import { setDay } from '../fields'
import { expect, test, top } from '../house'
import { back, lines, sent, tapMenu, tapRow } from '../steps'

test('task statistics lead down to a department and back, on the server of their button', async ({ house, page }) => {
  await house.login(page, '100001')
  await tapMenu(house, page, '业务', '任务统计')
  const total = '合计 | 80 | 9 | 88.75%'
  await expect.poll(() => lines(page)).toContain(total)
  const table = await lines(page)
  expect(table.slice(0, 2)).toEqual(['部门 | 任务总数 | 逾期数量 | 完成率', '机加工厂 | 48 | 6 | 87.50%'])

  await tapRow(page, '合计')
  await expect(top(page)).toHaveAttribute('data-route', 'pages/business/query/rw_report')
  const first = sent(house, 'ehsInspectionLogTaskTable')!
  await tapRow(page, '机加工厂')
  await expect.poll(async () => (await lines(page)).at(-1)).toBe('合计 | 48 | 6 | 87.50%')
  const down = house.calls('ehsInspectionLogTaskDownTable').at(-1)!
  expect([down.server, down.params.deptId, down.data]).toEqual(['ehs1', '10005', first])
  await tapRow(page, '车工工区')
  await expect(top(page).getByRole('heading', { name: '部门任务统计表' })).toBeVisible()
  await back(page)
  expect(await lines(page)).toEqual(table)
  await back(page)

  await tapMenu(house, page, '业务', '任务统计', 1)
  await expect.poll(async () => (await lines(page)).slice(1)).toContain('液压分厂 | 36 | 9 | 75.00%')
  expect(house.calls('ehsInspectionLogTaskTable').map(({ server }) => server)).toEqual(['ehs1', 'ehs2'])
})

test('the date pop-up of the task statistics starts at today and keeps the table when a search fails', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await tapMenu(house, page, '业务', '任务统计')
  await expect.poll(() => lines(page)).toHaveLength(5)
  const today = await page.evaluate(() => new Date().toLocaleDateString('sv'))
  const range = top(page).getByText(/至/)
  await expect(range).toHaveText(`${today.slice(0, 8)}01 至 ${today}`)

  const open = () => top(page).getByRole('button', { name: '筛选' }).click()
  const dialog = top(page).getByRole('dialog', { name: '筛选' })
  await open()
  await dialog.getByRole('button', { name: '取消' }).click()
  expect(house.calls('ehsInspectionLogTaskTable')).toHaveLength(1)
  await open()
  const lastYear = formatDate(new Date(Number(today.slice(0, 4)) - 1, 4, 6))
  await setDay(page, '起始日期', lastYear)
  house.fault('ehsInspectionLogTaskTable', { refuse: '统计中', times: 1 })
  await dialog.getByRole('button', { name: '查询' }).click()
  await expect(page.getByText('统计中')).toBeVisible()
  await expect(dialog).toBeVisible()
  await expect(range).toHaveText(`${today.slice(0, 8)}01 至 ${today}`)
  house.fault('ehsInspectionLogTaskTable', { reply: [{ deptId: '1', deptName: '新部门' }], times: 1 })
  await dialog.getByRole('button', { name: '查询' }).click()
  await expect(dialog).toBeHidden()
  await expect(range).toHaveText(`${lastYear} 至 ${today}`)
  // Nothing to do is nothing done.
  expect((await lines(page)).slice(1)).toEqual(['新部门 | | | 0.00%', '合计 | 0 | 0 | 0.00%'])
  await tapRow(page, '新部门')
  await expect
    .poll(() => sent(house, 'ehsInspectionLogTaskDownTable'))
    .toEqual(expect.objectContaining({ startTime: lastYear, endTime: today }))
})
