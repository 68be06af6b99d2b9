import type { Page } from '@playwright/test'
import { expect, said, test, top, type House } from '../house'
import { addPhotos, button, card, picture, sentPhotos, tab, thumbnails } from '../steps'
import { FIRST, openEntry } from './open'

const BATCH = '新员工三级安全教育'
const row = (page: Page, name: string) => top(page).getByRole('row').filter({ hasText: name })
const question = (page: Page) => top(page).getByRole('alertdialog')
const mark = (page: Page, group: string, result: string) =>
  top(page).getByRole('radiogroup', { name: group, exact: true }).getByText(result, { exact: true }).click()

async function openBatch(house: House, page: Page) {
  await openEntry(house, page, FIRST, '三级安全教育')
  await card(page, BATCH).getByRole('button', { name: '考试信息' }).click()
}
/** From the batch, to which every change leads back. */
async function openTrainee(page: Page) {
  await tab(page, '参与人明细').click()
  await row(page, '喻学徒').click()
  await expect(top(page).getByText('是否发送微信通知')).toBeVisible()
}
async function name(page: Page, person: string, unit: string) {
  await button(page, '下一级考试负责人：请选择').click()
  await top(page)
    .getByRole('button', { name: /^(部门|工区)：请选择$/ })
    .first()
    .click()
  await page.getByRole('option', { name: unit }).click()
  await button(page, '查询').click()
  await row(page, person).click()
  await expect(button(page, `下一级考试部门：${unit}`)).toBeVisible()
}

async function addTrainee(house: House, page: Page, photos: Buffer[]) {
  await openBatch(house, page)
  await tab(page, '参与人明细').click()
  await button(page, '添加人员信息').click()
  await top(page).getByPlaceholder('请输入考生姓名').fill('喻学徒')
  await top(page).getByPlaceholder('请输入考生工号').fill('100114')
  await addPhotos(page, photos)
  await expect(thumbnails(page)).toHaveCount(photos.length)
  await name(page, '谢培训', '机加工厂')
}

test('a trainee goes through three levels, each in the hands of whom the one before named', async ({
  house,
  phoneOf,
}) => {
  const company = await phoneOf('100111')
  const photos = [picture(20), picture(120)]
  await addTrainee(house, company, photos)
  await button(company, '保存').click()
  await expect(said(company)).toHaveText('提交成功')
  await tab(company, '参与人明细').click()
  await expect(row(company, '喻学徒')).toContainText('未考试')
  expect(house.calls('teThreeLevelUseraddSave').at(-1)!.data).toMatchObject({
    imgStr: sentPhotos(photos),
    isQualified: '1',
    isQualified2: '1',
    isSendWX: '1',
    threeLevelUserId: '',
    chargeUserId: '100112',
    chargeDeptId: '10005',
  })

  const department = await phoneOf('100112')
  await openBatch(house, department)
  await openTrainee(department)
  await addPhotos(department, [picture(40)])
  await mark(department, '是否合格', '不合格')
  await addPhotos(department, [picture(50)], 1)
  await name(department, '邹班长', '车工工区')
  await button(department, '保存').click()
  await expect(said(department)).toHaveText('提交成功')

  const workArea = await phoneOf('100113')
  await openBatch(house, workArea)
  await openTrainee(workArea)
  await expect(top(workArea).getByText('下一级考试负责人')).toBeHidden()
  await addPhotos(workArea, [picture(60)])
  await mark(workArea, '是否合格', '合格')
  await button(workArea, '保存').click()
  await expect(said(workArea)).toHaveText('提交成功')

  await openTrainee(company)
  await button(company, '完结').click()
  const complete = async () => {
    await button(company, '保存').click()
    await expect(question(company)).toContainText('确定要完结考试信息吗?')
    await question(company).getByRole('button', { name: '确定' }).click()
  }
  await complete()
  await expect(said(company)).toHaveText('请选择图片')
  await addPhotos(company, [picture(80)])
  house.fault('teThreeLevelUserEndUser', { lose: true, times: 1 })
  await complete()
  await expect(said(company)).toHaveText('提交失败: 网络连接失败')
  await addPhotos(company, [picture(85)])
  await complete()
  await expect(said(company)).toHaveText('上一次的内容已保存，之后的改动没有保存')

  for (const page of [company, department, workArea]) {
    await openTrainee(page)
    await expect(thumbnails(page)).toHaveCount(page === workArea ? 1 : 2)
    for (const gone of ['保存', '删除', '完结', '添加照片']) await expect(button(page, gone)).toBeHidden()
  }

  const trainee = await phoneOf('100114')
  await openEntry(house, trainee, FIRST, '我的安全教育培训记录')
  await button(trainee, '三级安全教育').click()
  await expect(top(trainee).getByText('分厂级考试负责人')).toBeVisible()
  await expect(top(trainee).getByText('谢培训')).toBeVisible()
  await expect(top(trainee).getByText('不合格', { exact: true })).toBeVisible()
  await expect(thumbnails(trainee)).toHaveCount(4)
})

test('saved again, a new trainee stays one; stored photos stay, or nothing is saved', async ({ house, phoneOf }) => {
  const page = await phoneOf('100111')
  const photos = [picture(20), picture(120)]
  await addTrainee(house, page, photos)
  house.fault('teThreeLevelUseraddSave', { refuse: '系统维护中', times: 1 })
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('系统维护中')
  house.fault('teThreeLevelUseraddSave', { lose: true, times: 1 })
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('提交失败: 网络连接失败')
  await mark(page, '是否合格', '不合格')
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  expect(house.calls('teThreeLevelUseraddEdit')).toEqual([])
  expect(house.calls('teThreeLevelUseraddSave')).toHaveLength(2)

  // A photo of the batch that is still to be saved outlasts changes of its trainees.
  await tab(page, '基本信息').click()
  await addPhotos(page, [picture(200)])
  await openTrainee(page)
  await expect(thumbnails(page)).toHaveCount(2)
  const changes = house.calls('teThreeLevelUseraddEdit').length
  for (const fault of [{ status: 404 }, { reply: '登录已过期' }]) {
    house.fault('/ehs1/profile/threelevel/', fault)
    await button(page, '保存').click()
    await expect(said(page)).toHaveText('提交失败: 照片加载失败')
    await expect(said(page)).toBeHidden()
  }
  house.fault('/ehs1/profile/threelevel/', {})
  expect(house.calls('teThreeLevelUseraddEdit')).toHaveLength(changes)
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('提交成功')
  expect(house.calls('teThreeLevelUseraddEdit').at(-1)!.data).toMatchObject({
    imgStr: sentPhotos(photos),
    isQualified: '1',
  })

  await openTrainee(page)
  await button(page, '删除').click()
  await question(page).getByRole('button', { name: '确定' }).click()
  await expect(said(page)).toHaveText('提交成功')
  await tab(page, '参与人明细').click()
  await expect(row(page, '陈车工')).toBeVisible()
  await expect(row(page, '喻学徒')).toBeHidden()
  await tab(page, '基本信息').click()
  await expect(thumbnails(page)).toHaveCount(1)
  // However much was changed, one step leads back to the list.
  await page.goBack()
  await expect(card(page, BATCH)).toBeVisible()
})

test('a batch keeps its photos; saved twice they are one record', async ({ house, phoneOf }) => {
  const page = await phoneOf('100111')
  // People who didn't load don't take the level away.
  house.fault('queryThreeLevelUserListByLoginUserId', { status: 503, times: 1 })
  await openBatch(house, page)
  await tab(page, '参与人明细').click()
  await top(page).getByRole('button', { name: '重新加载' }).click()
  await expect(button(page, '添加人员信息')).toBeVisible()
  await tab(page, '基本信息').click()
  const save = async (answer: string) => {
    await button(page, '保存').click()
    await question(page).getByRole('button', { name: answer }).click()
  }
  await save('取消')
  await expect(said(page)).toHaveText('您已取消')
  const [first, second] = [picture(30), picture(130)]
  // The new record's id doesn't come at first.
  house.fault('queryThreeLevelRecordByIdLevel', { status: 503, times: 1 })
  for (const photo of [first, second]) {
    await addPhotos(page, [photo])
    await save('确定')
    await expect(said(page)).toHaveText('保存成功')
    await expect(said(page)).toBeHidden()
  }
  const [created, changed] = house.calls('teThreeLevelRecordaddSave').map(({ data }) => data)
  expect(created).toMatchObject({ recordLevel: '1', img1: sentPhotos([first]), img2: '', threeLevelRecordId1: '' })
  expect(changed).toMatchObject({ img1: sentPhotos([first, second]), img2: '' })
  expect(changed.threeLevelRecordId1).toBeTruthy()

  // People who can't be asked for anew stay in view.
  house.fault('queryThreeLevelUserListByLoginUserId', { refuse: '数据库忙' })
  await save('确定')
  await tab(page, '参与人明细').click()
  await button(page, '重新加载').click()
  await expect(said(page)).toHaveText('数据库忙')
  await expect(row(page, '陈车工')).toBeVisible()

  await page.goBack()
  await card(page, BATCH).getByRole('button', { name: '考试信息' }).click()
  await expect(thumbnails(page)).toHaveCount(2)
})
