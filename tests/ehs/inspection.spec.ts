import type { Locator, Page } from '@playwright/test'
import { choose } from '../fields'
import { asked, expect, leaveAnyway, said, test, top } from '../house'
import { addPhotos, card, openButton, picture, sentPhotos, submit, thumbnails } from '../steps'
import { describe, fillDanger, nameFromCatalogue, ROUNDS, SECOND, SECOND_ROUNDS } from './forms'

/** The scanner reads what the journey holds before it. */
const scanner = () => ({ scanner: { scanCode: async () => (globalThis as any).code } })
const hold = (page: Page, code: string) => page.evaluate(code => ((globalThis as any).code = code), code)

const route = (page: Page, name: RegExp) => expect(top(page)).toHaveAttribute('data-route', name)

/** Takes a photo with the camera that a tap opens. */
async function photograph(page: Page, button: Locator) {
  const chooser = page.waitForEvent('filechooser')
  await button.click()
  await (await chooser).setFiles({ name: 'site.png', mimeType: 'image/png', buffer: picture(1) })
}
const open = (page: Page) => top(page).getByRole('img', { name: '未检查' })

test('a task handed to somebody else waits for the reviewer and can be taken back', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, ROUNDS, '我的巡检任务')
  const task = card(page, '高处检修作业')
  await task.getByRole('button', { name: '查看' }).click()
  await expect(top(page)).toContainText('未检查/未全部检查完')
  house.fault('queryManagerUser', { reply: [], times: 1 })
  await top(page).getByRole('button', { name: '巡检转移' }).click()
  await submit(page)
  await expect(said(page)).toHaveText('请选择责任人')
  await page.goBack()
  await top(page).getByRole('button', { name: '巡检转移' }).click()
  await choose(page, '责任人', '陈车工')
  house.fault('inspectionTransfer', { refuse: '接收人正在休假', times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('接收人正在休假')
  house.fault('inspectionTransfer', { lose: true, times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('网络连接失败')
  await submit(page)
  const dialog = asked(page)
  await expect(dialog).toContainText("'提交成功，等待审核', '巡检转移'")
  await dialog.getByRole('button', { name: '取消' }).click()

  await expect(task).toContainText('待审核')
  await expect(task).toContainText('孙厂长')
  await expect(task).not.toContainText('巡检截止时间')
  expect(house.calls('inspectionTransfer').map(({ data }) => data.inspectionUserId)).toEqual(Array(2).fill('100109'))
  // Scrolled to its end on the way to the button, the list has something to say too.
  await expect(async () => {
    await task.getByRole('button', { name: '巡检' }).click()
    await expect(said(page)).toHaveText('正在转移审核中无法巡检', { timeout: 1000 })
  }).toPass()
  await task.getByRole('button', { name: '撤销' }).click()
  await expect(dialog).toContainText('您是否要撤销？')
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(task).toContainText('巡检截止时间')
  await expect(task.getByRole('button', { name: '撤销' })).toBeHidden()
})

test('the items of a task appear when the server has taken the photo of its place', async ({ house, page, phone }) => {
  await phone(scanner)
  // Scanning outlasts the moment in which a touch opens the camera.
  await page.addInitScript(() => {
    let touched = -Infinity
    addEventListener('click', () => (touched = performance.now()), true)
    const isActive = () => performance.now() - touched < 400
    Object.defineProperty(navigator, 'userActivation', {
      value: {
        get isActive() {
          return isActive()
        },
      },
    })
  })
  await house.login(page)
  await openButton(house, page, SECOND_ROUNDS, '我的巡检任务')
  const start = card(page, '电镀槽区').getByRole('button', { name: '巡检' })
  await hold(page, 'fx5006')
  await start.click()
  await expect(said(page)).toHaveText('请扫描该任务风险点二维码')
  await route(page, /rw_list$/)
  await hold(page, 'FX5006')
  await start.click()
  await route(page, /xj_detail$/)

  const stored = '/ehs1/app/ehsHiddenTroubleAccount/onloadCheckFile'
  house.fault(stored, { status: 502, times: 1 })
  await photograph(page, top(page).getByRole('button', { name: '拍照' }))
  await expect(said(page)).toHaveText('提交失败：502')
  house.fault('insertImage', { refuse: '照片模糊', times: 1 })
  const again = top(page).getByRole('button', { name: '重新提交' })
  await again.click()
  await expect(said(page)).toHaveText('照片模糊')
  await expect(top(page).getByRole('table')).toBeHidden()
  await again.click()
  await expect(said(page)).toHaveText('提交成功')
  await expect(open(page)).toHaveCount(2)
  expect(house.calls(stored)).toHaveLength(2)
  const named = house.calls('insertImage').map(({ server, data }) => `${server} ${data.checkImgStr}`)
  expect(named).toEqual(Array(2).fill('ehs2 site-1.jpg'))

  // Once is enough. Whoever takes none goes back, and no other task's code comes along.
  await page.goBack()
  await start.click()
  await expect(open(page)).toHaveCount(2)
  await page.goBack()
  const unscanned = card(page, '带压检修作业').getByRole('button', { name: '巡检' })
  const camera = page.waitForEvent('filechooser')
  await unscanned.click()
  await camera
  await page.locator('input[type=file]').last().dispatchEvent('cancel')
  await route(page, /rw_list$/)
  await photograph(page, unscanned)
  await expect(open(page)).toHaveCount(2)
  expect(house.calls('getNowUserInspectionLogMsgByRiskId').at(-1)!.data.riskId).toBe('FX5005')

  // Whoever leaves while a result is on its way finds the item checked after all.
  const letGo = await holdBack(page)
  await top(page).getByText('拆卸前').click()
  await submit(page)
  await leaveAnyway(page)
  await route(page, /xj_detail$/)
  letGo()
  await expect(top(page).getByRole('img', { name: '已检查' })).toHaveCount(1)
})

/** Holds the next result back on its way to the server, until it is let go. */
async function holdBack(page: Page) {
  let letGo = () => {}
  const gone = new Promise<void>(done => (letGo = done))
  await page.route(/\/spotCheckMsg\b/, route => gone.then(() => route.continue()), { times: 1 })
  return letGo
}

const found = async (page: Page, result: string) => top(page).getByText(result, { exact: true }).click()

test('a task is done when each of its items has a result', async ({ house, page, phone }) => {
  await phone(scanner)
  await house.login(page)
  await openButton(house, page, ROUNDS, '我的巡检任务')
  await expect(top(page).getByRole('tab')).toHaveText(['未完成(4)', '已完成(1)', '已逾期(1)'])
  await hold(page, 'FX1001')
  await photograph(page, card(page, '1号车床').getByRole('button', { name: '巡检' }))
  await expect(open(page)).toHaveCount(2)
  expect(house.calls('insertImage')[0].data.checkImgStr).toBe(sentPhotos([picture(1)]))

  await top(page).getByText('急停按钮').click()
  await expect(top(page)).toContainText('电气部分')
  await addPhotos(page, [picture(2), picture(3)])
  await expect(thumbnails(page)).toHaveCount(2)
  house.fault('spotCheckMsg', { refuse: '任务已锁定', times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('任务已锁定')
  house.fault('spotCheckMsg', { lose: true, times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('网络连接失败')
  // Nobody reports the item a second time because the page didn't hear of the first.
  house.fault('getNowUserInspectionLogMsgByRiskId', { status: 502, times: 1 })
  await submit(page)
  await expect(top(page)).toContainText('内容可能不是最新的')
  await expect(top(page)).not.toContainText('处理中…')
  await top(page).getByText('急停按钮').click()
  await expect(top(page).getByRole('img', { name: '已检查' })).toHaveCount(1)
  const { riskId, inspectionLogId, ...sent } = house.calls('spotCheckMsg').at(-1)!.data
  expect(sent).toEqual({
    inspectionLogContentId: expect.any(String),
    riskContentId: 'FX1001-2',
    riskTaskId: inspectionLogId,
    inspectionUserId: '100002',
    scenePhotosStr: sentPhotos([picture(2), picture(3)]),
    inspectionType: '2',
    inspectionResult: '1',
  })
  expect(riskId).toBe('FX1001')

  // A checked item leads nowhere. The last one ends the task, also for somebody who is back at the list by then.
  await top(page).getByText('急停按钮').click()
  const letGo = await holdBack(page)
  await top(page).getByText('防护罩').click()
  await submit(page)
  await leaveAnyway(page)
  await page.goBack()
  await expect(card(page, '1号车床')).toBeVisible()
  letGo()
  await expect(top(page).getByRole('tab')).toHaveText(['未完成(3)', '已完成(2)', '已逾期(1)'])
  await expect(card(page, '1号车床')).toBeHidden()
  await top(page).getByRole('tab').nth(1).click()
  await expect(card(page, '1号车床')).toContainText('巡检完成时间')
})

test('a danger found at an item is filed, and nothing leads back to where it could be reported as clean', async ({
  house,
  page,
  phone,
}) => {
  await phone(scanner)
  await house.login(page)
  await openButton(house, page, ROUNDS, '我的巡检任务')
  await hold(page, 'FX1025')
  await photograph(page, card(page, '油料库').getByRole('button', { name: '巡检' }))
  await top(page).getByText('温湿度计').click()
  await expect(top(page)).toContainText('湿度>80% & 温度#1')
  await found(page, '物的不安全状态')
  await route(page, /yhlr_qoz$/)
  // Without a record nothing was found.
  await page.goBack()
  await expect(top(page).getByRole('radio', { name: '已检查无隐患' })).toBeChecked()
  await found(page, '物的不安全状态')
  await fillDanger(page)
  // The danger is filed, so only the item's report is sent again.
  house.fault('spotCheckMsgNew', { refuse: '任务已锁定', times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('任务已锁定')
  await submit(page)
  await expect(top(page).getByRole('img', { name: '已检查' })).toHaveCount(1)
  expect(house.calls('subMitaddSaveNew').map(({ data }) => data.riskId)).toEqual(['FX1025'])
  expect(house.calls('spotCheckMsgNew').map(({ reply }) => reply)).toEqual([expect.anything(), 1])

  // The rest of the task goes on here.
  await top(page).getByText('灭火器压力').click()
  await route(page, /jcmx_qoz$/)
  await submit(page)
  await expect(top(page).getByRole('alertdialog')).toContainText('恭喜您已经巡检完成')
  await page.goBack()
  await route(page, /rw_list_qoz$/)
  await expect(top(page).getByRole('tab').first()).toHaveText('未完成(3)')
})

test('what is found at a scanned risk point of the second group is filed with its result', async ({
  house,
  page,
  phone,
  browser,
}) => {
  await phone(scanner)
  await house.login(page)
  const scan = async (code: string, standard: string) => {
    await hold(page, code)
    await openButton(house, page, SECOND_ROUNDS, '扫码巡检')
    await top(page).getByText('点检').click()
    await top(page).getByText(standard).click()
  }
  await hold(page, '别处的码')
  await openButton(house, page, SECOND_ROUNDS, '扫码巡检')
  await top(page).getByText('点检').click()
  await expect(top(page).getByText('风险点不存在')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '重新加载' })).toHaveCount(0)
  for (let step = 0; step < 2; step++) await page.goBack()
  await scan('FX5006', '槽边抽风')
  expect(house.calls('selectImage')).toEqual([])
  house.fault('getEhsHiddenDangerLevellist', { status: 502, times: 1 })
  await found(page, '物的不安全状态')
  await expect(top(page).getByRole('radio', { name: '已检查无隐患' })).toBeChecked()
  await found(page, '物的不安全状态')
  await found(page, '一般事故隐患')
  const held = async (message: string) => {
    await submit(page)
    await expect(said(page)).toHaveText(message)
  }
  await held('请输入隐患名称')
  await top(page).getByPlaceholder('请输入隐患名称').fill('抽风机停转 & 酸雾')
  await held('请选择隐患图片')
  await addPhotos(page, [picture(7)])
  await held('隐患描述不能为空')
  await describe(page, '二号槽')
  await choose(page, '安全员', '(电镀工区)秦厂长')
  await choose(page, '处理方式', '立即整改')
  await expect(top(page).getByText('整改日期:')).toBeHidden()
  house.fault('spotCheckMsg', { lose: true, times: 1 })
  await held('网络连接失败')
  await submit(page)
  await expect(top(page).getByRole('img', { name: '已检查' })).toHaveCount(1)
  const today = await page.evaluate(() => new Date().toLocaleDateString('sv'))
  expect(house.calls('spotCheckMsg').at(-1)).toMatchObject({
    server: 'ehs2',
    data: {
      riskTaskId: '',
      inspectionType: '1',
      inspectionResult: '2',
      hiddenDangerType: '1',
      hiddenDangerLevelId: '003',
      hiddenDangerName: '抽风机停转 & 酸雾',
      hiddenDangerContent: '二号槽',
      acceptorId: '105104',
      punishStandardId: '531',
      rectifyTime: today,
      scenePhotosStr: sentPhotos([picture(7)]),
      findUser: '100002',
    },
  })

  // At work it is always somebody's act.
  await page.goBack()
  await page.goBack()
  await scan('FX5005', '拆卸前')
  await expect(top(page).getByRole('radio', { name: '已检查无违章' })).toBeChecked()
  await found(page, '重大')
  await top(page).getByPlaceholder('请输入隐患名称').fill('带压拆卸')
  await addPhotos(page, [picture(8)])
  await describe(page, '压力表未回零')
  await held('请选择违章人员部门')
  await found(page, '本部门')
  await top(page).getByPlaceholder('请输入员工号').fill('999')
  await expect(said(page)).toHaveText('未找到该员工')
  await held('请输入正确的员工号再次查询')
  await top(page).getByPlaceholder('请输入员工号').fill('105110')
  await expect(top(page)).toContainText('曹装配')
  await submit(page)
  await expect(top(page).getByRole('img', { name: '已检查' })).toHaveCount(1)
  expect(house.calls('spotCheckMsg').at(-1)!.data).toMatchObject({
    inspectionResult: '3',
    hiddenDangerType: '2',
    deptType: '1',
    breakUserId: '105110',
    breakDeptId: '105030102',
  })
  // Also where the grades of acts didn't come and the user goes on with the others.
  house.fault('getEhsHiddenDangerLevellist', { status: 502, times: 1 })
  await open(page).click()
  await found(page, '物的不安全状态')
  await found(page, '一般事故隐患')
  await expect(top(page).getByText('本部门')).toBeVisible()

  // Each waits for its officer.
  const officer = await browser.newPage()
  await house.login(officer, '105104', { company: '液压电控' })
  await openButton(house, officer, SECOND, '我负责的隐患')
  await top(officer).getByRole('tab', { name: '待确认' }).click()
  await expect(card(officer, '抽风机停转 & 酸雾')).toHaveCount(1)
  await officer.close()
})

test('whoever finds something at an item that an unanswered try has reported as clean hears so from the server', async ({
  house,
  page,
  phone,
}) => {
  await phone(scanner)
  await house.login(page)
  await hold(page, 'FX5006')
  await openButton(house, page, SECOND_ROUNDS, '扫码巡检')
  await top(page).getByText('点检').click()
  await top(page).getByText('槽边抽风').click()
  house.fault('spotCheckMsg', { lose: true, times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('网络连接失败')
  await found(page, '物的不安全状态')
  await found(page, '一般事故隐患')
  await top(page).getByPlaceholder('请输入隐患名称').fill('抽风机停转')
  await addPhotos(page, [picture(7)])
  await describe(page, '二号槽')
  await submit(page)
  await expect(said(page)).toHaveText('检查项不存在，或已经检查')
  await expect(top(page).getByPlaceholder('请输入隐患名称')).toHaveValue('抽风机停转')
})

test('a long inspection goes on where its last item was', async ({ house, page, phone }) => {
  await phone(scanner)
  await house.login(page)
  await hold(page, 'FX1023')
  await openButton(house, page, ROUNDS, '扫码巡检')
  await top(page).getByText('点检').click()
  await expect(open(page).first()).toBeVisible()
  const item = top(page).getByRole('row').filter({ hasText: '门关好，箱内无积灰' })
  await expect(async () => {
    await top(page).locator('.cellTable .scroll').hover()
    await page.mouse.wheel(0, 300)
    await expect(item).toBeInViewport({ timeout: 100 })
  }).toPass()
  await item.click()
  await submit(page)
  await expect(item.getByRole('img', { name: '已检查' })).toBeInViewport()
})

test('the kind of a risk point decides what a finding is filed as', async ({ house, page, phone }) => {
  await phone(scanner)
  await house.login(page)
  const scan = async (group: string, code: string, standard: string) => {
    await hold(page, code)
    await openButton(house, page, group, '扫码巡检')
    await top(page).getByText('点检').click()
    await top(page).getByText(standard).click()
  }
  for (const [code, standard, cause, grade, punishStandardType, hiddenDangerType] of [
    ['FX5001', '无老化', '人的不安全行为', '重大', '1', '1'],
    ['FX5006', '出水正常', '人的不安全行为', '重大', '2', '2'],
    ['FX5007', '加盖', '物的不安全状态', '重大事故隐患', '', '3'],
  ]) {
    await scan(SECOND_ROUNDS, code, standard)
    await found(page, cause)
    await found(page, grade)
    await top(page).getByPlaceholder('请输入隐患名称').fill(standard)
    await addPhotos(page, [picture(9)])
    await describe(page, cause)
    await submit(page)
    await expect.poll(() => house.calls('spotCheckMsg').at(-1)?.data.hiddenDangerName).toBe(standard)
    expect(house.calls('getEhsPunishStandardlist').at(-1)!.data.punishStandardType).toBe(punishStandardType)
    const { data } = house.calls('spotCheckMsg').at(-1)!
    expect(data).toMatchObject({ hiddenDangerType, inspectionResult: '3' })
    expect(data).not.toHaveProperty('breakUserId')
    if (code === 'FX5007') break
    await route(page, /xj_detail$/)
    await page.goBack()
    await page.goBack()
  }
  await top(page).getByRole('button', { name: '确定' }).click()
  await route(page, /xjym$/)
  await top(page).getByText('点检').click()
  await expect(top(page)).toContainText('危险源或潜在事件')
  await page.goBack()
  await page.goBack()

  // At the first group's work only somebody's act can be wrong.
  await scan(ROUNDS, 'FX1024', '安全带')
  await expect(top(page).getByRole('radio')).toHaveCount(2)
  await expect(top(page)).not.toContainText('物的不安全状态')
  await found(page, '人的不安全行为')
  await route(page, /wzlr_qoz$/)
})

test('special equipment: a finding is told before its form opens, and filed on the server in use', async ({
  house,
  page,
}) => {
  await house.login(page)
  await openButton(house, page, SECOND_ROUNDS, '特种设备巡检')
  await card(page, '储气罐').getByRole('button', { name: '巡检' }).click()
  await top(page).getByText('安全阀').click()
  house.fault('spotCheckMsg1', { refuse: '任务已锁定', times: 1 })
  await found(page, '物的不安全状态')
  await expect(said(page)).toHaveText('任务已锁定')
  house.fault('spotCheckMsg1', { lose: true, times: 1 })
  await found(page, '物的不安全状态')
  await expect(said(page)).toHaveText('网络连接失败')
  await route(page, /tzsb_dj$/)
  await found(page, '物的不安全状态')
  await route(page, /yhlr_qoz$/)

  // Whoever leaves before the danger is filed finds its item open, also after a restart and in a finished task.
  await page.goBack()
  await page.goBack()
  await expect(open(page)).toHaveCount(2)
  // Told of a finding, without an answer, and then reported as clean: that counts.
  await top(page).getByText('压力表').click()
  house.fault('spotCheckMsg1', { lose: true, times: 1 })
  await found(page, '物的不安全状态')
  await expect(said(page)).toHaveText('网络连接失败')
  await submit(page)
  await top(page).getByRole('button', { name: '确定' }).click()
  await house.login(page)
  await openButton(house, page, SECOND_ROUNDS, '特种设备巡检')
  await top(page).getByRole('tab', { name: '已完成(1)' }).click()
  await card(page, '储气罐').getByRole('button', { name: '巡检' }).click()
  await top(page).getByText('安全阀').click()
  await found(page, '物的不安全状态')
  await nameFromCatalogue(page, '液压系统', '高压胶管老化鼓包')
  await describe(page, '安全阀旁的胶管')
  await choose(page, '安全员', /钱安全/)
  await addPhotos(page, [picture(1)])
  await choose(page, '整改天数', '2')
  await submit(page)
  await expect(top(page).getByRole('img', { name: '已检查' })).toHaveCount(2)
  await page.goBack()
  await top(page).getByRole('tab', { name: '已完成(1)' }).click()
  await expect(card(page, '储气罐')).toBeVisible()
  await expect(card(page, '储气罐').getByRole('button')).toHaveCount(0)

  const results = house.calls('spotCheckMsg1').filter(({ reply }) => Number(reply) > 0)
  expect(results.map(({ data }) => data.inspectionResult)).toEqual(['2', '2', '1'])
  expect(house.calls('subMitaddSaveNew').map(({ server }) => server)).toEqual(['ehs2'])
  expect([...house.calls('selectImage'), ...house.calls('spotHighRiskCheckMsg')]).toEqual([])
})
