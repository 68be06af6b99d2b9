import type { Page } from '@playwright/test'
import { choose, setDay } from '../fields'
import { expect, said, test, top } from '../house'
import { openButton } from '../steps'
import { FIRST, SECOND } from './forms'

const back = (page: Page) => top(page).getByRole('button', { name: '返回' }).click()
const filter = (page: Page) => top(page).getByRole('button', { name: '筛选', exact: true }).click()
/** The rows of the page's tables, cells joined by "|". */
const rows = (page: Page, table = 0) =>
  top(page)
    .getByRole('table')
    .nth(table)
    .getByRole('row')
    .evaluateAll(all => all.map(row => [...row.children].map(cell => cell.textContent.trim()).join('|')))

/** A day as the phone counts it. */
const day = (page: Page, ago: number) =>
  page.evaluate(ago => new Date(Date.now() - ago * 86_400_000).toLocaleDateString('sv'), ago)

test('the ledger is filtered and drilled into, and the way back leads over its opening figures', async ({
  house,
  page,
}) => {
  await house.login(page)
  await openButton(house, page, FIRST, '隐患台帐')
  const today = await day(page, 0)
  const opening = { startTime: `${today.slice(0, 8)}01`, endTime: today, hiddenDangerType: '' }
  const range = (start: string) => expect(top(page).getByText(`${start} 至 ${today}`)).toBeVisible()
  await range(opening.startTime)
  await expect.poll(() => house.calls('ehsRiskHiddenList').map(({ data }) => data)).toEqual([opening])

  const start = await day(page, 25)
  await filter(page)
  await setDay(page, '起始日期', start)
  await choose(page, '隐患', '物的不安全状态')
  await top(page).getByRole('button', { name: '查询' }).click()
  await range(start)
  await expect
    .poll(() => rows(page))
    .toEqual([
      '部门|隐患数|应整改|逾期数|整改率|操作',
      // The rate of nothing: null, or not sent at all.
      expect.stringMatching(/^安全环保部\|1\|0\|0\|(0\.00|-)%\|查看隐患$/),
      '机加工厂|8|5|1|40.00%|查看隐患',
      '合计|9|5|1|40.00%|',
    ])

  await top(page).getByRole('button', { name: '机加工厂' }).click()
  await expect.poll(async () => (await rows(page)).map(row => row.split('|')[0])).toContain('铣工工区')
  expect(house.calls('ehsRiskHiddenList').at(-1)!.data).toEqual({
    startTime: start,
    endTime: today,
    hiddenDangerType: '1',
    deptId: '10005',
  })
  // A unit without parts leaves the figures that it was tapped in.
  await top(page).getByRole('button', { name: '铣工工区' }).click()
  await expect(said(page)).toHaveText('暂无数据')
  // A step back counts, though further figures are on their way.
  house.fault('ehsRiskHiddenList', { delay: 500, times: 1 })
  await top(page).getByRole('button', { name: '铣工工区' }).click()
  await page.goBack()
  await range(opening.startTime)
  await expect.poll(() => house.calls('ehsRiskHiddenList').at(-1)!.data).toEqual(opening)
  await back(page)
  await expect(top(page)).toHaveAttribute('data-route', /menu/)
})

test('figures that didn’t come never stand under another period, and names are no markup', async ({ house, page }) => {
  await house.login(page)
  const named = (deptName: string) => ({ deptId: '7', deptName, findHidden: 2, zgHidden: 1, hiddenOverdueNum: 0 })
  house.fault('ehsRiskHiddenList', { reply: [named('<b>甲</b> & 乙')], times: 1 })
  await openButton(house, page, SECOND, '隐患台帐')
  await expect
    .poll(() => rows(page))
    .toEqual(['部门|发现隐患数量|应整改数|逾期数|整改率|操作', '<b>甲</b> & 乙|2|1|0|-%|查看隐患', '合计|2|1|0|-%|'])
  expect(house.calls('ehsRiskHiddenList')[0].server).toBe('ehs2')
  house.fault('ehsRiskHiddenList', { reply: [], times: 1 })
  await filter(page)
  await top(page).getByRole('button', { name: '查询' }).click()
  await expect(said(page)).toHaveText('暂无数据')
  await expect(top(page).getByRole('table')).toBeHidden()
  house.fault('ehsRiskHiddenList', { drop: true })
  await filter(page)
  await top(page).getByRole('button', { name: '查询' }).click()
  await expect(top(page).getByText('加载失败')).toBeVisible()
  house.fault('ehsRiskHiddenList', {})
  await top(page).getByRole('button', { name: '重新加载' }).click()
  await expect(top(page).getByRole('button', { name: '合计' })).toBeVisible()
})

test('the records behind a figure are narrowed to the unit that is chosen now', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, FIRST, '隐患台帐')
  await filter(page)
  await setDay(page, '起始日期', await day(page, 25))
  await top(page).getByRole('button', { name: '查询' }).click()
  const factory = top(page).getByRole('row', { name: '机加工厂' })
  // The figures of the new period; those of the old one are still shown while they load.
  await expect(factory).toContainText('11')
  await factory.getByRole('button', { name: '查看隐患' }).click()
  await expect(top(page).getByRole('article')).toHaveCount(10)
  await expect(top(page)).toContainText('仅显示前10条，共11条')
  const sent = () => house.calls('ehsHiddenTroubleAccountTroubleListByDeptId').at(-1)!
  const asked = {
    pageSize: 10,
    pageNum: 1,
    deptId: '10005',
    startTimeStr: await day(page, 25),
    endTimeStr: await day(page, 0),
    hiddenDangerType: '',
  }
  expect(sent().data).toEqual(asked)

  const narrow = async (...choices: [field: string, option: string][]) => {
    await filter(page)
    for (const [field, option] of choices) await choose(page, field, option)
    await top(page).getByRole('button', { name: '确认' }).click()
  }
  await narrow(['部门', '机加工厂'], ['工区', '车工工区'], ['隐患状态', '已整改'])
  await expect(top(page).getByRole('article')).toHaveCount(1)
  await expect(top(page)).not.toContainText('仅显示前')
  const chosen = { ...asked, companyId: '1', factoryId: '10005', hiddenDangerName: '', status: '2' }
  expect(sent().data).toEqual({ ...chosen, deptId: '1000501' })
  await narrow(['部门', '安全环保部'], ['隐患状态', '请选择'])
  await expect(top(page).getByRole('article')).toContainText('误报')
  expect(sent().data).toEqual({ ...chosen, deptId: '', factoryId: '10002', status: '' })

  await top(page).getByRole('button', { name: '查看' }).click()
  await expect(top(page)).toHaveAttribute('data-route', /dangrectDetail$/)
})

test('the statistics open with the month of their picker, also on its last day', async ({ house, page }) => {
  await house.login(page)
  await page.clock.setFixedTime('2027-01-31T10:00:00+08:00')
  house.fault('ehsRiskHiddenTableList', {
    reply: [{ deptName: '<i>甲</i>', monthCount: 3, hiddenTroubleCorrectionRate: 1.5, hiddenOverdueNum: 1 }],
    times: 1,
  })
  await openButton(house, page, SECOND, '风险隐患统计')
  await expect.poll(() => rows(page, 1)).toEqual(['部门|隐患数|整改率|延期数', '<i>甲</i>|3|150.00%|1'])
  expect((await rows(page))[0]).toBe('部门|风险点|覆盖率|任务数|完成率')
  const asked = () =>
    (['ehsRiskRiskTableList', 'ehsRiskHiddenTableList'] as const).map(name => house.calls(name).at(-1)!.data)
  expect(asked()).toEqual(Array(2).fill({ rectifyTime: '2027-01-01', deptId: '' }))

  await filter(page)
  await expect(top(page).getByRole('button', { name: '统计日期：2027-01' })).toBeVisible()
  await setDay(page, '统计日期', '2020-02')
  await choose(page, '部门列表', '液压分厂')
  await top(page).getByRole('button', { name: '确认' }).click()
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  expect(asked()).toEqual(Array(2).fill({ rectifyTime: '2020-02', deptId: '10503' }))
  expect((await rows(page)).slice(1).map(row => row.split('|')[0])).toEqual(['液压分厂'])

  // Any other code is a report of the ERP server, up to tomorrow.
  for (const part of ['report', 'ehsRiskTableDeptList'] as const) house.fault(part, { status: 500, times: 1 })
  await house.open(page, '/pages/business/service/hiddenDanger/statisticalTable', { code: 'GDJD', name: '工单进度' })
  await top(page).getByRole('button', { name: '重新加载' }).click()
  await expect.poll(() => rows(page)).toContainEqual(expect.stringContaining('机加工厂'))
  expect(house.calls('report').map(({ data }) => data)).toEqual(
    Array(2).fill({
      startDate: '2027-01-01',
      endDate: '2027-02-01',
      reportCode: 'GDJD',
      empNo: '100002',
      deptNo: expect.any(String),
    }),
  )
  await filter(page)
  await choose(page, '部门列表', '液压分厂')
})

test('the search screen leads from a department to its records, but not from the total', async ({ house, page }) => {
  await house.login(page)
  const search = '/pages/business/service/hiddenDanger/searchHiddenDangerList'
  await house.open(page, search, { code: 'other', name: '别的' })
  await expect(top(page).getByRole('heading')).toHaveText('别的')
  house.fault('ehsRiskHiddenList', {
    reply: [
      {
        deptId: '10005',
        deptName: '机加工厂',
        findHidden: 4,
        zgHidden: 2,
        hiddenOverdueNum: 1,
        hiddenDangersRectification: 0.5,
        countTaskDoneNum: 1.2,
      },
    ],
  })
  await house.open(page, search, { code: 'YHTZ', name: '隐患查询' })
  await expect
    .poll(() => rows(page))
    .toEqual(['部门|隐患数|整改数|逾期数|整改率', '机加工厂|4|2|1|50.00%', '合计|4|2|1|100'])
  expect(house.calls('ehsRiskHiddenList')).toHaveLength(1)
  await top(page).getByRole('cell', { name: '合计' }).click()
  await filter(page)
  await choose(page, '筛选条件', '人的不安全行为')
  await top(page).getByRole('button', { name: '确认' }).click()
  await expect.poll(() => house.calls('ehsRiskHiddenList').at(-1)!.data.hiddenDangerType).toBe('2')
  await top(page).getByRole('cell', { name: '机加工厂' }).click()
  await expect(top(page)).toHaveAttribute('data-route', /deptTransferList$/)
  await expect
    .poll(() => house.calls('ehsHiddenTroubleAccountTroubleListByDeptId').map(({ data }) => data))
    .toEqual([expect.objectContaining({ deptId: '10005', hiddenDangerType: '2', endTimeStr: await day(page, 0) })])
})
