import { choose } from '../fields'
import { expect, test } from '../house'

test('a step back answers a dialog with no, and closes a list of choices without leaving the form', async ({
  house,
  page,
}) => {
  await house.login(page, '100001')
  await house.tab(page, '我的').click()
  await page.getByText('退出登录').click()
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toContainText('确认退出登录吗?')
  await page.goBack()
  await expect(dialog).toBeHidden()
  await expect(house.tab(page, '我的')).toHaveAttribute('aria-current', 'page')

  await house.tab(page, '业务').click()
  await page.getByText('隐患录入', { exact: true }).first().click()
  const form = page.locator('.page--top')
  await form.getByPlaceholder('请填写隐患描述').fill('油管漏油')
  await form.getByRole('button', { name: '整改天数：' }).click()
  await expect(form.getByRole('listbox')).toBeVisible()
  await page.goBack()
  await expect(form.getByRole('listbox')).toBeHidden()
  await choose(page, '整改天数', '3')
  await expect(form.getByPlaceholder('请填写隐患描述')).toHaveValue('油管漏油')
})
