import type { Page } from '@playwright/test'
import { formatDate, inDays } from '../../src/common/date'
import { business, openEntry as openCrmEntry, pick } from '../crm/open'
import { ROUNDS } from '../ehs/forms'
import { openButton as openEquipment } from '../equipment/steps'
import { choose, setDay } from '../fields'
import { expect, saidNext, test, top, type House } from '../house'
import { card, cards, openButton, tap } from '../steps'
import { FIRST, openEntry } from '../train/open'

interface Form {
  /** Who fills it in. */
  who: string
  fill(house: House, page: Page): Promise<void>
  /** The button that sends it, and the call that brings it to the server. */
  send: string
  call: Parameters<House['calls']>[0]
}

const forms: Record<string, Form> = {
  'a leave': {
    who: '100002',
    async fill(house, page) {
      await house.open(page, '/pages/business/service/askLeave/leaveList')
      await tap(page, '新增')
      // The person's other leaves are earlier.
      await setDay(page, '开始时间', `${formatDate(inDays(60))} 08:00`)
      await setDay(page, '结束时间', `${formatDate(inDays(61))} 20:00`)
      await top(page).getByLabel('请假事由').fill('探亲')
      await top(page).getByRole('checkbox').check()
      await expect(top(page).getByRole('button', { name: '提 交' })).toBeEnabled()
    },
    send: '提  交',
    call: 'insertbapuLeave',
  },
  'an exam': {
    who: '100002',
    async fill(house, page) {
      await openEntry(house, page, FIRST, '我的考试')
      await card(page, '消防知识测验').getByRole('button', { name: '开始考试' }).click()
      await top(page).getByRole('radio', { name: '二氧化碳' }).click()
      await tap(page, '下一题')
    },
    send: '交卷',
    call: 'exam_handIn',
  },
  'the marks of a manager': {
    who: '100106',
    async fill(house, page) {
      await house.open(page, '/pages/business/service/zgkh/zgkh')
      await choose(page, '考核方案', '民主测评')
      await card(page, '孙厂长').click()
      for (const name of ['群众满意度', '工作态度']) await top(page).getByRole('slider', { name }).fill('85')
    },
    send: '保 存',
    call: 'updateScore',
  },
  'a customer': {
    who: '100143',
    async fill(house, page) {
      await openButton(house, page, '售后服务', '客户列表')
      await cards(page).first().getByRole('button', { name: '编辑' }).click()
      await top(page).getByLabel('乳化液型号').fill('ME20-5')
    },
    send: '提交',
    call: 'SHGL_customer_edit',
  },
  'goods that go back': {
    who: '100141',
    async fill(house, page) {
      await openButton(house, page, '售后服务', '异常反馈')
      await card(page, 'CD260310').getByRole('button', { name: '返厂' }).click()
      await setDay(page, '返厂时间', '2027-01-04')
      await top(page).getByRole('textbox', { name: '返厂信息' }).fill('立柱2根')
    },
    send: '提交',
    call: 'SHGL_fcxx_submit',
  },
  'more time for an inspection': {
    who: '100002',
    async fill(house, page) {
      await openButton(house, page, ROUNDS, '任务延期设置')
      await setDay(page, '开始时间', formatDate(inDays(1)))
      await setDay(page, '结束时间', formatDate(inDays(3)))
    },
    send: '保存',
    call: 'ehsInspectionLogUpdateLogTaskDate',
  },
  'an inspection for somebody else': {
    who: '100002',
    async fill(house, page) {
      await openButton(house, page, '高危作业（液压）', '高危巡检任务')
      await card(page, 'GW-Y-0012').getByRole('button', { name: '查看' }).click()
      await tap(page, '巡检转移')
      await expect(top(page).getByRole('button', { name: /^责任人：(?!请选择|加载中)/ })).toBeVisible()
    },
    send: '提交',
    call: 'inspectionTransfer',
  },
  'a spare part': {
    who: '105106',
    async fill(house, page) {
      await openEquipment(house, page, '维修')
      await top(page).getByRole('tab', { name: '维修中' }).click()
      await top(page).getByText('【B-101】').click()
      await tap(page, '备件申购')
      for (const text of ['请输入物料名称', '请输入物料规格', '请输入申请数量'])
        await top(page).getByPlaceholder(text).fill('7')
    },
    send: '添加',
    call: 'WxParamAdd',
  },
  'a service archive': {
    who: '100141',
    async fill(house, page) {
      await house.enterCrm(page)
      await openCrmEntry(page, '终端客户服务档案')
      await house.open(page, '/pages/crm/business/servDoc/servDocAdd', { addType: 0, coalmineId: 'K100101' })
      await pick(page, '客户名称', '禾丰', '禾丰矿业')
      await expect(top(page).getByRole('searchbox')).toHaveCount(0)
      await top(page).getByLabel('服务档案编号').fill('DA-7')
    },
    send: '确定',
    call: `${business}addBatchCrmAsServiceDoc`,
  },
}

const refusals = [
  { returnCode: '-9999', returnMessage: '' },
  { returnCode: '1' },
  { code: 401 },
  { status: 500, error: 'Internal Server Error', message: 'java.lang.NullPointerException' },
]

const entered = (page: Page) =>
  top(page)
    .locator('input, textarea')
    .evaluateAll(all => all.map(one => (one as HTMLInputElement).value))

for (const [name, { who, fill, send, call }] of Object.entries(forms))
  test(`${name} refused without words counts as refused, and stays`, async ({ house, page }) => {
    await house.login(page, who)
    await fill(house, page)
    const route = (await top(page).getAttribute('data-route'))!
    const before = await entered(page)
    for (const [at, reply] of refusals.entries()) {
      house.fault(call, { reply, times: 1 })
      const said = await saidNext(page)
      await tap(page, send)
      if (call === 'exam_handIn') await tap(page, '确定')
      await expect(said).toHaveText('请求失败')
      expect(house.calls(call)).toHaveLength(at + 1)
    }
    await expect(top(page)).toHaveAttribute('data-route', route)
    expect(await entered(page)).toEqual(before)
  })
