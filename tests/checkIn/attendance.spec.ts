/*
 * Checks mobile check-in from the outside: the browser gets a position, house.fault shapes the
 * answers, and house.calls shows what was really sent. The tests share one way in, which logs in
 * and goes to the check-in page, so positions and faults for the first view are set before it. One
 * person moves from 450 to 1000 to 3000 metres north, with steps and calls counted along the way;
 * the other tests cover the calendar and somebody without a fence.
 */
import type { Page } from '@playwright/test'
import { formatDate, inDays } from '../../src/common/date'
import { expect, passTwoMinutes, said, test, top, type House } from '../house'

/** As a satellite sees the works' gate; maps draw it half a kilometre further east. */
const gate = { longitude: 112.542935, latitude: 37.856473 }
/**
 * A degree of latitude is about 111,195 metres, so north(450) adds some 0.00405 degrees and leaves
 * the longitude alone.
 */
const north = (metres: number) => ({ ...gate, latitude: gate.latitude + metres / 111_195 })

async function open(house: House, page: Page, employeeNo: string) {
  await page.context().grantPermissions(['geolocation'])
  await house.login(page, employeeNo)
  await house.tab(page, '查询').click()
  await top(page).getByRole('button', { name: '移动打卡' }).click()
}
const button = (page: Page, name: string) => top(page).getByRole('button', { name })
const steps = (page: Page) => top(page).getByRole('listitem')

test('one checks in at work and on duty outside, but not in between', async ({ house, page }) => {
  await page.context().setGeolocation(north(450))
  // Who checks in at once has their place in the company all the same.
  house.fault('getMyDetailInfo', { delay: 1500 })
  await open(house, page, '100002')
  await expect(top(page).getByRole('status')).toHaveText(/^距离「禾杉岭工业园」4\d\d米$/)

  // The first answer gets lost, but the list tells that it was taken; the next tap is a check-in of its own, with its own time.
  house.fault('insertQddk', { lose: true, times: 1 })
  await button(page, '内勤签到').click()
  await expect(said(page)).toHaveText('加载失败')
  const step = /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d（内勤）山西省太原市禾杉岭工业园1号$/
  await expect(steps(page)).toHaveText([step])
  // Times are told to the second, so a full second's wait keeps the next check-in from bearing the
  // time of the lost one.
  await page.waitForTimeout(1000)
  // A double tap must count once: together with the lost call that makes two calls, not three.
  await button(page, '内勤签到').dblclick()
  await expect(steps(page)).toHaveText([step, step])
  expect(house.calls('insertQddk')).toHaveLength(2)
  expect(house.calls('insertQddk')[0].data).toEqual({
    empNo: '100002',
    empName: '张伟',
    deptNo: '10503',
    workArea: '装配工区',
    deptName: '液压分厂',
    jobPosition: '普通员工',
    signDate: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/),
    signX: expect.closeTo(112.549248, 4),
    signY: expect.closeTo(37.861061, 4),
    signLocation: '山西省太原市禾杉岭工业园1号',
    signType: '2',
    phoneId: expect.stringMatching(/^.+-.+$/),
    ip: '0.0.0.0',
  })
  expect(house.calls('getAddress')[0].url).toMatch(
    /^\/map\/v3\/geocode\/regeo\?key=demo&location=112\.549\d*%2C37\.861\d*&poitype=&radius=1000&extensions=base&batch=false&roadlevel=0$/,
  )

  // The phone wakes up somewhere else, and doesn't know at once where.
  await page.context().setGeolocation(null)
  await passTwoMinutes(page)
  // Force skips Playwright's wait for an enabled button, so the tap is tried whatever state the
  // button is in.
  await button(page, '内勤签到').click({ force: true })
  await expect(said(page)).toHaveText('更新位置失败')
  await page.context().setGeolocation(north(1000))
  await button(page, '内勤签到').click({ force: true })
  await expect(button(page, '内勤签到')).toBeDisabled({ timeout: 13_000 })
  // At 1000 metres neither kind of check-in is open, and the forced tap has sent nothing: the
  // count is still two.
  expect(house.calls('insertQddk')).toHaveLength(2)
  await page.context().setGeolocation(north(3000))
  // Without an address one can still check in; the step then carries the raw coordinates instead.
  house.fault('getAddress', { drop: true })
  await expect(button(page, '外勤签到')).toBeEnabled({ timeout: 13_000 })
  house.fault('insertQddk', { refuse: '考勤系统维护中', times: 1 })
  await button(page, '外勤签到').click()
  await expect(said(page)).toHaveText('考勤系统维护中')
  await button(page, '外勤签到').click()
  await expect(steps(page)).toHaveText([step, step, /（外勤）获取地址失败（原始坐标：112\.5\d+,37\.88\d+）$/])
  expect(house.calls('insertQddk').at(-1)!.data).toMatchObject({ signType: '3' })
})

test('the calendar marks the days of a month and tells what was on one', async ({ house, page }) => {
  // Day 1 keeps the month from spilling over, as 31 February would into March; in January, month
  // -1 becomes December of the year before.
  const lastMonth = formatDate(new Date(new Date().getFullYear(), new Date().getMonth() - 1, 1), 'yyyy-MM')
  const row = (signDate: string, signType: string) => ({ signDate, signType, signLocation: '东门' })
  house.fault('getQddk', {
    reply: {
      success: true,
      result: [
        row(`${lastMonth}-05 18:01:00`, '3'),
        row(`${lastMonth}-05 08:00:00`, '2'),
        row(`${lastMonth}-01`, '-1'),
      ],
    },
  })
  await open(house, page, '100110')
  await expect(steps(page)).toHaveCount(3)
  await button(page, '日历').click()
  const asked = () => house.calls('getQddk').map(({ data }) => [data.startTime, data.endTime])
  const first = (months: number) =>
    formatDate(new Date(new Date().getFullYear(), new Date().getMonth() + months, 1), 'yyyy-MM-dd')
  // The second date is the day after the last one wanted: today runs to tomorrow, a month to the
  // first of the next.
  await expect.poll(asked).toEqual([
    [formatDate(new Date()), formatDate(inDays(1))],
    [first(0), first(1)],
  ])
  await button(page, '上个月').click()
  await expect(button(page, '5日 签到2')).toBeVisible()
  await expect(button(page, '1日 签到1')).toBeVisible()
  await expect(top(page).getByRole('button', { name: /签到/ })).toHaveCount(2)
  expect(asked().at(-1)).toEqual([first(-1), first(0)])
  await button(page, '5日 签到2').click()
  // The reply has 18:01 before 08:00, but a day is listed from early to late.
  await expect(steps(page)).toHaveText([/08:00:00（内勤）东门/, /18:01:00（外勤）东门/])
  // Without exact, 6日 would find 16日 and 26日 as well.
  await top(page).getByRole('button', { name: '6日', exact: true }).click()
  await expect(steps(page)).toHaveCount(0)
})

test('somebody without a fence can’t check in by phone', async ({ house, page }) => {
  // Right at the gate, so that distance can't be what closes the button.
  await page.context().setGeolocation(gate)
  await open(house, page, '100124')
  await expect(top(page).getByRole('status')).toHaveText('系统未设置您的移动打卡权限')
  await expect(button(page, '不在授权区域')).toBeDisabled()
})
