import { choose } from '../fields'
import { expect, said, test, top } from '../house'

test('a manager gets marks for every item, exactly weighted', async ({ house, page }) => {
  await house.login(page, '100106')
  await house.open(page, '/pages/business/service/zgkh/zgkh')
  const view = top(page)
  await choose(view, '考核方案', '民主测评')
  const examinee = view.getByRole('article').filter({ hasText: '孙厂长' })
  const count = view.getByText('共计')
  await expect(examinee).toContainText('0')
  await expect(count).toHaveText('共计3人，未打分3人')

  await examinee.click()
  const sheet = view.getByRole('dialog')
  const save = sheet.getByRole('button', { name: '保 存' })
  await save.click()
  await expect(said(page)).toHaveText('存在0分项（即未打分）')
  await sheet.getByRole('slider', { name: '群众满意度' }).fill('85')
  await expect(sheet.getByText('80.50')).toBeVisible()
  await save.click()
  await expect(said(page)).toHaveText('存在0分项（即未打分）')
  await page.goBack()
  await expect(sheet).toBeHidden()
  await expect(view).toHaveAttribute('data-route', /zgkh$/)

  await examinee.click()
  await sheet.getByRole('slider', { name: '群众满意度' }).fill('71')
  await sheet.getByRole('slider', { name: '工作态度' }).fill('71')
  await sheet.getByRole('slider', { name: '工作态度' }).fill('70')
  await sheet.getByRole('slider', { name: '群众满意度' }).fill('70')
  await save.click()
  await expect(said(page)).toHaveText('打分项不能同时为70')
  await sheet.getByRole('slider', { name: '群众满意度' }).fill('85')
  expect(house.calls('updateScore')).toEqual([])
  house.fault('updateScore', { refuse: '考核已截止', times: 1 })
  await save.click()
  await expect(said(page)).toHaveText('考核已截止')
  await expect(sheet).toBeVisible()
  let answer = () => {}
  house.fault('getExamineeList', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await save.click()
  await expect(said(page)).toHaveText('保存成功')
  await expect(sheet).toBeHidden()
  await expect(examinee).toContainText('80.5')
  await expect(count).toHaveText('共计3人，未打分2人')
  // Opened again before the list is there, the marks are those that were saved.
  await examinee.click()
  await expect(sheet.getByRole('slider', { name: '群众满意度' })).toHaveValue('85')
  answer()
  expect(house.calls('updateScore').at(-1)!.data).toEqual({
    empNo: '100106',
    period: '202612',
    schemeId: 'F02',
    centerId: '10005',
    realId: '100104',
    roleId: 'R04',
    sumScore: '80.50',
    score1: '70',
    score2: '85',
  })
})
