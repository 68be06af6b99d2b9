import type { Page } from '@playwright/test'
import { formatDate, inDays } from '../../src/common/date'
import { asked, expect, said, test, top, wake } from '../house'
import { addPhotos, picture, pressTwice, tap, thumbnails } from '../steps'

const canteen = '/pages/business/service/diancan/'
const day = (days: number) => formatDate(inDays(days), 'yyyy/M/d')
const yes = (page: Page) => asked(page).getByRole('button').last().click()
const line = (page: Page, name: string) => top(page).getByRole('article').filter({ hasText: name })

test('two portions for the third day are ordered and paid from the card', async ({ house, page }) => {
  await house.login(page)
  await house.open(page, `${canteen}tclist`)
  await expect(top(page).getByRole('tab')).toHaveCount(7)
  await expect(top(page).getByText('小碗牛肉面')).toBeVisible()
  // Nobody has to wait for the meals of a day that isn't wanted.
  let answer = () => {}
  house.fault('getTcList', { delay: new Promise<void>(done => (answer = done)), times: 1 })
  await top(page).getByRole('tab').nth(1).click()
  await top(page).getByRole('tab').nth(2).click()
  await expect.poll(() => house.calls('getTcList').at(-1)!.data).toEqual({ yxq: formatDate(inDays(3), 'M/d') })
  await top(page).getByText('小碗牛肉面').click()
  answer()

  await expect(top(page).getByText('小碗牛肉面 （清真）')).toBeVisible()
  await tap(page, '减少')
  await tap(page, '立即支付')
  await expect(said(page)).toHaveText('请至少选择1份')
  await tap(page, '增加')
  await tap(page, '增加')
  await top(page).getByLabel('备注说明').fill('少辣 & 加醋 100%')
  house.fault('insertDd', { lose: true, times: 1 })
  await tap(page, '立即支付')
  await expect(said(page)).toHaveText('网络连接失败')
  await pressTwice(page, '立即支付')
  await expect(top(page).getByText('订单应付金额')).toBeVisible()
  expect(house.calls('insertDd').map(({ data }) => data)).toEqual([
    {
      dcrygh: '100002',
      dcrmc: '张伟',
      ssbm: '10503',
      xfrq: day(3),
      tcid: '2',
      sl: '2',
      je: '16',
      bz: '少辣 & 加醋 100%',
    },
  ])
  await expect(top(page).getByText(`${day(3)}小碗牛肉面`)).toBeVisible()

  house.fault('orderZf', { lose: true, times: 1 })
  for (const answer of ['网络连接失败', '支付成功']) {
    await tap(page, '支付')
    await expect(asked(page)).toContainText('请再次核对用餐日期')
    await yes(page)
    await expect(said(page)).toHaveText(answer)
  }
  await expect(top(page)).toHaveAttribute('data-route', /dcOrder$/)
  const paid = line(page, '小碗牛肉面').first()
  await expect(paid).toContainText('已支付')
  await expect(paid.getByRole('button')).toHaveCount(0)
  expect(house.calls('orderZf')).toHaveLength(1)

  await page.goBack()
  await tap(page, '支付')
  await yes(page)
  await expect(said(page)).toHaveText('已成功支付')
  expect(house.calls('orderZf')).toHaveLength(1)
})

test('an order that was corrected after its answer got lost is shown as it was made', async ({ house, page }) => {
  await house.login(page)
  await house.open(page, `${canteen}tcdetail`, { tcId: '2', xfrq: day(3) })
  house.fault('insertDd', { lose: true, times: 1 })
  await tap(page, '立即支付')
  await expect(said(page)).toHaveText('网络连接失败')
  await tap(page, '增加')
  await tap(page, '立即支付')
  await expect(said(page)).toHaveText('上一次的内容已保存，之后的改动没有保存')
  await house.open(page, `${canteen}dcOrder`)
  await expect(line(page, '小碗牛肉面').first()).toContainText('共1份')
})

test('the ticked lines of the cart become an order with the quantities that are shown', async ({ house, page }) => {
  await house.login(page)
  house.fault('getTcDetail', { drop: true })
  await house.open(page, `${canteen}dcCart`)
  await expect(top(page).getByText('部分套餐没有加载出来')).toBeVisible()
  house.fault('getTcDetail', {})
  await tap(page, '重新加载')
  const [pork, noodles] = [line(page, '红烧肉套餐'), line(page, '小碗牛肉面')]
  const total = (yuan: string) => expect(top(page).getByText('合计:')).toHaveText(`合计:￥${yuan}`)
  await total('37.1')
  // The tabs below leave all of it to the thumb.
  await top(page)
    .getByRole('button', { name: '去结算' })
    .click({ trial: true, position: { x: 20, y: 46 } })
  await tap(page, '去结算')
  await expect(said(page)).toHaveText('仅可支付明日及以后订单，请取消勾选今日及以前订单')
  await line(page, '番茄鸡蛋盖饭').getByRole('checkbox').uncheck()
  await expect(top(page).getByLabel('全选')).not.toBeChecked()
  await noodles.getByRole('checkbox').uncheck()
  await total('25')

  // A refused change is taken back, and keeps nothing else from being ordered.
  const portions = pork.getByLabel('份数', { exact: true }).last()
  await portions.fill('21')
  await portions.blur()
  await expect(said(page)).toHaveText('每份套餐最多订20份')
  await expect(portions).toHaveValue('2')
  await total('25')
  await expect(noodles.getByRole('checkbox')).not.toBeChecked()
  // One without an answer goes out again.
  house.fault('updateGwcsl', { lose: true, times: 1 })
  await pork.getByRole('button', { name: '减少' }).click()
  await expect(said(page)).toHaveText('网络连接失败')
  await total('12.5')

  // The order waits for the last change; an answer without a code is no refusal.
  house.fault('updateGwcsl', { delay: 500, reply: {}, times: 1 })
  await pork.getByRole('button', { name: '增加' }).click()
  await pork.getByRole('button', { name: '增加' }).click()
  await pork.getByRole('button', { name: '增加' }).click()
  await tap(page, '去结算')
  await expect(top(page).getByText('订单应付金额')).toBeVisible()
  await expect(top(page).getByText('￥50')).toBeVisible()
  expect(house.calls('updateGwcsl').at(-1)!.data).toEqual({ gwcdh: 'G2601', sl: '4', je: '50' })
  expect(house.calls('insertGwcDd').map(({ data }) => data)).toEqual([{ gwcdhs: 'G2601' }])

  // What was ordered has left the cart; a meal that can't be found isn't paid.
  house.fault('getTcDetail', { refuse: '套餐已下架', times: 1 })
  await page.goBack()
  await expect(pork).toHaveCount(0)
  await expect(top(page).getByText('套餐信息没有加载出来')).toBeVisible()
  await total('4.1')
  // The cart isn't loaded anew before all changes have reached the server.
  house.fault('updateGwcsl', { delay: 500, times: 1 })
  await tap(page, '编辑')
  await line(page, '番茄鸡蛋盖饭').getByRole('button', { name: '增加' }).click()
  await line(page, '番茄鸡蛋盖饭').getByRole('button', { name: '增加' }).click()
  await tap(page, '删　除')
  await expect(top(page).getByText(':-( 购物车为空')).toBeVisible()
  expect(house.calls('updateGwcsl').at(-1)!.data).toMatchObject({ gwcdh: 'G2603', sl: '3' })

  let answer = () => {}
  house.fault('getTcDetail', { delay: new Promise<void>(done => (answer = done)), status: 502 })
  await top(page).getByRole('navigation').getByRole('button', { name: '订单' }).click()
  await expect(top(page).getByText('加载中…').first()).toBeVisible()
  await expect(top(page).getByRole('button', { name: '支付' }).first()).toBeDisabled()
  answer()
  await expect(top(page).getByText('套餐信息没有加载出来').first()).toBeVisible()
  house.fault('getTcDetail', {})
  await tap(page, '重新加载')
  const order = line(page, '红烧肉套餐').first()
  await expect(order).toContainText('共4份')
  await order.getByRole('button', { name: '删除' }).click()
  await expect(asked(page)).toContainText('确定删除吗？')
  await yes(page)
  await expect(top(page).getByText('共4份')).toHaveCount(0)
  // Today's can't be paid any more.
  await expect(line(page, '待支付').getByRole('button', { name: '支付' })).toBeDisabled()
})

test('orders further down the list have their meals, and can be paid too', async ({ house, page }) => {
  await house.login(page)
  const beans = Array.from({ length: 21 }, (_, at) => ({
    ddh: `D${at}`,
    ddsj: `${formatDate(inDays(0))} 08:00:00`,
    zfzt: '待支付',
    je: '12.5',
    orderdetail: [{ id: `${at}`, tcid: at < 20 ? '1' : '2', xfrq: day(2), sl: '1', je: '12.5' }],
  }))
  house.fault('getOrderList', { reply: { returnCode: '0', beans } })
  await house.open(page, `${canteen}dcOrder`)
  const last = line(page, '小碗牛肉面')
  await expect(async () => {
    await top(page).getByRole('article').last().scrollIntoViewIfNeeded()
    await expect(last).toBeVisible({ timeout: 500 })
  }).toPass()
  await expect(last.getByRole('button', { name: '支付' })).toBeEnabled()
})

test('a card without money leads to its top-up; the canteen gets a word and a picture', async ({ house, page }) => {
  await house.login(page, '100124')
  await house.open(page, `${canteen}tcdetail`, { tcId: '1', xfrq: day(1) })
  await tap(page, '加入购物车')
  await tap(page, '去结算')
  await tap(page, '支付')
  await yes(page)
  await expect(asked(page)).toContainText('余额不足，去一卡通充值吗？')
  await yes(page)
  const platform = page.frameLocator('.page--top iframe')
  await expect(platform.getByText('章司机：余额￥0')).toBeVisible()
  await platform.getByRole('button', { name: '充值100元' }).click()
  await expect(platform.getByText('余额￥100')).toBeVisible()

  await house.open(page, `${canteen}feedback`)
  await top(page).getByLabel('意见标题').fill('米饭偏硬')
  house.fault('/erp/qozweb/uftcwh/uploadFkbTp', { refuse: '图片太大', times: 1 })
  await addPhotos(page, [picture(1)])
  await expect(said(page)).toHaveText('图片太大')
  await tap(page, '提交')
  await expect(said(page)).toHaveText('照片上传失败，请点击重试')
  expect(house.calls('insertBapuUfFkb')).toEqual([])
  await top(page).getByRole('button', { name: '上传失败' }).click()
  await expect(top(page).getByRole('button', { name: '上传失败' })).toHaveCount(0)
  await expect(thumbnails(page)).toHaveCount(1)
  house.fault('insertBapuUfFkb', { refuse: '意见箱已满', times: 1 })
  await tap(page, '提交')
  await expect(said(page)).toHaveText('意见箱已满')
  await pressTwice(page, '提交')
  await expect(said(page)).toHaveText('提交成功，感谢您的建议！')
  await expect(top(page)).toHaveAttribute('data-route', /tclist$/)
  await house.open(page, `${canteen}feedback`)
  await tap(page, '提交')
  await expect(top(page)).toHaveAttribute('data-route', /tclist$/)
  expect(
    house
      .calls('insertBapuUfFkb')
      .slice(1)
      .map(({ data }) => data),
  ).toEqual([
    { mc: '米饭偏硬', nr: '', ygh: '100124', tp: '/erp/uploadfile/FK1.jpg' },
    { mc: '', nr: '', ygh: '100124', tp: '' },
  ])
  await tap(page, '关闭')
  await expect(house.tab(page, '业务')).toHaveAttribute('aria-current', 'page')
})

test('the days to choose from begin with tomorrow also when the phone wakes up on another day', async ({
  house,
  page,
}) => {
  await page.clock.install()
  await house.login(page)
  await house.open(page, `${canteen}tclist`)
  const tabs = top(page).getByRole('tab')
  const wakeUp = async (days: number) => {
    await page.clock.setSystemTime(inDays(days))
    await wake(page)
    await expect(tabs.first()).toContainText(formatDate(inDays(days + 1), 'M/d'))
  }
  await tabs.nth(2).click()
  await wakeUp(1)
  await expect(tabs.nth(1)).toHaveAttribute('aria-selected', 'true')
  await wakeUp(4)
  await expect(tabs.first()).toHaveAttribute('aria-selected', 'true')
  await expect.poll(() => house.calls('getTcList').at(-1)!.data).toEqual({ yxq: formatDate(inDays(5), 'M/d') })
})
