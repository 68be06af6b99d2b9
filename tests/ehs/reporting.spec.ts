import { stat, writeFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import type { EndpointName } from '../../demo/endpoints'
import { choose, setDay } from '../fields'
import { expect, findLine, type House, leaveAnyway, said, test, top, wake } from '../house'
import { addPhotos, card, openButton, picture, sentPhotos, submit, thumbnails } from '../steps'
import { describe, fillDanger, FIRST, nameFromCatalogue, SECOND, shows } from './forms'

test('a hidden danger is filed on the first server, and the finder is back in half a second', async ({
  house,
  page,
}) => {
  await house.login(page)
  await openButton(house, page, FIRST, '隐患录入')
  await choose(page, '部门', '机加工厂')
  await choose(page, '工区', '车工工区')
  await choose(page, '安全员', '(车工工区)孙厂长')
  await nameFromCatalogue(page, '机械设备', '急停按钮失灵')
  await shows(page, '隐患等级', '重大隐患')
  await shows(page, '隐患分类', '机械设备')
  // The later choice gives the grade.
  await choose(page, '整改天数', '3')
  await shows(page, '隐患等级', '较大隐患')
  await describe(page, '三号车床急停按下后不断电')
  const photos = [picture(10), picture(200)]
  await addPhotos(page, photos)
  await expect(thumbnails(page)).toHaveCount(2)
  // The days count from the one on which it is filed.
  await page.clock.setFixedTime(Date.now() + 4 * 86_400_000)
  await wake(page)
  const inThreeDays = await page.evaluate(() => new Date(Date.now() + 3 * 86_400_000).toLocaleDateString('sv'))
  await submit(page)
  await expect(said(page)).toHaveText('添加成功')
  await expect(top(page)).toHaveAttribute('data-route', /service-menu/)

  const [call, ...others] = house.calls('subMitaddSaveNew')
  expect(others).toEqual([])
  expect(call.headers['content-type']).toContain('application/json')
  expect(call.data).toEqual({
    companyId: '1',
    factoryId: '10005',
    workAreaId: '1000501',
    groupId: '',
    deptId: '1000501',
    acceptorId: '100104',
    hiddenDangerName: '急停按钮失灵',
    hiddenDangerLevelId: '111',
    hiddenDangerClass: '1101',
    hiddenDangerContent: '三号车床急停按下后不断电',
    punishStandardId: '',
    rectifyTime: expect.stringMatching(new RegExp(`^${inThreeDays} \\d\\d:\\d\\d:\\d\\d$`)),
    changeDay: 3,
    beforeImgStr: sentPhotos(photos),
    findUser: '100002',
    hiddenDangerType: '1',
  })
})

test('the second company group has its own form and its own server', async ({ house, page }) => {
  await house.login(page)
  let methodsCome = () => {}
  const methodsMayCome = new Promise<void>(resolve => (methodsCome = resolve))
  await page.route(/getEhsPunishStandardlist/, async route => {
    await methodsMayCome
    await route.continue()
  })
  await openButton(house, page, SECOND, '隐患录入')
  await top(page).getByPlaceholder('请输入隐患名称').fill('胶管鼓包 & 100% 漏油')
  await choose(page, '安全员', /钱安全/)
  await choose(page, '隐患等级', '重大')
  await choose(page, '隐患分类', '液压系统')
  await describe(page, '试验台')
  const photos = [picture(30), picture(60), picture(90)]
  await addPhotos(page, photos)
  await top(page).getByRole('button', { name: '删除照片2' }).click()
  await top(page).getByRole('button', { name: '确定' }).click()
  await expect(thumbnails(page)).toHaveCount(2)
  // No record without the method that its list will preselect.
  await submit(page)
  await expect(said(page)).toHaveText('选项加载中，请稍候')
  methodsCome()
  await choose(page, '处理方式', '立即整改')
  await expect(top(page).getByText('整改期限:')).toBeHidden()
  await submit(page)
  await expect(said(page)).toHaveText('添加成功')

  const [call] = house.calls('subMitaddSave')
  expect(call.server).toBe('ehs2')
  expect(call.headers['content-type']).toContain('application/x-www-form-urlencoded')
  expect(call.data).toEqual({
    companyId: '1',
    factoryId: '',
    workAreaId: '',
    groupId: '',
    deptId: '1',
    acceptorId: '105101',
    hiddenDangerName: '胶管鼓包 & 100% 漏油',
    hiddenDangerLevelId: '512',
    hiddenDangerClass: '5101',
    hiddenDangerContent: '试验台',
    punishStandardId: '531',
    rectifyTime: await page.evaluate(() => new Date().toLocaleDateString('sv')),
    beforeImgStr: sentPhotos([photos[0], photos[2]]),
    findUser: '100002',
    hiddenDangerType: '1',
  })
  expect(house.calls('/').filter(({ server, names }) => server === 'ehs1' && !names.includes('badge_ehs'))).toEqual([])
})

test('an incomplete danger is held back with one message after the other', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, FIRST, '隐患录入')
  const held = async (message: string) => {
    await submit(page)
    await expect(said(page)).toHaveText(message)
  }
  await held('请输入隐患名称')
  await top(page)
    .getByRole('button', { name: /^请选择隐患名称/ })
    .click()
  await top(page).getByPlaceholder('搜索或输入名称').fill('别处没有的名称')
  await top(page).getByRole('button', { name: '确认' }).click()
  await held('请输入隐患描述')
  await describe(page, '描述')
  await held('请选择安全员')
  await choose(page, '安全员', /李安全/)
  await held('请添加图片')
  await addPhotos(page, [picture(1), picture(2), picture(3)])
  await expect(thumbnails(page)).toHaveCount(3)
  await addPhotos(page, [picture(4), picture(5), picture(6), picture(7)])
  await expect(said(page)).toHaveText('只能上传5张照片')
  await expect(thumbnails(page)).toHaveCount(3)
  await held('请选择隐患分类')
  await choose(page, '隐患分类', '电气安全')
  await held('请输入正确的整改天数')
  expect(house.calls('subMitaddSaveNew')).toEqual([])
  await choose(page, '整改天数', '1')
  await submit(page)
  await expect
    .poll(() => house.calls('subMitaddSaveNew').map(({ data }) => data.hiddenDangerName))
    .toEqual(['别处没有的名称'])
})

test('a refused or lost record stays in the form, and the next try files one', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, FIRST, '隐患录入')
  await fillDanger(page)
  house.fault('subMitaddSaveNew', { refuse: '系统维护中', times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('添加失败系统维护中')
  await house.stop()
  await submit(page)
  await expect(said(page)).toHaveText('网络连接失败')
  await house.restart()
  await expect(top(page).getByPlaceholder('请填写隐患描述')).toHaveValue('配电箱前堆了两桶油漆')
  await expect(thumbnails(page)).toHaveCount(1)
  house.fault('subMitaddSaveNew', { delay: 600 })
  // Our server has forgotten what became of it.
  await submit(page)
  await expect(said(page)).toHaveText('结果不明，请先查看列表')
  const button = top(page).getByRole('button', { name: '提交' })
  await button.dispatchEvent('click')
  await button.dispatchEvent('click')
  await expect(said(page)).toHaveText('添加成功')
  expect(house.calls('subMitaddSaveNew').filter(({ reply }) => (reply as any).code === 0)).toHaveLength(1)

  // Found in no department, it's among the finder's all the same.
  await openButton(house, page, FIRST, '我发现的隐患')
  await top(page).getByText('集团公司', { exact: true }).click()
  await expect(top(page)).toHaveAttribute('data-route', /my-trouble-list_qoz$/)
  await expect(card(page, '配电箱前堆放杂物')).toBeVisible()
})

test('the forms for the environment choose from its own lists', async ({ house, page }) => {
  await house.login(page)
  const asked = (name: EndpointName) => expect.poll(() => house.calls(name).at(-1)?.data)
  await openButton(house, page, FIRST, '环保隐患录入')
  await expect(top(page).getByRole('heading')).toHaveText('环保隐患录入')
  await asked('getYHDJ').toEqual({ levelType: '3' })
  await asked('getEhsHiddenDangerClass').toEqual({ dictValue: '3' })
  await asked('getEhsHdBreakTypeList').toEqual({ typeClass: '3' })
  await page.goBack()
  await openButton(house, page, FIRST, '环保违章录入')
  await expect(top(page).getByRole('heading')).toHaveText('环保违章录入')
  await asked('getYHDJ').toEqual({ levelType: '4' })
  await asked('getEhsBreakRulesClass').toEqual({ dictValue: '4' })
  await asked('getEhsHdBreakTypeList').toEqual({ typeClass: '4' })
  await asked('getCLFS').toEqual({ punishStandardType: '2' })
})

test('of two departments only the second one’s officers are offered, and a new company starts anew', async ({
  house,
  page,
}) => {
  await house.login(page)
  await openButton(house, page, FIRST, '环保隐患录入')
  await choose(page, '部门', '信息部')
  house.fault('selectAcceptorName', { delay: 700, times: 1 })
  await choose(page, '部门', '机加工厂')
  await choose(page, '部门', '财务部')
  await page.waitForTimeout(900)
  await top(page)
    .getByRole('button', { name: /^安全员：/ })
    .click()
  await expect(top(page).getByRole('option')).toHaveText(['(财务部)李安全'])
  await top(page).getByRole('option').click()
  await choose(page, '公司', '供销公司')
  await shows(page, '部门', '请选择')
  await choose(page, '安全员', '(供销公司)严安全')
})

test('grades that come late follow the days, and a name brings its own', async ({ house, page }) => {
  await house.login(page)
  house.fault('getYHDJ', { status: 502, times: 2 })
  await openButton(house, page, FIRST, '隐患录入')
  await choose(page, '整改天数', '3')
  await top(page)
    .getByRole('button', { name: /^请选择隐患名称：/ })
    .click()
  await expect(top(page).getByRole('dialog')).toContainText('加载失败')
  expect(house.calls('getYHDJ')).toHaveLength(2)
  await page.goBack()
  // They come with the line, and the names with them.
  await findLine(page)
  await shows(page, '隐患等级', '较大隐患')
  await nameFromCatalogue(page, '机械设备', '急停按钮失灵')
  await shows(page, '隐患等级', '重大隐患')
})

test('a violation is filed against the person who is typed now', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, FIRST, '违章录入')
  await nameFromCatalogue(page, '违章作业', '高处作业未系安全带')
  await shows(page, '处理方式', '纠章处理')
  await choose(page, '处理方式', '培训教育')
  await shows(page, '违章等级', '一般违章')
  await choose(page, '处理方式', '立即整改')
  await expect(top(page).getByText('整改期限:')).toBeHidden()
  await choose(page, '违章等级', '较大违章')
  await shows(page, '处理方式', '纠章处理')
  await expect(top(page).getByText('整改期限:')).toBeVisible()
  await choose(page, '处理方式', '纠章处理')
  await shows(page, '违章等级', '重大违章')
  await describe(page, '平台上未系安全带')
  await choose(page, '安全员', /李安全/)
  await addPhotos(page, [picture(5)])
  await submit(page)
  await expect(said(page)).toHaveText('请选择违章单位')

  await top(page).getByText('本部门').click()
  const field = top(page).getByPlaceholder('请输入员工号')
  await field.pressSequentially('陈车工', { delay: 60 })
  const dialog = top(page).getByRole('alertdialog')
  await expect(dialog).toContainText('员工号: 100109')
  await expect(dialog).toContainText('本年度违章次数: 0')
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(field).toHaveValue('100109')
  await page.waitForTimeout(700)
  expect(house.calls('setUserIdDeptByEmpNoOrName')).toHaveLength(1)

  // Somebody else: the one found before is forgotten at once, and a late answer about an earlier text too.
  house.fault('setUserIdDeptByEmpNoOrName', { delay: 900, times: 1 })
  await field.fill('王整改')
  await expect(top(page).getByText('机加工厂')).toBeHidden()
  await expect.poll(() => house.calls('setUserIdDeptByEmpNoOrName').length).toBe(2)
  await field.fill('a/b?')
  await expect(said(page)).toHaveText('未找到该员工')
  await page.waitForTimeout(600)
  await expect(dialog).toBeHidden()
  expect(house.calls('setUserIdDeptByEmpNoOrName').at(-1)!.params.userId).toBe('a/b?')
  await submit(page)
  await expect(said(page)).toHaveText('请输入正确的员工号再次查询')
  await field.fill('')
  await page.waitForTimeout(600)
  expect(house.calls('setUserIdDeptByEmpNoOrName')).toHaveLength(3)

  house.fault('setUserIdDeptByEmpNoOrName', { status: 502, times: 1 })
  await field.fill('100109')
  await top(page).getByRole('button', { name: '重新加载' }).click()
  await dialog.getByRole('button', { name: '取消' }).click()
  await submit(page)
  await expect(said(page)).toHaveText('添加成功')
  expect(house.calls('subMitaddSaveNew')[0].data).toEqual({
    companyId: '1',
    factoryId: '',
    workAreaId: '',
    groupId: '',
    deptId: 1,
    acceptorId: '100101',
    hiddenDangerName: '高处作业未系安全带',
    hiddenDangerLevelId: '122',
    breakRulesClass: '1201',
    hiddenDangerContent: '平台上未系安全带',
    punishStandardId: '141',
    rectifyTime: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/),
    breakUserId: '100109',
    breakDeptId: '10005',
    deptType: '1',
    beforeImgStr: sentPhotos([picture(5)]),
    findUser: '100002',
    hiddenDangerType: '2',
  })
})

test('the second server takes a violation of an outside person', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, SECOND, '违章录入')
  // An employee is known by number only, and the number stays as it was typed.
  await top(page).getByText('本部门').click()
  const employee = top(page).getByPlaceholder('请输入员工号')
  await employee.fill('105101 ')
  await top(page).getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await expect(employee).toHaveValue('105101 ')
  expect(house.calls('setUserIdDeptByEmpNo').map(({ params }) => params)).toEqual([{ userNo: '105101' }])
  house.fault('setUserIdDeptByEmpNo', { reply: { userId: '105999', userName: '新员工' } })
  await employee.fill('105999')
  await expect(said(page)).toHaveText('改员工在系统部门尚未录入')

  await top(page).getByPlaceholder('请输入违章名称').fill('带压拆卸')
  await describe(page, '试验台带压拆接头')
  await choose(page, '安全员', /钱安全/)
  await choose(page, '违章分类', '作业违章')
  await addPhotos(page, [picture(8)])
  await top(page).getByText('第三方').click()
  await choose(page, '选择违章单位', '恒力液压检修队')
  await top(page).getByPlaceholder('请输入违章人名字').fill('老周')
  // A firm that isn't shown any more is not the one that is meant.
  house.fault('partyTheThird', { reply: [{ id: '591', companyName: '蓝盾保安服务公司' }], times: 1 })
  await top(page).getByText('本部门').click()
  await top(page).getByText('第三方').click()
  await shows(page, '选择违章单位', '请选择')
  await submit(page)
  await expect(said(page)).toHaveText('请选择违章单位')
  await top(page).getByText('本部门').click()
  await top(page).getByText('第三方').click()
  await shows(page, '选择违章单位', '恒力液压检修队')
  const inAWeek = await page.evaluate(() => new Date(Date.now() + 7 * 86_400_000).toLocaleDateString('sv'))
  await setDay(top(page), '整改期限', inAWeek)
  await submit(page)
  await expect(said(page)).toHaveText('添加成功')
  expect(house.calls('subMitaddSave')[0].data).toMatchObject({
    companyId: '1',
    deptType: '2',
    breakUserId: '老周',
    breakDeptId: '592',
    hiddenDangerType: '2',
    punishStandardId: '540',
    rectifyTime: inAWeek,
  })
})

const openWith = (page: Page, path: string, item: object) =>
  page.evaluate(
    ([path, cdata]) =>
      (document.querySelector('#app') as any).__vue_app__.config.globalProperties.navTo(
        `/pages/business/service/${path}?cdata=${encodeURIComponent(cdata)}`,
      ),
    [path, JSON.stringify(item)],
  )

/** What the first server answers when nothing but its address is asked. */
async function ask(house: House, path: string): Promise<any> {
  const { body } = await house.demo.answer({ method: 'GET', url: `/ehs1/${path}`, headers: {} })
  return JSON.parse(String(body))
}
/** The first open item of a task of the ordinary employee, as its check page hands it on. */
async function openItem(house: House, riskName: string, inspectionType = 2) {
  const { list } = await ask(house, 'app/ehs/ehsInspectionLog/getInspectionLogTaskList/100002/1/0/10')
  const { riskId, inspectionLogId } = list.find((task: any) => task.riskName === riskName)
  const query = `riskId=${riskId}&inspectionUserId=100002&inspectionLogId=${inspectionLogId}`
  const { inspLogContents } = await ask(house, `app/ehs/ehsInspectionLog/getNowUserInspectionLogMsgByRiskId?${query}`)
  const [{ inspectionLogContentId: clickLogContentId, riskContentId }] = inspLogContents
  const clickInspectionLogId = inspectionLogId
  return { riskId, clickLogContentId, clickInspectionLogId, riskContentId, riskTaskId: inspectionLogId, inspectionType }
}

test('an inspected item is reported as faulty only when its danger is filed', async ({ house, page }) => {
  await house.login(page)
  const item = { riskId: 'R7', riskContentId: 'C1', clickLogContentId: 'L1', riskTaskId: 'T 1&2', inspectionType: 2 }
  await openWith(page, 'YHLR/yhlr_qoz', item)
  await fillDanger(page)
  house.fault('subMitaddSaveNew', { reply: { code: 1, returnMessage: '该区域已停用' }, times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('该区域已停用')
  house.fault('subMitaddSaveNew', { lose: true, times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('网络连接失败')
  expect(house.calls('spotCheckMsgNew')).toEqual([])

  // The record is there as it was, the item's report is lost: only the report is made up for.
  await describe(page, '已经搬走了')
  house.fault('spotCheckMsgNew', { drop: true })
  await submit(page)
  await expect(said(page)).toHaveText('网络连接失败')
  // What is filed can't be corrected any more, nor can it become another finding.
  await expect(top(page)).toContainText('记录已提交，不能再修改。请重新提交检查结果。')
  const reached = top(page)
    .getByPlaceholder('请填写隐患描述')
    .evaluate(field => (field.focus(), document.activeElement === field))
  expect(await reached).toBe(false)
  house.fault('spotCheckMsgNew', { reply: 2 })
  await submit(page)
  await expect(top(page).getByRole('alertdialog')).toContainText('恭喜您已经巡检完成')
  expect(house.calls('subMitaddSaveNew').map(({ data }) => data.riskId)).toEqual(['R7', 'R7'])
  expect(house.calls('spotCheckMsgNew').at(-1)!.data).toMatchObject({
    riskId: 'R7',
    inspectionLogContentId: 'L1',
    inspectionLogId: '',
    riskTaskId: 'T 1&2',
    inspectionResult: '2',
    inspectionType: '2',
    hiddenDangerName: '配电箱前堆放杂物',
    hiddenDangerContent: '已经搬走了',
    scenePhotosStr: sentPhotos([picture(1)]),
  })
  await top(page).getByRole('button', { name: '确定' }).click()
  await expect(top(page)).toHaveAttribute('data-route', /rw_qingdan\/xj_detail$/)
  await page.goBack()
  await expect(top(page)).toHaveAttribute('data-route', /rw_qingdan\/rw_list$/)
  await page.goBack()
  await expect(top(page)).toHaveAttribute('data-route', /index/)
})

test('the older environmental form files an ordinary danger and leads back to the scanned risk point', async ({
  house,
  page,
}) => {
  await house.login(page)
  await openWith(page, 'YHLR/yhlr_hb_qoz', { ...(await openItem(house, '油料库', 1)), riskId: 'R 9' })
  await nameFromCatalogue(page, '废水废气', '除尘设备停用')
  await shows(page, '隐患等级', '重大隐患')
  await describe(page, '三号除尘器没有开')
  await choose(page, '安全员', /李安全/)
  await addPhotos(page, [picture(1)])
  await choose(page, '整改天数', '1')
  await submit(page)
  await expect(top(page)).toHaveAttribute('data-route', /xj_detail$/)
  expect(house.console.findLast(line => line.includes('跳转页面'))).toContain(
    'xj_detail?scanQRResultId=R%209&inspectionType=1',
  )
  await page.goBack()
  await expect(top(page)).toHaveAttribute('data-route', /index/)

  const sent = (name: EndpointName) => house.calls(name).map(({ data }) => data)
  expect(sent('getComlist')).toEqual([])
  expect(sent('getYHDJ')).toEqual([{ levelType: '1' }])
  expect(sent('getEhsHiddenDangerClass')).toEqual([{}])
  expect(sent('getEhsHdBreakTypeList')).toEqual([{ typeClass: '3' }])
  expect(sent('selectAcceptorName')).toEqual([{ deptId: '1' }])
  expect(sent('subMitaddSaveNew')).toMatchObject([
    {
      companyId: '1',
      hiddenDangerName: '除尘设备停用',
      hiddenDangerLevelId: '110',
      hiddenDangerClass: '1301',
      hiddenDangerType: '1',
      changeDay: 1,
      riskId: 'R 9',
    },
  ])
})

test('a violation found at high-risk work is filed once, whatever becomes of its item', async ({ house, page }) => {
  await house.login(page)
  const place = { highriskLogId: 'H1', highriskTaskId: 'HT 2', highRiskcompanyId: '1', highRiskfactoryId: '10005' }
  const item = { ...place, highRiskdeptId: '1000501', highRiskContent: '动火 & 监护', inspectionType: 3 }
  await openWith(page, 'WZLR/wzlr_qoz', item)
  await nameFromCatalogue(page, '违章作业', '高处作业未系安全带')
  await describe(page, '平台上未系安全带')
  await choose(page, '安全员', /李安全/)
  await addPhotos(page, [picture(5)])
  await top(page).getByText('第三方').click()
  await choose(page, '选择违章单位', '顺通物流有限公司')
  await top(page).getByPlaceholder('请输入违章人名字').fill('老周')

  house.fault('spotHighRiskCheckMsg', { reply: 3, times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('违章录入失败，该部门没有安全员')

  // Whoever leaves before the answer comes is led nowhere.
  house.fault('spotHighRiskCheckMsg', { delay: 2500 })
  await submit(page)
  await expect.poll(() => house.calls('spotHighRiskCheckMsg').length).toBe(2)
  await leaveAnyway(page)
  await expect(top(page)).toHaveAttribute('data-route', /index/)
  await page.waitForTimeout(2500)
  await expect(top(page)).toHaveAttribute('data-route', /index/)

  expect(house.calls('subMitaddSaveNew')).toHaveLength(1)
  expect(house.calls('subMitaddSaveNew')[0].data).not.toHaveProperty('riskId')
  expect(house.calls('spotHighRiskCheckMsg')[0].data).toEqual({
    inspectionUserId: '100002',
    highriskLogId: 'H1',
    highRiskInspectionLogContentId: 'HT 2',
    highRiskContent: '动火 & 监护',
    deptId: '1000501',
    inspectionResult: '2',
  })
})

test('once its finding is filed, no step back leads to a form that could report the item as clean', async ({
  house,
  page,
}) => {
  await house.login(page)
  const item = await openItem(house, '高处检修作业')
  const below = ['rw_list_qoz', 'xj_detail_qoz', 'jcmx_qoz']
  const task = { ...item, scanQRResultId: item.riskId, cdata: item }
  const inspect = async () => {
    for (const name of below) await house.open(page, `/pages/business/service/wdxjrw/rw_qingdan/${name}`, task)
    await openWith(page, 'YHLR/yhlr_qoz', item)
    await fillDanger(page)
  }
  await inspect()
  await submit(page)
  await expect(top(page)).toHaveAttribute('data-route', /rw_qingdan\/xj_detail_qoz$/)
  expect(house.calls('spotCheckMsgNew').map(({ reply }) => reply)).toEqual([1])
  await page.goBack()
  await expect(top(page)).toHaveAttribute('data-route', /rw_list_qoz$/)

  // Nor does it while the answer is awaited.
  await inspect()
  house.fault('spotCheckMsgNew', { delay: 2500 })
  await submit(page)
  await expect.poll(() => house.calls('spotCheckMsgNew').length).toBe(2)
  await leaveAnyway(page)
  await expect(top(page)).toHaveAttribute('data-route', /rw_list_qoz$/)
})

test('five photos of a good camera make a record of less than two megabytes', async ({ house, page }, info) => {
  test.slow()
  await house.login(page)
  const photo = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(4000, 3000)
    const context = canvas.getContext('2d')!
    for (let spot = 0; spot < 60_000; spot++) {
      context.fillStyle = `hsl(${(spot * 47) % 360} 60% ${20 + (spot % 60)}%)`
      context.fillRect((spot * 7919) % 4000, (spot * 104729) % 3000, 26, 18)
    }
    const bytes = new Uint8Array(
      await (await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.92 })).arrayBuffer(),
    )
    return btoa(bytes.reduce((text, byte) => text + String.fromCharCode(byte), ''))
  })
  const file = info.outputPath('camera.jpg')
  await writeFile(file, photo, 'base64')
  expect((await stat(file)).size).toBeGreaterThan(1_000_000)
  await openButton(house, page, FIRST, '隐患录入')
  await fillDanger(page)
  await top(page).getByRole('button', { name: '删除照片1' }).click()
  await top(page).getByRole('button', { name: '确定' }).click()
  await addPhotos(page, Array<string>(5).fill(file))
  await submit(page)
  await expect(said(page)).toHaveText('照片处理中，请稍候')
  await expect(thumbnails(page)).toHaveCount(5, { timeout: 60_000 })
  await submit(page)
  await expect(said(page)).toHaveText('添加成功')
  const [{ raw, data }] = house.calls('subMitaddSaveNew')
  expect(data.beforeImgStr.split(',')).toHaveLength(5)
  expect(raw.length).toBeLessThan(2_000_000)
})
