// The companies' servers at addresses of their own, as in an installation: ours only passes the calls on.
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { buffer } from 'node:stream/consumers'
import { makeDemo } from '../../demo/index'
import { png } from '../../demo/png'
import { startServer } from '../../server/app'
import { mounts } from '../../server/mounts'
import { openItem } from '../approvals/open'
import { expect, House, said, test as base, top } from '../house'
import { button } from '../steps'

const test = base.extend({
  house: async ({ page }, use) => {
    const demo = makeDemo()
    const behind = createServer(async (request, response) => {
      const { method = '', url = '', headers } = request
      const answer = await demo.answer({ method, url, headers, body: await buffer(request) })
      response.writeHead(answer.status, { ...answer.headers, 'content-type': answer.type }).end(answer.body)
    })
    await new Promise<void>(done => behind.listen(0, '127.0.0.1', done))
    const root = `http://127.0.0.1:${(behind.address() as AddressInfo).port}`
    const upstreams = Object.fromEntries(Object.entries(mounts).map(([name, { path }]) => [name, root + path]))
    const server = await startServer({ port: 0, dist: process.env.DIST_DIR, upstreams })
    await use(new House(demo, server))
    await page.close()
    await server.close()
    behind.close()
  },
})

test('an approval with its attachment, a photo and the CRM go through our server', async ({ house, page }) => {
  await house.login(page, '100001')
  await openItem(page, 'JK')
  const saved = page.waitForEvent('download')
  await button(page, '借款说明 (第1版).pdf').click()
  expect((await saved).suggestedFilename()).toBe('借款说明 (第1版).pdf')
  await page.getByRole('dialog', { name: '借款说明' }).getByRole('button', { name: '关闭' }).click()
  await button(page, '同意').click()
  await expect(said(page)).toHaveText('审批成功')
  expect(house.calls('updateAuditType')).toHaveLength(1)

  await house.open(page, '/pages/business/service/invoice/invoice', { code: 'WDFPPXM' })
  const chooser = page.waitForEvent('filechooser')
  await button(page, '上传').click()
  const receipt = png(600, 800, () => [240, 240, 230])
  await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer: receipt })
  await expect(top(page).getByText('出租车发票')).toBeVisible()
  await button(page, '保存').click()
  await expect(said(page)).toHaveText('保存成功')
  await page.goBack()
  const picture = top(page).locator('article img').first()
  await expect.poll(() => picture.evaluate(({ naturalWidth }: HTMLImageElement) => naturalWidth)).toBeGreaterThan(0)

  await house.open(page, '/pages/index/index')
  await house.enterCrm(page)
  expect(house.calls('/crm/').length).toBeGreaterThan(0)
})
