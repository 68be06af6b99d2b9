import { file } from '../../demo/kit'
import { openItem } from '../approvals/open'
import { expect, said, test, top } from '../house'
import { button } from '../steps'

test('what a colleague has written does nothing in the name of its reader', async ({ house, page }) => {
  await house.login(page, '100001')
  const call = house.url + '/erp/qozweb/door/updateDoorInfo?id=1'
  await page.route('http://copy.example/**', route => route.fulfill({ contentType: 'text/html', body: '登录' }))
  const form = `<form method="post" action="${call}"></form><script>document.forms[0].submit()</script>`
  house.fault('/outside/trap', { reply: file(form, 'text/html') })
  const text = `<img src="${call}"><a onclick="downFile('${call}', '说明.pdf')">说明.pdf</a>
    <a href="http://copy.example/login">请登录</a> <a href="${house.outside}/trap">通知</a> <a href="${house.url}/">回到首页</a>`
  house.fault('getUnApprovedDetail', {
    reply: { returnCode: '0', bean: { PROCESS_TITLE: '借款', NOTE: text }, object: [{ name: '备注', field: 'NOTE' }] },
    times: 1,
  })
  await openItem(page, 'JK')
  await button(page, '说明.pdf').click()
  await expect(said(page)).toHaveText('下载失败')

  await top(page).getByRole('link', { name: '请登录' }).click()
  await expect(page.getByRole('heading', { name: 'copy.example' })).toBeVisible()
  await page.goBack()
  const refused = page.waitForResponse(response => response.request().method() === 'POST' && response.url() === call)
  await top(page).getByRole('link', { name: '通知' }).click()
  expect((await refused).status()).toBe(403)
  // A step back may lead to what the frame had shown before.
  await button(page, '返回').click()

  await top(page).getByRole('link', { name: '回到首页' }).click()
  await expect(page.getByRole('status', { name: '加载中' })).toBeHidden()
  await expect(page.frameLocator('.page--top iframe').getByRole('button')).toHaveCount(0)
  await expect.poll(() => house.errors.splice(0).join()).toContain("frame-ancestors 'none'")
  await page.goBack()

  // "../" would lead from the folder of the pictures to whatever else the ERP does.
  const object = { id: 'TA1', beforeImprove: '/../../qozweb/door/updateDoorInfo?id=1' }
  house.fault('JYYW_leanheadDraftData', { reply: { returnCode: '0', object } })
  const pictures = page.waitForResponse(response => response.url() === call)
  await house.open(page, '/pages/business/service/JYYW/leanhead-detail', {
    type: 'JYTASBSP',
    data: { draftId: 'TA1' },
  })
  expect((await pictures).status()).toBe(403)
  expect(house.calls('/erp/qozweb/door')).toEqual([])
})
