import { FIRST } from '../ehs/forms'
import { expect, said, test, top } from '../house'
import { openButton, submit } from '../steps'

test.use({ viewport: { width: 640, height: 360 } })

test('a field that is still missing comes into view', async ({ house, page }) => {
  await house.login(page)
  await openButton(house, page, FIRST, '隐患录入')
  const name = top(page).getByRole('button', { name: /^请选择隐患名称/ })
  await top(page).getByText('添加照片').hover()
  await page.mouse.wheel(0, 2000)
  await expect(name).not.toBeInViewport()
  await submit(page)
  await expect(said(page)).toHaveText('请输入隐患名称')
  await expect(name).toBeInViewport({ ratio: 1 })
})
