import type { Page } from '@playwright/test'
import { png } from '../../demo/png'
import { setDay } from '../fields'
import { expect, leaveAnyway, said, test, top, type House } from '../house'
import { tap } from '../steps'

const recognition = '/erp/qozweb/pxmOcr/invoiceOcr'
const lastSaved = (house: House) => house.calls('invoice_pxm_save').at(-1)!.data
const field = (page: Page, name: string) => top(page).getByRole('textbox', { name, exact: true })

async function upload(page: Page, buffer: Buffer) {
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '上传')
  await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer })
}
const photograph = (page: Page, width: number, height: number) =>
  upload(
    page,
    png(width, height, () => [240, 240, 230]),
  )

test('a taxi receipt is recognised, corrected, saved as one invoice, and deleted', async ({ house, page }) => {
  await house.login(page)
  await house.open(page, '/pages/business/service/invoice/invoice', { code: 'WDFPPXM' })
  await expect(top(page).getByRole('article')).toHaveCount(2)
  house.fault(recognition, { refuse: '识别服务繁忙', times: 1 })
  await photograph(page, 600, 800)
  await expect(said(page)).toHaveText('识别服务繁忙')
  await tap(page, '保存')
  await expect(said(page)).toHaveText('识别失败,请重试')
  await tap(page, '重新加载')
  await expect(top(page).getByText('出租车发票')).toBeVisible()
  await expect(field(page, '上下车时间')).toHaveValue('08:12-08:41')
  await expect(field(page, '金额')).toHaveValue('¥23.50')
  expect(house.calls('invoice_pxm_save')).toEqual([])

  // Corrected after a lost answer it stays one invoice, which can be changed further.
  house.fault('invoice_pxm_save', { lose: true, times: 1 })
  await tap(page, '保存')
  await expect(said(page)).toHaveText('网络连接失败')
  await field(page, '金额').fill('')
  await tap(page, '保存')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  const listed = top(page).getByRole('article').filter({ hasText: '出租车发票' })
  await setDay(top(page), '日期', '2026-12-21')
  await tap(page, '保存')
  await expect(said(page)).toHaveText('保存成功')
  expect(lastSaved(house)).toEqual({
    id: expect.stringMatching(/^\d+$/),
    invoice_code: '141002612345',
    invoice_number: '20731558',
    invoiceDate: '2026-12-21',
    taxiReceipt_up_below_time: '08:12-08:41',
    invoiceMoney: '¥0.00',
  })
  await field(page, '金额').fill('¥20')
  await tap(page, '保存')
  await expect.poll(() => lastSaved(house).invoiceMoney).toBe('¥20')

  await page.goBack()
  await expect(listed).toHaveCount(1)
  await expect(listed).toContainText('出租车发票(未使用)')
  await expect(listed).toContainText('¥20')
  await listed.click()
  house.fault('invoice_pxm_delete', { reply: { returnCode: -1, returnMessage: '已用于报销' }, times: 1 })
  await tap(page, '删除')
  await tap(page, '取消')
  expect(house.calls('invoice_pxm_delete')).toEqual([])
  await tap(page, '删除')
  await tap(page, '确定')
  await expect(said(page)).toHaveText('已用于报销')
  await tap(page, '删除')
  await tap(page, '确定')
  await expect(top(page).getByText('删除成功')).toBeVisible()
  await tap(page, '确定')
  await expect(top(page).getByRole('article')).toHaveCount(2)
  await expect(listed).toHaveCount(0)

  await top(page).getByRole('article').first().click()
  house.fault('invoice_pxm_delete', { reply: { returnCode: 1 }, times: 1 })
  await tap(page, '删除')
  await tap(page, '确定')
  await expect(top(page).getByText('删除成功')).toBeVisible()
  await tap(page, '确定')

  // Whoever leaves meanwhile hears of it too.
  await top(page).getByRole('article').first().click()
  let taken = () => {}
  house.fault('invoice_pxm_delete', { delay: new Promise<void>(done => (taken = done)), times: 1 })
  await tap(page, '删除')
  await tap(page, '确定')
  await leaveAnyway(page)
  taken()
  await expect(said(page)).toContainText('删除成功')
})

test('a train ticket and a stored VAT invoice are saved as they were written', async ({ house, page }) => {
  await house.login(page)
  await house.open(page, '/pages/business/service/invoice/invoice')
  await photograph(page, 3000, 2000)
  await expect(field(page, '车次')).toHaveValue('G2003')
  const [{ files }] = house.calls(recognition)
  expect([files[0].field, files[0].type]).toEqual(['uploadkey_1', 'image/jpeg'])
  const size = await page.evaluate(
    async bytes => {
      const { width, height } = await createImageBitmap(new Blob([new Uint8Array(bytes)]))
      return [width, height]
    },
    [...files[0].bytes],
  )
  expect(size).toEqual([1200, 800])
  await expect(field(page, '发票号码')).toHaveCount(0)
  await tap(page, '保存')
  await expect(said(page)).toHaveText('保存成功')
  expect(lastSaved(house)).toMatchObject({
    empNo: '100002',
    deptNo: '10503',
    invoiceName: '火车票',
    invoiceTypeCode: 'hcInvoice',
    invoice_number: 'D065231',
    trainTicket_go_date: '2026年12月15日07:46',
  })

  await page.goBack()
  await expect(top(page).getByRole('article')).toHaveCount(3)
  house.fault('invoice_pxm_getDetail', { refuse: '系统繁忙', times: 1 })
  await top(page).getByText('增值税普通发票').click()
  await expect(said(page)).toHaveText('系统繁忙')
  await tap(page, '保存')
  await expect(said(page)).toHaveText('加载失败')
  expect(house.calls('invoice_pxm_save')).toHaveLength(1)
  await tap(page, '重新加载')
  await expect(top(page).getByText('增值税专用发票')).toBeVisible()
  await field(page, '税率').fill('6%')
  await tap(page, '保存')
  await expect(said(page)).toHaveText('保存成功')
  expect(lastSaved(house)).toMatchObject({ id: '01', invoice_taxRate: '6', invoiceMoney: '¥1130.00' })
  expect(lastSaved(house)).not.toHaveProperty('empNo')
})

test('a photo that shows no known invoice is not saved', async ({ house, page }) => {
  await house.login(page)
  await house.open(page, '/pages/business/service/invoice/invoice')
  await upload(page, Buffer.from('no picture'))
  await expect(said(page)).toContainText('无法识别该图片格式')
  await photograph(page, 400, 400)
  await expect(top(page).getByText('识别失败,无效的票据类型,请重试')).toBeVisible()
  await tap(page, '确定')
  await tap(page, '保存')
  await expect(said(page)).toHaveText('识别失败,请重试')
  expect(house.calls('invoice_pxm_save')).toEqual([])
})
