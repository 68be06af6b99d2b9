import type { Page } from '@playwright/test'
import { choose } from '../fields'
import { expect, said, test, top } from '../house'
import { lines, sent, tapMenu } from '../steps'
import { button, pick, tab } from './steps'

const record = (page: Page, name: RegExp) => top(page).getByRole('article').filter({ hasText: name })
async function openDetail(page: Page, name: RegExp) {
  await record(page, name).getByRole('button', { name }).click()
  await record(page, name).getByRole('button', { name: '查看详情' }).click()
}

test('somebody finds their own improvements by state, and those of others', async ({ house, page }) => {
  await house.login(page, '100109')
  await tapMenu(house, page, '查询', '个人改善')
  await openDetail(page, /^课题: 降低立柱镀铬返修率/)
  await expect(top(page).getByText('返修率由 6.2% 降到 1.8%，每月节约 3.4 万元。')).toBeVisible()
  expect(sent(house, 'reportDetail')).toMatchObject({ keyVals: 'KT270011', reportCode: 'WDGS' })
  await page.goBack()
  await tab(page, '已驳回')
  await expect(top(page).getByText('暂无数据')).toBeVisible()

  await button(page, '筛选').click()
  await pick(page, '员工号', '100110')
  await button(page, '确认').click()
  await expect(record(page, /^提案: 行车遥控器加装防摔套/)).toBeVisible()
  // The other tabs keep what they have; one without anything is loaded for the new person.
  await tab(page, '未审批')
  await expect(record(page, /降低立柱镀铬返修率/)).toBeVisible()
  await tab(page, '已审批')
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  expect(house.calls('WDGS_getData').map(({ data }) => `${data.empNo} ${data.index}`)).toEqual([
    '100109 0',
    '100109 2',
    '100110 2',
    '100109 0',
    '100110 1',
  ])

  await page.goBack()
  await tapMenu(house, page, '查询', '优秀改善')
  await expect(record(page, /^课题: 缩短支架装配节拍/)).toBeVisible()
  // These lists have no code for success: what came is shown.
  const beans = [{ id: 'TA1', motionName: '切削液集中回收' }]
  house.fault('YXGS_getNewList', { reply: { returnCode: '200', beans }, times: 1 })
  await tab(page, '最近提案')
  await expect(record(page, /^提案: 切削液集中回收/)).toBeVisible()
})

test('scored improvements are found by department, twenty at a time', async ({ house, page }) => {
  await house.login(page, '100104')
  const beans = Array.from({ length: 45 }, (_, at) => ({ id: `TA${at}`, motionName: `改善${at}` }))
  house.fault('YSSJB_getList', { reply: { returnCode: '0', beans }, times: 1 })
  house.fault('YSSJB_leanheadType', { status: 500, times: 1 })
  await tapMenu(house, page, '查询', '原始数据表')
  await expect(top(page).getByRole('article')).toHaveCount(20)
  await expect(async () => {
    await top(page).getByRole('article').last().scrollIntoViewIfNeeded()
    await expect(top(page).getByRole('article')).toHaveCount(45, { timeout: 200 })
  }).toPass()
  expect(house.calls('YSSJB_getList')).toHaveLength(1)

  await button(page, '筛选').click()
  await pick(page, '部门列表', '机加工厂')
  await choose(top(page), '课题类别', '成本降低')
  await choose(top(page), '提案类别', '质量改善')
  await button(page, '确认').click()
  await openDetail(page, /^课题: 降低立柱镀铬返修率/)
  expect(sent(house, 'YSSJB_getList')).toMatchObject({ empNo: '100104', type1: '2', type2: '12', dept: '10005' })
  await expect(top(page).getByText('陈车工')).toBeVisible()
})

test('a filing shows its topic and its members', async ({ house, page }) => {
  await house.login(page, '100104')
  await tapMenu(house, page, '查询', '备案查询')
  house.fault('BACX_getGenEmp', { status: 500, times: 1 })
  await openDetail(page, /^课题: 缩短单件换刀时间/)
  expect(sent(house, 'BACX_getList')).toMatchObject({ type2: '%%' })
  await expect(said(page)).toHaveText('请求失败')
  await expect(top(page).getByText('效率提升')).toBeVisible()
  await tab(page, '小组成员')
  await expect
    .poll(() => lines(page))
    .toEqual([
      '姓名 | 部门 | 工区 | 权重',
      '邹班长 | 机加工厂 | 车工工区 | 0.1',
      '韩铣工 | 机加工厂 | 铣工工区 | 0.3',
      '陈车工 | 机加工厂 | 车工工区 | 0.6',
    ])
})
