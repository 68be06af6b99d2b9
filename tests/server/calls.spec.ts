import { connect, createServer, type AddressInfo } from 'node:net'
import { page as pageOf, Reply } from '../../demo/replies'
import { openItem, openList } from '../approvals/open'
import { expect, said, test, top } from '../house'
import { button, open } from '../steps'

const stamped = (page: Parameters<typeof top>[0]) => top(page).locator('.itemSummary').getByAltText('已审批')

test('a line that breaks while a record is on its way: the browser calls again, the server takes it once', async ({
  house,
  page,
}) => {
  const { port, hostname } = new URL(house.url)
  let breaks = 0
  const line = createServer(phone => {
    const server = connect(Number(port), hostname)
    let call = ''
    phone.on('data', data => (call = /^(GET|POST) .*/.exec(data.toString())?.[0] ?? call))
    phone.pipe(server)
    server.on('data', data => {
      if (!call.includes('updateAuditType') || breaks === 2) return phone.write(data)
      breaks++
      phone.destroy()
    })
    phone.on('error', () => undefined).on('close', () => server.destroy())
    server.on('error', () => undefined).on('close', () => phone.destroy())
  })
  await new Promise<void>(done => line.listen(0, '127.0.0.1', done))
  Object.defineProperty(house, 'url', { value: `http://127.0.0.1:${(line.address() as AddressInfo).port}` })
  await house.login(page, '100001')
  await openItem(page, 'BX')
  await button(page, '同意').click()
  await expect(said(page)).toHaveText('审批成功')
  await expect(stamped(page)).toBeVisible()
  expect([breaks, house.calls('updateAuditType').length]).toEqual([2, 1])
  line.close()
})

test('a decision whose answer got lost is the same one when it is made again', async ({ house, page }) => {
  await house.login(page, '100001')
  await openItem(page, 'BX')
  house.fault('updateAuditType', { lose: true })
  await button(page, '同意').click()
  await expect(said(page)).toHaveText('网络连接失败')
  await expect(stamped(page)).toHaveCount(0)
  await button(page, '同意').click()
  await expect(stamped(page)).toBeVisible()
  expect(house.calls('updateAuditType')).toHaveLength(1)
})

test('a bid is decided once; of several items the list shows what became of each', async ({ house, page }) => {
  await house.login(page, '100001')
  await open(page, 'approve/custom/BidManage-detail', { targetId: 'ZB01', serviceId: 'zbsp' })
  house.fault('bidManage_approve', { lose: true })
  await button(page, '同意').click()
  await expect(said(page)).toHaveText('网络连接失败')
  await button(page, '同意').click()
  await expect(button(page, '同意')).toHaveCount(0)
  expect(house.calls('bidManage_approve')).toHaveLength(1)

  await openList(page, 'JK')
  await expect(top(page).getByRole('article')).toHaveCount(4)
  await button(page, '批量选择').click()
  house.fault('updateAuditType', { lose: true, times: 1 })
  await button(page, '同 意').click()
  const dialog = top(page).getByRole('alertdialog')
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(dialog).toContainText('审批完成:成功(3/4)，1项结果不明')
  await expect(top(page).getByText('暂无信息')).toBeVisible()
})

test('a decision that was sent on to a login page can be made again', async ({ house, page }) => {
  await house.login(page, '100001')
  await open(page, 'approve/custom/BidManage-detail', { targetId: 'ZB01', serviceId: 'zbsp' })
  const location = '/erp/qozweb/login'
  house.demo.route(`GET ${location}`, () => pageOf('<!doctype html>'))
  house.fault('bidManage_approve', { reply: new Reply('', 'text/html', 302, { location }), times: 1 })
  await button(page, '同意').click()
  await expect(said(page)).toHaveText('服务器没有返回数据，请稍后再试')
  expect(house.calls(location)).toHaveLength(1)
  await button(page, '同意').click()
  await expect(button(page, '同意')).toHaveCount(0)
})

test('nobody needs to catch what the CRM client has told the user', async ({ house, page }) => {
  await house.login(page, '100001')
  const path = '/crm/api/permission-service/findAppMenuPermissions'
  const call = () =>
    page.evaluate(path => {
      void (document.querySelector('#app') as any).__vue_app__.config.globalProperties.http.post(path)
    }, path)
  await call()
  await expect(said(page)).toContainText('状态码：401')
  house.fault(path, { refuse: '无权限' })
  await call()
  await expect(said(page)).toHaveText('无权限')
})

test('a picture in a text does nothing in the name of its reader', async ({ house, page }) => {
  await house.login(page, '100001')
  const show = (path: string) =>
    page.evaluate(
      path =>
        new Promise(done => {
          const picture = new Image()
          picture.onload = picture.onerror = () => done(true)
          picture.src = path
        }),
      path,
    )
  await show('/erp/qozweb/door/updateDoorInfo?id=1')
  await show('/erp/uploadfile/1.jpg')
  expect(house.calls('/erp/qozweb/door')).toEqual([])
  expect(house.calls('/erp/uploadfile')).toHaveLength(1)
})
