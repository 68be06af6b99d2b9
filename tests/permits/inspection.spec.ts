import type { Page } from '@playwright/test'
import { describe, fillDanger, nameFromCatalogue } from '../ehs/forms'
import { choose } from '../fields'
import { asked, expect, said, test, top } from '../house'
import { addPhotos, card, openButton, picture, submit, thumbnails } from '../steps'

async function reportViolation(page: Page, [chapter, name]: string[], officer: RegExp, firm: string) {
  await top(page).getByText('灭火器摆放到位').click()
  await top(page).getByText('人的不安全行为', { exact: true }).click()
  await nameFromCatalogue(page, chapter, name)
  await describe(page, '平台上未系安全带')
  await choose(page, '安全员', officer)
  await addPhotos(page, [picture(5)])
  await top(page).getByText('第三方').click()
  await choose(page, '选择违章单位', firm)
  await top(page).getByPlaceholder('请输入违章人名字').fill('老周')
  await submit(page)
}

test('running work is inspected item by item, whatever is found', async ({ house, page }) => {
  test.slow()
  await house.login(page)
  await openButton(house, page, '高危作业', '高危巡检任务')
  await expect(top(page).getByRole('tab')).toHaveText(['未完成(2)', '已完成(0)', '已逾期(0)'])
  const start = card(page, 'GW-J-0031').getByRole('button', { name: '巡检' })
  const chooser = page.waitForEvent('filechooser')
  await start.click()
  await (await chooser).setFiles({ name: 'site.png', mimeType: 'image/png', buffer: picture(1) })
  const open = top(page).getByRole('img', { name: '未检查' })
  await expect(open).toHaveCount(3)
  await page.goBack()
  await start.click()
  await expect(open).toHaveCount(3)
  expect(house.calls('highRiskRecord_img').map(({ data }) => data.checkImgUrl)).toEqual([picture(1).toString('base64')])

  await top(page).getByText('监护人在场').click()
  await submit(page)
  await expect(open).toHaveCount(2)

  await top(page).getByText('安全带高挂低用').click()
  await top(page).getByText('物的不安全状态', { exact: true }).click()
  await fillDanger(page)
  await submit(page)
  await expect(open).toHaveCount(1)
  // No step back leads to a form that would report it as clean.
  await page.goBack()
  await expect(top(page)).toHaveAttribute('data-route', /inspectionHighRiskLog-list$/)
  await start.click()

  await reportViolation(page, ['违章作业', '高处作业未系安全带'], /李安全/, '顺通物流有限公司')
  await expect(top(page).getByRole('alertdialog')).toContainText('恭喜您已经巡检完成')
  await top(page).getByRole('button', { name: '确定' }).click()
  await expect(top(page).getByRole('img', { name: '已检查' })).toHaveCount(3)
  await page.goBack()
  await expect(top(page).getByRole('tab')).toHaveText(['未完成(1)', '已完成(1)', '已逾期(0)'])
  expect(house.calls('spotHighRiskCheckMsg').map(({ data, reply }) => [data.inspectionResult, reply])).toEqual([
    ['1', 1],
    ['2', 1],
    ['2', 2],
  ])
  expect(house.calls('subMitaddSaveNew').map(({ reply }) => reply)).toMatchObject([{ code: 0 }, { code: 0 }])
})

test('an inspection handed to another department waits for its reviewer and can be taken back', async ({
  house,
  page,
}) => {
  await house.login(page)
  await openButton(house, page, '高危作业（液压）', '高危巡检任务')
  const task = card(page, 'GW-Y-0012')
  await task.getByRole('button', { name: '查看' }).click()
  await expect(top(page)).toContainText('未检查/未全部检查完')
  await top(page).getByRole('button', { name: '巡检转移' }).click()
  await expect(top(page).getByRole('button', { name: /^责任人：(?!请选择|加载中)/ })).toBeVisible()
  house.fault('RecordqueryManagerUser', { reply: [], times: 1 })
  await choose(page, '部门', '售后服务部')
  await submit(page)
  await expect(said(page)).toHaveText('请选择责任人')
  await choose(page, '部门', '设备部')
  await choose(page, '责任人', '何维修')
  await submit(page)
  await asked(page).getByRole('button', { name: '确定' }).click()
  await expect(task).toContainText('待审核')
  expect(house.calls('inspectionTransfer').map(({ data }) => [data.subDeptId, data.inspectionUserId])).toEqual([
    ['10502', '105106'],
  ])
  await task.getByRole('button', { name: '撤销' }).click()
  await asked(page).getByRole('button', { name: '确定' }).click()
  await expect(task).not.toContainText('待审核')

  // Only 500 is a failure.
  await task.getByRole('button', { name: '查看' }).click()
  await top(page).getByRole('button', { name: '巡检转移' }).click()
  await expect(top(page).getByRole('button', { name: /^责任人：(?!请选择|加载中)/ })).toBeVisible()
  house.fault('inspectionTransfer', { reply: { code: 500 }, times: 1 })
  await submit(page)
  await expect(said(page)).toHaveText('服务器运行异常')
  house.fault('inspectionTransfer', { reply: { code: 1 }, times: 1 })
  await submit(page)
  await expect(asked(page)).toContainText('提交成功，等待审核')
})

test('what is found at work of the second company group is filed on its server', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, '高危作业（液压）', '高危巡检任务')
  const chooser = page.waitForEvent('filechooser')
  await card(page, 'GW-Y-0012').getByRole('button', { name: '巡检' }).click()
  await (await chooser).setFiles({ name: 'site.png', mimeType: 'image/png', buffer: picture(1) })
  await top(page).getByText('安全带高挂低用').click()
  await top(page).getByText('物的不安全状态', { exact: true }).click()
  await nameFromCatalogue(page, '现场环境', '通道堆放工件')
  await describe(page, '脚手架下堆着工件')
  await choose(page, '安全员', /钱安全/)
  await addPhotos(page, [picture(1)])
  await choose(page, '整改天数', '2')
  await submit(page)
  await expect(top(page).getByRole('img', { name: '未检查' })).toHaveCount(2)
  await reportViolation(page, ['作业违章', '带压拆卸接头'], /钱安全/, '恒力液压检修队')
  await expect(top(page).getByRole('img', { name: '未检查' })).toHaveCount(1)
  expect(house.calls('subMitaddSaveNew')).toMatchObject([
    { server: 'ehs2', reply: { code: 0 }, data: { hiddenDangerType: '1' } },
    { server: 'ehs2', reply: { code: 0 }, data: { hiddenDangerType: '2' } },
  ])
})

test('a finding is shown with the rows of its kind, its unit and its state', async ({ house, page }) => {
  await house.login(page)
  const photo = picture(3).toString('base64')
  const danger = {
    ...{ id: '1', levelType: 1, deptLevel: 3, status: 6, companyName: '集团公司', factoryName: '机加工厂' },
    ...{ workAreaName: '车工工区', hiddenDangerName: '脚手板松动', userName: '王整改', aImg: null },
    beforeImgStr: [photo, photo, photo].join(),
    ehsHiiddenDangerLog: [{ userName: '张伟', data1: '隐患录入' }],
  }
  const open = () => house.open(page, '/pages/business/service/GWZY/highRiskinspectionAssigned', { Id: '1' })
  house.fault('ehsHiddenTroubleAccountGetDangerById', { reply: danger })
  await open()
  await expect(top(page).getByRole('listitem')).toHaveText(/张伟操作： 隐患录入时间 无/)
  await expect(thumbnails(page)).toHaveCount(3)
  for (const row of ['工区', '整改信息', '整改期限']) await expect(top(page)).toContainText(row)
  for (const row of ['班组', '违章部门', '违章人员', '整改责任人', '整改后图片', '整改措施'])
    await expect(top(page)).not.toContainText(row)
  await page.goBack()

  house.fault('ehsHiddenTroubleAccountGetDangerById', {
    reply: { ...danger, levelType: 2, deptLevel: 4, status: 1, breakDeptName: '设备部', breakUserName: '何维修' },
  })
  await open()
  for (const row of ['班组', '设备部', '何维修', '王整改']) await expect(top(page)).toContainText(row)
})
